/*
 * Plays the purchase of extra services for a ticket from the list of bookings to the agency's
 * answer, through the same controllers that the screens use. `openClient` keeps one shell for a
 * whole test, while its `open` builds a new `TravelController` on it; what survives a restart must
 * therefore come from the shell's noted orders. A gateway purchase runs in the order `pay`,
 * `back`: the first stops at the payment window, the second ends that payment and opens the list
 * again, which sets off the confirmation. Wallet purchases skip the window and call
 * `ChangePrepaid` and `MakePayment` directly. Most checks count the `FlightHistory/AddPostSSR`
 * requests, since a second one could charge or order the same services again.
 */
import { expect, test, vi } from 'vitest'
import { ordersOf } from '@/payment/find_orders'
import type { Order } from '@/payment/orders'
import type { AgencyOptions } from '../../../../standin/agency'
import { noAnswer } from '../../../../standin/answers'
import type { BookedFlight } from '../../../../standin/flight/booked_flight'
import { everythingOf, markParts } from '../../../../standin/flight/part_states'
import { endPayment, payElsewhere } from '../../../../standin/payment/payment_fixture'
import { agent, testClient, traveller, until } from '../../../../standin/test_client'
import { TravelController } from '../../history/TravelController'
import { VACANT } from '../../services/seat_map'

/** The list of bookings, restarted at every address, with a round trip for three whose directions share a PNR. */
function openClient(signedIn = traveller, actions?: AgencyOptions['actions']) {
  // All helpers below close over this one client, so orders noted by one screen are found by the
  // next.
  const client = testClient({ signedIn, actions })
  const { shell, address, phone, agency } = client
  const open = async () => {
    address.open('#History')
    // A new controller on the old shell stands for a reload: the fields of the previous screen are
    // gone, the noted orders are not.
    const screen = new TravelController(shell)
    await screen.start()
    return screen
  }
  // `part` is the direction's place among the booking's tickets, 0 for the way out and 1 for the
  // way back. An agent and a traveller have different bookings, hence the two default references.
  const openServices = async (part = 0, reference = signedIn === agent ? 'DEMO26' : 'DEMO16') => {
    const screen = await open()
    await screen.OpenTicket(reference)
    // The direction is picked before the offer is asked for, because the next line hands over
    // whichever PNR is selected at that moment.
    screen.tickets.SelectedIndex = part
    await screen.services.GetPostSSR(screen.TicketData!, screen.selected!)
    return { screen, services: screen.services, choice: screen.services.choice }
  }
  /** A meal for one traveller, by its place on the menu, up to the payment server's window. */
  const pay = async (meal: number) => {
    const { services, choice } = await openServices()
    const offer = choice.offersOf(choice.types[0]!.SSR_Type)[0]!
    choice.SSRChange(offer, offer.options[meal]!)
    services.AddPostSSR()
    // `AddPostSSR` starts loading the payment modes without waiting for them, so the list has to
    // fill before one can be looked up in it.
    await until(() => expect(services.payment.AvailablePGMode).not.toEqual([]))
    await services.payment.ChangePGMode(
      services.payment.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === 'NB')!,
    )
    // Not awaited: the helper has to go on as soon as the window is open, while the traveller is
    // still at the gateway.
    void services.MakePayment()
    await until(() => expect(phone.windows).toHaveLength(1))
    return ordersOf(shell)[0]!.base
  }
  // Ends the payment and opens the list again. Status 1 is a paid result, another number a failed
  // one, and no Status means that the window ended without a result.
  const back = async (base: Awaited<ReturnType<typeof pay>>, Status?: number) => {
    const payment = { id: 'order_1', amount: Number(base.TotalAmount), charge: 0, mode: 'HARBOUR' }
    // The agency gets the money before the window ends; the confirmation that follows would
    // otherwise be refused for lack of payment.
    if (Status === 1) agency.world.pay(base.BookRefNo, payment)
    const StatusDesc = Status === 1 ? '' : 'FAILED'
    await endPayment(client, Status ? { Status, StatusDesc, PayUResponse: { bank: 'ok' } } : undefined)
    const screen = await open()
    // This waits just until no confirmation is running, and a state of null passes too. Tests that
    // need a particular state wait for it themselves.
    await until(() => expect(screen.services.confirmation.order.state).not.toBe('confirming'))
    return screen.services.confirmation.order
  }
  return { ...client, open, openServices, pay, back }
}

