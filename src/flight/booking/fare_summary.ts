/*
 * Builds the price rows of a booking from its fares, extras, charges and discounts. The charges
 * come first and are summed for the agent's net fare; subtotals and discounts follow, so the net
 * fare leaves out the promo code and the payment mode discount. Base fare and taxes are listed
 * even at 0, while the optional rows that are built here vanish then.
 */
import type { PriceRow } from '@/checkout/PriceSummary.vue'
import { CL } from '@/localisation/localisation'
import { hundredths } from '@/shell/money'
import type { FareBreakUp } from '../fare_break_up'
import type { OpenBooking } from './OpenBooking'

type Figures = 'fares' | 'party' | 'agent' | 'extras' | 'PGDiscount' | 'ShowNetFare' | 'ShowCommission'
type Priced = Pick<OpenBooking, Figures> & {
  payment: Pick<OpenBooking['payment'], 'Gateway_Charges'>
  deals: Pick<OpenBooking['deals'], 'applied'>
  services: Pick<OpenBooking['services'], 'priceRows'>
  vas: Pick<OpenBooking['vas'], 'priceRows'>
}

/**
 * What a booking's price is made of. The rows add up to what is paid, whatever the suppliers' sums are. Customers see
 * their taxes one by one only when they review the booking.
 */
export function fareSummary(booking: Priced, review = false): PriceRow[] {
  const { fares, party, agent, extras, payment, deals, services, vas, PGDiscount } = booking
  const rows = [
    row('Base Fare', perKind(fares, '_BaseFare') - fares.BasefareDiscount, baseFares(fares, party)),
    ...chosen(row('Service Fee', agent ? perKind(fares, '_ServiceFee') : 0)),
    row(
      'Taxes and Fees',
      taxesOf(fares, agent) - fares.TaxDiscount,
      agent || review ? taxRows(fares, agent) : [],
    ),
    ...(services.priceRows ?? chosen(row('Add-on Services', extras.AddOn_Fees))),
    ...chosen(row('Insurance Premium', extras.ActualInsurancePremium)),
    ...(vas.priceRows ?? chosen(row('Value Added Service', extras.VASAmount))),
    ...chosen(row('Convenience Fees (Non-Refundable)', payment.Gateway_Charges)),
  ]
  // Rows of 1000, 200 and 50 give a net fare of 1250, and a deal of 150 leaves 1100 to pay. The
  // subtotal mark tells readers of the rows not to count the 1250 again.
  const netFare = rows.reduce((sum, { amount }) => sum + amount, 0)
  return [
    ...rows,
    ...chosen(
      { ...row('Net Fare', agent && booking.ShowNetFare ? netFare : 0), subtotal: true },
      { ...row('Commission', agent && booking.ShowCommission ? fares.GrossCommission : 0), subtotal: true },
      row(`${CL('Promo Code:')} ${deals.applied?.DealCode}`, -(deals.applied?.value ?? 0)),
      row('Payment Mode Discount', -PGDiscount),
    ),
  ]
}

const row = (label: string, amount: number, details?: readonly PriceRow[]): PriceRow => ({
  label,
  amount: hundredths(amount),
  details,
})

/**
 * Drops amounts of 0, and -0 as well, so a booking without a deal gets no promo row with an
 * undefined code. Negative amounts stay.
 */
const chosen = (...rows: PriceRow[]) => rows.filter(({ amount }) => amount)

const kinds = ['Adult', 'Child', 'Infant'] as const
/**
 * Each figure is already the sum for its kind, so no head count multiplies it.
 */
const perKind = (fares: FareBreakUp, figure: '_BaseFare' | '_ServiceFee' | '_Markup') =>
  kinds.reduce((sum, kind) => sum + fares[`${kind}${figure}`], 0)

function baseFares(fares: FareBreakUp, { adults, children, infants }: Priced['party']) {
  // Takes off a kind's commission only where BasefareDiscount isn't 0. The details match their row
  // as long as that discount is the sum of the kinds' GrossCommission.
  const share = (kind: (typeof kinds)[number]) =>
    fares[`${kind}_BaseFare`] - (fares.BasefareDiscount && fares[`${kind}GrossCommission`])
  return chosen(
    row(`(${adults} x ${CL('Adults')})`, share('Adult')),
    row(`(${children} x ${CL('Childs')})`, share('Child')),
    row(`(${infants} x ${CL('Infants')})`, share('Infant')),
  )
}

function taxRows(fares: FareBreakUp, agent: boolean) {
  // For a customer the markup gets no row of its own and stays within Other Taxes.
  const fee = agent ? perKind(fares, '_Markup') : 0
  const known = fares.APT_FilterUniqueCodes.map(({ TaxCode, TaxAmount }) => row(TaxCode, TaxAmount))
  // What the fee and the named taxes leave over: taxes of 900, a fee of 100 and codes of 225 and
  // 75 leave 500. A negative rest is kept, or the details would no longer add up.
  const others = known.reduce((rest, { amount }) => rest - amount, taxesOf(fares, agent) - fee)
  return chosen(
    row('Convenience Fee', fee),
    row('Other Taxes', others),
    ...known,
    row('Discount', -fares.TaxDiscount),
  )
}

/** All that a ticket costs beside its base fare. Agents see the service fee apart. */
const taxesOf = (fares: FareBreakUp, agent: boolean) =>
  fares.TotalTicketCost - perKind(fares, '_BaseFare') - (agent ? perKind(fares, '_ServiceFee') : 0)
