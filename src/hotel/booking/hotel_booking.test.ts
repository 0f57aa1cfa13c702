import { expect, test, vi } from 'vitest'
import { payBy } from '@/checkout/reservation_fixture'
import { openOrders } from '@/payment/orders'
import { flowStep } from '@/shell/page_flow'
import { agent, settled, traveller, until } from '../../../standin/test_client'
import { readBlockedRoom } from '../booked_room'
import { chosenRoom, fillBooking, openRoomBooking, type HotelClient } from '../hotel_fixture'

const CARD = 'Credit Card'
const blocked = (client: HotelClient) => client.sent('HotelBooking/HotelBlocking')
const amountOf = (value: unknown) => Number(value)

test('a family gives a name for everybody, room by room, and is told what is missing', async () => {
  const client = await chosenRoom({ signedIn: traveller }, [
    { adults: 2, ages: [5] },
    { adults: 1, ages: [] },
  ])
  const screen = openRoomBooking(client)
  const { contact, travellers } = screen.booking!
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
  travellers.PassengerDetail[1]!.passenger.Last_Name = ' '
  screen.BookingContinue()
  expect([screen.step, ...travellers.faults.map(({ text }) => text)]).toEqual([
    'travellers',
    'Please Enter Room 1 Adult 2 Last Name',
  ])

  await settled()
  // A reload, or the same room chosen again, finds what was typed.
  const again = openRoomBooking(client)
  expect(again.step).toBe('contact')
  expect(again.booking!.travellers.PassengerDetail[3]!.passenger.First_Name).toBe('Asha')
  void again.ChangeHotel()
  expect(client.shell.dialogs.questions[0]?.text).toBe('Are you sure want change your selected Hotel?')
})

test('the deal is taken off what is charged and shown, but not off the price that the hotel is told', async () => {
  const client = await chosenRoom()
  const screen = openRoomBooking(client)
  await fillBooking(screen)
  const { booking } = screen
  const { HotelFare } = booking!.room
  await payBy(screen, CARD)
  await until(() => expect(client.phone.checkouts).toHaveLength(1))
  const due = HotelFare.Total_Amount - 400
  expect(booking!.priceRows.reduce((sum, { amount }) => sum + amount, 0)).toBeCloseTo(booking!.payable)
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
  expect(request!.BlockingRequest).not.toHaveProperty('PriceChangeFlag')
  expect(request!.BlockingRequest).not.toHaveProperty('GSTIN')
  const record = readBlockedRoom(client.shell.platform)!
  expect(record).toMatchObject({ Status: '0', City: 'Udaipur', state: ' Rajasthan', Country: ' India' })
  expect(record.PaymentDetails.TotalAmount).toBeCloseTo(due)
  expect(client.agency.world.bookings.find(record.Booking_RefNo)!.amount).toBeCloseTo(due)
})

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
    await until(() => expect(questions).toHaveLength(1))
    expect(questions[0]!.text).toMatch(
      /^Hotel Total Ticket Cost [\d.]+ Changed to [\d.]+\. Are you sure, Do you want to continue\?$/,
    )
    questions[0]!.answer(answer)
  }
  await paid
  const requests = blocked(client)
  expect([requests.length, ...client.told()]).toEqual([blocks, ...told])
  const isBooked = answers.includes(true)
  expect(client.address.opened).toEqual(isBooked ? ['#HotelConfirmation'] : [])
  expect(screen.reviewing).toBe(!isBooked)
  if (!isBooked) return expect([booking!.payable, flowStep(client.local)]).toEqual([before, 'choosing'])
  const last = requests.at(-1)!
  expect(last.BlockingRequest).toMatchObject({
    PriceChangeFlag: 1,
    GrossAmount: booking!.room.HotelFare.Total_Amount,
  })
  expect(last.Gross_Amount).toEqual(expect.any(String))
  expect(booking!.payable).toBeCloseTo(amountOf(last.Gross_Amount) - 400)
  expect(booking!.priceRows.reduce((sum, { amount }) => sum + amount, 0)).toBeCloseTo(booking!.payable)
})

test('a page that was left open sells no room for a day that is over', async () => {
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
  const { paid } = await payBy(screen, CARD)
  await until(() => expect(client.phone.checkouts).toHaveLength(1))
  client.phone.checkouts[0]!.answer({ paid: false, description: 'Cancelled by user' })
  await paid
  expect([screen.step, screen.reviewing]).toEqual(['payment', false])

  const again = openRoomBooking(client)
  expect(again.step).toBe('payment')
  expect(again.booking!.TotalAmount).toBe(screen.booking!.TotalAmount)
  await until(() => expect(again.booking!.payment.AvailablePGMode).not.toHaveLength(0))
  await payBy(again, CARD)
  await until(() => expect(client.phone.checkouts).toHaveLength(2))
  // The other tab learns of it.
  await screen.BookTicket()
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
  client.shell.platform.run.remove('HotelDetailsObject')
  expect(openRoomBooking(client).booking).toBeNull()
  expect(client.address.opened).toEqual([path])
})

test('the room that this tab has chosen is booked here, whatever another one opens or pays', async () => {
  const client = await chosenRoom()
  const { HotelName } = openRoomBooking(client).booking!.room.SearchDetails
  client.local.write('HotelDetailsObject', '{"Hotel_Key":"H1-B"}')
  client.local.write('PreviousCtrl', 'paymentgateway')
  expect(openRoomBooking(client).booking!.room.SearchDetails.HotelName).toBe(HotelName)
})

test('however often it is tried to pay, the room is held as long as the hotel said, and then held anew', async () => {
  const client = await chosenRoom()
  const { phone, shell } = client
  const screen = openRoomBooking(client)
  await fillBooking(screen)
  const cancel = async (checkouts: number) => {
    const { paid } = await payBy(screen, CARD)
    await until(() => expect(phone.checkouts).toHaveLength(checkouts))
    phone.checkouts.at(-1)!.answer({ paid: false, description: 'Cancelled by user' })
    await paid
    shell.dialogs.messages[0]!.close()
  }
  await cancel(1)
  const { lapsesAt } = openOrders(shell)[0]!
  vi.setSystemTime(Date.now() + 10 * 60_000)
  await cancel(2)
  expect(openOrders(shell)[0]!.lapsesAt).toBe(lapsesAt)
  vi.setSystemTime(Date.now() + 6 * 60_000)
  await cancel(3)
  expect(blocked(client)).toHaveLength(2)
})
