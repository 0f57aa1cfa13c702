import { CheckLogin } from '@/account/account_dialogs'
import { onItsAccount } from '@/checkout/confirm_call'
import { orderer } from '@/checkout/hand_over'
import { readOrder } from '@/payment/orders'
import { noGateway } from '@/payment/payment_modes'
import { isNotBought } from '@/payment/earlier_payments'
import { writeRecord } from '@/platform/storage'
import type { ErrorHeader } from '@/shell/dialogs'
import { errorOf, isLoginMissing, type Outcome } from '@/shell/server_client'
import { forgetTyped, keepOrdered, orderedTravellers } from '@/travellers/typed_travellers'
import type { FlightOrder } from '../../flight_booking'
import { PushEventMessage, WigzoPushNotify } from '../../flight_events'
import { readInsuranceRef, writeInsuranceRef } from '../booking_reference'
import { askGstDetails } from '../gst_question'
import type { OpenBooking } from '../OpenBooking'
import { wayBack } from '../way_back'
import { blockingRequest, travellersOf } from './booking_request'
import { keepFlights, purchaseOf } from './hand_over'
import { closeOrder, openOrder } from './unanswered_orders'

export type Blocked =
  /** Everything that comes before the payment is done. */
  | 'ready'
  /** The traveller can try again at once. */
  | 'again'
  | 'failed'

/**
 * From "Book Ticket" to the payment: the flights are blocked, then their tickets where all airlines allow it, then the
 * insurance is booked provisionally. What has been done is kept, so whatever breaks off in between, the next attempt
 * goes on with the step that is missing. With `hold` the flights are only held.
 */
export async function blockFlights(booking: OpenBooking, hold: boolean): Promise<Blocked> {
  if (!(await isStillWanted(booking))) return 'again'
  let blocked = booking.Booking_RefNo ? 'ready' : await orderFlights(booking, hold)
  if (blocked === 'ready') blocked = await BlockTicket(booking)
  if (blocked === 'ready') blocked = await InsuranceTempBooking(booking)
  return blocked
}

/** What follows the order belongs to its account, whoever has logged in since. */
function ask<T>({ shell, ProcessID: processId }: OpenBooking, action: string, request: object) {
  const order = readOrder(shell.platform.local, processId)
  const options = order ? onItsAccount(shell, order) : { processId }
  return shell.hold(() => shell.server.post<T>(action, request, options))
}

/**
 * Another tab, or an earlier search, may have gone further with the same flights: then that is shown. What the agency
 * has given up in the meantime begins afresh.
 */
async function isStillWanted(booking: OpenBooking): Promise<boolean> {
  const { shell, ProcessID: processId, lapsedBefore } = booking
  if (booking.leaveToOrder()) return false
  if (booking.order && booking.order.orderedAt <= lapsedBefore) {
    shell.LoadPage(`FlightBooking/refno=${processId}`)
    return false
  }
  const purchase = purchaseOf(booking)
  return (await isNotBought(shell, { flow: 'flight', purchase, processId })) && isSureNotBooked(booking)
}

/** Asked before flights are ordered again whose earlier order was never answered. */
async function isSureNotBooked({ shell, isUnanswered }: OpenBooking): Promise<boolean> {
  if (!isUnanswered) return true
  return shell.dialogs.ask({
    title: 'Are these flights booked already?',
    text: 'The agency did not answer when you booked them before. Please look into your bookings first, so that you do not book twice.',
    ok: 'Not booked, book now',
    cancel: 'Not now',
  })
}

async function orderFlights(booking: OpenBooking, hold: boolean): Promise<Blocked> {
  const { shell } = booking
  const { local } = shell.platform
  booking.stopPricing()
  const request = blockingRequest(booking, hold)
  const Order = orderOf(booking, hold)
  // Without a record of it nothing may be ordered.
  if (!booking.keep({ Order })) return 'again'
  openOrder(local, booking.record, Order.orderedAt, booking.lapsedBefore)
  writeInsuranceRef(local, booking.ProcessID, '')
  PushEventMessage(shell, 'ReviewBooking', booking.amounts.payable)
  const { ProcessID: processId } = booking
  const by = orderer(shell, processId)
  const answer = await shell.hold(() =>
    shell.server.post<string | number>('FlightBooking/Blocking', request, { processId }),
  )
  if (answer.kind === 'noAnswer' || (answer.kind === 'success' && !answer.data)) {
    void tellUnknown(booking)
    return 'failed'
  }
  closeOrder(local, booking.record)
  if (answer.kind !== 'success') {
    booking.keep({ Order: undefined })
    return tellRefused(booking, answer)
  }
  booking.keepReference(String(answer.data))
  forgetTyped(shell.platform.run)
  keepOrdered(local, processId, orderedTravellers(processId, booking))
  await keepFlights(booking, by)
  tellServices(booking, request)
  return 'ready'
}

