import { expect } from 'vitest'
import { loadAirports } from '@/refdata/airports'
import type { Replacement } from '../../../standin/agency'
import { testClient, until, type TestClientOptions } from '../../../standin/test_client'
import { createFlightBooking, writeFlightBooking, type ChosenTrip } from '../flight_booking'
import { airSearchRequests } from '../search/air_search_request'
import type { AirSearchResponse } from '../search/flight_records'
import { readFlight } from '../search/read_flight'
import { sampleCriteria } from '../search/sample_flights'
import type { SearchCriteria } from '../search_form/search_criteria'
import { FlightBookingCtrl } from './FlightBookingCtrl'

const PROCESS_ID = 'p1'

export const place = (Value: string) => ({ Name: `CITY (${Value})`, Value, Type: 'H' }) as const
export const leg = (from: string, to: string, date = '15/02/2027') => ({
  from: place(from),
  to: place(to),
  date,
})

export interface ChoiceOptions extends TestClientOptions {
  /** Its flights only, where a test needs what not every airline has. */
  airline?: string
}
export type Client = ReturnType<typeof testClient>

/**
 * A client that has chosen the first flight of each direction or leg at the stand-in agency and stands before the
 * booking screen.
 */
export async function chosenFlights(
  stated: Partial<SearchCriteria> = {},
  { airline = '', ...options }: ChoiceOptions = {},
) {
  const client = testClient({
    href: `https://app.example/index.html#/FlightBooking/refno=${PROCESS_ID}`,
    ...options,
  })
  const { shell, local } = client
  const criteria = sampleCriteria(stated)
  const legs = criteria.tripType === 'MULTICITY' && !criteria.multiCityFare ? criteria.legs : [0]
  const found = await Promise.all(
    legs.map(async (_, leg) => {
      const [retail] = airSearchRequests(criteria, leg, shell.Config)
      const answer = await shell.server.post<{ Filler2: string }>('FlightSearch/Search', {
        ...retail!,
        Filtered_Airline: [{ Airline_Code: airline }],
      })
      return JSON.parse((answer.data as { Filler2: string }).Filler2) as AirSearchResponse
    }),
  )
  const trips = found
    .flatMap(({ Search_Key, TripDetails }) => TripDetails.map(({ Flights }) => ({ Search_Key, Flights })))
    .map(({ Search_Key, Flights }, TripIndex): ChosenTrip => {
      const flight = readFlight(Flights[0]!)!
      return { ...flight, TripIndex, Pushed: true, Search_Key, SelectedFare: flight.Fares[0]! }
    })
  const airports = await loadAirports()
  writeFlightBooking(local, createFlightBooking(PROCESS_ID, criteria, trips, airports, '₹'))
  local.write('PreviousCtrl', 'search')
  return client
}

/** Opens the booking screen on flights that were chosen before, with everybody who travels entered. */
export async function openBooking(
  { shell }: Pick<ReturnType<typeof testClient>, 'shell'>,
  Last_Name = 'Rao',
) {
  const opened = new FlightBookingCtrl(shell)
  await opened.start()
  const screen = opened.steps!
  screen.booking.contact.PaxMobileNumber = '9840011111'
  screen.booking.contact.EmailID = 'asha@example.com'
  for (const { passenger, Pax_Id, Pax_type } of screen.booking.travellers.PassengerDetail)
    Object.assign(passenger, {
      Title: passenger.Title || (Pax_type === 'ADT' ? 'Ms' : 'Miss'),
      First_Name: `Asha${'x'.repeat(Pax_Id - 1)}`,
      Last_Name,
      DOB: { ADT: '05/11/1990', CHD: '05/11/2020', INF: '05/11/2026' }[Pax_type],
    })
  if (screen.step === 'travellers') {
    await screen.BindPassDetils()
    screen.proceedToPayment()
  }
  await until(
    () => screen.booking.payment.AvailablePGMode.length > 0 || Promise.reject(new Error('No modes')),
  )
  return screen
}

/** Books for the traveller of that name and begins to pay: by a gateway's mode, or else from the wallet. */
export async function payBooking(client: Client, mode: string, lastName?: string) {
  const screen = await openBooking(client, lastName)
  const { payment } = screen.booking
  const chosen = payment.AvailablePGMode.find(({ PaymentType }) => PaymentType === mode)
  if (chosen) await payment.ChangePGMode(chosen)
  else payment.ChangePrepaid()
  await screen.review.BookTicketconfirmation()
  expect(client.told()).toEqual([])
  expect(screen.review.open).toBe(true)
  void screen.review.BookTicket(1)
  if (mode === 'Credit Card') {
    // Another mode would cost less: that is said however quickly the traveller goes on.
    const { offer } = screen.review
    await until(() => expect(offer.open).toBe(true))
    offer.close(false)
  }
  return screen
}

/** Pays by card at the gateway's checkout. */
export async function payByCard({ phone }: Client) {
  await until(() => expect(phone.checkouts).toHaveLength(1))
  const { options, answer } = phone.checkouts[0]!
  answer({
    paid: true,
    razorpay_order_id: options.order_id,
    razorpay_payment_id: 'pay_1',
    razorpay_signature: `signed_${options.order_id}`,
  })
}

/** The traveller has the flights once, and has paid for them once. */
export async function expectOneTicket({ agency, address }: Pick<Client, 'agency' | 'address'>) {
  await until(() => expect(address.opened.at(-1)).toBe('#FlightConfirmation/refno=p1'))
  expect(agency.world.bookings.ofOwner('flight', {})).toMatchObject([{ state: 'paid', payments: [{}] }])
}

/** Once, then as usual. */
export function first(answer: Replacement): Replacement {
  let isFirst = true
  return (call, usual) => {
    if (!isFirst) return usual(call)
    isFirst = false
    return answer(call, usual)
  }
}
