import { FilterAirport } from '@/refdata/city_lookup'
import { parseJson } from '@/platform/storage'
import { GetURLParameter, MetaURLType } from '@/shell/address'
import { FormatDate, longDate, SCREEN_DATE } from '@/shell/dates'
import type { Shell } from '@/shell/shell'
import { cityOf } from '../../flight_texts'
import { actForPartner, type LinkOrigin } from '../../link_origin'
import { partyText, type Party } from '../../party'
import { airSearchRequest } from '../../search/air_search_request'
import type { AirSearchResponse, CardFare, Flight } from '../../search/flight_records'
import type { CabinClass, SearchCriteria } from '../../search_form/search_criteria'
import { cabins } from '../../search_form/results_query'
import { canTravel, newDraft } from '../../search_form/search_draft'
import { offersOf, type LinkedFlights } from './linked_flights'

/** One direction as a link of a flight-search engine describes it. */
interface LinkedWay {
  /** Of each segment. */
  numbers: string[]
  /** Airline of the first segment. */
  carrier: string
  /** "DD/MM/YYYY" */
  date: string
  /** Booking classes, of the segments that have one. */
  codes: string[]
}

interface EngineLink {
  /** "ONEWAY" or "ROUNDTRIP". */
  triptype: string
  origin: string
  destination: string
  cabin: CabinClass
  party: Party
  ways: LinkedWay[]
}

/** What the link says; nothing when no search could be made of it. The segments are numbered through both directions. */
export function readEngineLink(href: string): EngineLink | null {
  const value = (name: string) => (GetURLParameter(href, name) ?? '').trim()
  const count = (name: string) => Math.max(0, Number.parseInt(value(name), 10) || 0)
  const triptype = value('triptype').toUpperCase()
  const lengths = ['slice1', ...(triptype === 'ROUNDTRIP' ? ['slice2'] : [])].map(
    (slice) => value(slice).split(',').filter(Boolean).length,
  )
  const [onward = 0] = lengths
  const ways = lengths.map((length, way) => {
    const segments = Array.from({ length }, (_, index) => index + 1 + (way ? onward : 0))
    const each = (name: string) => segments.map((segment) => value(`${name}${segment}`))
    return {
      numbers: each('flightnumber'),
      carriers: each('carrier'),
      carrier: each('carrier')[0]?.toUpperCase() ?? '',
      date: FormatDate(each('departuredate')[0], 'YYYY-MM-DD', SCREEN_DATE),
      codes: each('bookingcode').filter(Boolean),
    }
  })
  const cabin = cabins[value('cabin1').toUpperCase()]
  const party = { adults: count('adult'), children: count('child'), infants: count('infant') }
  const complete = ways.every(
    ({ numbers, carriers, date }) => numbers.length && [...numbers, ...carriers, date].every(Boolean),
  )
  if (!triptype || !cabin || !complete || !canTravel(party)) return null
  return {
    triptype,
    cabin,
    ways,
    origin: value('origin1').toUpperCase(),
    destination: value(`destination${onward}`).toUpperCase(),
    party,
  }
}

const sameTexts = (one: readonly string[], other: readonly string[]) =>
  one.join(',').toLowerCase() === other.join(',').toLowerCase()

/** The linked flight among those that were found, with the fare of the linked booking classes or else its first one. */
function SelectFlightFromGoogleMeta(
  flights: readonly (Flight | null)[],
  { numbers, carrier, codes }: LinkedWay,
) {
  const offers = flights.flatMap(offersOf).filter(
    ({ flight: { Segments } }) =>
      Segments[0]!.Airline_Code.toUpperCase() === carrier &&
      sameTexts(
        Segments.map(({ Flight_Number }) => Flight_Number.trim()),
        numbers,
      ),
  )
  const codesOf = ({ FareDetails }: CardFare) =>
    FareDetails[0]!.FareClasses.map(({ Class_Code }) => Class_Code)
  // Several suppliers may sell the flight, and not all of them the linked classes.
  const linked = codes.length ? offers.find(({ fare }) => sameTexts(codesOf(fare), codes)) : undefined
  return linked ?? offers[0] ?? null
}

/** Looks for the flights that a flight-search engine's link describes. */
export async function GoogleMetaSearch(shell: Shell, processId: string): Promise<LinkedFlights | null> {
  const { root, Config, href } = shell
  const link = readEngineLink(href)
  if (!link) return null
  const [from, to] = await Promise.all([
    FilterAirport(shell, link.origin),
    FilterAirport(shell, link.destination),
  ])
  if (!from || !to) return null

  const [onward, back] = link.ways as [LinkedWay, LinkedWay?]
  const criteria: SearchCriteria = {
    ...newDraft(''),
    ...link.party,
    tripType: back ? 'ROUNDTRIP' : 'ONE_WAY',
    legs: [{ from, to, date: onward.date }],
    returnDate: back?.date ?? '',
    cabin: link.cabin,
    noCache: true,
  }
  root.ModuleName = `${cityOf(from.Name)} - ${cityOf(to.Name)}`
  root.ModuleDetail = `${longDate(onward.date)}, ${partyText(criteria)}`

  const origin: LinkOrigin = {
    MetaSearchFlag: 1,
    MetaSearchRetailer_Id: Config.GoogleMetaRetailerID,
    MetaSearchSubRetailer_Id: Config.GoogleMetaSubRetailerID,
    Meta_URLType: MetaURLType(href),
    wego_click_id: '',
    skyscanner_click_id: '',
    WegoIMGStr: '',
    IsGoogleMeta: true,
    ShowChangeFlight: true,
  }
  actForPartner(root, origin)
  const request = airSearchRequest(criteria, {
    ThreadIndex: 7,
    InventoryType: 99,
    airlines: link.triptype === 'ONEWAY' ? [onward.carrier] : [onward.carrier, back?.carrier ?? ''],
  })
  const answer = await shell.server.post<{ Filler2?: string }>(
    'FlightSearch/Search',
    {
      ...request,
      // The server knows a link's trip by the link's own word, and such searches have no special fares.
      Booking_Type: link.triptype,
      SrCitizen_Search: undefined,
      StudentFare_Search: undefined,
      DoctorOrNurse_Search: undefined,
      IsGoogleMeta: true,
    },
    { processId },
  )
  const found = answer.kind === 'success' ? parseJson<AirSearchResponse>(answer.data?.Filler2) : null
  if (!found) return null
  const flights = link.ways.map((way, trip) =>
    SelectFlightFromGoogleMeta(found.TripDetails?.[trip]?.Flights ?? [], way),
  )
  return flights.every(Boolean) ? { criteria, flights, Search_Key: found.Search_Key, origin } : null
}
