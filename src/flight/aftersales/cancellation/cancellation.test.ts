import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import type { AgencyOptions, Replacement } from '../../../../standin/agency'
import { noAnswer, success } from '../../../../standin/answers'
import { agent, testClient, traveller, until } from '../../../../standin/test_client'
import { TravelController } from '../../history/TravelController'
import { departureState } from './departure_rule'

/** A booking of the list with its cancellation open: every flight ticked, and the first `leaving` travellers. */
async function cancelTicket(
  reference: string,
  leaving = Infinity,
  signedIn = traveller,
  actions?: AgencyOptions['actions'],
) {
  const client = testClient({ signedIn, actions })
  const screen = new TravelController(client.shell)
  await screen.start()
  await screen.OpenTicket(reference)
  const { cancellation } = screen
  cancellation.openFor(screen.TicketData!, screen.selected!)
  for (const part of cancellation.parts) part.Selected = part.isSelectable
  // Sets every tick, on or off: with `leaving` at 1 only index 0 is ticked, and with Infinity
  // everybody is.
  cancellation.passengers.forEach((passenger, index) => (passenger.Selected = index < leaving))
  cancellation.chooseMode()
  return { ...client, screen, cancellation }
}

// Minutes are cut to whole ones. A start in 30 seconds counts as 0 and is still close, not
// departed. Domestic flights turn clear at 120 minutes, so 13:59 with 119 is close and 14:00 is
// clear; the others need 240. An unreadable time gives NaN, which fails both comparisons and ends
// as close.
test.each([
  ['01/10/2027 11:58', true, 'departed'],
  ['01/10/2027 12:00:30', true, 'close'],
  ['01/10/2027 13:59', true, 'close'],
  ['01/10/2027 14:00:00', true, 'clear'],
  ['01/10/2027 15:59', false, 'close'],
  ['01/10/2027 16:00', false, 'clear'],
  ['unknown', true, 'close'],
])('at noon a departure at %s (domestic: %s) is %s', (departure, isDomestic, state) => {
  // The time carries no zone and so is local, like the departures in the table; the outcome is the
  // same wherever the test runs.
  expect(departureState(departure, isDomestic, new Date('2027-01-10T12:00:00'))).toBe(state)
})

test('the fee is agreed to before anything is cancelled', async () => {
  const { cancellation, screen, sent, told } = await cancelTicket('DEMO14')
  expect([cancellation.step, cancellation.CancelType]).toEqual(['mode', '1'])
  await cancellation.SubmitCancellation()
  expect(cancellation.fees).toEqual({ airline: 3000, agency: 300, total: 3300, isApproximate: true })
  // Submitting has only asked for the fee so far, so no confirmation may have gone out yet.
  expect(sent('FlightBooking/ConfirmCancellation')).toEqual([])
  await cancellation.ConfirmCancellation()
  expect(told()).toEqual(['Your cancellation request is success and the refund has been processed.'])
  await screen.OpenTicket('DEMO14')
  expect(screen.selected!.Ticket_Status_Id).toBe('6')
})

test('a ticket whose fee is not told is neither cancelled nor with the staff', async () => {
  // The call succeeds but brings no data, so there is no fee to agree to and the step must stay at
  // 'mode'.
  const { cancellation, told } = await cancelTicket('DEMO14', Infinity, traveller, {
    'FlightBooking/Cancellation': () => success(null),
  })
  await cancellation.SubmitCancellation()
  expect([cancellation.step, ...told()]).toEqual(['mode', 'Please Try Again'])
})

test('what an agent paid from the wallet comes back into it', async () => {
  const { cancellation, agency } = await cancelTicket('DEMO24', Infinity, agent)
  const balance = () => agency.world.balance(agent.user.RetailerId!)
  const before = balance()
  await cancellation.SubmitCancellation()
  // Learning the fee moves no money; only the confirmation does.
  expect(balance()).toBe(before)
  await cancellation.ConfirmCancellation()
  const refunded = before + cancellation.totalFare - cancellation.fees.total
  expect(balance()).toBeCloseTo(refunded)
  // A second confirmation must not pay the refund twice, so the balance stays where the first one
  // left it.
  await cancellation.ConfirmCancellation()
  expect(balance()).toBeCloseTo(refunded)
})

test('the second of two tickets with one PNR is the one that goes', async () => {
  const { cancellation, screen, sent } = await cancelTicket('DEMO16')
  screen.tickets.SelectTrip(1)
  // The helper had opened the cancellation for the ticket selected before, so it is opened again
  // after the switch, and the travellers are ticked anew.
  cancellation.openFor(screen.TicketData!, screen.selected!)
  for (const passenger of cancellation.passengers) passenger.Selected = true
  cancellation.chooseMode()
  await cancellation.SubmitCancellation()
  const [{ lobjTicketCancelRequest: request }] = sent('FlightBooking/Cancellation') as [Record<string, any>]
  // Several entries can name the same flight; the set folds them into one id, which shows that
  // nothing of the first ticket was asked for.
  expect(
    new Set(request.AirTicketCancelDetails.map(({ FlightId }: { FlightId: string }) => FlightId)),
  ).toEqual(new Set(['2']))
  const documents = () => screen.tickets.booking!.tickets.map(({ document }) => document)
  // Read before the confirmation, so that the first ticket's document can be compared afterwards.
  const [left] = documents()
  await cancellation.ConfirmCancellation()
  await screen.OpenTicket('DEMO16')
  expect(documents()).toEqual([left, ''])
})

