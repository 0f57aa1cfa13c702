/*
 * Turns buses into something to send: a line of plain text for one, or a complete HTML page with a
 * table for several. The page escapes names, types and times on their way into the cells, while
 * the line takes them as they are.
 */
import { FormatDate, SCREEN_DATE } from '@/shell/dates'
import { escapeMarkup as text } from '@/shell/documents'
import { formatAmount } from '@/shell/money'
import type { Bus, BusSearch } from '../bus_records'

/** One bus in a line, for short messages. */
export const offerText = (bus: Bus, { from, to }: BusSearch) =>
  `Bus Name :${bus.Operator_Name} ${from.Name}~${to.Name} Available Seats :${bus.Available_Seats}~` +
  `Dt:${FormatDate(bus.TravelDate, SCREEN_DATE, 'D MMM YYYY')} Time :${bus.Departure_Time} Fare : Rs${bus.price.toFixed(2)}`

/** The chosen buses as a page of its own, for a mail, for a PDF and for paper. */
export function offerDocument(buses: readonly Bus[], { from, to }: BusSearch, IssuedOn: string): string {
  // Cells go in as markup, since two of them carry a line break: whoever calls this escapes the
  // text first.
  const row = (cells: string[], tag: 'td' | 'th') =>
    `<tr>${cells.map((cell) => `<${tag}>${cell}</${tag}>`).join('')}</tr>`
  const rows = buses.map((bus) =>
    row(
      [
        text(bus.Operator_Name),
        text(bus.Bus_Type),
        `${text(from.Name)}<br>${text(bus.Departure_Time)}`,
        `${text(to.Name)}<br>${text(bus.Arrival_Time)}`,
        formatAmount(bus.price),
      ],
      'td',
    ),
  )
  // The styles are inside the page, so it needs no other file. Its font shrinks on narrow screens:
  // at 200px, 4.2vw gives 8.4px instead of 12px.
  return (
    '<!DOCTYPE html><html><head><meta charset="utf-8"><title>Bus Information</title><style>' +
    'body{margin:0;font:min(12px,4.2vw) Calibri,sans-serif}table{width:100%;border-collapse:collapse}' +
    'th,td{padding:6px 2px;border-bottom:1px solid #999;text-align:left;vertical-align:top}td:last-child{text-align:right}' +
    `</style></head><body><p><b>Bus Information</b> Issued On: ${IssuedOn}</p><table>` +
    `${row(['Transport', 'BusType', 'Departure', 'Arrival', 'Gross'], 'th')}${rows.join('')}</table></body></html>`
  )
}
