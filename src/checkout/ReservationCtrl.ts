import { watch } from 'vue'
import { isOfUser, showOrder } from '@/payment/find_orders'
import { idOf, isPastChanging, readOrder, type Order } from '@/payment/orders'
import type { PaymentBase } from '@/payment/payment_base'
import type { PaymentChoice } from '@/payment/payment_choice'
import { paymentFlows, type FlowName } from '@/payment/payment_flows'
import { isNotBought } from '@/payment/earlier_payments'
import { flowStep } from '@/shell/page_flow'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { ContactDetails } from '@/travellers/ContactDetails'
import type { TravellerForms } from '@/travellers/TravellerForms'
import {
  keepOrdered,
  keepTyped,
  orderedTravellers,
  readOrdered,
  takeTyped,
  typedTravellers,
} from '@/travellers/typed_travellers'
import type { Deals } from './deals/Deals'
import { handOver, hasLapsed, isTotalAgreed, type Ordered } from './hand_over'

/** What a hotel or an operator holds until it is paid. */
export type Held<Details> = Ordered<Details> & { details: Details; orderedAt: number }

/** A room or seats on the way to the payment. */
export interface Reservation<Details> {
  readonly ProcessID: string
  readonly contact: ContactDetails
  readonly travellers: TravellerForms
  readonly deals: Deals
  readonly payment: PaymentChoice
  /** What is charged, with the gateway's fee. */
  readonly payable: number
  /** What it is and for whom, by which it is known again when it is booked once more. */
  readonly purchase: string
  /** Once it is held nothing of it can be changed any more. */
  ordered: Held<Details> | null
  findDeals(): Promise<void>
}

const steps = ['contact', 'travellers', 'payment'] as const

/**
 * The booking screen of products that are held until they are paid: from what was chosen to its payment, in three steps.
 * A product says what is booked, how it is held, and what it keeps of that.
 */
export abstract class ReservationCtrl<Details, Booking extends Reservation<Details>> extends Controller {
  step: (typeof steps)[number] = 'contact'
  /** Nothing until it is known what is booked. */
  booking: Booking | null = null
  /** "REVIEW YOUR BOOKING" */
  reviewing = false
  /** For what the travellers are typed, who are there again after a reload. */
  private typedFor = ''

  constructor(
    protected readonly shell: Shell,
    private readonly flow: FlowName,
  ) {
    super()
  }

  /** Has it held. Nothing, after saying why, when nobody does. */
  protected abstract hold(booking: Booking): Promise<Held<Details> | null>
  /** Writes the product's own record of what is held. */
  protected abstract keep(details: Details, base: PaymentBase): boolean
  /** Back to the results for something else. */
  protected abstract leave(): void

  /**
   * Whether something was chosen that can be booked here; else the search opens, or the screen that shows what was or is
   * being paid. What this tab has chosen (`isOfTab`) can be booked whatever another one does meanwhile.
   */
  protected isToBook(order: Order | null, search: string, isOfTab = false): boolean {
    const { shell, flow } = this
    const step = flowStep(shell.platform.local)
    if (order && isPastChanging(order)) showOrder(shell, order)
    else if (isOfTab || step === 'choosing') return true
    else shell.LoadPage(step === 'paying' ? paymentFlows[flow].returns('') : search)
    return false
  }

  /** Opens the booking, with the travellers of its order where it was ordered before. */
  protected open(booking: Booking, order: Order<Details> | null, typedFor = booking.ProcessID) {
    const { shell } = this
    const { local, run } = shell.platform
    this.booking = booking
    this.typedFor = typedFor
    void booking.payment.InitPG()
    const ordered = order && isOfUser(shell, order) ? readOrdered(local, idOf(order)) : undefined
    takeTyped(run, typedFor, booking, ordered)
    watch(
      () => typedTravellers(typedFor, booking),
      (typed) => keepTyped(run, typed),
      { deep: true },
    )
    watch(
      () => shell.root.UserInfo,
      () => {
        booking.contact.fillFromUser()
        if (booking.ordered) {
          booking.ordered = stillHeld(shell, this.readOrder())
          if (!booking.ordered) void booking.findDeals()
        } else void this.findLostDeals()
      },
    )
    if (booking.ordered) this.step = 'payment'
    else void booking.findDeals()
  }

