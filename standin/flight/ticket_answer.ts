/*
 * Writes a flight booking as the record and the printable tickets that a client gets. The state of
 * each flight is worked out first, from the booking's state, its PNR and whether it is on hold;
 * status texts, permissions and the presence of a ticket page all follow from it. Flights, PNRs
 * and services are parallel lists, matched by index. The finished record and pages go out as JSON
 * texts in numbered filler fields.
 */
import { cityOf, shortDate, timeOf } from '@/flight/flight_texts'
import type { TicketPnr, TicketText } from '@/flight/history/ticket_record'
import type { Flight } from '@/flight/search/flight_records'
import type { PaxDetails } from '@/travellers/pax_details'
import type { Booking } from '../world'
import { sumOf } from './booked_flight'

/** A booking as the agency hands it out for its tickets: JSON within texts, amounts as text here and there. */

type FlightBooking = Booking<'flight'>
/**
 * In milliseconds, as differences between dates are.
 */
const DAY = 86_400_000
/**
 * The position is the number that fares use for the kind of passenger: "CHD" is 1.
 */
const kinds = ['ADT', 'CHD', 'INF']

/** What became of one flight of a booking. */
export function flightState({ state, booked }: FlightBooking, index: number) {
  // Comes first: a cancelled booking may still have its PNRs, and would otherwise pass for
  // something else.
  if (state === 'cancelled') return 'cancelled'
  // Flights of one booking can differ: with a PNR for the first only, the second stays open.
  if (state !== 'ticketed' || !booked.pnrs[index]) return 'open'
  return booked.hold ? 'held' : 'issued'
}

/**
 * In order: status number, its name, the status of segments and travellers, and the remark. The
 * number '4' is what pnrDetails tests before it allows changes or gives ticket numbers.
 */
const statuses = {
  issued: ['4', 'Ticketed', 'Live', ''],
  held: ['7', 'Blocked', 'Live', 'The tickets are not issued yet.'],
  cancelled: ['6', 'Cancelled', 'Cancelled', 'Cancelled at the request of the traveller.'],
  open: ['3', 'In Process', 'Pending', 'The airline has not confirmed these flights yet.'],
} as const

export function ticketAnswer(booking: FlightBooking, now: Date) {
  const { reference, owner, payments, booked } = booking
  const { flights, passengers } = booked
  const count = (kind: string) => passengers.filter(({ Pax_type }) => Pax_type === kind).length
  const tripType = tripTypeOf(flights)
  // Class_of_Travel is read from the first fare of the first flight. Booking_Type sends 0 for a
  // multi-city trip as for a one-way one; the trip's name in Filler4 tells them apart.
  const record = {
    Booking_RefNo: reference,
    Biller_Id: flights[0]!.Biller_Id,
    Class_of_Travel: flights[0]!.Fares[0]!.FareDetails[0]!.FareClasses[0]?.CabinClass ?? 'ECONOMY',
    Booking_Type: { ONE_WAY: 0, ROUNDTRIP: 1, SPECIALROUNDTRIP: 2, MULTICITY: 0 }[tripType],
    Travel_Type: '0',
    Adult_Count: count('ADT'),
    Child_Count: count('CHD'),
    Infant_Count: count('INF'),
    PAX_Mobile: owner.mobile,
    PAX_EmailId: owner.email,
    CustomerDetail: { Customer_Mobile: owner.mobile, Customer_Email: owner.email },
    RetailerDetail: { Retailer_Id: owner.retailer, Sub_Retailer_Id: owner.subRetailer },
    BookingPaymentDetail: payments.map(({ charge }) => ({ Gateway_Charges: String(charge) })),
    AirPNRDetails: flights.map((_, index) => pnrDetails(booking, index, now)),
  }
  // One entry for each flight, in the order of the flights. A held flight shows its PNR but has no
  // page, and an open one has neither.
  const texts = flights.map((flight, index): TicketText => ({
    Airline_PNR: booked.pnrs[index] ?? '',
    Ticket_Content: flightState(booking, index) === 'issued' ? page(booking, flight, passengers) : '',
  }))
  return { Filler1: '0', Filler2: JSON.stringify(record), Filler3: JSON.stringify(texts), Filler4: tripType }
}

