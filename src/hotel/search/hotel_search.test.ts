import { expect, test, vi } from 'vitest'
import { ANY_PRICE } from '@/components/price_range'
import { memoryStore } from '@/platform/storage'
import { flowStep } from '@/shell/page_flow'
import { cities } from '../../../standin/hotel/cities'
import { SOLD_OUT, SLOW_DOOR } from '../../../standin/hotel/hotels'
import { agent, settled, testClient, until, type TestClientOptions } from '../../../standin/test_client'
import { askForResults, readChosenRoom } from '../hotel_records'
import { HotelSearchCtrl } from './HotelSearchCtrl'
import { readRecentStays } from './recent_hotel_searches'

function openSearch(options: TestClientOptions = {}) {
  const client = testClient(options)
  const screen = new HotelSearchCtrl(client.shell)
  screen.start()
  const { results } = screen
  const start = (city: string) => {
    screen.draft.city = cities.find(({ name }) => name === city)!.entry
    screen.InitSearch()
  }
  const search = async (city: string) => {
    start(city)
    await until(() => expect(results.ThreadCount).toBe(0))
    await settled()
  }
  const hotelNamed = (name: string) => results.page.hotels.find(({ HotelName }) => HotelName === name)!
  return { ...client, screen, results, start, search, hotelNamed }
}

test('all providers are asked at once for the same stay, and the last answer has all hotels', async () => {
  const { screen, results, search, sent } = openSearch()
  screen.draft.rooms = [
    { adults: 2, ages: [5] },
    { adults: 2, ages: [] },
  ]
  await search('Panaji')
  expect(results.page).toMatchObject({ total: 250 })
  expect(results.page.hotels).toHaveLength(100)
  const requests = sent('HotelSearch/Search')
  expect(requests.map(({ ThreadId, ProviderId }) => [ThreadId, ProviderId])).toEqual([
    [1, 2],
    [2, 9],
  ])
  expect(requests[0]).toMatchObject({
    Origin: 'Panaji, Goa, India',
    TravelType: '0',
    RoomCount: 2,
    HotelRoomDetails: [
      { Adult_Count: 2, Child_Count: 1, Child1_Age: 5 },
      { Adult_Count: 2, Child_Count: 0, Child1_Age: 0, Child2_Age: 0 },
    ],
    FilterParam: '0^1^2^3^4^5$0^1^2^3^4^5$',
  })
})

test.each([
  ['Hyderabad', true, []],
  ['Pune', true, []],
  ['Coimbatore', true, []],
  ['Kochi', true, []],
  ['Kohima', false, ['No hotel availbale for the given city name. Check inner exception. ']],
  ['Itanagar', false, ['Please Try Again']],
])('%s: what one provider lacks is told only when nobody has a hotel', async (city, found, texts) => {
  const { screen, results, search, told } = openSearch()
  await search(city)
  expect([results.page.hotels.length > 0, screen.MasterResultView]).toEqual([found, found])
  expect(told()).toEqual(texts)
})

test('the failure of every provider is told with its reference, over the form', async () => {
  const { screen, search, shell } = openSearch()
  await search('Leh')
  expect(shell.dialogs.state.provider?.error).toMatchObject({ Request_Id: 'HT7120' })
  expect(screen.draft.city.CityName).toContain('Leh')
  expect(screen.MasterResultView).toBe(false)
})

test('answers to an earlier search count no more', async () => {
  const { results, start, search } = openSearch()
  start('Jaipur')
  await search('Udaipur')
  expect(results.page.total).toBe(30)
  expect(new Set(results.page.hotels.map(({ City }) => City))).toEqual(new Set(['Udaipur']))
})

test.each<
  [string, load: (screen: HotelSearchCtrl) => Promise<void>, leave: (screen: HotelSearchCtrl) => void]
>([
  [
    'a hotel',
    (screen) => screen.fnHotelDetails(screen.results.page.hotels.at(-1)!),
    (screen) => screen.back(),
  ],
  [
    'the rules of a room',
    (screen) => screen.HotelCancellationPolicy(screen.opened!.fares[0]!),
    (screen) => (screen.RoomDetailsView = false),
  ],
])(
  '%s that was left while it loaded opens no more, and the next search begins without a hotel',
  async (...row) => {
    const [, load, leave] = row
    const { screen, results, search, start, told } = openSearch()
    await search('Udaipur')
    await screen.fnHotelDetails(results.page.hotels.at(-1)!)
    const { opened } = screen
    const loading = load(screen)
    leave(screen)
    await loading
    expect([screen.opened, screen.CancellationPolicy, screen.MasterResultView]).toEqual([opened, '', true])
    start('Jaipur')
    expect([screen.RoomDetailsView, told()]).toEqual([false, []])
  },
)