  /** To the step before, where everything stands as it was typed; from the first one to the results. */
  back() {
    const { booking, step } = this
    // Whoever leaves while it is being held does not learn of it.
    if (this.busy) return
    if (this.reviewing) this.reviewing = false
    else if (!booking || booking.ordered || step === 'contact') this.leave()
    else this.step = steps[steps.indexOf(step) - 1]!
  }

  /** To the next step; after the last one everything is shown once more. */
  async BookingContinue() {
    const { contact, travellers } = this.booking!
    if (this.step === 'payment') return void (await this.doOnce(() => this.review()))
    if (this.step === 'contact' ? contact.check() : travellers.check()) return
    this.step = steps[steps.indexOf(this.step) + 1]!
    void this.findLostDeals()
  }

  /** Without them it would be dearer, and no code could be typed. */
  private async findLostDeals() {
    const { deals, ordered } = this.booking!
    if (deals.unanswered && !ordered) await this.booking!.findDeals()
  }

  /** Everything once more, with all that will be charged. */
  private async review() {
    const booking = this.booking!
    const { payment, ordered } = booking
    if (!payment.isChosen()) return
    if (ordered && hasLapsed(this.shell, ordered.orderedAt)) {
      booking.ordered = null
      await booking.findDeals()
    } else await this.findLostDeals()
    this.reviewing = this.isComplete() && (await payment.settle())
  }

  /** Whether it is held, or could be; shows what is missing for that. */
  private isComplete(): boolean {
    const booking = this.booking!
    if (booking.ordered) return true
    const missing = booking.contact.check() ? 'contact' : booking.travellers.check() ? 'travellers' : null
    if (missing) Object.assign(this, { step: missing, reviewing: false })
    return !missing
  }

  /** "Book Ticket": has it held, unless it is, and hands it to its payment. */
  async BookTicket() {
    await this.doOnce(async () => {
      const { shell, flow } = this
      const booking = this.booking!
      const { payment, deals, purchase, ProcessID: processId } = booking
      const order = this.readOrder()
      // Another tab has gone further with it.
      if (order && isPastChanging(order)) return showOrder(shell, order)
      if (!this.isComplete() || !(await isNotBought(shell, { flow, purchase, processId }))) return
      if (!(await isTotalAgreed(shell, payment, () => booking.payable, 'INR'))) return
      booking.ordered ??= await deals.keepWhile(() => this.order(booking))
      const { ordered } = booking
      if (!ordered) return
      // It was held before, and the review has stood open for long.
      if (hasLapsed(shell, ordered.orderedAt)) return this.review()
      this.reviewing = false
      await handOver(shell, flow, payment, ordered, (base) => {
        const isKept = this.keep(ordered.details, base)
        if (!isKept) void shell.dialogs.tellNoRoom('booking')
        return isKept
      })
    })
  }

  private async order(booking: Booking): Promise<Held<Details> | null> {
    const held = await this.hold(booking)
    const typed = orderedTravellers(this.typedFor, booking)
    if (held) keepOrdered(this.shell.platform.local, booking.ProcessID, typed)
    return held
  }

  private readOrder() {
    return readOrder<Details>(this.shell.platform.local, this.booking!.ProcessID)
  }
}

/** What was ordered before and can still be paid for; nothing, after saying so, once it is given up. */
export function stillHeld<Details>(shell: Shell, order: Order<Details> | null): Held<Details> | null {
  if (!order?.details) return null
  // Somebody else has logged in, and orders anew.
  if (shell.root.UserInfo && !isOfUser(shell, order)) return null
  // A guest's is held on the agency's own account, from which no agent's wallet pays.
  if (shell.isAgent && !order.owner) return null
  if (hasLapsed(shell, order.orderedAt)) return null
  const { title, purchase, details, owner, orderedAt, base } = order
  const { Header, CustomerMobile, CustomerName, CustomerEmail, BookRefNo, TotalAmount } = base
  const facts = { Header, CustomerMobile, CustomerName, CustomerEmail, BookRefNo, TotalAmount }
  return { title, purchase, details, owner, orderedAt, ...facts }
}
