import { markPaying, markShown } from '@/shell/page_flow'
import { PaidOrder, type OrderAnswer } from '@/checkout/PaidOrder'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { removeDraft } from '../application/application_draft'
import { readBooking, writeBooking, type VisaBookingRecord } from '../application/booking_record'
import { FareDetails } from '../visa_fares'

/** What became of an application's payment. The application itself is with the agency already. */
export class VisaConfirmationCtrl extends Controller {
  readonly ProcessID: string
  booking: VisaBookingRecord | null = null
  readonly order: PaidOrder

  constructor(private readonly shell: Shell) {
    super()
    this.ProcessID = shell.screenProcessId()
    this.order = new PaidOrder(shell, {
      flow: 'visa',
      texts: { confirming: 'One moment please', confirmed: 'Success', unanswered: '', again: '' },
      confirm: () => Promise.resolve({ state: 'confirmed', data: null }),
      record: {
        read: () => (this.booking?.BookingDetails.Status === 1 ? { state: 'confirmed', data: null } : null),
        write: (answer) => this.keep(answer),
      },
      renew: (base) => {
        if (!/^(null)?$/i.test(base.BookRefNo)) {
          markPaying(shell.platform.local)
          return base
        }
        void shell.dialogs.tell('Invalid Booking RefNo')
        return null
      },
    })
  }

  async start() {
    const { shell, order, ProcessID } = this
    const { local } = shell.platform
    this.booking = readBooking(local, ProcessID)
    if (!this.booking) return shell.LoadPage('home')
    await order.arrive(ProcessID)
    // Its payment has not begun.
    if (!order.state) return shell.LoadPage('visa')
    if (order.payment?.outcome.kind === 'unknown') markShown(local)
  }

  back() {
    this.BacktoFVisa()
  }

  /** What the application costs, as it was booked. */
  get price() {
    const { SelectedVisa, travellers } = this.booking!
    return FareDetails(
      SelectedVisa.FareDetails,
      travellers.map(({ Paxtype }) => Paxtype),
    )!
  }

  BacktoFVisa() {
    this.shell.LoadPage('visa')
  }

  /** A paid application is no draft any more. */
  private keep(answer: OrderAnswer | null): boolean {
    if (answer?.state !== 'confirmed') return true
    const { local, now } = this.shell.platform
    // The payment has written into the record, too.
    const booking = readBooking(local, this.ProcessID) ?? this.booking!
    const BookingDetails = { ...booking.BookingDetails, Status: 1, paidAt: now().getTime() }
    this.booking = { ...booking, BookingDetails }
    removeDraft(this.shell, ({ ProcessID }) => ProcessID === this.ProcessID)
    return writeBooking(local, this.booking)
  }
}