test('a request to the staff needs a reason, and a remark for an unusual one', async () => {
  const { cancellation, sent, told } = await cancelTicket('DEMO14')
  cancellation.CancelType = '2'
  await cancellation.SubmitCancellation()
  cancellation.CancelReason = '001'
  await cancellation.SubmitCancellation()
  expect(told()).toEqual(['Please select Cancellation reason', 'Please enter the cancellation Remarks'])
  cancellation.CancelRemarks = 'Ill'
  await cancellation.SubmitCancellation()
  // Three submissions leave a single request: the list must match in length too, so the two turned
  // down for a missing reason or remark were never sent.
  expect(sent('FlightBooking/Cancellation')).toMatchObject([
    { lobjTicketCancelRequest: { InstaCancellation: false, CancelCode: '001', ReqRemarks: 'Ill' } },
  ])
  expect(cancellation.open).toBe(false)
})

test('what is with the staff already is not asked for again, and gets no services', async () => {
  const { cancellation, screen, shell, told, sent } = await cancelTicket('DEMO14')
  cancellation.CancelType = '2'
  cancellation.CancelReason = '015'
  await cancellation.SubmitCancellation()
  await screen.OpenTicket('DEMO14')
  cancellation.openFor(screen.TicketData!, screen.selected!)
  expect([cancellation.open, told().at(-1)]).toEqual([false, expect.stringMatching(/with our staff/)])
  shell.dialogs.messages.at(-1)!.close()
  await screen.buyServices()
  expect([sent('FlightHistory/GetPostSSR'), told().at(-1)]).toEqual([
    [],
    expect.stringMatching(/with our staff/),
  ])
})

test.each([
  ['missing', { open: true, said: [] }],
  ['Flown', { open: false, said: [expect.not.stringMatching(/staff/)] }],
])('a ticket whose status is %s', async (status, { open, said }) => {
  const answer: Replacement = async (call, usual) => {
    const { Data } = (await usual(call)) as { Data: { Filler2: string } }
    // Filler2 is JSON in a string, so the status is changed in the text. For 'missing' the whole
    // field gives way to another key, which keeps the JSON valid; for 'Flown' only the value Live
    // is exchanged.
    const Filler2 = Data.Filler2.replaceAll(/"(TicketStatus|Status)":"\w+"/g, (field) =>
      status === 'missing' ? '"Other":0' : field.replace('Live', status),
    )
    return success({ ...Data, Filler2 })
  }
  const client = testClient({ signedIn: traveller, actions: { 'FlightHistory/Ticket': answer } })
  const screen = new TravelController(client.shell)
  await screen.start()
  await screen.OpenTicket('DEMO14')
  screen.cancellation.openFor(screen.TicketData!, screen.selected!)
  expect([screen.cancellation.open, client.told()]).toEqual([open, said])
})

test('a request to the staff that gets no answer is not simply sent again: the list tells', async () => {
  const { cancellation, sent, told } = await cancelTicket('DEMO14', Infinity, traveller, {
    'FlightBooking/Cancellation': () => noAnswer(),
  })
  cancellation.CancelType = '2'
  cancellation.CancelReason = '015'
  await cancellation.SubmitCancellation()
  expect([cancellation.open, told().join()]).toEqual([false, expect.stringMatching(/^No answer came/)])
  // The second call for the list is the reload after the unanswered request.
  await until(() => expect(sent('FlightHistory/History')).toHaveLength(2))
})

test('who leaves the others behind is asked first, for one request', async () => {
  const { cancellation, shell, sent } = await cancelTicket('DEMO16', 1)
  // Not awaited yet: it cannot finish before the question below has been answered.
  const submitted = cancellation.SubmitCancellation()
  while (!shell.dialogs.questions.length) await new Promise((resolve) => setTimeout(resolve))
  shell.dialogs.questions[0]!.answer(true)
  await submitted
  // The first request goes without leave to split the booking; after the yes it is sent once more
  // with it.
  const asked = sent('FlightBooking/Cancellation').map((body) => body.lobjTicketCancelRequest.OkToSplit)
  expect([asked, cancellation.step]).toEqual([[false, true], 'fees'])
})

test('three hours before a domestic flight its ticket can still be cancelled at once', async () => {
  const { cancellation, shell } = await cancelTicket('DEMO14')
  const departure = dayjs(cancellation.parts[0]!.segments[0]!.Departure_DateTime, 'MM/DD/YYYY HH:mm')
  // The clock is moved after the ticket was opened, so the answer must be worked out when asked.
  // Three hours are 180 minutes: enough for the domestic limit of 120, but not for the 240 of
  // other flights.
  shell.platform.now = () => departure.subtract(3, 'hour').toDate()
  expect(cancellation.isOnlinePossible).toBe(true)
})