test('a ticket is offered what is for its own flights, for whoever travels', async () => {
  const { openServices } = openClient()
  const [out, back] = [await openServices(0), await openServices(1)]
  // `way` is a text of places joined by " - ", so "A - B" for the way out has to appear as "B - A"
  // for the way back.
  const [first, second] = [out, back].map(({ choice }) => choice.offersOf(1).map(({ way }) => way))
  expect(first).toHaveLength(3)
  expect(second![0]).toBe(first![0]!.split(' - ').reverse().join(' - '))
  // Both directions share a PNR, so an offer that is not narrowed to the selected flights would
  // show the keys of the way out here as well.
  expect(back.choice.SSRDetails.map(({ SSR_Key }) => SSR_Key)).not.toContain(
    out.choice.SSRDetails[0]!.SSR_Key,
  )
})

test('an agent pays from the wallet; the ticket then has the services and keeps its seats', async () => {
  const { openServices, sent, told, agency } = openClient(agent)
  const { screen, services, choice } = await openServices()
  // Read before anything is ordered, so that the difference at the end is exactly what this
  // purchase took.
  const before = agency.world.balance(agent.user.RetailerId!)
  choice.SSRChange(choice.offersOf(0)[0]!, choice.offersOf(0)[0]!.options[0]!)
  const free = choice.seats.cabins[0]!.Seat_Row.flat().filter(({ SSR_Status }) => SSR_Status === VACANT)
  // After a seat is chosen the turn passes to the next passenger, so three seats in a row go to
  // passengers 1, 2 and 3.
  for (const seat of free.slice(0, 3)) choice.seats.SelectSeat(seat)
  const due = choice.AddOn_Fees
  services.AddPostSSR()
  // Without a payment mode this call tells its message and returns before anything is sent, which
  // is why just one request is expected after the second call.
  await services.MakePayment()
  expect(told()).toEqual(['Payment Mode Selection Required'])
  services.payment.ChangePrepaid()
  await services.MakePayment()
  // `toMatchObject` also compares the length of arrays: one request, with one other service and
  // three seats. The checksum is what the agency returned when the purchase was noted, and a
  // wallet payment has to pass it on.
  expect(sent('FlightHistory/AddPostSSR')).toMatchObject([
    {
      AddPostSSRRequest: {
        BookingSSRDetails: [
          { Pax_Id: 1, SeatIden: 'OTHER' },
          { Pax_Id: 1, SeatIden: 'SEAT' },
          { Pax_Id: 2, SeatIden: 'SEAT' },
          { Pax_Id: 3, SeatIden: 'SEAT' },
        ],
      },
      Payment_Mode: 'PrePaid_Money',
      Amount: due,
      CheckSum: expect.stringContaining('track'),
    },
  ])
  await until(() => expect(told()).toContain('Your SSR added successfully !'))
  // Balances are fractions in floating point, so they are compared closely and not for equality.
  expect(agency.world.balance(agent.user.RetailerId!)).toBeCloseTo(before - due)
  // The seats are on the ticket now: the next flight still lacks some.
  await services.GetPostSSR(screen.TicketData!, screen.selected!)
  const { seats } = services.choice
  expect(seats.SeatmapActivetab).toBe(1)
  // Back on the first flight, `free[3]` is a seat that nobody bought, as the purchase took places
  // 0 to 2. It is refused because the passenger already holds a seat there, not because the seat
  // is taken.
  seats.selectFlightMap(0)
  seats.SelectSeat(free[3]!)
  expect(seats.SelectedSeats).toEqual([])
  expect(told()).toContain('Seat already selected for this passenger')
})

test('the same meal is bought for the way out and for the way back', async () => {
  const { openServices, sent, shell } = openClient(agent)
  // Each round adds one request, so one is expected after the way out and two after the way back.
  for (const way of [0, 1]) {
    const { services, choice } = await openServices(way)
    choice.SSRChange(choice.offersOf(0)[0]!, choice.offersOf(0)[0]!.options[0]!)
    services.AddPostSSR()
    services.payment.ChangePrepaid()
    void services.MakePayment()
    await until(() => expect(sent('FlightHistory/AddPostSSR')).toHaveLength(way + 1))
  }
  // Booking, traveller and meal are alike in both rounds; the departures in the purchase text tell
  // them apart, so nobody is asked whether a repeat is meant.
  expect(shell.dialogs.questions).toEqual([])
})

