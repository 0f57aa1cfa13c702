/*
 * Drives the booking history's controller against a test client and checks what was sent, what the
 * traveller was told and which stays are left. Apart from the guest's test, the tests open the
 * screen through one helper that waits for the first list.
 */
import { expect, test } from 'vitest'
import { settled, testClient, traveller } from '../../../standin/test_client'
import { HotelHistoryCtrl } from './HotelHistoryCtrl'

/**
 * Options are spread after the login, so a caller can replace the traveller, too. stayIn looks
 * into the list anew at each call, so after a cancellation it gives undefined for a stay that has
 * gone, despite the assertion.
 */
async function openHistory(options: Parameters<typeof testClient>[0] = {}) {
  const client = testClient({ signedIn: traveller, ...options })
  const screen = new HotelHistoryCtrl(client.shell)
  await screen.start()
  const stayIn = (city: string) => screen.stays.value!.find(({ Origin }) => Origin === city)!
  return { ...client, screen, stayIn }
}

test('each list asks for its stays of the last six months', async () => {
  const { screen, sent } = await openHistory({ now: () => new Date('2027-02-01T12:00') })
  expect(screen.stays.value![0]).toMatchObject({ CheckInDate: expect.stringMatching(/^\d\d\/\d\d\/\d{4}$/) })
  await screen.GetHistory('BOOKING_DATE_CANCELLED')
  expect(screen.stays.value!.map(({ Origin }) => Origin)).toEqual(['Mumbai'])
  // Arrays must match in length, so these are the only two calls: the live list from start, then
  // the cancelled one. Requests put the month first: six months before 1 February 2027 is
  // 08/01/2026.
  expect(sent('HotelHistory/History')).toMatchObject(
    ['BOOKING_DATE_LIVE', 'BOOKING_DATE_CANCELLED'].map((Type) => ({
      Month: '02',
      Year: '2027',
      Type,
      FromDate: '08/01/2026',
      ToDate: '02/01/2027',
      CustomerMobile: traveller.user.CustomerMobile,
    })),
  )
})

test('back leads to the flights that were booked, where any are sold', async () => {
  const { screen, shell, address } = await openHistory()
  screen.back()
  shell.Config.ProductMenu = { ...shell.Config.ProductMenu, Airline: false }
  screen.back()
  expect(address.opened).toEqual(['#FlightHistory', '#home'])
})

test('nothing is asked for a guest, and their stays come once they have logged in, in whichever tab', async () => {
  const { shell, agency, signIn } = testClient()
  const screen = new HotelHistoryCtrl(shell)
  // Not awaited yet: the promise stays open until somebody logs in, so waiting here would hang the
  // test.
  const started = screen.start()
  await settled()
  expect(agency.calls).toEqual([])
  signIn(traveller)
  shell.followUser()
  await started
  expect(screen.stays.value).not.toBeNull()
})

test.each<[city: string, text: RegExp | string, listed: boolean]>([
  [
    'Panaji',
    'Your Cancellation is successful with Penalty charge of Rs 0. Your amount will be refunded in a short while',
    false,
  ],
  ['Pune', /Penalty charge of Rs [1-9]/, false],
  ['Kochi', 'The hotel takes cancellations by telephone.', true],
  ['Bengaluru', 'The hotel looks at your request.', true],
  // It is cancelled, but the answer is lost.
  ['Udaipur', 'There is no answer yet. See how your booking stands before you cancel it again.', false],
])('a stay in %s is given up: %s', async (city, text, listed) => {
  const { screen, stayIn, told, sent } = await openHistory()
  await screen.OpenTicket(stayIn(city))
  screen.openCancellation()
  screen.Selected = true
  // The second call begins before the first is answered, like a double tap, and must add neither a
  // request nor a message.
  await Promise.all([screen.Cancellation(), screen.Cancellation()])
  expect(sent('HotelHistory/Cancellation')).toHaveLength(1)
  expect(told()).toEqual([typeof text === 'string' ? text : expect.stringMatching(text)])
  expect([screen.cancelling, screen.tickets.open]).toEqual([false, false])
  expect(stayIn(city) !== undefined).toBe(listed)
})

test('only the stay that was ticked is given up', async () => {
  const { screen, stayIn, told, sent } = await openHistory()
  await screen.OpenTicket(stayIn('Panaji'))
  screen.openCancellation()
  // The tick is meant for Panaji. Opening another stay has to clear it, or the call below would
  // cancel one that nobody ticked.
  screen.Selected = true
  // Of two that are opened the last one counts.
  await Promise.all([screen.OpenTicket(stayIn('Kochi')), screen.OpenTicket(stayIn('Udaipur'))])
  expect(screen.tickets.ticket?.company).toBe('Udaipur')
  await screen.Cancellation()
  expect([told(), sent('HotelHistory/Cancellation')]).toEqual([['Please Select Hotel to Cancel'], []])
})
