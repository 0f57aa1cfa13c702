/*
 * Takes the booking of a chosen room through its contact data, travellers, deals, charges,
 * blocking at the hotel and checkout. A test gets a client from chosenRoom, opens the screen on
 * it, fills it and pays with payBy, then compares the requests sent, the messages told and the
 * addresses opened. A second screen opened on the same client acts as a reload or another tab,
 * because both share the client's storage. Answers come between the calls, so steps wait with
 * until or settled before they look. Moving the system time is what lets a held room lapse.
 */
import { expect, test, vi } from 'vitest'
import { LogoutCurrentUser } from '@/account/logout'
import { closeCheckout, payBy } from '@/checkout/reservation_fixture'
import { openOrders } from '@/payment/find_orders'
import { formatAmount } from '@/shell/money'
import { flowStep } from '@/shell/page_flow'
import { noAnswer, refused, success } from '../../../standin/answers'
import { findDeals } from '../../../standin/payment/deals'
import { agent, settled, traveller, until } from '../../../standin/test_client'
import { readBlockedRoom } from '../booked_room'
import { chosenRoom, fillBooking, openRoomBooking, type HotelClient } from '../hotel_fixture'
import type { HotelBookingCtrl } from './HotelBookingCtrl'

const CARD = 'Credit Card'
/**
 * The blocking requests in the order they were sent: the length tells how often the hotel was
 * asked, and the last one holds the price finally agreed to.
 */
const blocked = (client: HotelClient) => client.sent('HotelBooking/HotelBlocking')
/**
 * Gross_Amount is a string once a changed price was accepted, so it is converted before the deal
 * is subtracted from it.
 */
const amountOf = (value: unknown) => Number(value)

test('a family gives a name for everybody, room by room, and is told what is missing', async () => {
  // Two adults and a child of five in the first room and one adult in the second make four
  // passengers, so index 3 below is the adult of room 2.
  const client = await chosenRoom({ signedIn: traveller }, [
    { adults: 2, ages: [5] },
    { adults: 1, ages: [] },
  ])
  const screen = openRoomBooking(client)
  const { contact, travellers } = screen.booking!
  // Ten digits are not enough: the first one decides. 6840011111 is refused and 9840011111 is
  // taken, with nothing else changed in between.
  contact.PaxMobileNumber = '6840011111'
  screen.BookingContinue()
  expect(contact.faults.map(({ text }) => text)).toEqual([
    'Please Enter Customer Mobile Number starting with 9 or 8 or 7',
  ])
  contact.PaxMobileNumber = '9840011111'
  screen.BookingContinue()
  expect(travellers.PassengerDetail.map(({ name }) => name)).toEqual([
    'Room 1, Adult 1',
    'Room 1, Adult 2',
    'Room 1, Child 1',
    'Room 2, Adult 1',
  ])
  for (const { passenger } of travellers.PassengerDetail)
    Object.assign(passenger, { First_Name: 'Asha', Last_Name: 'Rao' })
  // A blank alone counts as missing. Index 1 is the second adult of room 1, and the fault has to
  // name exactly that guest while the step stays at the travellers.
  travellers.PassengerDetail[1]!.passenger.Last_Name = ' '
  screen.BookingContinue()
  expect([screen.step, ...travellers.faults.map(({ text }) => text)]).toEqual([
    'travellers',
    'Please Enter Room 1 Adult 2 Last Name',
  ])

  await settled()
  // A reload, or the same room chosen again, finds what was typed.
  const again = openRoomBooking(client)
  // What was typed is kept, but not the step: the first screen had come to the travellers, and the
  // new one begins at the contact again.
  expect(again.step).toBe('contact')
  expect(again.booking!.travellers.PassengerDetail[3]!.passenger.First_Name).toBe('Asha')
  // Not awaited, because the question that it asks stays unanswered in this test.
  void again.ChangeHotel()
  expect(client.shell.dialogs.questions[0]?.text).toBe('Are you sure want change your selected Hotel?')
})

