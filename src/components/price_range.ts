import { formatAmount } from '@/shell/money'

/** The lowest and the highest price to show, in whole units. 0 and `ANY_PRICE` limit nothing. */
export interface PriceLimits {
  min: number
  max: number
}

/** Above whatever anything costs, in any currency. */
export const ANY_PRICE = Number.MAX_SAFE_INTEGER

/** What a slider's handles limit: nothing at its ends, whatever else is still found. */
export function limitsOf({ min, max }: PriceLimits, lowest: number, highest: number): PriceLimits | null {
  if (min <= lowest && max >= highest) return null
  return { min: min > lowest ? min : 0, max: max < highest ? max : ANY_PRICE }
}

/** "₹ 5,000 – 9,000", "≤ ₹ 9,000", "≥ ₹ 5,000" */
export function limitsText({ min, max }: PriceLimits, symbol = '') {
  const [least, most] = [min, max].map((amount) => formatAmount(amount, 0))
  if (max === ANY_PRICE) return `≥ ${symbol}${least}`
  return min ? `${symbol}${least} – ${most}` : `≤ ${symbol}${most}`
}
