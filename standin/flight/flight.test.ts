import { expect, test } from 'vitest'
import { StatementController } from '@/backoffice/statement/StatementController'
import { chosenFlights, leg, openBooking, payByCard, type Client } from '@/flight/booking/booking_fixture'
import { FlightConfirmationCtrl } from '@/flight/confirmation/FlightConfirmationCtrl'
import { historyRequest, readHistory } from '@/flight/history/history_list'
import { TravelController } from '@/flight/history/TravelController'
import type { SearchCriteria } from '@/flight/search_form/search_criteria'
import { agent, traveller, until } from '../test_client'

/** A couple flies with a meal, a seat, an insurance and a promo code. Gives what they pay, and the gateway's charge in it. */
async function bookCouple(client: Client, mode: 'card' | 'wallet', option: 1 | 2 = 1) {
  const { booking, review } = await openBooking(client)
  const { services, insurance, deals, payment } = booking
  const { choice, seatMap } = services
  // The offers arrive after the booking has opened, and without this wait there might be no meal
  // to choose.
  await until(() => expect(choice.offersOf(0)).not.toEqual([]))
  const [meal] = choice.offersOf(0)
  choice.SSRChange(meal!, meal!.options.at(-1)!)
  await seatMap.SeatMap()
  choice.seats.Selected_Passenger = 2
  choice.seats.SelectSeat(choice.seats.cabins[0]!.Seat_Row.flat().find((seat) => seat.SSR_Status === 1)!)
  for (const code of ['PLAN1', 'PLAN3'])
    insurance.SelectedInsurance(insurance.InsurancePlan.find(({ CategoryCode }) => CategoryCode === code)!)
  deals.Promoinput = 'GULF10'
  await deals.ApplyDeal()
  if (mode === 'wallet') payment.ChangePrepaid()
  else
    await payment.ChangePGMode(
      payment.AvailablePGMode.find(({ PaymentType }) => PaymentType === 'Credit Card')!,
    )
  await review.BookTicketconfirmation()
  // Not awaited, because with a card the offer and the payment below must be dealt with while the
  // booking is still going on.
  void review.BookTicket(option)
  if (mode === 'card') {
    // Another mode would cost less.
    await until(() => expect(review.offer.open).toBe(true))
    // Declines the cheaper mode, so the card and its gateway charge stay, which the check after
    // the payment relies on.
    review.offer.close(false)
    await payByCard(client)
    expect(payment.Gateway_Charges).toBeGreaterThan(0)
  }
  await until(() => expect(client.address.opened).toEqual(['#FlightConfirmation/refno=p1']))
  const { extras, amounts } = booking
  // The smallest of the three being above zero proves that add-ons, insurance and promo code all
  // took part; otherwise the comparisons of totals would prove less.
  expect(Math.min(extras.AddOn_Fees, extras.ActualInsurancePremium, deals.applied!.value)).toBeGreaterThan(0)
  return { payable: amounts.payable, charge: payment.Gateway_Charges }
}

/** The tickets have been asked for, and the list of bookings is open. */
async function openList({ shell }: Client) {
  // The confirmation has to start first, since the reference used to find the entry is read from
  // its booking.
  const confirmation = new FlightConfirmationCtrl(shell)
  await confirmation.start()
  const list = new TravelController(shell)
  await list.start()
  await list.GetHistory()
  const { Booking_RefNo } = confirmation.ticketing.booking!.BookingDetails
  return {
    confirmation,
    list,
    entry: list.TicketHistory.value!.find(({ Refno }) => Refno === Booking_RefNo)!,
  }
}

const flight: Partial<SearchCriteria> = { adults: 2, legs: [leg('DEL', 'BOM')] }

