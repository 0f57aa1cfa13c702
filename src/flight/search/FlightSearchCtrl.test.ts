/*
 * The results screen is opened at an address against a simulated server, and the tests look at
 * what it asks, shows, stores and opens next. The address leads to a new search, to results kept
 * from before, to the form or to the home page. Screens of one test can share the local and run
 * stores, which is how a way back or a payment under way is carried from one to another. An
 * address that is opened is just recorded, so a test that wants to follow it must open a further
 * screen itself.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { noteOrder } from '@/payment/orders'
import { memoryStore } from '@/platform/storage'
import { success } from '../../../standin/answers'
import { payBase } from '../../../standin/payment/payment_fixture'
import { settled, testClient, until, type TestClientOptions } from '../../../standin/test_client'
import { readDefenceTrack, writeDefenceTrack } from '../search_form/defence_details'
import { writeResultsQuery } from '../search_form/results_query'
import type { SearchCriteria } from '../search_form/search_criteria'
import { SearchFormCtrl } from '../search_form/SearchFormCtrl'
import { FlightSearchCtrl } from './FlightSearchCtrl'
import { sampleCriteria } from './sample_flights'

/** The results screen at an address, against the stand-in. */
function open(wanted: string, options: TestClientOptions = {}) {
  const client = testClient({ href: `https://app.example/index.html#flights/${wanted}`, ...options })
  const { shell, sent } = client
  const screen = new FlightSearchCtrl(shell)
  // It is not awaited here, because start settles once the address is dealt with, while the
  // answers may still be on their way.
  const landed = screen.start()
  screens.push(screen)
  const asked = (action = 'FlightSearch/Search') => sent(action)
  const finished = async () => {
    await landed
    // The run is read anew at each attempt. A later Search empties the runs first, so waiting
    // again cannot be satisfied by the search before.
    await until(() => expect(screen.run?.complete).toBe(true))
  }
  return { ...client, screen, landed, finished, asked }
}
const screens: FlightSearchCtrl[] = []
beforeEach(() => void vi.stubGlobal('scrollTo', () => {}))
afterEach(() => {
  // Stopping ends the listening and the session count of a screen; splice empties the list, so the
  // next test does not stop these again.
  for (const screen of screens.splice(0)) screen.stop()
})

/** A route with few flights a day. */
const leg = { ...sampleCriteria().legs[0], to: { Name: 'RANCHI (IXR)', Value: 'IXR', Type: 'H' as const } }
const criteria = (changes: Partial<SearchCriteria> = {}) => sampleCriteria({ legs: [leg], ...changes })
const search = (changes: Partial<SearchCriteria> = {}) => writeResultsQuery(criteria(changes))

test('every fare thread is asked, the defence fare for a defence search only', async () => {
  const { finished, asked } = open(
    search({ cabin: 'PREMIUM', tripType: 'ROUNDTRIP', returnDate: '20/02/2027' }),
  )
  await finished()
  // Thread 3 is left out of this search, which makes five requests; the defence search below makes
  // six.
  expect(asked().map(({ ThreadIndex, InventoryType }) => [ThreadIndex, InventoryType])).toEqual([
    [0, 0],
    [1, 1],
    [2, 2],
    [4, 5],
    [5, 6],
  ])
  // One request carries both directions, and the day-first dates of the criteria go out month
  // first: 20/02/2027 becomes 02/20/2027.
  expect(asked()[0]).toMatchObject({
    Class_Of_Travel: 'PREMIUM_ECONOMY',
    Booking_Type: 'ROUNDTRIP',
    Travel_Type: 'DOMESTIC',
    Filtered_Airline: [{ Airline_Code: '' }],
    TripInfo: [
      { Origin: 'DEL', Destination: 'IXR', TravelDate: '02/15/2027', Trip_Id: 1 },
      { Origin: 'IXR', Destination: 'DEL', TravelDate: '02/20/2027', Trip_Id: 2 },
    ],
  })

  const defence = open(search({ defence: true }))
  await defence.landed
  // With no defence details stored, Search parks the criteria in defenceSearch and sends nothing.
  // DefenceContinue passes them to Search again, which then finds the details.
  expect(defence.asked()).toEqual([])
  writeDefenceTrack(defence.shell, { Category: 'Indian Navy', ServiceNumber: 'N42' })
  defence.screen.DefenceContinue()
  await defence.finished()
  expect(defence.asked()).toHaveLength(6)
  expect(defence.asked('Trading/DefenceTrack')).toMatchObject([
    { DefenceCategory: 'Indian Navy', DefenceId: 'N42' },
  ])
  // An ordinary search drops the stored details, so the next defence search has to ask who travels
  // again.
  defence.screen.Search(criteria())
  expect(readDefenceTrack(defence.shell)).toBeNull()
})

