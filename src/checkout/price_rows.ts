import { hundredths } from '@/shell/money'
import type { PriceRow } from './PriceSummary.vue'

/** What the gateway takes for a payment, as a line of its price; none where it takes nothing. */
export const chargeRows = (Gateway_Charges: number): PriceRow[] =>
  Gateway_Charges > 0 ? [{ label: 'Convenience Fees (Non Refundable)', amount: Gateway_Charges }] : []

/** What the lines of a price come to. */
export const sumOf = (rows: readonly PriceRow[]) =>
  hundredths(rows.reduce((total, { amount }) => total + amount, 0))
