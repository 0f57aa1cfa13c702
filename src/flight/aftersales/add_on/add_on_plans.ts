import { isUndecided } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import type { FlightTicketRecord } from '../../ticket/ticket_record'
import { readPlans, type VasPlan } from '../../vas/read_plans'
import type { VasJourney } from '../../vas/VasChoice'
import { askEntries, readEntries } from './add_on_requests'

const ONE_WAY = 0
const SPECIAL_ROUND_TRIP = 2
const INFANT = 2

/** A booking as its add-ons are charged: infants take none, and some round trips are one flight. */
export function vasJourney({ AirPNRDetails, Booking_Type }: FlightTicketRecord): VasJourney {
  const flights = AirPNRDetails.flatMap(({ Flights }) => Flights.map(({ Flight_Id }) => Flight_Id))
  const [first = ''] = flights
  return {
    travellers: AirPNRDetails[0]!.PAXTicketDetails.filter(({ Pax_type }) => Pax_type !== INFANT).map(
      ({ First_Name, Last_Name }, place) => ({ Pax_Id: place + 1, name: `${First_Name} ${Last_Name}` }),
    ),
    flights:
      Booking_Type === ONE_WAY ? [first] : Booking_Type === SPECIAL_ROUND_TRIP ? [first, first] : flights,
  }
}

function planRequest({ AirPNRDetails, Biller_Id, Booking_Type }: FlightTicketRecord) {
  const { Airline_Code, Flights } = AirPNRDetails[0]!
  const fare = Flights[0]?.Fares[0]
  return {
    AirlineCode: Airline_Code,
    AirlineBillerID: Biller_Id,
    ProductClass: fare?.ProductClass,
    BookingType: Booking_Type === ONE_WAY ? 'ONE_WAY' : 'ROUNDTRIP',
    ClassOfTravel: fare?.Filler,
    TravelDate: Flights[0]?.TravelDate,
    IsPostVAS: true,
  }
}

/** The plans that a link names, in its order. */
const ShowMetaVas = (plans: readonly VasPlan[], list: string): VasPlan[] =>
  list.split(',').flatMap((id) => plans.filter((plan) => plan.Id.toLowerCase() === id.toLowerCase()))

type PlanAnswer = { VASDetails?: Record<string, unknown>[]; Error_InnerException?: string } | null

/** What is on offer for a booking; "none" when the agency has nothing, "had" when the booking has it all. */
type AddOnOffer = VasPlan[] | 'none' | 'had'

/** The add-ons that a booking can still get, of those that a link names. Nothing after a failure, which has been told. */
export async function FetchVAS(
  shell: Shell,
  booking: FlightTicketRecord,
  ShowAll: string,
): Promise<AddOnOffer | null> {
  const answer = await shell.server.post<PlanAnswer>('FlightBooking/FetchVASPlan', planRequest(booking))
  if (answer.kind !== 'success') {
    shell.tellAnswer(answer, (answer.data as PlanAnswer)?.Error_InnerException || answer.text)
    return null
  }
  const offered = readPlans(answer.data?.VASDetails)
  if (!offered.length) return 'none'
  const wanted = ShowAll.toLowerCase() === 'all' ? offered : ShowMetaVas(offered, ShowAll)
  const ordered = await askEntries(shell, booking.Booking_RefNo)
  // What it has already would be paid for twice.
  if (isUndecided(ordered)) {
    shell.tellAnswer(ordered)
    return null
  }
  const had = ordered.kind === 'success' ? readEntries(ordered.data).filter(({ isIssued }) => isIssued) : []
  const plans = wanted.filter(({ Id }) => !had.some(({ SubBillerCode }) => SubBillerCode === Id))
  return plans.length ? plans : 'had'
}
