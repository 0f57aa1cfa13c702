import { expect } from 'vitest'
import { until, type testClient } from '../../standin/test_client'
import type { Reservation, ReservationCtrl } from './ReservationCtrl'

/** Books what is held, and begins to pay: by a gateway's mode, or else from the wallet. */
export async function payBy<Details>(screen: ReservationCtrl<Details, Reservation<Details>>, mode: string) {
  const { payment } = screen.booking!
  const chosen = payment.AvailablePGMode.find(({ PaymentType }) => PaymentType === mode)
  if (chosen) await payment.ChangePGMode(chosen)
  else payment.ChangePrepaid()
  await screen.BookingContinue()
  expect(screen.reviewing).toBe(true)
  return { paid: screen.BookTicket() }
}

/** Begins to pay by card, and closes the checkout. */
export async function closeCheckout<Details>(
  { phone }: Pick<ReturnType<typeof testClient>, 'phone'>,
  screen: ReservationCtrl<Details, Reservation<Details>>,
) {
  const { paid } = await payBy(screen, 'Credit Card')
  await until(() => expect(phone.checkouts).toHaveLength(1))
  phone.checkouts[0]!.answer({ paid: false, description: 'Payment cancelled' })
  await paid
}

/** Pays at the card checkout, if that is the mode, and waits for the address of the result. */
export async function payAtCheckout(
  { phone, address }: ReturnType<typeof testClient>,
  mode: string,
  path: string,
) {
  if (mode === 'Credit Card') {
    await until(() => expect(phone.checkouts).toHaveLength(1))
    const { options, answer } = phone.checkouts[0]!
    answer({
      paid: true,
      razorpay_order_id: options.order_id,
      razorpay_payment_id: 'pay_1',
      razorpay_signature: `signed_${options.order_id}`,
    })
  }
  await until(() => expect(address.opened).toEqual([path]))
  address.opened.length = 0
}