test('the failure of a search that was left is told to nobody', async () => {
  const { screen, start, shell, told } = openSearch()
  start('Leh')
  screen.back()
  screen.draft.rooms[0]!.adults = 3
  await settled()
  expect([shell.dialogs.state.provider, told(), screen.draft.rooms[0]!.adults]).toEqual([null, [], 3])
})

/** The second provider answers when it is released. */
function openSlowSearch(options: TestClientOptions = {}) {
  let release = () => {}
  const held = new Promise<void>((resolve) => (release = resolve))
  const search = openSearch({
    ...options,
    actions: {
      'HotelSearch/Search': async (call, otherwise) => {
        if (call.body.ThreadId === 2) await held
        return otherwise(call)
      },
    },
  })
  return { ...search, release }
}

test('what a further provider adds waits while the list is being read', async () => {
  const { results, start, release } = openSlowSearch()
  start('Udaipur')
  await until(() => expect(results.page.total).toBeGreaterThan(0))
  const { page } = results
  results.reading = true
  release()
  await until(() => expect(results.arrived?.total).toBe(30))
  expect(results.page).toBe(page)
  results.show(results.arrived!)
  expect(results.page.total).toBe(30)
})

test('what it adds to chosen hotels waits, too, and an order that begins at the end has it there', async () => {
  const { results, start, release } = openSlowSearch()
  start('Panaji')
  await until(() => expect(results.page.total).toBeGreaterThan(0))
  results.reading = true
  results.setFilter('price', { min: 1, max: ANY_PRICE })
  await until(() => expect(results.loading).toBe(false))
  const { page } = results
  release()
  await until(() => expect(results.arrived?.total).toBe(250))
  expect([results.page, results.loading]).toEqual([page, false])
  results.fnSorting('price')
  expect(results.query.LowerBound).toBe(150)
})

test('a list that begins at its end still does when a further provider has added to it', async () => {
  const { results, start, release } = openSlowSearch()
  start('Panaji')
  await until(() => expect(results.page.total).toBeGreaterThan(0))
  results.fnSorting('price')
  release()
  await until(() => expect(results.page.total).toBe(250))
  expect(Math.ceil(results.page.hotels[0]!.Total_Amount)).toBe(results.facts.range.max)
})

test('a further provider adds to the order that was chosen meanwhile', async () => {
  const { results, start, sent, release } = openSlowSearch()
  start('Udaipur')
  await until(() => expect(results.page.total).toBeGreaterThan(0))
  results.fnSorting('hotelname')
  results.fnSorting('hotelname')
  await until(() => expect(results.loading).toBe(false))
  const before = results.page.total
  release()
  await until(() => expect(results.page.total).toBe(30))
  expect(before).toBeLessThan(30)
  expect(sent('HotelSearch/GetMoreHotels').at(-1)).toMatchObject({
    SortingKey: 'hotelname',
    SortingOrder: true,
  })
})

test('what is ticked within a second is asked for once; a failure leaves the hotels and the choices as they were', async () => {
  const { results, search, sent, told } = openSearch()
  await search('Udaipur')
  vi.useFakeTimers()
  results.toggle('facilities', 3)
  results.toggle('facilities', 1)
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  await until(() => expect(results.loading).toBe(false))
  expect(sent('HotelSearch/GetMoreHotels')).toHaveLength(1)
  const { page, query } = results
  expect(page.total).toBeLessThan(30)

  vi.useFakeTimers()
  results.setFilter('address', 'refused')
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  await until(() => expect(results.loading).toBe(false))
  expect([results.page, results.query]).toEqual([page, query])
  expect(told()).toEqual(['The hotels cannot be filtered at the moment.'])
})

