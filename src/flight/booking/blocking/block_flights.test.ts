/*
 * Drives the booking screen from "Proceed" through BookTicket to the payment against a simulated
 * agency, and checks what the traveller is told, which calls are sent and where the client is led.
 * Single agency answers are replaced by action name, so each test can break the chain at a chosen
 * step and then try again. Orders live in the platform's local storage: a closed client or another
 * tab is mostly a new MasterCtrl on the same platform, and a lapsed reservation is a moved system
 * clock. BookTicket is awaited only where it ends without outside help; where a question or a
 * checkout has to be answered first, it is started with void and until() watches for the effect.
 */
import { describe, expect, test, vi } from 'vitest'
import { LogoutCurrentUser } from '@/account/logout'
import { forgetOrder, noteOrder, readOrder, writeOrder, type Order } from '@/payment/orders'
import { MasterCtrl } from '@/shell/shell'
import { ownerOf, writeUser } from '@/shell/user_record'
import type { Replacement } from '../../../../standin/agency'
import { noAnswer, refused, unauthorised } from '../../../../standin/answers'
import { agent, settled, traveller, until } from '../../../../standin/test_client'
import { chosenFlights, expectOneTicket, first, leg, openBooking } from '../booking_fixture'
import type { BookingSteps } from '../BookingSteps'
import { FlightBookingCtrl } from '../FlightBookingCtrl'
import { forgetFlightBooking, readFlightBooking } from '../../flight_booking'
import { FlightChoice } from '../../results/FlightChoice'
import { sampleCriteria } from '../../search/sample_flights'

/**
 * A readonly tuple because of "as const", so every use spreads it into a new array.
 */
const route = [leg('DEL', 'BLR')] as const
/** Its tickets can be blocked before they are paid. */
const airline = 'AI'

/**
 * Taken from the fixture's own return type, so the helpers below follow it when the fixture
 * changes.
 */
type Client = Awaited<ReturnType<typeof chosenFlights>>

/** A client before "Book Ticket". */
async function reviewed(actions: Record<string, Replacement> = {}, name?: string) {
  // The airline decides whether BlockTicket is sent at all: blockFlights skips that call when
  // BlockAvailable is false, and the cases that replace its answer would then test nothing.
  const client = await chosenFlights({ legs: [...route] }, { actions, airline })
  const screen = await openBooking(client, name)
  await review(screen)
  return { ...client, screen }
}

/** "Proceed" of the payment page. */
async function review({ booking, review }: BookingSteps, mode = 'UPI') {
  // The mode must be among those already loaded. Whoever opens a screen by other means than
  // openBooking has to wait for the list first, as reopen does.
  const chosen = booking.payment.AvailablePGMode.find(({ PaymentType }) => PaymentType === mode)!
  await booking.payment.ChangePGMode(chosen)
  await review.BookTicketconfirmation()
  // Stops a test here when the payment page has refused, instead of letting it fail later at a
  // BookTicket that was never reachable.
  expect(review.open).toBe(true)
}

/** Everything that stands before the traveller, newest last; each question with its answers. */
const said = ({ shell }: Pick<Client, 'shell'>) => [
  ...shell.dialogs.messages.map(({ text }) => text),
  ...shell.dialogs.questions.map(({ title, text, ok, cancel }) => [title ?? text, ok, cancel]),
  ...(shell.dialogs.state.provider
    ? [[shell.dialogs.state.provider.error.Error_Desc, shell.dialogs.state.provider.redirect?.caption]]
    : []),
]

/**
 * Turns every open dialog down: questions get false, which is their cancel button, and a provider
 * error is dropped without following its redirect. The lists are copied first because an answered
 * dialog leaves them while the loop is still running.
 */
function closeAll({ shell: { dialogs } }: Pick<Client, 'shell'>) {
  for (const { close } of dialogs.messages.slice()) close()
  for (const { answer } of dialogs.questions.slice()) answer(false)
  dialogs.state.provider = null
}

/**
 * Waits for a checkout and answers the newest one, since an earlier one may have been cancelled
 * before. The expect inside until() throws as long as the list is empty, which makes until() try
 * again. The order id is taken from the checkout's own options, so the payment belongs to the
 * order that was opened last.
 */
