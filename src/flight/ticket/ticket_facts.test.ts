/*
 * Checks the route, the two prices and the possible actions of a ticket, each worked out from a
 * PNR built in memory. Every case changes only the fields it is about.
 */
import { expect, test } from 'vitest'
import { actionsOf, reducedPrice, routeText, ticketPrice } from './ticket_facts'
import type { FlightTicketRecord, TicketFlight, TicketPnr } from './ticket_record'

/**
 * One permission is the text 'true', as some suppliers send it; the cast gets it past the boolean
 * type.
 */
const flight = (Origin: string, Destination: string, Return_Flight: boolean) =>
  ({
    Origin,
    Destination,
    Insta_Cancellation_Allowed: true,
    To_Reschedule_Allowed: 'true' as unknown,
    Post_SSR_Allowed: true,
    Segments: [{ Return_Flight }],
  }) as TicketFlight
const pnr = (changes: Partial<TicketPnr>) =>
  ({
    Gross_Amount: 5000,
    Post_Markup: 100,
    GrossCommission: 60,
    PromoDiscount: 80,
    Flights: [flight('DELHI (DEL)', 'MUMBAI (BOM)', false), flight('MUMBAI (BOM)', 'DELHI (DEL)', true)],
    ...changes,
  }) as TicketPnr

test('a round trip in one ticket leads to its far end', () => {
  expect(routeText(pnr({}))).toBe('DELHI – MUMBAI')
  // With no outward flight to lead anywhere, the last flight's destination is taken instead.
  expect(routeText(pnr({ Flights: [flight('MUMBAI (BOM)', 'DELHI (DEL)', true)] }))).toBe('MUMBAI – DELHI')
})

test('the price is told with and without what was given back', () => {
  const booking = { Gateway_Charges: 40 } as FlightTicketRecord
  // 5000 + 100 + 40 = 5140, and less 60 commission and 80 promotion it is 5000.
  expect([ticketPrice(pnr({}), booking), reducedPrice(pnr({}), booking)]).toEqual([5140, 5000])
})

test('what can be done with a ticket follows the permissions of its first flight', () => {
  const allowed = (changes: Partial<TicketPnr>) =>
    Object.entries(actionsOf(pnr(changes))).flatMap(([name, is]) => (is ? name : []))
  expect(allowed({ Ticket_Status_Id: '4' })).toEqual(['cancel', 'reschedule', 'services'])
  // Rescheduling needs an issued ticket, status '4'; cancelling only needs one that is not closed,
  // status '6'.
  expect(allowed({ Ticket_Status_Id: '3' })).toEqual(['cancel', 'services'])
  expect(allowed({ Ticket_Status_Id: '6' })).toEqual(['services'])
  expect(allowed({ Flights: [] })).toEqual([])
})