test.each([
  ['held', 0],
  ['lapsed', 16],
])(
  'the guests of a %s room are known after a restart, until who has booked it logs out',
  async (_, minutes) => {
    const client = await chosenRoom({ signedIn: traveller })
    const { local, run } = client.shell.platform
    const screen = openRoomBooking(client)
    await fillBooking(screen)
    await closeCheckout(client, screen)
    // Only the copy in run is removed, as a restart would do, so the name found below must come
    // from what outlives the run. The 16 minutes of the second case are longer than the room is
    // held, and the name has to be there even then.
    run.remove('TypedTravellers')
    vi.setSystemTime(Date.now() + minutes * 60_000)
    const again = openRoomBooking(client)
    expect(again.booking!.travellers.PassengerDetail[0]!.passenger.First_Name).toBe('Asha')
    await LogoutCurrentUser(client.shell, false)
    // Compared by the beginning of the key, so that a key with something after the name is found
    // too.
    expect(local.keys().filter((key) => key.startsWith('TypedTravellers'))).toEqual([])
  },
)

test('the deal is taken off what is charged and shown, but not off the price that the hotel is told', async () => {
  const client = await chosenRoom()
  const screen = openRoomBooking(client)
  await fillBooking(screen)
  const { booking } = screen
  const { HotelFare } = booking!.room
  await payBy(screen, CARD)
  await until(() => expect(client.phone.checkouts).toHaveLength(1))
  // The deal STAYMORE takes 400 off. A total of 5000 would give 4600 for the gateway, the record
  // and the booking, while Gross_Amount and Payment_Amount still tell the hotel 5000.
  const due = HotelFare.Total_Amount - 400
  // The discount is a row with a negative amount and the gateway charge a row of its own, so the
  // rows must add up to what is paid, not to the price of the room.
  expect(booking!.priceRows.reduce((sum, { amount }) => sum + amount, 0)).toBeCloseTo(booking!.payable)
  // The charge can be asked for more than once while the screen is filled. The last request
  // counts, and its amount is already less the deal but without the charge itself.
  expect(client.sent('Trading/CalculateGatewayCharges').at(-1)!.FlightObject.BookingAmount).toBeCloseTo(due)
  const [request] = blocked(client)
  expect(request).toMatchObject({
    Gross_Amount: HotelFare.Total_Amount,
    Payment_Mode: 'Payment_Gateway',
    PaymentDetail: [{ Currency_Code: 'INR', Payment_Amount: HotelFare.Total_Amount, Gateway_Charges: 0 }],
    BlockingRequest: {
      CouponCode: 'STAYMORE',
      Customer_Name: 'Asha Rao',
      PAX_Details: [
        { RoomNo: 1, Passengertyp: 'Adult 1', Firstname: 'Asha', lastName: 'Rao', Title: 'Mr' },
        { RoomNo: 1, Passengertyp: 'Adult 2' },
      ],
    },
  })
  // The flag belongs only to a request that is repeated after a changed price was accepted; a
  // first blocking must not carry it.
  expect(request!.BlockingRequest).not.toHaveProperty('PriceChangeFlag')
  expect(request!.BlockingRequest).not.toHaveProperty('GSTIN')
  const record = readBlockedRoom(client.shell.platform)!
  // The blanks before state and Country are part of the recorded values, so the comparison needs
  // them.
  expect(record).toMatchObject({ Status: '0', City: 'Udaipur', state: ' Rajasthan', Country: ' India' })
  expect(record.PaymentDetails.TotalAmount).toBeCloseTo(due)
  expect(client.agency.world.bookings.find(record.Booking_RefNo)!.amount).toBeCloseTo(due)
})

