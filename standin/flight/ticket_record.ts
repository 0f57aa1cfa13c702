import type { Flight, Segment } from '@/flight/search/flight_records'
import type { PaxDetails } from '@/travellers/pax_details'
import { amountDue, type Booking } from '../world'

/** What the agency gives out of a flight booking: the booking, and its tickets as pages. */

type FlightBooking = Booking<'flight'>

const kinds = ['ADT', 'CHD', 'INF']
const ISSUED = '4'

export function ticketRecord(booking: FlightBooking) {
  const { reference, booked, owner, payments } = booking
  const { flights, passengers } = booked
  const of = (kind: string) => passengers.filter(({ Pax_type }) => Pax_type === kind).length
  return {
    Booking_RefNo: reference,
    Booking_Type: tripTypes.indexOf(tripTypeOf(booking)),
    Travel_Type: 0,
    Class_of_Travel: flights[0]!.Fares[0]!.FareDetails[0]!.FareClasses[0]?.CabinClass ?? 'Economy',
    Biller_Id: flights[0]!.Biller_Id ?? '0',
    Adult_Count: of('ADT'),
    Child_Count: of('CHD'),
    Infant_Count: of('INF'),
    PAX_Mobile: owner.mobile,
    PAX_EmailId: owner.email,
    CustomerDetail: { Customer_Mobile: owner.mobile, Customer_Email: owner.email },
    RetailerDetail: { Retailer_Id: owner.retailer, Sub_Retailer_Id: owner.subRetailer },
    BookingPaymentDetail: payments.map(({ charge }) => ({ Gateway_Charges: charge })),
    AirPNRDetails: flights.map((flight, index) => pnrRecord(booking, flight, index)),
  }
}

function pnrRecord({ booked, state }: FlightBooking, flight: Flight, index: number) {
  const { Airline_Code, Segments, Fares } = flight
  const pnr = booked.pnrs[index] ?? ''
  const Flight_Id = String(index + 1)
  return {
    Airline_PNR: pnr,
    Airline_Code,
    Airline_Name: Segments[0]!.Airline_Name,
    Ticket_Status_Id: pnr ? ISSUED : '1',
    Ticket_Status_Desc: pnr ? 'Ticketed' : state === 'ticketed' ? 'Under process' : 'Blocked',
    FailureRemark: pnr ? '' : 'The airline has not answered yet.',
    Gross_Amount: booked.passengers.reduce(
      (sum, passenger) => sum + fareOf(flight, passenger).Total_Amount,
      0,
    ),
    Post_Markup: '0',
    Flights: [
      {
        Flight_Id,
        Biller_Id: flight.Biller_Id ?? '0',
        Supplier_Id: flight.Supplier_Id ?? '0',
        Airline_Code,
        Origin: Segments[0]!.Origin_City,
        Destination: turningPoint(Segments).Destination_City,
        TravelDate: flight.TravelDate,
        Insta_Cancellation_Allowed: true,
        To_Cancellation_Allowed: true,
        Insta_Reschedule_Allowed: true,
        To_Reschedule_Allowed: true,
        Post_SSR_Allowed: true,
        WebCheckIn_Allowed: false,
        WebCheckIn_URL: '',
        Fares: Fares.map((fare) => ({ ...fare, Filler: 'Economy' })),
        Segments: Segments.map((segment) => ({ ...segment, Status: 'Live' })),
      },
    ],
    PAXTicketDetails: booked.passengers.map((passenger, place) => ({
      Pax_Id: place + 1,
      Pax_type: kinds.indexOf(passenger.Pax_type),
      Title: passenger.Title,
      First_Name: passenger.First_Name,
      Last_Name: passenger.Last_Name,
      Gender: passenger.Gender === 'Female' ? '1' : '0',
      TicketStatus: 'Live',
      Fares: [{ FareDetails: [{ ...fareOf(flight, passenger), Currency_Code: 'INR', Promo_Discount: 0 }] }],
      SSRDetails: [],
      TicketDetails: [
        {
          Flight_Id,
          Ticket_Number: ticketNumber(pnr, place),
          SegemtWiseChanges: Segments.map(({ Segment_Id, Return_Flight }) => ({
            Segement_Id: Segment_Id,
            Return_Flight,
          })),
        },
      ],
    })),
  }
}

