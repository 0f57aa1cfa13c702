/*
 * Plays proposals from the payment page through blocking, payment and the issue of the policy,
 * against a simulated server, bank and clock. Where a test needs an insurer that behaves oddly, it
 * passes another last name to propose or replaces an action. What counts is mainly how often a
 * request was sent: Blocking reserves the proposal, Booking asks for the policy, and neither may
 * be repeated without need. Calls that wait for a bank window or a dialog are started without
 * await, because the test itself has to end that wait.
 */
import { expect, test } from 'vitest'
import { openOrders } from '@/payment/find_orders'
import { formatAmount } from '@/shell/money'
import { noAnswer, success } from '../../standin/answers'
import { agent, traveller, until } from '../../standin/test_client'
import {
  BLOCKING,
  cancelCheckout,
  chooseMode,
  clock,
  endAtBank,
  openProposal,
  openResult,
  payAtBank,
  propose,
  restart,
} from './insurance_fixture'
import { INDIVIDUAL } from './insurance_types'
import type { InsuranceBookingctrl } from './proposal/InsuranceBookingctrl'

const BOOKING = 'InsuranceConfirmation/Booking'

test('a proposal without a reference is not told as a success', async () => {
  // The answer counts as a success but has no Booking_RefNo, so block treats it as a refusal and
  // says so.
  const client = await propose(INDIVIDUAL, 'Raman', { actions: { [BLOCKING]: () => success({}) } })
  await chooseMode(client)
  await client.screen.BookingConfirmation()
  expect(client.shell.dialogs.messages).toMatchObject([{ text: expect.stringMatching(/^We do not know/) }])
})

