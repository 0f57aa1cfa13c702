/*
 * Follows picked flights from the list of results to the stored booking and the address of its
 * screen. openResults joins a ResultListCtrl to a FlightChoice over a store in memory; a test then
 * shows flights, picks them through list.picker, answers the dialogs and looks at the record, the
 * messages and shell.href. Picks that may wait for an answer are started with void, because
 * awaiting them before answering would never end. An address without "#" means that the traveller
 * is still with the results.
 */
import { describe, expect, test, vi } from 'vitest'
import { memoryStore } from '@/platform/storage'
import { writeUser } from '@/shell/user_record'
import { searchAnswer } from '../../../standin/flight/search_answer'
import { agent, testClient, traveller, until } from '../../../standin/test_client'
import { readFlightBooking, type FlightBooking } from '../flight_booking'
import { airSearchRequests } from '../search/air_search_request'
import { offerOfFare, type Fare, type Flight, type FlightCard } from '../search/flight_records'
import { sampleAnswer, sampleCriteria, sampleFlight, sampleSegment } from '../search/sample_flights'
import { addResult, startRun, type ThreadResult } from '../search/search_run'
import type { SearchCriteria } from '../search_form/search_criteria'
import { FlightChoice } from './FlightChoice'
import { ResultListCtrl } from './ResultListCtrl'

const DELHI = { Name: 'NEW DELHI (DEL)', Value: 'DEL', Type: 'H' } as const
const MUMBAI = { Name: 'MUMBAI (BOM)', Value: 'BOM', Type: 'H' } as const
/**
 * The one place here of Type 'I': a search that includes it is recorded as INTERNATIONAL, one
 * between the other two as DOMESTIC.
 */
const DUBAI = { Name: 'DUBAI (DXB)', Value: 'DXB', Type: 'I' } as const
const there = { from: DELHI, to: MUMBAI, date: '15/02/2027' }
const further = { from: MUMBAI, to: DUBAI, date: '20/02/2027' }

