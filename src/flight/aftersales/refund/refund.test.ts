/*
 * Follows a guest from finding a booking through cancelling it to the status of the refund, with
 * RefundCtrl running on a test client. The lookup helper fills in the form, and cancelTicket goes
 * on to an opened cancellation with everything ticked. The sums of refundAmounts and the texts of
 * outlookOf are checked directly, without a client.
 */
import { expect, test } from 'vitest'
import { testClient, until, type TestClientOptions } from '../../../../standin/test_client'
import { refundAmounts } from './refund_amounts'
import { outlookOf } from './refund_status'
import { RefundCtrl } from './RefundCtrl'

const MOBILE = '9840000010'

function lookup(RefNo: string, MobileNumber = MOBILE, options: TestClientOptions = {}) {
  const client = testClient(options)
  client.shell.root.refundOpen = true
  const screen = new RefundCtrl(client.shell)
  // Set after construction, because the constructor calls ViewRefundDetails, which fills
  // ViewRefund anew.
  screen.ViewRefund = { RefNo, MobileNumber }
  return { ...client, screen }
}

/** The booking open, with everybody and every flight of its first ticket ticked for cancellation. */
async function cancelTicket(reference: string) {
  const client = lookup(reference)
  await client.screen.OpenRefundTicket()
  const { cancellation, TicketData, selected } = client.screen
  // TicketData and selected have no value until OpenRefundTicket has loaded the booking, so this
  // can't come earlier.
  cancellation.openFor(TicketData!, selected!)
  for (const entry of [...cancellation.parts, ...cancellation.passengers]) entry.Selected = true
  return { ...client, cancellation }
}

/**
 * The fees leave 10120 - 3000 - 300 = 6820; the 120 of PGCharges makes up the difference to the
 * 6700 promised.
 */
const preview = {
  TotalTicketCost: '10120',
  CancellationPenalty: 3000,
  ProcessingFee: 300,
  PGCharges: 120,
  TotalRefund: 6700,
}
const agreed = { CancellationFee: 3000, ProcessingFee: '300' }
// With a fee of 3500.50 the fees rise by 500.5, so 6700 becomes 6199.5. With a fee of 0 they fall
// by 3000, giving 9700, still below the net 9820. Without a TotalRefund the net 6820 counts. In
// the last row the fees fall by 1000, which alone would promise 1000, but the net of 1000 - 2300
// is negative and the result stops at 0.
test.each([
  ['the server reckons', preview, null, 6700],
  ['nothing has changed', preview, agreed, 6700],
  ['the fee has gone up', preview, { ...agreed, CancellationFee: '3500.50' }, 6199.5],
  ['the fee has gone down', preview, { ...agreed, CancellationFee: 0 }, 9700],
  ['the answer tells no fee', preview, {}, 6700],
  ['the server tells no sum', { ...preview, TotalRefund: null }, agreed, 6820],
  ['the fees exceed the fare', { ...preview, TotalTicketCost: 1000, TotalRefund: undefined }, null, 0],
  [
    'they still do when they go down',
    { ...preview, TotalTicketCost: 1000, TotalRefund: 0 },
    { ...agreed, CancellationFee: 2000 },
    0,
  ],
])('what comes back when %s', (_when, refund, answer, total) => {
  expect(refundAmounts(refund, answer as Parameters<typeof refundAmounts>[1]).total).toBe(total)
})

test('a guest sees what comes back, cancels, finds the ticket cancelled and its refund under way', async () => {
  const { cancellation, screen, shell, sent, told } = await cancelTicket('GUEST008')
  expect(shell.root.refundOpen).toBe(false)
  // The first call fetches the preview, the second leaves it for the inherited step.
  await cancellation.chooseMode()
  const before = cancellation.refund
  await cancellation.chooseMode()
  await cancellation.SubmitCancellation()
  // The fee has gone up since: the traveller agrees to the new one.
  expect(cancellation.refund).toMatchObject({ airline: before.airline + 500, total: before.total - 500 })
  // Taken before confirming, to be compared with what the refund status tells at the end.
  const { total } = cancellation.refund
  await cancellation.ConfirmCancellation()
  expect(told()).toEqual(['Your cancellation request is success and the refund has been processed.'])
  // The booking is loaded again by showChanged, which nobody awaits, so the new status has to be
  // waited for.
  await until(() => expect(screen.selected!.Ticket_Status_Id).toBe('6'))
  expect(screen.isCancellable).toBe(false)
  for (const action of ['FlightBooking/Cancellation', 'FlightBooking/ConfirmCancellation'])
    expect(sent(action)[0]!.Header).toMatchObject({ CustomerMobileNumber: MOBILE, CheckerMaker: 'ISREFUND' })

  // Uses the reference and number still in ViewRefund. GUEST008 has exactly the eight characters
  // that a status request needs.
  await screen.OpenRefundStatus()
  expect(screen.RefundDetails).toMatchObject([{ TotalRefund: total }])
})