test('a chosen room carries the search that found it, and leads back to its results', async () => {
  const run = memoryStore()
  const { screen, results, search, address, local, shell, told } = openSearch({ signedIn: agent, run })
  await search('Udaipur')
  results.fnSorting('hotelname')
  await until(() => expect(results.loading).toBe(false))
  const hotel = results.page.hotels.find((one) => one.GetRatePlanCallMandatory && one.HotelName !== SOLD_OUT)!
  await screen.fnHotelDetails(hotel)
  expect(readChosenRoom(shell.platform)).toBeNull()
  screen.shortlist.toggle(hotel)
  screen.shortlist.Mail_Markup = '250'
  const fare = screen.opened!.fares[1]!
  await screen.HotelCancellationPolicy(fare)
  expect(screen.CancellationPolicy).toContain('<li>')
  // Another tab searches for other dates.
  local.write('SearchRequest', '{}')
  screen.SelectHotel(fare)
  expect(readChosenRoom(shell.platform)).toMatchObject({
    Hotel_Key: `${hotel.Hotel_Key}-B`,
    NoofNights: 1,
    Rooms_Count: 1,
    TotalAdult: [{ TotalRoom: 1, TotalAdult: 1, TotalChild: 0 }],
    HotelFare: fare,
    SearchDetails: { HotelId: hotel.HotelId },
    SearchRequest: { Header: results.request!.Header, Origin: 'Udaipur, Rajasthan, India' },
  })
  expect([flowStep(local), address.href()]).toEqual(['choosing', expect.stringContaining('#HotelBooking')])
  expect(told()).toEqual([])

  askForResults(local)
  const back = openSearch({ local, run })
  // This agency does not know the search any more: the kept hotels stand in.
  await until(() => expect(back.results.page.total).toBe(30))
  expect(back.sent('HotelSearch/GetMoreHotels')[0]).toMatchObject({ SortingKey: 'hotelname' })
  expect(back.results.request!.Header).toEqual(results.request!.Header)
  expect(back.screen.shortlist.has(hotel)).toBe(true)
  expect(back.screen.shortlist.priceOf(hotel)).toBe(hotel.Total_Amount + 250)
  expect(back.sent('HotelSearch/Search')).toEqual([])
  // Only once.
  expect(openSearch({ local, run }).screen.MasterResultView).toBe(false)
})

test('a reload shows the same search again, whatever another tab does', async () => {
  const { results, screen, search, address, shell } = openSearch()
  await search('Udaipur')
  const { local, run } = shell.platform
  // Another tab searches elsewhere meanwhile.
  await openSearch({ local }).search('Jaipur')
  const reloaded = openSearch({ local, run, href: address.href() })
  expect(reloaded.results.page.total).toBe(30)
  expect(reloaded.results.request!.Header).toEqual(results.request!.Header)
  // Where its hotels could not be kept, they are searched once more.
  run.remove('HotelSearchResult')
  const searched = openSearch({ local, run, href: address.href() })
  await until(() => expect(searched.results.page.total).toBe(30))
  expect(searched.results.request!.Header).not.toEqual(results.request!.Header)
  expect(openSearch({ local, href: address.href() }).screen.MasterResultView).toBe(false)
  screen.back()
  expect(openSearch({ local, run, href: address.href() }).screen.MasterResultView).toBe(false)
})

test('a search that a reload has cut short is taken up again, in the order of its hotels', async () => {
  const run = memoryStore()
  const { results, start, address, local, screen } = openSlowSearch({ run })
  start('Udaipur')
  await until(() => expect(results.page.total).toBeGreaterThan(0))
  results.fnSorting('hotelname')
  await until(() => expect(results.loading).toBe(false))
  screen.stop()
  const reloaded = openSearch({ local, run, href: address.href() })
  await until(() => expect(reloaded.results.page.total).toBe(30))
  expect(reloaded.results.query).toMatchObject({ SortingKey: 'hotelname', SortingOrder: false })
})

test('a phone without room for the results searches again on the way back', async () => {
  const run = memoryStore()
  const write = run.write
  run.write = (key, value) => key !== 'HotelSearchResult' && write(key, value)
  const { screen, results, search, local } = openSearch({ run })
  await search('Udaipur')
  await screen.fnHotelDetails(results.page.hotels.at(-1)!)
  screen.SelectHotel(screen.opened!.fares[0]!)
  askForResults(local)
  const back = openSearch({ local, run })
  await until(() => expect(back.results.page.total).toBe(30))
})

test('a hotel that cannot be opened says so, and the results stay', async () => {
  const { screen, search, hotelNamed, shell, told } = openSearch()
  await search('Udaipur')
  await screen.fnHotelDetails(hotelNamed(SOLD_OUT))
  expect(shell.dialogs.state.provider?.error.Error_Desc).toBe('This hotel has no rooms left')
  await screen.fnHotelDetails(hotelNamed(SLOW_DOOR))
  expect(told()).toEqual(['Please Try Again'])
  expect(screen.RoomDetailsView).toBe(false)
})

