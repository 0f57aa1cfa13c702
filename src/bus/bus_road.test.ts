/*
 * Walks a bus booking from chosen seats through blocking, payment and ticketing to cancellation,
 * and checks the requests sent, the addresses opened and what stays in storage. The fixture
 * chooses the seats, types the passengers and pays. Opening a screen again on the same client
 * plays a page restart, so only stored data survives it. The last name given to the passengers
 * often selects how the agency behaves, and the signed-in user decides between card and wallet.
 * Times come from the clock handed to the client.
 */
import { expect, test, vi } from 'vitest'
import { LogoutCurrentUser } from '@/account/logout'
import { closeCheckout, payBy } from '@/checkout/reservation_fixture'
import { openOrders } from '@/payment/find_orders'
import { ClearOldStorage } from '@/payment/flow_storage'
import { markShown } from '@/shell/page_flow'
import { forgetTyped } from '@/travellers/typed_travellers'
import { noAnswer, refused } from '../../standin/answers'
import { agent, settled, traveller, until } from '../../standin/test_client'
import {
  chosenSeats,
  fillSeats,
  openSeatBooking,
  openTicketing,
  payForSeats,
  type BusClient,
} from './bus_fixture'
import { BusSearchCtrl } from './search/BusSearchCtrl'
import { BusHistoryCtrl } from './ticket/BusHistoryCtrl'

const CARD = 'Credit Card'
const WALLET = 'the wallet'
/**
 * The length of this list shows whether seats were held once or asked for again.
 */
const blocked = (client: BusClient) => client.sent('BusBooking/Blocking')

// The fixture chooses the women's seat first, so passenger 1 sits there and is the one whose title
// is refused.
test('each seat has its passenger, and a seat for women takes no man', async () => {
  const client = await chosenSeats({ signedIn: traveller })
  const screen = openSeatBooking(client)
  screen.BookingContinue()
  const { travellers } = screen.booking!
  for (const { passenger } of travellers.PassengerDetail)
    Object.assign(passenger, { First_Name: 'Ravi', Last_Name: 'Rao', Age: '31' })
  // Two digits alone do not make an age: zero is refused, while the 31 of passenger 1 passes.
  travellers.PassengerDetail[1]!.passenger.Age = '00'
  screen.BookingContinue()
  expect(travellers.faults.map(({ Pax_Id, field, text }) => [Pax_Id, field, text])).toEqual([
    [1, 'Title', 'This Seat  Reserved for Ladies Please Select Another Seat'],
    [2, 'Age', 'Please Enter Vaild Pax 2 Age'],
  ])
  // Lets pending work finish, so that the second screen can read what the first one stored.
  await settled()
  // A reload finds what was typed.
  expect(openSeatBooking(client).booking!.travellers.PassengerDetail[1]!.passenger.First_Name).toBe('Ravi')
})

// The login comes after the mail address was typed and before any mobile number was. Only the
// empty field may take its value from the user.
test('a login during the booking leaves the contact as it was typed, and fills in the rest', async () => {
  const client = await chosenSeats()
  const { contact } = openSeatBooking(client).booking!
  contact.EmailID = 'office@example.com'
  client.shell.root.UserInfo = traveller.user
  await settled()
  expect(contact).toMatchObject({
    PaxMobileNumber: traveller.user.CustomerMobile,
    EmailID: 'office@example.com',
  })
})

test('a booking in another tab keeps nobody from booking here', async () => {
  const client = await chosenSeats()
  // Local storage is shared between tabs, while the chosen seats of this tab are in its own run
  // store. A mark left in the shared one must not send this tab away.
  markShown(client.local)
  expect(openSeatBooking(client).booking!.chosen.seats).toHaveLength(2)
  expect(client.address.opened).toEqual([])
})