test('a confirmation that gets no answer is followed by how the booking stands', async () => {
  const { cancellation, screen, told, shell } = await cancelTicket('GUEST005')
  await cancellation.chooseMode()
  expect([told(), cancellation.step]).toEqual([['Please Try Again'], 'choice'])
  // Closed so that the later check of told() finds only the message about the confirmation.
  shell.dialogs.messages[0]!.close()
  await cancellation.chooseMode()
  await cancellation.chooseMode()
  await cancellation.SubmitCancellation()
  await cancellation.ConfirmCancellation()
  expect(told()).toEqual(['There is no answer yet. See how your booking stands before you cancel it again.'])
  // Even without an answer the booking is loaded again, and it shows the cancellation.
  await until(() => expect(screen.selected!.Ticket_Status_Id).toBe('6'))
})

// The order of the checks matters: a rejection outweighs a request date, and a completion date
// outweighs a processing date. The pattern /^$/ accepts only the empty text.
test.each([
  [{}, /^$/],
  [{ RequestedDate: '02/01/2027' }, /is working on the same/],
  [{ RequestedDate: '02/01/2027', ProcessedDate: '02/03/2027' }, /5 to 7 days/],
  [{ ProcessedDate: '02/03/2027', CompletedDate: '02/08/2027' }, /^$/],
  [{ RequestedDate: '02/01/2027', IsRejected: true }, /Rejected/],
])('a refund that stands at %o says when the money comes', (dates, text) =>
  expect(outlookOf({ CurrencyCode: 'INR', Remarks: '', ...dates })).toMatch(text),
)

test('nobody is asked for a refund of nothing, and a refused preview says why', async () => {
  const { cancellation, sent, told } = await cancelTicket('GUEST003')
  for (const passenger of cancellation.passengers) passenger.Selected = false
  await cancellation.chooseMode()
  // The missing passenger is noticed before the server is asked, hence the empty list of requests.
  expect([told(), sent('FlightBooking/CancellationPenalty')]).toEqual([['Please Select Pax'], []])
  for (const passenger of cancellation.passengers) passenger.Selected = true
  await cancellation.chooseMode()
  expect(told()).toContain('The airline does not tell its fee for this fare.')
  expect(cancellation.step).toBe('choice')
})

// GUEST01 is one character short of the eight for a status. Opening a ticket needs just one, which
// the empty reference still lacks.
test.each([
  ['OpenRefundStatus', 'GUEST01', MOBILE, 'Please Enter Valid Reference Number'],
  ['OpenRefundStatus', 'GUEST002', '98400', 'Please Enter Valid Mobile Number'],
  ['OpenRefundStatus', 'GUEST002', '9840000001', 'No booking has this reference and mobile number.'],
  ['OpenRefundStatus', 'GUEST006', MOBILE, 'Nothing of this booking has been cancelled.'],
  ['OpenRefundStatus', 'GUEST001', MOBILE, 'Please Try Again'],
  ['OpenRefundTicket', '', MOBILE, 'Please Enter Valid Reference Number'],
  ['OpenRefundTicket', 'GUEST006', '9840000001', 'No booking has this reference.'],
] as const)('%s of "%s" by %s: %s', async (ask, reference, mobile, text) => {
  const { screen, shell, told } = lookup(reference, mobile)
  // Not awaited, because isComplete waits for dialogs.tell and nothing here closes the message.
  void screen[ask]()
  await until(() => expect(told()).toEqual([text]))
  expect([screen.statusOpen, screen.tickets.open]).toEqual([false, false])
  // What was typed can be mended.
  expect(shell.root.refundOpen).toBe(true)
})
