/*
 * Tests web check-in from the opened ticket to the confirmed result, with the agency's answers
 * replaced where a test needs a failure. The first submission has the airline prepare the check-in
 * and the second confirms it, as long as the ticks are unchanged. Where seats must come first, the
 * request is kept while the services screen sells them, and is taken up again after the purchase.
 * The helpers build on one another: ticket opened, check-in opened, seats demanded.
 */
import { expect, test, vi } from 'vitest'
import { installAccount } from '@/account/install_account'
import type { Action } from '../../../../standin/agency'
import { noAnswer, refused, success, unauthorised } from '../../../../standin/answers'
import { agent, testClient, traveller, until, type TestClientOptions } from '../../../../standin/test_client'
import { TravelController } from '../../history/TravelController'
import { VACANT } from '../../services/seat_map'
import type { WebCheckInRequest } from './check_in_request'

type WebCheckInDetail = WebCheckInRequest['WebCheckInDetail'][number]

const DONE = 'Web Check-In done successfully for selected passengers.'

/** The list of bookings with the ticket of one open. */
async function openTicket(reference: string, options: TestClientOptions = {}) {
  // The options come last, so a test can replace the login or the address given here.
  const client = testClient({ signedIn: traveller, href: 'https://app.example/#History', ...options })
  const screen = new TravelController(client.shell)
  await screen.start()
  await screen.OpenTicket(reference)
  const { checkIn } = screen
  // Reads the screen at the time of the call, so opening again uses the ticket as it then stands.
  const open = async () => checkIn.openFor(screen.TicketData!, screen.selected!)
  /** The flight, and those of the travellers who stand there. */
  const tick = (...places: number[]) => {
    checkIn.parts[0]!.Selected = true
    // Places count from 0, and whoever is not named loses the tick: `tick(2)` after `tick(0)`
    // leaves only the third traveller.
    checkIn.passengers.forEach((passenger, place) => (passenger.Selected = places.includes(place)))
  }
  const asked = () => client.sent('FlightSearch/AirWebCheckIn').map((body) => body.WebCheckInDetail)
  return { ...client, screen, checkIn, open, tick, asked }
}

async function openCheckIn(...ticket: Parameters<typeof openTicket>) {
  const opened = await openTicket(...ticket)
  await opened.open()
  return opened
}

/** The same with an airline that wants seats first: they are chosen, but not paid for. */
async function openSeatFirst() {
  const opened = await openCheckIn('DEMO29', { signedIn: agent })
  const { screen, checkIn, tick, shell } = opened
  tick(0)
  // The airline turns this down for want of seats, which closes the check-in and hands over to the
  // services.
  await checkIn.SubmitWebCheckIn()
  const { services } = screen
  /** From the wallet, up to the question whether the check-in goes on. */
  const buy = async () => {
    const { seats } = services.choice
    // One vacant seat on each cabin map, since the check-in needs a seat on every flight.
    for (const [tab, { Seat_Row }] of seats.cabins.entries()) {
      seats.selectFlightMap(tab)
      seats.SelectSeat(Seat_Row.flat().find(({ SSR_Status }) => SSR_Status === VACANT)!)
    }
    services.AddPostSSR()
    services.payment.ChangePrepaid()
    await services.MakePayment()
    await until(() => expect(shell.dialogs.questions).toHaveLength(1))
    // Handed back unanswered, so that the test decides whether the check-in goes on.
    return shell.dialogs.questions[0]!
  }
  return { ...opened, services, buy }
}