test('another day is on show only once its search starts', async () => {
  const { screen, shell, finished, address, asked } = open(search())
  await finished()
  const state = () => [screen.criteria, screen.run, address.href(), asked().length]
  const before = state()
  // Search returns before begin runs, so criteria, runs, address and request count must all stay
  // as they were.
  screen.Search({ ...screen.criteria!, defence: true, legs: [{ ...leg, date: '16/02/2027' }] })
  expect(screen.defenceSearch).not.toBeNull()
  expect(state()).toEqual(before)
  screen.leaveDefence()
  // The draft stays null because results are on show; with none, leaveDefence would open the form
  // with the parked search.
  expect([screen.defenceSearch, screen.draft]).toEqual([null, null])
  expect(state()).toEqual(before)
  expect(shell.dialogs.notices).toEqual([])
})

test('a later search never shows what was found for the one before', async () => {
  const late: (() => void)[] = []
  const { screen, shell, landed, finished, asked } = open(search(), {
    actions: {
      async 'FlightSearch/Search'(call, usual) {
        const { ThreadIndex, TripInfo } = call.body
        // Thread 0 of the first day answers at once and the others are held back, so flights are
        // on show while that run is still incomplete.
        if (ThreadIndex > 0 && TripInfo[0].TravelDate === '02/15/2027')
          await new Promise<void>((resolve) => late.push(resolve))
        return usual(call)
      },
    },
  })
  await landed
  await until(() => expect(screen.run!.onward.length).toBeGreaterThan(0))
  expect(screen.run!.complete).toBe(false)
  screen.SetLowFareLink('16/02/2027')
  expect(shell.platform.local.read('OngoingDate')).toBe('16/02/2027')
  // The held answers come in after the second search has aborted the signal of the first, so none
  // of their flights may reach the new run.
  for (const release of late) release()
  await finished()
  // Five threads for the 15th and five for the 16th.
  expect(asked()).toHaveLength(10)
  expect(new Set(screen.run!.onward.map(({ TravelDate }) => TravelDate))).toEqual(new Set(['02/16/2027']))
  // Low fares are passed on when a run completes, and the run of the 15th never did.
  expect(asked('FlightSearch/PushLowFare').map(({ TravelDate }) => TravelDate)).not.toContain('02152027')
})

test.for<[string, string, { found: boolean; error?: string; failed?: boolean }]>([
  ['no flights', 'KNU', { found: false }],
  ['every supplier failing', 'GOP', { found: false, error: 'The airline did not answer in time.' }],
  ['some suppliers failing', 'IXA', { found: true, error: 'The airline did not answer in time.' }],
  ['no answer', 'GWL', { found: false, failed: true }],
  ['a broken server', 'JLR', { found: false, failed: true }],
])('%s', async ([, city, { found, error, failed = false }]) => {
  // The destination code decides how the server behaves. An error that a supplier reports is kept
  // in error, while a request without a usable answer sets failed; neither may raise a message.
  const { screen, finished, shell } = open(search().replace('=IXR', `=${city}`))
  await finished()
  expect(screen.run!.onward.length > 0).toBe(found)
  expect(screen.run!.error?.Error_Desc).toBe(error)
  expect(screen.run!.failed).toBe(failed)
  expect(shell.dialogs.messages).toEqual([])
})

