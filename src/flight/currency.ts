import type { Shell } from '@/shell/shell'
import type { FlightBooking } from './flight_booking'

/** Code of the currency in which a booking was made, whatever country is selected since. */
export const currencyOf = (
  { Config, root }: Pick<Shell, 'Config' | 'root'>,
  { CurrencySymbol }: FlightBooking,
) =>
  Config.Country.find(({ currencysymbol }) => currencysymbol === CurrencySymbol)?.CurrencyCode ??
  root.CountryCurrency