test('nobody pays for seats on some of the flights without a word, when the check-in needs one on each', async () => {
  const { services, shell } = await openSeatFirst()
  const { seats } = services.choice
  seats.SelectSeat(seats.cabins[0]!.Seat_Row.flat().find(({ SSR_Status }) => SSR_Status === VACANT)!)
  // Declining stays with the choice of seats; agreeing moves on to payment with the gap left as it
  // is.
  for (const [goesOn, step] of [
    [false, 'choosing'],
    [true, 'paying'],
  ] as const) {
    // Awaited only after the answer, as the call waits for it; the question is already there when
    // the call returns.
    const done = services.AddPostSSR()
    shell.dialogs.questions[0]!.answer(goesOn)
    await done
    expect(services.step).toBe(step)
  }
  // Whoever checks in for that flight alone has what it takes.
  services.WebCheckInRequest!.WebCheckInDetail.splice(1)
  await services.AddPostSSR()
  expect(shell.dialogs.questions).toEqual([])
})

test('the airline prepares, the traveller confirms, and the ticket shows it', async () => {
  const { checkIn, screen, told, sent } = await openCheckIn('DEMO18')
  // The only flight and the only traveller are ticked already.
  await checkIn.SubmitWebCheckIn()
  // The ticks still match what was prepared, so the button offers to confirm, but nothing has been
  // confirmed by itself.
  expect([checkIn.WebCheckInButtonValue, sent('FlightSearch/AirWebCheckInConfirm')]).toEqual(['Confirm', []])
  await checkIn.SubmitWebCheckIn()
  expect([checkIn.open, told()]).toEqual([false, [DONE]])
  expect(screen.selected!.PAXTicketDetails[0]!.TicketStatus).toBe('Checked in')
  expect(screen.actions!.checkIn).toBe(false)
})

test('an airline with a page of its own is left to it, once the traveller agrees', async () => {
  const opened = vi.fn()
  // The portal is opened through `window.open`, which is replaced here to record the address.
  vi.stubGlobal('window', { open: opened })
  const { screen, shell, checkIn, asked } = await openTicket('DEMO15')
  expect(screen.actions!.checkIn).toBe(true)
  for (const agrees of [false, true]) {
    const done = checkIn.openFor(screen.TicketData!, screen.selected!)
    // Holds in the second round too, because the first answer was no.
    expect(opened).not.toHaveBeenCalled()
    shell.dialogs.questions[0]!.answer(agrees)
    await done
  }
  expect(opened.mock.calls).toEqual([['https://checkin.example/']])
  expect([checkIn.open, asked()]).toEqual([false, []])
  vi.unstubAllGlobals()
})

test('after the ticks have changed it is prepared anew', async () => {
  const { checkIn, tick, screen, asked } = await openCheckIn('DEMO19', {
    actions: { 'FlightSearch/AirWebCheckIn': () => success({}) },
  })
  tick(0)
  await checkIn.SubmitWebCheckIn()
  expect(checkIn.WebCheckInButtonValue).toBe('Confirm')
  tick(2)
  expect(checkIn.WebCheckInButtonValue).toBe('Continue')
  await checkIn.SubmitWebCheckIn()
  const segments = screen.selected!.Flights[0]!.Segments
  // The request has one entry per traveller and segment, each with a single segment id.
  const of = (PassengerId: number) =>
    segments.map(({ Segment_Id }) => ({ PassengerId, Flight_Id: '1', Segment_Ids: [Segment_Id] }))
  expect(asked()).toEqual([of(1), of(3)])
})

test.each([
  ['the second of two tickets with one PNR', 'DEMO16', 1, ['2.0', '2.1']],
  ['both directions of a special round trip', 'DEMO14', 0, ['1.0', '1.1', '1.2', '1.3']],
])('a check-in for %s leaves no segment out', async (_, reference, trip, parts) => {
  const { checkIn, screen, asked } = await openCheckIn(reference)
  screen.tickets.SelectTrip(trip)
  // Set before opening, because without the permission `openFor` turns to the airline's page and
  // fills in no flights or travellers.
  screen.selected!.Flights[0]!.WebCheckIn_Allowed = true
  await checkIn.openFor(screen.TicketData!, screen.selected!)
  for (const one of [...checkIn.parts, ...checkIn.passengers]) one.Selected = true
  await checkIn.SubmitWebCheckIn()
  // Flight '2' with segment 0 becomes "2.0". The set then drops the repeats that come from several
  // travellers sharing a segment.
  const sent = asked()[0].map((one: WebCheckInDetail) => `${one.Flight_Id}.${one.Segment_Ids}`)
  expect([...new Set(sent)]).toEqual(parts)
})