// The columns are what happens to the ticket between choosing and paying, a function that makes it
// happen, and how many `AddPostSSR` requests may follow.
test.each<[string, (booked: BookedFlight) => void, number]>([
  ['stands as it did', () => {}, 1],
  [
    'was cancelled',
    (booked) => {
      // Cancels the parts of the way back alone; the way out stays valid, so the check must look
      // at the selected direction and not at the booking as a whole.
      const way = everythingOf(booked).filter(({ FlightId }) => FlightId === '2')
      markParts(booked, way, 'Cancelled')
    },
    0,
  ],
  ['has got a seat', ({ services }) => (services[1] = [{ Pax_Id: 1, SSR_Key: 'Flight~00~12A' }]), 0],
])('services for the way back, whose ticket %s meanwhile', async (_, change, asked) => {
  const { openServices, sent, told, shell, agency } = openClient(agent)
  const { screen, services, choice } = await openServices(1)
  choice.SSRChange(choice.offersOf(0)[0]!, choice.offersOf(0)[0]!.options[0]!)
  services.AddPostSSR()
  services.payment.ChangePrepaid()
  // The change comes after the services were chosen and before `MakePayment`, so the check made
  // just before paying is the one that has to notice it.
  change(agency.world.bookings.find('DEMO26', 'flight')!.booked)
  const paid = services.MakePayment()
  await until(() => expect(told().join()).toMatch(asked ? /added successfully/ : /has changed/))
  // Closed before `paid` is awaited, since a purchase that waits for its message to be read would
  // otherwise never end.
  shell.dialogs.messages[0]!.close()
  await paid
  expect(sent('FlightHistory/AddPostSSR')).toHaveLength(asked)
  // The ticket of that way is shown as it stands now.
  expect([services.step, screen.tickets.SelectedIndex]).toEqual([null, 1])
})

test('services that are paid at the second try are on the ticket', async () => {
  const { shell, pay, back, openServices, phone } = openClient()
  // No Status is given: the agency is asked about the payment, has no money for it, and the order
  // comes back unpaid and open to a retry.
  const order = await back(await pay(0))
  void order.RetryPayment()
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  shell.dialogs.questions[0]!.answer(true)
  await until(() => expect(phone.windows).toHaveLength(2))
  shell.dialogs.messages[0]!.close()
  // The second window is reported as paid under the order that the retry noted, so its `base` is
  // read anew from the noted orders.
  expect((await back(ordersOf(shell)[0]!.base, 1)).state).toBe('confirmed')
  const { screen } = await openServices()
  // One meal for the first of three travellers: the failed first try must not leave a second one
  // on the ticket.
  expect(screen.selected!.PAXTicketDetails.map(({ SSRDetails }) => SSRDetails.length)).toEqual([1, 0, 0])
})

test('services are not paid at the second try for a ticket that was cancelled meanwhile', async () => {
  const { shell, pay, back, phone, agency } = openClient()
  const order = await back(await pay(0), 2)
  const { booked } = agency.world.bookings.find('DEMO16', 'flight')!
  // Cancelled after the first payment failed and before the retry, so the retry's own check has to
  // find it; the one made before the first payment passed.
  markParts(booked, everythingOf(booked), 'Tocancel')
  const retried = order.RetryPayment()
  // Until a message exists, `messages[0]` is undefined and `close` throws, so `until` tries again;
  // the first call that succeeds closes it.
  await until(() => shell.dialogs.messages[0]!.close())
  await retried
  // The one window is that of the first try. The state is null because showing the changed ticket
  // closes the order.
  expect([order.state, phone.windows.length]).toEqual([null, 1])
})

test('services are not paid at the second try before those of another tab are confirmed', async () => {
  const { shell, pay, back, open, phone } = openClient()
  const order = await back(await pay(0), 2)
  // Notes an order of another tab in the shared storage, between the failed payment and its retry.
  payElsewhere(shell)
  await order.RetryPayment()
  expect(phone.windows).toHaveLength(1)
  // Opening the list takes up the other tab's order first, recognised by its purchase text.
  expect((await open()).services.confirmation.order.payment!.purchase).toBe('elsewhere')
})

