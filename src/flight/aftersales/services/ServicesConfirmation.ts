import { orderAnswer } from '@/checkout/confirm_call'
import { confirmOnce } from '@/checkout/confirm_once'
import type { OrderAnswer, PaidPayment } from '@/checkout/ordered_product'
import { PaidOrder } from '@/checkout/PaidOrder'
import { payAlone } from '@/payment/earlier_payments'
import { unfinishedOrders } from '@/payment/find_orders'
import { idOf, noteOrder } from '@/payment/orders'
import { isFromWallet } from '@/payment/payment_base'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { findCarriedOut } from '../carried_out'
import { mayBeMistaken, mayChange } from '../ticket_change'
import { AirAddPostSSRRequest, isAdded, type ServicesPurchase } from './services_purchase'

/**
 * Has services added to their ticket: at once, or when the traveller comes back from the gateway. The request is sent
 * once; after that only a tap asks for it again.
 */
export class ServicesConfirmation extends Controller {
  readonly order: PaidOrder<unknown, ServicesPurchase>

  constructor(
    private readonly shell: Shell,
    private readonly ProcessID: string,
    /** Shows the booking with its new services. */
    private readonly added: (purchase: ServicesPurchase) => void,
    /** Shows the booking as it stands. */
    private readonly show: (purchase: ServicesPurchase) => void,
  ) {
    super()
    this.order = new PaidOrder(shell, {
      flow: 'services',
      texts: {
        confirming: 'Your services are being added',
        confirmed: 'Your SSR added successfully !',
        unanswered: 'Your services are not confirmed yet',
        again: 'Ask again',
        refused: 'Your services could not be added',
      },
      confirm: (payment) => this.ConfirmAddPostSSR(payment),
      once: (payment, isTapped) => this.findAdded(payment, isTapped),
      renew: async (base) =>
        (await this.isStillWanted(this.order.payment!.details!, base.Header.ProcessId)) ? base : null,
    })
  }

  get Booking_RefNo() {
    return this.order.payment?.base.BookRefNo ?? ''
  }

  /** With the list of bookings: finishes what was ordered before, and tells of a payment that failed once. */
  async ConfirmPostSSR() {
    const { shell, order } = this
    if (order.state || shell.root.paying) return
    const open = unfinishedOrders(shell, 'services').find((one) => idOf(one) !== order.asking)
    if (!open) return
    await order.arrive(idOf(open))
    const { payment } = order
    // From the wallet it would be paid for once more.
    if (payment?.outcome.kind === 'unknown' && !isFromWallet(payment.base)) await this.askWithoutResult()
  }

  /** Asked before services are paid, at every try: whether their ticket can still get them. */
  isStillWanted(purchase: ServicesPurchase, again?: string): Promise<boolean> {
    return mayChange(this.shell, {
      flow: 'services',
      Booking_RefNo: purchase.Booking_RefNo,
      chosen: purchase,
      again,
      processId: this.ProcessID,
      show: () => {
        this.order.close()
        this.show(purchase)
      },
    })
  }

  private async ConfirmAddPostSSR(payment: PaidPayment<ServicesPurchase>): Promise<OrderAnswer | null> {
    const { shell, ProcessID: processId } = this
    const { RetailerId, SubRetailerId } = payment.details!
    const outcome = await shell.server.post('FlightHistory/AddPostSSR', AirAddPostSSRRequest(payment), {
      processId,
      headerFields: { RetailerId, SubRetailerId },
    })
    const answer = orderAnswer(outcome)
    if (answer?.state === 'confirmed') this.added(payment.details!)
    if (!answer) shell.tellAnswer(outcome)
    return answer
  }

  private async findAdded(payment: PaidPayment<ServicesPurchase>, isTapped: boolean) {
    const purchase = payment.details!
    const answer = await findCarriedOut(this.shell, {
      Booking_RefNo: purchase.Booking_RefNo,
      isTapped,
      processId: this.ProcessID,
      isDone: (ticket) => isAdded(ticket, purchase),
    })
    if (answer?.state === 'confirmed') this.added(purchase)
    return answer
  }

  /** The money may have been taken: the agency finds out, and decides. */
  private async askWithoutResult() {
    const { shell, order } = this
    void shell.dialogs.tell('Unable to Get Payment Status.')
    const { outcome } = order.payment!
    const payment = { ...order.payment!, outcome: { kind: 'paid', data: '', text: '' } as const }
    const ask = async () =>
      mayBeMistaken(shell, payment) ? null : confirmOnce(shell, order.product, payment, true)
    const answer = await payAlone(shell, payment.base.BookRefNo, ask, null)
    if (answer?.state === 'confirmed') order.end(answer)
    // The agency has no money for it.
    else if (answer?.state === 'refused') noteOrder(shell.platform.local, idOf(payment), { outcome })
  }
}