function orderOf(booking: OpenBooking, hold: boolean): FlightOrder {
  const { payment, shell } = booking
  const { PaxMobileNumber: MobileNo, EmailID } = booking.contact
  return {
    orderedAt: shell.platform.now().getTime(),
    BlockFlag: hold ? 1 : 0,
    byAgent: booking.agent,
    CustomerInfo: { MobileNo, EmailID },
    travellers: travellersOf(booking),
    extras: booking.extras,
    deal: booking.deals.applied,
    PGDiscount: booking.PGDiscount,
    onlyMode: (booking.PGDiscount ? payment.PG_Mode : payment.onlyMode)?.PaymentTypeCode,
  }
}

/** Nobody knows whether the flights are booked. */
async function tellUnknown({ shell }: OpenBooking) {
  const toHistory = await shell.dialogs.ask({
    title: 'No answer has come',
    text: 'We do not know whether your flights are booked. You have not paid anything. Please look into your bookings before you try again.',
    ok: 'My bookings',
    cancel: 'Close',
  })
  if (toHistory) CheckLogin(shell, 'History')
}

function tellRefused(booking: OpenBooking, answer: Outcome): Blocked {
  const { shell } = booking
  const status = answer.kind === 'refused' ? answer.status : ''
  if (status === '3' || status === '5') {
    if (status === '3') shell.tellAnswer(answer, String(answer.data ?? ''))
    else void askGstDetails(booking)
    return 'again'
  }
  const { Error_Code, Error_InnerException, ...error } = (answer.data ?? {}) as ErrorHeader
  if (Error_Code === '0041' && Error_InnerException)
    shell.ShowProviderError({ ...error, Error_Desc: Error_InnerException }, '/', 'Home')
  else shell.tellProviderError(answer)
  return 'failed'
}

/** The order as the marketing service is told of it once it is ticketed. */
function tellServices(
  booking: OpenBooking,
  { NetAmount, BlockingRequest }: ReturnType<typeof blockingRequest>,
) {
  const { shell } = booking
  const { Passenger_Email, Passenger_Mobile, PAX_Details } = BlockingRequest
  const { First_Name, Last_Name } = PAX_Details[0]!
  writeRecord(shell.platform.local, 'BlockingReq', {
    BlockingRequest: {
      BookingRefNo: booking.Booking_RefNo,
      Passenger_Email,
      Passenger_Mobile,
      PAX_Details: [{ First_Name, Last_Name }],
      TotalTicketCost: NetAmount,
    },
  })
  WigzoPushNotify(shell, 'checkoutstarted', booking.record)
}

async function BlockTicket(booking: OpenBooking): Promise<Blocked> {
  const { shell } = booking
  const order = booking.order!
  if (!booking.BlockAvailable || order.ticketsBlocked) return 'ready'
  const { PaymentMode, PG_Mode } = booking.payment
  const answer = await ask(booking, 'FlightBooking/BlockTicket', {
    Booking_RefNo: booking.Booking_RefNo,
    Ticketing_Type: '1',
    Payment_Mode: PaymentMode,
    Payment_Gateway: PG_Mode ?? noGateway,
    Payment_Data: '',
  })
  if (answer.kind === 'success') {
    booking.keep({ Order: { ...order, ticketsBlocked: true } })
    return 'ready'
  }
  if (answer.kind === 'noAnswer')
    void shell.dialogs.tell(
      'No answer has come. Your flights are reserved, and you have not paid anything. Please try again.',
    )
  else if (isLoginMissing(answer)) shell.tellAnswer(answer)
  else {
    const { Error_Desc, ...error } = (answer.data ?? {}) as ErrorHeader
    const reason = Error_Desc || answer.text || 'The requested fare has been sold out...'
    const told = { ...error, Error_Desc: reason }
    shell.ShowProviderError(told, wayBack(shell.platform.local, booking.record), 'Search')
  }
  return 'failed'
}

/** Books the chosen insurance provisionally, or leaves it out when the traveller would rather go on without. */
async function InsuranceTempBooking(booking: OpenBooking): Promise<Blocked> {
  const { shell } = booking
  const { local } = shell.platform
  const { extras, CustomerInfo } = booking.order!
  if (!extras.insurance || readInsuranceRef(local, booking.ProcessID)) return 'ready'
  const answer = await ask<{ Booking_RefNo?: string } | null>(booking, 'FlightBooking/InsurancetempBooking', {
    lobjTempBookingRequest: {
      AirlineRef_No: booking.Booking_RefNo,
      Customer_Mobile: CustomerInfo.MobileNo,
      ...extras.insurance,
    },
  })
  const reference = answer.kind === 'success' && answer.data?.Booking_RefNo
  if (reference) {
    writeInsuranceRef(local, booking.ProcessID, String(reference))
    return 'ready'
  }
  // Nobody has refused the insurance: the next attempt asks for it again.
  if (isLoginMissing(answer)) {
    shell.tellAnswer(answer)
    return 'failed'
  }
  const { Error_Desc } = errorOf(answer)
  const withoutIt = await shell.dialogs.ask({
    title: 'Your flights are reserved, but not the insurance',
    text: Error_Desc ?? '',
    ok: 'Continue without insurance',
    cancel: 'Try again',
  })
  if (!withoutIt) return InsuranceTempBooking(booking)
  booking.keep({
    Order: {
      ...booking.order!,
      extras: { ...extras, ActualInsurancePremium: 0, insurance: undefined },
    },
  })
  return 'ready'
}
