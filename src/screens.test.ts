import { expect, test } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { deployment } from '@deployment'
import { screenRecords } from './screens'

test.each([
  '/visa/:MetaSearch?',
  '/TravelRequest',
  '/HotelTravelRequest',
  '/Package',
  '/Listing',
  '/Enquiry',
])('%s can be reached while its product is switched on', (address) => {
  const isReached = (on: boolean) => {
    const switches = Object.fromEntries(Object.keys(deployment.ProductMenu).map((name) => [name, on]))
    return screenRecords(switches as typeof deployment.ProductMenu).some(({ path }) => path === address)
  }
  expect([isReached(true), isReached(false)]).toEqual([true, false])
})

test('a link to the refunds is known in capitals, too', () => {
  const routes = screenRecords(deployment.ProductMenu)
  const router = createRouter({ history: createMemoryHistory(), routes, sensitive: true })
  expect(router.resolve('/refund=KYR').matched[0]?.path).toBe('/refund=kyr')
})
