/*
 * Turns a flight booking into the record that a client reads and into ticket pages in HTML.
 * Flights, PNRs and services are matched by index, and what became of a flight, segment or
 * traveller is asked of the booking's parts, so one cancelled flight does not touch the others.
 * Amounts are priced from the same parts, which makes the travellers' amounts add up to that of
 * their flight. Pages exist only for issued tickets, and share their ticket numbers with the
 * record.
 */
import type { Flight, Segment } from '@/flight/search/flight_records'
import { cabinCaptions, type CabinClass } from '@/refdata/cabins'
import { FormatDate } from '@/shell/dates'
import type { PaxDetails } from '@/travellers/pax_details'
import { escapeText } from '../answers'
import { amountDue, priceOf, type Booking } from '../world'
import { cabinOf } from './booked_flight'
import { stateOf, stayingOf } from './part_states'
import { servicesOf } from './services'
import { priceOfParts } from './ticket_price'

/** What the agency gives out of a flight booking: the booking, and its tickets as pages. */

type FlightBooking = Booking<'flight'>

/**
 * The position is the number sent as Pax_type: "INF" is 2.
 */
const kinds = ['ADT', 'CHD', 'INF']

/** The segment that a service was sold for. */
const segmentOf = (service: object) => {
  // Reads the middle of a service key: one digit for the way, the rest for the segment. "~12~"
  // gives way 1 and segment 2; without a match both are 0.
  const [, Leg_Index = 0, Segment_Id = 0] =
    /~(\d)(\d+)~/.exec('SSR_Key' in service ? String(service.SSR_Key) : '') ?? []
  return { Leg_Index: Number(Leg_Index), Segment_Id: Number(Segment_Id) }
}
const HOUR = 3_600_000

/**
 * Captions are kept under the short name, so "PREMIUM_ECONOMY" is looked up as "PREMIUM". Plain
 * "ECONOMY" has no underscore and stays whole.
 */
const cabinCaption = (flight: Flight) => cabinCaptions[cabinOf(flight).replace('_ECONOMY', '') as CabinClass]

/** "Vegetable biryani", or a place in the cabin. */
function serviceText(flight: Flight, service: object) {
  const key = 'SSR_Key' in service ? String(service.SSR_Key) : ''
  // Segments are numbered by their place in the flight before the services are built again, as
  // Segment_Id is part of the key that is compared.
  const Segments = flight.Segments.map((segment, Segment_Id) => ({ ...segment, Segment_Id }))
  const sold = servicesOf({ ...flight, Segments }).find(({ SSR_Key }) => SSR_Key === key)
  // A key that no service has is taken for a seat: one that ends in "~12A" gives "Seat 12A".
  return sold?.SSR_TypeDesc ?? `Seat ${key.split('~').at(-1)}`
}

/** Number and name of a ticket's status, what its flights and travellers are, and why there is no ticket. */
const statuses = {
  open: [3, 'Under process', 'Pending', 'The airline has not answered yet.'],
  issued: [4, 'Ticketed', 'Live', ''],
  cancelled: [6, 'Cancelled', 'Cancelled', 'Cancelled at the request of the traveller.'],
  held: [7, 'Blocked', 'Live', 'The tickets are not issued yet.'],
} as const

/** What became of a flight of the booking. */
export function statusOf({ state, booked }: FlightBooking, index: number) {
  // A flight that was cancelled or moved to another date counts as cancelled, even while the
  // booking itself goes on.
  const isLeft = ['Cancelled', 'Rescheduled'].includes(stateOf(booked, index) ?? '')
  if (state === 'cancelled' || isLeft) return statuses.cancelled
  // Asked after cancellation and before the rest: without a reference a flight is neither held nor
  // issued.
  if (!booked.pnrs[index]) return statuses.open
  // Returns the row itself and not a copy, because ticketTexts compares rows by identity.
  return state === 'held' ? statuses.held : statuses.issued
}

export function ticketRecord(booking: FlightBooking, now: Date) {
  const { reference, booked, owner } = booking
  const { flights, passengers } = booked
  const of = (kind: string) => passengers.filter(({ Pax_type }) => Pax_type === kind).length
  // Booking_Type is the position of the trip's name in the list further down: 2 for a special
  // round trip, 3 for a multi-city one. The traveller counts cover the whole booking, including
  // those who have cancelled a part.
  return {
    Booking_RefNo: reference,
    Booking_Type: tripTypes.indexOf(tripTypeOf(booking)),
    Travel_Type: 0,
    Class_of_Travel: cabinCaption(flights[0]!),
    Biller_Id: flights[0]!.Biller_Id ?? '0',
    Adult_Count: of('ADT'),
    Child_Count: of('CHD'),
    Infant_Count: of('INF'),
    PAX_Mobile: owner.mobile,
    PAX_EmailId: owner.email,
    CustomerDetail: { Customer_Mobile: owner.mobile, Customer_Email: owner.email },
    RetailerDetail: { Retailer_Id: owner.retailer, Sub_Retailer_Id: owner.subRetailer },
    BookingPaymentDetail: [{ Gateway_Charges: priceOf(booking).charge }],
    AirPNRDetails: flights.map((flight, index) => pnrRecord(booking, flight, index, now)),
  }
}

