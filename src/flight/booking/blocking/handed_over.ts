import { isPaymentOpen } from '@/payment/running_payment'
import type { KeyStore } from '@/platform/storage'
import type { FlightBooking } from '../../flight_booking'

/** Whether a booking is being paid or has been paid: from then on its confirmation tells how it stands. */
export function isHandedOver(local: KeyStore, { ProcessID, BookingDetails, PaymentDetails }: FlightBooking) {
  if (!BookingDetails) return false
  const isFromWallet = PaymentDetails?.PaymentMode === 'PrePaid_Money'
  return BookingDetails.Status > 0 || isFromWallet || isPaymentOpen(local, ProcessID)
}
