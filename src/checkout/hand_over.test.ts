import { expect, test } from 'vitest'
import { PaymentChoice } from '@/payment/payment_choice'
import { testClient, until } from '../../standin/test_client'
import { handOver } from './hand_over'

test('what another tab has begun to pay is asked about first', async () => {
  const { shell, phone } = testClient()
  const choice = new PaymentChoice(shell)
  await choice.InitPG()
  await choice.ChangePGMode(choice.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === 'NB')!)
  const ordered = {
    title: 'A visa',
    purchase: 'visa',
    Header: shell.GetHeader('flow1'),
    CustomerMobile: '9840000001',
    CustomerName: 'Meera',
    CustomerEmail: 'meera@brellavon.example',
    BookRefNo: 'REF1',
    TotalAmount: 100,
  }
  const first = handOver(shell, 'visa', choice, ordered)
  await until(() => expect(phone.windows).toHaveLength(1))
  phone.windows[0]!.close()
  await first
  void handOver(shell, 'visa', choice, ordered)
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  expect(phone.windows).toHaveLength(1)
})
