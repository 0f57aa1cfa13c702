/*
 * Checks what reaches the server and what the user is told when tickets are sent, fees changed and
 * invoices fetched. Each test makes its own client, whose shell goes into the functions, whose
 * agency records the requests and whose told gives the messages shown. Both sides matter, since
 * the functions tell failures themselves but leave the word of a successful sending to their
 * caller.
 */
import { expect, test } from 'vitest'
import { success } from '../../standin/answers'
import { testClient } from '../../standin/test_client'
import type { Shell } from '@/shell/shell'
import { Feeupdate, SendSMS, Sendmail, ViewInvoice, WhatsAppsms } from './ticket_sharing'

const booking = { BookRefNo: 'BK1', ProductID: 3 }

// Each row has the channel, the call and the body expected without its header. WhatsApp expects
// product 1 although the booking says 3, because WhatsAppsms sends that number for every product.
test.each<[string, (shell: Shell) => Promise<boolean>, object]>([
  [
    'SMS',
    (shell) => SendSMS(shell, booking, '9840000100'),
    { TicketRefNo: 'BK1', MobileNo: '9840000100', ProductID: 3, SMSFlag: 'M' },
  ],
  [
    'e-mail',
    (shell) => Sendmail(shell, booking, 'a@b.in', 'Hotel Ticket'),
    { TicketRefNo: 'BK1', Email: 'a@b.in', ProductID: 3, Subject: 'Hotel Ticket', Type: 'T' },
  ],
  [
    'WhatsApp',
    (shell) => WhatsAppsms(shell, booking, '9840000100'),
    { TicketRefNo: 'BK1', whatsappNumber: '9840000100', ProductID: 1, SMSFlag: 'M' },
  ],
])('a ticket is sent by %s on the account of the shell', async (_channel, send, request) => {
  const { agency, shell, told } = testClient()
  expect(await send(shell)).toBe(true)
  const { Header, ...body } = agency.calls[0]!.body
  // The header is taken apart from the body, and of it only the process is compared. The empty
  // list shows that a success is not told here.
  expect([body, Header.ProcessId, told()]).toEqual([request, shell.ProcessID, []])
})

// The last number counts the requests. Input that fails a check never leaves the phone: nine
// digits are simply not valid, while ten that begin with 5 get the hint about the first digit. The
// last row passes the checks and is refused by the server, hence one request.
test.each<[(shell: Shell) => Promise<boolean>, string, number]>([
  [(shell) => SendSMS(shell, booking, ''), 'Please Enter Your Vaild Mobile Number', 0],
  [(shell) => SendSMS(shell, booking, '984000010'), 'Please Enter valid Mobile Number', 0],
  [
    (shell) => SendSMS(shell, booking, '5840000100'),
    'Please Enter Mobile Number starting with 9 or 8 or 7 or 6',
    0,
  ],
  [
    (shell) => WhatsAppsms(shell, booking, '5840000100'),
    'Please Enter Mobile Number starting with 9 or 8 or 7 or 6',
    0,
  ],
  [(shell) => Sendmail(shell, booking, '', ''), 'Please Enter Your Vaild EmailID', 0],
  [(shell) => Sendmail(shell, booking, 'a@b', ''), 'Please Enter Vaild Email ID', 0],
  [(shell) => SendSMS(shell, booking, '9000000000'), 'The ticket could not be sent to 9000000000.', 1],
])('what is not sent is told (%#)', async (send, text, calls) => {
  const { agency, shell, told } = testClient()
  expect(await send(shell)).toBe(false)
  expect([told(), agency.calls.length]).toEqual([[text], calls])
})

test('an SMS goes to numbers of the selected country', async () => {
  const { shell, sent } = testClient()
  // The calling code is read from the shell at each call, so setting it after the client is made
  // is enough. Eight digits pass with this one.
  shell.root.MobileCode = '65'
  expect(await SendSMS(shell, booking, '81234567')).toBe(true)
  expect(sent('Trading/Shareicket')).toMatchObject([{ MobileNo: '81234567' }])
})

test('a fee tells the server’s text either way; an invoice comes as a whole document', async () => {
  const { shell, told } = testClient()
  expect(await Feeupdate(shell, booking, [{ MarkupAmount: 200, Supplier_RefNo: 'X' }])).toBe(true)
  // 99999 lies above the limit of 10,000 that the answer names, so the result is false, yet its
  // text is told just like that of the success before.
  expect(await Feeupdate(shell, booking, [{ MarkupAmount: 99999, Supplier_RefNo: 'X' }])).toBe(false)
  expect(told()).toEqual([
    'Service fee updated successfully',
    'The service fee must lie between 0 and 10,000.',
  ])
  const invoice = await ViewInvoice(shell, 'DEMO11', '1')
  expect(invoice).toContain('Booking DEMO11')
  expect(invoice).not.toContain('Service fee')
})

test('a fee that the server takes without a word is no failure', async () => {
  // The answer is a success with an empty text. The result follows the kind of the outcome and not
  // its message, and "Done" is told instead.
  const { shell, told } = testClient({ actions: { 'FlightHistory/FeeUpdation': () => success(null, '') } })
  const fee = [{ MarkupAmount: 250, Supplier_RefNo: 'S1' }]
  expect(await Feeupdate(shell, { BookRefNo: 'DEMO11', ProductID: 1, Content: '' }, fee)).toBe(true)
  expect(told()).toEqual(['Done'])
})

test('an invoice that is not there is told', async () => {
  // A success without data has no invoice in it, so ViewInvoice treats it like a failure: it tells
  // a text and returns null.
  const { shell, told } = testClient({ actions: { 'Trading/GetInvoiceDetails': () => success(null) } })
  expect(await ViewInvoice(shell, 'DEMO11')).toBeNull()
  expect(told()).toEqual(['Please Try Again'])
})
