/*
 * Checks the booking history from the dates it asks for to the tickets it opens. The first two
 * tests call the list's plain functions; the others run a `TravelController` on a test client,
 * whose `actions` replace single answers of the agency and whose `sent` and `told` give back
 * requests and messages. Where `openHistory` is used, `start` has finished before the test goes
 * on: a customer's list is there by then, while an agent's waits for `GetHistory` or an address
 * that asks for it.
 */
import { expect, test } from 'vitest'
import { noAnswer, refused, success } from '../../../standin/answers'
import { agent, testClient, traveller, until, type TestClientOptions } from '../../../standin/test_client'
import { accountOf } from '@/account/account_state'
import { createSearch, historyRequest, readHistory, searchLimits } from './history_list'
import { TravelController } from './TravelController'

async function openHistory(options: TestClientOptions = {}) {
  const client = testClient({ signedIn: traveller, ...options })
  const screen = new TravelController(client.shell)
  await screen.start()
  return { ...client, screen }
}

test('searches name whole months, and ranges up to today', () => {
  const today = new Date('2027-03-31T10:00:00')
  // Ninety days back from 31 March are its 31 days, 28 of February and 31 of January, which gives
  // 31 December. Month and Year still name the present month, because a range takes them from a
  // fresh month search.
  const range = historyRequest(createSearch('range', today), '98', today)
  expect(range).toMatchObject({ Month: '03', Year: '2027', FromDate: '12/31/2026', ToDate: '03/31/2027' })
  // For a month the dates come from Month and Year alone; the StartDate and EndDate that
  // `createSearch` filled in are ignored.
  const leapMonth = { ...createSearch('month', today), Month: '02', Year: '2028' }
  expect(historyRequest(leapMonth, '', today)).toMatchObject({ FromDate: '02/01/2028', ToDate: '02/29/2028' })
  // Three months before 31 May is the last day of February.
  const may = new Date('2027-05-31T10:00:00')
  expect(searchLimits(createSearch('range', may), may).first).toBe('01/03/2027')
})

test('one odd booking takes no others with it', () => {
  // The first two have no reference and drop out. For A, null trips become an empty list and the
  // empty charge adds nothing to 100.50. B has no total, so its amount stays undefined and not 0.
  const odd = [null, {}, { Refno: 'A', TicketHistoryTrips: null, Total_Amount: '100.50', GatewayCharges: '' }]
  const found = readHistory({ TicketHistory: [...odd, { Refno: 'B' }] as never })
  expect(found.map(({ Refno, amount }) => [Refno, amount])).toEqual([
    ['A', 100.5],
    ['B', undefined],
  ])
})

test('a guest who looks for insurances finds them after the login', async () => {
  const href = 'https://app.example/#FlightHistory?product=insurance'
  const { shell } = testClient({ href })
  // Not awaited: the dialog is expected as soon as the call returns, so `start` must open it
  // before its first wait.
  void new TravelController(shell).start()
  expect(accountOf(shell).dialog).toMatchObject({ name: 'login', target: 'FlightHistory?product=insurance' })
})

test('a customer sees the bookings at once, the newest first; an agent after a search', async () => {
  const { screen, sent } = await openHistory()
  // `toMatchObject` also compares the length of an array, so this proves that one request was
  // made, not several.
  expect(sent('FlightHistory/History')).toMatchObject([{ CustomerMobile: '9840000001' }])
  expect(screen.TicketHistory.value!.slice(0, 3).map(({ Refno }) => Refno)).toEqual([
    'DEMO18',
    'DEMO17',
    'DEMO16',
  ])

  const office = await openHistory({ signedIn: agent })
  expect(office.screen.TicketHistory.state).toBe('unasked')
  const booked = await openHistory({ signedIn: agent, href: 'https://app.example/#/History?list=1' })
  expect(booked.screen.TicketHistory.state).toBe('loaded')
  const led = await openHistory({ signedIn: agent, href: 'https://app.example/#History?ticket=DEMO26' })
  // The ticket may still be loading when `start` is done, hence the polling.
  await until(() => expect(led.screen.TicketData?.Booking_RefNo).toBe('DEMO26'))
  await office.screen.GetHistory()
  expect(office.sent('FlightHistory/History')).toMatchObject([{ CustomerMobile: '' }])
})

