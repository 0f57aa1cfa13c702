import { describe, expect, test } from 'vitest'
import { switchCountry } from '@/account/locale'
import { readOrder } from '@/payment/orders'
import { MasterCtrl } from '@/shell/shell'
import { agent, traveller, until } from '../../../standin/test_client'
import { FlightConfirmationCtrl } from '../confirmation/FlightConfirmationCtrl'
import type { SearchCriteria } from '../search_form/search_criteria'
import { chosenFlights, leg, openBooking, payBooking, payByCard, place } from './booking_fixture'

test('a booking keeps the currency in which its flights were found', async () => {
  const client = await chosenFlights()
  const { shell, phone, sent, local } = client
  const { RetailerID } = shell.Config.B2CRetailer
  // The country changes after the flights are chosen but before the booking screen opens.
  // RetailerID was read before, so it is still the one the flights were searched with.
  switchCountry(shell, 'AE')
  await payBooking(client, 'Net Banking')
  await until(() => expect(phone.windows).toHaveLength(1))
  for (const { Header } of sent('FlightBooking/Blocking')) expect(Header.RetailerId).toBe(RetailerID)
  expect(readOrder(local, 'p1')!.base).toMatchObject({ CurrencyCode: 'INR', CountryCode: 'IN' })
})

const CONFIRMATION = '#FlightConfirmation/refno=p1'

// Each row changes only the search; the three tests inside run for every trip type.
describe.each<[string, Partial<SearchCriteria>]>([
  ['one way', {}],
  ['a round trip', { tripType: 'ROUNDTRIP', returnDate: '20/02/2027' }],
  ['a special round trip', { tripType: 'SPECIALROUNDTRIP', returnDate: '20/02/2027' }],
  ['several cities', { tripType: 'MULTICITY', legs: [leg('DEL', 'BOM'), leg('BOM', 'MAA', '18/02/2027')] }],
])('%s', (_, stated) => {
  test('is booked and paid in the payment window, by a guest', async () => {
    const client = await chosenFlights(stated)
    const { address, phone, agency } = client
    await payBooking(client, 'Net Banking')
    await until(() => expect(phone.windows).toHaveLength(1))
    // A guest has no account, so the booking is found by the mobile number that openBooking
    // enters.
    const [booked] = agency.world.bookings.ofOwner('flight', { mobile: '9840011111' })
    expect(booked).toMatchObject({ state: 'blocked' })
    // Closing the window is enough to lead to the confirmation, whatever was paid in it.
    phone.windows[0]!.close()
    await until(() => expect(address.opened).toEqual([CONFIRMATION]))
  })

  test('is booked and paid at a checkout, by a customer', async () => {
    const client = await chosenFlights(stated, { signedIn: traveller })
    const { address, agency } = client
    await payBooking(client, 'Credit Card')
    await payByCard(client)
    // Comparing the whole list also proves that no other address was opened on the way.
    await until(() => expect(address.opened).toEqual([CONFIRMATION]))
    // What was paid is what the agency wants for the flights.
    expect(agency.world.bookings.ofOwner('flight', {})).toMatchObject([{ state: 'paid' }])
  })

  test('is booked and left to an agent’s wallet', async () => {
    const client = await chosenFlights(stated, { signedIn: agent })
    // No payment mode is meant to bear this name: payBooking finds none and falls back to the
    // prepaid wallet.
    const screen = await payBooking(client, 'the wallet')
    await until(() => expect(client.address.opened).toEqual([CONFIRMATION]))
    expect(client.sent('FlightBooking/Blocking')).toHaveLength(1)
    const [booked] = client.agency.world.bookings.ofOwner('flight', {})
    // The wallet's amount must equal what the agency has booked. Status is still 0 here, as the
    // record is written at the handover.
    expect(screen.booking.record).toMatchObject({
      BookingDetails: { Booking_RefNo: booked!.reference, Status: 0 },
      PaymentDetails: { PaymentMode: 'PrePaid_Money', TotalAmount: booked!.amount },
    })
  })
})

test('flights that an agent holds are only held', async () => {
  const client = await chosenFlights({ legs: [leg('DEL', 'BLR')] }, { signedIn: agent })
  const { review, booking } = await openBooking(client)
  booking.payment.ChangePrepaid()
  await review.BookTicketconfirmation()
  // The 2 asks for a hold instead of a purchase, where payBooking passes 1.
  await review.BookTicket(2)
  await until(() => expect(client.address.opened).toEqual([CONFIRMATION]))
  // A new shell on the same platform acts like a freshly loaded page: the confirmation has only
  // what was stored to learn that the flights are held.
  await new FlightConfirmationCtrl(new MasterCtrl(client.shell.platform)).start()
  expect(client.sent('FlightConfirmation/Booking')).toMatchObject([{ Ticketing_Type: 1 }])
})

test('a service for the way back is ordered for the way back', async () => {
  const client = await chosenFlights({ tripType: 'ROUNDTRIP', returnDate: '20/02/2027' })
  const { review, booking } = await openBooking(client)
  const { services, payment } = booking
  // The services load after the screen opens; before that there are no offers to search.
  await until(() => expect(services.SSRStatus).toBe(true))
  const { choice } = services
  const offers = choice.types.flatMap(({ SSR_Type }) => choice.offersOf(SSR_Type))
  // Flight_Index counts from 0, so 1 is the way back.
  const back = offers.find(({ segment }) => segment.Flight_Index === 1)!
  choice.SSRChange(back, back.options[0]!)
  await payment.ChangePGMode(payment.AvailablePGMode.find(({ PaymentType }) => PaymentType === 'UPI')!)
  await review.BookTicketconfirmation()
  // Not awaited, since nobody completes the payment here; the blocking request is all that the
  // test needs.
  void review.BookTicket(1)
  await until(() => expect(client.sent('FlightBooking/Blocking')).toHaveLength(1))
  // Lists must match in length, so the empty one proves that nothing was ordered for the way out.
  expect(client.sent('FlightBooking/Blocking')[0]!.BlockingRequest.BookingFlightDetails).toMatchObject([
    { BookingSSRDetails: [] },
    { BookingSSRDetails: [{ Pax_Id: 1 }] },
  ])
})

test('the payment fee is asked for what is paid', async () => {
  const client = await chosenFlights()
  const { payment, amounts } = (await openBooking(client)).booking
  await payment.ChangePGMode(payment.AvailablePGMode.find(({ PaymentType }) => PaymentType === 'UPI')!)
  // The request splits the amount in two, so the parts are added up again; toBeCloseTo allows for
  // the rounding of floating-point sums.
  const { OngoingBookingAmount, VASAmount } = client.sent('Trading/CalculateGatewayCharges')[0]!.FlightObject
  expect(OngoingBookingAmount + VASAmount).toBeCloseTo(amounts.TotalAmount)
})

test('a passport goes out with its date as the server writes it', async () => {
  const DXB = { ...place('DXB'), Type: 'I' } as const
  const client = await chosenFlights({ legs: [{ from: place('DEL'), to: DXB, date: '15/02/2027' }] })
  const { travellers } = (await openBooking(client)).booking
  // Entered day first, 1 June 2033 has to leave as 06/01/2033, month first.
  travellers.PassengerDetail[0]!.passenger.Passport_Expiry = '01/06/2033'
  expect(travellers.PushPassengerDetails()).toMatchObject([{ Passport_Expiry: '06/01/2033' }])
})
