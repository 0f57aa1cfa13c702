/*
 * Runs orders through payment and storage on a test client, to show that a second attempt at the
 * same purchase asks first, and that a kept order holds on to its account. The orders share one
 * process id, under which the record is read back.
 */
import { expect, test } from 'vitest'
import { PaymentChoice } from '@/payment/payment_choice'
import { readOrder } from '@/payment/orders'
import type { Shell } from '@/shell/shell'
import { agent, testClient, until } from '../../standin/test_client'
import { handOver, keepOrder, orderer } from './hand_over'

/**
 * Owner and header are taken from whoever is signed in at the call, so an order built after the
 * login carries the agent's.
 */
const orderedIn = (shell: Shell, BookRefNo = 'REF1') => ({
  title: 'A visa',
  purchase: 'visa',
  ...orderer(shell, 'flow1'),
  CustomerMobile: '9840000001',
  CustomerName: 'Meera',
  CustomerEmail: 'meera@brellavon.example',
  BookRefNo,
  TotalAmount: 100,
})

test('what another tab has begun to pay is asked about first', async () => {
  const { shell, phone } = testClient()
  const choice = new PaymentChoice(shell)
  await choice.InitPG()
  await choice.ChangePGMode(choice.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === 'NB')!)
  const ordered = orderedIn(shell)
  const first = handOver(shell, 'visa', choice, ordered)
  await until(() => expect(phone.windows).toHaveLength(1))
  phone.windows[0]!.close()
  await first
  // Not awaited, as the question is left unanswered here. What counts is that no second window
  // opens.
  void handOver(shell, 'visa', choice, ordered)
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  expect(phone.windows).toHaveLength(1)
})

test('what a guest has ordered stays on the account of guests, also when an agent has logged in since', async () => {
  const { shell, local } = testClient()
  await keepOrder(shell, 'visa', null, orderedIn(shell))
  const { owner, base } = readOrder(local, 'flow1')!
  shell.root.UserInfo = agent.user
  await keepOrder(shell, 'visa', null, orderedIn(shell))
  expect(readOrder(local, 'flow1')).toMatchObject({ owner, base: { Header: base.Header } })
  // Another reference is another order: the record of `REF1` no longer decides, and the agent's
  // own header is used.
  await keepOrder(shell, 'visa', null, orderedIn(shell, 'REF2'))
  expect(readOrder(local, 'flow1')!.base.Header.RetailerId).toBe(agent.user.RetailerId)
})
