/*
 * Shows a payment panel in the browser and turns the user's choice into a checkout answer. Paying
 * and cancelling both go through one function, which removes the panel and resolves the promise.
 */
import { button, element, openPanel } from './browser_window'
import type { CardCheckoutAnswer, CardCheckoutOptions } from './phone_bridge'
import { smallestUnits } from './smallest_units'

/** Stands in the place of the gateway's plug-in: shows what would be paid and lets the user decide. */
export function openBrowserCheckout(options: CardCheckoutOptions): Promise<CardCheckoutAnswer> {
  return new Promise((resolve) => {
    // The amount comes in the currency's smallest units: at 100 to the unit, 15000000 is shown as
    // 1,50,000.00.
    const amount = (options.amount / smallestUnits(options.currency)).toLocaleString('en-IN', {
      style: 'currency',
      currency: options.currency,
    })
    const answer = (result: CardCheckoutAnswer) => {
      remove()
      resolve(result)
    }
    const cancel = () => answer({ paid: false, description: 'Payment processing cancelled by user' })
    const pay = () =>
      answer({
        paid: true,
        razorpay_order_id: options.order_id,
        razorpay_payment_id: `pay_${options.order_id}`,
        razorpay_signature: `signed_${options.order_id}`,
      })
    const content = element('div', 'phone-checkout')
    content.append(
      element('strong', 'phone-checkout__amount', amount),
      element('p', '', options.description),
      button(`Pay ${amount}`, pay),
    )
    // Closing the panel, also with the back key, counts as cancelling, so the caller still gets
    // its answer.
    const { remove } = openPanel('Card checkout', content, cancel)
  })
}
