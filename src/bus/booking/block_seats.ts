/*
 * Asks the operator to hold the chosen seats and turns its answer into the order that is paid.
 * `blockSeats` sends what the booking has gathered and returns the reference with any new fares.
 * The caller puts those fares into the booking and has them accepted, and after that
 * `orderedSeats` may build the order, because it reads the fares from the booking and not from the
 * answer.
 */
import { orderer, silentRefusal, type Orderer } from '@/checkout/hand_over'
import type { Held } from '@/checkout/ReservationCtrl'
import type { PromoDeal } from '@/checkout/deals/Deals'
import { FormatDate, SCREEN_DATE } from '@/shell/dates'
import { toText } from '@/shell/outside_values'
import type { BlockedSeats, BusBooking } from '../bus_booking'
import type { FareMaster } from '../bus_records'
import { postBus } from '../bus_server'
import { updatedFares, type BusFares } from './bus_fares'
import type { SeatBooking } from './SeatBooking'

interface BlockingAnswer {
  Booking_RefNo?: unknown
  UpdatedFares?: FareMaster[] | null
}

/** Seats that the operator holds, maybe at other fares than those on show. */
export interface HeldSeats {
  by: Orderer
  Booking_RefNo: string
  /** Since when. */
  orderedAt: number
  /** Those that were told with it. */
  fares: BusFares | null
}

/** Has the operator hold the seats. Nothing, after saying why, when it doesn't. */
export async function blockSeats(booking: SeatBooking): Promise<HeldSeats | null> {
  const { shell, ProcessID: processId } = booking
  const request = BusBlockingRequest(booking)
  // Taken before the request goes out, so the order names whoever was asking then, even if that
  // changes during the wait.
  const by = orderer(shell, processId)
  const answer = await shell.hold(() =>
    postBus<BlockingAnswer | null>(shell, 'BusBooking/Blocking', request, { processId }),
  )
  // A failed answer and a successful one without data both end as `{}`, and so count as not held,
  // just like an answer without a reference.
  const { Booking_RefNo, UpdatedFares } = (answer.kind === 'success' && answer.data) || {}
  if (Booking_RefNo)
    return {
      by,
      Booking_RefNo: toText(Booking_RefNo),
      orderedAt: shell.platform.now().getTime(),
      fares: updatedFares(UpdatedFares),
    }
  // Fills in a text where the answer brought none; a reason that came with it is left alone.
  answer.text ||= silentRefusal(answer)
  shell.tellAnswer(answer)
  return null
}

function BusBlockingRequest(booking: SeatBooking) {
  const { contact, payment } = booking
  const { BusKey, SeatMapKey, SearchKey, BoardingPointID, DroppingPointID } = booking.chosen.booking
  // The request has room for one deal, so the first applied one is sent; without any, its three
  // fields go out as ''.
  const [deal] = booking.deals.applied?.deals ?? []
  return {
    Payment_Mode: payment.PaymentMode,
    JI_SubRetailerID: payment.SelectedCostCenter,
    BlockingRequest: {
      Customer_Mobile: contact.PaxMobileNumber,
      Passenger_Mobile: contact.PaxMobileNumber,
      SendSMS: false,
      Passenger_Email: contact.EmailID,
      SendEmail: false,
      PAX_Details: booking.passengers,
      Bus_Key: BusKey,
      SeatMap_Key: SeatMapKey,
      Search_Key: SearchKey,
      Boarding_Id: BoardingPointID,
      Dropping_Id: DroppingPointID,
      GST: false,
      GSTIN: booking.GSTINNumber,
      Remarks: booking.Remarks,
      Deal_Key: deal?.DealKey ?? '',
      DealCode: deal?.DealCode ?? '',
      DealValue: deal?.DealValue ?? '',
    },
  }
}

/** The order of seats that are held, at the fares that were agreed to. */
export function orderedSeats(
  booking: SeatBooking,
  { Booking_RefNo, orderedAt, by }: HeldSeats,
): Held<BlockedSeats> {
  const { chosen, contact, deals, fares, passengers } = booking
  const { Origin, Destination, JourneyDate, OperatorName } = chosen.booking
  const { BaseFare, SeatTax, ServiceFee, MarkUpAmount, SeatFare } = fares
  // The agreed fares replace those from the time of choosing, while the rest of the journey stays
  // as it was.
  const fared = { ...chosen.booking, BaseFare, SeatTax, ServiceFee, MarkUpAmount, SeatFare }
  // TotalAmount is the fare of the seats without gateway charge or cashback. The customer's name
  // is that of the first passenger, so at least one seat must have been chosen.
  return {
    title: `${Origin} - ${Destination}, ${OperatorName}, ${FormatDate(JourneyDate, SCREEN_DATE, 'DD MMM YYYY')}`,
    purchase: booking.purchase,
    details: { ...chosen, booking: { ...fared, DealDetails: dealDetails(deals.applied) }, passengers },
    orderedAt,
    ...by,
    CustomerMobile: contact.PaxMobileNumber,
    CustomerName: passengers[0]!.PAX_Name,
    CustomerEmail: contact.EmailID,
    BookRefNo: Booking_RefNo,
    TotalAmount: SeatFare,
  }
}

/**
 * DealValue is the worth of everything applied, while key and remark come from the first deal.
 * Once the seats are held, the booking reads its cashback from here.
 */
function dealDetails(applied: PromoDeal | null): BusBooking['DealDetails'] {
  if (!applied) return { DealApplied: false }
  const [deal] = applied.deals
  return {
    DealCode: applied.DealCode,
    DealValue: applied.value,
    DealKey: deal?.DealKey,
    DealRemark: deal?.DealRamark,
    DealApplied: true,
  }
}
