import { orderAnswer, PaidOrder, type OrderAnswer, type PaidPayment } from '@/checkout/PaidOrder'
import { finishPayment, isReceived, latestPayment } from '@/payment/running_payment'
import { Controller } from '@/shell/screen'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import {
  addRequest,
  forgetPurchase,
  readPurchase,
  writePurchase,
  type ServicesOrder,
  type ServicesPurchase,
} from './services_purchase'

type AddRequest = ReturnType<typeof addRequest>

/** Has paid services added to their ticket: at once, or when the traveller comes back from the gateway. */
export class ServicesConfirmation extends Controller {
  readonly order: PaidOrder
  Booking_RefNo = ''
  /** What the wallet pays, or nobody. */
  private unpaid: [ServicesOrder, AddRequest] | null = null
  /** What has been sent before is sent again only by a tap. */
  private isAsked = false

  constructor(
    private readonly shell: Shell,
    private readonly ProcessID: string,
    /** Shows the booking with its new services. */
    private readonly added: (reference: string) => void,
  ) {
    super()
    this.order = new PaidOrder(shell, {
      flow: 'services',
      texts: {
        confirming: 'Your services are being added',
        confirmed: 'Your SSR added successfully !',
        unanswered: 'Payment received, services not yet confirmed',
        again: 'Ask again',
        refused: 'Your services could not be added',
      },
      confirm: (payment) => (payment ? this.addPaid(payment) : this.send(...this.unpaid!)),
      renew: (base) => {
        this.mark(false)
        return base
      },
    })
  }

  /** Without a payment at a gateway. */
  ConfirmAddPostSSR(order: ServicesOrder, request: AddRequest) {
    this.unpaid = [order, request]
    return this.order.confirm()
  }

  /** With the list of bookings: finishes what was paid for at a gateway, and tells of a payment that failed once. */
  async ConfirmPostSSR() {
    const { shell, order } = this
    const { local } = shell.platform
    const begun = latestPayment(local, 'services')
    if (!begun || order.state || shell.root.paying) return
    if (begun.seen && !isReceived(begun)) return forgetPurchase(local)
    this.Booking_RefNo = begun.base.BookRefNo
    this.isAsked = false
    await order.arrive()
    if (order.payment?.outcome.kind === 'unknown') await this.askWithoutResult()
  }

  /** Money that has arrived for services which the agency has not confirmed: nothing else is bought before. */
  get isOpen() {
    const payment = latestPayment(this.shell.platform.local, 'services')
    return payment !== null && isReceived(payment)
  }

  private async addPaid({ outcome }: PaidPayment): Promise<OrderAnswer | null> {
    const { local } = this.shell.platform
    const purchase = readPurchase(local)
    if (!purchase) return { state: 'unanswered' }
    const isOld = purchase.ConfirmationSent && !this.isAsked
    this.isAsked = true
    if (isOld) return { state: 'unanswered' }
    return this.sendPurchase(purchase, outcome.data)
  }

  /** The money may have been taken: the agency finds out, and decides. */
  private async askWithoutResult() {
    const { shell, order } = this
    const { local } = shell.platform
    const purchase = readPurchase(local)
    void shell.dialogs.tell('Unable to Get Payment Status.')
    if (!purchase || purchase.ConfirmationSent) return
    const { ProcessId } = order.payment!.base.Header
    const answer = await this.sendPurchase(purchase, '')
    if (answer?.state !== 'confirmed') return
    finishPayment(local, ProcessId)
    order.close()
  }

  private sendPurchase(purchase: ServicesPurchase, Payment_Data: string) {
    this.mark(true)
    return this.send(purchase, addRequest(purchase, purchase, { Payment_Data }))
  }

  private mark(ConfirmationSent: boolean) {
    const { local } = this.shell.platform
    const purchase = readPurchase(local)
    if (purchase) writePurchase(local, { ...purchase, ConfirmationSent })
  }

  private async send(
    { RetailerId, SubRetailerId, Booking_RefNo }: ServicesOrder,
    request: AddRequest,
  ): Promise<OrderAnswer | null> {
    const { shell, ProcessID: processId } = this
    this.Booking_RefNo = Booking_RefNo
    const outcome: Outcome = await shell.server.post('FlightHistory/AddPostSSR', request, {
      processId,
      headerFields: { RetailerId, SubRetailerId },
    })
    const answer = orderAnswer(outcome)
    if (!answer) shell.tellAnswer(outcome)
    if (answer?.state === 'confirmed' || answer?.state === 'refused') forgetPurchase(shell.platform.local)
    if (answer?.state === 'confirmed') this.added(Booking_RefNo)
    return answer
  }
}