// The name typed for the guest decides how the agency answers the blocking. Each accepted price
// sends one more request: "Twice" is blocked at first, after the first yes and after the second,
// which makes three, while a no leaves it at one.
test.each<[name: string, answers: boolean[], blocks: number, told: string[]]>([
  ['Dearer', [true], 2, []],
  ['Cheaper', [true], 2, []],
  ['Twice', [true, true], 3, []],
  ['Dearer', [false], 1, []],
  [
    'Unclear',
    [],
    1,
    ['The price has changed, and the hotel does not tell the new one. Please try again later.'],
  ],
  ['Mislaid', [], 1, ['No answer has come. You have not paid anything. Please try again.']],
  ['Gone', [], 1, ['The last room was sold a moment ago.']],
])('%s: a changed price is asked about (%j)', async (name, answers, blocks, told) => {
  const client = await chosenRoom({ signedIn: agent })
  const screen = openRoomBooking(client)
  await fillBooking(screen, name)
  const { booking } = screen
  const before = booking!.payable
  const { paid } = await payBy(screen, 'the wallet')
  const { questions } = client.shell.dialogs
  for (const answer of answers) {
    // An answered question leaves the list, so the second one of "Twice" is again the only one, at
    // index 0.
    await until(() => expect(questions).toHaveLength(1))
    expect(questions[0]!.text).toMatch(
      /^Hotel Total Ticket Cost [\d.]+ Changed to [\d.]+\. Are you sure, Do you want to continue\?\nTo be paid now: ₹/,
    )
    questions[0]!.answer(answer)
  }
  // The payment goes on only after the questions are answered; awaiting it before the loop would
  // never end.
  await paid
  const requests = blocked(client)
  expect([requests.length, ...client.told()]).toEqual([blocks, ...told])
  const isBooked = answers.includes(true)
  expect(client.address.opened).toEqual(isBooked ? ['#HotelConfirmation'] : [])
  expect(screen.reviewing).toBe(!isBooked)
  // A no, or no question at all, must leave the amount and the step of the flow as they were, so
  // that the guest can still choose.
  if (!isBooked) return expect([booking!.payable, flowStep(client.local)]).toEqual([before, 'choosing'])
  const last = requests.at(-1)!
  expect(last.BlockingRequest).toMatchObject({
    PriceChangeFlag: 1,
    GrossAmount: booking!.room.HotelFare.Total_Amount,
  })
  expect(last.Gross_Amount).toEqual(expect.any(String))
  // HotelFare keeps the total of the rate, which the repeated request still tells as GrossAmount.
  // The accepted price is in Gross_Amount alone, and what is paid follows that one, less the 400
  // of the deal.
  expect(booking!.payable).toBeCloseTo(amountOf(last.Gross_Amount) - 400)
  expect(booking!.priceRows.reduce((sum, { amount }) => sum + amount, 0)).toBeCloseTo(booking!.payable)
})

test('a room that a guest books at a changed price stays a guest’s, whoever logs in over the question', async () => {
  const client = await chosenRoom()
  const { shell, phone } = client
  const screen = openRoomBooking(client)
  await fillBooking(screen, 'Dearer')
  await payBy(screen, CARD)
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  // The agent logs in while the question is open, so the first blocking was sent for a guest and
  // the second is sent after the user has changed.
  client.signIn(agent)
  shell.followUser()
  shell.dialogs.questions[0]!.answer(true)
  await until(() => expect(phone.checkouts).toHaveLength(1))
  const [first, second] = blocked(client)
  // Both headers of the second request must keep the retailer of the first, and the empty owner
  // marks the order as a guest's. Otherwise the room would go over to whoever logged in.
  const { RetailerId } = first!.Header
  expect(second).toMatchObject({ Header: { RetailerId }, BlockingRequest: { Header: { RetailerId } } })
  expect(openOrders(shell)).toMatchObject([{ owner: '', base: { Header: { RetailerId } } }])
})

test('an answer that holds no reservation is not told as a success', async () => {
  // The call itself succeeds but brings no data, so there is no booking number to go on with, and
  // the message may promise neither a booking nor a failure.
  const actions = { 'HotelBooking/HotelBlocking': () => success(null) }
  const client = await chosenRoom({ signedIn: agent, actions })
  const screen = openRoomBooking(client)
  await fillBooking(screen)
  await (
    await payBy(screen, 'the wallet')
  ).paid
  expect(client.told()).toEqual([expect.stringMatching(/^We do not know whether/)])
})

test('a page that was left open sells no room for a day that is over', async () => {
  // The client reads this variable through the function given to it, so a later assignment moves
  // the day for a screen that is already open.
  let now = new Date()
  const client = await chosenRoom({ signedIn: agent, now: () => now })
  const screen = openRoomBooking(client)
  await fillBooking(screen)
  now = new Date(now.getTime() + 2 * 86_400_000)
  await (
    await payBy(screen, 'the wallet')
  ).paid
  expect(client.told()).toEqual(['The day of your arrival is over. Please search again.'])
})

test('a room that is held is paid for after a cancelled checkout, a reload and in another tab, and blocked once', async () => {
  const client = await chosenRoom()
  const screen = openRoomBooking(client)
  await fillBooking(screen)
  // The checkout is closed unpaid after the room was blocked. The order stays, so the screen waits
  // at the payment, outside the review.
  await closeCheckout(client, screen)
  expect([screen.step, screen.reviewing]).toEqual(['payment', false])

  const again = openRoomBooking(client)
  expect(again.step).toBe('payment')
  expect(again.booking!.TotalAmount).toBe(screen.booking!.TotalAmount)
  await until(() => expect(again.booking!.payment.AvailablePGMode).not.toHaveLength(0))
  await payBy(again, CARD)
  await until(() => expect(client.phone.checkouts).toHaveLength(2))
  // The other tab learns of it.
  await screen.BookTicket()
  // The first screen finds the order already taken up by the second one and is led to the result,
  // without a third checkout. One blocking and one open order show that the room was not taken
  // twice.
  expect(client.address.opened).toEqual(['#HotelConfirmation'])
  expect([blocked(client).length, openOrders(client.shell).length]).toEqual([1, 1])
})