async function pay({ phone }: Pick<Client, 'phone'>) {
  const { options, answer } = await until(() => {
    expect(phone.checkouts.length).toBeGreaterThan(0)
    return phone.checkouts.at(-1)!
  })
  answer({
    paid: true,
    razorpay_order_id: options.order_id,
    razorpay_payment_id: 'pay_1',
    razorpay_signature: `signed_${options.order_id}`,
  })
}

const BUSY = 'The airline is busy'
/**
 * A refusal without text and with status 0, whose reason is in its data. In the case of code 0041
 * the description "x" must not appear: tellRefused replaces it with Error_InnerException, so the
 * traveller reads "Gone" and gets the "Home" button.
 */
const header = (Error_Desc: string, more = {}) => refused('', '0', { Error_Desc, ...more })

describe('an answer that breaks the booking off', () => {
  // Each row names the case, the action whose first answer is replaced, that answer, what is said,
  // and the state afterwards. The review stays open only for status 3, where tellRefused returns
  // 'again'. The count of blockings includes the second attempt: a refused Blocking leaves no
  // reference, so the flights are ordered anew and the count is 2; after a later failure
  // Booking_RefNo is kept, orderFlights is skipped and the count stays 1.
  test.each<[string, string, Replacement, unknown, { open: boolean; blockings: number }]>([
    [
      'the flights are refused with a message',
      'FlightBooking/Blocking',
      () => refused('', '3', BUSY),
      BUSY,
      { open: true, blockings: 2 },
    ],
    [
      'the seats are gone',
      'FlightBooking/Blocking',
      () => header('x', { Error_Code: '0041', Error_InnerException: 'Gone' }),
      ['Gone', 'Home'],
      { open: false, blockings: 2 },
    ],
    [
      'the supplier fails',
      'FlightBooking/Blocking',
      () => header('Closed'),
      ['Closed', undefined],
      { open: false, blockings: 2 },
    ],
    [
      'the tickets are refused',
      'FlightBooking/BlockTicket',
      () => header('Sold'),
      ['Sold', 'Search'],
      { open: false, blockings: 1 },
    ],
    [
      'the tickets are refused without a word',
      'FlightBooking/BlockTicket',
      () => refused(''),
      ['The requested fare has been sold out...', 'Search'],
      { open: false, blockings: 1 },
    ],
    [
      'the tickets are refused with a message',
      'FlightBooking/BlockTicket',
      () => refused(BUSY),
      [BUSY, 'Search'],
      { open: false, blockings: 1 },
    ],
    [
      'the tickets want a login',
      'FlightBooking/BlockTicket',
      () => unauthorised(),
      'Authorization has been denied for this request. Please Logout and login again.',
      { open: false, blockings: 1 },
    ],
    [
      'the tickets get no answer',
      'FlightBooking/BlockTicket',
      noAnswer,
      expect.stringContaining('Your flights are reserved'),
      { open: false, blockings: 1 },
    ],
    [
      'the payment is refused',
      'Payment/Initiate',
      () => refused('Closed today'),
      'Closed today',
      { open: false, blockings: 1 },
    ],
  ])('%s', async (_, action, answer, text, { open, blockings }) => {
    // Only the first call gets the bad answer. The second attempt needs the usual one to reach its
    // tickets.
    const client = await reviewed({ [action]: first(answer) })
    const { screen, sent, shell } = client
    // Can be awaited, because this attempt ends with the failure and never reaches a checkout.
    await screen.review.BookTicket(1)
    expect(said(client)).toEqual([text])
    expect(screen.review).toMatchObject({ open, busy: false })
    expect(shell.root.ShowPreLoader).toBe(false)

    closeAll(client)
    // A failed attempt has closed the review, so "Proceed" is needed again; after 'again' it is
    // still open and BookTicket can follow directly.
    if (!open) await review(screen)
    // Not awaited: it goes on only once pay() has answered the checkout.
    void screen.review.BookTicket(1)
    await pay(client)
    await expectOneTicket(client)
    expect(sent('FlightBooking/Blocking')).toHaveLength(blockings)
  })
})

