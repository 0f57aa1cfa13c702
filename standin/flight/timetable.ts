import { carriers, type Carrier } from './carriers'
import { pick, seeded } from '../seeded'
import { distance, servedAirport, servedAirports, type ServedAirport } from './served_airports'

const DAY = 24 * 60

/** Nobody sells more flights than this for one day of one route. */
const MOST = 600

/** One take-off and landing. Times are minutes since 1970 in UTC. */
export interface Leg {
  carrier: Carrier
  number: string
  from: ServedAirport
  to: ServedAirport
  departure: number
  arrival: number
  aircraft: string
  /** Where it lands on its way. */
  stopOver: string | null
}

/** The flights of one journey in one direction, all with one airline. */
export type Itinerary = Leg[]

/** Every journey from one airport to another that leaves on a day (days since 1970); the same each time. */
export function timetable(origin: string, destination: string, day: number): Itinerary[] {
  const from = servedAirport(origin)
  const to = servedAirport(destination)
  if (!from || !to || from === to) return []
  const direct = carriers.flatMap((carrier) => along(carrier, [from, to], day))
  const connecting = carriers.flatMap((carrier) =>
    connections(carrier, from, to).flatMap((via) => along(carrier, [from, via, to], day)),
  )
  const journeys = [...direct, ...connecting.sort((a, b) => length(a) - length(b))]
  if (journeys.length < 8)
    journeys.push(
      ...carriers.flatMap((carrier) =>
        connections(carrier, from, to).flatMap((first) =>
          connections(carrier, first, to).flatMap((second) => along(carrier, [from, first, second, to], day)),
        ),
      ),
    )
  return journeys.slice(0, MOST).sort((a, b) => a[0]!.departure - b[0]!.departure)
}

export const length = (journey: Itinerary) => journey.at(-1)!.arrival - journey[0]!.departure

/** Airports where an airline's passengers change planes on the way, without too long a detour. */
function connections(carrier: Carrier, from: ServedAirport, to: ServedAirport): ServedAirport[] {
  const atHome = from.country === carrier.home && to.country === carrier.home
  const most = distance(from, to) * (atHome ? 2.2 : 1.6) + 600
  return [...servedAirports.values()].filter(
    (via) =>
      via !== from &&
      via !== to &&
      (carrier.hubs.includes(via.code) || (atHome && via.country === carrier.home && via.size >= 3)) &&
      distance(from, via) + distance(via, to) <= most,
  )
}

/** Journeys over the given airports: each flight, with the next two or three that wait for it. */
function along(carrier: Carrier, path: ServedAirport[], day: number): Itinerary[] {
  let journeys = flights(carrier, path[0]!, path[1]!, day).map((leg): Itinerary => [leg])
  for (let stop = 1; stop + 1 < path.length && journeys.length; stop++) {
    const [from, to] = [path[stop]!, path[stop + 1]!]
    const onward = [0, 1, 2].flatMap((later) => flights(carrier, from, to, day + later))
    const shortest = from.country === path[0]!.country ? 50 : 75
    journeys = journeys.flatMap((journey) => {
      const landed = journey.at(-1)!.arrival
      return onward
        .filter(({ departure }) => departure >= landed + shortest && departure <= landed + 9 * 60)
        .slice(0, 2)
        .map((leg) => [...journey, leg])
    })
  }
  return journeys
}

/** An airline's flights between two airports that leave on a day, by the clock of the first. */
function flights(carrier: Carrier, from: ServedAirport, to: ServedAirport, day: number): Leg[] {
  const count = frequency(carrier, from, to)
  const kilometres = distance(from, to)
  const minutes = Math.round((35 + kilometres / 13) / 5) * 5
  return Array.from({ length: count }, (_, index) => {
    const seed = `${carrier.code}${from.code}${to.code}${index}`
    const slot = (18.7 * 60) / count
    const clock = Math.floor((5 * 60 + (index + seeded(seed)) * slot) / 5) * 5
    const departure = day * DAY + clock - from.zone
    const stopOver = index % 9 === 4 && count > 9 ? pick(['JAI', 'AMD', 'IDR', 'NAG'], seed) : null
    return {
      carrier,
      number: String(101 + Math.floor(seeded(`number ${seed}`) * 8800)),
      from,
      to,
      departure,
      arrival: departure + minutes + (stopOver ? 70 : 0),
      aircraft: aircraft(carrier, kilometres, seed),
      stopOver,
    }
  })
}

/** Flights a day. */
function frequency(carrier: Carrier, from: ServedAirport, to: ServedAirport): number {
  const hubs = carrier.hubs.filter((code) => code === from.code || code === to.code).length
  const traffic = from.size * to.size
  const kilometres = distance(from, to)
  if (from.country === to.country) {
    if (from.country !== carrier.home || (kilometres < 200 && from.country === 'IN')) return 0
    return hubs || traffic >= 6 ? Math.round(traffic * 2.4 * carrier.share) : 0
  }
  if (!hubs || kilometres > carrier.reach) return 0
  const other = carrier.hubs.includes(from.code) ? to : from
  return other.size < 2 ? 0 : Math.max(1, Math.round(other.size * carrier.price - 2))
}

function aircraft(carrier: Carrier, kilometres: number, seed: string): string {
  // Some airlines take their passengers to a near airport by road.
  if (kilometres < 150) return 'BUS'
  if (kilometres > 4500) return pick(carrier.code === 'EK' ? ['388', '77W'] : ['77W', '789', '359'], seed)
  if (carrier.code === '6E' && kilometres < 500) return 'AT7'
  return pick(carrier.code === 'SG' || carrier.code === 'QP' ? ['738', '7M8'] : ['320', '32N', '321'], seed)
}
