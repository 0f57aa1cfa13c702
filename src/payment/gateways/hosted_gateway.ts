/*
 * Hands the booking server's order to the checkout that a loaded script puts on the window, and
 * turns its callback into a CheckoutAnswer. The promise stays open until one of the two handlers
 * is called; payAtCheckout waits for it and has the outcome settled.
 */
import type { Shell } from '@/shell/shell'
import type { CheckoutAnswer, CheckoutOrder } from './gateway_order'

interface Handlers {
  responseHandler(answer: { response: { txnStatus?: string; txnMessage?: string } }): void
  catchException(error: { message?: string }): void
}

declare global {
  interface Window {
    bolt?: { launch(payment: Record<string, unknown>, handlers: Handlers): void }
  }
}

/** The gateway's hosted checkout, over the client's page. */
export async function OpenPayU(_shell: Shell, order: CheckoutOrder): Promise<CheckoutAnswer> {
  const payment = {
    key: order.PaymentKey,
    txnid: order.TransactionPNR,
    hash: order.PaymentHash,
    amount: order.GrossAmount,
    firstname: order.CustomerName,
    email: order.CustomerEmail,
    phone: order.CustomerMobile,
    productinfo: order.BookingInfo,
    udf5: order.UDF5,
    surl: order.ReturnURL,
    furl: order.ReturnURL,
    enforce_paymethod: order.UDF5,
  }
  // If launch throws, the promise rejects and payAtCheckout makes an unknown outcome of it.
  return new Promise((resolve) => {
    window.bolt!.launch(payment, {
      responseHandler: ({ response }) => {
        const text = response.txnMessage ?? ''
        // Compared in capitals, so "cancel" counts as CANCEL; a missing or unfamiliar status falls
        // through to unpaid.
        const status = response.txnStatus?.toUpperCase()
        if (status === 'SUCCESS') resolve({ kind: 'paid', data: JSON.stringify(response), text })
        else if (status === 'PENDING') resolve({ kind: 'pending', text })
        else resolve({ kind: status === 'CANCEL' ? 'cancelled' : 'unpaid', text })
      },
      // It may have failed before or after the money went.
      catchException: ({ message }) => resolve({ kind: 'unknown', text: message }),
    })
  })
}
