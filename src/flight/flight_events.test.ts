// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test } from 'vitest'
import { testClient } from '../../standin/test_client'
import { PushEventMessage, WigzoPushNotify, type PaidBooking } from './flight_events'

let shell: ReturnType<typeof testClient>['shell']
const view = window as unknown as { dataLayer?: object[]; wigzo?: (...call: unknown[]) => void }
beforeEach(() => {
  // Each test gets a client of its own, so nothing a shell holds passes from one test to the next.
  shell = testClient().shell
})
// Both services are globals of the window; left in place, they would receive the events of later
// tests.
afterEach(() => {
  delete view.dataLayer
  delete view.wigzo
})

const trip = (Total_Amount: number) => ({
  SelectedFare: { FareDetails: [{ Total_Amount }] },
  Segments: [{ Flight_Number: '6E-1' }],
})
/**
 * Holds only what the events read, hence the cast. The third trip, at 9, is there to show that it
 * is not counted.
 */
const booking = {
  QueryString: 'origin=MAA',
  OriginName: 'Chennai',
  DestinationName: 'Delhi',
  BookingType: 'ROUNDTRIP',
  OngoingDate: '01/02/2027',
  Trips: [trip(4567), trip(0.1), trip(9)],
  PaymentDetails: { TotalAmount: 0.1, Gateway_Charges: 0.2, Service_AddOn: 0 },
  BookingDetails: { Booking_RefNo: 'BK1' },
} as unknown as PaidBooking

test('amounts go out as short texts, of two trips at most', () => {
  view.dataLayer = []
  PushEventMessage(shell, 'FlightBooking', booking)
  PushEventMessage(shell, 'transactionComplete', booking)
  // The price is 4567 + 0.1. The revenue is 0.1 + 0.2, which plain floating point would write as
  // 0.30000000000000004.
  expect(view.dataLayer).toMatchObject([
    { event: 'FlightBooking', flightPrice: '4567.1' },
    { ecommerce: { purchase: { actionField: { id: 'BK1', revenue: '0.3', publishername: 'DEIN00001' } } } },
  ])
})

test('the chosen flights are indexed, then viewed', () => {
  const calls: unknown[][] = []
  view.wigzo = (...call) => void calls.push(call)
  WigzoPushNotify(shell, 'index', booking)
  // The price is that of the first trip alone, unlike the sum that the analytics event sends.
  expect(calls).toMatchObject([
    ['index', { canonicalUrl: 'origin=MAA', title: 'Chennai - Delhi | ROUNDTRIP', price: '₹ 4567' }],
    ['track', 'productview', 'flights/origin=MAA'],
  ])
})

test('a record that lacks what an event tells disturbs nobody', () => {
  view.dataLayer = []
  // Reading TotalAmount of the absent PaymentDetails throws inside the event's builder; the error
  // must not reach the caller, and no partial event may be pushed.
  PushEventMessage(shell, 'transactionComplete', {} as PaidBooking)
  expect(view.dataLayer).toEqual([])
})
