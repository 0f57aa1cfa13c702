/*
 * Follows a chosen flight through quick booking: new price, review, payment mode, blocking,
 * payment and ticket, with the ways out at each stage. `quickBook` starts the controller, and
 * `reviewed` goes on until `BookTicket` can be called. The destination sets the case: COK comes
 * with a changed price, IXB is sold out, DXB needs a passport and NAG a meal. Where the booking
 * screen takes over, a new `MasterCtrl` on the same platform shows that the stored state is enough
 * to go on.
 */
import { describe, expect, test } from 'vitest'
import { MasterCtrl } from '@/shell/shell'
import type { Replacement } from '../../../standin/agency'
import { noAnswer, refused } from '../../../standin/answers'
import { settled, traveller, until } from '../../../standin/test_client'
import {
  chosenFlights,
  expectOneTicket,
  first,
  leg,
  payByCard,
  type ChoiceOptions,
} from '../booking/booking_fixture'
import { FlightBookingCtrl } from '../booking/FlightBookingCtrl'
import { readFlightBooking } from '../flight_booking'
import { QuickBookingCtrl } from './QuickBookingCtrl'

const RESULTS = 'https://app.example/index.html#flights/origin=DEL'
/**
 * `p1` is the process id that the controller is given; the chosen flight is stored under it as
 * `FO_p1`.
 */
const BOOKING = 'https://app.example/index.html#FlightBooking/refno=p1'

async function choose(to: string, options: ChoiceOptions = {}) {
  const legs = [leg('DEL', to)] as const
  return chosenFlights({ legs: [...legs] }, { signedIn: traveller, href: RESULTS, ...options })
}

/** "Quick Book" of a flight to that place, up to the review or whatever comes in its stead. */
async function quickBook(to: string, options: ChoiceOptions = {}) {
  const client = await choose(to, options)
  const screen = new QuickBookingCtrl(client.shell, 'p1')
  // Handed on without waiting, because `start` stays pending while a fare alert is open and the
  // test has to answer that first.
  const started = screen.start()
  return { ...client, screen, started }
}

/**
 * Only for fares that raise no alert: with COK the wait for `started` would not end.
 */
async function reviewed(to = 'BLR', options: ChoiceOptions = {}) {
  const client = await quickBook(to, options)
  await client.started
  await chooseMode(client.screen)
  return client
}

async function chooseMode({ booking: { payment } }: QuickBookingCtrl) {
  // The modes may not be there yet. A missing one is turned into a rejection, so that `until`
  // tries again.
  const mode = await until(
    () => payment.AvailablePGMode.find(({ PaymentType }) => PaymentType === 'UPI') ?? Promise.reject(),
  )
  await payment.ChangePGMode(mode)
}

test('whoever is signed in books and pays at the price of now', async () => {
  const client = await quickBook('COK')
  const { screen, started, sent, shell } = client
  await until(() => expect(screen.repricing.fareAlert.open).toBe(true))
  expect(screen.priced).toBe(false)
  const { was, now } = screen.repricing.fareAlert.about as { was: number; now: number }
  screen.repricing.fareAlert.close(true)
  await started
  expect(screen).toMatchObject({ open: true, priced: true })
  expect(now - was).toBe(640)

  // Without a payment mode this ends in a notice; the single blocking request checked below
  // belongs to the later calls.
  await screen.BookTicket()
  expect(shell.dialogs.notices).toMatchObject([{ text: 'Please Select Payment Mode' }])
  await chooseMode(screen)
  // A second tap and a step back during the booking must neither block the flight twice nor break
  // it off. Nothing is awaited, since the card payment has to happen while the booking runs.
  void screen.BookTicket()
  void screen.BookTicket()
  screen.back()
  await payByCard(client)
  await expectOneTicket(client)
  // `toEqual` takes the whole list: one repricing, and no fields besides these.
  expect(sent('FlightBooking/RePrice')).toEqual([
    {
      ProcessID: 'p1',
      Trips: [expect.objectContaining({ Flight_Key: expect.any(String) })],
      Search_Key: expect.any(String),
      Customer_Mobile: '9840000001',
      B2BFlag: '0',
      Header: expect.anything(),
    },
  ])
  const { BlockingRequest } = sent('FlightBooking/Blocking')[0]!
  expect(BlockingRequest).not.toHaveProperty('whatsappNumber')
  expect(BlockingRequest).not.toHaveProperty('CorporateStatus')
  // Compares the order of the fields as well as their names.
  expect(Object.keys(BlockingRequest.PAX_Details[0] as object)).toEqual([
    'Title',
    'First_Name',
    'Last_Name',
    'Gender',
    'Pax_Id',
    'Pax_Type',
    'DOB',
    'Passport_Issuing_Country',
    'Passport_Number',
    'Passport_Expiry',
  ])
  // The last request for charges counts; it must carry the accepted price and not the one of the
  // results.
  const { FlightObject } = sent('Trading/CalculateGatewayCharges').at(-1)!
  expect(FlightObject).toMatchObject({ BookingAmount: now, RescheduledDate: '15/02/2027' })
  expect(FlightObject).not.toHaveProperty('DealCode')
  expect(screen.booking.record.PaymentDetails).toMatchObject({ TotalAmount: now })
  expect(sent('FlightBooking/Blocking')).toMatchObject([
    {
      BlockingRequest: {
        Passenger_Email: 'asha@example.com',
        PAX_Details: [{ Title: 'Ms', First_Name: 'Asha', Last_Name: 'Raman', Gender: 'Female' }],
      },
    },
  ])
})

