/** Promo codes and what they take off, by product id; flights have the first ones. */
const deals: Record<string, Record<string, number>> = {
  1: { FIRSTFLY: 500, GULF10: 350 },
  2: { RIDE50: 50, EARLYBUS: 30 },
  3: { STAYMORE: 400, WEEKEND: 150.5 },
}
/** Nothing that costs less has a deal. */
const least: Record<string, number> = { 2: 300, 3: 2000 }

/** The names of every product's screens at once. */
const record = ([DealCode, value]: [string, number]) => ({
  DealCode,
  DealValuePerTransaction: value,
  Deal_Key: `deal-${DealCode}`,
  CM: '',
  DM: '',
  DealValue: value,
  DealKey: `deal-${DealCode}`,
  DealRamark: `₹${value} off`,
})

interface DealQuestion {
  ProductId?: string
  Amount?: number
  /** Without it all are meant. */
  PromoCode?: string
}

export const findDeals = ({ ProductId = '1', Amount = Infinity, PromoCode = '' }: DealQuestion) =>
  Amount < (least[ProductId] ?? 0)
    ? []
    : Object.entries(deals[ProductId] ?? deals[1]!)
        .filter(([code]) => !PromoCode || code === PromoCode.toUpperCase())
        .map(record)

export const dealValue = (ProductId: string, code: string) => deals[ProductId]?.[code] ?? 0
