import dayjs from 'dayjs'
import { readRecord } from '@/platform/storage'
import { hundredths } from '@/shell/money'
import type { Shell } from '@/shell/shell'
import { chosenTrips } from '../booking/reprice_request'
import { currencyOf } from '../currency'
import { PushEventMessage, WigzoPushNotify, type BlockedBooking, type PaidBooking } from '../flight_events'
import { conversionImage, eventTime, skyscannerPixel } from '../partner_events'
import { bookingFares } from './booking_cost'

/** Tells the analytics service that the agency has answered, whatever it said. */
export const tellPurchase = (shell: Shell, booking: PaidBooking) =>
  PushEventMessage(shell, 'transactionComplete', booking)

/**
 * Tells the marketing service and the partners of a sale. Gives the addresses of pictures whose loading tells others.
 * The traveller's tickets don't depend on any of it.
 */
export function tellSale(shell: Shell, booking: PaidBooking): string[] {
  const { local } = shell.platform
  WigzoPushNotify(shell, 'buy', booking)
  const order = readRecord<BlockedBooking>(local, 'BlockingReq')
  if (order) WigzoPushNotify(shell, 'order', order)
  // It names the traveller, and nobody needs it any more.
  local.remove('BlockingReq')
  return [tellPartner, affiliateImage].flatMap((tell) => {
    try {
      return tell(shell, booking) || []
    } catch {
      return []
    }
  })
}

/** The partner whose link the traveller came by. */
function tellPartner(shell: Shell, booking: PaidBooking) {
  const { MetaSearchFlag, wego_click_id, BookingDetails, PaymentDetails } = booking
  if (MetaSearchFlag !== 1) return ''
  if (wego_click_id)
    return conversionImage(booking, BookingDetails.Booking_RefNo, Number(PaymentDetails.TotalAmount))
  ConverationPixel(shell, booking)
  return ''
}

/** A booking from the wallet has no kind of payment to tell of. */
function ConverationPixel(shell: Shell, booking: PaidBooking) {
  const { PaymentDetails, BookingDetails, BookingType, Travel_Type, Travel_Class } = booking
  const { PaymentGateway, Gateway_Charges } = PaymentDetails
  if (typeof PaymentGateway === 'string') return
  const total = Number(PaymentDetails.TotalAmount)
  skyscannerPixel(shell, booking, 'conversion', {
    conversion_id: BookingDetails.Booking_RefNo,
    transaction_total: total,
    currency: currencyOf(shell, booking),
    occurred_at: eventTime(shell.platform.now()),
    payment_fee: Gateway_Charges,
    flight_fare: hundredths(total - Gateway_Charges),
    payment_method: PaymentGateway.PaymentType.toLowerCase(),
    fare_basis_code: BookingDetails.Booking_RefNo,
    marketing_carrier: 'BC|AB|DC',
    legs: PushLegDetails(booking),
    cabin_class: Travel_Class.toLowerCase(),
    route_type: BookingType === 'ONE_WAY' ? 'one-way' : 'return',
    haul_type: Travel_Type.toLowerCase(),
    adult_number: booking.Adult_Count,
    child_number: booking.Child_Count,
    infant_number: booking.Infant_Count,
  })
}

/** "DEL,BOM,2027-02-15T04:30:00+00:00,2027-02-15T06:40:00+00:00|" for each flight. */
function PushLegDetails(booking: PaidBooking): string {
  const time = (dateTime: string) => eventTime(dayjs(dateTime, 'MM/DD/YYYY HH:mm').toDate())
  return chosenTrips(booking)
    .flatMap(({ Segments }) => Segments)
    .map(
      ({ Origin, Destination, Departure_DateTime, Arrival_DateTime }) =>
        `${[Origin, Destination, time(Departure_DateTime), time(Arrival_DateTime)].join(',')}|`,
    )
    .join('')
}

/** The affiliate network hears of every sale: fares and what was chosen beside them, less the commission. */
function affiliateImage({ Config }: Shell, booking: PaidBooking): string {
  const { Affiliate, AffiliateOffer } = Config.Partners
  if (!Affiliate) return ''
  const { Service_AddOn, ActualInsurancePremium = 0, VASAmount = 0 } = booking.PaymentDetails
  const { TotalTicketCost, GrossCommission } = bookingFares(booking, true)
  const sale = TotalTicketCost + Service_AddOn + ActualInsurancePremium + VASAmount - GrossCommission
  const query = new URLSearchParams({
    offer_id: AffiliateOffer,
    adv_sub1: booking.OriginCode,
    adv_sub2: booking.DestinationCode,
    adv_sub3: '',
    order_id: booking.BookingDetails.Booking_RefNo,
    sale_amount: String(hundredths(sale)),
  })
  return `${Affiliate}/aff_a?${query}`
}
