import { describe, expect, test } from 'vitest'
import type { Replacement } from '../../../../standin/agency'
import { noAnswer, refused } from '../../../../standin/answers'
import { agent, until } from '../../../../standin/test_client'
import { readFlightBooking } from '../../flight_booking'
import { chosenFlights, leg, openBooking, type ChoiceOptions } from '../booking_fixture'

/** The payment page with a chosen mode. */
async function choosePayment(
  to: string,
  { mode = 'UPI', ...options }: ChoiceOptions & { mode?: string } = {},
) {
  const client = await chosenFlights({ legs: [leg('DEL', to)] }, options)
  const screen = await openBooking(client)
  const { payment } = screen.booking
  await payment.ChangePGMode(payment.AvailablePGMode.find(({ PaymentType }) => PaymentType === mode)!)
  return { ...client, screen, payment, review: screen.review }
}

test('names go out as airlines write them, and nothing is asked for twice', async () => {
  const { screen, review, sent, address } = await choosePayment('BOM')
  screen.booking.travellers.PassengerDetail[0]!.passenger.First_Name = 'Anne-Marie2'
  // One price request comes from opening the booking and one from the two taps together: the
  // second tap finds the first still busy.
  await Promise.all([review.BookTicketconfirmation(), review.BookTicketconfirmation()])
  expect(sent('FlightBooking/RePrice')).toHaveLength(2)
  void review.BookTicket(1)
  void review.BookTicket(1)
  // Going back is tried while the booking is being made; no other page may open.
  screen.back()
  await until(() => expect(sent('Payment/Initiate')).toHaveLength(1))
  expect(address.opened).toEqual([])
  expect(sent('FlightBooking/Blocking')).toMatchObject([
    {
      Ticketing_Type: 0,
      BlockingRequest: {
        whatsappNumber: '9840011111',
        PAX_Details: [{ First_Name: 'AnneMarie', Pax_Id: 1 }],
      },
    },
  ])
})

describe('a price that changes while the traveller types', () => {
  test.each([
    [true, true, []],
    [false, false, [expect.stringContaining('#flights/')]],
  ])('accepted: %s', async (accepted, open, opened) => {
    const { screen, review, address, local } = await choosePayment('AMD', {
      airline: 'AI',
      mode: 'Credit Card',
    })
    const { services, amounts } = screen.booking
    const meal = services.choice.types.find(({ SSR_TypeName }) => SSR_TypeName === 'MEALS')!
    // This meal is no longer sold at the new price, so it is the one entry in dropped.
    const [offer] = services.choice.offersOf(meal.SSR_Type)
    services.choice.SSRChange(offer!, offer!.options[0]!)
    const stored = readFlightBooking(local, 'p1')!.Trips
    const reviewed = review.BookTicketconfirmation()
    await until(() => expect(screen.repricing.fareAlert.open).toBe(true))
    // The review opens only after isReady has given true, and that waits for the answer to the
    // alert.
    expect(review.open).toBe(false)
    const { was, now, dropped } = screen.repricing.fareAlert.about!
    expect(dropped).toHaveLength(1)
    expect([was, now]).toEqual([amounts.payable, screen.booking.amounts.payable])
    expect(screen.booking.payment.isPriced).toBe(true)
    // After a fresh start the question comes again.
    expect(readFlightBooking(local, 'p1')!.Trips).toEqual(stored)
    screen.repricing.fareAlert.close(accepted)
    await reviewed
    expect(review.open).toBe(open)
    expect(address.opened).toEqual(opened)
  })
})

test('a price that got no answer is asked for until one comes', async () => {
  // Counts down the price requests that get no answer. Those of the opening take it below zero, so
  // it is set to 1 only afterwards: the next request is lost, the one after it gets through.
  let lost = 0
  const { review, shell } = await choosePayment('BOM', {
    actions: { 'FlightBooking/RePrice': (call, usual) => (lost-- > 0 ? noAnswer() : usual(call)) },
  })
  lost = 1
  const reviewed = review.BookTicketconfirmation()
  await until(() => expect(shell.dialogs.questions).toMatchObject([{ ok: 'Search', cancel: 'Try again' }]))
  shell.dialogs.questions[0]!.answer(false)
  await reviewed
  expect(review.open).toBe(true)
})

test('without a known fee there is no review', async () => {
  let isReachable = true
  const charge: Replacement = (call, usual) => (isReachable ? usual(call) : noAnswer())
  const { review, payment, told } = await choosePayment('BOM', {
    actions: { 'Trading/CalculateGatewayCharges': charge },
  })
  isReachable = false
  await payment.ChangePGMode(payment.AvailablePGMode[0]!)
  await review.BookTicketconfirmation()
  expect(review.open).toBe(false)
  expect(told()).toEqual(['The fee for this payment mode could not be found. Please try again.'])
  isReachable = true
  // The mode is not chosen again: confirming asks for the missing fee by itself.
  await review.BookTicketconfirmation()
  expect(review.open).toBe(true)
})

