import type { TicketLoaders } from './tickets/booking_tickets'

/** How the tickets of each product are had, by its number. What nobody opens is not loaded. */
export const ticketLoaders: TicketLoaders = {
  1: async (...booking) => (await import('./flight/ticket/flight_tickets')).loadTickets(...booking),
  2: async (...booking) => (await import('./bus/ticket/bus_ticket')).loadTickets(...booking),
  3: async (...booking) => (await import('./hotel/voucher/hotel_voucher')).loadTickets(...booking),
}
