/*
 * Shows how the payment of a booked visa application ended. `start` reads the booking kept under
 * the screen's process id, then lets the order find out about its payment, and leaves for another
 * page when either is absent. Once the order is confirmed, `end` marks the booking and drops its
 * draft. The price getters rely on both the booking and the payment, so they may be read only
 * after `start` has found them.
 */
import { PaidOrder } from '@/checkout/PaidOrder'
import { chargeRows, sumOf } from '@/checkout/price_rows'
import type { PriceRow } from '@/checkout/PriceSummary.vue'
import { markShown } from '@/shell/page_flow'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { applicationDrafts } from '../application/application_draft'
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
      // The application itself is with the agency already.
      confirm: () => {
        // No request goes out at this point: the local records are closed and the confirmed state
        // is given at once.
        this.end()
        return Promise.resolve({ state: 'confirmed', data: null })
      },
      awaitsBank: true,
      renew: (base) => {
        // Matches an empty reference as well as the text "null" in any case. Such a booking is
        // told to the traveller and yields null in place of a base to pay on.
        if (!/^(null)?$/i.test(base.BookRefNo)) return base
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

  /** What the application costs, as it was booked, with the charge of its payment. */
  get priceRows(): PriceRow[] {
    const { SelectedVisa, travellers } = this.booking!
    const types = travellers.map(({ Paxtype }) => Paxtype)
    // One type is passed for each traveller, so two adults add the adult row twice.
    const { totalTaxFee, ServiceFee } = FareDetails(SelectedVisa.FareDetails, types)!
    return [
      { label: 'Visa Price', amount: totalTaxFee },
      { label: 'Service Fees', amount: ServiceFee },
      ...chargeRows(this.order.payment!.base.Gateway_Charges),
    ]
  }

  get total() {
    return sumOf(this.priceRows)
  }

  BacktoFVisa() {
    this.shell.LoadPage('visa')
  }

  /** A paid application is no draft any more. */
  private end() {
    const { shell, ProcessID } = this
    const { local } = shell.platform
    const { BookingDetails, ...booking } = readBooking(local, ProcessID)!
    // Only `Status` changes. The rest of the booking is written back, because the result can be
    // opened again later and reads its prices from there.
    writeBooking(local, { ...booking, BookingDetails: { ...BookingDetails, Status: 1 } })
    applicationDrafts.remove(shell, (draft) => draft.ProcessID === ProcessID)
  }
}