test('seats are blocked as they were chosen, and the deal is a cashback', async () => {
  const client = await chosenSeats()
  const screen = openSeatBooking(client)
  await fillSeats(screen)
  const booking = screen.booking!
  // Taken before the payment starts, as the yardstick for the gateway charges and for the order.
  const { SeatFare } = booking.chosen.booking
  await payBy(screen, CARD)
  await until(() => expect(client.phone.checkouts).toHaveLength(1))
  const [request] = blocked(client)
  // The fixture picks the second boarding point and the first dropping point, hence B2 and D1.
  // Passenger 1 has the women's seat, so the flags are "true" and then "false", as text.
  expect(request).toMatchObject({
    Payment_Mode: 'Payment_Gateway',
    JI_SubRetailerID: '99',
    BlockingRequest: {
      Boarding_Id: 'B2',
      Dropping_Id: 'D1',
      DealCode: 'RIDE50',
      Deal_Key: 'deal-RIDE50',
      GST: false,
      PAX_Details: [
        { PAX_Id: 1, Title: 'Ms', PAX_Name: 'Asha Rao', Gender: 'Female', Age: '31', Ladies_Seat: 'true' },
        { PAX_Id: 2, Ladies_Seat: 'false' },
      ],
    },
  })
  // Without a GST invoice the number is left out altogether, not sent empty.
  expect(request!.BlockingRequest).not.toHaveProperty('GSTIN')
  // The charges are worked out on the full fare. The deal of 50 lowers only the cost that is
  // shown: the order below is for the whole SeatFare, and payable stays 50 above TotalBookingCost.
  expect(client.sent('Trading/CalculateGatewayCharges').at(-1)!.FlightObject.BookingAmount).toBe(SeatFare)
  const [order] = openOrders(client.shell)
  expect(order!.base.TotalAmount).toBe(SeatFare)
  expect(booking.payable - booking.TotalBookingCost).toBeCloseTo(50)
})

// The third value is how far the fare moves, the fourth how many orders exist afterwards. Null
// closes the question without an answer, which neither makes an order nor leaves the screen; false
// leads back to the results. In the last row the fare moves by 0, and the question is put all the
// same.
test.each<[name: string, accepted: boolean | null, change: number, orders: number]>([
  ['Rao', true, 94.5, 1],
  ['Rao', false, 94.5, 0],
  ['Rao', null, 94.5, 0],
  ['Unquoted', true, 0, 1],
])('%s: fares that are told anew are accepted (%s) before there is an order', async (...row) => {
  const [name, accepted, change, orders] = row
  const client = await chosenSeats({ signedIn: agent }, 'Southern Star Travels')
  const screen = openSeatBooking(client)
  await fillSeats(screen, name)
  const before = screen.booking!.payable
  // The promise comes wrapped in an object, because an async function that returned it bare would
  // make the caller wait for it. Here it cannot finish until the fare question is closed.
  const { paid } = await payBy(screen, WALLET)
  await until(() => expect(screen.fareChange.open).toBe(true))
  expect(screen.booking!.payable).toBeCloseTo(before + change)
  // The new fare already counts in payable, but an order must not exist before it is accepted.
  expect(openOrders(client.shell)).toHaveLength(0)
  screen.fareChange.close(accepted)
  await paid
  const path = accepted ? ['#BusConfirmation'] : accepted === false ? ['#BusSearch?results'] : []
  expect([client.address.opened, openOrders(client.shell).length]).toEqual([path, orders])
  if (accepted) expect(openOrders(client.shell)[0]!.base.TotalAmount).toBeCloseTo(before + change)
})

