const forms = {
  0: new Intl.NumberFormat('en-US', { maximumFractionDigits: 0 }),
  2: new Intl.NumberFormat('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 }),
}

/** Sums of decimal amounts drift in the last digits; money ends at hundredths. */
export const hundredths = (amount: number) => Math.sign(amount) * (Math.round(Math.abs(amount) * 100) / 100)

/** Whole units; a half goes away from zero. */
export const wholeUnits = (amount: number) => Math.sign(amount) * Math.round(Math.abs(hundredths(amount)))

/** "4,426.00", or "4,426" without decimals. The currency symbol stands apart: `MoneyAmount` shows both. */
export const formatAmount = (amount: number, decimals: 0 | 2 = 2) =>
  forms[decimals].format(hundredths(amount))
