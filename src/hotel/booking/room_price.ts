import type { PromoDeal } from '@/checkout/deals/Deals'
import type { PriceRow } from '@/checkout/PriceSummary.vue'
import { CL } from '@/localisation/localisation'
import { hundredths } from '@/shell/money'
import type { HotelBooking } from '../hotel_records'
import { nightsText } from '../search/hotel_stay'

/** What a room comes to. */
export interface RoomPrice {
  /** What the hotel wants now: no longer that of its rate once a changed price was accepted. */
  total: number
  deal: Pick<PromoDeal, 'DealCode' | 'value'> | null
  Gateway_Charges: number
}

/** What the room costs, less the deal: the gateway takes its charge apart. */
export const dueFor = ({ total, deal }: Pick<RoomPrice, 'total' | 'deal'>) =>
  hundredths(total - (deal?.value ?? 0))

/** "Fare Summary", line by line. */
export function roomPriceRows(
  { HotelFare: fare, Rooms_Count, NoofNights }: HotelBooking,
  { total, deal, Gateway_Charges }: RoomPrice,
  removeDeal?: () => void,
): PriceRow[] {
  const rooms = `${Rooms_Count} ${CL(Rooms_Count === 1 ? 'Room' : 'Rooms')}`
  const rows: PriceRow[] = [
    { label: `${CL('Base Fare')} (${rooms} × ${nightsText(NoofNights)})`, amount: fare.Basic_Amount },
    { label: 'Taxes and Fees', amount: fare.Tax },
    { label: 'Service Fee', amount: hundredths(fare.Service_Fee_Amount + fare.Trade_Markup_Amount) },
    { label: 'Price change', amount: hundredths(total - fare.Total_Amount) },
    { label: 'Payment Gateway Charges', amount: Gateway_Charges },
  ]
  const discount = { label: `${CL('Promo Code')}: ${deal?.DealCode}`, amount: -(deal?.value ?? 0) }
  return [...rows, { ...discount, remove: removeDeal }].filter(({ amount }) => amount)
}