// The clock is a variable that the client reads at every call, so the test can move it in the
// middle of a payment.
test('seats lapse while their new fares are looked at: they are not paid for, but held anew', async () => {
  let now = new Date('2027-01-05T10:00:00')
  const client = await chosenSeats({ signedIn: agent, now: () => now }, 'Southern Star Travels')
  const screen = openSeatBooking(client)
  await fillSeats(screen)
  const { paid } = await payBy(screen, WALLET)
  await until(() => expect(screen.fareChange.open).toBe(true))
  // Twenty minutes pass with the question open. Accepting the fare then comes too late: no order
  // is made, and the user is told why.
  now = new Date('2027-01-05T10:20:00')
  screen.fareChange.close(true)
  await paid
  expect(client.told()).toEqual([expect.stringMatching('no longer held')])
  expect([screen.reviewing, openOrders(client.shell).length]).toEqual([true, 0])
})

test.each<[name: string, text: string, later?: string]>([
  ['Mislaid', 'No answer has come. You have not paid anything. Please try again.'],
  ['Refused', 'The operator is busy. Please try again.'],
  ['Gone', 'One of these seats was sold a moment ago.'],
  // It is midnight in India, and the page has stayed open.
  ['Rao', 'This bus has left. Please search again.', '2027-02-20T18:30:00Z'],
])('%s: whatever keeps seats from being blocked is told', async (name, text, later) => {
  // This is 11:30 in India on the day of the journey, so the booking can still begin. The last row
  // moves the clock to 18:30 UTC, which is 00:00 on the 21st there, after the form has been filled
  // in.
  let now = new Date('2027-02-20T06:00:00Z')
  const client = await chosenSeats({ signedIn: agent, now: () => now })
  const screen = openSeatBooking(client)
  await fillSeats(screen, name)
  if (later) now = new Date(later)
  await (
    await payBy(screen, WALLET)
  ).paid
  // Besides the message, the screen must be back where a booking can be tried again, and no longer
  // busy.
  expect([client.told(), screen.reviewing, screen.busy]).toEqual([[text], true, false])
})

test('seats that are held are paid for after a cancelled checkout and a reload, and blocked once', async () => {
  const client = await chosenSeats()
  const screen = openSeatBooking(client)
  await fillSeats(screen)
  await closeCheckout(client, screen)
  const again = openSeatBooking(client)
  // Held seats open straight at the payment. No way of paying is chosen yet after the restart, so
  // the gateway charges of the first attempt are not in the total.
  expect([again.step, again.booking!.TotalBookingCost]).toEqual([
    'payment',
    screen.booking!.TotalBookingCost - screen.booking!.payment.Gateway_Charges,
  ])
  await until(() => expect(again.booking!.payment.AvailablePGMode).not.toHaveLength(0))
  await payBy(again, CARD)
  // The cancelled checkout counts too, so the second one is that of the new attempt.
  await until(() => expect(client.phone.checkouts).toHaveLength(2))
  // The other tab learns of it.
  await screen.BookTicket()
  // Both screens share one client. A single address and a single blocking request show that
  // neither of them held the seats twice.
  expect([client.address.opened, blocked(client).length]).toEqual([['#BusConfirmation'], 1])
})

test('seats that a guest holds are booked anew on the account of an agent, with nothing typed again', async () => {
  const client = await chosenSeats()
  const { shell } = client
  const screen = openSeatBooking(client)
  await fillSeats(screen)
  await closeCheckout(client, screen)
  client.signIn(agent)
  shell.followUser()
  await settled()
  // The order was made as a guest, so it no longer applies once the agent is signed in.
  expect(screen.booking!.ordered).toBeNull()
  // With the typed names gone as well, the new screen can pass each step only if it fills in
  // contact and passengers from what the booking still holds.
  forgetTyped(shell.platform.run)
  const again = openSeatBooking(client)
  for (const step of ['contact', 'travellers', 'payment']) {
    expect(again.step).toBe(step)
    if (step !== 'payment') again.BookingContinue()
  }
  await payBy(again, WALLET)
  await until(() => expect(client.address.opened).toEqual(['#BusConfirmation']))
  // The first request is the guest's, the second the agent's: another retailer, but the same
  // passengers.
  const [held, anew] = blocked(client)
  expect(anew).toMatchObject({
    Header: { RetailerId: agent.user.RetailerId },
    BlockingRequest: { PAX_Details: held!.BlockingRequest.PAX_Details },
  })
})