/**
 * The record of one flight with its travellers. The index counts from 0 and finds PNR and
 * services; the ids that go out count from 1.
 */
function pnrRecord(booking: FlightBooking, flight: Flight, index: number, now: Date) {
  const { booked } = booking
  const [status, statusName, live, remark] = statusOf(booking, index)
  // Fractions of hours count, and the value is negative after departure.
  const hoursAhead = (new Date(flight.Segments[0]!.Departure_DateTime).getTime() - now.getTime()) / HOUR
  // Web check-in is narrower still, with less than 72 hours to go: at 50 hours both are allowed,
  // at 100 only changes, at exactly 4 neither.
  const canChange = status === 4 && hoursAhead > 4 && stateOf(booked, index) !== 'Checked in'
  const { Airline_Code, Segments, Fares } = flight
  // Empty until the airline has answered; the ticket number is then empty too.
  const pnr = booked.pnrs[index] ?? ''
  const Flight_Id = String(index + 1)
  // Narrowed to this flight once, then split by passenger below, so that what was given up is
  // priced in neither the total nor the single amounts.
  const parts = stayingOf(booked).filter(({ FlightId }) => FlightId === Flight_Id)
  // A state of its own wins for a segment or a traveller; otherwise the status of the whole flight
  // stands. The first flight goes out with Flight_Id "1", and travellers are numbered by their
  // place in the same way.
  return {
    Airline_PNR: pnr,
    Airline_Code,
    Airline_Name: Segments[0]!.Airline_Name,
    Ticket_Status_Id: String(status),
    Ticket_Status_Desc: statusName,
    FailureRemark: remark,
    Gross_Amount: priceOfParts(booking, parts),
    Post_Markup: String(booked.markups?.[pnr] ?? 0),
    Flights: [
      {
        Flight_Id,
        Biller_Id: flight.Biller_Id ?? '0',
        Supplier_Id: flight.Supplier_Id ?? '0',
        Airline_Code,
        Origin: Segments[0]!.Origin_City,
        Destination: turningPoint(Segments).Destination_City,
        TravelDate: flight.TravelDate,
        Insta_Cancellation_Allowed: canChange,
        To_Cancellation_Allowed: canChange,
        Insta_Reschedule_Allowed: canChange,
        To_Reschedule_Allowed: canChange,
        Post_SSR_Allowed: canChange,
        WebCheckIn_Allowed: canChange && hoursAhead < 72,
        WebCheckIn_URL: canChange && Airline_Code === 'AI' ? 'https://checkin.example/' : '',
        Fares: Fares.map((fare) => ({ ...fare, Filler: cabinCaption(flight) })),
        Segments: Segments.map((segment, Segment_Id) => ({
          ...segment,
          Segment_Id,
          Status: stateOf(booked, index, { SegmentId: Segment_Id }) ?? live,
        })),
      },
    ],
    PAXTicketDetails: booked.passengers.map((passenger, place) => ({
      Pax_Id: place + 1,
      Pax_type: kinds.indexOf(passenger.Pax_type),
      Title: passenger.Title,
      First_Name: passenger.First_Name,
      Last_Name: passenger.Last_Name,
      Gender: passenger.Gender === 'Female' ? '1' : '0',
      TicketStatus: stateOf(booked, index, { PassengerId: String(place + 1) }) ?? live,
      // As it was paid: nothing is left to be taken off.
      Fares: [
        {
          FareDetails: [
            {
              Currency_Code: 'INR',
              Total_Amount: priceOfParts(
                booking,
                parts.filter(({ PassengerId }) => PassengerId === String(place + 1)),
              ),
              Gross_Commission: 0,
              Promo_Discount: 0,
            },
          ],
        },
      ],
      // Seats are ordered without the kind of passenger.
      SSRDetails: (booked.services[index] ?? []).flatMap((service) =>
        'Pax_Id' in service && service.Pax_Id === passenger.Pax_Id
          ? { SSR_Type: 'Pax_Type' in service ? 1 : 3, Flight_ID: Flight_Id, ...segmentOf(service) }
          : [],
      ),
      TicketDetails: [
        {
          Flight_Id,
          Ticket_Number: ticketNumber(pnr, place),
          SegemtWiseChanges: Segments.map(({ Return_Flight }, Segement_Id) => ({
            Segement_Id,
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
    // Flights without a reference or with any other status add nothing, so the list can be shorter
    // than that of the flights.
    return Airline_PNR && statusOf(booking, index) === statuses.issued
      ? { Airline_PNR, Ticket_Content: ticketPage(booking, flight, Airline_PNR, booking.booked.passengers) }
      : []
  })

/** Both directions may carry one reference. */
export const ticketCopies = (booking: FlightBooking, pnr: string) =>
  booking.booked.passengers.flatMap((passenger) =>
    booking.booked.flights
      .filter((_, index) => booking.booked.pnrs[index] === pnr)
      .map((flight) => ({ Ticket_Content: ticketPage(booking, flight, pnr, [passenger]) })),
  )

/** "02/11/2027 14:10" → "Thu, 11 Feb 2027, 14:10". */
const printed = (time: string) => FormatDate(time, 'MM/DD/YYYY HH:mm', 'ddd, DD MMM YYYY, HH:mm')

/**
 * Used for both kinds of page: all passengers of a flight together, or a single one for a copy.
 */
function ticketPage(booking: FlightBooking, flight: Flight, pnr: string, passengers: PaxDetails[]): string {
  const rows = flight.Segments.map(
    (segment) => `<tr><td>${segment.Airline_Code}-${segment.Flight_Number}</td>
      <td>${segment.Origin_City}<br>${printed(segment.Departure_DateTime)}</td>
      <td>${segment.Destination_City}<br>${printed(segment.Arrival_DateTime)}</td></tr>`,
  )
  const { booked } = booking
  // The flight is found by identity, so it must come from the booking itself. A flight without
  // services gives an empty list.
  const services = booked.services[booked.flights.indexOf(flight)] ?? []
  const names = passengers.map((passenger) => {
    // The place in the whole booking, not in the list passed in: the copy for the second passenger
    // alone must show the same ticket number as the common page.
    const place = booked.passengers.indexOf(passenger)
    const own = services.flatMap((service) =>
      'Pax_Id' in service && service.Pax_Id === place + 1 ? serviceText(flight, service) : [],
    )
    // Name and services are escaped below, after joining, as both end up in HTML.
    const name = [passenger.Title, passenger.First_Name, passenger.Last_Name].join(' ')
    return `<tr><td colspan="2">${escapeText(name)}<br><small>${escapeText(own.join(', '))}</small></td>
      <td>${ticketNumber(pnr, place)}</td></tr>`
  })
  // A fragment to be placed in a page, so its styles are bound to the ticket class and leave the
  // surroundings alone. The last line depends on whether anything is still due.
  return `<style>.ticket { font: 14px sans-serif; padding: 16px } .ticket table { width: 100%; border-collapse: collapse }
    .ticket td { padding: 8px 4px; border-bottom: 1px solid #ccc; vertical-align: top }</style>
    <div class="ticket"><h2>E-Ticket</h2><p>Booking ${booking.reference}<br>Airline PNR <b>${pnr}</b></p>
    <table>${rows.join('')}</table><h3>Passengers</h3><table>${names.join('')}</table>
    <p>${amountDue(booking) > 0 ? 'Not paid yet.' : 'Have a pleasant journey.'}</p></div>`
}

/**
 * The order matters: the position of a name is the number sent as Booking_Type.
 */
const tripTypes = ['ONE_WAY', 'ROUNDTRIP', 'SPECIALROUNDTRIP', 'MULTICITY']

export function tripTypeOf({ booked: { flights } }: FlightBooking): string {
  const [onward, back] = flights
  // A single flight that holds a way back comes first, since its later Leg_Index would make it
  // look like a multi-city trip.
  if (!back && isBothWays(onward!)) return 'SPECIALROUNDTRIP'
  if (!back) return onward!.Segments.some(({ Leg_Index }) => Leg_Index) ? 'MULTICITY' : 'ONE_WAY'
  // Two flights are a round trip only if the second ends where the first began: MAA to DXB and DXB
  // to MAA. If the second goes on to DEL, or there is a third flight, it is a multi-city trip.
  return flights.length === 2 && onward!.Origin === back.Destination ? 'ROUNDTRIP' : 'MULTICITY'
}

const isBothWays = ({ Segments }: Flight) => Segments.some(({ Return_Flight }) => Return_Flight)
/** Where a special round trip turns back. */
const turningPoint = (segments: Segment[]) =>
  segments.findLast(({ Return_Flight }) => !Return_Flight) ?? segments.at(-1)!

/**
 * The reference is read as a number in base 36, cut to nine digits at most, and followed by the
 * passenger's place from 1: "ABC123" gives "098-6236987791" for the first. An empty reference
 * stays empty.
 */
const ticketNumber = (pnr: string, place: number) => pnr && `098-${parseInt(pnr, 36) % 10 ** 9}${place + 1}`
