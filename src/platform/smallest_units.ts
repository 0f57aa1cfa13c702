/**
 * By the standard for currencies, ISO 4217: phones have lists of their own, which differ from it. Only the currencies of
 * the countries in `config.ts` were checked with the gateway: ask there before you sell in another one.
 */
const WITHOUT_SMALLER_UNIT = 'BIF CLP DJF GNF ISK JPY KMF KRW PYG RWF UGX VND VUV XAF XOF XPF'.split(' ')
const WITH_THOUSANDTHS = 'BHD IQD JOD KWD LYD OMR TND'.split(' ')

/** How many of its smallest units make one of a currency: 100 paise are a rupee. Checkouts count in them. */
export function smallestUnits(currency: string): number {
  if (WITHOUT_SMALLER_UNIT.includes(currency)) return 1
  return WITH_THOUSANDTHS.includes(currency) ? 1000 : 100
}
