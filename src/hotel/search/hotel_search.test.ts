/*
 * Drives the hotel screen from the form through the results and an opened hotel to the chosen
 * room, and checks what was sent, told and kept. The city decides what the providers answer, so
 * the names in the tests cannot be swapped freely. A search can be awaited or merely started,
 * which lets a test leave it or overtake it. Stores that are handed to a second screen play the
 * return to the page.
 */
import { expect, test } from 'vitest'
import { memoryStore } from '@/platform/storage'
import { flowStep } from '@/shell/page_flow'
import { SOLD_OUT, SLOW_DOOR } from '../../../standin/hotel/hotels'
import { agent, settled, testClient, until } from '../../../standin/test_client'
import { openSearch } from '../hotel_fixture'
import { askForResults, readChosenRoom } from '../hotel_records'
import { HotelSearchCtrl } from './HotelSearchCtrl'
import { readRecentStays } from './recent_hotel_searches'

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
  // One request for each provider, numbered by thread; the pairs fix their order as well.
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

// The results view opens as soon as a search begins, so false as its second value means that the
// screen has gone back to the form.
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
  // The draft was copied from the stay when the search began, so the form still names the city
  // after the failure.
  expect(screen.draft.city.CityName).toContain('Leh')
  expect(screen.MasterResultView).toBe(false)
})

test('answers to an earlier search count no more', async () => {
  const { results, start, search } = openSearch()
  // Not awaited, so that the next search overtakes this one.
  start('Jaipur')
  await search('Udaipur')
  expect(results.page.total).toBe(30)
  expect(new Set(results.page.hotels.map(({ City }) => City))).toEqual(new Set(['Udaipur']))
})

// Two ways of leaving: back aborts the request while the screen is busy, and closing the room page
// aborts it through the watcher that start has set up.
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
    // A hotel has to be open first: the second row needs its fares, and the watcher fires only
    // when the page goes from open to closed.
    await screen.fnHotelDetails(results.page.hotels.at(-1)!)
    const { opened } = screen
    const loading = load(screen)
    leave(screen)
    await loading
    // The earlier hotel is still in place and the results are on show, so leaving ended the
    // request and nothing more.
    expect([screen.opened, screen.CancellationPolicy, screen.MasterResultView]).toEqual([opened, '', true])
    start('Jaipur')
    // The new search has closed the room page through leaveHotel, and the aborted request has told
    // nothing.
    expect([screen.RoomDetailsView, told()]).toEqual([false, []])
  },
)

test('the failure of a search that was left is told to nobody', async () => {
  const { screen, start, shell, told } = openSearch()
  start('Leh')
  screen.back()
  // A change made after going back: a late failure must not put the searched stay into the form
  // again.
  screen.draft.rooms[0]!.adults = 3
  await settled()
  expect([shell.dialogs.state.provider, told(), screen.draft.rooms[0]!.adults]).toEqual([null, [], 3])
})

