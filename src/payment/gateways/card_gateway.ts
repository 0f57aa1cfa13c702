/*
 * Takes one payment through the card gateway and reports it as charged, with the proof of it, or
 * as unpaid. The options of the checkout are built once from the order and the booking, and then
 * go either to the phone's bridge or to the gateway's script in the page. Both ways end in the
 * same `CheckoutAnswer`, so the caller need not know which one ran.
 */
import { readFlowRecord } from '../payment_details'
import { encodeRecord } from '../base64_record'
import type { Order } from '../orders'
import type { CardCheckoutOptions } from '@/platform/phone_bridge'
import { smallestUnits } from '@/platform/smallest_units'
import type { Shell } from '@/shell/shell'
import type { CheckoutAnswer, CheckoutOrder } from './gateway_order'

/** The gateway's answer for money it has taken, in its own names. */
interface Charge {
  razorpay_order_id: string
  razorpay_payment_id: string
  razorpay_signature: string
}

interface WebOptions extends CardCheckoutOptions {
  handler(charge: Charge): void
  modal: { ondismiss(): void }
}

declare global {
  interface Window {
    Razorpay?: new (options: WebOptions) => { open(): void }
  }
}

/** Cards, UPI, net banking, wallets and EMI: the phone's own checkout, or the gateway's web checkout elsewhere. */
export async function OpenRazor(
  shell: Shell,
  order: CheckoutOrder,
  { base }: Order,
): Promise<CheckoutAnswer> {
  const { ProcessId } = base.Header
  const { ChannelId, CallbackURL } = shell.Config
  const options = cardOptions(order, {
    issuer: readFlowRecord(shell.platform.local, base)?.Issuer,
    currency: base.CurrencyCode || 'INR',
    image: shell.Config.ShareLogo,
  })
  // Renames the gateway's fields for the proof; the phone's answer and the web handler both pass
  // through here.
  const charged = (charge: Charge): CheckoutAnswer => ({
    kind: 'charged',
    proof: {
      Order_ID: charge.razorpay_order_id,
      Payment_ID: charge.razorpay_payment_id,
      Signature_ID: charge.razorpay_signature,
      TravelType: base.TravelType,
      PaymentTypeCode: order.PGInfo.PaymentTypeCode,
    },
  })
  if (ChannelId === '4') {
    const answer = await shell.platform.phone.openCardCheckout(options)
    return answer.paid ? charged(answer) : { kind: 'unpaid', text: answer.description }
  }

  // A copy, so that the header kept with the order stays as it was.
  const header = { ...base.Header, ProductID: order.ModuleID, CheckerMaker: '' }
  // Starts with the bare process id because it is appended directly to `CallbackURL`.
  const callback = `${ProcessId}&ID=${encodeRecord(JSON.stringify(header))}&TType=${order.TransactionType}`
  // Settled by whichever comes first, the charge or the closing of the dialog; a later call
  // changes nothing. If the gateway's script has not been loaded, the constructor call throws and
  // the promise is rejected.
  return new Promise((resolve) => {
    new window.Razorpay!({
      ...options,
      notes: { address: 'note value' },
      callback_url: CallbackURL + callback,
      redirect: true,
      handler: (charge) => resolve(charged(charge)),
      modal: { ondismiss: () => resolve({ kind: 'unpaid', text: '' }) },
    }).open()
  })
}

interface CardSurroundings {
  /** The one bank or lender that a deal asks for. */
  issuer?: string
  /**
   * Decides the factor for the amount too, so it has to be the currency that `BookingAmount` is
   * in.
   */
  currency: string
  image: string
}

/** What the checkout shows and takes: the one method that was chosen, in the currency of the booking. */
function cardOptions(order: CheckoutOrder, { issuer, currency, image }: CardSurroundings) {
  const caption = `Pay using ${order.PaymentTypeDesc}`
  // The gateway gets a whole number of the smallest units: with 100 to the unit, 19.99 gives
  // 1998.9999999999998, which is rounded to 1999. The default blocks are off, so the single block
  // with the chosen method is all that is offered.
  return {
    key: order.PaymentKey,
    order_id: order.PaymentHash,
    amount: Math.round(Number(order.BookingAmount) * smallestUnits(currency)),
    currency,
    name: order.PaymentTypeDesc,
    description: caption,
    image,
    config: {
      display: {
        blocks: { code: { name: caption, instruments: [instrument(order.UDF5, issuer)] } },
        // The code on show could be paid from any bank.
        hide: issuer ? [{ method: 'upi', flows: ['qr'] }] : undefined,
        sequence: ['block.code'],
        preferences: { show_default_blocks: false },
      },
    },
    prefill: { email: order.CustomerEmail, contact: order.CustomerMobile },
    theme: { color: '#227af8' },
    remember_customer: false,
  }
}

function instrument(method: string, issuer?: string) {
  // Credit and debit are one method to the gateway, told apart by `types`: 'credit' becomes method
  // 'card' with types ['credit'].
  if (method === 'credit' || method === 'debit')
    return { method: 'card', types: [method], issuers: issuer ? [issuer] : undefined }
  // The lender goes under `providers` here, not under `issuers` as for cards.
  if (method === 'cardless_emi') return { method, providers: issuer ? [issuer] : undefined }
  // Other methods carry no issuer; for them a deal's bank only hides the QR code in `cardOptions`.
  return { method }
}