test('a price that is declined leads back to the results', async () => {
  const { screen, started, shell, address } = await quickBook('COK')
  await until(() => expect(screen.repricing.fareAlert.open).toBe(true))
  expect(shell.href).toBe(BOOKING)
  screen.repricing.fareAlert.close(false)
  await started
  expect(screen).toMatchObject({ open: false, priced: false })
  // Whatever addresses were opened would follow the first element, so a list of one proves that
  // none was.
  expect([shell.href, ...address.opened]).toEqual([RESULTS])
})

test('a fare that is sold out leaves the results, with a way to search again', async () => {
  const { screen, started, shell } = await quickBook('IXB')
  await started
  expect(screen.open).toBe(false)
  expect(shell.href).toBe(RESULTS)
  expect(shell.dialogs.state.provider).toMatchObject({ redirect: { caption: 'Search' } })
})

// BOM asks for nothing special here; it is the emptied address in the profile that sends this
// traveller on.
test.each([
  ['a passport', 'DXB', traveller],
  ['a meal', 'NAG', traveller],
  ['a mail address', 'BOM', { ...traveller, user: { ...traveller.user, EmailID: '' } }],
])('a fare that asks for %s goes on at the booking screen', async (_, to, signedIn) => {
  const { screen, started, address, shell } = await quickBook(to, { signedIn })
  await started
  expect(screen.priced).toBe(false)
  expect(address.opened).toEqual(['#FlightBooking/refno=p1'])
  // Shares only the platform with the first shell, so the flight and the traveller's name must
  // come from there.
  const next = new FlightBookingCtrl(new MasterCtrl(shell.platform))
  void next.start()
  await until(() => expect(next.steps?.booking.travellers.PassNameDetails).toEqual(['ASHA RAMAN']))
})

test('without a title nobody is booked, and what is entered goes into the profile', async () => {
  // This title is not taken over: the form starts with an empty one, so `BookTicket` opens the
  // editor and blocks nothing.
  const signedIn = { ...traveller, user: { ...traveller.user, Title: 'Dr' } }
  const { screen, sent, shell } = await reviewed('BOM', { signedIn })
  await screen.BookTicket()
  expect(screen).toMatchObject({ open: true, editing: true })
  expect(sent('FlightBooking/Blocking')).toEqual([])
  // 1 saves and closes, but is refused while the title is empty; 0 opens the editor.
  await screen.QuickBookEditPax(1)
  expect(screen.editing).toBe(true)
  Object.assign(screen.form.passenger, { Title: 'Mr', First_Name: 'Vikram' })
  // Leaving drops what was typed, so the name from the profile is back and the title is empty
  // again.
  screen.leavePassenger()
  expect(screen.form.passenger).toMatchObject({ Title: '', First_Name: 'Asha' })
  await screen.QuickBookEditPax(0)
  screen.form.passenger.Title = 'Mrs'
  await screen.QuickBookEditPax(1)
  expect(screen.editing).toBe(false)
  expect(shell.root.UserInfo).toMatchObject({ Title: 'Mrs', FirstName: 'Asha' })
})

