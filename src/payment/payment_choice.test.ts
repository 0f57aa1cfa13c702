import { expect, test } from 'vitest'
import { success, refused } from '../../standin/answers'
import { PaymentChoice } from './payment_choice'
import { testClient } from '../../standin/test_client'
import type { PGInfo } from './payment_modes'

const upi: PGInfo = { GatewayID: '1', GatewayName: 'G', PaymentType: 'UPI', PaymentTypeCode: 'upi' }
const credit = { ...upi, PaymentTypeCode: 'credit' }

test('the modes come as an enciphered text or as a record', async () => {
  const enciphered = new PaymentChoice(testClient().shell)
  await enciphered.InitPG()
  expect(enciphered.AvailablePGMode.map(({ PaymentTypeCode }) => PaymentTypeCode)).toContain('credit')

  const answer = () => success({ AvailablePGmodes: [upi] })
  const plain = new PaymentChoice(testClient({ actions: { 'Payment/InitPG': answer } }).shell)
  await plain.InitPG()
  expect(plain.AvailablePGMode).toEqual([upi])
})

test('an existing booking is priced for its retailer, but only when both ids are known', async () => {
  const { shell, agency } = testClient()
  const choice = new PaymentChoice(shell)
  await choice.InitPG({ RetailerId: 'R1', SubRetailerId: '' })
  expect(agency.calls.at(-1)!.header.RetailerId).not.toBe('R1')
  await choice.InitPG({ RetailerId: 'R1', SubRetailerId: 'S1' })
  await choice.ChangePGMode(credit, 1000)
  const { header, body } = agency.calls.at(-1)!
  expect(header).toMatchObject({ RetailerId: 'R1', SubRetailerId: 'S1' })
  expect(body.FlightObject).toMatchObject({ PaymentTypeCode: 'credit', BookingAmount: 1000 })
})

test('only the answer for the chosen mode counts, and a payment can wait for it', async () => {
  const answers: (() => void)[] = []
  const charge = (code: string) => success({ GatewayCharges: code.length, PaymentKey: `key-${code}` })
  const { shell } = testClient({
    actions: {
      'Trading/CalculateGatewayCharges': ({ body }) =>
        new Promise((resolve) => answers.push(() => resolve(charge(body.FlightObject.PaymentTypeCode)))),
    },
  })
  const choice = new PaymentChoice(shell)
  const earlier = choice.ChangePGMode(credit, 1000)
  void choice.ChangePGMode(upi, 1000)
  await expect.poll(() => answers.length).toBe(2)
  answers[1]!()
  await choice.charged()
  answers[0]!()
  await earlier
  expect(choice).toMatchObject({ PaymentKey: 'key-upi', Gateway_Charges: 3, pricing: false })
})

test('a refused charge is none, and leaves nothing of the mode before', async () => {
  const { shell } = testClient({
    actions: {
      'Trading/CalculateGatewayCharges': ({ body }) =>
        body.FlightObject.PaymentTypeCode === 'upi'
          ? refused('No')
          : success({ GatewayCharges: 40, PaymentKey: 'key', PaymentTypeMessage: 'Slow' }),
    },
  })
  const choice = new PaymentChoice(shell)
  await choice.ChangePGMode(credit, 1000)
  expect(choice).toMatchObject({ Gateway_Charges: 40, PaymentKey: 'key', PaymentTypeMessage: 'Slow' })
  await choice.ChangePGMode(upi, 1000)
  expect(choice).toMatchObject({ Gateway_Charges: 0, PaymentKey: '', PaymentTypeMessage: '' })
})

test('a promo code gives its deals or a word', async () => {
  const { shell } = testClient()
  const choice = new PaymentChoice(shell)
  await choice.GetPromoCode({ PromoCode: 'firstfly' })
  expect(choice.DealData).toHaveLength(1)
  void choice.GetPromoCode({ PromoCode: 'nothing' })
  await expect.poll(() => shell.dialogs.messages[0]?.text).toBe('Please Enter Valid Promo')
  expect(choice.DealData).toEqual([])
})

test('only the deals of the last promo code count', async () => {
  const answers: (() => void)[] = []
  const { shell } = testClient({
    actions: {
      'Trading/GetPromoCode': ({ body }) =>
        new Promise((resolve) =>
          answers.push(() => resolve(success({ DealDetails: [{ DealCode: body.PromoCode }] }))),
        ),
    },
  })
  const choice = new PaymentChoice(shell)
  const requests = ['FIRST', 'LAST'].map((PromoCode) => choice.GetPromoCode({ PromoCode }))
  await expect.poll(() => answers.length).toBe(2)
  for (const answer of answers.reverse()) answer()
  await Promise.all(requests)
  expect(choice.DealData).toEqual([{ DealCode: 'LAST' }])
})
