/*
 * Checks which promotion an offer screen shows, and that its flight search works when there is
 * none. The first tests call the plain functions of `promotions`; the others build an `OffersCtrl`
 * from an address through `openOffer` and await `start`, which settles the offer before anything
 * is searched.
 */
import { expect, test } from 'vitest'
import type { City } from '../search_form/search_criteria'
import { writeRecord } from '@/platform/storage'
import type { Action } from '../../../standin/agency'
import { noAnswer, success } from '../../../standin/answers'
import { testClient } from '../../../standin/test_client'
import { OffersCtrl } from './OffersCtrl'
import { findPromotions, ShowHideBox, type Promotion } from './promotions'

const promotion = (PromoName: string, others: Partial<Promotion> = {}): Promotion => ({
  PromoName,
  Productid: '1',
  Status: 1,
  PromoShortDesc: '',
  ImagePath: '',
  ...others,
})
/**
 * HOTEL fails by its product and OLD by its status. Numbers and texts are mixed because both
 * fields are compared as texts.
 */
const answered = [
  promotion('HOTEL', { Productid: 3 }),
  promotion('OLD', { Status: '0' }),
  promotion('GULF', { Productid: 1, Status: '1' }),
]

// In the last case GULF is among the answered ones, but a stored list, even without a match, keeps
// them from being looked at.
test.for<[string, Promotion[] | null, string, string | undefined]>([
  ['before any search, the first flight promotion that runs', null, '', 'GULF'],
  ['after a search, the one of that name', [promotion('RAIN'), promotion('SUN')], 'SUN', 'SUN'],
  ['after a search, nothing that came without it', [promotion('RAIN')], 'GULF', undefined],
])('%s', ([, stored, name, found]) =>
  expect(findPromotions(stored, answered, name)[0]?.PromoName).toBe(found),
)

test('a box needs something to read', () =>
  expect(['1 Jan', '--', ' ', null, undefined].map(ShowHideBox)).toEqual([true, false, false, false, false]))

function openOffer(href: string, answer: Action = () => success({ Table1: answered })) {
  const client = testClient({
    href,
    // Months count from 0, so this is 10 February; the departure that nobody picks below comes out
    // as this day.
    now: () => new Date(2027, 1, 10),
    actions: { 'Account/GetTickerMessage': answer },
  })
  return { ...client, screen: new OffersCtrl(client.shell) }
}

test('an offer is found by the name in the address', async () => {
  // The part from the question mark on is cut off first, then `%25` and `%20` become a percent
  // sign and a blank.
  const { screen, sent, local } = openOffer('http://localhost/#Offers/50%25%20OFF?from=mail')
  // The null must be gone before the names are compared, or reading its `PromoName` would throw.
  writeRecord(local, 'Banner', [promotion('RAIN'), null, promotion('50% OFF')])
  await screen.start()
  expect(sent('Account/GetTickerMessage')[0]).toMatchObject({ PromoName: '50% OFF' })
  expect(screen.PromoData).toEqual([promotion('50% OFF')])
})

test('flights are searched also when there is no offer to see', async () => {
  const { screen, told, address } = openOffer('http://localhost/#Offers', noAnswer)
  await screen.start()
  expect([screen.state, screen.PromoData, told()]).toEqual(['unanswered', [], []])

  const { search } = screen
  const choose = (side: 'from' | 'to', Value: string, Type: City['Type']) => {
    search.OpenAirCities(side)
    search.CitySelected({ Name: `${Value} (${Value})`, Value, Type })
  }
  choose('from', 'MAA', 'H')
  choose('to', 'DXB', 'I')
  search.RBL_BookingType('ROUNDTRIP')
  search.OpenAirDates('return')
  search.SetDate('20/02/2027')
  search.Search()
  expect(address.href()).toContain(
    '#flights/origin=MAA&destination=DXB&onward=10-02-2027&return=20-02-2027&type=INTERNATIONAL&class=ECONOMY&adult=1&child=0&infant=0&direct=&discount=true&nocache=&defence=&originName=MAA&destinationName=DXB',
  )
})
