import { CL } from '@/localisation/localisation'
import type { BrowserWindow } from '@/platform/phone_bridge'
import type { Shell } from '@/shell/shell'
import { holdPaymentWindow } from './open_window'
import type { Order } from './orders'
import { isOfAnother } from './payment_result'

const READ_EVERY = 1000
const RESULT_KEY = 'mypaymentdata'
const RESULT = `localStorage.getItem('${RESULT_KEY}')`

/**
 * Takes the payment to the agency's payment server in a window over the client, and waits for the result record
 * that the server's return page leaves in its own storage. Gives its text, or nothing when the window is closed,
 * cannot load or stays without a result for too long. Windows of other tabs find their results in the same place.
 */
export function showPaymentWindow(shell: Shell, order: Order, PAYMENTINFO: string): Promise<string | null> {
  const { platform, Config, href } = shell
  const { base } = order
  const isForeign = (result: string) => isOfAnother(platform.local, order, result)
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
      if (result && !isForeign(result)) end(result)
      else if (platform.now().getTime() > giveUpAt) end(null)
    }
    opened.on('loadstop', () => {
      void awaitResult(opened, isForeign)
      if (reading) return
      giveUpAt = platform.now().getTime() + Config.PgTimeout * 60_000
      reading = setInterval(read, READ_EVERY)
    })
    opened.on('loaderror', () => end(null))
    opened.on('exit', () => end(null))
  })
}

/** From now on a result counts. One that an earlier payment has left goes, but for that of another tab. */
async function awaitResult(opened: BrowserWindow, isForeign: (result: string) => boolean) {
  const left = await run(opened, `(window.leftResult = ${RESULT} || '')`)
  if (typeof left !== 'string' || !left || isForeign(left)) return
  const clear = `localStorage.setItem('${RESULT_KEY}', ''), (window.leftResult = '')`
  await run(opened, `window.leftResult === ${RESULT} && (${clear})`)
}

/**
 * Only pages of the payment server may say how a payment ended: any page can be in the window. One that is still
 * loading may hold the result of an earlier payment.
 */
async function readResult(opened: BrowserWindow, host: string): Promise<string | null> {
  const isNew = `window.leftResult !== undefined && window.leftResult !== ${RESULT}`
  const result = await run(opened, `location.host === ${JSON.stringify(host)} && ${isNew} ? ${RESULT} : ''`)
  return typeof result === 'string' && result ? result : null
}

/** A page that cannot be reached, such as one that is just loading, gives nothing. */
const run = (opened: BrowserWindow, code: string) => opened.executeScript(code).catch(() => undefined)
