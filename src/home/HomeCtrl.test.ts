import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { forgetUser } from '@/account/logout'
import { openResults } from '@/flight/search_form/open_results'
import { criteriaOf, newDraft } from '@/flight/search_form/search_draft'
import { memoryStore } from '@/platform/storage'
import { writeUser } from '@/shell/user_record'
import { success } from '../../standin/answers'
import { payBase } from '../../standin/payment/payment_fixture'
import { testClient, traveller, type TestClientOptions } from '../../standin/test_client'
import { HomeCtrl } from './HomeCtrl'

function openHome(options?: TestClientOptions) {
  const client = testClient(options)
  const home = new HomeCtrl(client.shell)
  home.start()
  return { ...client, home }
}

test('old searches and bookings go, what was ordered stays and is offered', async () => {
  const { shell, local, address } = testClient()
  const records = {
    UserInfo_H: 'user',
    RecentSearch: '[]',
    FO_left: '{}',
    ChangeFlight_Request_left: '{}',
    FO_flow1: '{}',
    BookingRefNo_flow1: 'REF1',
    SwiperArray: '[]',
  }
  for (const [key, value] of Object.entries(records)) local.write(key, value)
  shell.platform.run.write('AirlineSearchResult_left', 'x')
  await payBase(shell, 'flight')
  const home = new HomeCtrl(shell)
  home.start()
  expect(local.keys().toSorted()).toEqual([
    'BookingRefNo_flow1',
    'FO_flow1',
    'Order_flow1',
    'RecentSearch',
    'UserInfo_H',
  ])
  expect(shell.platform.run.keys()).toEqual(['sessionid'])
  home.openOrder(home.openOrders[0]!)
  expect(address.opened).toEqual(['#FlightConfirmation/refno=flow1'])
})

test('a login brings what its user has ordered', async () => {
  const client = testClient({ signedIn: traveller })
  const { shell, local } = client
  await payBase(shell, 'flight')
  forgetUser(shell)
  const home = new HomeCtrl(shell)
  home.start()
  expect(home.openOrders).toEqual([])
  writeUser(local, traveller.user)
  shell.readUser()
  await nextTick()
  expect(home.openOrders).toHaveLength(1)
})

test('after a shown result the screen starts once more', () => {
  const local = memoryStore({ PreviousCtrl: 'payment', FO_left: '{}' })
  const { address } = openHome({ local })
  expect(address.opened).toEqual(['#home'])
  expect(local.read('PreviousCtrl')).toBe('search')
})

const DEL = { Name: 'NEW DELHI (DEL)', Value: 'DEL', Type: 'H' as const }
const SIN = { Name: 'SINGAPORE (SIN)', Value: 'SIN', Type: 'I' as const }
const twoLegs = criteriaOf({
  ...newDraft('05/01/2027'),
  tripType: 'MULTICITY',
  legs: [
    { from: DEL, to: SIN, date: '05/01/2027' },
    { from: SIN, to: DEL, date: '09/01/2027' },
  ],
})

test('the legs of a multi-city search travel in storage; without room for them it stays', () => {
  const { home, address, shell } = openHome()
  home.Search(twoLegs)
  expect(address.opened).toEqual([expect.stringMatching(/^#flights\/origin=DEL&.*&BType=MULTICITY&/)])
  expect(JSON.parse(shell.platform.local.read('MultiCityRequest')!)).toMatchObject([
    { Index: 0, FromCode: 'DEL', FType: 'H', ToCode: 'SIN', ToType: 'I', OngoingDate: '05/01/2027' },
    { Index: 1, OriginID: 'SINGAPORE (SIN)', Status: 0, MultiCity_Fare: false },
  ])
  openResults(shell, { ...twoLegs, tripType: 'ONE_WAY' }, 'results')
  expect(shell.platform.local.read('MultiCityRequest')).toBeNull()

  const full = openHome({ local: { ...memoryStore(), write: () => false } })
  full.home.Search(twoLegs)
  expect(full.address.opened).toEqual([])
  expect(full.told()).toHaveLength(1)
})

test('the blog gets the results of the first trip in a window of their own', () => {
  const { home, address, shell } = openHome()
  const openWindow = vi.spyOn(shell.platform.phone, 'openWindow')
  home.Search(twoLegs, true)
  expect(openWindow).toHaveBeenCalledWith(expect.stringMatching(/#flights\/origin=DEL&.*&BType=&/))
  expect(address.opened).toEqual([])
})

test.for([
  ['ann@mail.example', 'Thank you. The next coupon is on its way to you.', ''],
  ['known@mail.example', 'You are already on our list.', 'known@mail.example'],
  ['silent@mail.example', 'Oh No !! Something went wrong . Please try after sometime', 'silent@mail.example'],
  ['ann@mail.co.x', 'Please enter the valid email address', 'ann@mail.co.x'],
])('newsletter for %s: %s', async ([address, text, left]) => {
  const { home, told } = openHome()
  home.newsemail = address!
  await home.newsletter()
  expect(told()).toEqual([text])
  expect(home.newsemail).toBe(left)
})

test('a newsletter that the agency sends without a word is no failure', async () => {
  const { home, told } = openHome({ actions: { 'Account/CouponSignup': () => success(null) } })
  home.newsemail = 'ann@mail.example'
  await home.newsletter()
  expect([told(), home.newsemail]).toEqual([['Success'], ''])
})
