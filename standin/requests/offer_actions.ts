import type { Actions } from '../agency'
import { noAnswer, success } from '../answers'
import type { World } from '../world'
import { offers } from './offers'

/** What an offer is about: the one that is named, or all. */
export default function offerActions(world: World): Actions {
  return {
    'Account/GetTickerMessage': async ({ body }) => {
      await world.pause(400)
      if (body.PromoName === 'SILENT') return noAnswer()
      return success({
        Table1: offers.filter(({ PromoName }) => !body.PromoName || PromoName === body.PromoName),
      })
    },
  }
}