/** The tickets of a PNR, a page for each passenger. */
export function ticketCopies(booking: FlightBooking, pnr: string) {
  const { flights, passengers, pnrs } = booking.booked
  // The PNR must belong to this booking, as the flight is taken for found.
  const flight = flights[pnrs.indexOf(pnr)]!
  const copies = passengers.map((passenger) => ({ Ticket_Content: page(booking, flight, [passenger]) }))
  return { Filler1: '1', Filler3: JSON.stringify(copies) }
}

function tripTypeOf([first, second]: Flight[]) {
  // With two flights or more, the first segment of the second one decides: it is either marked as
  // a way back or part of a multi-city trip.
  if (second) return second.Segments[0]!.Return_Flight ? 'ROUNDTRIP' : 'MULTICITY'
  // Has to be asked before Leg_Index, since the way back of a special round trip has a Leg_Index
  // above 0 too.
  if (first!.Segments.some(({ Return_Flight }) => Return_Flight)) return 'SPECIALROUNDTRIP'
  return first!.Segments.some(({ Leg_Index }) => Leg_Index > 0) ? 'MULTICITY' : 'ONE_WAY'
}

function pnrDetails(
  booking: FlightBooking,
  index: number,
  now: Date,
): Omit<TicketPnr, 'GrossCommission' | 'PromoDiscount'> {
  const { flights, passengers, pnrs, services } = booking.booked
  const flight = flights[index]!
  // The state picks one row of the table, so number, name, status and remark cannot contradict
  // each other.
  const [Ticket_Status_Id, Ticket_Status_Desc, Status, FailureRemark] = statuses[flightState(booking, index)]
  // Milliseconds left until the first departure, negative once it has passed.
  const departs = new Date(flight.Segments[0]!.Departure_DateTime).getTime() - now.getTime()
  // Changes need an issued ticket and more than four hours to go; web check-in also needs less
  // than two days. At 30 hours both are allowed, at 60 only changes, at 3 neither.
  const isAhead = Ticket_Status_Id === '4' && departs > 4 * 3_600_000
  const first = flight.Segments[0]!
  // The segments that go the same way as the first. The last of them ends at the turning point, so
  // MAA to DXB and back gives Dubai as the destination.
  const out = flight.Segments.filter(({ Return_Flight }) => Return_Flight === first.Return_Flight)
  const { Fares } = flight
  // Gross_Amount covers all passengers of this flight, while each passenger below gets only the
  // fare details of their own kind, with the total as text. Services count as type 1 if they carry
  // a Pax_Type, else as seats of type 3. Ticket numbers appear only with status '4'.
  return {
    Airline_PNR: pnrs[index] ?? '',
    Airline_Code: flight.Airline_Code,
    Airline_Name: first.Airline_Name,
    Ticket_Status_Id,
    Ticket_Status_Desc,
    FailureRemark,
    Gross_Amount: sumOf([flight], passengers, ({ Total_Amount }) => Total_Amount),
    Post_Markup: booking.booked.markups?.[pnrs[index]!] ?? 0,
    Flights: [
      {
        Flight_Id: flight.Flight_Id,
        Biller_Id: flight.Biller_Id,
        Supplier_Id: flight.Supplier_Id,
        Airline_Code: flight.Airline_Code,
        Origin: first.Origin_City,
        Destination: out.at(-1)!.Destination_City,
        TravelDate: flight.TravelDate,
        Insta_Cancellation_Allowed: isAhead,
        To_Cancellation_Allowed: isAhead,
        Insta_Reschedule_Allowed: isAhead,
        To_Reschedule_Allowed: isAhead,
        Post_SSR_Allowed: isAhead,
        WebCheckIn_Allowed: isAhead && departs < 2 * DAY,
        WebCheckIn_URL: '',
        Fares: Fares.map(({ ProductClass, FareDetails }) => ({
          ProductClass,
          Filler: 'ECONOMY',
          FareDetails,
        })),
        Segments: flight.Segments.map((segment) => ({ ...segment, Status })),
      },
    ],
    PAXTicketDetails: passengers.map((passenger) => ({
      Pax_Id: passenger.Pax_Id,
      Pax_type: kinds.indexOf(passenger.Pax_type),
      Title: passenger.Title,
      First_Name: passenger.First_Name,
      Last_Name: passenger.Last_Name,
      Gender: passenger.Gender === 'Female' ? '1' : '0',
      TicketStatus: Status,
      Fares: Fares.map(({ FareDetails }) => ({
        FareDetails: FareDetails.filter(({ PAX_Type }) => PAX_Type === kinds.indexOf(passenger.Pax_type)).map(
          ({ Total_Amount, Gross_Commission }) => ({
            Currency_Code: 'INR',
            Total_Amount: String(Total_Amount),
            Promo_Discount: '',
            Gross_Commission,
          }),
        ),
      })),
      // Seats come without the kind of passenger.
      SSRDetails: (services[index] ?? [])
        .filter((service) => (service as { Pax_Id?: number }).Pax_Id === passenger.Pax_Id)
        .map((service) => ({ SSR_Type: 'Pax_Type' in service ? 1 : 3, Segment_Id: 0, Leg_Index: 0 })),
      TicketDetails:
        Ticket_Status_Id === '4'
          ? [{ Flight_Id: flight.Flight_Id, Ticket_Number: `${pnrs[index]}${passenger.Pax_Id}` }]
          : [],
    })),
  }
}

