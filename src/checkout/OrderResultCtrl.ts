import { findOrder, isOfTab, isToTell, unmarkTab } from '@/payment/find_orders'
import { idOf, readOrder, type Order } from '@/payment/orders'
import { markShown } from '@/shell/page_flow'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { OrderedProduct } from './ordered_product'
import { PaidOrder } from './PaidOrder'

/** The screen that tells what became of something that was held and paid for: once, and again after a reload. */
export class OrderResultCtrl<Data, Details> extends Controller {
  readonly order: PaidOrder<Data, Details>

  constructor(
    protected readonly shell: Shell,
    product: OrderedProduct<Data, Details>,
    /** Where another one is searched for. */
    private readonly search: string,
  ) {
    super()
    this.order = new PaidOrder(shell, product)
  }

  /** Takes what the order is about, to be shown beside how it stands. */
  protected take(_order: Order<Details>) {}
  /** Removes the product's own record: it names those who travel. */
  protected forget(_processId: string) {}

  async start() {
    const { shell, order } = this
    const found = findOrder(shell, order.product.flow) as Order<Details> | null
    // A result that was left is not shown again by itself.
    if (!found || (found.endedAt && !isOfTab(shell, found))) return shell.LoadPage(this.search)
    if (!isToTell(shell, found)) return order.product.chooseAgain?.(found.base)
    this.take(found)
    markShown(shell.platform.local)
    await order.arrive(idOf(found))
  }

  back() {
    this.BookAnother()
  }

  /** "Book Another": what is done leaves nothing private behind. */
  BookAnother() {
    const { shell, order } = this
    const processId = order.payment && idOf(order.payment)
    if (processId && readOrder(shell.platform.local, processId)?.endedAt) {
      this.forget(processId)
      unmarkTab(shell)
    }
    shell.LoadPage(this.search)
  }
}