// The second column overrides fields of the order that the other tab has noted; the third is how
// many `AddPostSSR` requests the payment without a result may cause.
test.each<[string, Partial<Order>, number]>([
  ['has paid', {}, 0],
  ['may have paid', { outcome: undefined, seen: true, asked: 1 }, 0],
  ['began days ago', { outcome: undefined, seen: true, asked: 1, lapsesAt: 0 }, 1],
  ['has left to its bank', { outcome: { kind: 'pending', text: '' } }, 1],
])('a payment without a result beside what another tab %s', async (_, elsewhere, asked) => {
  const { shell, pay, back, sent, agency } = openClient()
  const base = await pay(0)
  payElsewhere(shell, elsewhere)
  // The agency holds money for the same booking under the other tab's id. A request for the
  // payment without a result could be answered on the strength of that money, so it has to be held
  // back while the other order may still be waiting for it.
  agency.world.pay(base.BookRefNo, { id: 'elsewhere', amount: 5000, charge: 0, mode: 'HARBOUR' })
  await back(base)
  expect(sent('FlightHistory/AddPostSSR')).toHaveLength(asked)
})

test.each([
  [0, 'confirmed'],
  [1, 'refused'],
])('whoever closes the sheet too early hears all the same that meal %d is %s', async (meal, state) => {
  // Replaced by the promise's `resolve` on the next line; calling it later lets the agency answer.
  let answer = () => {}
  const answered = new Promise<void>((resolve) => (answer = resolve))
  // The request is handled only after `answer()` is called, which keeps the order at "confirming"
  // for as long as the test needs.
  const client = openClient(traveller, {
    'FlightHistory/AddPostSSR': (call, usual) => answered.then(() => usual(call)),
  })
  const { shell, pay, open, agency } = client
  const base = await pay(meal)
  const payment = { id: 'order_1', amount: Number(base.TotalAmount), charge: 0, mode: 'HARBOUR' }
  agency.world.pay(base.BookRefNo, payment)
  await endPayment(client, { Status: 1, StatusDesc: '', PayUResponse: { bank: 'ok' } })
  const { services } = await open()
  const { order } = services.confirmation
  // Closing must happen while the request is under way; any earlier, there would be no
  // confirmation to interrupt.
  await until(() => expect(order.state).toBe('confirming'))
  services.close()
  answer()
  await until(() => expect(order.state).toBe(state))
  // The answer has to reach the noted order as well as the screen, since a later restart reads
  // just what is noted.
  expect(ordersOf(shell)[0]!.answer).toMatchObject({ state })
})

test('services from the wallet are ordered while those of another ticket are still being added', async () => {
  // The promise never settles, so the first purchase stays in the middle of being added for the
  // whole test.
  const client = openClient(agent, { 'FlightHistory/AddPostSSR': () => new Promise(() => {}) })
  const { pay, openServices, sent } = client
  await pay(0)
  await endPayment(client, { Status: 1, StatusDesc: '', PayUResponse: { bank: 'ok' } })
  // Another booking number: purchases are kept apart by booking, so this one need not wait for the
  // one that hangs.
  const { services, choice } = await openServices(0, 'DEMO24')
  const offer = choice.offersOf(0)[0]!
  choice.SSRChange(offer, offer.options[0]!)
  services.AddPostSSR()
  services.payment.ChangePrepaid()
  void services.MakePayment()
  // The request that hangs and the one from the wallet make two.
  await until(() => expect(sent('FlightHistory/AddPostSSR')).toHaveLength(2))
})

test('one tab at a time buys services for a ticket, whichever they are', async () => {
  const { shell, pay, phone, told } = openClient()
  const held: string[] = []
  // Runs the action and remembers the name it was guarded by, which shows what a tab holds while
  // it pays.
  shell.platform.alone = (name, action) => (held.push(name), action())
  await pay(0)
  // Now the names from before count as held by another tab, and an action under one of them gets
  // its `otherwise` branch.
  shell.platform.alone = async (name, action, otherwise) => (held.includes(name) ? otherwise() : action())
  // A different meal for the same ticket still meets the held name, so the guard depends on the
  // ticket and not on the services. `pay` returns all the same, because the window of the first
  // purchase is still counted.
  await pay(2)
  await until(() => expect(told()).toEqual([expect.stringMatching(/paid in another window/)]))
  expect(phone.windows).toHaveLength(1)
})

