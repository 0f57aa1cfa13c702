import { expect } from 'vitest'
import { payAtCheckout, payBy } from '@/checkout/reservation_fixture'
import { testClient, until, type TestClientOptions } from '../../standin/test_client'
import { BusBookingCtrl } from './booking/BusBookingCtrl'
import { BusSearchCtrl } from './search/BusSearchCtrl'
import { BusConfirmationCtrl } from './ticket/BusConfirmationCtrl'

export type BusClient = ReturnType<typeof testClient>

/** A client that looks for buses from Chennai to Bangalore, or elsewhere. */
export async function foundBuses(options: TestClientOptions = {}) {
  const client = testClient({ now: () => new Date('2027-01-05T10:00:00'), ...options })
  const screen = new BusSearchCtrl(client.shell)
  await screen.start()
  screen.draft.date = '20/02/2027'
  await screen.BusSearch()
  return { client, screen }
}

/** The same, with two seats chosen, one of them for women: it stands before the booking screen. */
export async function chosenSeats(options: TestClientOptions = {}, operator = 'Deccan Night Lines') {
  const { client, screen } = await foundBuses(options)
  await screen.LoadSeatMapApp(screen.results!.Trips.find(({ Operator_Name }) => Operator_Name === operator)!)
  const choice = screen.choice!
  const free = choice.map!.decks.flatMap(({ seats }) => seats).filter((seat) => seat.free)
  choice.changeSeatColor(free.find(({ forWomen }) => forWomen)!)
  choice.changeSeatColor(free.find(({ forWomen }) => !forWomen)!)
  await choice.proceed()
  void choice.getSelectedValue('Dropping', choice.points.dropping[0]!)
  await choice.getSelectedValue('Boarding', choice.points.boarding[1]!)
  expect(client.address.opened).toEqual(['#BusBooking'])
  client.address.opened.length = 0
  return client
}

/** The client starts afresh at the booking screen. */
export function openSeatBooking({ shell }: BusClient) {
  const screen = new BusBookingCtrl(shell)
  screen.start()
  return screen
}

/** Names everybody and goes on to the payment. */
export async function fillSeats(screen: BusBookingCtrl, lastName = 'Rao') {
  const { contact, travellers, deals, payment } = screen.booking!
  Object.assign(contact, { PaxMobileNumber: '9840011111', EmailID: 'asha@example.com' })
  screen.BookingContinue()
  for (const { passenger, Pax_Id } of travellers.PassengerDetail)
    Object.assign(passenger, {
      Title: 'Ms',
      First_Name: `Asha${'x'.repeat(Pax_Id - 1)}`,
      Last_Name: lastName,
      Age: '31',
    })
  screen.BookingContinue()
  await until(() => expect([payment.AvailablePGMode.length, deals.listed.length]).not.toContain(0))
}

/** Books seats and pays them, as far as the address of the confirmation. */
export async function payForSeats(client: BusClient, mode: string, lastName?: string) {
  const screen = openSeatBooking(client)
  await fillSeats(screen, lastName)
  await payBy(screen, mode)
  await payAtCheckout(client, mode, '#BusConfirmation')
}

/** The client starts afresh where the result is told. */
export async function openTicketing({ shell }: BusClient) {
  const screen = new BusConfirmationCtrl(shell)
  await screen.start()
  return screen
}
