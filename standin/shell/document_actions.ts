/*
 * Makes PDFs, pretends to send tickets, and keeps service fees that later appear on invoices.
 * FeeUpdation stores a fee on the flight booking under its supplier's reference, and
 * GetInvoiceDetails adds those fees up and hands the sum to invoice. The fees live in the shared
 * world, so an invoice shows what was stored before it was asked for.
 */
import { deployment } from '@deployment'
import type { PdfRequest } from '@/shell/documents'
import type { Actions } from '../agency'
import { escapeText, refused, success } from '../answers'
import { allBookings } from '../all_bookings'
import { priceOf, productNames, type Booking, type World } from '../world'
import { makePdf } from './make_pdf'

/** What the agency makes of a booking: PDFs, invoices, messages and service fees. */
export default function documentActions(world: World): Actions {
  return {
    'pdfmaker/api/html2pdf/file': async ({ body }) => {
      await world.pause(800)
      return new Response(makePdf(body as PdfRequest))
    },

    'Trading/Shareicket': async ({ body }) => {
      await world.pause(500)
      if (!body.TicketRefNo && !body.Content) return refused('There is nothing to send.')
      // The first address that is neither null nor undefined is used, with email before mobile and
      // WhatsApp numbers.
      const recipient = body.Email ?? body.MobileNo ?? body.whatsappNumber
      const unknown = recipient === '9000000000' || String(recipient).startsWith('unknown@')
      return unknown ? refused(`The ticket could not be sent to ${recipient}.`) : success(null)
    },

    'Trading/GetInvoiceDetails': ({ body }) => {
      const booking = allBookings(world).find(body.Booking_RefNo)
      if (!booking) return refused('No booking has this reference.')
      // Fees are looked up among flight bookings only. Where none is found, or it has no markups
      // yet, the empty object makes the sum 0.
      const markups = Object.values(world.bookings.find(booking.reference, 'flight')?.booked.markups ?? {})
      const fee = markups.reduce((sum, markup) => sum + markup, 0)
      return success({ Filler1: invoice(booking, fee) })
    },

    'FlightHistory/FeeUpdation': ({ body }) => {
      const { MarkupAmount, Supplier_RefNo } = body.MarkupTable?.[0] ?? {}
      const fee = Number(MarkupAmount)
      // The negated form also refuses NaN, which a missing or unreadable amount becomes, since
      // every comparison with NaN is false. Both 0 and 10,000 are allowed.
      if (!(fee >= 0 && fee <= 10_000)) return refused('The service fee must lie between 0 and 10,000.')
      const booked = world.bookings.find(body.Booking_RefNo, 'flight')?.booked
      // A second fee for the same supplier replaces the first, while those of other suppliers
      // stay. Fees of 200 and 300 for two suppliers make 500 on the invoice.
      if (booked) booked.markups = { ...booked.markups, [Supplier_RefNo]: fee }
      return success(null, 'Service fee updated successfully')
    },
  }
}

/** The customer pays an agent's own fee, too. */
function invoice(booking: Booking, fee: number): string {
  const { reference, product, owner, made } = booking
  const { CompanyName, Address } = deployment.CompanyDetails
  const { amount, charge, total } = priceOf(booking)
  // A fee of 0 gets no row. The fee is added to the total here, so a total of 5000 with a fee of
  // 250 is shown as ₹ 5250.00.
  const rows: [string, number][] = [
    [productNames[product], amount],
    ...(fee ? [['Service fee', fee] satisfies [string, number]] : []),
    ['Convenience fee', charge],
    ['Total', total + fee],
  ]
  const row = ([name, value]: [string, number]) =>
    `<tr><td>${name}</td><td class="amount">₹ ${value.toFixed(2)}</td></tr>`
  return `<!doctype html><html><head><title>Tax invoice</title><style>
    body { font: 14px sans-serif; margin: 16px } table { width: 100%; border-collapse: collapse }
    td { padding: 8px 0; border-bottom: 1px solid #ccc } .amount { text-align: right }
    </style></head><body><h2>Tax invoice</h2><p>${CompanyName}<br>${Address}</p>
    <p>Booking ${reference}<br>${made.toDateString()}<br>${escapeText(owner.name)}</p>
    <table>${rows.map(row).join('')}</table></body></html>`
}