test('seats first: only for who checks in, and then both steps without another press', async () => {
  const { services, buy, asked, told, screen, checkIn } = await openSeatFirst()
  expect(services.choice.seats.travellers).toMatchObject([{ Pax_Id: 1 }])
  expect(services.choice.types).toMatchObject([{ SSR_TypeName: 'SEAT' }])
  const question = await buy()
  expect(question.text).toMatch(/^Your Seat is added successfully/)
  question.answer(true)
  await until(() => expect(told()).toEqual([DONE]))
  // The request that waited during the purchase is sent again unchanged, so the same travellers
  // and segments are prepared.
  expect(asked()[1]).toEqual(asked()[0])
  await until(() => expect(screen.selected!.PAXTicketDetails[0]!.TicketStatus).toBe('Checked in'))
  expect(checkIn.open).toBe(false)
})

test.each([
  ['declined', true],
  ['abandoned', false],
])('after a seat purchase that was %s the next check-in is for who is ticked then', async (_, buys) => {
  const { buy, asked, open, tick, checkIn, services, screen, local } = await openSeatFirst()
  // Either the seats are paid for and the check-in is declined, or the services are closed before
  // any payment. Both leave a request waiting.
  if (buys) (await buy()).answer(false)
  else services.close()
  await open()
  // Opening the check-in discards the waiting request; otherwise a later purchase of services
  // would still be tied to it.
  expect(local.read('FlightWebCheckInRequest')).toBeNull()
  tick(2)
  await checkIn.SubmitWebCheckIn()
  expect(asked()[1][0].PassengerId).toBe(3)
  // Whoever buys services now is asked nothing about a check-in.
  await services.GetPostSSR(screen.TicketData!, screen.selected!)
  expect(services.choice.types.length).toBeGreaterThan(1)
  expect(services.choice.seats.travellers).toHaveLength(3)
})

// The last column says whether the check-in stays open. It does after any failure that can be
// tried again, but closes when the confirmation got no answer, since the travellers may have been
// checked in.
test.each<[what: string, action: string, answer: Action, text: string, open: boolean]>([
  [
    'refused',
    'AirWebCheckIn',
    () => refused('', '0', { Error_InnerException: 'Too early' }),
    'Too early',
    true,
  ],
  [
    'without a login',
    'AirWebCheckIn',
    () => unauthorised(),
    'Please log in again: what you see here stays.',
    true,
  ],
  ['unanswered', 'AirWebCheckIn', () => noAnswer(), 'Please Try Again', true],
  ['answered with nothing', 'AirWebCheckIn', () => success(null), 'Please Try Again', true],
  ['refused at last', 'AirWebCheckInConfirm', () => refused('Closed'), 'Closed', true],
  [
    'unanswered at last',
    'AirWebCheckInConfirm',
    () => noAnswer(),
    'There is no answer yet. Your ticket shows who has been checked in.',
    false,
  ],
])('a check-in that is %s says so', async (_, action, answer, text, open) => {
  const { checkIn, told, shell } = await openCheckIn('DEMO18', {
    actions: { [`FlightSearch/${action}`]: answer },
  })
  installAccount(shell)
  await checkIn.SubmitWebCheckIn()
  // A failure at the confirmation shows only on the second submission; the first one prepares as
  // usual.
  if (action === 'AirWebCheckInConfirm') await checkIn.SubmitWebCheckIn()
  const asked = shell.dialogs.questions.map((question) => question.text)
  // The demand to log in comes as a question and the other failures as messages, so both are
  // gathered and exactly one text is allowed.
  expect([...told(), ...asked]).toEqual([text])
  expect([checkIn.open, checkIn.busy, shell.root.ShowPreLoader]).toEqual([open, false, false])
})
