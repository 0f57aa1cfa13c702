/*
 * Answers flight searches and the calendar of low fares. A search waits a while, then the
 * destination may bring one of the `troubles`; otherwise `found` builds the answer and remembers
 * its offers in the world, where a later booking looks them up. The results go out as JSON text
 * inside the JSON answer, so a client has to parse twice.
 */
import type { Actions, Call } from '../agency'
import { agencyDay } from '../agency_time'
import { noAnswer, refused, success, supplierFailure } from '../answers'
import { dayPrice } from './fares'
import { seeded } from '../seeded'
import type { World } from '../world'
import { rememberOffers } from './offers'
import { searchAnswer, type SearchRequest } from './search_answer'
import { timetable } from './timetable'

const DAY = 24 * 60 * 60 * 1000

const supplierError = (thread: number) =>
  supplierFailure({
    Filler2: JSON.stringify({
      Error_Desc: 'The airline did not answer in time.',
      Request_Id: `FS${1000 + thread}`,
      Error_InnerException: `Thread ${thread}: timeout`,
    }),
  })

/** Searches to these airports go wrong, each in its own way (see the README). */
const troubles: Record<string, (request: SearchRequest) => ReturnType<Actions[string]> | undefined> = {
  GOP: ({ ThreadIndex }) => supplierError(ThreadIndex),
  // `undefined` means no trouble at this point: the search goes on as usual.
  KNU: () => undefined,
  GWL: noAnswer,
  JLR: () => new Response('<h1>Server Error</h1>', { status: 500 }),
  HBX: () => refused('Your session is not valid. Please log in again.', '101'),
  JGA: () => refused('Your session has timed out.', '100'),
  // Odd threads fail and even ones go on, so a client gets part of the results.
  IXA: ({ ThreadIndex }) => (ThreadIndex % 2 ? supplierError(ThreadIndex) : undefined),
}

export default function flightSearchActions(world: World): Actions {
  return {
    async 'FlightSearch/Search'({ body, header }: Call) {
      const request = body as SearchRequest
      // The last trip decides. A round trip from DEL to GOP and back ends in DEL and so meets no
      // trouble.
      const to = request.TripInfo.at(-1)!.Destination
      // With the usual wait this thread takes from 6.35 to just under 8.75 seconds, long after the
      // others.
      const slow = to === 'IMF' && request.ThreadIndex === 4 ? 6000 : 0
      await world.pause(350 + Math.random() * 2400 + slow)
      return troubles[to]?.(request) ?? success(found(world, request, header.ProcessId ?? ''))
    },
    'Trading/LowFareData': ({ body }) => success({ Table: lowFares(body, world.now()) }),
    'FlightSearch/PushLowFare': () => success(null),
    'Trading/DefenceTrack': () => success(null),
  }
}

function found(world: World, request: SearchRequest, processId: string) {
  // A partner's search takes the retail offers.
  const InventoryType = request.InventoryType === 99 ? 0 : request.InventoryType
  const answer = searchAnswer(
    { ...request, InventoryType, mostFlights: world.mostFlights },
    processId,
    world.now(),
  )
  // Takes the request for its numbers of travellers, which are part of the key of an offer.
  rememberOffers(world, request, answer)
  const numbers = answer.TripDetails.flatMap(({ Flights }) =>
    Flights.map(({ Flight_Numbers }) => Flight_Numbers.split('-')[0]!),
  )
  // One rating for each first flight number. It is seeded by the number, so it is the same in all
  // searches; a seed value of 0.5 gives 55 + 22 = 77%.
  const ratings = [...new Set(numbers)].map((FlightNumber) => ({
    FlightNumber,
    RatingValue: `${55 + Math.floor(seeded(`on time ${FlightNumber}`) * 44)}%`,
  }))
  // The ratings go by the type that was asked for, so a partner's search gets none although it
  // took the retail offers.
  return {
    Filler2: JSON.stringify(answer),
    Filler3: '',
    Filler4: request.InventoryType === 0 ? JSON.stringify({ Table: ratings }) : '',
  }
}

/** The cheapest fares of a route for the next weeks. */
function lowFares({ Origin, Destination }: Record<string, string>, now: Date) {
  return Array.from({ length: 30 }, (_, ahead) => ahead).flatMap((ahead) => {
    // A count of whole days since the epoch, so times `DAY` it is midnight UTC and the date cannot
    // slip.
    const day = agencyDay(now) + ahead
    const [first] = timetable(Origin!, Destination!, day)
    // A day without flights is left out, so there can be fewer than 30 entries.
    if (!first) return []
    const [year, month, date] = new Date(day * DAY).toISOString().slice(0, 10).split('-')
    return {
      TravelDate: `${month}${date}${year}`,
      AirlineCode: first[0]!.carrier.code,
      Amount: Math.round(dayPrice(Origin!, Destination!, ahead)),
    }
  })
}
