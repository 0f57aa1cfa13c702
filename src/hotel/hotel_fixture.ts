import { expect } from 'vitest'
import { payAtCheckout, payBy } from '@/checkout/reservation_fixture'
import type { Room } from '@/components/rooms'
import { cities } from '../../standin/hotel/cities'
import { settled, testClient, until, type TestClientOptions } from '../../standin/test_client'
import { HotelBookingCtrl } from './booking/HotelBookingCtrl'
import { HotelSearchCtrl } from './search/HotelSearchCtrl'

export type HotelClient = ReturnType<typeof testClient>

const couple: Room[] = [{ adults: 2, ages: [] }]

/** The hotel search, from its beginning. */
export function openSearch(options: TestClientOptions = {}) {
  const client = testClient(options)
  const screen = new HotelSearchCtrl(client.shell)
  screen.start()
  const { results } = screen
  const start = (city: string) => {
    screen.draft.city = cities.find(({ name }) => name === city)!.entry
    screen.InitSearch()
  }
  const search = async (city: string) => {
    start(city)
    await until(() => expect(results.ThreadCount).toBe(0))
    await settled()
  }
  return { ...client, screen, results, start, search }
}

/** A client that has chosen a room with breakfast and stands before the booking screen. */
export async function chosenRoom(options: TestClientOptions = {}, rooms = couple) {
  const { screen, results, search, ...client } = openSearch(options)
  screen.draft.rooms = rooms
  await search('Udaipur')
  // Cheap stays have no deals.
  const hotel = results.page.hotels.find(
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