test.each([
  ['card', traveller],
  ['wallet', agent],
] as const)(
  'what was paid by %s stands everywhere, and comes back but for the fees',
  async (mode, signedIn) => {
    const client = await chosenFlights(flight, { signedIn, airline: '6E' })
    const { shell, agency } = client
    const { payable, charge } = await bookCouple(client, mode)
    const { confirmation, list, entry } = await openList(client)
    await confirmation.OpenTicket()
    const [ticket] = confirmation.tickets.booking!.tickets
    expect([confirmation.TotalTicketCost, ticket!.amount, entry.amount]).toEqual([payable, payable, payable])

    const asked = historyRequest(list.search, signedIn.user.CustomerMobile, shell.platform.now())
    const insured = await shell.server.post('FlightHistory/InsuranceHistory', asked, { bearer: true })
    // One-way premiums for two travellers: 49 * 2 = 98 for PLAN1 and 99 * 2 = 198 for PLAN3.
    expect(readHistory(insured.data)[0]!.Policy_PlanHistoryDetails).toMatchObject([
      { PlanName: 'Flight Delays', PLPremiumAmount: 98 },
      { PlanName: 'Trip Cancellation', PLPremiumAmount: 198 },
    ])

    // Adds up what is not paid back: the gateway charge from the start, then the fees of each
    // cancellation.
    let kept = charge
    for (const place of [0, 1]) {
      // Opened again in each round, so that the second cancellation starts from the booking as the
      // first one left it.
      await list.OpenTicket(entry.Refno)
      const { cancellation } = list
      cancellation.openFor(list.TicketData!, list.selected!)
      const { passengers, totalFare } = cancellation
      expect(totalFare).toBe(payable)
      // The gateway charge belongs to no passenger, so the shares reach the payable sum only with
      // it added.
      expect(passengers.reduce((sum, { Amount }) => sum + Amount, charge)).toBeCloseTo(payable)
      passengers[place]!.Selected = true
      cancellation.chooseMode()
      // The last one leaves nobody behind, and is not asked.
      await cancellation.SubmitCancellation(!place)
      kept += cancellation.fees.total
      await cancellation.ConfirmCancellation()
    }
    const { payments, booked } = agency.world.bookings.find(entry.Refno, 'flight')!
    expect(booked.refunds!.reduce((sum, refund) => sum + Number(refund.TotalTicketCost), 0)).toBeCloseTo(
      payable,
    )
    // Summed over all payments of the booking. It can only come down to what was kept if the
    // refunds stand among them as negative amounts.
    const left = payments.reduce((sum, payment) => sum + payment.amount + payment.charge, 0)
    expect(left).toBeCloseTo(kept)
    expect(booked.refunds!.reduce((sum, { TotalRefund }) => sum + Number(TotalRefund), kept)).toBeCloseTo(
      payable,
    )

    if (mode === 'card') return
    const statement = new StatementController(shell, {})
    await statement.start()
    // The statement lists the newest first: the two refunds in reverse order, then the debit for
    // the booking.
    const [second, first, debit] = statement.found
    expect([debit!.Type, debit!.Amount]).toEqual(['DR', payable])
    expect(debit!.Amount! - first!.Amount! - second!.Amount!).toBeCloseTo(kept)
    expect(second!.RemainingAmount).toBe(statement.AccountBalance.value!.EffectiveBalance)
  },
)

// Follows the wallet balance through a held booking: unchanged while the entry has status 7, and
// lower by the payable sum once it is ticketed. The cabin is checked on the way.
test('held flights are paid from the wallet once they are ticketed, in their own class', async () => {
  const client = await chosenFlights({ ...flight, cabin: 'BUSINESS' }, { signedIn: agent, airline: 'AI' })
  const balance = () => client.agency.world.balance(agent.user.RetailerId!)
  const before = balance()
  const { payable } = await bookCouple(client, 'wallet', 2)
  const { list, entry } = await openList(client)
  expect([entry.TicketHistoryTrips[0]!.Status, entry.amount, balance()]).toEqual([7, payable, before])
  const ticketed = list.openEntry(entry)
  // The call above is not awaited until this question is answered, because ticketing waits for the
  // answer.
  client.shell.dialogs.questions[0]!.answer(true)
  await ticketed
  const { Ticket_Status_Id, Flights } = list.selected!
  expect([Ticket_Status_Id, Flights[0]!.Fares[0]!.Filler]).toEqual(['4', 'Business'])
  // The ticket is sent to the customer, not to the agent.
  expect(list.tickets.booking!.contact.MobileNumber).toBe('9840011111')
  expect(balance()).toBeCloseTo(before - payable)
})