test('nothing is sold for the direction of a special round trip that was cancelled', async () => {
  const { openServices, agency } = openClient()
  const ways = async () => {
    const { choice } = await openServices(0, 'DEMO14')
    return [choice.offersOf(0).length, choice.seats.cabins.length]
  }
  const [offers, cabins] = await ways()
  const { booked } = agency.world.bookings.find('DEMO14', 'flight')!
  // The place of the first return segment equals the number of outward segments, as both
  // directions are in one flight here.
  const back = booked.flights[0]!.Segments.findIndex(({ Return_Flight }) => Return_Flight)
  markParts(
    booked,
    everythingOf(booked).filter(({ SegmentId }) => SegmentId < back),
    'Tocancel',
  )
  // Offers and cabins both drop by one for each outward segment: if the return began at segment 2,
  // two of each would be gone.
  expect(await ways()).toEqual([offers! - back, cabins! - back])
})

test("a seat stays with the passenger for whom it was chosen, whoever's turn it is", async () => {
  const { openServices, told } = openClient()
  const { seats } = (await openServices()).choice
  const seat = seats.cabins[0]!.Seat_Row.flat().find(({ SSR_Status }) => SSR_Status === VACANT)!
  seats.SelectSeat(seat)
  expect(seats.Selected_Passenger).toBe(2)
  // The same seat again, now on passenger 2's turn: it must neither move to passenger 2 nor be
  // taken from passenger 1.
  seats.SelectSeat(seat)
  expect(seats.SelectedSeats).toMatchObject([{ PassengerID: 1, SeatNumber: seat.SSR_TypeName }])
  expect([seats.Selected_Passenger, ...told()]).toEqual([
    2,
    'This seat has been chosen for another passenger.',
  ])
})

test('services are paid in the currency of their ticket, whatever country is selected', async () => {
  const { shell, pay } = openClient()
  // Country and currency of the site are set apart from those of the ticket, so a value taken from
  // the wrong one would show.
  Object.assign(shell.root, { SelectedCountry: 'SG', CountryCurrency: 'SGD' })
  expect(await pay(0)).toMatchObject({ CurrencyCode: 'INR', CountryCode: 'IN' })
})

// The last two columns are the state after the return and the number of requests. A payment
// without a result is asked about once and ends unpaid, whereas one that failed outright is not
// asked about.
test.each<[what: string, meal: number, Status: number | undefined, state: string | null, asked: number]>([
  ['a paid purchase', 0, 1, 'confirmed', 1],
  ['a purchase that is refused after all', 1, 1, 'refused', 1],
  ['a payment that failed', 0, 2, 'unpaid', 0],
  ['a payment without a result', 0, undefined, 'unpaid', 1],
])('%s', async (_, meal, Status, state, asked) => {
  const { pay, back, open, sent } = openClient()
  const order = await back(await pay(meal), Status)
  await until(() => expect([order.state, sent('FlightHistory/AddPostSSR').length]).toEqual([state, asked]))
  // However often the list is opened, nothing is sent or told again.
  const { confirmation } = (await open()).services
  // Null means that the new screen has nothing to tell; the count is that of the first return.
  expect([confirmation.order.state, sent('FlightHistory/AddPostSSR').length]).toEqual([null, asked])
})

test('a lost confirmation is found again, asked for only by a tap, and never paid twice', async () => {
  const { pay, back, open, openServices, sent, address } = openClient()
  // The answer for this meal gets lost after the agency has carried the order out, so the order
  // stays "unanswered" although the ticket has the meal.
  const order = await back(await pay(3), 1)
  await until(() => expect(order.state).toBe('unanswered'))
  const screen = await open()
  const { services } = screen
  await until(() => expect(services.confirmation.order.state).toBe('unanswered'))
  // Closing hides the order without settling it, so the next load of the list brings it up again.
  services.close()
  await screen.GetHistory()
  await until(() => expect(services.confirmation.order.state).toBe('unanswered'))
  expect(sent('FlightHistory/AddPostSSR')).toHaveLength(1)
  const other = await openServices()
  other.services.AddPostSSR()
  other.services.payment.ChangePrepaid()
  // Emptied so that the check below sees just where `MakePayment` leads.
  address.opened.length = 0
  await other.services.MakePayment()
  // They are shown instead.
  expect(address.opened).toEqual(['#History'])
  // The ticket has them already.
  await services.confirmation.order.confirm()
  expect(services.confirmation.order.state).toBe('confirmed')
  // The tap looked at the ticket, found the services there and confirmed the order without a
  // second request.
  expect(sent('FlightHistory/AddPostSSR')).toHaveLength(1)
})

