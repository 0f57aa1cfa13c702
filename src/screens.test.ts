/*
 * Builds the route records from altered deployments and looks for single paths among them: with
 * the products switched on or off, with one retailer left, and with a link in other letter case.
 * The last of these goes through a real router, the others just search the list.
 */
import { expect, test } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { deployment } from '@deployment'
import { screenRecords } from './screens'
import { createConfig } from './shell/config'

test.each([
  '/visa/:MetaSearch?',
  '/TravelRequest',
  '/HotelTravelRequest',
  '/Package',
  '/Listing',
  '/Enquiry',
])('%s can be reached while its product is switched on', (address) => {
  const isReached = (on: boolean) => {
    // All products are switched together, so a path that vanishes depends on some product, not on
    // a particular one.
    const switches = Object.keys(deployment.ProductMenu).map((name) => [name, on])
    const ProductMenu = Object.fromEntries(switches) as typeof deployment.ProductMenu
    return screenRecords(createConfig({ ...deployment, ProductMenu })).some(({ path }) => path === address)
  }
  expect([isReached(true), isReached(false)]).toEqual([true, false])
})

test('a link to the refunds is known in capitals, too', () => {
  const routes = screenRecords(createConfig())
  // The router tells letter case apart by default, so this match rests on the record's own
  // `sensitive: false`.
  const router = createRouter({ history: createMemoryHistory(), routes, sensitive: true })
  expect(router.resolve('/refund=KYR').matched[0]?.path).toBe('/refund=kyr')
})

test('companies sign up only where the agency sells in India', () => {
  // With IN as the one retailer `BusinessMode` is "[1, 2]", with AE it is "[1]".
  const isOffered = (code: string) =>
    screenRecords(createConfig({ ...deployment, Retailers: { [code]: deployment.Retailers[code]! } })).some(
      ({ path }) => path === '/CorporateSignup',
    )
  expect([isOffered('IN'), isOffered('AE')]).toEqual([true, false])
})
