/*
 * Turns a partner's request id into a search and answers with the flights that the partner meant.
 * The id spells the route and the kind of journey; the search runs from the present day, and its
 * offers are remembered before one flight for each trip is returned.
 */
import type { Actions, Call } from '../agency'
import { noAnswer, refused, success } from '../answers'
import type { World } from '../world'
import { rememberOffers } from './offers'
import { searchAnswer } from './search_answer'

/** What partners who send travellers in are told, and what their ids stand for (see the README). */
export default function linkActions(world: World): Actions {
  return {
    async 'FlightBooking/MetaDetail'({ body, header }: Call) {
      await world.pause(700)
      const { Request_Id, Flight_id } = body as { Request_Id: string; Flight_id: string[] }
      if (Request_Id === 'lost') return noAnswer()
      // 'del-bom-return' gives 'del', 'bom' and 'return', while 'delbom' leaves way empty. Without
      // a match all three stay empty, which the next check turns into a refusal.
      const [, from = '', to = '', way = ''] =
        /^([a-z]{3})-?([a-z]{3})-?(return|special)?$/.exec(Request_Id) ?? []
      if (!from) return refused('The partner does not know this request any more.')
      const leg = (Origin: string, Destination: string, daysAhead: number) => ({
        Origin: Origin.toUpperCase(),
        Destination: Destination.toUpperCase(),
        TravelDate: monthFirst(new Date(world.now().getTime() + daysAhead * 86_400_000)),
      })
      const search = {
        ThreadIndex: 0,
        InventoryType: 0,
        Adult_Count: 1,
        Child_Count: 0,
        Infant_Count: 0,
        Class_Of_Travel: 'ECONOMY',
        Booking_Type: way === 'return' ? 'ROUNDTRIP' : 'ONE_WAY',
        TripInfo: [leg(from, to, 30), ...(way ? [leg(to, from, 36)] : [])],
      }
      const answer = searchAnswer(search, header.ProcessId ?? '', world.now())
      rememberOffers(world, search, answer)
      // In the fares of this program a fuel amount is charged only on journeys abroad, so the
      // first fare shows which kind this is.
      const abroad = answer.TripDetails[0]?.Flights[0]?.Fares[0]?.FareDetails[0]?.YQ_Amount ? 1 : 0
      // The remainder keeps the index within the list: id 7 among 5 flights picks index 2, and a
      // missing id picks the first.
      return success({
        Flight: answer.TripDetails.map(
          ({ Flights }, trip) => Flights[Number(Flight_id[trip] ?? 0) % Flights.length],
        ),
        SearchRequest: {
          ...search,
          Travel_Type: abroad,
          Booking_Type: ['', 'return', 'special'].indexOf(way),
          Class_Of_Travel: '0',
        },
        Search_Key: answer.Search_Key,
        Retailer_Id: 'DEMS00001',
        SubRetailer_Id: 'DEMS0000101',
      })
    },
    'FlightConfirmation/S2SSkyscannerPixel': () => success(null),
  }
}

/** "MM/DD/YYYY" */
function monthFirst(date: Date) {
  // The day is taken in UTC: 2030-03-09 becomes 03/09/2030.
  const [year, month, day] = date.toISOString().slice(0, 10).split('-')
  return `${month}/${day}/${year}`
}