test('a ticket that is opened by its address comes before what is told of its services', async () => {
  const { shell, pay, back, address } = openClient()
  await back(await pay(3), 1)
  address.open('#History?ticket=DEMO16')
  const screen = new TravelController(shell)
  // Not awaited, so the check below runs as soon as the order has a state and not after everything
  // has loaded.
  void screen.start()
  await until(() => expect(screen.services.confirmation.order.state).not.toBeNull())
  expect(screen.tickets.open).toBe(true)
})

test.each([
  ['was heard', 1, true],
  ['never arrived', 2, false],
])('an order from the wallet that %s is found after a restart, and paid once', async (_, times, isHeard) => {
  let isLost = true
  const { open, openServices, sent, agency } = openClient(agent, {
    'FlightHistory/AddPostSSR': async (call, usual) => {
      // `isHeard` decides whether the agency carries out the first request; the answer is lost
      // either way while `isLost` holds. Once it is false, requests are handled as usual.
      const answer = isHeard || !isLost ? await usual(call) : noAnswer()
      return isLost ? noAnswer() : answer
    },
  })
  const balance = () => agency.world.balance(agent.user.RetailerId!)
  const before = balance()
  const order = async () => {
    const { services, choice } = await openServices()
    choice.SSRChange(choice.offersOf(0)[0]!, choice.offersOf(0)[0]!.options[0]!)
    services.AddPostSSR()
    services.payment.ChangePrepaid()
    await services.MakePayment()
    return choice.AddOn_Fees
  }
  const due = await order()
  // The connection is back before the restart, so whatever stays unanswered from here on does so
  // because nobody has tapped yet.
  isLost = false
  const { confirmation } = (await open()).services
  await until(() => expect(confirmation.order.state).toBe('unanswered'))
  // Nothing else is ordered before, and nothing is sent without a tap.
  await order()
  expect(sent('FlightHistory/AddPostSSR')).toHaveLength(1)
  // A seat from elsewhere is not taken for the meal.
  const { booked } = agency.world.bookings.find('DEMO26', 'flight')!
  // Added for the same traveller who ordered the meal: a check that merely counted new services
  // would take the order for done and, in the second row, never send it again.
  booked.services[0] = [...(booked.services[0] ?? []), { Pax_Id: 1, SSR_Key: 'Flight~00~12A' }]
  // Moves the clock on by five minutes, so the tap comes well after the order.
  vi.setSystemTime(Date.now() + 5 * 60_000)
  await confirmation.order.confirm()
  // An order that was heard is found on the ticket and stays at one request; one that never
  // arrived is sent a second time.
  expect([confirmation.order.state, sent('FlightHistory/AddPostSSR').length]).toEqual(['confirmed', times])
  // The wallet pays once in both rows, even where two requests were sent.
  expect(balance()).toBeCloseTo(before - due)
  expect((await open()).services.confirmation.order.state).toBeNull()
})

test('services are added on the account of their ticket, with the gateway’s answer', async () => {
  const { pay, back, sent } = openClient()
  const base = await pay(0)
  await back(base, 1)
  await until(() => expect(sent('FlightHistory/AddPostSSR')).toHaveLength(1))
  const { RetailerId, SubRetailerId } = base.Header
  // The account is that of the noted payment, and the gateway's answer object travels as JSON
  // text: `{ bank: 'ok' }` becomes `{"bank":"ok"}`.
  expect(sent('FlightHistory/AddPostSSR')[0]).toMatchObject({
    Header: { RetailerId, SubRetailerId },
    Payment_Data: '{"bank":"ok"}',
  })
})