test('seats that a guest books stay a guest’s, whoever logs in before the operator answers', async () => {
  const client = await chosenSeats({
    actions: {
      'BusBooking/Blocking': (call, usual) => {
        // The login falls between the blocking request and its answer. Whatever follows must go by
        // who sent the request, not by who is signed in when the answer arrives.
        client.signIn(agent)
        client.shell.followUser()
        return usual(call)
      },
    },
  })
  await payForSeats(client, CARD)
  const { RetailerId } = blocked(client)[0]!.Header
  // An empty owner marks the guest's order. Its retailer, and that of the payment below, must
  // equal the one in the blocking request.
  expect(openOrders(client.shell)).toMatchObject([{ owner: '', base: { Header: { RetailerId } } }])
  expect(client.sent('Payment/Initiate')).toMatchObject([{ Header: { RetailerId }, RetailerId }])
})

// Each state is what one opening of the confirmation shows, so two states mean a restart in
// between. The last number is how many ticket requests are expected in all, 1 unless given.
test.each<[mode: string, name: string, states: string[], asked?: number]>([
  [CARD, 'Rao', ['confirmed', 'confirmed']],
  [CARD, 'Manual', ['pending', 'pending']],
  // There is a ticket, but the answer is lost.
  [CARD, 'Dropped', ['unanswered', 'confirmed']],
  [WALLET, 'Rao', ['confirmed', 'confirmed']],
  [WALLET, 'Dropped', ['unanswered', 'confirmed']],
  // The wallet has been debited already.
  [WALLET, 'Manual', ['pending', 'pending']],
  // Without a session nothing has happened: it is asked for again.
  [WALLET, 'Turned', ['unanswered', 'unanswered'], 2],
])('paid by %s for %s: %j', async (mode, name, states, asked = 1) => {
  // The wallet belongs to an agent, so only those rows start signed in.
  const client = await chosenSeats(mode === WALLET ? { signedIn: agent } : {})
  await payForSeats(client, mode, name)
  for (const state of states) {
    const { order, booked } = await openTicketing(client)
    // A guest logs in to look for the ticket.
    if (mode === CARD) client.signIn(traveller)
    expect([order.state, booked?.seats.length]).toEqual([state, 2])
  }
  const requests = client.sent('BusConfirmation/Ticketing')
  // Two openings must not lead to two tickets. Only the row that was turned away for want of a
  // session may ask twice.
  expect(requests).toHaveLength(asked)
  expect(requests[0]).toMatchObject(
    mode === WALLET
      ? { Payment_Mode: 'PrePaid_Money', Payment_Gateway: '', Payment_Data: '' }
      : { Payment_Mode: 'Payment_Gateway', Payment_Gateway: { PaymentType: CARD } },
  )
})

test.each([
  ['Astray', false, 'confirmed', 2],
  // The operator is at it.
  ['Manual', false, 'unanswered', 1],
  ['Astray', true, 'unanswered', 1],
])(
  '%s (queue lost: %s): a request without an answer is repeated only if it was not heard',
  async (name, isQueueLost, state, times) => {
    const asked = () => client.sent('BusConfirmation/Ticketing').length
    const client = await chosenSeats({
      // Follows the system clock instead of the fixture's fixed date, so that setting the system
      // time below also moves the client's time.
      now: () => new Date(),
      actions: {
        'BusConfirmation/Ticketing': async (call, usual) => {
          // The agency handles the request before its answer is dropped, so the first one may have
          // taken effect unseen. From the second request on, the answer gets through.
          const answer = await usual(call)
          return asked() > 1 ? answer : noAnswer()
        },
        'BusHistory/BusQueue': (call, usual) => (isQueueLost ? noAnswer() : usual(call)),
      },
    })
    await payForSeats(client, CARD, name)
    const { order } = await openTicketing(client)
    // Five minutes later the order is confirmed again. For Astray the queue answers and a second
    // request brings the ticket, giving 2; if the queue is lost as well, nobody can tell whether
    // the first was heard, and the count stays 1.
    vi.setSystemTime(Date.now() + 5 * 60_000)
    await order.confirm()
    expect([order.state, asked()]).toEqual([state, times])
  },
)

