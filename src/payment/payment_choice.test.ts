/*
 * Exercises PaymentChoice against a test client whose server answers are set by each test: reading
 * the modes, pricing the chosen one and settling before payment. The amount is passed as a
 * function, because it may change between pricing and paying. ChangePGMode has a mode priced,
 * follow waits for the price of the mode chosen last, and settle tells whether payment can go
 * ahead, asking for the charge again when it is missing or out of date.
 */
import { expect, test } from 'vitest'
import { watch } from 'vue'
import { noAnswer, refused, success } from '../../standin/answers'
import { PaymentChoice } from './payment_choice'
import { settled, testClient, traveller } from '../../standin/test_client'
import type { PGInfo } from './payment_modes'

const upi: PGInfo = { GatewayID: '1', GatewayName: 'G', PaymentType: 'UPI', PaymentTypeCode: 'upi' }
const credit = { ...upi, PaymentTypeCode: 'credit' }

test('the modes come as an enciphered text or as a record', async () => {
  const enciphered = new PaymentChoice(testClient().shell)
  const told: boolean[] = []
  const hasNone = () => !enciphered.loading && !enciphered.AvailablePGMode.length
  // The sync flush reports even a change that is undone within the same tick. The starting value
  // is not reported, so a single false means that "none" ended when loading began and never came
  // back.
  watch(hasNone, (none) => told.push(none), { flush: 'sync' })
  await enciphered.InitPG()
  // Never that there are none, while they are being read.
  expect(told).toEqual([false])
  expect(enciphered.AvailablePGMode.map(({ PaymentTypeCode }) => PaymentTypeCode)).toContain('credit')

  const answer = () => success({ AvailablePGmodes: [upi] })
  const plain = new PaymentChoice(testClient({ actions: { 'Payment/InitPG': answer } }).shell)
  await plain.InitPG()
  expect(plain.AvailablePGMode).toEqual([upi])
})

test('an existing booking is priced for its retailer, but only when both ids are known', async () => {
  const { shell, agency } = testClient()
  const choice = new PaymentChoice(shell, () => 1000)
  await choice.InitPG({ RetailerId: 'R1', SubRetailerId: '' })
  expect(agency.calls.at(-1)!.header.RetailerId).not.toBe('R1')
  // The ids given here have to reach the later charge request too, which is the last call checked
  // below.
  await choice.InitPG({ RetailerId: 'R1', SubRetailerId: 'S1' })
  await choice.ChangePGMode(credit)
  const { header, body } = agency.calls.at(-1)!
  expect(header).toMatchObject({ RetailerId: 'R1', SubRetailerId: 'S1' })
  expect(body.FlightObject).toMatchObject({ PaymentTypeCode: 'credit', BookingAmount: 1000 })
})

test('only the answer for the chosen mode counts, and a payment can wait for it', async () => {
  // Holds every charge back until the test releases it, so that the answers can arrive in the
  // opposite order to the requests.
  const answers: (() => void)[] = []
  const charge = (code: string) => success({ GatewayCharges: code.length, PaymentKey: `key-${code}` })
  const { shell } = testClient({
    actions: {
      'Trading/CalculateGatewayCharges': ({ body }) =>
        new Promise((resolve) => answers.push(() => resolve(charge(body.FlightObject.PaymentTypeCode)))),
    },
  })
  const choice = new PaymentChoice(shell, () => 1000)
  const earlier = choice.ChangePGMode(credit)
  await expect.poll(() => answers.length).toBe(1)
  void choice.ChangePGMode(upi)
  // Nobody waits for a mode that is not wanted any more.
  await earlier
  await expect.poll(() => answers.length).toBe(2)
  answers[1]!()
  await choice.follow()
  // The late answer for credit would bring a charge of 6, the length of its code, and
  // "key-credit"; the 3 expected below can only come from upi.
  answers[0]!()
  await settled()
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
  const choice = new PaymentChoice(shell, () => 1000)
  // Filled in first, so that the empty values after the refusal prove a reset and not merely the
  // starting state.
  await choice.ChangePGMode(credit)
  expect(choice).toMatchObject({ Gateway_Charges: 40, PaymentKey: 'key', PaymentTypeMessage: 'Slow' })
  await choice.ChangePGMode(upi)
  expect(choice).toMatchObject({ Gateway_Charges: 0, PaymentKey: '', PaymentTypeMessage: '' })
})

test('a charge is not taken for none because the session has ended', async () => {
  // One answer goes to each request. Unlike a plain refusal, which makes the charge 0, these two
  // leave it unknown: settle returns false, and a later one asks again and gets 40.
  const answers = [refused('', '100'), refused('', '101'), success({ GatewayCharges: 40 })]
  const { shell } = testClient({
    signedIn: traveller,
    actions: { 'Trading/CalculateGatewayCharges': () => answers.shift()! },
  })
  const choice = new PaymentChoice(shell, () => 1000)
  await choice.ChangePGMode(credit)
  expect(await choice.settle()).toBe(false)
  expect([await choice.settle(), choice.Gateway_Charges]).toEqual([true, 40])
})

test('the charge follows what is to be paid, and nobody pays without it', async () => {
  const amounts: number[] = []
  let isReached = true
  const { shell, told } = testClient({
    actions: {
      'Trading/CalculateGatewayCharges': ({ body }) => {
        // Noted before the answer is decided, so requests that fail are counted as well.
        amounts.push(body.FlightObject.BookingAmount)
        return isReached ? success({ GatewayCharges: body.FlightObject.BookingAmount / 100 }) : noAnswer()
      },
    },
  })
  let toPay = 1000
  const choice = new PaymentChoice(shell, () => toPay)
  expect(await choice.settle()).toBe(false)

  await choice.ChangePGMode(credit)
  expect(await choice.settle()).toBe(true)
  toPay = 2000
  expect([await choice.settle(), choice.Gateway_Charges]).toEqual([true, 20])
  // Two requests for three settlings: the one at an unchanged 1000 asked for nothing, and the one
  // at 2000 brought 2000 / 100 = 20.
  expect(amounts).toEqual([1000, 2000])

  isReached = false
  toPay = 3000
  expect(await choice.settle()).toBe(false)
  // The newest message stands first: the lower one comes from settling before any mode was chosen.
  expect(told()).toEqual([
    'The fee for this payment mode could not be found. Please try again.',
    'Please Select Payment Mode',
  ])
  isReached = true
  // The amount is still 3000, but its charge was never learnt, so it is requested once more.
  expect([await choice.settle(), choice.Gateway_Charges]).toEqual([true, 30])

  choice.ChangePrepaid()
  // The four requests are 1000, 2000, and 3000 twice; the prepaid mode settles at 0 without adding
  // a fifth.
  expect([await choice.settle(), choice.Gateway_Charges, amounts.length]).toEqual([true, 0, 4])
})