test('a session that has ended is told once, and the search begins a new one', async () => {
  const { screen, finished, shell, address, asked } = open(search().replace('=IXR', '=JGA'))
  await finished()
  expect(screen.run).toMatchObject({ error: { Error_Desc: 'Your session has timed out.' }, failed: false })
  expect(shell.dialogs.questions).toMatchObject([{ kind: 'session', ok: 'Search again' }])
  shell.dialogs.questions[0]!.answer(true)
  await settled()
  expect(address.opened).toEqual([expect.stringMatching(/^#\/flights\/origin=DEL/)])
  // The count stays at the five requests of the first search, since the new one exists here just
  // as an opened address.
  expect(asked()).toHaveLength(5)
})

test('a thread that answers nonsense or not at all does not hold up the search', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] })
  const nonsense = { TripDetails: [{ Flights: [{ Segments: [{}], Fares: [{ FareDetails: [{}] }] }] }] }
  const { screen, landed } = open(search(), {
    actions: {
      'FlightSearch/Search'(call, usual) {
        // The answer parses but its segments and fares are empty objects, so it breaks while being
        // read and not while being fetched.
        if (call.body.ThreadIndex === 1) return success({ Filler2: JSON.stringify(nonsense) })
        return call.body.ThreadIndex === 2 ? new Promise(() => {}) : usual(call)
      },
    },
  })
  await landed
  await vi.advanceTimersByTimeAsync(60_000)
  // After a minute the nonsense has been counted as answered, and the thread whose promise never
  // settles is the one outstanding. By 150 seconds in all it has been given up, and the flights of
  // the other threads remain.
  expect(screen.run).toMatchObject({ complete: false, outstanding: 1 })
  await vi.advanceTimersByTimeAsync(90_000)
  expect(screen.run).toMatchObject({ complete: true, failed: true })
  expect(screen.run!.onward.length).toBeGreaterThan(0)
})

test('flights of yesterday are searched again for today', async () => {
  let now = new Date('2027-02-15T12:00:00')
  // The clock is a function over a variable, so assigning now later moves the day for a screen
  // that is already open.
  const { finished, shell, address } = open(search(), { now: () => now })
  await finished()
  shell.searchAgain!()
  now = new Date('2027-02-16T00:10:00')
  shell.searchAgain!()
  // On the same day the criteria come back unchanged and the address is reloaded. Ten minutes past
  // midnight the onward date is moved from the 15th to the 16th, and that search is opened
  // instead.
  expect(address.opened.map((opened) => /onward=([\d-]+)/.exec(opened)![1])).toEqual([
    '15-02-2027',
    '16-02-2027',
  ])
})

test('a session that is not valid is told once', async () => {
  const { finished, shell } = open(search().replace('=IXR', '=HBX'))
  const loginWanted = vi.fn()
  shell.events.on('loginWanted', loginWanted)
  await finished()
  // Several threads were asked with the same invalid session, yet there is one message to close
  // and one wish to log in.
  shell.dialogs.messages[0]!.close()
  await until(() => expect(loginWanted).toHaveBeenCalled())
  expect(loginWanted).toHaveBeenCalledTimes(1)
})