/** A printable ticket. Its script must never run in a client. */
function page({ reference, booked }: FlightBooking, flight: Flight, passengers: PaxDetails[]): string {
  // Found by identity, so the flight must be the very object in the booking; a copy would have no
  // PNR here.
  const pnr = booked.pnrs[booked.flights.indexOf(flight)]
  const rows = flight.Segments.map(
    (segment) => `<tr><td>${segment.Airline_Code}-${segment.Flight_Number}</td>
      <td>${cityOf(segment.Origin_City)}<br>${timeOf(segment.Departure_DateTime)}</td>
      <td>${cityOf(segment.Destination_City)}<br>${timeOf(segment.Arrival_DateTime)}</td>
      <td>${shortDate(segment.Departure_DateTime)}</td></tr>`,
  )
  // Names are free text and are escaped before they enter the page. The number beside them is PNR
  // and Pax_Id in a row, the same as Ticket_Number in the record.
  const names = passengers.map(
    ({ Title, First_Name, Last_Name, Pax_Id }) =>
      `<tr><td colspan="3">${[Title, First_Name, Last_Name].map(escaped).join(' ')}</td><td>${pnr}${Pax_Id}</td></tr>`,
  )
  // The script does nothing but change the title, so a client that runs it gives itself away.
  return `<!doctype html><html><head><title>E-Ticket ${pnr}</title><style>
    body { font: 14px sans-serif; margin: 16px } table { width: 100%; border-collapse: collapse; margin: 16px 0 }
    td { padding: 8px 4px; border-bottom: 1px solid #ccc; vertical-align: top } h2 { margin: 0 }
    </style><script>document.title = 'A script has run'</script></head><body><h2>E-Ticket</h2>
    <p>Airline PNR <b>${pnr}</b><br>Booking reference ${reference}</p>
    <table>${rows.join('')}</table><table>${names.join('')}</table>
    <p>Please be at the airport two hours before departure, with a photo identity card.</p></body></html>`
}

/**
 * Done in one pass, so the "&" of a fresh reference is not escaped again: "R&D" becomes "R&#38;D".
 */
const escaped = (text: string) => text.replace(/[&<>]/g, (character) => `&#${character.charCodeAt(0)};`)
