import { chargeRows } from '@/checkout/price_rows'
import type { PriceRow } from '@/checkout/PriceSummary.vue'
import { hundredths } from '@/shell/money'
import { toList, toNumber } from '@/shell/outside_values'
import type { BusBooking } from '../bus_booking'
import type { FareMaster } from '../bus_records'

/** What the seats of a booking cost together. */
export type BusFares = Pick<BusBooking, 'BaseFare' | 'SeatTax' | 'ServiceFee' | 'MarkUpAmount' | 'SeatFare'>

/** The fares that an operator told when it blocked the seats; nothing when it told none that can be paid. */
export function updatedFares(answered: FareMaster[] | null | undefined): BusFares | null {
  const fares = toList(answered)
  const sum = (part: keyof FareMaster) =>
    hundredths(fares.reduce((total, fare) => total + toNumber(fare[part]), 0))
  const SeatFare = sum('Total_Amount')
  if (!(SeatFare > 0)) return null
  return {
    BaseFare: sum('Basic_Amount'),
    SeatTax: sum('Other_Amount'),
    ServiceFee: sum('Service_Fee_Amount'),
    MarkUpAmount: sum('Trade_Markup_Amount'),
    SeatFare,
  }
}

/** "Fare Summary", line by line. */
export const fareRows = (fares: BusFares, Gateway_Charges: number): PriceRow[] =>
  [
    { label: 'Base Fare', amount: fares.BaseFare },
    {
      label: 'Taxes and Fees',
      amount: hundredths(fares.SeatTax + fares.MarkUpAmount + fares.ServiceFee),
    },
    ...chargeRows(Gateway_Charges),
  ].filter(({ amount }) => amount)
