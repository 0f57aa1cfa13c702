import { orderAnswer, PaidOrder, type OrderAnswer, type PaidPayment } from '@/checkout/PaidOrder'
import { isSureNotPaid } from '@/payment/payment_road'
import { finishPayment, isPaymentOpen, isReceived, latestPayment } from '@/payment/running_payment'
import { Controller } from '@/shell/screen'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { OrderOnce } from '../OrderOnce'
import {
  addRequest,
  countServices,
  forgetPurchase,
  isWithoutGateway,
  readPurchase,
  writePurchase,
  type ServicesPurchase,
} from './services_purchase'

/**
 * Has services added to their ticket: at once, or when the traveller comes back from the gateway. The purchase is
 * kept until the agency has answered, and sent once; after that only a tap asks for it again.
 */
export class ServicesConfirmation extends Controller {
  readonly order: PaidOrder
  Booking_RefNo = ''
  private readonly once: OrderOnce

  constructor(
    private readonly shell: Shell,
    private readonly ProcessID: string,
    /** Shows the booking with its new services. */
    private readonly added: (purchase: ServicesPurchase) => void,
  ) {
    super()
    this.once = new OrderOnce(shell)
    this.order = new PaidOrder(shell, {
      flow: 'services',
      texts: {
        confirming: 'Your services are being added',
        confirmed: 'Your SSR added successfully !',
        unanswered: 'Payment received, services not yet confirmed',
        again: 'Ask again',
        refused: 'Your services could not be added',
      },
      confirm: (payment) => this.confirm(payment),
      renew: (base) => {
        this.mark(false)
        return base
      },
    })
  }

  /** Without a payment at a gateway. */
  async ConfirmAddPostSSR(purchase: ServicesPurchase) {
    const { local } = this.shell.platform
    if (!writePurchase(local, purchase)) return void this.shell.dialogs.tellNoRoom('payment')
    this.Booking_RefNo = purchase.Booking_RefNo
    await this.order.confirm()
  }

  /** With the list of bookings: finishes what was ordered before, and tells of a payment that failed once. */
  async ConfirmPostSSR() {
    const { shell, order } = this
    const { local } = shell.platform
    if (order.state || shell.root.paying) return
    this.once.reopen()
    const purchase = readPurchase(local)
    if (purchase && isWithoutGateway(purchase)) {
      this.Booking_RefNo = purchase.Booking_RefNo
      return order.confirm()
    }
    const begun = latestPayment(local, 'services')
    if (!begun) return
    if (begun.seen && !isReceived(begun)) return forgetPurchase(local)
    this.Booking_RefNo = begun.base.BookRefNo
    await order.arrive()
    if (order.payment?.outcome.kind === 'unknown') await this.askWithoutResult()
  }

  /** Services that may have been paid for, and that the agency has not confirmed: nothing else is bought before. */
  get isOpen() {
    const { local } = this.shell.platform
    const payment = latestPayment(local, 'services')
    const purchase = readPurchase(local)
    return (payment !== null && isReceived(payment)) || (purchase !== null && isWithoutGateway(purchase))
  }

  /** Asked before the wallet pays: a payment for the same booking may have gone through after all. */
  async isSureNotPaid(reference: string): Promise<boolean> {
    const { shell } = this
    const { local } = shell.platform
    const ProcessId = latestPayment(local, 'services', reference)?.base.Header.ProcessId
    if (!ProcessId || !isPaymentOpen(local, ProcessId)) return true
    const isSure = await isSureNotPaid(shell)
    if (isSure) finishPayment(local, ProcessId)
    return isSure
  }

  private async confirm(payment: PaidPayment | null): Promise<OrderAnswer | null> {
    const { shell, ProcessID: processId } = this
    const purchase = readPurchase(shell.platform.local)
    if (!purchase) return { state: 'unanswered' }
    const { Booking_RefNo, ConfirmationSent = false, servicesBefore, BookingSSRDetails } = purchase
    const answer = await this.once.confirm({
      Booking_RefNo,
      isSent: ConfirmationSent,
      processId,
      isDone: (ticket) => countServices(ticket) >= servicesBefore + BookingSSRDetails.length,
      send: () => this.send(purchase, payment?.outcome.data),
    })
    if (answer?.state === 'confirmed') this.finish(purchase)
    return answer
  }

  /** The money may have been taken: the agency finds out, and decides. */
  private async askWithoutResult() {
    const { shell, order } = this
    const { local } = shell.platform
    const purchase = readPurchase(local)
    void shell.dialogs.tell('Unable to Get Payment Status.')
    if (!purchase || purchase.ConfirmationSent) return
    const { ProcessId } = order.payment!.base.Header
    const answer = await this.send(purchase, '')
    if (answer?.state !== 'confirmed') return
    this.finish(purchase)
    finishPayment(local, ProcessId)
    order.close()
  }

  private mark(ConfirmationSent: boolean) {
    const { local } = this.shell.platform
    const purchase = readPurchase(local)
    if (purchase) writePurchase(local, { ...purchase, ConfirmationSent })
  }

  private async send(purchase: ServicesPurchase, Payment_Data?: string): Promise<OrderAnswer | null> {
    const { shell, ProcessID: processId } = this
    const { RetailerId, SubRetailerId, ConfirmationSent } = purchase
    this.mark(true)
    const outcome: Outcome = await shell.server.post(
      'FlightHistory/AddPostSSR',
      addRequest(purchase, Payment_Data),
      { processId, headerFields: { RetailerId, SubRetailerId } },
    )
    const answer = orderAnswer(outcome)
    // Without a login nothing has happened: what was never ordered can be ordered anew.
    if (answer?.state === 'refused' || (!answer && isWithoutGateway(purchase) && !ConfirmationSent))
      forgetPurchase(shell.platform.local)
    if (!answer) shell.tellAnswer(outcome)
    return answer
  }

  private finish(purchase: ServicesPurchase) {
    forgetPurchase(this.shell.platform.local)
    this.added(purchase)
  }
}