// Columns: the case, the name given to openBooking, the answer to the question, and whether the
// insurance is booked in the end. False means "Try again", upon which InsuranceTempBooking calls
// itself; true sets the premium to 0 and removes the insurance from the order.
test.each([
  ['that got no answer is booked at the next try', 'Unsure', false, true],
  ['that was refused is left out of the price', 'Uninsured', true, false],
])('insurance %s', async (_, name, withoutIt, insured) => {
  const client = await reviewed({}, name)
  const { screen, shell } = client
  // Choosing after "Proceed" is early enough, because orderOf reads the booking's extras only when
  // BookTicket runs.
  screen.booking.insurance.SelectedInsurance(screen.booking.insurance.InsurancePlan[0]!)
  void screen.review.BookTicket(1)
  // The attempt stands still inside InsuranceTempBooking until the question is answered, so the
  // question has to be awaited from outside.
  await until(() =>
    expect(said(client)).toEqual([
      ['Your flights are reserved, but not the insurance', 'Continue without insurance', 'Try again'],
    ]),
  )
  shell.dialogs.questions[0]!.answer(withoutIt)
  await pay(client)
  await expectOneTicket(client)
  const { BookingDetails, PaymentDetails } = screen.booking.record
  // The reference and the premium must agree. Without insurance the premium is 0, and 0 > 0 gives
  // the expected false.
  expect(Boolean(BookingDetails!.InsBooking_RefNo)).toBe(insured)
  expect(PaymentDetails!.ActualInsurancePremium! > 0).toBe(insured)
})

// A missing login is no refusal: blockFlights fails without asking whether to go on without
// insurance, and the order keeps its extras. The second attempt finds the flights reserved but no
// insurance reference, and so sends the insurance call once more.
test('insurance that wants a login is asked for again by the next attempt', async () => {
  const client = await reviewed({ 'FlightBooking/InsurancetempBooking': first(() => unauthorised()) })
  const { screen } = client
  screen.booking.insurance.SelectedInsurance(screen.booking.insurance.InsurancePlan[0]!)
  await screen.review.BookTicket(1)
  expect(said(client)).toEqual([expect.stringContaining('login again')])
  closeAll(client)
  await review(screen)
  void screen.review.BookTicket(1)
  await pay(client)
  await expectOneTicket(client)
  expect(screen.booking.record.BookingDetails!.InsBooking_RefNo).toBeTruthy()
})

test('what a guest orders stays a guest’s up to its tickets, whoever logs in before the answer comes', async () => {
  const client = await reviewed({
    'FlightBooking/Blocking': (call, usual) => {
      // The agent logs in after the order was sent and before its answer is handled. orderFlights
      // calls orderer() before it posts; called after the answer, it would come too late to name
      // the guest.
      client.signIn(agent)
      client.shell.followUser()
      return usual(call)
    },
  })
  const { screen, sent, local } = client
  void screen.review.BookTicket(1)
  await pay(client)
  await expectOneTicket(client)
  // An empty owner stands for a guest. The stored base is checked as well, because later calls are
  // made on the order's account through it.
  const { owner, base } = readOrder(local, 'p1')!
  // Takes the first call of each action. The header of Blocking, sent before the login, is the
  // measure for BlockTicket and for the stored order.
  const [ordered, ...later] = ['Blocking', 'BlockTicket'].map((action) => sent(`FlightBooking/${action}`)[0])
  for (const { Header } of [...later, base])
    expect([owner, Header.RetailerId]).toEqual(['', ordered.Header.RetailerId])
})

describe('flights whose order is not answered', () => {
  // The usual handler runs to its end before the answer is thrown away, so the agency does hold
  // the order while the client knows nothing of it. Only the first call is lost; a repeated order
  // is answered normally.
  const lost = () => ({
    'FlightBooking/Blocking': first(async (call, usual) => (await usual(call), noAnswer())),
  })
  // In the form said() gives a question: title, ok, cancel.
  const again = ['Are these flights booked already?', 'Not booked, book now', 'Not now']

  test('are ordered again only by somebody who has looked', async () => {
    const client = await reviewed(lost())
    const { screen, sent, shell } = client
    await screen.review.BookTicket(1)
    expect(said(client)).toEqual([['No answer has come', 'My bookings', 'Close']])
    closeAll(client)
    // closeOrder is not reached when no answer comes, so the entry made by openOrder stays and
    // marks the flights as unanswered.
    expect(screen.booking.isUnanswered).toBe(true)

    // The numbers are all Blocking calls so far, the lost one included. "Not now" leaves the count
    // at 1, and "book now" raises it to 2.
    for (const [answer, orders] of [
      [false, 1],
      [true, 2],
    ] as const) {
      await review(screen)
      void screen.review.BookTicket(1)
      await until(() => expect(said(client)).toEqual([again]))
      shell.dialogs.questions[0]!.answer(answer)
      await until(() => expect(sent('FlightBooking/Blocking')).toHaveLength(orders))
    }
    await pay(client)
    await until(() => expect(client.address.opened).toHaveLength(1))
  })

  test.each([
    ['at once', 0, [again]],
    ['when the agency has given them up', 16, []],
  ])('and that are chosen again %s', async (_, minutes, asked) => {
    // Only the local storage is handed on to the next search; the screen and its shell are built
    // anew. What is known of the lost order must therefore come from storage.
    const { screen, local } = await reviewed(lost())
    await screen.review.BookTicket(1)
    // Moves the clock on by 0 or 16 minutes; the latter is past the time for which an unanswered
    // order still counts.
    vi.setSystemTime(Date.now() + minutes * 60_000)
    const client = await chosenFlights({ legs: [...route] }, { local, airline })
    const chosenAgain = await openBooking(client)
    expect(chosenAgain.booking.isUnanswered).toBe(asked.length > 0)
    await review(chosenAgain)
    void chosenAgain.review.BookTicket(1)
    // Waits for everything to settle instead of using until(), because an expected empty list
    // would be met at once, before a question had the chance to appear.
    await settled()
    expect(said(client)).toEqual(asked)
  })
})

