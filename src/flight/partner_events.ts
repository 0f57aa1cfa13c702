import dayjs from 'dayjs'
import type { Shell } from '@/shell/shell'
import { currencyOf } from './currency'
import type { FlightBooking } from './flight_booking'

/** What the partners who send travellers in are told of their bookings. */

interface Clicks {
  wego: string
  kayak: string
}

/**
 * The address by which Wego or Kayak is told of a sale, with places for what is known only then. Nothing for a partner
 * without an address in the settings.
 */
export function conversionTemplate({ Config, root, platform }: Shell, { wego, kayak }: Clicks): string {
  const { Partners } = Config
  const currency = root.CountryCurrency
  if (wego)
    return withQuery(Partners.Wego && `${Partners.Wego}/analytics/v2/conversions`, {
      conversion_id: Partners.WegoConversion,
      click_id: encodeURIComponent(wego),
      comm_currency_code: currency,
      bv_currency_code: currency,
      transaction_id: '^transaction_ID^',
      commission: '0',
      total_booking_value: '^Book_Value^',
      status: '^status^',
    })
  if (!kayak) return ''
  return withQuery(Partners.Kayak && `${Partners.Kayak}/s/s2s/confirm`, {
    partnercode: Partners.KayakCode,
    bookingid: '^transaction_ID^',
    bookedon: encodeURIComponent(dayjs(platform.now()).format()),
    price: '^Book_Value^',
    currency,
    kayakcommission: '0',
    commissioncurrency: currency,
    kayakclickid: encodeURIComponent(kayak),
    bookingtype: 'flight',
  })
}

const withQuery = (address: string, fields: Record<string, string>) =>
  address &&
  `${address}?${Object.entries(fields)
    .map((field) => field.join('='))
    .join('&')}`

/** The picture that tells Wego or Kayak of a ticketed booking; nothing for any other. */
export function conversionImage({ WegoIMGStr = '' }: FlightBooking, reference: string, value: number) {
  const address = WegoIMGStr.replace('^status^', 'confirmed')
    .replace('^transaction_ID^', encodeURIComponent(reference))
    .replace('^Book_Value^', String(value))
  return address.startsWith('https://') ? address : ''
}

/** Tells Skyscanner, through the agency's server, of an event on the way of its traveller. */
export function skyscannerPixel(
  shell: Shell,
  { skyscanner_click_id }: FlightBooking,
  event_type: 'pre-conversion' | 'conversion',
  event: object,
) {
  if (!skyscanner_click_id) return
  const record = {
    skyscanner_redirectid: skyscanner_click_id,
    tracking_source_id: shell.Config.Partners.SkyscannerSource,
    event_type,
    events: [event],
  }
  void shell.server.post('FlightConfirmation/S2SSkyscannerPixel', record, { header: 'none', quiet: true })
}

/** "2027-01-10T12:00:00+00:00" */
export const eventTime = (at: Date) => `${at.toISOString().slice(0, 19)}+00:00`

/** The traveller has come to the booking screen. */
export function PreConverationPixel(shell: Shell, booking: FlightBooking, transaction_total: number) {
  skyscannerPixel(shell, booking, 'pre-conversion', {
    occurred_at: eventTime(shell.platform.now()),
    transaction_total,
    currency: currencyOf(shell, booking),
    route_type: 'booking-page',
    fare_basis_code: '',
    marketing_carrier: 'BC|AB|DC',
  })
}
