import type { Shell } from '@/shell/shell'
import type { FlightBooking } from './flight_booking'

/** Code of the currency in which a booking's flights were found, whatever country is selected since. */
export const currencyOf = (
  { Config, root }: Pick<Shell, 'Config' | 'root'>,
  { CurrencySymbol }: FlightBooking,
) =>
  Config.Country.find(({ currencysymbol }) => currencysymbol === CurrencySymbol)?.CurrencyCode ??
  root.CountryCurrency

/** From now on requests are made on the account that sells in the booking's currency. */
export function sellInCurrency({ Config, root }: Pick<Shell, 'Config' | 'root'>, booking: FlightBooking) {
  const currency = currencyOf({ Config, root }, booking)
  const country = Config.Country.find(({ CurrencyCode, Active }) => Active && CurrencyCode === currency)
  if (!country || currency === root.CountryCurrency) return
  const { RetailerID, SubRetailerID, OperatorID } = country
  Object.assign(Config.B2CRetailer, { RetailerID, SubRetailerID, OperatorID })
}