test('whoever finds paid seats from home sees the journey after a reload, too', async () => {
  const client = await chosenSeats()
  await payForSeats(client, CARD)
  ClearOldStorage(client.shell.platform)
  await openTicketing(client)
  // The second opening is the one that counts: the journey must survive a restart, not just appear
  // once.
  const { order, booked } = await openTicketing(client)
  expect([order.state, booked?.seats.length]).toEqual(['confirmed', 2])
})

test('a journey that waits for its ticket is told of where buses are looked for', async () => {
  // The queue is asked for signed-in users only, so a guest would see no waiting journey here.
  const client = await chosenSeats({ signedIn: agent })
  await payForSeats(client, WALLET, 'Manual')
  await openTicketing(client)
  const screen = new BusSearchCtrl(client.shell)
  // Not awaited: the list of waiting journeys is polled for below.
  void screen.start()
  await until(() => expect(screen.queue.ViewBookingHistory).toMatchObject([{ From_City: 'Chennai' }]))
})

test('once a result is left or somebody logs out, nothing private stays', async () => {
  const client = await chosenSeats()
  await payForSeats(client, CARD)
  const screen = await openTicketing(client)
  await screen.OpenTicket()
  expect(screen.tickets.booking!.tickets[0]!.reference).toMatch(/^TP/)
  screen.BookAnother()
  const { run } = client.shell.platform
  // A key counts as gone only when neither the shared store nor that of this tab holds it.
  const left = () =>
    ['BusObject', 'SeatDetails', 'TypedTravellers'].map((key) => client.local.read(key) ?? run.read(key))
  expect(left()).toEqual([null, null, null])
  // A second client stops in the middle of a booking, since logging out must clear seats that were
  // never paid for, too.
  const other = await chosenSeats({ signedIn: traveller })
  openSeatBooking(other)
  await LogoutCurrentUser(other.shell, false)
  expect(other.local.read('BusObject')).toBeNull()
})

test('seats are given up one by one, with the penalty known and the first passenger asked about', async () => {
  const client = await chosenSeats({ signedIn: traveller })
  const { dialogs } = client.shell
  const screen = new BusHistoryCtrl(client.shell)
  await screen.GetHistory('BOOKING_DATE_LIVE')
  const [booking] = screen.bookings.value!.filter(
    ({ Operator_Name }) => Operator_Name === 'Deccan Night Lines',
  )
  await screen.OpenTicket(booking!.Booking_RefNo)
  const { cancellation } = screen
  await cancellation.GetPenaltyCharges()
  const [first, second, third] = cancellation.ticket!.passengers
  // Penalties are kept by seat number; here the operator keeps a tenth of what the seat cost.
  expect(cancellation.penalties[third!.Seat_Number]).toBeCloseTo(third!.amount * 0.1)

  // Nothing is selected yet, so this asks the agency for nothing and only brings the message
  // checked below.
  await cancellation.ValidatePrimaryPax()
  // Selects all three, and the next call takes the second one out again. Two are selected, but
  // three seats would be given up, because the first passenger is among them.
  cancellation.SelectCancellationBus()
  cancellation.BusSelectCancel(second!)
  // The others' seats go with that of the first passenger.
  expect([cancellation.selected.length, cancellation.givenUp.length]).toEqual([2, 3])
  // Not awaited, because it waits for the answer to its question, which comes two lines on.
  void cancellation.ValidatePrimaryPax()
  expect([client.told(), dialogs.questions.length]).toEqual([['Please Select Any One Ticket.'], 1])
  dialogs.questions[0]!.answer(false)
  // Without the first passenger only the third is left, so no question holds up the next call.
  cancellation.BusSelectCancel(first!)
  await cancellation.ValidatePrimaryPax()
  const [request] = client.sent('BusHistory/Cancellation')
  // The declined attempt sent nothing: the first cancellation on record already names the third
  // seat alone.
  expect(request!.BusTicketstoCancel).toMatchObject([{ Seat_Number: third!.Seat_Number }])
  await screen.OpenTicket(booking!.Booking_RefNo)
  expect(cancellation.ticket!.passengers.map(({ Status }) => Status)).toEqual([
    'Success',
    'Success',
    'Cancelled',
  ])
  expect([cancellation.selected, cancellation.isAllSelected]).toEqual([[], false])
})

