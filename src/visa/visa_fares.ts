import { hundredths } from '@/shell/money'
import type { PaxType } from '@/travellers/ages'

/** What a visa costs a traveller of one type, or everybody ("ALL"). */
export interface FareRow {
  PaxType: string
  Visafee: number
  Centerfee: number
  Fastrackfee: number
  Transferfee: number
  OthersFee: number
  ServiceFee: number
  CurrencyCode: string
}

const types: readonly PaxType[] = ['ADT', 'CHD', 'INF']

/** What a traveller of the type pays by: the type's own row, the one for everybody, or the only one there is. */
export function fareRowOf(rows: readonly FareRow[], type: PaxType): FareRow | undefined {
  const rowFor = (wanted: string) => rows.filter(({ PaxType }) => PaxType === wanted).at(-1)
  return rowFor(type) ?? rowFor('ALL') ?? (rows.length === 1 ? rows[0] : undefined)
}

/** The types that are counted apart. None where one price is for everybody. */
export const countedTypes = (rows: readonly FareRow[]) =>
  rows.length > 1 ? types.filter((type) => fareRowOf(rows, type)) : []

/** Everything but the agency's own fee. */
const embassyFees = (row: FareRow) =>
  hundredths(row.Visafee + row.Centerfee + row.Fastrackfee + row.Transferfee + row.OthersFee)

export const travellerFare = (row: FareRow) => hundredths(embassyFees(row) + row.ServiceFee)

interface VisaPrice {
  CurrencyCode: string
  /** "Visa Price" and "Embassy Fees" */
  totalTaxFee: number
  ServiceFee: number
  Traveller_Total_Amount: number
}

/** The price for these travellers, all in one currency; nothing when one of them has no price. */
export function FareDetails(rows: readonly FareRow[], travellers: readonly PaxType[]): VisaPrice | null {
  let [fees, service, CurrencyCode] = [0, 0, '']
  for (const type of travellers) {
    const row = fareRowOf(rows, type)
    if (!row) return null
    fees += embassyFees(row)
    service += row.ServiceFee
    CurrencyCode = row.CurrencyCode
  }
  return {
    CurrencyCode,
    totalTaxFee: hundredths(fees),
    ServiceFee: hundredths(service),
    Traveller_Total_Amount: hundredths(fees + service),
  }
}