/** The agency does what it is asked, but the client is closed before it hears of it. */
const closedDuring = (action: string): Record<string, Replacement> => ({
  [action]: first(async (call, usual) => {
    // The agency's work is finished first; then a promise that never resolves keeps the old client
    // waiting for good, so nothing after this call is recorded. A test must not await the
    // BookTicket that runs into it.
    await usual(call)
    return new Promise<Response>(() => {})
  }),
})

describe('a client that is closed', () => {
  /** Starts afresh on the same phone, at the same address. */
  async function reopen(client: Client) {
    // A new shell on the old platform loses what was held in memory and keeps storage and address.
    const shell = new MasterCtrl(client.shell.platform)
    const opened = new FlightBookingCtrl(shell)
    await opened.start()
    const screen = opened.steps!
    // review() picks its mode from this list, which is filled only after start() has returned.
    await until(() => expect(screen.booking.payment.AvailablePGMode).not.toHaveLength(0))
    // The server log and the phone remain those of the old client, so counts of calls and
    // checkouts cover both.
    return { ...client, shell, screen }
  }

  // The last column counts BlockTicket over both clients. Closed during that call, the client
  // never noted ticketsBlocked and must send it again, which makes 2. Closed during
  // Payment/Initiate, the note was already kept, and BlockTicket returns 'ready' without a call,
  // which leaves 1.
  test.each([
    ['while its tickets are blocked', 'FlightBooking/BlockTicket', 2],
    ['while its payment is prepared', 'Payment/Initiate', 1],
  ])('%s goes on from there', async (_, action, ticketBlockings) => {
    const before = await reviewed(closedDuring(action))
    void before.screen.review.BookTicket(1)
    await until(() => expect(before.sent(action)).toHaveLength(1))

    const client = await reopen(before)
    const { screen, sent } = client
    expect(screen.step).toBe('payment')
    expect(screen.booking.order!.travellers).toMatchObject([{ name: 'Ms Asha Rao' }])
    await review(screen)
    void screen.review.BookTicket(1)
    await pay(client)
    await expectOneTicket(client)
    expect(sent('FlightBooking/BlockTicket')).toHaveLength(ticketBlockings)
    // Going on with reserved flights ends with two calls; the lapsed case further down ends with
    // three, because there the reopened client prices them again.
    expect(sent('FlightBooking/RePrice')).toHaveLength(2)
  })

  test('finds what was typed, until the flights are ordered', async () => {
    const before = await reviewed(closedDuring('Payment/Initiate'))
    await settled()
    const { screen } = await reopen(before)
    expect(screen.booking.travellers.PassNameDetails).toEqual(['ASHA RAO'])
    expect(screen.booking.contact.PaxMobileNumber).toBe('9840011111')
    void before.screen.review.BookTicket(1)
    await until(() => expect(before.sent('Payment/Initiate')).toHaveLength(1))
    // orderFlights forgets the typed data once the agency has given a reference, which has
    // happened by the time the payment is prepared. From then on the order itself supplies the
    // travellers.
    expect(before.shell.platform.run.read('TypedTravellers')).toBeNull()

    // An order keeps its amounts, whoever has logged in since.
    writeUser(before.local, agent.user)
    const later = await reopen(before)
    expect(later.shell.isAgent).toBe(true)
    expect(later.screen.booking.amounts.TotalAmount).toBe(before.screen.booking.amounts.TotalAmount)
  })

  test('shows nobody else who travels on the flights that its user has reserved', async () => {
    const { screen, sent, local, shell } = await reviewed(closedDuring('Payment/Initiate'))
    void screen.review.BookTicket(1)
    await until(() => expect(sent('Payment/Initiate')).toHaveLength(1))
    // Gives the order to an account, so that the agent who is written as user next is somebody
    // else.
    noteOrder(local, 'p1', { owner: ownerOf(traveller.user) })
    writeUser(local, agent.user)
    const next = new MasterCtrl(shell.platform)
    const opened = new FlightBookingCtrl(next)
    await opened.start()
    // The booking is not opened at all, and the shell is told instead that the order belongs to
    // another user. expect.anything() accepts neither null nor undefined.
    expect([opened.steps, next.root.othersOrder]).toEqual([null, expect.anything()])
  })

  test('for so long that the agency has given its flights away begins afresh', async () => {
    const before = await reviewed(closedDuring('Payment/Initiate'))
    void before.screen.review.BookTicket(1)
    await until(() => expect(before.sent('Payment/Initiate')).toHaveLength(1))
    // Past the time of the reservation. The reopened client then starts at the travellers with no
    // reference, although the order is still in storage.
    vi.setSystemTime(Date.now() + 16 * 60_000)
    const { screen, sent, address } = await reopen(before)
    expect(screen).toMatchObject({
      step: 'travellers',
      repricing: { priced: true },
      booking: { Booking_RefNo: '' },
    })
    expect(sent('FlightBooking/RePrice')).toHaveLength(3)
    expect(address.opened).toEqual([])
  })

  // The order is put on record before Blocking is posted and taken off only after an answer. A
  // client closed in between therefore leaves the same trace as one that got no answer.
  test('while its flights are ordered knows that they may be booked', async () => {
    const before = await reviewed(closedDuring('FlightBooking/Blocking'))
    void before.screen.review.BookTicket(1)
    await until(() => expect(before.sent('FlightBooking/Blocking')).toHaveLength(1))
    const { screen } = await reopen(before)
    expect(screen).toMatchObject({ step: 'travellers', booking: { isUnanswered: true } })
  })

  test('while it is paid leaves the rest to the confirmation', async () => {
    const client = await reviewed()
    const { screen, shell, phone, address } = client
    // Goes through "Proceed" a second time to replace the UPI choice made by reviewed(). This mode
    // is paid in a window of its own and not in a checkout.
    await review(screen, 'Net Banking')
    void screen.review.BookTicket(1)
    await until(() => expect(phone.windows).toHaveLength(1))
    void new FlightBookingCtrl(new MasterCtrl(shell.platform)).start()
    await until(() => expect(address.opened).toEqual(['#FlightConfirmation/refno=p1']))
  })
})