/** A search with its results on show, and what becomes of the flights that are picked there. */
function openResults(stated: Partial<SearchCriteria>, local = memoryStore()) {
  // The client and stored() share this store, so a test that passes its own can prepare it
  // beforehand and inspect it afterwards.
  const { shell } = testClient({ local })
  const criteria = sampleCriteria(stated)
  const choice = new FlightChoice(shell, 'P1')
  const pricing = { signedIn: false, currencySymbol: '₹', maxDiscountCap: 50 }
  /** A leg as the stand-in's fare threads answer it. */
  let answers = (leg: number): ThreadResult[] =>
    airSearchRequests(criteria, leg, shell.Config).map((question, request) => ({
      request,
      response: searchAnswer({ ...question, mostFlights: 60 }, 'P1', new Date('2027-01-10')),
    }))
  // Folds the answers of one leg into a fresh run, which is told beforehand how many to expect,
  // and shows the result. It may name list before its declaration because it is not called until
  // openResults has returned.
  const OpenTrip = (leg: number) => {
    const found = answers(leg)
    list.show(found.reduce(addResult, startRun(criteria, leg, found.length, pricing)))
  }
  // The promise of the latest booking, kept for ended(). It is undefined until the picker calls
  // book, so awaiting ended() too early returns at once; tests first wait for a question or a
  // message.
  let booked: Promise<unknown> | undefined
  const list = new ResultListCtrl(shell, 'P1', {
    keep: (...picked) => void choice.keep(...picked),
    book: (...picked) => void (booked = choice.book(...picked)),
    QuickBooking: () => {},
    OpenTrip,
  })
  return {
    shell,
    list,
    search: () => OpenTrip(0),
    /** Shows these flights instead, one for each direction or leg. */
    offer: (...flights: Flight[]) => {
      // A multi-city search is answered leg by leg, each with its own flight. For other trips one
      // answer carries all the flights, each in a list of its own: two flights give a way out and
      // a way back.
      answers = (leg) => {
        const shown = criteria.tripType === 'MULTICITY' ? [flights[leg]!] : flights
        return [{ request: 0, response: sampleAnswer(...shown.map((flight) => [flight])) }]
      }
      // Opens the first leg at once, so a test that offers flights does not call search() as well.
      OpenTrip(0)
    },
    stored: () => readFlightBooking(local, 'P1'),
    /** Agrees to whatever is asked on the way to the booking screen. */
    left: () =>
      until(() => {
        // Each attempt answers the question in front, if there is one, and the expectation then
        // fails until the address has changed. Several questions in a row are thus agreed to one
        // after the other.
        shell.dialogs.questions[0]?.answer(true)
        expect(shell.href).toMatch(/#FlightBooking\/refno=P1$/)
      }),
    /** Resolves when the way to the booking screen has ended, there or at a refusal. */
    ended: () => booked,
    /** The next question, to be answered. */
    asked: () => until(() => shell.dialogs.questions[0] ?? Promise.reject(new Error('No question'))),
  }
}

/**
 * A round trip through JSON drops keys whose value is undefined, as befits something compared with
 * a record read back from storage.
 */
const plain = <T>(record: T): T => JSON.parse(JSON.stringify(record))

describe('the record of a booking', () => {
  test('holds the whole search, and the flight under the name of the offer that brings its fare', async () => {
    const { list, search, stored, left } = openResults({
      legs: [there],
      adults: 2,
      infants: 1,
      cabin: 'PREMIUM',
      student: true,
      noCache: true,
    })
    search()
    // The card's own Flight_Id has to differ from that of its selected fare; otherwise the test
    // could not tell whether the record was given the id of the offer.
    const card = list.ShowOnwardTrips.find(
      ({ SelectedFare, Flight_Id }) => SelectedFare.Flight_Id !== Flight_Id,
    )!
    void list.picker.SelectFlight(card)
    await left()
    // The order of the spreads matters: the fields of the offer replace those of the card, and the
    // values below are added by the choice and the record.
    const trip = {
      ...plain(card),
      ...offerOfFare(card, card.SelectedFare),
      TripIndex: 0,
      Pushed: true as const,
      Search_Key: list.run!.Search_Key,
      Segments_Stops: '1 Change',
      Flight_Refundable: 'Non Refundable',
      FlightOnward_FareType: 'RetailFare',
      BookingAlertIds: '0',
    }
    const record: FlightBooking = {
      ProcessID: 'P1',
      CurrencySymbol: '₹',
      Trips: [trip],
      Adult_Count: 2,
      Child_Count: 0,
      Infant_Count: 1,
      Travel_Type: 'DOMESTIC',
      BookingType: 'ONE_WAY',
      Travel_Class: 'PREMIUM_ECONOMY',
      OngoingDate: '15/02/2027',
      ReturnDate: '',
      OriginCode: 'DEL',
      DestinationCode: 'BOM',
      From: {
        Flag: 2,
        title: 'NEW DELHI (DEL)',
        description: '',
        image: '',
        originalObject: { ...DELHI, PopCity: 1 },
      },
      To: {
        Flag: 2,
        title: 'MUMBAI (BOM)',
        description: '',
        image: '',
        originalObject: { ...MUMBAI, PopCity: 1 },
      },
      OriginName: 'NEW DELHI (DEL)',
      DestinationName: 'MUMBAI (BOM)',
      Refundable: 'Non Refundable',
      Discounted_Fare: false,
      RoundTrip_Fare: false,
      DirectFlight: false,
      HostSearch: true,
      Defence: false,
      StudentFare: true,
      SeniorCitizenFare: false,
      DoctorNurseFare: false,
      PreFilledPassengers: [],
      QueryString:
        'origin=DEL&destination=BOM&onward=15-02-2027&return=&type=DOMESTIC&class=PREMIUM&adult=2&child=0&infant=1&direct=&discount=&nocache=true&defence=&originName=NEW%20DELHI&destinationName=MUMBAI&BType=ONE_WAY&student=true&senior=&doctor=',
    }
    // Compares the whole record, so a field that is newly stored with a value has to be added
    // above.
    expect(stored()).toEqual(record)
  })

  test('has a place for the way back before it is chosen', async () => {
    const { list, search, stored, left } = openResults({
      tripType: 'ROUNDTRIP',
      legs: [there],
      returnDate: '20/02/2027',
    })
    search()
    const byAirIndia = ({ Airline_Code }: FlightCard) => Airline_Code === 'AI'
    await list.picker.SelectFlight(list.ShowOnwardTrips.find(byAirIndia)!)
    // The picker's keep is started without being awaited, so the record may be written after
    // SelectFlight has resolved.
    await until(() =>
      expect(stored()?.Trips).toMatchObject([
        { TripIndex: 0, Pushed: true },
        { TripIndex: 1, Pushed: false },
      ]),
    )
    await list.picker.SelectFlight(list.ReturnTrips.find(byAirIndia)!)
    // In a round trip the second pick does not book by itself; that takes a separate step.
    list.picker.book()
    await left()
    expect(stored()).toMatchObject({
      BookingType: 'ROUNDTRIP',
      ReturnDate: '20/02/2027',
      Trips: [
        { TripIndex: 0, Origin: 'DEL', BookingAlertIds: '0' },
        { TripIndex: 1, Origin: 'BOM', BookingAlertIds: '0', Pushed: true },
      ],
    })
  })

  test('has one trip for both ways of a special round trip', async () => {
    const { list, search, stored, left } = openResults({
      tripType: 'SPECIALROUNDTRIP',
      legs: [there],
      returnDate: '20/02/2027',
    })
    search()
    // Here a single pick covers both ways and leads straight to the booking, without a call of
    // book().
    void list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
    await left()
    expect(stored()).toMatchObject({ RoundTrip_Fare: true, Trips: [{ BookingAlertIds: '0,0' }] })
    expect(stored()!.Trips).toHaveLength(1)
  })

  test('names for each leg of a multi-city trip the search that found its flight', async () => {
    const { list, search, stored, left } = openResults({ tripType: 'MULTICITY', legs: [there, further] })
    search()
    // Read before the first pick: that pick opens the search for the next leg, after which
    // list.run is another run with its own key.
    const first = list.run!.Search_Key
    await list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
    // The same expression as above, but the list now shows the flights of the second leg.
    await list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
    list.picker.book()
    await left()
    expect(stored()).toMatchObject({
      Travel_Type: 'INTERNATIONAL',
      Discounted_Fare: false,
      Trips: [{ Search_Key: first }, { Search_Key: list.run!.Search_Key, Destination: 'DXB' }],
    })
    // The legs are stored as JSON text inside the record, hence the second parse.
    expect(JSON.parse(stored()!.MultiCitySearch!)).toMatchObject([{ FromCode: 'DEL' }, { FromCode: 'BOM' }])
  })
})

/**
 * One flight with a fare of 5000. The second argument changes its fares, the third the flight
 * itself.
 */
const flight = (id: string, fare: Partial<Fare> = {}, changes: Partial<Flight> = {}) => {
  const sample = sampleFlight(id, { [`fare of ${id}`]: 5000 }, changes)
  return { ...sample, Fares: sample.Fares.map((one) => ({ ...one, ...fare })) }
}
/**
 * Takes times from the day onwards and puts the month in front: '15/2027 08:00' becomes
 * '02/15/2027 08:00'.
 */
const hop = (departure: string, arrival: string) => ({
  Segments: [sampleSegment({ Departure_DateTime: `02/${departure}`, Arrival_DateTime: `02/${arrival}` })],
})
const special = { RoundTripSpecialFare: true }
const morning = hop('15/2027 08:00', '15/2027 10:00')
/**
 * Leaves eight hours after morning has landed, so pairs of these two pass the check of times and
 * are judged by their fares.
 */
const evening = hop('15/2027 18:00', '15/2027 20:00')

// The return date selects the rule for the times. On the day of departure three hours are needed:
// after a landing at 10:00, 12:59 is refused and 13:00 accepted. On another day the order alone
// counts, so leaving at 03:00 after landing at 02:00 will do. An empty refusal means that the trip
// is booked.
test.each<[string, Flight, Flight, returnDate: string, refusal: string]>([
  [
    'two hours 59 minutes on one day',
    flight('a', {}, morning),
    flight('b', {}, hop('15/2027 12:59', '15/2027 15:00')),
    '15/02/2027',
    'departs before the arrival',
  ],
  [
    'three hours on one day',
    flight('a', {}, morning),
    flight('b', {}, hop('15/2027 13:00', '15/2027 15:00')),
    '15/02/2027',
    '',
  ],
  [
    'an onward flight that lands after the return has left',
    flight('a', {}, hop('15/2027 23:00', '16/2027 02:00')),
    flight('b', {}, hop('16/2027 01:00', '16/2027 03:00')),
    '16/02/2027',
    'departs before the arrival',
  ],
  [
    'an hour between two days',
    flight('a', {}, hop('15/2027 23:00', '16/2027 02:00')),
    flight('b', {}, hop('16/2027 03:00', '16/2027 05:00')),
    '16/02/2027',
    '',
  ],
  [
    'a discount that the way back lacks',
    flight('a', special, morning),
    flight('b', {}, evening),
    '15/02/2027',
    'Your onward flight have roundtrip',
  ],
  [
    'a discount that the way out lacks',
    flight('a', {}, morning),
    flight('b', special, evening),
    '15/02/2027',
    'Your return flight have roundtrip',
  ],
  [
    'a special fare that the way back lacks',
    flight('a', {}, { ...morning, API_Id: 18 }),
    flight('b', {}, evening),
    '15/02/2027',
    'Your onward flight have special fare',
  ],
  [
    'special fares both ways',
    flight('a', special, { ...morning, API_Id: 18 }),
    flight('b', special, { ...evening, API_Id: 18 }),
    '15/02/2027',
    '',
  ],
])('a round trip with %s', async (_, out, back, returnDate, refusal) => {
  const { list, shell, offer, left } = openResults({ tripType: 'ROUNDTRIP', returnDate })
  offer(out, back)
  await list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
  await list.picker.SelectFlight(list.ReturnTrips[0]!)
  list.picker.book()
  if (!refusal) return left()
  // Unsuitable times are reported through tell and unpaired fares through ShowError, so the text
  // is looked for among messages and notices alike.
  const { messages, notices } = shell.dialogs
  await until(() => expect([...messages, ...notices][0]?.text).toContain(refusal))
  expect(shell.href).not.toContain('#')
})

/**
 * Two segments that meet in JAI, where the first arrives at T1: 'T1' gives a plain connection,
 * 'T2' a change of terminal. The aircraft type applies to both segments.
 */
const connection = (terminal: string, Aircraft_Type = '320') => ({
  Segments: [
    sampleSegment({ Destination: 'JAI', Destination_Terminal: 'T1', Aircraft_Type }),
    sampleSegment({ Origin: 'JAI', Origin_Terminal: terminal, Aircraft_Type }),
  ],
})

test('a fare is confirmed, then a change of terminal; a refusal leaves the traveller with the results', async () => {
  const dataLayer: object[] = []
  // The booking event is pushed onto this array, which lets the test see whether and when it was
  // sent.
  vi.stubGlobal('window', { dataLayer })
  const { list, shell, offer, asked, ended, left } = openResults({})
  offer(flight('a', { PromptMessage: '<b>Hand baggage</b> only' }, connection('T2')))
  void list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
  const prompt = await asked()
  expect(prompt).toMatchObject({ text: '<b>Hand baggage</b> only', formatted: true })
  prompt.answer(true)
  const terminal = await asked()
  expect(terminal.text).toContain('change of terminal')
  terminal.answer(false)
  await ended()
  // The address is what shows the refusal: the record is written before these questions are asked.
  expect(shell.href).not.toContain('#')
  // The event follows the last agreement, so a refused change of terminal sends none.
  expect(dataLayer).toEqual([])

  // The same flight can be picked again because take() lifts its lock however it ends.
  void list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
  await left()
  expect(dataLayer).toMatchObject([{ event: 'FlightBooking', flightPrice: '5000' }])
})

test('a round trip is told of a change of terminal when it is picked, and asked about both fares once', async () => {
  const { list, shell, offer, asked, ended } = openResults({
    tripType: 'ROUNDTRIP',
    returnDate: '20/02/2027',
  })
  // Both fares carry the same text, and equal texts are asked once.
  const bags = { PromptMessage: 'Hand baggage only' }
  offer(flight('a', bags, connection('T2')), flight('b', bags, hop('20/2027 08:00', '20/2027 10:00')))
  void list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
  const notice = await asked()
  // Without a cancel this is a notice and cannot be declined.
  expect(notice).toMatchObject({ text: expect.stringContaining('change of terminal'), cancel: null })
  notice.answer(true)
  void list.picker.SelectFlight(list.ReturnTrips[0]!)
  list.picker.book()
  ;(await asked()).answer(true)
  // One answer has been given; a second question would leave this promise pending and the test
  // would time out.
  await ended()
  expect(shell.href).toContain('#FlightBooking')
})

test('a flight that goes by bus in part is taken only after a word about it', async () => {
  const { list, offer, asked, left, stored } = openResults({})
  // The terminal stays the same, so the word about the bus is the one question to come up.
  offer(flight('a', {}, connection('T1', 'BUS')))
  void list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
  const notice = await asked()
  expect(notice.kind).toBe('aircraft')
  // connection changes the airport codes but not the city names, so the text still has the cities
  // of the sample segment. The first segment that is not flown is the one named.
  expect(notice.text).toContain('a segment (Delhi - Mumbai) that is not operated by a flight')
  notice.answer(false)
  // Declining takes the flight out of the picker again. This is asked at the pick, before anything
  // is kept, so the store stays empty.
  await until(() => expect(list.picker.Trips).toEqual([]))
  expect(stored()).toBeNull()
  void list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
  await left()
})

test('the bar of a multi-city trip leads straight on, but fares that were compared are confirmed', async () => {
  for (const compared of [false, true]) {
    const { list, shell, offer, asked, ended } = openResults({ tripType: 'MULTICITY', legs: [there, there] })
    const prompt = { PromptMessage: 'Hand baggage only' }
    // The second leg leaves at 18:00, well after the first has landed at 10:00, so the times do
    // not stand in the way.
    offer(flight('a', prompt, morning), flight('b', prompt, evening))
    await list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
    await list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
    if (compared) {
      // Trips can have empty places for legs not yet picked; the comparison takes the filled ones.
      list.picker.ClassFare(list.picker.Trips.filter((trip) => trip !== undefined))
      void list.picker.BookSelectedFare()
      ;(await asked()).answer(true)
    } else list.picker.book()
    // Nobody answers a question on the way through the bar, so this wait ends there only if none
    // is asked.
    await ended()
    expect(shell.href).toContain('#FlightBooking')
  }
})

test('a leg of a multi-city trip that leaves before the last one has landed is not booked', async () => {
  const { list, shell, offer, ended } = openResults({ tripType: 'MULTICITY', legs: [there, there] })
  // The first leg lands at 20:00, twelve hours after the second has left.
  offer(flight('a', {}, evening), flight('b', {}, morning))
  await list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
  await list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
  list.picker.book()
  await ended()
  // An array is matched with its length, so exactly one message is expected.
  expect(shell.dialogs.messages).toMatchObject([
    { text: expect.stringContaining('departs before the arrival') },
  ])
  expect(shell.href).not.toContain('#')
})

test('a fare whose offer is not known is not booked', async () => {
  const { list, shell, offer, ended, stored } = openResults({})
  // With this id no offer is found for the fare. The trip drops out of the offered ones, and fewer
  // offers than trips means a refusal.
  offer(flight('a', { Flight_Id: 'unknown' } as Partial<Fare>))
  void list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
  await until(() => expect(shell.dialogs.messages).toHaveLength(1))
  await ended()
  // The offer is looked up before the record is written.
  expect(stored()).toBeNull()
  expect(shell.href).not.toContain('#')
})

// Offered when three things hold together: a customer is signed in, travels alone and flies one
// way. Each row after the first breaks one of them.
test.each([
  ['a customer who travels alone', traveller, {}, true],
  ['a customer with company', traveller, { adults: 2 }, false],
  ['a customer who comes back', traveller, { tripType: 'ROUNDTRIP', returnDate: '20/02/2027' }, false],
  ['an agent', agent, {}, false],
  ['a guest', null, {}, false],
] as const)('quick booking for %s', (_, signedIn, stated, offered) => {
  const local = memoryStore()
  if (signedIn) writeUser(local, signedIn.user)
  const { list, search } = openResults(stated, local)
  search()
  expect(list.picker.hasQuickBooking).toBe(offered)
})

describe('on a full phone', () => {
  // A store of three keys that accepts a write while it holds at most room keys. With 2, one key
  // has to go first; with 0, even the user's record alone is too much, so no write succeeds.
  const full = (room: number) => {
    const store = memoryStore({ FO_P1: '"an earlier choice"', FO_old: '{}', UserInfo_H: 'user' })
    const write = (key: string, value: string) => store.keys().length <= room && store.write(key, value)
    return { ...store, write }
  }

  test('old bookings make room for the new one', async () => {
    const local = full(2)
    const { list, offer, left, stored } = openResults({}, local)
    offer(flight('a'))
    void list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
    await left()
    expect(stored()!.Trips).toHaveLength(1)
    // The booking of another search has been given up for the new one.
    expect(local.keys()).not.toContain('FO_old')
  })

  test('without room the traveller is told and stays, and no earlier choice is left to be booked', async () => {
    const local = full(0)
    const { list, shell, offer, ended } = openResults({}, local)
    offer(flight('a'))
    void list.picker.SelectFlight(list.ShowOnwardTrips[0]!)
    await until(() => expect(shell.dialogs.messages).toHaveLength(1))
    await ended()
    expect(shell.href).not.toContain('#')
    // Both bookings are gone, the earlier one of this search included, while the signed-in user is
    // kept although there was no room.
    expect(local.keys()).toEqual(['UserInfo_H'])
  })
})