test.each([
  ['paymentgateway', '#HotelConfirmation'],
  ['payment', '#HotelSearch'],
  ['', '#HotelSearch'],
])('with the marker "%s" a tab that has chosen nothing is led to %s', async (marker, path) => {
  const client = await chosenRoom()
  client.local.write('PreviousCtrl', marker)
  // Without the tab's own copy none of these markers gives a booking, so the marker alone decides
  // which page is opened.
  client.shell.platform.run.remove('HotelDetailsObject')
  expect(openRoomBooking(client).booking).toBeNull()
  expect(client.address.opened).toEqual([path])
})

test('the room that this tab has chosen is booked here, whatever another one opens or pays', async () => {
  const client = await chosenRoom()
  const { HotelName } = openRoomBooking(client).booking!.room.SearchDetails
  // Another tab overwrites the shared choice and the shared marker. The copy in run belongs to
  // this tab and has to win over both.
  client.local.write('HotelDetailsObject', '{"Hotel_Key":"H1-B"}')
  client.local.write('PreviousCtrl', 'paymentgateway')
  expect(openRoomBooking(client).booking!.room.SearchDetails.HotelName).toBe(HotelName)
})

test('deals whose answer was lost are asked for again before the room is paid', async () => {
  // Each request takes the next answer off the list: first a refusal, then the deals. One answer
  // left means that the first request has been served.
  const answers = [refused('', '100'), success({ DealDetails: findDeals({ ProductId: '3' }) })]
  const client = await chosenRoom({ actions: { 'Trading/GetPromoCode': () => answers.shift()! } })
  const screen = openRoomBooking(client)
  await until(() => expect(answers).toHaveLength(1))
  await settled()
  await fillBooking(screen)
  expect(screen.booking!.deals.applied?.DealCode).toBe('STAYMORE')
})

test('deals that were lost on the way to the payment are asked for once more before the review', async () => {
  let isReachable = false
  const client = await chosenRoom({
    actions: {
      'Trading/GetPromoCode': () =>
        isReachable ? success({ DealDetails: findDeals({ ProductId: '3' }) }) : noAnswer(),
    },
  })
  const screen = openRoomBooking(client)
  void fillBooking(screen)
  const { payment, deals } = screen.booking!
  // Waits for the state in question: the payment modes are there, but the deals have got no
  // answer. Only then is the agency made reachable, so the deal can come from nothing but the
  // repeated request.
  await until(() => expect([payment.AvailablePGMode.length > 0, deals.unanswered]).toEqual([true, true]))
  isReachable = true
  await payment.ChangePGMode(payment.AvailablePGMode[0]!)
  await screen.BookingContinue()
  expect([screen.reviewing, deals.applied?.DealCode]).toEqual([true, 'STAYMORE'])
})

test('a deal that comes while the room is being blocked changes nothing that is paid', async () => {
  // Filled in when the deals are asked for. The blocking calls it, so the deal arrives after the
  // request was put together and before its answer.
  let offerDeal = () => {}
  const client = await chosenRoom({
    actions: {
      'Trading/GetPromoCode': () =>
        new Promise(
          (resolve) => (offerDeal = () => resolve(success({ DealDetails: findDeals({ ProductId: '3' }) }))),
        ),
      'HotelBooking/HotelBlocking': async () => {
        offerDeal()
        await settled()
        return success({ Booking_RefNo: 'BV1' })
      },
    },
  })
  const screen = openRoomBooking(client)
  void fillBooking(screen)
  const { payment, room, deals } = screen.booking!
  await until(() => expect(payment.AvailablePGMode).not.toHaveLength(0))
  await payBy(screen, CARD)
  await until(() => expect(client.phone.checkouts).toHaveLength(1))
  // The screen knows the deal by now, but the request went out with an empty coupon and the order
  // keeps the full total: what was sent and what is paid must agree.
  expect(deals.applied?.DealCode).toBe('STAYMORE')
  expect(blocked(client)[0]!.BlockingRequest.CouponCode).toBe('')
  expect(openOrders(client.shell)[0]!.base.TotalAmount).toBe(room.HotelFare.Total_Amount)
})

