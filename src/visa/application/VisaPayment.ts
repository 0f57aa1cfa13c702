import { sendForm } from '@/account/send_form'
import { handOver, hasLapsed, orderer, type Orderer } from '@/checkout/hand_over'
import { showOrder } from '@/payment/find_orders'
import { isPastChanging, readOrder } from '@/payment/orders'
import { PaymentChoice } from '@/payment/payment_choice'
import { createPaymentDetails } from '@/payment/payment_details'
import { isNotBought } from '@/payment/earlier_payments'
import { Data_ECode } from '@/shell/ciphering'
import { toText } from '@/shell/outside_values'
import { clearFlowStep } from '@/shell/page_flow'
import type { Shell } from '@/shell/shell'
import { readTables } from '../visa_record'
import { writeBooking } from './booking_record'
import { VisaTempBookingRequest } from './temp_booking'
import type { VisaApplication } from './VisaApplication'

/** Has a complete application booked, and paid for. */
export class VisaPayment {
  readonly choice: PaymentChoice
  /** The last booking, and the application as it was then: unchanged, it is not booked again. */
  private booked: { by: Orderer; request: string; Booking_RefNo: string; orderedAt: number } | null = null

  constructor(
    private readonly shell: Shell,
    private readonly ProcessID: string,
  ) {
    // The mode alone has its price.
    this.choice = new PaymentChoice(shell, (mode) => mode)
    this.choice.biller = { BillerID: 0, SupplierID: 0, SubBillerCode: 0 }
  }

  /** Books and pays; `onLeave` runs when the payment is about to begin. */
  async VisaTempBooking(application: VisaApplication, onLeave: () => Promise<void>) {
    const { shell, ProcessID: processId } = this
    const order = readOrder(shell.platform.local, processId)
    // Nobody knows yet how its payment has ended, or it is done with.
    if (order && isPastChanging(order)) return showOrder(shell, order)
    const purchase = purchaseOf(application)
    if (!(await isNotBought(shell, { flow: 'visa', purchase, processId }))) return
    const reference = await this.book(application)
    // The charge comes last: it belongs to the mode that is paid with.
    if (reference && (await this.choice.settle())) await this.CallPayment(application, reference, onLeave)
  }

  /** Gives the booking's reference; nothing, after saying so, when there is none. */
  private async book(application: VisaApplication): Promise<string | undefined> {
    const { shell, booked, ProcessID: processId } = this
    const body = VisaTempBookingRequest(application)
    const by = orderer(shell, processId)
    const request = JSON.stringify([by.owner, body])
    if (booked?.request === request) {
      if (!hasLapsed(shell, booked.orderedAt)) return booked.Booking_RefNo
      // It is booked anew once the customer has seen what it costs.
      return void (this.booked = null)
    }
    // The agency forgets what is not paid for: after no answer it may simply be sent again.
    const answer = await sendForm(shell, 'Trading/VisaTempBooking', body, { processId, once: false })
    if (!answer) return undefined
    if (answer.kind !== 'success') return void shell.tellAnswer(answer)
    const Booking_RefNo = toText(readTables(answer.data).Table1?.[0]?.PNR)
    if (!Booking_RefNo || /^null$/i.test(Booking_RefNo))
      return void shell.dialogs.tell('Invalid Booking RefNo')
    this.booked = { by, request, Booking_RefNo, orderedAt: shell.platform.now().getTime() }
    return Booking_RefNo
  }

  private async CallPayment(
    application: VisaApplication,
    Booking_RefNo: string,
    onLeave: () => Promise<void>,
  ) {
    const { shell, choice, ProcessID } = this
    const { contact, dates, travellers, chosen, price, countedTypes } = application
    const { local } = shell.platform
    const TotalAmount = price!.Traveller_Total_Amount
    const [first] = travellers
    const PGInfo = {
      ...choice.PG_Mode!,
      hash_token: Data_ECode(shell, TotalAmount),
      merchantid: Data_ECode(shell, choice.PaymentKey),
    }
    const ordered = {
      title: `${chosen.SelectedVisa.VisaName}, ${first!.details.ApplicantName}`,
      purchase: purchaseOf(application),
      ...this.booked!.by,
      CustomerMobile: contact.PaxMobileNumber,
      CustomerName: `${first!.details.ApplicantName} ${first!.details.LastName}`,
      CustomerEmail: contact.EmailID,
      BookRefNo: Booking_RefNo,
      orderedAt: this.booked!.orderedAt,
      TotalAmount,
      CurrencyCode: price!.CurrencyCode,
      PGInfo,
      TravelType: 'INTERNATIONAL',
    }
    const outcome = await handOver(shell, 'visa', choice, ordered, async (base) => {
      const isKept = writeBooking(local, {
        SelectedVisa: chosen.SelectedVisa,
        CategoryName: chosen.CategoryName,
        DealDetails: {},
        BookingDetails: {
          Booking_RefNo,
          TravellersCount: travellers.length,
          Tentativedeparturedate: dates.Tentativedeparturedate,
          Tentativearrivaldate: dates.Tentativearrivaldate,
          ProcessID,
          AdultCount: countedTypes.length ? application.countOf('ADT') : travellers.length,
          ChildCount: application.countOf('CHD'),
          InfantCount: application.countOf('INF'),
          Status: 0,
          BlockFlag: 0,
        },
        // The key stays in the payment's own record.
        PaymentDetails: { ...createPaymentDetails(base), PaymentKey: undefined },
        CustomerInfo: { MobileNo: contact.PaxMobileNumber, EmailID: contact.EmailID },
        travellers: travellers.map(({ details, Paxtype }) => ({
          name: `${details.ApplicantName} ${details.LastName}`,
          Paxtype,
        })),
      })
      if (!isKept) void shell.dialogs.tellNoRoom()
      else await onLeave()
      return isKept
    })
    // A marker would be taken for another product's, and the application not open again.
    if (outcome?.kind === 'unpaid') clearFlowStep(local)
  }
}

/** What is bought: this visa for these people at that time. */
const purchaseOf = ({ chosen, dates, travellers }: VisaApplication) =>
  [
    chosen.SelectedVisa.SubCategoryID,
    dates.Tentativedeparturedate,
    ...travellers.map(({ details }) => `${details.ApplicantName} ${details.LastName}`.toUpperCase()),
  ].join()