/**
 * How far back a payment without an outcome began in the case where the traveller is asked about a
 * debit.
 */
const WINDOW = 8 * 60_000
const sold = { kind: 'paid', data: '', text: '' } as const

describe('the same flights for the same traveller', () => {
  const debited = ['Has your account been debited?', 'Not debited, pay again', 'Not now']
  const had = ['You have ordered this already', 'Buy it again', 'Show it']

  // Each change is laid over a real order from a first search. "asked" is the question expected in
  // the second search, and "shown" tells whether that search is led to the earlier order instead.
  test.each<[what: string, change: Partial<Order>, asked: unknown[], shown: boolean]>([
    ['are paid for, and not ticketed yet', { outcome: sold }, [], true],
    ['were paid for, and never ticketed', { outcome: sold, lapsesAt: Date.now() }, [had], false],
    ['may be paid for', { startedAt: Date.now() - WINDOW }, [debited], false],
    ['have their tickets', { outcome: sold, endedAt: Date.now() }, [had], false],
    ['are reserved and not paid', { startedAt: undefined }, [], false],
    ['are another traveller’s', { outcome: sold, purchase: '6E1 02/15/2027,MR RAO' }, [], false],
  ])('that %s in another search', async (_, change, asked, shown) => {
    const before = await reviewed()
    void before.screen.review.BookTicket(1)
    await until(() => expect(before.phone.checkouts).toHaveLength(1))
    const { local } = before
    // That search had an id of its own.
    const order = readOrder(local, 'p1')!
    // With p0 as its process the order belongs to a different search, so only its purchase, the
    // flights together with the traveller, can connect it with the new one.
    const base = { ...order.base, Header: { ...order.base.Header, ProcessId: 'p0' } }
    // Removes the original, so that the altered copy is the only order the second search can find.
    forgetOrder(local, 'p1')
    writeOrder(local, { ...order, base, ...change })

    const client = await chosenFlights({ legs: [...route] }, { local, airline })
    const screen = await openBooking(client)
    await review(screen)
    void screen.review.BookTicket(1)
    await settled()
    expect(said(client)).toEqual(asked)
    expect(client.address.opened).toEqual(shown ? [base.ReturnURL] : [])
    // Counts the second search alone. A question or a redirect means nothing was ordered; for
    // flights reserved but not paid neither happens, and one order goes out.
    expect(client.sent('FlightBooking/Blocking')).toHaveLength(asked.length || shown ? 0 : 1)
  })
})

