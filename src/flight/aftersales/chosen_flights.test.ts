/*
 * Checks when isAsChosen still recognises a ticket whose flights and travellers were noted
 * earlier. The noted departures come from an unaltered one-flight ticket, and each row then alters
 * the passenger, the segment or both, so its boolean tells whether that difference counts.
 */
import { expect, test } from 'vitest'
import type { FlightTicketRecord, TicketPassenger, TicketSegment } from '../ticket/ticket_record'
import { flownDepartures, isAsChosen } from './chosen_flights'

const ticketOf = (passenger: Partial<TicketPassenger>, segment: Partial<TicketSegment>) => {
  const Segments = [
    { Flight_Number: '2031', Departure_DateTime: '02/15/2027 06:00', Status: 'Live', ...segment },
  ]
  const PAXTicketDetails = [{ Pax_Id: 1, TicketStatus: 'Live', ...passenger }]
  return { AirPNRDetails: [{ Flights: [{ Segments }], PAXTicketDetails }] } as FlightTicketRecord
}

test.each<[Partial<TicketPassenger>, Partial<TicketSegment>, boolean]>([
  [{}, {}, true],
  // The same, written in another way.
  [{ Pax_Id: '1', TicketStatus: 'Confirmed' }, { Status: 'Confirmed' }, true],
  [{}, { Flight_Number: ' 2031', Departure_DateTime: '02/15/2027 06:00:00' }, true],
  [{}, { Flight_Number: 2031 as never }, true],
  [{ TicketStatus: 'Tocancel' }, {}, false],
  [{}, { Status: 'Cancelled' }, false],
  [{}, { Departure_DateTime: '02/16/2027 06:00' }, false],
  [{ Pax_Id: 2 }, {}, false],
])('a ticket with %j and %j is as it was chosen: %s', (passenger, segment, isSame) => {
  // This gives ['2031 02/15/2027 06:00']. A padded ' 2031' is trimmed and '06:00:00' is cut to 16
  // characters, so both rows still match.
  const departures = flownDepartures(ticketOf({}, {}).AirPNRDetails[0]!.Flights)
  const chosen = { Booking_RefNo: 'DEMO11', departures, travellers: [1], servicesBefore: [] }
  expect(isAsChosen(ticketOf(passenger, segment), chosen)).toBe(isSame)
})
