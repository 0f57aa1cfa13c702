import { CL } from '@/localisation/localisation'
import type { BrowserWindow } from '@/platform/phone_bridge'
import type { Shell } from '@/shell/shell'
import type { PaymentBase } from './payment_base'
import { holdPaymentWindow } from './open_window'

const READ_EVERY = 1000
const RESULT_KEY = 'mypaymentdata'

/**
 * Takes the payment to the agency's payment server in a window over the client, and waits for the result record
 * that the server's return page leaves in its own storage. Gives its text, or nothing when the window is closed,
 * cannot load or stays without a result for too long.
 */
export function showPaymentWindow(
  shell: Shell,
  base: PaymentBase,
  PAYMENTINFO: string,
): Promise<string | null> {
  const { platform, Config, href } = shell
  const opened = platform.phone.openWindow(base.PostURL, {
    post: { PAYMENTINFO },
    title: CL('Payment'),
    fresh: true,
    guarded: true,
  })
  holdPaymentWindow(opened)
  const host = Config.PaymentHost || new URL(base.PostURL, href).host
  return new Promise((resolve) => {
    let reading: ReturnType<typeof setInterval> | undefined
    let giveUpAt = Infinity
    const end = (result: string | null) => {
      clearInterval(reading)
      resolve(result)
      opened.close()
    }
    const read = async () => {
      const result = await readResult(opened, host)
      if (result) end(result)
      else if (platform.now().getTime() > giveUpAt) end(null)
    }
    opened.on('loadstop', () => {
      void run(opened, `localStorage.setItem('${RESULT_KEY}', ''), (window.isEmptied = true)`)
      if (reading) return
      giveUpAt = platform.now().getTime() + Config.PgTimeout * 60_000
      reading = setInterval(read, READ_EVERY)
    })
    opened.on('loaderror', () => end(null))
    opened.on('exit', () => end(null))
  })
}

/**
 * Only pages of the payment server may say how a payment ended: any page can be in the window. One that is still
 * loading may hold the result of an earlier payment.
 */
async function readResult(opened: BrowserWindow, host: string): Promise<string | null> {
  const result = await run(
    opened,
    `window.isEmptied && location.host === ${JSON.stringify(host)} ? localStorage.getItem('${RESULT_KEY}') : ''`,
  )
  return typeof result === 'string' && result ? result : null
}

/** A page that cannot be reached, such as one that is just loading, gives nothing. */
const run = (opened: BrowserWindow, code: string) => opened.executeScript(code).catch(() => undefined)
