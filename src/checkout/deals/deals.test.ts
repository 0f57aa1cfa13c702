/*
 * Takes deals from the agency's answer to what is taken off, listed and said in dialogs. A
 * subclass that refuses by value stands in for a product. Each test opens its own client, so no
 * choice or dialog carries over.
 */
import { expect, test } from 'vitest'
import { refused, success } from '../../../standin/answers'
import { testClient } from '../../../standin/test_client'
import { Deals, type PromoDeal } from './Deals'

/**
 * `STAY` comes twice: the list shows the code once, and a search by code stops at the first row,
 * so 250.50 counts and 90 does not.
 */
const rows = [
  { DealCode: 'STAY', DealValue: '250.50', DealKey: 'k1' },
  { DealCode: 'Weekend', DealValue: 4000, DealKey: 'k2' },
  { DealCode: 'STAY', DealValue: 90, DealKey: 'k3' },
]

/** Takes no deal that is worth the whole booking. */
class RoomDeals extends Deals {
  protected override refusal({ value }: PromoDeal) {
    return value < 3000 ? undefined : 'You are Selecting promocode Greater than total cost..'
  }
}

async function openDeals(answer: object = success({ DealDetails: rows })) {
  const client = testClient({ actions: { 'Trading/GetPromoCode': () => answer as Response } })
  const deals = new RoomDeals(client.shell)
  await deals.GeneratePromoCode({ ProductId: '3' })
  // Gives what is applied afterwards, not what was typed: after a refusal that is still the
  // earlier deal.
  const apply = async (code: string) => {
    deals.Promoinput = code
    await deals.ApplyDeal()
    return deals.applied?.DealCode
  }
  return { ...client, deals, apply }
}

test('the first deal is taken off until another is chosen or it is given up', async () => {
  const { deals, apply, told } = await openDeals()
  expect(deals.applied).toEqual({ DealCode: 'STAY', value: 250.5, deals: [rows[0]] })
  expect(deals.listed.map(({ DealCode }) => DealCode)).toEqual(['STAY', 'Weekend'])
  deals.ClosePromoCode()
  expect(deals.applied).toBeNull()
  expect(await apply('STAY')).toBe('STAY')
  expect(told()).toEqual([])
})

// Codes are compared letter for letter, so `weekend` matches nothing. `Weekend` is found, but its
// 4000 is not below 3000.
test.each([
  ['', 'Please Enter Promo Code'],
  ['weekend', 'Please Enter Valid Promo Code'],
  ['Weekend', 'You are Selecting promocode Greater than total cost..'],
])('the code "%s" is refused with a word, and changes nothing', async (code, text) => {
  const { apply, told } = await openDeals()
  expect([await apply(code), ...told()]).toEqual(['STAY', text])
})

test('nobody is told of deals that nobody has asked for', async () => {
  const { deals, told } = await openDeals(refused('No deals'))
  expect([deals.applied, ...deals.listed, ...told()]).toEqual([null])
})
