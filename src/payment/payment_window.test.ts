/*
 * Follows a payment through its phone window, from opening to the return screen. The tests fire
 * the window's load events, write results into a page of their own and move a fake clock, because
 * the payment looks into the page repeatedly while it waits. They check which result ends the
 * payment, which is left alone or cleared away, and that an ending without a readable result
 * leaves the order open.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { payBase, resultText } from '../../standin/payment/payment_fixture'
import { testClient } from '../../standin/test_client'
import { returnedResult } from './payment_outcome'
import { readPaymentOutcome } from './payment_result'
import { readOpenOrder, readOrder } from './orders'
import type { MemoryWindow } from '@/platform/memory_phone'
import { openPaymentWindow } from './open_window'
import { InitiatePayment } from './payment_road'

const redirect = { isRedirect: true }

describe('the payment window', () => {
  beforeEach(() => void vi.useFakeTimers())

  /** Starts a visa payment and lets the window's page hold what `page` says. */
  async function openWindow(page = { host: 'app.example', value: '' }) {
    const client = testClient()
    const payment = InitiatePayment(client.shell, await payBase(client.shell, 'visa', redirect))
    const opened = client.phone.windows[0]!
    showPage(opened, page)
    // The payment has to be inside an object: returned by itself from an async function it would
    // be awaited, and no test could go on to give the window its result.
    return { ...client, page, payment, opened }
  }

  function showPage(opened: MemoryWindow, page: { host: string; value: string }) {
    const localStorage = {
      getItem: () => page.value,
      setItem: (_: string, value: string) => (page.value = value),
    }
    // Code for the window comes as text. It is evaluated with the page object as both window and
    // location, so location.host is page.host, and with a storage that holds one value whatever
    // the key. A test can change page.value later, and the next run sees it.
    opened.run = (code) =>
      new Function('window', 'location', 'localStorage', `return ${code}`)(page, page, localStorage)
  }

  test('gives the result that the payment server leaves, at this payment’s own return screen', async () => {
    const { address, opened, page, payment, local } = await openWindow()
    expect(opened.options.post).toHaveProperty('PAYMENTINFO')
    opened.fire('loadstop')
    // A second page load must not disturb the payment, nor may two seconds without a result end
    // it.
    opened.fire('loadstop')
    await vi.advanceTimersByTimeAsync(2000)
    expect(openPaymentWindow()).toBe(opened)
    page.value = resultText(1, { StatusDesc: 'Thank you', PayUResponse: { id: 7 } })
    await vi.advanceTimersByTimeAsync(1000)
    await payment
    expect(openPaymentWindow()).toBeNull()
    expect(address.opened).toHaveLength(1)
    expect(address.opened[0]).toMatch(/^#VisaConfirmation\/refno=flow1\?PAYMENTDATA=/)
    expect(returnedResult(address.href())).toBe(page.value)
    expect(readOrder(local, 'flow1')!.outcome).toEqual({
      kind: 'paid',
      data: '{"id":7}',
      text: 'Thank you',
    })
  })

  test.each<[string, (client: Awaited<ReturnType<typeof openWindow>>) => unknown]>([
    ['the user closes it', ({ opened }) => opened.close()],
    ['its page cannot load', ({ opened }) => opened.fire('loaderror')],
    [
      'nothing comes for seven minutes',
      ({ opened }) => (opened.fire('loadstop'), vi.advanceTimersByTimeAsync(7 * 60_000 + 1001)),
    ],
    [
      'the result cannot be read',
      ({ opened, page }) => {
        opened.fire('loadstop')
        page.value = 'thanks'
        return vi.advanceTimersByTimeAsync(1000)
      },
    ],
  ])('leaves the outcome open when %s', async (_, happen) => {
    const client = await openWindow()
    await happen(client)
    await client.payment
    expect(client.opened.open).toBe(false)
    // No PAYMENTDATA is added without a readable result. settlePayment keeps nothing for unknown,
    // so the order stays open for another try.
    expect(client.address.opened).toEqual(['#VisaConfirmation/refno=flow1'])
    expect((await readPaymentOutcome(client.shell, 'visa', 'flow1'))!.outcome).toEqual({ kind: 'unknown' })
    expect(readOpenOrder(client.local, 'flow1')).not.toBeNull()
  })

  test('believes no page of another host', async () => {
    const { address, opened, page } = await openWindow({ host: 'thief.example', value: '' })
    opened.fire('loadstop')
    // The result itself would count as paid, but the page's host is not app.example, so the
    // payment goes on waiting.
    page.value = resultText(1)
    await vi.advanceTimersByTimeAsync(5000)
    expect(address.opened).toEqual([])
    opened.close()
  })

  test('takes no result that an earlier payment has left, however long the page loads', async () => {
    const { address, opened } = await openWindow()
    opened.fire('loadstop')
    const page = { host: 'app.example', value: resultText(1) }
    // This page holds an old result and has not fired loadstop yet. Until then it is not taken,
    // and afterwards it is emptied.
    showPage(opened, page)
    await vi.advanceTimersByTimeAsync(5000)
    expect(address.opened).toEqual([])
    opened.fire('loadstop')
    await vi.advanceTimersByTimeAsync(1000)
    expect([page.value, address.opened]).toEqual(['', []])
    opened.close()
  })

  // By the scores in isOfAnother the other order wins each time, this one's reference being REF1.
  // 'REF12-3' contains REF12 and REF1, which gives 5 against 4. A return address alone gives 0.5
  // against 0, and on top of the same reference 4.5 against 4.
  test.each<[string, reference: string, result: object]>([
    ['another order', 'OTHER1', { PayUResponse: { txnid: 'other1' } }],
    ['one whose reference begins like this one’s', 'REF12', { PayUResponse: { txnid: 'REF12-3' } }],
    ['another order by its return address alone', 'OTHER1', { ReturnURL: '#PaymentCollection' }],
    [
      'another order for the same booking',
      'REF1',
      { ReturnURL: '#PaymentCollection', PayUResponse: { txnid: 'REF1' } },
    ],
  ])('leaves a result that names %s to the tab that waits for it', async (_, BookRefNo, named) => {
    const { address, opened, page, payment, shell } = await openWindow()
    await payBase(shell, 'link', redirect, { Header: shell.GetHeader('flow2'), BookRefNo })
    opened.fire('loadstop')
    await vi.advanceTimersByTimeAsync(1000)
    const theirs = resultText(1, named)
    page.value = theirs
    await vi.advanceTimersByTimeAsync(1000)
    opened.fire('loadstop')
    await vi.advanceTimersByTimeAsync(1000)
    expect([page.value, opened.open]).toEqual([theirs, true])
    // Now the result names REF1. Even where both orders have that reference the score is 4 to 4,
    // and a tie does not make it another's.
    page.value = resultText(1, { PayUResponse: { txnid: 'REF1' } })
    await vi.advanceTimersByTimeAsync(1000)
    await payment
    expect(address.opened).toHaveLength(1)
  })

  test('the payment window leaves six minutes to pay', async () => {
    const { shell, phone } = testClient()
    void InitiatePayment(shell, await payBase(shell, 'visa', redirect))
    const opened = phone.windows[0]!
    opened.fire('loadstop')
    // Six minutes must not end the payment, while the case above expects it to have ended just
    // after seven.
    await vi.advanceTimersByTimeAsync(6 * 60_000)
    expect(opened.open).toBe(true)
    opened.close()
  })
})
