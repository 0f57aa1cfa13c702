/** As forms and the results address write it; search requests say "PREMIUM_ECONOMY" for "PREMIUM". */
export type CabinClass = 'ECONOMY' | 'BUSINESS' | 'PREMIUM' | 'FIRST'

export const cabinCaptions: Record<CabinClass, string> = {
  ECONOMY: 'Economy',
  BUSINESS: 'Business',
  PREMIUM: 'Premium',
  FIRST: 'First Class',
}
