/*
 * Checks which payment records count as open and which a new one displaces, against a store in
 * memory. The payments are written with beginPayment and read back through isPaymentOpen and
 * openPayments, with the time passed in, so no test depends on the clock.
 */
import { expect, test } from 'vitest'
import { memoryStore } from '@/platform/storage'
import { payBase } from '../../standin/payment/payment_fixture'
import { testClient } from '../../standin/test_client'
import type { PaymentOutcome } from './payment_outcome'
import { beginPayment, finishPayment, isPaymentOpen, openPayments } from './running_payment'

const DAY = 86_400_000

// A paid outcome stays open, because its product may not have used the result yet; only an unpaid
// one closes the payment.
test.each<[PaymentOutcome | undefined, boolean]>([
  [undefined, true],
  [{ kind: 'pending', text: '' }, true],
  [{ kind: 'paid', data: '', text: '' }, true],
  [{ kind: 'unpaid', text: '' }, false],
])('a payment with the outcome %j is open: %s', async (outcome, isOpen) => {
  const local = memoryStore()
  const { shell } = testClient()
  beginPayment(local, { base: await payBase(shell, 'visa'), startedAt: 0, outcome })
  expect(isPaymentOpen(local, 'flow1', DAY)).toBe(isOpen)
  expect(isPaymentOpen(local, 'flow2', DAY)).toBe(false)
  // Records count for 60 days from startedAt, here 0, so on day 61 even a paid one is closed.
  expect(isPaymentOpen(local, 'flow1', 61 * DAY)).toBe(false)
  finishPayment(local, 'flow1')
  expect(openPayments(local, 0)).toEqual([])
})

test('another attempt for the same booking takes the place of the first, also from another screen', async () => {
  const local = memoryStore()
  const { shell } = testClient()
  const other = await payBase(shell, 'link', {}, { Header: shell.GetHeader('flow2'), BookRefNo: 'ref1' })
  beginPayment(local, { base: await payBase(shell, 'link'), startedAt: 1 })
  beginPayment(local, {
    base: await payBase(shell, 'flight', {}, { Header: shell.GetHeader('flow3') }),
    startedAt: 2,
  })
  // This has the process id flow2, so it displaces flow1 by booking reference, whose case is
  // ignored. The flight payment is another purchase and stays, listed second because it started at
  // 2, not 3.
  beginPayment(local, { base: other, startedAt: 3 })
  expect(openPayments(local, 4).map(({ base }) => base.Header.ProcessId)).toEqual(['flow2', 'flow3'])
})
