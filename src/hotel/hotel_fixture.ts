import { expect } from 'vitest'
import { payAtCheckout, payBy } from '@/checkout/reservation_fixture'
import type { Room } from '@/components/rooms'
import { cities } from '../../standin/hotel/cities'
import { settled, testClient, until, type TestClientOptions } from '../../standin/test_client'
import { HotelBookingCtrl } from './booking/HotelBookingCtrl'
import { HotelSearchCtrl } from './search/HotelSearchCtrl'

export type HotelClient = ReturnType<typeof testClient>

const couple: Room[] = [{ adults: 2, ages: [] }]

/** A client that has chosen a room with breakfast and stands before the booking screen. */
export async function chosenRoom(options: TestClientOptions = {}, rooms = couple) {
  const client = testClient(options)
  const screen = new HotelSearchCtrl(client.shell)
  screen.start()
  screen.draft.rooms = rooms
  screen.draft.city = cities.find(({ name }) => name === 'Udaipur')!.entry
  screen.InitSearch()
  await until(() => expect(screen.results.ThreadCount).toBe(0))
  await settled()
  // Cheap stays have no deals.
  const hotel = screen.results.page.hotels.find(
    ({ GetRatePlanCallMandatory, Total_Amount }) => !GetRatePlanCallMandatory && Total_Amount > 3000,
  )
  await screen.fnHotelDetails(hotel!)
  screen.SelectHotel(screen.opened!.fares.find(({ Inclusion }) => Inclusion)!)
  screen.stop()
  client.address.opened.length = 0
  return client
}

/** The client starts afresh at the booking screen. */
export function openRoomBooking({ shell }: HotelClient) {
  const screen = new HotelBookingCtrl(shell)
  screen.start()
  return screen
}

/** Names everybody and goes on to the payment. */
export async function fillBooking(screen: HotelBookingCtrl, lastName = 'Rao') {
  const { contact, travellers, deals, payment } = screen.booking!
  Object.assign(contact, { PaxMobileNumber: '9840011111', EmailID: 'asha@example.com' })
  screen.BookingContinue()
  for (const { passenger, Pax_Id } of travellers.PassengerDetail)
    Object.assign(passenger, { First_Name: `Asha${'x'.repeat(Pax_Id - 1)}`, Last_Name: lastName })
  screen.BookingContinue()
  await until(() => expect([payment.AvailablePGMode.length, deals.listed.length]).not.toContain(0))
}

/** Chooses a room, books and pays it, as far as the address of the confirmation. */
export async function payRoom(client: HotelClient, mode: string, lastName?: string) {
  const screen = openRoomBooking(client)
  await fillBooking(screen, lastName)
  await payBy(screen, mode)
  await payAtCheckout(client, mode, '#HotelConfirmation')
}
