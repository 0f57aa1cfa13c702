import { expect, test } from 'vitest'
import { memoryStore } from '@/platform/storage'
import { openPaymentShell, payBase } from '../../standin/payment/payment_fixture'
import type { PaymentOutcome } from './payment_outcome'
import { beginPayment, finishPayment, isPaymentOpen, openPayments } from './running_payment'

const DAY = 86_400_000

test.each<[PaymentOutcome | undefined, boolean]>([
  [undefined, true],
  [{ kind: 'pending', text: '' }, true],
  [{ kind: 'paid', data: '', text: '' }, true],
  [{ kind: 'unpaid', text: '' }, false],
])('a payment with the outcome %j is open: %s', async (outcome, isOpen) => {
  const store = memoryStore()
  const { shell } = openPaymentShell()
  beginPayment(store, { base: await payBase(shell, 'visa'), startedAt: 0, outcome })
  expect(isPaymentOpen(store, 'flow1', DAY)).toBe(isOpen)
  expect(isPaymentOpen(store, 'flow2', DAY)).toBe(false)
  expect(isPaymentOpen(store, 'flow1', 61 * DAY)).toBe(false)
  finishPayment(store, 'flow1')
  expect(openPayments(store, 0)).toEqual([])
})

test('another attempt for the same booking takes the place of the first, also from another screen', async () => {
  const store = memoryStore()
  const { shell } = openPaymentShell()
  const other = await payBase(shell, 'link', {}, { Header: shell.GetHeader('flow2'), BookRefNo: 'ref1' })
  beginPayment(store, { base: await payBase(shell, 'link'), startedAt: 1 })
  beginPayment(store, {
    base: await payBase(shell, 'flight', {}, { Header: shell.GetHeader('flow3') }),
    startedAt: 2,
  })
  beginPayment(store, { base: other, startedAt: 3 })
  expect(openPayments(store, 4).map(({ base }) => base.Header.ProcessId)).toEqual(['flow2', 'flow3'])
})
