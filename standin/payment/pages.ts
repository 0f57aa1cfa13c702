/*
 * Builds the HTML on which a person picks how a payment ends, and the frame that such pages share.
 * `paymentPage` works out the result of each ending in advance and writes them all into the page's
 * script, so the browser only has to choose one. Paying first reports the order to the server.
 * Then the choice either leads to the client's address with the result in it or puts the result
 * into local storage for the client to pick up.
 */
import { escapeText } from '../answers'
import { type Ending, type PaymentOrder, resultOf, returnTo, totalOf } from './payment_order'

/**
 * A page on which a person decides how the payment ends. With the client's address the page leads back there;
 * without it, it stands in the client's payment window and leaves the result in its own storage.
 */
export function paymentPage(id: string, order: PaymentOrder, client?: string): Response {
  const { Paymentdata } = order
  // Pay has to stay first, since the page's style colours whichever button is the first in
  // `#choices`.
  const captions: [Ending, string][] = [
    ['paid', 'Pay'],
    ['failed', 'Let it fail'],
    ['pending', 'Leave it pending'],
  ]
  // Without a client, `address` is undefined and `JSON.stringify` leaves the key out, so the
  // page's script takes the way through local storage.
  const choices = captions.map(([ending, caption]) => {
    const result = resultOf(order, ending)
    const address = client && returnTo(client, result)
    return { caption, isPaid: ending === 'paid', result: JSON.stringify(result), address }
  })
  return page(`
    <p>${escapeText(Paymentdata.PGInfo.PaymentType)} · reference ${escapeText(Paymentdata.TransactionPNR)}</p>
    <h1>${escapeText(Paymentdata.CurrencyCode)} ${totalOf(order).toFixed(2)}</h1>
    <div id="choices"></div>
    <button class="quiet">Never answer</button>
    <script>
      const choices = ${JSON.stringify(choices).replaceAll('<', '\\u003c')}
      const leave = (content) => (document.querySelector('main').innerHTML = content)
      document.querySelector('.quiet').onclick = () => leave('<p>The bank is silent.</p>')
      for (const { caption, isPaid, result, address } of choices) {
        const button = document.createElement('button')
        button.textContent = caption
        button.onclick = async () => {
          if (isPaid) await fetch('/agency/pg/Collected?order=${id}')
          if (address) return location.assign(address)
          leave('<p>Taking you back…</p>')
          // The client empties this key after every page that loads.
          localStorage.setItem('mypaymentdata', result)
        }
        document.querySelector('#choices').append(button)
      }
    </script>`)
}

/** A payment that did not begin in the client ends here. */
export const page = (content: string) =>
  new Response(
    `<!doctype html><html lang="en"><meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <title>Harbour Payments</title>
    <link rel="icon" href="data:," />
    <style>
      body { margin: 0; font: 16px system-ui, sans-serif; color: #16213a; background: #f4f6fa }
      main { max-width: 400px; margin: auto; padding: 24px 16px; text-align: center }
      h1 { margin: 8px 0 24px }
      button { display: block; width: 100%; min-height: 48px; margin-top: 12px; font: inherit; font-weight: 600;
        border: 1px solid #b9c3d6; border-radius: 10px; background: #fff }
      #choices button:first-child { color: #fff; background: #1b7f4b; border: 0 }
      .quiet { border: 0; background: none; color: #5b6678 }
    </style>
    <main>${content}</main></html>`,
    { headers: { 'Content-Type': 'text/html; charset=utf-8' } },
  )
