/*
 * Turns the ids that a partner put in the address into flights and search criteria, in the same
 * form as an engine link gives them. The server is asked what the ids stand for, the airports of
 * the first trip are looked up, and each flight sent is reduced to its first priced fare. Nothing
 * is returned when the answer fails, names no trip or has an airport that is not found. A single
 * flight without a price becomes null instead, and the caller decides whether the rest is still a
 * journey.
 */
import { FilterAirport } from '@/refdata/city_lookup'
import { addressParameter, GetURLParameter, MetaURLType } from '@/shell/address'
import { FormatDate, SCREEN_DATE, SERVER_DATE } from '@/shell/dates'
import type { Shell } from '@/shell/shell'
import type { LinkOrigin } from '../../link_origin'
import { conversionTemplate } from '../../partner_events'
import type { Flight } from '../../search/flight_records'
import type { CabinClass, TripType } from '../../search_form/search_criteria'
import { newDraft } from '../../search_form/search_draft'
import { offersOf, type LinkedFlights } from './linked_flights'

/** `Data` of "FlightBooking/MetaDetail": what a partner's ids stand for. */
interface MetaDetail {
  /** One for each trip, in flying order. */
  Flight?: (Flight | null)[]
  SearchRequest?: PartnerSearch
  Search_Key: string
  Retailer_Id: string
  SubRetailer_Id: string
}

interface PartnerSearch {
  Adult_Count: number
  Child_Count: number
  Infant_Count: number
  /** 0 domestic. */
  Travel_Type: number
  /** 0 one way, 1 round trip; others are round trips at one fare, which are sold abroad only. */
  Booking_Type: number
  Class_Of_Travel: string | number
  TripInfo: { Origin: string; Destination: string; TravelDate: string }[]
}

/** Asks the agency for the flights that a traveller has chosen at a partner's. */
export async function partnerFlights(shell: Shell, processId: string): Promise<LinkedFlights | null> {
  const { href } = shell
  const answer = await shell.server.post<MetaDetail | null>(
    'FlightBooking/MetaDetail',
    {
      Request_Id: GetURLParameter(href, 'request'),
      Flight_id: GetURLParameter(href, 'flightid')?.split(','),
      URLType: MetaURLType(href),
      MetaURL: new URL(href).search.toLowerCase(),
    },
    { processId },
  )
  const detail = answer.kind === 'success' ? answer.data : null
  const search = detail?.SearchRequest
  // Only the first trip gives airports. The second gives no more than the return date.
  const [onward, back] = search?.TripInfo ?? []
  // A first trip exists only when the answer and its search do, so the assertions on both further
  // down hold.
  if (!onward) return null
  const [from, to] = await Promise.all([
    FilterAirport(shell, onward.Origin.toUpperCase()),
    FilterAirport(shell, onward.Destination.toUpperCase()),
  ])
  if (!from || !to) return null

  const tripType = tripTypeOf(search!)
  const { Flight: flights = [], Search_Key } = detail!
  const dateOf = (leg?: typeof onward) => FormatDate(leg?.TravelDate, SERVER_DATE, SCREEN_DATE)
  return {
    criteria: {
      ...newDraft(''),
      tripType,
      legs: [{ from, to, date: dateOf(onward) }],
      returnDate: tripType === 'ONE_WAY' ? '' : dateOf(back),
      adults: Number(search!.Adult_Count),
      children: Number(search!.Child_Count),
      infants: Number(search!.Infant_Count),
      cabin: cabins[String(search!.Class_Of_Travel)] ?? 'PREMIUM',
      noCache: true,
    },
    flights: flights.map((flight) => offersOf(flight)[0] ?? null),
    Search_Key,
    origin: originOf(shell, detail!),
  }
}

/**
 * Looked up by text, so 1 and "1" both give business. Any class not listed here becomes premium at
 * the call.
 */
const cabins: Partial<Record<string, CabinClass>> = { 0: 'ECONOMY', 1: 'BUSINESS', 2: 'FIRST' }

function tripTypeOf({ Booking_Type, Travel_Type }: PartnerSearch): TripType {
  if (Number(Booking_Type) === 0) return 'ONE_WAY'
  // With type 2, a domestic trip (0) is still an ordinary round trip, and one with travel type 1
  // is a special one.
  return Number(Booking_Type) === 1 || Number(Travel_Type) === 0 ? 'ROUNDTRIP' : 'SPECIALROUNDTRIP'
}

function originOf(shell: Shell, { Retailer_Id, SubRetailer_Id }: MetaDetail): LinkOrigin {
  const clickId = (name: string) => addressParameter(shell.href, name) ?? ''
  const wego = clickId('wego_click_id')
  const kayak = clickId('kayakclickid')
  const skyscanner = clickId('skyscanner_redirectid')
  // A Kayak id fills the Wego field when there is no Wego id, and a Kayak or Skyscanner id also
  // turns off changing the flight. With kayakclickid "k1" alone, wego_click_id is "k1" and
  // ShowChangeFlight is false.
  return {
    MetaSearchFlag: 1,
    MetaSearchRetailer_Id: Retailer_Id,
    MetaSearchSubRetailer_Id: SubRetailer_Id,
    Meta_URLType: MetaURLType(shell.href),
    wego_click_id: wego || kayak,
    skyscanner_click_id: skyscanner,
    WegoIMGStr: conversionTemplate(shell, { wego, kayak }),
    IsGoogleMeta: false,
    ShowChangeFlight: !kayak && !skyscanner,
  }
}