test('a second tab goes on with what the first one has reserved', async () => {
  // This local name hides the imported helper first() within the test.
  const first = await reviewed()
  const second = await openBooking(first)
  // Has to come before the first tab orders, so that the second one stands at its review without
  // knowing of the order.
  await review(second)
  void first.screen.review.BookTicket(1)
  await until(() => expect(first.phone.checkouts).toHaveLength(1))
  // Empties the log, so that the address found below can only come from the second tab.
  first.address.opened.length = 0
  // Its payment has not begun.
  noteOrder(first.local, 'p1', { startedAt: undefined })
  void second.review.BookTicket(1)
  await until(() => expect(first.address.opened).toEqual(['#FlightBooking/refno=p1']))
  expect(first.sent('FlightBooking/Blocking')).toHaveLength(1)
})

test.each<[what: string, change: Partial<Order>, minutes: number]>([
  ['has paid and has its tickets for', { outcome: sold, endedAt: Date.now() }, 0],
  ['is paying', { outcome: undefined }, 0],
  ['has reserved, and the agency has given up,', { startedAt: undefined }, 16],
])(
  'a tab that stands before its payment pays for nothing that another tab %s',
  async (_, change, minutes) => {
    const first = await reviewed()
    void first.screen.review.BookTicket(1)
    await until(() => expect(first.phone.checkouts).toHaveLength(1))
    const client = { ...first, shell: new MasterCtrl(first.shell.platform) }
    // The payment is made to look as if it had not begun, so that the second tab can open the
    // order and get as far as its review. The real state follows only after that.
    noteOrder(first.local, 'p1', { startedAt: undefined })
    const second = await openBooking(client)
    await review(second)
    // The change is spread last and so can override startedAt: in the third row it becomes
    // undefined again, which leaves the flights reserved but unpaid.
    noteOrder(first.local, 'p1', { startedAt: Date.now(), ...change })
    vi.setSystemTime(Date.now() + minutes * 60_000)
    first.address.opened.length = 0
    void second.review.BookTicket(1)
    await until(() => expect(first.address.opened).toEqual(['#FlightBooking/refno=p1']))
    // Still only the checkout of the first tab; the second has opened none.
    expect(first.phone.checkouts).toHaveLength(1)
  },
)

/** Orders the flights, turns back from their payment, and comes again when they are no longer held. */
async function comeTooLate(before: Client & { screen: BookingSteps }) {
  // Not awaited, since the attempt goes on only when the checkout below is answered.
  void before.screen.review.BookTicket(1)
  await until(() => expect(before.phone.checkouts).toHaveLength(1))
  before.phone.checkouts[0]!.answer({ paid: false, description: 'Cancelled by user' })
  // Lets the cancelled payment finish before dialogs are closed and the clock is moved; otherwise
  // its end would fall into the later time.
  await until(() => expect(before.screen.review.busy).toBe(false))
  closeAll(before)
  vi.setSystemTime(Date.now() + 16 * 60_000)
  return { shell: new MasterCtrl(before.shell.platform) }
}

