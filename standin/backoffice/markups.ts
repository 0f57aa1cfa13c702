/** A markup rule as the agency keeps it; the names of what it is for are looked up when it is listed. */
export interface MarkupRow {
  /**
   * Updates find the rule by strict comparison with this number.
   */
  RmkID: number
  Productid: number
  InventoryType: string
  Billerid: number
  /**
   * A key of the biller's operators; 0 or an empty text counts as operator 1 when the rule is
   * listed.
   */
  SubBillerCode: string | number
  FareType: string
  Value: number
  Min: number
  Max: number
  Status: number
}

/**
 * Keyed by the Productid of a rule; the number becomes a text key on lookup.
 */
export const productNames: Record<string, string> = { 1: 'Flight', 2: 'Bus', 3: 'Hotel' }

export const inventories = [
  { InventoryTypeId: 1, InventoryTypeName: 'Retail fares' },
  { InventoryTypeId: 2, InventoryTypeName: 'Coupon fares' },
]

interface Biller {
  BillerId: number
  BillerName: string
  /**
   * The product's number as text, because the biller list is filtered by comparing it with the
   * requested id turned into text.
   */
  product: string
  operators: Record<string, string>
}

/** Operator 1 is everybody. */
export const billers: Biller[] = [
  {
    BillerId: 1,
    BillerName: 'Domestic airlines',
    product: '1',
    operators: { 1: 'All airlines', '6E': 'IndiGo', AI: 'Air India', SG: 'SpiceJet' },
  },
  {
    BillerId: 2,
    BillerName: 'International airlines',
    product: '1',
    operators: { 1: 'All airlines', EK: 'Emirates', QR: 'Qatar Airways' },
  },
  {
    BillerId: 11,
    BillerName: 'State buses',
    product: '2',
    operators: { KSRTC: 'Kerala State', TNSTC: 'Tamil Nadu State' },
  },
  { BillerId: 12, BillerName: 'Private buses', product: '2', operators: { 1: 'All operators' } },
  { BillerId: 21, BillerName: 'City hotels', product: '3', operators: { 1: 'All hotels' } },
]

/**
 * Billers 1 and 2 give product 1 and biller 11 gives product 2; a hotel biller would need a case
 * of its own here.
 */
const rule = (RmkID: number, Billerid: number, SubBillerCode: string | number) => ({
  RmkID,
  Productid: Billerid > 10 ? 2 : 1,
  InventoryType: '1',
  Billerid,
  SubBillerCode,
  Status: 1,
})

/**
 * Each call builds new rows, because updates change rows in place and worlds must not share them.
 * Fields after the spread win, which is how rule 503 gets Status 0.
 */
export const demoMarkups = (): MarkupRow[] => [
  { ...rule(501, 1, '6E'), FareType: 'FIXED', Value: 250, Min: 250, Max: 250 },
  { ...rule(502, 2, 0), FareType: 'BASIC+YQ', Value: 3, Min: 200, Max: 1500 },
  { ...rule(503, 11, 'KSRTC'), FareType: 'GROSS', Value: 5, Min: 20, Max: 150, Status: 0 },
]