test('a payment that failed is made again, and the policy is issued once, however often it is looked at', async () => {
  const client = await propose(INDIVIDUAL)
  await chooseMode(client)
  await payAtBank(client, 'FAILED')
  const failed = await openResult(client)
  expect(failed.order.state).toBe('unpaid')
  // Not awaited: the new attempt opens a second bank window, which is ended two lines below.
  void failed.order.RetryPayment()
  await until(() => expect(client.phone.windows).toHaveLength(2))
  await endAtBank(client)
  const { policy } = await openResult(client)
  expect(policy).toMatchObject({ PlanName: 'Explorer Plus', TripName: 'ASIA' })
  expect(policy!.Policy_Number).toMatch(/^POL/)
  // Opening the result again must show the same policy without another Booking, which the count
  // below confirms.
  expect((await openResult(client)).policy).toEqual(policy)
  expect(client.sent(BOOKING)).toHaveLength(1)
  expect(client.sent(BOOKING)[0]).toMatchObject({ Payment_Mode: 'Payment_Gateway', Payment_Data: '' })
  // Neither passports nor illnesses stay behind.
  const kept = client.local.keys().map((key) => client.local.read(key))
  // The quote mark after Passport makes the pattern match it as the end of a quoted name, as in
  // stored JSON.
  expect(kept.join()).not.toMatch(/Cancer|Passport"|nameofNominee/)
})

test('whoever would rather pay in another way finds the proposal again, at its payment', async () => {
  const client = await propose(INDIVIDUAL)
  await chooseMode(client)
  await payAtBank(client, 'FAILED')
  await (await openResult(client)).order.chooseAgain()
  expect(client.address.opened.at(-1)).toBe('#InsuranceBooking')
  const reopened = restart(client)
  const screen = await openProposal(reopened)
  // The draft keeps its page as long as the Premium_Key is the same, so the proposal opens at step
  // 4 and not at the plan.
  expect(screen.current.step).toBe(4)
  await chooseMode({ screen })
  void screen.BookingConfirmation()
  // The window of the failed attempt is counted too, so the new one is the second.
  await until(() => expect(client.phone.windows).toHaveLength(2))
  await endAtBank(reopened)
  expect((await openResult(reopened)).order.state).toBe('confirmed')
  expect(openOrders(reopened.shell)).toEqual([])
})

test.each([
  ['Dropped', 'unanswered', 'confirmed', 1],
  ['Turned', 'unanswered', 'confirmed', 2],
  ['Manual', 'refused', 'refused', 1],
])('paid by %s: it is %s, and %s once asked for again', async (last, state, later, requests) => {
  const client = await propose(INDIVIDUAL, last)
  await chooseMode(client)
  await payAtBank(client)
  // The first look sends Booking once. For "Turned" that leaves the order unanswered, and a second
  // request brings the policy, hence 2; "Dropped" is confirmed with the first request alone.
  expect((await openResult(client)).order.state).toBe(state)
  // A guest logs in to look for the policy.
  client.signIn(traveller)
  const { order } = await openResult(client)
  await order.confirm()
  expect(order.state).toBe(later)
  // However the insurer decided, the draft with its personal details is gone.
  expect(client.local.read('InsuranceProposal')).toBeNull()
  expect(client.sent(BOOKING)).toHaveLength(requests)
})

test.each(['Mislaid', 'Refused', 'Unheard'])('a proposal of %s is sent again as it was', async (last) => {
  const client = await propose(INDIVIDUAL, last)
  await chooseMode(client)
  await client.screen.BookingConfirmation()
  const { messages } = client.shell.dialogs
  expect(messages).toHaveLength(1)
  // No reference came back, so nothing was remembered as blocked, and the next attempt sends
  // Blocking again.
  messages[0]!.close()
  await payAtBank(client)
  const [first, second] = client.sent(BLOCKING)
  // Only the proposal itself is compared, since that is what must not change between the attempts.
  expect(second.TempBookingRequest).toEqual(first.TempBookingRequest)
})

test('an agent pays from the wallet, under the name of the customer', async () => {
  const client = await propose(INDIVIDUAL, 'Raman', { signedIn: agent })
  client.screen.payment.choice.ChangePrepaid()
  // Read before paying, because only the difference shows that the wallet was charged.
  const before = client.agency.world.balance('AGIN00042')
  await client.screen.BookingConfirmation()
  expect(client.address.opened.at(-1)).toBe('#InsuranceConfirmation')
  expect((await openResult(client)).order.state).toBe('confirmed')
  expect(client.sent(BOOKING)[0]).toMatchObject({
    Payment_Mode: 'PrePaid_Money',
    Payment_Gateway: 'PrePaid_Money',
    Payment_Data: '',
  })
  expect(client.agency.world.balance('AGIN00042')).toBeLessThan(before)
  await openResult(client)
  expect(client.sent(BOOKING)).toHaveLength(1)
})

test('a proposal that the wallet has paid and the insurer looks at is not paid again unasked', async () => {
  const client = await propose(INDIVIDUAL, 'Manual', { signedIn: agent })
  client.screen.payment.choice.ChangePrepaid()
  await client.screen.BookingConfirmation()
  for (const step of ['RetryPayment', 'chooseAgain'] as const) {
    const { order } = await openResult(client)
    expect(order.state).toBe('unpaid')
    // Emptied so that the check below sees only what this step opens.
    client.address.opened.length = 0
    void order[step]()
    // The step waits for the answer, so it can't be awaited before the question has been answered.
    await until(() => expect(client.shell.dialogs.questions).toHaveLength(1))
    client.shell.dialogs.questions[0]!.answer(false)
    await until(() => expect(order.busy).toBe(false))
    expect(client.address.opened).toEqual([])
  }

  // The insurer has agreed since.
  const { order } = await openResult(client)
  // Gives the booking a policy number on the insurer's side, so that the retry finds a policy and
  // has nothing left to pay.
  client.agency.world.bookings.find(order.payment!.base.BookRefNo, 'insurance')!.booked.number = 'POL1'
  await order.RetryPayment()
  expect(order.state).toBe('confirmed')
  expect(client.sent(BOOKING)).toHaveLength(1)
})

test('a proposal that lay open until its trip had begun leads back to the dates in place of the payment', async () => {
  const client = await propose(INDIVIDUAL)
  await chooseMode(client)
  // Only the clock moves while the page stays open: isOver compares the start of the trip with
  // today each time payment is tried.
  client.shell.platform.now = () => new Date('2027-01-11T00:10:00')
  void client.screen.BookingConfirmation()
  // Nothing is awaited before the message, so it is there at once. The way back to the dates waits
  // until it is closed.
  const { messages } = client.shell.dialogs
  expect(messages).toMatchObject([{ text: 'The first day has passed. Please choose another one.' }])
  messages[0]!.close()
  await until(() => expect(client.address.opened.at(-1)).toBe('#InsurancePremium'))
  expect(client.sent(BLOCKING)).toEqual([])
})

test('a proposal that was corrected before the next attempt is blocked anew', async () => {
  const client = await propose(INDIVIDUAL)
  const { screen } = client
  for (const checkouts of [1, 2]) {
    await cancelCheckout(client, checkouts)
    // The first round blocks the old number, and the second blocks P2, because the changed request
    // no longer equals the remembered one. Setting P2 again after that changes nothing.
    screen.proposal!.entries.InsurerCreation.Passport = 'P2'
  }
  expect(client.sent(BLOCKING).at(-1)!.TempBookingRequest.InsuredDetail.passportNumber).toBe('P2')
})

test('a proposal that was not paid for in time is blocked anew, at a price that was shown', async () => {
  const client = await propose(INDIVIDUAL)
  const { shell, sent } = client
  // Takes the screen as an argument because it is tried both on the open one and on a reloaded
  // one.
  const tryTooLate = async (screen: InsuranceBookingctrl) => {
    await screen.BookingConfirmation()
    expect(shell.dialogs.messages).toMatchObject([{ text: expect.stringMatching('no longer held') }])
    shell.dialogs.messages[0]!.close()
  }
  await cancelCheckout(client, 1)
  clock.time += 10 * 60_000
  await cancelCheckout(client, 2)
  // Ten minutes later the reservation still holds, and the unchanged proposal is not sent again.
  expect(sent(BLOCKING)).toHaveLength(1)
  // A second attempt to pay it does not make it last longer.
  clock.time += 6 * 60_000
  // 16 minutes have passed since Blocking but only 6 since the second attempt, so the time must
  // run from Blocking.
  await tryTooLate(client.screen)
  // The late attempt only asks for the price again, the second such request; Blocking waits until
  // the customer pays at that price.
  expect([sent(BLOCKING).length, sent('InsurancePremium/PremiumDetails').length]).toEqual([1, 2])
  await cancelCheckout(client, 3)

  clock.time += 45 * 60_000
  // A new screen has no remembered blocking, so the time has to come from the stored order.
  const reloaded = await openProposal(client)
  reloaded.payment.choice.ChangePrepaid()
  await tryTooLate(reloaded)
  expect(sent(BLOCKING)).toHaveLength(2)
  await cancelCheckout(client, 4, reloaded)
  expect(sent(BLOCKING)).toHaveLength(3)
})

test('a proposal whose payment has no known end is not called unpaid, however late it is', async () => {
  const client = await propose(INDIVIDUAL)
  const { screen, phone, shell } = client
  await chooseMode(client)
  void screen.BookingConfirmation()
  await until(() => expect(phone.windows).toHaveLength(1))
  // Closed without a result, so nobody knows whether the money was taken.
  phone.windows[0]!.close()
  await until(() => expect(screen.payment.busy).toBe(false))
  clock.time += 45 * 60_000
  client.address.opened.length = 0
  // The unknown payment is looked at before the age of the reservation. In the other order the
  // customer would be told that it had lapsed, and might pay twice.
  await screen.BookingConfirmation()
  expect(client.address.opened).toEqual(['#InsuranceConfirmation'])
  expect([client.sent(BLOCKING).length, shell.dialogs.messages.length]).toEqual([1, 0])
})

test('a fee that was not known yet is asked about before anything is ordered', async () => {
  // Read at each request, so the fee can become available between choosing the mode and paying.
  let isReached = false
  const client = await propose(INDIVIDUAL, 'Raman', {
    actions: {
      'Trading/CalculateGatewayCharges': () => (isReached ? success({ GatewayCharges: 99 }) : noAnswer()),
    },
  })
  await chooseMode(client)
  isReached = true
  const { screen, shell } = client
  // The total without the fee, kept to show that exactly 99 is added.
  const shown = screen.payable
  const tried = screen.BookingConfirmation()
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  expect(screen.payable).toBeCloseTo(shown + 99)
  expect(shell.dialogs.questions[0]!.text).toContain(formatAmount(screen.payable))
  shell.dialogs.questions[0]!.answer(false)
  // Waits for the attempt to end, so that the check below can't pass merely by coming too early.
  await tried
  expect(client.sent(BLOCKING)).toEqual([])
})