test('nobody agrees to a total that is not whole, or not that of before any more', async () => {
  // Each fee request replaces this function, so it is called only after settled has let the newest
  // request go out. The fee is read at the moment of the call, which is why 165 can be set
  // beforehand.
  let tellFee = () => {}
  let GatewayCharges = 160
  const client = await chosenRoom({
    actions: {
      'Trading/CalculateGatewayCharges': () =>
        new Promise((resolve) => (tellFee = () => resolve(success({ GatewayCharges })))),
    },
  })
  const screen = openRoomBooking(client)
  await fillBooking(screen)
  const { payment, deals } = screen.booking!
  void payment.ChangePGMode(payment.AvailablePGMode.find(({ PaymentType }) => PaymentType === CARD)!)
  const reviewed = screen.BookingContinue()
  await settled()
  // While the fee is outstanding the total is not whole, so the review must not open yet.
  expect([screen.reviewing, screen.busy]).toEqual([false, true])
  tellFee()
  await reviewed
  expect([screen.reviewing, payment.Gateway_Charges]).toEqual([true, 160])

  // A deal that comes only now has another fee.
  deals.SelectPromoCode(deals.listed[1]!)
  GatewayCharges = 165
  // The other deal and the fee of 165 instead of 160 change the reviewed total. The booking
  // therefore asks again with the new sum, and after a no nothing is blocked.
  const booked = screen.BookTicket()
  await settled()
  tellFee()
  const { questions } = client.shell.dialogs
  await until(() => expect(questions).toHaveLength(1))
  expect(questions[0]!.text).toContain(formatAmount(screen.booking!.payable))
  questions[0]!.answer(false)
  await booked
  expect([blocked(client).length, screen.reviewing]).toEqual([0, true])
})

test('a room is held as long as the hotel said, and then held anew for a total that was shown', async () => {
  const client = await chosenRoom()
  const { phone, shell } = client
  // Pays by card and gives up at the checkout. The list of checkouts only grows, so the caller
  // passes the running number: 1, 2, 3.
  const cancel = async (screen: HotelBookingCtrl, checkouts: number) => {
    const { paid } = await payBy(screen, CARD)
    await until(() => expect(phone.checkouts).toHaveLength(checkouts))
    phone.checkouts.at(-1)!.answer({ paid: false, description: 'Cancelled by user' })
    await paid
    shell.dialogs.messages[0]!.close()
  }
  const first = openRoomBooking(client)
  await fillBooking(first)
  await cancel(first, 1)
  const [order] = openOrders(shell)
  vi.setSystemTime(Date.now() + 10 * 60_000)
  // After a reload nobody has asked for its deals.
  const screen = openRoomBooking(client)
  await until(() => expect(screen.booking!.payment.AvailablePGMode).not.toHaveLength(0))
  await cancel(screen, 2)
  // Ten minutes on, the room is still held, and a second attempt must not prolong it: the time is
  // the hotel's and counts from the blocking.
  expect(openOrders(shell)[0]!.lapsesAt).toBe(order!.lapsesAt)

  await screen.BookingContinue()
  // 10 and 6 minutes make 16 since the blocking. The review was opened in time, but the booking
  // comes too late, so nothing is sent and the total is shown again first.
  vi.setSystemTime(Date.now() + 6 * 60_000)
  await screen.BookTicket()
  const lapsed =
    'Your order was not paid in time and is no longer held. Please check the total before you order it again.'
  expect(client.told()).toEqual([lapsed])
  expect([blocked(client).length, screen.reviewing]).toEqual([1, true])
  expect(screen.booking!.TotalAmount).toBe(order!.base.TotalAmount)
  shell.dialogs.messages[0]!.close()
  await cancel(screen, 3)
  // The reopened screen had not needed deals for an order that was already priced. For the new
  // hold it must have them, or the second request would lack the coupon behind the total shown.
  expect(blocked(client)[1]!.BlockingRequest.CouponCode).toBe('STAYMORE')

  vi.setSystemTime(Date.now() + 45 * 60_000)
  expect([openRoomBooking(client).step, ...client.told()]).toEqual(['contact', lapsed])
})
