/*
 * Books a flight with typed GST details and looks at what follows: for a guest or an agent a
 * window opens without a question, while a customer is asked about the profile first.
 */
import { expect, test } from 'vitest'
import { agent, traveller, until } from '../../../standin/test_client'
import { chosenFlights, openBooking } from './booking_fixture'

const QUESTION = "You haven't added the GST details to your profile. Do you want to update now?"

test.each([
  ['a guest', undefined, false],
  ['an agent', agent, false],
  ['a customer, whose profile has none', traveller, true],
])('typed GST details of %s', async (_who, signedIn, isAsked) => {
  const client = await chosenFlights({}, { signedIn })
  const screen = await openBooking(client, 'Taxed')
  const { gst, payment } = screen.booking
  Object.assign(gst, {
    ApplyGST: true,
    GSTEntryName: 'Blue Sky',
    GSTEntryNumber: '33abcde1234f1z5',
    GSTEntryAddress: '12 Harbour Road',
  })
  await payment.ChangePGMode(
    payment.AvailablePGMode.find(({ PaymentType }) => PaymentType === 'Net Banking')!,
  )
  await screen.review.BookTicketconfirmation()
  void screen.review.BookTicket(1)
  const { dialogs } = client.shell
  // Joins the number of opened windows with the questions: [1] is a window and no question, [0,
  // QUESTION] a question and no window yet.
  const outcome = () => [client.phone.windows.length, ...dialogs.questions.map(({ text }) => text)]
  await until(() => expect(outcome()).toEqual(isAsked ? [0, QUESTION] : [1]))
  // Holds in all three cases, and shows that a number typed in small letters is sent in capitals.
  expect(client.sent('FlightBooking/Blocking').at(-1)).toMatchObject({
    BlockingRequest: { GST: true, GST_Number: '33ABCDE1234F1Z5' },
  })
})
