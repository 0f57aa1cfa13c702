import { deployment } from '@deployment'
import type { PdfRequest } from '@/shell/documents'
import type { Actions } from '../agency'
import { refused, success } from '../answers'
import type { World } from '../world'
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
      const recipient = body.Email ?? body.MobileNo ?? body.whatsappNumber
      const unknown = recipient === '9000000000' || String(recipient).startsWith('unknown@')
      return unknown ? refused(`The ticket could not be sent to ${recipient}.`) : success(null)
    },

    'Trading/GetInvoiceDetails': ({ body }) => success({ Filler1: invoice(body.Booking_RefNo, world.now()) }),

    'FlightHistory/FeeUpdation': ({ body }) => {
      const { MarkupAmount, Supplier_RefNo } = body.MarkupTable?.[0] ?? {}
      const fee = Number(MarkupAmount)
      if (!(fee >= 0 && fee <= 10_000)) return refused('The service fee must lie between 0 and 10,000.')
      const booked = world.bookings.find(body.Booking_RefNo, 'flight')?.booked
      if (booked) booked.markups = { ...booked.markups, [Supplier_RefNo]: fee }
      return success(null, 'Service fee updated successfully')
    },
  }
}

function invoice(reference: string, date: Date): string {
  const { CompanyName, Address } = deployment.CompanyDetails
  const rows: [string, number][] = [
    ['Air fare', 4200],
    ['Convenience fee', 250],
    ['GST 18% on the fee', 45],
  ]
  const total = rows.reduce((sum, [, amount]) => sum + amount, 0)
  const row = ([name, amount]: [string, number]) =>
    `<tr><td>${name}</td><td class="amount">₹ ${amount.toFixed(2)}</td></tr>`
  return `<!doctype html><html><head><title>Tax invoice</title><style>
    body { font: 14px sans-serif; margin: 16px } table { width: 100%; border-collapse: collapse }
    td { padding: 8px 0; border-bottom: 1px solid #ccc } .amount { text-align: right }
    </style></head><body><h2>Tax invoice</h2><p>${CompanyName}<br>${Address}</p>
    <p>Booking ${reference}<br>${date.toDateString()}</p>
    <table>${[...rows, ['Total', total] as [string, number]].map(row).join('')}</table></body></html>`
}
