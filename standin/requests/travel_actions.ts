/*
 * Answers flight and hotel travel requests through one shared handler, so both draw on the same
 * counts and number series. The project code, in upper or lower case, selects the outcome.
 */
import type { Action, Actions } from '../agency'
import { noAnswer, refused, success } from '../answers'
import type { World } from '../world'

/** The travel requests of companies. */
export default function travelActions(world: World): Actions {
  const takeRequest: Action = async ({ body }) => {
    await world.pause(900)
    const trouble = String(body.ProjectCode).toLowerCase()
    if (trouble === 'expired' && world.count('expired travel request') === 1) return refused('', '100')
    if (trouble === 'refused')
      return refused('Failed', '0', {
        Response_Header: { Error_InnerException: 'This project has no travel budget left.' },
      })
    // Silent requests use up a number too, as it is taken before the answer is chosen. A count of
    // 1 gives TR1001.
    const BookingRefNo = `TR${1000 + world.count('travel request')}`
    return trouble === 'silent' ? noAnswer() : success({ BookingRefNo })
  }
  return {
    'Trading/AddTravelRequest': takeRequest,
    'Trading/AddHotelTravelRequest': takeRequest,
  }
}