test('flights that are ordered anew are insured anew', async () => {
  const before = await reviewed()
  const insure = async ({ insurance }: BookingSteps['booking']) => {
    // Plans arrive some time after the booking is opened, and the second booking has to load its
    // own.
    await until(() => expect(insurance.InsurancePlan).not.toEqual([]))
    insurance.SelectedInsurance(insurance.InsurancePlan[0]!)
  }
  await insure(before.screen.booking)
  const screen = await openBooking(await comeTooLate(before))
  await insure(screen.booking)
  await review(screen)
  void screen.review.BookTicket(1)
  await until(() => expect(before.phone.checkouts).toHaveLength(2))
  // orderFlights resets the insurance reference before it orders. If the old one stayed,
  // InsuranceTempBooking would return 'ready' at once and the new flights would go without a
  // second call.
  expect(before.sent('FlightBooking/InsurancetempBooking')).toHaveLength(2)
})

test('whoever has not paid in time is told, and finds the same travellers again', async () => {
  const before = await reviewed()
  // Read before the order lapses, as the measure for what the new screen must show.
  const passengers = before.screen.booking.travellers.PassengerDetail.map(({ passenger }) => passenger)
  const again = await comeTooLate(before)
  const screen = new FlightBookingCtrl(again.shell)
  void screen.start()
  // The steps are null at first, hence the optional chaining. Matching an array also compares its
  // length, so no traveller may be added or lost.
  await until(() =>
    expect(screen.steps?.booking.travellers.PassengerDetail).toMatchObject(
      passengers.map(({ First_Name, Last_Name }) => ({ passenger: { First_Name, Last_Name } })),
    ),
  )
  expect(said(again)).toEqual([expect.stringContaining('not paid in time')])
})

test('what was typed of the travellers goes when they log out, though their order stays', async () => {
  const before = await reviewed()
  const { shell } = await comeTooLate(before)
  const { local } = shell.platform
  // Searches the raw text of every stored entry, so a copy of the travellers is found under
  // whatever key it lies.
  const kept = () => local.keys().filter((key) => local.read(key)!.includes('"Last_Name":"'))
  // Proves that there is something to remove; without it the last check could pass on an empty
  // storage.
  expect(kept()).not.toEqual([])
  // Takes back the 16 minutes of comeTooLate, so that the logout happens while the order is within
  // its time.
  vi.setSystemTime(Date.now() - 16 * 60_000)
  await LogoutCurrentUser(shell, false)
  expect(readOrder(local, before.screen.booking.ProcessID)).not.toBeNull()
  expect(kept()).toEqual([])
})

test.each([
  ['while another tab orders it', 'FlightBooking/Blocking'],
  ['while another tab pays for it', 'Payment/Initiate'],
])('a tab that has a booking priced %s leaves its record alone', async (_, action) => {
  const client = await reviewed()
  const other = { ...client, shell: new MasterCtrl(client.shell.platform) }
  // Opened before the first tab orders, so it still holds the booking as not ordered.
  const second = await openBooking(other)
  void client.screen.review.BookTicket(1)
  await until(() => expect(client.sent(action)).toHaveLength(1))
  client.address.opened.length = 0
  // Confirming the price would write the record that the other tab is using. It gives false and
  // leads to the order instead.
  expect(await second.repricing.confirmPrice()).toBe(false)
  expect(client.address.opened).toEqual(['#FlightBooking/refno=p1'])
  await pay(client)
  await until(() =>
    expect(readFlightBooking(client.local, 'p1')).toMatchObject({ BookingDetails: {}, Order: {} }),
  )
  await expectOneTicket(client)
})

test('another choice or search in the results of another tab leaves what is ordered alone', async () => {
  const client = await reviewed()
  const { local, address, shell } = client
  void client.screen.review.BookTicket(1)
  await until(() => expect(client.sent('Payment/Initiate')).toHaveLength(1))
  // A copy of the ordered record to compare with, after both a removal and a new choice have been
  // tried on it.
  const ordered = readFlightBooking(local, 'p1')!
  address.opened.length = 0
  // Called directly, as a new search would; the comparison at the end shows that an ordered record
  // survives it.
  forgetFlightBooking(local, 'p1')
  const choice = new FlightChoice(new MasterCtrl(shell.platform), 'p1')
  // Nothing is kept: the result is undefined, and the tab is sent to the order that exists under
  // the same id.
  expect(await choice.keep(ordered.Trips, sampleCriteria({ legs: [...route] }))).toBeUndefined()
  expect(address.opened).toEqual(['#FlightBooking/refno=p1'])
  expect(readFlightBooking(local, 'p1')).toEqual(ordered)
})