test('without a connection there are not "no bookings"; the next try lists them', async () => {
  let calls = 0
  // `calls++` gives 0 the first time, so that call alone fails and the retry gets the usual list.
  const { screen } = await openHistory({
    actions: { 'FlightHistory/History': (call, usual) => (calls++ ? usual(call) : noAnswer()) },
  })
  expect([screen.TicketHistory.state, screen.TicketHistory.reason]).toEqual(['failed', 'Please Try Again'])
  screen.TicketHistory.retry()
  await until(() => expect(screen.TicketHistory.state).toBe('loaded'))
})

test('the answer to an earlier search is dropped', async () => {
  // Keeps the resolver of each request, so that the test decides which search is answered first.
  const answers: ((entries: string[]) => void)[] = []
  const { screen } = await openHistory({
    signedIn: agent,
    actions: {
      'FlightHistory/History': () =>
        new Promise((resolve) =>
          answers.push((Refnos) => resolve(success({ TicketHistory: Refnos.map((Refno) => ({ Refno })) }))),
        ),
    },
  })
  const searches = [screen.GetHistory(), screen.GetHistory()]
  await until(() => expect(answers).toHaveLength(2))
  // The newer search is answered first; the older answer, coming last, must not replace its list.
  answers[1]!(['NEW'])
  answers[0]!(['OLD'])
  await Promise.all(searches)
  expect(screen.TicketHistory.value!.map(({ Refno }) => Refno)).toEqual(['NEW'])
})

test('both directions with one PNR keep their own flights, ticket and price', async () => {
  const { screen } = await openHistory()
  await screen.OpenTicket('DEMO16')
  const [out, back] = screen.tickets.booking!.tickets
  // The shared PNR cannot tell the directions apart, so file name and document must differ by
  // route.
  expect(out!.reference).toBe(back!.reference)
  expect([out!.filename, back!.filename]).toEqual(['MAA-DEL_DEMO16', 'DEL-MAA_DEMO16'])
  expect(back!.document).not.toBe(out!.document)
  screen.tickets.SelectTrip(1)
  expect(screen.selected!.Flights[0]!.Origin).toContain('DEL')
})

test('held flights are ticketed once, and then open', async () => {
  const { screen, shell, sent } = await openHistory()
  const held = screen.TicketHistory.value!.find(({ Refno }) => Refno === 'DEMO17')!
  // The second tap comes while the question is still open. One answer must settle both promises
  // and lead to a single booking request.
  const taps = [screen.openEntry(held), screen.openEntry(held)]
  shell.dialogs.questions[0]!.answer(true)
  await Promise.all(taps)
  expect(sent('FlightConfirmation/Booking')).toMatchObject([{ Booking_RefNo: 'DEMO17', Ticketing_Type: 2 }])
  expect(screen.selected!.Ticket_Status_Id).toBe('4')
})

test.each([
  ['was heard', true, true, []],
  ['never arrived', false, false, [expect.stringMatching(/^No answer came/)]],
])('a lost answer for held flights: the list tells whether it %s', async (_, isHeard, isOpen, texts) => {
  const { screen, shell, told } = await openHistory({
    actions: {
      'FlightConfirmation/Booking': async (call, usual) => {
        // When heard, the agency carries out the booking and only its answer is lost. The client
        // gets the same `noAnswer` in both cases and cannot tell them apart by that.
        if (isHeard) await usual(call)
        return noAnswer()
      },
    },
  })
  const booked = screen.openEntry(screen.TicketHistory.value!.find(({ Refno }) => Refno === 'DEMO17')!)
  shell.dialogs.questions[0]!.answer(true)
  await booked
  expect([screen.tickets.open, told()]).toEqual([isOpen, texts])
})

test.each([
  ['no answer', () => noAnswer(), 'Unable to load the ticket. Please try again.'],
  [
    'broken texts',
    () => success({ Filler1: 0, Filler2: '{' }),
    'Unable to load the ticket. Please try again.',
  ],
  ['no tickets', () => success({ Filler2: '{}' }), 'Unable to load the ticket. Please try again.'],
  ['a reason', () => refused('', '0', { Filler1: 'Not known' }), 'Not known'],
])('a ticket with %s says so and leaves the list', async (_, answer, text) => {
  const { screen, told, shell } = await openHistory({ actions: { 'FlightHistory/Ticket': answer } })
  await screen.OpenTicket('DEMO16')
  // One message exactly, and the loader must be gone after a failure too.
  expect([told(), screen.tickets.open, shell.root.ShowPreLoader]).toEqual([[text], false, false])
})