test('the last three searches are kept, each shown once; one for a day that has passed is for tonight', async () => {
  const { search, shell } = openSearch()
  for (const city of ['Manali', 'Udaipur', 'Jaipur', 'Udaipur']) await search(city)
  const { cookies } = shell.platform
  const names = (today: string) =>
    readRecentStays(cookies, today).map(({ city }) => city.CityName.split(',')[0])
  expect(names('01/01/2027')).toEqual(['Udaipur', 'Jaipur'])
  expect(readRecentStays(cookies, '05/03/2031')[0]).toMatchObject({
    CheckInDate: '05/03/2031',
    CheckOutDate: '06/03/2031',
  })
  // As earlier clients wrote them.
  const raw = decodeURIComponent(cookies.all().split('SearchString=')[1]!)
  cookies.write(`SearchString=${raw}`)
  expect(names('01/01/2027')).toEqual(['Udaipur', 'Jaipur'])
})

test('a shortlist is sent with the prices to pay, and never says what was added to them', async () => {
  const { screen, results, search, sent, told, phone } = openSearch({ signedIn: agent })
  await search('Udaipur')
  const { shortlist } = screen
  const [one, other] = results.page.hotels as [
    (typeof results.page.hotels)[0],
    (typeof results.page.hotels)[0],
  ]
  shortlist.toggle(one)
  shortlist.toggle(other)
  shortlist.Mail_Markup = '100'
  shortlist.AddMarkup[one.HotelId] = '23'
  shortlist.writeMail()
  await shortlist.fnSendMail()
  const { Content, Email } = sent('Trading/Shareicket')[0]!
  expect(Email).toBe(agent.user.EmailID)
  const amount = (value: number) => value.toLocaleString('en-US', { minimumFractionDigits: 2 })
  expect(Content).toContain(`₹ ${amount(one.Total_Amount + 123)}`)
  expect(Content).toContain(`₹ ${amount(other.Total_Amount + 100)}`)
  expect(Content).not.toMatch(/markup/i)

  shortlist.writeSms()
  expect(told()).toEqual(['Email Sent Successfully !', 'Please Select Any One Hotel'])
  shortlist.toggle(other)
  shortlist.writeSms()
  shortlist.SMSMobileNumber = '9840000009'
  await shortlist.fnSendSMS()
  expect(sent('Trading/Shareicket')[1]).toMatchObject({
    MobileNo: '9840000009',
    Content: expect.stringContaining(`Fare : Rs${(one.Total_Amount + 123).toFixed(2)}, 1 Room / 1 Night`),
  })
  shortlist.openMessenger()
  expect(new URL(phone.windows[0]!.address).searchParams.get('text')).toContain(one.HotelName)
  await shortlist.saveOffers()
  expect([...phone.files.keys()]).toEqual(['Download/Udaipur.pdf'])
  await search('Jaipur')
  expect(shortlist.hotels).toEqual([])
})

test('distances are told from three places at most, and none from one that the map does not know', async () => {
  const { screen, results, search, told } = openSearch()
  await search('Udaipur')
  const { shortlist } = screen
  const hotel = results.page.hotels.find(({ Latitude }) => Latitude !== null)!
  await shortlist.FilterByDistance('Airport Road')
  expect([shortlist.FilterHotelLocation, told()]).toEqual([[], ['Failed: Airport Road']])
  for (const place of ['City Palace', 'Lake Pichola', 'Fateh Sagar', 'Elsewhere'])
    await shortlist.FilterByDistance(place)
  const distances = shortlist.distancesOf(hotel).map(({ Kilometers }) => Kilometers)
  expect(distances).toHaveLength(3)
  expect(distances).toEqual(distances.toSorted((one, other) => one - other))
})

test('a stay of three nights is searched for as one', async () => {
  const { screen, search, sent } = openSearch()
  Object.assign(screen.draft, { CheckInDate: '20/02/2027', CheckOutDate: '23/02/2027' })
  await search('Udaipur')
  expect(sent('HotelSearch/Search')[0]).toMatchObject({
    CheckInDate: '02/20/2027',
    CheckOutDate: '02/23/2027',
  })
})

test('a search that stayed open over midnight is for tonight, with as many nights', async () => {
  let now = new Date('2027-01-10T23:50:00')
  const { shell, sent } = testClient({ now: () => now })
  const screen = new HotelSearchCtrl(shell)
  screen.draft.CheckOutDate = '15/01/2027'
  screen.InitSearch()
  now = new Date('2027-01-11T00:10:00')
  shell.searchAgain!()
  expect(screen.results.stay).toMatchObject({ CheckInDate: '11/01/2027', CheckOutDate: '16/01/2027' })
  await until(() => expect(sent('HotelSearch/Search').at(-1)).toMatchObject({ NoofNight: 5 }))
})