/** The tickets as pages: one for each reference, or a copy for each passenger of one. */
export const ticketTexts = (booking: FlightBooking) =>
  booking.booked.flights.flatMap((flight, index) => {
    const Airline_PNR = booking.booked.pnrs[index]
    return Airline_PNR
      ? { Airline_PNR, Ticket_Content: ticketPage(booking, flight, Airline_PNR, booking.booked.passengers) }
      : []
  })

export const ticketCopies = (booking: FlightBooking, pnr: string) => {
  const flight = booking.booked.flights[booking.booked.pnrs.indexOf(pnr)]
  return flight
    ? booking.booked.passengers.map((passenger) => ({
        Ticket_Content: ticketPage(booking, flight, pnr, [passenger]),
      }))
    : []
}

function ticketPage(booking: FlightBooking, flight: Flight, pnr: string, passengers: PaxDetails[]): string {
  const rows = flight.Segments.map(
    (segment) => `<tr><td>${segment.Airline_Code}-${segment.Flight_Number}</td>
      <td>${segment.Origin_City}<br>${segment.Departure_DateTime}</td>
      <td>${segment.Destination_City}<br>${segment.Arrival_DateTime}</td></tr>`,
  )
  const names = passengers.map(
    ({ Title, First_Name, Last_Name }, place) =>
      `<tr><td colspan="2">${escape([Title, First_Name, Last_Name].join(' '))}</td>
      <td>${ticketNumber(pnr, place)}</td></tr>`,
  )
  return `<style>.ticket { font: 14px sans-serif; padding: 16px } .ticket table { width: 100%; border-collapse: collapse }
    .ticket td { padding: 8px 4px; border-bottom: 1px solid #ccc; vertical-align: top }</style>
    <div class="ticket"><h2>E-Ticket</h2><p>Booking ${booking.reference}<br>Airline PNR <b>${pnr}</b></p>
    <table>${rows.join('')}</table><h3>Passengers</h3><table>${names.join('')}</table>
    <p>${amountDue(booking) > 0 ? 'Not paid yet.' : 'Have a pleasant journey.'}</p></div>`
}

const fareOf = ({ Fares }: Flight, { Pax_type }: PaxDetails) =>
  Fares[0]!.FareDetails.find(({ PAX_Type }) => PAX_Type === kinds.indexOf(Pax_type)) ??
  Fares[0]!.FareDetails[0]!

const tripTypes = ['ONE_WAY', 'ROUNDTRIP', 'SPECIALROUNDTRIP', 'MULTICITY']

export function tripTypeOf({ booked: { flights } }: FlightBooking): string {
  if (isBothWays(flights[0]!)) return 'SPECIALROUNDTRIP'
  const [onward, back] = flights
  if (!back) return 'ONE_WAY'
  return flights.length === 2 && onward!.Origin === back.Destination ? 'ROUNDTRIP' : 'MULTICITY'
}

const isBothWays = ({ Segments }: Flight) => Segments.some(({ Return_Flight }) => Return_Flight)
/** Where a special round trip turns back. */
const turningPoint = (segments: Segment[]) =>
  segments.findLast(({ Return_Flight }) => !Return_Flight) ?? segments.at(-1)!

const ticketNumber = (pnr: string, place: number) => pnr && `098-${parseInt(pnr, 36) % 10 ** 9}${place + 1}`

const escape = (text: string) => text.replace(/[&<>"]/g, (letter) => `&#${letter.charCodeAt(0)};`)