test('notices are acknowledged before anything is booked', async () => {
  const { review, screen, sent } = await choosePayment('SXR')
  await review.BookTicketconfirmation()
  const { alerts } = screen.booking
  // The refusal has to come first: it ends BookTicket and frees the review for another tap,
  // whereas a yes lets the booking run on and keeps it busy.
  for (const accepted of [false, true]) {
    void review.BookTicket(1)
    await until(() => expect(alerts.open).toBe(true))
    expect(sent('FlightBooking/Blocking')).toEqual([])
    alerts.close(accepted)
    await until(() => expect(review.busy).toBe(accepted))
  }
  await until(() => expect(sent('FlightBooking/Blocking')).toHaveLength(1))
  expect(sent('FlightBooking/Blocking')[0]).toMatchObject({ BlockingRequest: { BookingAlertIds: 'N1' } })
})

describe('the offer to pay with another mode', () => {
  // When the offer is taken, the flights are blocked under a key ending in /upi and the total
  // falls by 150; when it is declined, a key without /upi and the full total go out.
  test.each([
    ['taken', true, /\/upi$/, 'UPI', 150],
    ['declined', false, /^((?!\/upi).)*$/, 'Credit Card', 0],
  ])('%s', async (_, taken, key, mode, saved) => {
    const { review, payment, screen, sent, agency, phone } = await choosePayment('BOM', {
      mode: 'Credit Card',
    })
    await review.BookTicketconfirmation()
    // ShowReviewPage doesn't wait for the discount, and BookTicket asks about another mode only if
    // an offer is there by then. Without this wait the booking could go on in the chosen mode
    // unasked.
    await until(() => expect(payment.offer).toMatchObject({ saving: 150 }))
    const { TotalAmount } = screen.booking.amounts
    void review.BookTicket(1)
    await until(() => expect(review.offer.open).toBe(true))
    review.offer.close(taken)
    await until(() => expect(phone.checkouts).toHaveLength(1))
    expect(sent('FlightBooking/Blocking')[0]!.BlockingRequest.BookingFlightDetails[0].Flight_Key).toMatch(key)
    expect(screen.booking.record).toMatchObject({
      PGDiscount: saved,
      PaymentDetails: { TotalAmount: TotalAmount - saved, PaymentGateway: { PaymentType: mode } },
    })
    expect(agency.world.bookings.ofOwner('flight', {})).toMatchObject([{ amount: TotalAmount - saved }])
  })

  // The last number says how many calls in a row fail: the fee is lost twice, a block once.
  test.each<[string, string, Replacement, number]>([
    ['the fee gets no answer', 'Trading/CalculateGatewayCharges', () => noAnswer(), 2],
    ['the flights are refused', 'FlightBooking/Blocking', () => refused('', '3', 'The airline is busy'), 1],
    ['the supplier fails', 'FlightBooking/Blocking', () => refused('', '0', { Error_Desc: 'Closed' }), 1],
  ])('is kept to by whoever has taken it, also when %s at first', async (_, action, failure, times) => {
    let failures = 0
    const { review, payment, screen, shell, agency, phone } = await choosePayment('BOM', {
      mode: 'Credit Card',
      actions: { [action]: (call, usual) => (failures-- > 0 ? failure(call, usual) : usual(call)) },
    })
    await review.BookTicketconfirmation()
    await until(() => expect(payment.offer).not.toBeNull())
    const { TotalAmount } = screen.booking.amounts
    failures = times
    const booked = review.BookTicket(1)
    await until(() => expect(review.offer.open).toBe(true))
    review.offer.close(true)
    await booked
    // The review is still open if BookTicket stopped before blocking or got 'again'; any other
    // result of blocking has closed it, and it must be confirmed anew.
    if (!review.open) await review.BookTicketconfirmation()
    void review.BookTicket(1)
    await until(() => {
      // The discount may come after the tap.
      shell.dialogs.questions[0]?.answer(true)
      expect(phone.checkouts).toHaveLength(1)
    })
    // Exactly one booking may exist, for 150 less: the failed attempt leaves neither a second one
    // nor the old price.
    expect(agency.world.bookings.ofOwner('flight', {})).toMatchObject([{ amount: TotalAmount - 150 }])
  })
})

test('an agent holds flights where all airlines allow it, and can book them after a refusal', async () => {
  // Refuses the first block only. The hold goes out as Ticketing_Type 1 and is refused, after
  // which booking sends 0 and reaches the payment.
  let isBusy = true
  const { review, sent } = await choosePayment('BLR', {
    signedIn: agent,
    airline: 'AI',
    actions: {
      'FlightBooking/Blocking': (call, usual) => {
        if (!isBusy) return usual(call)
        isBusy = false
        return refused('', '3', 'Busy')
      },
    },
  })
  await review.BookTicketconfirmation()
  expect(review).toMatchObject({ canHold: true, canBook: true })
  await review.BookTicket(2)
  void review.BookTicket(1)
  await until(() => expect(sent('Payment/Initiate')).toHaveLength(1))
  expect(sent('FlightBooking/Blocking').map(({ Ticketing_Type }) => Ticketing_Type)).toEqual([1, 0])
})