test('a penalty whose answer was lost is not one that the operator does not tell', async () => {
  // The first call takes the lost answer from the list; once it is empty, each further call is
  // refused. So the same question ends first as unanswered, which may be tried again, and then as
  // unknown.
  const answers = [noAnswer]
  const client = await chosenSeats({
    signedIn: traveller,
    actions: { 'BusHistory/CancellationCharge': () => (answers.pop() ?? (() => refused('Not known')))() },
  })
  const screen = new BusHistoryCtrl(client.shell)
  await screen.GetHistory('BOOKING_DATE_LIVE')
  await screen.OpenTicket(screen.bookings.value![0]!.Booking_RefNo)
  const { cancellation } = screen
  await cancellation.GetPenaltyCharges()
  expect(cancellation.state).toBe('unanswered')
  await cancellation.GetPenaltyCharges()
  expect(cancellation.state).toBe('unknown')
})

test('after a lost cancellation the ticket shows how it stands', async () => {
  const client = await chosenSeats({ signedIn: traveller })
  const screen = new BusHistoryCtrl(client.shell)
  await screen.GetHistory('BOOKING_DATE_LIVE')
  const booking = screen.bookings.value!.find(({ Operator_Name }) => Operator_Name === 'Kaveri Roadways')!
  await screen.OpenTicket(booking.Booking_RefNo)
  const { cancellation } = screen
  await cancellation.GetPenaltyCharges()
  // The second passenger is chosen since giving up the first would raise a question that nobody
  // answers here.
  cancellation.BusSelectCancel(cancellation.ticket!.passengers[1]!)
  await cancellation.ValidatePrimaryPax()
  // The cancellation went through although its answer was lost. The ticket is read anew without
  // being opened by hand, so the status is waited for.
  await until(() => expect(cancellation.ticket!.passengers[1]!.Status).toBe('Cancelled'))
  expect(client.told()).toEqual([
    'There is no answer yet. See how your booking stands before you cancel it again.',
  ])
})

test('a ticket that the wallet cannot pay for is not on its way', async () => {
  const client = await chosenSeats({ signedIn: agent })
  await payForSeats(client, WALLET)
  // The wallet starts to refuse after the confirmation address was reached but before that screen
  // opens, which is where the ticket is asked for.
  client.agency.world.pay = () => false
  expect((await openTicketing(client)).order.state).toBe('unpaid')
})

test('the agency is told what was paid at the gateway', async () => {
  const client = await chosenSeats()
  await payForSeats(client, CARD)
  // Read before the ticket is asked for, while the order is still open.
  const [order] = openOrders(client.shell)
  await openTicketing(client)
  const { TotalAmount: Payment_Amount, Gateway_Charges } = order!.base
  // Makes sure that the comparison below is not one of zero with zero. Amount and charges are sent
  // as separate values.
  expect(Gateway_Charges).toBeGreaterThan(0)
  expect(client.sent('BusConfirmation/Ticketing')[0]!.BookingRequest).toMatchObject({
    PaymentDetails: [{ Payment_Amount, Gateway_Charges }],
  })
})
