import { onItsAccount } from '@/checkout/confirm_call'
import type { OrderAnswer, OrderedProduct, PaidPayment } from '@/checkout/ordered_product'
import type { Order } from '@/payment/orders'
import { Controller } from '@/shell/screen'
import { errorOf, isLoginMissing, type Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { askEntries, postAddOns, readEntries } from './add_on_requests'

const FAILED = "Oops, Your VAS Booking didn't go through,"
const FOLLOWS =
  'Our Backend team will try to confirm the booking offline and send an Email Confirmation to you within 20 minutes.'

/** Has paid add-ons issued. */
export class AddOnIssue extends Controller implements OrderedProduct {
  readonly flow = 'addOn'
  readonly texts = {
    confirming: 'Adding your add-ons to the booking',
    confirmed: 'Booking Success',
    pending: 'Booking Pending',
    refused: 'Booking Pending',
    unanswered: 'Your add-ons are not confirmed yet',
    again: 'Ask again',
  }
  /** Of the booking, once it is known. */
  BookingRefNo = ''
  /** Of the add-ons' order. */
  VasRefNo = ''

  constructor(private readonly shell: Shell) {
    super()
  }

  /** The agency issues what has been paid, also where the client knows nothing of the money. */
  async find(order: Order): Promise<OrderAnswer | null> {
    const answer = await this.confirm({ ...order, outcome: { kind: 'paid', data: '', text: '' } })
    return answer?.state === 'confirmed' ? answer : null
  }

  /** Only what the booking does not have yet is issued, however often this is asked for. */
  async confirm(payment: PaidPayment): Promise<OrderAnswer | null> {
    const { shell, VasRefNo } = this
    const onAccount = onItsAccount(shell, payment)
    const found = await askEntries(shell, VasRefNo, onAccount)
    if (found.kind !== 'success') return failed(found, payment)
    const entries = readEntries(found.data)
    if (!entries.length)
      return failed({ ...found, text: 'No add-ons were found for this reference.' }, payment)
    this.BookingRefNo = entries[0]!.RefNo
    const open = entries.filter(({ isIssued }) => !isIssued).map(({ VasRefno }) => VasRefno)
    if (!open.length) return { state: 'confirmed', data: null }
    const request = { RefNo: this.BookingRefNo, VasRefnofield: [...new Set(open)] }
    const answer = await postAddOns(shell, 'FlightHistory/VasTicketing', request, onAccount)
    if (answer.kind === 'success') return { state: 'confirmed', data: null }
    if (answer.kind === 'noAnswer') return { state: 'unanswered' }
    if (isLoginMissing(answer)) return null
    const isPaid = hasPaid(payment) ? 'Your Payment has been received by us,' : ''
    return { state: 'pending', text: [FAILED, isPaid, FOLLOWS].filter(Boolean).join(' ') }
  }
}

/** Here and now; the agency's own links are for what has been paid elsewhere. */
const hasPaid = ({ base }: Order) => Number(base.TotalAmount) > 0

/** Nothing was issued yet: after a payment it is asked for again. */
function failed(answer: Outcome, payment: PaidPayment): OrderAnswer | null {
  if (isLoginMissing(answer)) return null
  return hasPaid(payment) || answer.kind === 'noAnswer'
    ? { state: 'unanswered', text: answer.text }
    : { state: 'refused', error: errorOf(answer) }
}
