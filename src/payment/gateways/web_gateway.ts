import type { Shell } from '@/shell/shell'
import type { CheckoutAnswer, CheckoutOrder } from './gateway_order'

/** The gateway tells the payment server by itself; its own word should get there first. */
const POST_AFTER = 5000

type Answer = { status?: string; error_Message?: string } & Record<string, unknown>

declare global {
  interface Window {
    EasebuzzCheckout?: new (
      key: string,
      environment: string,
    ) => {
      initiatePayment(options: { access_key: string; theme: string; onResponse(answer: Answer): void }): void
    }
  }
}

/** The gateway's web checkout. What it answers goes to the payment server, which takes the user on. */
export async function OpenEasebuzz(shell: Shell, order: CheckoutOrder): Promise<CheckoutAnswer> {
  if (!order.PostURL) return { kind: 'cancelled', text: 'Please try later' }
  const { WebEnvironment, CallEasebuzzbackURL } = shell.Config.Checkouts
  return new Promise((resolve) => {
    new window.EasebuzzCheckout!(order.PaymentKey, WebEnvironment).initiatePayment({
      access_key: order.PostURL,
      theme: '#6200ea',
      onResponse: (answer) => {
        if (answer.status === 'userCancelled') return resolve({ kind: 'cancelled', text: '' })
        if (answer.status !== 'success' && answer.status !== 'failure') return resolve({ kind: 'unknown' })
        if (answer.status === 'success') shell.root.paying = 'received'
        void shell.hold(async () => {
          await new Promise((goOn) => setTimeout(goOn, POST_AFTER))
          fnPageRedirection(shell, `${CallEasebuzzbackURL}?id=EASEBUZZ`, answer)
          resolve(null)
        })
      },
    })
  })
}

const ANSWER_FIELDS =
  'txnid udf1 udf6 udf3 furl productinfo email udf4 status hash firstname surl error_Message phone easepayid key ' +
  'udf8 udf10 payment_source card_type amount udf2 udf5 mode udf7 error udf9'
const ALWAYS_EMPTY = ['udf4', 'udf7', 'udf8', 'udf9', 'udf10']

/** Posts the checkout's answer; the payment server reads the fields in this order. */
function fnPageRedirection(shell: Shell, address: string, answer: Answer) {
  const fields = ANSWER_FIELDS.split(' ').map((name) => [
    name,
    ALWAYS_EMPTY.includes(name) ? '' : answer[name],
  ])
  shell.open(address, Object.fromEntries(fields))
}