test('a chosen room carries the search that found it, and leads back to its results', async () => {
  // Handed on to the second screen below together with local, so that it can find the results and
  // the shortlist again.
  const run = memoryStore()
  const { screen, results, search, address, local, shell, told } = openSearch({ signedIn: agent, run })
  await search('Udaipur')
  // Another order than the first one, to see that it comes back with the results.
  results.fnSorting('hotelname')
  await until(() => expect(results.loading).toBe(false))
  // For such a hotel the fares and the booking key come from the details, not from the list; hence
  // the key that ends in -B below.
  const hotel = results.page.hotels.find((one) => one.GetRatePlanCallMandatory && one.HotelName !== SOLD_OUT)!
  await screen.fnHotelDetails(hotel)
  // Opening a hotel records its key and nights only, which is not yet a chosen room.
  expect(readChosenRoom(shell.platform)).toBeNull()
  screen.shortlist.toggle(hotel)
  // Given as text, but added as a number: the shortlist price below is the hotel's total plus 250.
  screen.shortlist.Mail_Markup = '250'
  const fare = screen.opened!.fares[1]!
  await screen.HotelCancellationPolicy(fare)
  expect(screen.CancellationPolicy).toContain('<li>')
  // Another tab searches for other dates.
  local.write('SearchRequest', '{}')
  // The booking takes its request from the opened hotel, so what the other tab has written does
  // not reach it.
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

  // Leaves the wish that the next screen takes up when it starts; taking it uses it up.
  askForResults(local)
  const back = openSearch({ local, run })
  // This agency does not know the search any more: the kept hotels stand in.
  await until(() => expect(back.results.page.total).toBe(30))
  expect(back.sent('HotelSearch/GetMoreHotels')[0]).toMatchObject({ SortingKey: 'hotelname' })
  expect(back.results.request!.Header).toEqual(results.request!.Header)
  expect(back.screen.shortlist.has(hotel)).toBe(true)
  expect(back.screen.shortlist.priceOf(hotel)).toBe(hotel.Total_Amount + 250)
  // The results came back through the request for more hotels alone, without a new search.
  expect(back.sent('HotelSearch/Search')).toEqual([])
  // Only once.
  expect(openSearch({ local, run }).screen.MasterResultView).toBe(false)
})

test('a hotel that cannot be opened says so, and the results stay', async () => {
  const { screen, results, search, shell, told } = openSearch()
  const hotelNamed = (name: string) => results.page.hotels.find(({ HotelName }) => HotelName === name)!
  await search('Udaipur')
  // Details arrive, but without fares, so loadHotel puts its own text into the provider error.
  await screen.fnHotelDetails(hotelNamed(SOLD_OUT))
  expect(shell.dialogs.state.provider?.error.Error_Desc).toBe('This hotel has no rooms left')
  // Here no details come, and loadHotel passes the answer on with the text it has.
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
  // Of four searches Manali drops out as the oldest. Udaipur is among the last three twice, and is
  // listed once, at its latest place.
  expect(names('01/01/2027')).toEqual(['Udaipur', 'Jaipur'])
  // The kept stay lies before this day, so it moves there and lasts a single night.
  expect(readRecentStays(cookies, '05/03/2031')[0]).toMatchObject({
    CheckInDate: '05/03/2031',
    CheckOutDate: '06/03/2031',
  })
  // As earlier clients wrote them.
  const raw = decodeURIComponent(cookies.all().split('SearchString=')[1]!)
  // Written back without encoding; reading has to give the same list as before.
  cookies.write(`SearchString=${raw}`)
  expect(names('01/01/2027')).toEqual(['Udaipur', 'Jaipur'])
})

test('a stay of three nights is searched for as one', async () => {
  const { screen, search, sent } = openSearch()
  Object.assign(screen.draft, { CheckInDate: '20/02/2027', CheckOutDate: '23/02/2027' })
  await search('Udaipur')
  // The form holds the day first, while the server gets the month first.
  expect(sent('HotelSearch/Search')[0]).toMatchObject({
    CheckInDate: '02/20/2027',
    CheckOutDate: '02/23/2027',
  })
})

test('a search that stayed open over midnight is for tonight, with as many nights', async () => {
  let now = new Date('2027-01-10T23:50:00')
  const { shell, sent } = testClient({ now: () => now })
  const screen = new HotelSearchCtrl(shell)
  // Five nights, as the draft begins on 10/01/2027.
  screen.draft.CheckOutDate = '15/01/2027'
  screen.InitSearch()
  now = new Date('2027-01-11T00:10:00')
  // Repeats the stay of 10 to 15 January. Its first day has passed by now, so both ends move on by
  // one day and five nights remain.
  shell.searchAgain!()
  expect(screen.results.stay).toMatchObject({ CheckInDate: '11/01/2027', CheckOutDate: '16/01/2027' })
  // The stay is set at once, but the request is waited for, as the last one sent may not be there
  // yet.
  await until(() => expect(sent('HotelSearch/Search').at(-1)).toMatchObject({ NoofNight: 5 }))
})
