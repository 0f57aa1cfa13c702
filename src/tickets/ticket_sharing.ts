import { isMail, mobileMessage } from '@/components/field_rules'
import { newId, sessionId } from '@/shell/request_header'
import type { Shell } from '@/shell/shell'

/** The booking that is sent, charged or invoiced. */
export interface SharedBooking {
  BookRefNo: string
  /** 1 flight, 2 bus, 3 hotel. */
  ProductID: number
  /** What is sent where there is no booking yet: the server writes a booking's message by itself. */
  Content?: string
}

/** Sends the ticket by SMS. True when it was sent; the caller says so. */
export const SendSMS = async (shell: Shell, booking: SharedBooking, MobileNo: string) =>
  isMobile(shell, MobileNo) && share(shell, booking, { MobileNo, ProductID: booking.ProductID, SMSFlag: 'M' })

/** Whether messages can go to the number; says what is wrong with it. */
function isMobile({ dialogs, root }: Shell, number: string): boolean {
  const isValid = Boolean(number) && !mobileMessage(number, root.MobileCode)
  if (!number) void dialogs.tell('Please Enter Your Vaild Mobile Number')
  else if (!isValid)
    dialogs.ShowError(
      /^[0-5]\d{9}$/.test(number)
        ? 'Please Enter Mobile Number starting with 9 or 8 or 7 or 6'
        : 'Please Enter valid Mobile Number',
    )
  return isValid
}

/** Sends the ticket by e-mail. */
export async function Sendmail(
  shell: Shell,
  booking: SharedBooking,
  Email: string,
  Subject: string,
): Promise<boolean> {
  const { dialogs } = shell
  if (!Email) void dialogs.tell('Please Enter Your Vaild EmailID')
  else if (!isMail(Email)) dialogs.ShowError('Please Enter Vaild Email ID')
  else return share(shell, booking, { Email, ProductID: booking.ProductID, Subject, Type: 'T' })
  return false
}

/** Sends the ticket by WhatsApp. The server knows every product as a flight here. */
export const WhatsAppsms = async (shell: Shell, booking: SharedBooking, whatsappNumber: string) =>
  isMobile(shell, whatsappNumber) && share(shell, booking, { whatsappNumber, ProductID: 1, SMSFlag: 'M' })

/** Adds an agent's service fee to a booking. The server's text is told whatever the outcome. */
export async function Feeupdate(
  shell: Shell,
  { BookRefNo, ProductID }: SharedBooking,
  MarkupTable: { MarkupAmount: number; Supplier_RefNo: string }[],
): Promise<boolean> {
  const fee = { Booking_RefNo: BookRefNo, MarkupTable, ProductID }
  const outcome = await shell.server.post('FlightHistory/FeeUpdation', fee, { blocking: true })
  void shell.tellOutcome(outcome)
  return outcome.kind === 'success'
}

/** The invoice as a whole document, or nothing, after saying why. */
export async function ViewInvoice(shell: Shell, BookRefNo: string, Product = ''): Promise<string | null> {
  const outcome = await shell.server.post<{ Filler1?: string } | null>(
    'Trading/GetInvoiceDetails',
    {
      Booking_RefNo: BookRefNo,
      Invoice_Number: '',
      Type: 'INVOICE',
      Product,
      Session_Id: sessionId(shell.platform.run),
      Process_Id: newId(),
      Request_Id: newId(),
    },
    { bearer: true, blocking: true },
  )
  if (outcome.kind === 'success' && outcome.data?.Filler1) return outcome.data.Filler1
  shell.tellAnswer(outcome)
  return null
}

async function share(
  shell: Shell,
  { BookRefNo, Content }: SharedBooking,
  recipient: object,
): Promise<boolean> {
  const request = { TicketRefNo: BookRefNo, ...recipient, Content }
  const outcome = await shell.server.post('Trading/Shareicket', request, { blocking: true })
  if (outcome.kind !== 'success') shell.tellAnswer(outcome)
  return outcome.kind === 'success'
}