test('the way back shows the same flights without asking, or asks the airlines anew', async () => {
  const first = open(search({ tripType: 'ROUNDTRIP', returnDate: '20/02/2027' }))
  await first.finished()
  const { screen, shell } = first
  // One flight for each direction is set directly, which skips the picking and goes straight to
  // book. Booking writes the answers to the run store, and that takes a moment, hence the wait for
  // the key.
  screen.results.picker.Trips = [screen.run!.onward[0], screen.run!.return[0]] as never
  screen.results.picker.book()
  const kept = `AirlineSearchResult_${screen.ProcessID}`
  await until(() => expect(shell.platform.run.keys()).toContain(kept))

  const { local, run } = shell.platform
  run.write('AirlineSearchResult_other', 'x')
  // The refno gives the new screen the ProcessID of the first, under which both the criteria and
  // the answers are stored.
  const address = (how: string) => `originName=delhi&destinationName=mumbai&${how}&refno=${screen.ProcessID}`
  const back = open(address('ReSearch=1'), { local, run })
  await back.landed
  expect(back.screen.run!.onward).toEqual(screen.run!.onward)
  expect(back.screen.run!.return).toEqual(screen.run!.return)
  expect(back.screen.criteria).toEqual(screen.criteria)
  // The runs are rebuilt from the kept answers, so the flights are equal without a request.
  expect(back.asked()).toEqual([])
  // Opening a screen clears what other processes left in the run store, but keeps its own.
  expect(run.keys()).not.toContain('AirlineSearchResult_other')

  // The way back is there once more after the next choice.
  run.remove(kept)
  back.screen.results.picker.Trips = [back.screen.run!.onward[0], back.screen.run!.return[0]] as never
  back.screen.results.picker.book()
  // The key was removed before, so its return proves that the restored screen wrote the answers
  // again.
  await until(() => expect(run.keys()).toContain(kept))
  const again = open(address('ReSearch=1'), { local, run })
  await again.landed
  expect(again.screen.run!.onward).toEqual(screen.run!.onward)

  // Asking anew needs the criteria from the local store and no kept answers, so an empty run store
  // is enough. The marker is matched whatever its capitals.
  const anew = open(address('Research=2'), { local, run: memoryStore() })
  await anew.finished()
  expect(anew.asked()[0]).toMatchObject({ Host_Search: true, Booking_Type: 'ROUNDTRIP' })

  // Showing the same flights does need the kept answers; without them the way leads home.
  const closed = open(address('ReSearch=1'), { local, run: memoryStore() })
  await closed.landed
  expect(closed.address.opened).toEqual(['#home'])
})

test('a multi-city trip is searched leg by leg, or as one when one fare covers it', async () => {
  const goa = { Name: 'GOA (GOI)', Value: 'GOI', Type: 'H' as const }
  const legs = [leg, { from: leg.to, to: goa, date: '18/02/2027' }] as const
  const { screen, finished, asked } = open(search())
  await finished()
  for (const multiCityFare of [false, true]) {
    screen.Search(criteria({ tripType: 'MULTICITY', legs, multiCityFare }))
    await finished()
  }
  const trips = asked()
    .slice(5)
    .map(({ TripInfo }) => TripInfo.map((trip: { Trip_Id: number }) => trip.Trip_Id))
  // The first five requests belong to the opening one-way search. Then each leg is asked by
  // itself, and with one fare for the trip a single request carries both legs.
  expect(trips).toEqual([[1], [2], [1, 2]])
  expect(screen.run!.onward[0]!.Segments.at(-1)!.Destination).toBe('GOI')
})

test('a leg that is picked stays so when another one is searched again', async () => {
  const legs = [leg, { ...leg, from: leg.to, to: leg.from, date: '18/02/2027' }] as const
  const { screen, finished } = open(search())
  await finished()
  screen.Search(criteria({ tripType: 'MULTICITY', legs }))
  await finished()
  await screen.results.picker.SelectFlight(screen.results.ShowOnwardTrips[0]!)
  // Picking a flight of the first leg moves the screen on to the second, whose index is 1.
  expect(screen.Selected_Trip).toBe(1)
  screen.Search(screen.criteria!)
  await finished()
  // The new search sets the shown leg back to 0, but the flight already picked must survive it.
  expect(screen.results.picker.Trips).toHaveLength(1)
})

