import { readTexts, toGiven, type Given } from '@/shell/outside_values'
import type { RawRow } from '../EditedList'
import { readStatus, type OfficeStatus } from '../status'

/** In place of a choice. */
export const NOT_CHOSEN = '99'

const texts = [
  'Productid',
  'ProductName',
  'InventoryType',
  'Billerid',
  'BillerName',
  'SubBillerCode',
  'SubBillerName',
  'FareType',
] as const

/** What an agent earns on top of a supplier's fares: a part of them between two limits, or a fixed amount. */
export type MarkupRule = Record<(typeof texts)[number], string> &
  Record<'RmkID' | 'Value' | 'Min' | 'Max', Given> & { Status: OfficeStatus }

export const readRule = (row: RawRow<MarkupRule>): MarkupRule => ({
  ...readTexts(row, texts),
  RmkID: toGiven(row.RmkID),
  Value: toGiven(row.Value),
  Min: toGiven(row.Min),
  Max: toGiven(row.Max),
  Status: readStatus(row.Status),
})

const fareTypes = ['BASIC', 'GROSS', 'FIXED']

/** What has markups, by its id. */
export const products: Record<string, { name: string; fareTypes: readonly string[] }> = {
  1: { name: 'Flight', fareTypes: ['BASIC', 'BASIC+YQ', 'GROSS', 'FIXED'] },
  2: { name: 'Bus', fareTypes },
  3: { name: 'Hotel', fareTypes },
}
