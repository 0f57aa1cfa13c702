import { describe, expect, test } from 'vitest'
import { agent, traveller, until } from '../../../standin/test_client'
import type { SearchCriteria } from '../search_form/search_criteria'
import { chosenFlights, openBooking } from './booking_fixture'

const place = (Value: string) => ({ Name: `CITY (${Value})`, Value, Type: 'H' }) as const
const leg = (from: string, to: string, date: string) => ({ from: place(from), to: place(to), date })

type Client = Awaited<ReturnType<typeof chosenFlights>>

/** From the payment page to the confirmation's address. */
async function bookAndPay(client: Client, mode: string) {
  const screen = await openBooking(client)
  const { payment } = screen.engine
  const chosen = payment.AvailablePGMode.find(({ PaymentType }) => PaymentType === mode)
  if (chosen) await payment.ChangePGMode(chosen)
  else payment.ChangePrepaid()
  await screen.review.BookTicketconfirmation()
  expect(client.told()).toEqual([])
  expect(screen.review.open).toBe(true)
  void screen.review.BookTicket(1)
  return screen
}

const CONFIRMATION = '#FlightConfirmation/refno=p1'

describe.each<[string, Partial<SearchCriteria>]>([
  ['one way', {}],
  ['a round trip', { tripType: 'ROUNDTRIP', returnDate: '20/02/2027' }],
  ['a special round trip', { tripType: 'SPECIALROUNDTRIP', returnDate: '20/02/2027' }],
  [
    'several cities',
    { tripType: 'MULTICITY', legs: [leg('DEL', 'BOM', '15/02/2027'), leg('BOM', 'MAA', '18/02/2027')] },
  ],
])('%s', (_, stated) => {
  test('is booked and paid in the payment window, by a guest', async () => {
    const client = await chosenFlights(stated)
    const { address, phone, agency } = client
    await bookAndPay(client, 'Net Banking')
    await until(() => expect(phone.windows).toHaveLength(1))
    const [booked] = agency.world.bookings.ofOwner('flight', { mobile: '9840011111' })
    expect(booked).toMatchObject({ state: 'blocked' })
    phone.windows[0]!.close()
    await until(() => expect(address.opened).toEqual([CONFIRMATION]))
  })

  test('is booked and paid at a checkout, by a customer', async () => {
    const client = await chosenFlights(stated, { signedIn: traveller })
    const { address, phone, agency } = client
    await bookAndPay(client, 'Credit Card')
    await until(() => expect(phone.checkouts).toHaveLength(1))
    const { options, answer } = phone.checkouts[0]!
    answer({
      paid: true,
      razorpay_order_id: options.order_id,
      razorpay_payment_id: 'pay_1',
      razorpay_signature: `signed_${options.order_id}`,
    })
    await until(() => expect(address.opened).toEqual([CONFIRMATION]))
    // What was paid is what the agency wants for the flights.
    expect(agency.world.bookings.ofOwner('flight', {})).toMatchObject([{ state: 'paid' }])
  })

  test('is booked and left to an agent’s wallet', async () => {
    const client = await chosenFlights(stated, { signedIn: agent })
    const screen = await bookAndPay(client, 'the wallet')
    await until(() => expect(client.address.opened).toEqual([CONFIRMATION]))
    expect(client.sent('FlightBooking/Blocking')).toHaveLength(1)
    const [booked] = client.agency.world.bookings.ofOwner('flight', {})
    expect(screen.engine.booking).toMatchObject({
      BookingDetails: { Booking_RefNo: booked!.reference, Status: 0 },
      PaymentDetails: { PaymentMode: 'PrePaid_Money', TotalAmount: booked!.amount },
    })
  })
})