// The third value holds origin, destination and day of the search; when it is empty the address
// must lead home. A link without a date asks for four days ahead, so 14/01/2027 counts from
// 10/01/2027.
test.for<[string, string, string[]]>([
  ['nothing', '', []],
  ['one city', 'chennai', []],
  ['an unknown mark', 'ReSearch=3&refno=x', []],
  ['a damaged run', 'ReSearch=2&refno=damaged', []],
  ['two cities', 'chennai-mumbai-cheap-airtickets', ['MAA', 'BOM', '14/01/2027']],
  ['more than the route', 'MAA-BOM?source=mail', ['MAA', 'BOM', '14/01/2027']],
  ['the beginning of a name', 'lon-goa', ['LON', 'GOI', '14/01/2027']],
])('an address with %s', async ([, wanted, searched]) => {
  // This record is valid JSON but has nothing of a search in it, and the screen must go home
  // rather than fail.
  const local = memoryStore({ ChangeFlight_Request_damaged: '{"AirlineSearchDetails":{}}' })
  const { screen, landed, address } = open(wanted, { local })
  await landed
  expect(address.opened).toEqual(searched.length ? [] : ['#home'])
  const [found] = screen.criteria?.legs ?? []
  expect(found ? [found.from.Value, found.to.Value, found.date] : []).toEqual(searched)
})

test.for([
  [search().replace('origin=DEL', 'origin=QQQ'), 'Please Enter Origin'],
  [search().replace('onward=15-02-2027', 'onward=15-02-2020'), 'Please select onward date'],
  ['ranchi-IXR', 'Orign And Destination Cities Are Same. Kindly Select Different Cities'],
])('a search that cannot be run opens the form with what could be read: %s', async ([wanted, problem]) => {
  const { screen, landed, shell, address, told } = open(wanted!)
  await landed
  // A problem is shown either beside a field of the form or in a dialog. Joining both lists and
  // expecting one entry proves that it is told, and not told twice.
  const { faults } = new SearchFormCtrl(shell, 'results', () => {}, screen.draft!)
  expect([...told(), ...faults.map(({ text }) => text)]).toEqual([problem])
  expect(screen.draft!.legs[0]!.to).toMatchObject({ Value: 'IXR' })
  screen.closeModifySearch()
  // No search has run, so closing the form leaves nothing to show and leads home.
  expect(address.opened).toEqual(['#home'])
})

test('a link chooses its country before the search', async () => {
  const { finished, shell, asked } = open(`${search()}&ccode=AE`)
  await finished()
  expect(shell.root.CurrencySymbol).toBe('د.إ')
  // The country is switched before the search starts, so the first request already carries the
  // RetailerId of AE.
  expect(asked()[0]!.Header.RetailerId).toBe(
    shell.Config.Country.find((row) => row.CountryCode === 'AE')!.RetailerID,
  )
})

test('a booking under payment is shown as it stands, not searched over', async () => {
  const local = memoryStore({
    FO_paying: '{}',
    BookingRefNo_paying: 'R1',
    FO_left: '{}',
    BookingRefNo_left: 'R2',
  })
  const { shell } = testClient({ local })
  const { ReturnURL } = await payBase(shell, 'flight', {}, { Header: shell.GetHeader('paying') })
  // This marks the payment as begun, so the screen goes to its return page before it clears or
  // searches anything.
  noteOrder(local, 'paying', { startedAt: Date.now() })
  const paying = open('ReSearch=2&refno=paying', { local })
  await paying.landed
  expect(paying.address.opened).toEqual([ReturnURL])
  const left = open('ReSearch=2&refno=left', { local })
  await left.landed
  left.screen.Search(criteria())
  // The second process has no payment under way, so its new search removes its own booking records
  // and leaves those of the paying one alone.
  expect(local.keys().filter((key) => /^(FO|Booking)/.test(key))).toEqual([
    'FO_paying',
    'BookingRefNo_paying',
  ])
})
