/*
 * Holds the state behind one dialog over a booking's tickets: the chosen ticket, the document
 * lying over them and the open form. show has to come first, because later steps read the booking
 * as if it were there. take then runs an action at once or opens a form, and send passes an open
 * form to the method listed for it in senders. Messages to the customer go through ticket_sharing,
 * while saving and sharing build a PDF from the chosen ticket's document.
 */
import { pdfRequest, savePdf, sharePdf } from '@/shell/documents'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { BookingTickets, Ticket, TicketAction } from './booking_tickets'
import { PrintData, PrintInvoice } from './print'
import { Feeupdate, SendSMS, Sendmail, ViewInvoice, WhatsAppsms } from './ticket_sharing'

/** What is asked for before something is sent. */
type TicketForm = 'mail' | 'sms' | 'whatsapp' | 'markup'

/** Element that holds the document on show. */
export const DOCUMENT_ID = 'TicketDocument'

/** The dialog in which the tickets of a booking are seen, printed, saved and sent, alike for every product. */
export class TicketViewer extends Controller {
  open = false
  booking: BookingTickets | null = null
  SelectedIndex = 0
  /** On show over the tickets. */
  document: { title: 'View Ticket' | 'Print Invoice'; html: string } | null = null
  form: TicketForm | null = null
  ShareModel = { EmailID: '', MobileNumber: '', WhatsAppNumber: '' }
  Fee_Amount = ''

  constructor(private readonly shell: Shell) {
    super()
  }

  /**
   * findIndex gives -1 when every ticket still has a status or there are no tickets, and Math.max
   * turns that into 0. With a waiting ticket first and an issued one second, the index becomes 1.
   */
  show(booking: BookingTickets) {
    const { EmailID, MobileNumber } = booking.contact
    this.booking = booking
    // The first one that something can be done with.
    this.SelectedIndex = Math.max(
      0,
      booking.tickets.findIndex(({ status }) => !status),
    )
    // A new object for each booking, so addresses typed for the one before don't carry over.
    // WhatsApp starts with the mobile number but can be changed apart from it.
    this.ShareModel = { EmailID, MobileNumber, WhatsAppNumber: MobileNumber }
    this.document = this.form = null
    this.open = true
  }

  /**
   * Undefined before show and for a booking without tickets; hasDocument relies on that.
   */
  get ticket(): Ticket | undefined {
    return this.booking?.tickets[this.SelectedIndex]
  }

  SelectTrip(index: number) {
    this.SelectedIndex = index
  }

  /** What the dialog offers: markups are the agents' own. */
  get actions(): readonly TicketAction[] {
    const { isAgent } = this.shell
    return this.booking!.actions.filter((action) => action !== 'markup' || isAgent)
  }

  take(action: TicketAction) {
    switch (action) {
      case 'view':
        return this.view()
      case 'share':
        return this.share()
      case 'save':
        return this.save()
      case 'copies':
        return this.viewCopies()
      case 'invoice':
        return this.viewInvoice()
      // Only mail, sms, whatsapp and markup are left here, which are exactly the names in
      // TicketForm. A new action without a case of its own therefore fails to compile at this
      // call.
      default:
        return this.openForm(action)
    }
  }

  view() {
    if (this.hasDocument()) this.document = { title: 'View Ticket', html: this.ticket!.document }
  }

  /** One ticket for each traveller. */
  async viewCopies() {
    // copies is optional on a booking, so a product that lists the action "copies" must bring the
    // method too. After a failure it gives null, and whatever was on show stays.
    const html = await this.booking!.copies!(this.ticket!)
    if (html) this.document = { title: 'View Ticket', html }
  }

  async viewInvoice() {
    const { BookRefNo, ProductID } = this.booking!
    const html = await ViewInvoice(this.shell, BookRefNo, String(ProductID))
    if (html) this.document = { title: 'Print Invoice', html }
  }

  print() {
    const { phone } = this.shell.platform
    // The title doubles as the mark of what is on show: an invoice is printed in plain letters, a
    // ticket with the styles of the screen. Changing a title means changing this test.
    if (this.document!.title === 'Print Invoice') PrintInvoice(phone, DOCUMENT_ID, 'Invoice')
    else PrintData(phone, DOCUMENT_ID)
  }

  async save() {
    // The dialog closes only when there was a document and savePdf gave a true result; otherwise
    // it stays open for another try.
    if (this.hasDocument() && (await savePdf(this.shell, this.pdf))) this.open = false
  }

  share() {
    if (this.hasDocument()) void sharePdf(this.shell, this.pdf)
  }

  openForm(form: TicketForm) {
    // The fee starts from the ticket's present markup. A markup of 0 becomes "0", which is not
    // empty and so passes the check in AddServiceCharge.
    if (form === 'markup') this.Fee_Amount = String(this.ticket!.markup)
    this.form = form
  }

  /** Sends what the open form holds. */
  async send() {
    await this.doOnce(() => this[senders[this.form!]]())
  }

  async fnSendmail() {
    const { shell, booking, ticket, ShareModel } = this
    if (!(await Sendmail(shell, booking!, ShareModel.EmailID, ticket!.subject))) return
    // ShareModel is the same object that the form shows, so emptying it here empties the field. It
    // happens only after a success: a failed mail keeps its address.
    if (booking!.clearsContact) ShareModel.EmailID = ''
    this.tellSent('Email Sent Successfully !')
  }

  async fnSendSMS() {
    const { shell, booking, ShareModel } = this
    if (!(await SendSMS(shell, booking!, ShareModel.MobileNumber))) return
    if (booking!.clearsContact) ShareModel.MobileNumber = ''
    this.tellSent('SMS Sent Successfully !')
  }

  async fnSendWhatsApp() {
    const { shell, booking, ShareModel } = this
    if (await WhatsAppsms(shell, booking!, ShareModel.WhatsAppNumber))
      this.tellSent('WhatsApp Message sent successfully.')
  }

  /** An agent's own markup on the chosen ticket. */
  async AddServiceCharge() {
    const { shell, booking, ticket, Fee_Amount } = this
    if (!Fee_Amount) return shell.dialogs.ShowError('Please Enter Your Fee Amount')
    const fee = { MarkupAmount: Number(Fee_Amount), Supplier_RefNo: ticket!.reference }
    // Feeupdate has already told the server's text, so nothing is said here. After a refusal the
    // form stays open with its amount.
    if (!(await Feeupdate(shell, booking!, [fee]))) return
    this.Fee_Amount = ''
    this.form = null
    this.open = false
    // Called last, once the dialog is closed, and only by bookings that want to know of the
    // change.
    booking!.feeUpdated?.()
  }

  /**
   * Closes the form but not the dialog, so the same tickets can be sent another way.
   */
  private tellSent(text: string) {
    this.form = null
    void this.shell.dialogs.tell(text)
  }

  private get pdf() {
    return pdfRequest(this.ticket!.filename, this.ticket!.document)
  }

  /** Whether there is a ticket yet; says so where there is none. */
  hasDocument(): boolean {
    const isThere = Boolean(this.ticket?.document)
    if (!isThere) void this.shell.dialogs.tell(this.booking!.noDocument)
    return isThere
  }
}

/**
 * Names instead of functions, so that send calls them on the viewer itself. "as const" keeps them
 * as literal method names, without which the lookup in send would not type-check.
 */
const senders = {
  mail: 'fnSendmail',
  sms: 'fnSendSMS',
  whatsapp: 'fnSendWhatsApp',
  markup: 'AddServiceCharge',
} as const