test('a price that comes after another flight was chosen changes nothing', async () => {
  const answers: (() => void)[] = []
  // The agency does its work at once, but the answer is held until the test lets it go.
  const late: Replacement = async (call, usual) => {
    const answer = await usual(call)
    await new Promise<void>((resolve) => answers.push(resolve))
    return answer
  }
  // Each of these requests is held in turn, as the flight can be changed during either.
  for (const action of ['FlightSearch/AirlineMessage', 'FlightBooking/RePrice']) {
    const { screen, started, local, shell } = await quickBook('BOM', { actions: { [action]: late } })
    await until(() => expect(answers).toHaveLength(1))
    screen.ChangeFlight()
    // Another flight under the same process id, so a late write for the first one would overwrite
    // it.
    const other = { ...readFlightBooking(local, 'p1')!, DestinationCode: 'MAA' }
    local.write('FO_p1', JSON.stringify(other))
    // `pop` also empties the list, so the next round can wait for a length of 1 again.
    answers.pop()!()
    await started
    // Lets the remaining work run out; a late change would otherwise come after the checks and go
    // unseen.
    await settled()
    expect(readFlightBooking(local, 'p1')).toEqual(other)
    expect(shell.href).toBe(RESULTS)
  }
})

describe('an answer that breaks the booking off', () => {
  // `blockings` counts both attempts. A refused blocking has to be asked for again, which makes 2;
  // when the tickets or the payment fail, the retry goes on with the flight already blocked, so it
  // stays at 1.
  test.each<[string, string, Replacement, { open: boolean; blockings: number }]>([
    [
      'the flight is refused with a message',
      'FlightBooking/Blocking',
      () => refused('', '3', 'Busy'),
      { open: true, blockings: 2 },
    ],
    [
      'the supplier fails',
      'FlightBooking/Blocking',
      () => refused('', '0', { Error_Desc: 'Closed' }),
      { open: false, blockings: 1 },
    ],
    ['the tickets get no answer', 'FlightBooking/BlockTicket', noAnswer, { open: true, blockings: 1 }],
    [
      'the payment is refused',
      'Payment/Initiate',
      () => refused('Closed today'),
      { open: true, blockings: 1 },
    ],
  ])('%s', async (_, action, answer, { open, blockings }) => {
    const client = await reviewed('BLR', { airline: 'AI', actions: { [action]: first(answer) } })
    const { screen, sent, shell } = client
    await screen.BookTicket()
    expect(screen.open).toBe(open)
    expect(shell.root.ShowPreLoader).toBe(false)
    // Walks a copy, so that closing may take messages out of the list during the loop.
    for (const { close } of shell.dialogs.messages.slice()) close()
    if (open) {
      void screen.BookTicket()
      await payByCard(client)
      await expectOneTicket(client)
    } else expect(shell.href).toBe(RESULTS)
    expect(sent('FlightBooking/Blocking')).toHaveLength(blockings)
  })
})

test('a client that is closed in the middle goes on at the booking screen', async () => {
  const client = await reviewed('BLR', {
    airline: 'AI',
    actions: { 'FlightBooking/BlockTicket': first(() => new Promise<Response>(() => {})) },
  })
  // Its ticket request gets no answer, so waiting for this call would hang the test.
  void client.screen.BookTicket()
  await until(() => expect(client.sent('FlightBooking/BlockTicket')).toHaveLength(1))
  const shell = new MasterCtrl(client.shell.platform)
  expect(shell.href).toBe(BOOKING)
  const screen = new FlightBookingCtrl(shell)
  await screen.start()
  // Traveller and step must have been stored before the ticket request was answered, or the new
  // client could not resume at the payment.
  expect(screen.steps).toMatchObject({
    step: 'payment',
    booking: { order: { travellers: [{ name: 'Ms Asha Raman' }] } },
  })
})
