/*
 * Runs whole arrivals on the booking screen, each from an address or a stored choice: flights from
 * the results, a partner's link and a flight-search engine's link. The screen is started on a test
 * client, and then the record, the storage, the requests sent and the address are looked at. Where
 * a message or a question has to be met first, start is not awaited and the test waits for the
 * dialog instead. The last test reads an engine's link directly, without a screen.
 */
import { describe, expect, test } from 'vitest'
import { success } from '../../../../standin/answers'
import { agent, settled, testClient, until, type TestClientOptions } from '../../../../standin/test_client'
import { readFlightBooking } from '../../flight_booking'
import { airSearchRequest } from '../../search/air_search_request'
import type { AirSearchResponse, Flight } from '../../search/flight_records'
import { sampleCriteria } from '../../search/sample_flights'
import { chosenFlights } from '../booking_fixture'
import { FlightBookingCtrl } from '../FlightBookingCtrl'
import { readEngineLink } from './engine_link'

const APP = 'https://app.example/index.html'

/** Opens the booking screen at an address and waits for its price. */
async function openScreen(options: TestClientOptions, client = testClient(options)) {
  // The options count only when no client is handed in; a client handed in brings its own storage
  // and address.
  const screen = new FlightBookingCtrl(client.shell)
  await screen.start()
  // Ends the session countdown, which would otherwise go on after the test.
  screen.stop()
  // There is no record when the arrival has led elsewhere, since the steps are then never made.
  return { ...client, record: screen.steps?.booking.record }
}

// An empty list means that the screen stays and asks for one price; otherwise it leads on and must
// ask for none.
test.each([
  ['choosing', 'search', []],
  ['paying', 'paymentgateway', ['#FlightConfirmation/refno=p1']],
  ['after the result has been shown', 'payment', ['#home']],
])('a booking opened while %s', async (_, marker, opened) => {
  const client = await chosenFlights()
  // The flights are the same in each row, so this marker in the storage decides where the arrival
  // leads.
  client.local.write('PreviousCtrl', marker)
  const { address, sent } = await openScreen({}, client)
  expect(address.opened).toEqual(opened)
  expect(sent('FlightBooking/RePrice')).toHaveLength(opened.length ? 0 : 1)
})

test('a booking that the phone does not know says so and leads home', async () => {
  const client = testClient({ href: `${APP}#/FlightBooking/refno=unknown` })
  // Not awaited, because the test itself has to close the message before it looks for the way
  // home.
  void new FlightBookingCtrl(client.shell).start()
  await until(() => expect(client.told()).toEqual([expect.stringContaining('not known on this phone')]))
  client.shell.dialogs.messages[0]!.close()
  await settled()
  expect(client.address.opened).toEqual(['#home'])
})

describe("a partner's link", () => {
  // The parameters stand before the # and the path names no booking, so it is the parameters that
  // tell what kind of arrival this is.
  const arriveBy = (query: string, options = {}) =>
    openScreen({ href: `${APP}?${query}#/FlightBooking/`, ...options })

  test('makes the same booking as a choice on the results, on the account that the partner sells on', async () => {
    // The names request and flightid together make this a partner's link. Its two flight ids
    // become the two trips expected below, out and back.
    const { record, local, sent, address } = await arriveBy(
      'request=DEL-BOM-return&flightid=2,3&wego_click_id=AbC1&lang=en-in',
    )
    expect(record).toMatchObject({
      BookingType: 'ROUNDTRIP',
      Travel_Type: 'DOMESTIC',
      OriginCode: 'DEL',
      DestinationName: 'MUMBAI (BOM)',
      OngoingDate: '09/02/2027',
      ReturnDate: '15/02/2027',
      Trips: [{ Origin: 'DEL' }, { Origin: 'BOM' }],
      MetaSearchFlag: 1,
      wego_click_id: 'AbC1',
      Meta_URLType: 1,
    })
    // The click id is filled in already, while the place for the value of the booking is still
    // open.
    expect(record!.WegoIMGStr).toMatch(/^https:.*click_id=AbC1.*\^Book_Value\^/)
    // What the screen holds must also be what is stored, or a reload would show another booking.
    expect(readFlightBooking(local, record!.ProcessID)).toEqual(record)
    // One price is asked for, and none of its requests names another retailer.
    expect(sent('FlightBooking/RePrice')).toMatchObject([{ Header: { RetailerId: 'DEMS00001' } }])
    // Whatever page comes next, the link is not followed again.
    expect(address.href()).toBe(`${APP}?lang=en-in#FlightBooking/refno=${record!.ProcessID}`)
    // The address now names the booking, so it counts as an arrival from the results and is read
    // from the same storage. The click id is no longer in the address and can only come from
    // there.
    expect((await openScreen({ href: address.href(), local })).record).toMatchObject({
      wego_click_id: 'AbC1',
    })
  })

  test.each([
    ['that the agency knows is booked by a guest', 'delbom', false],
    ['that nobody knows signs nobody out', 'x', true],
  ])('on an agent’s phone, one %s', async (_, request, signedIn) => {
    const href = `${APP}?request=${request}&flightid=1#/FlightBooking/`
    const { shell } = testClient({ href, signedIn: agent })
    void new FlightBookingCtrl(shell).start()
    // A known link ends with a booking number in the address, an unknown one with a question;
    // whichever comes first ends the wait.
    await until(() => expect(shell.href.includes('refno') || shell.dialogs.questions.length > 0).toBe(true))
    // The agent is signed out only for a link that leads to a booking.
    expect(shell.isAgent).toBe(signedIn)
  })

  // The name of the click parameter decides where its value is kept and whether an event is sent.
  // K%2F1 has to be stored decoded, as K/1.
  test.each([
    ['wego_click_id=W1', { ShowChangeFlight: true, wego_click_id: 'W1' }, 0],
    ['kayakclickid=K%2F1', { ShowChangeFlight: false, wego_click_id: 'K/1' }, 0],
    ['skyscanner_redirectid=S1', { ShowChangeFlight: false, skyscanner_click_id: 'S1', WegoIMGStr: '' }, 1],
  ])('%s', async (click, origin, events) => {
    const { record, sent } = await arriveBy(`request=delbom&flightid=1&${click}`)
    expect(record).toMatchObject(origin)
    expect(sent('FlightConfirmation/S2SSkyscannerPixel')).toHaveLength(events)
  })
})

describe("a flight-search engine's link", () => {
  // The search that tells which flights are on offer, so that a link can describe one of them. Its
  // two adults match the two in the link.
  const search = airSearchRequest(sampleCriteria({ adults: 2 }), {
    ThreadIndex: 7,
    InventoryType: 99,
    airlines: ['6E'],
  })

  /** A link to the flight with the most segments that is on offer. */
  async function linkTo(change: (fields: Record<string, string>) => void = () => {}) {
    // This client only looks up the offer; the screen under test gets a fresh one.
    const client = testClient()
    const answer = await client.shell.server.post('FlightSearch/Search', search)
    const { TripDetails } = JSON.parse((answer.data as { Filler2: string }).Filler2) as AirSearchResponse
    // The flight with the most segments comes first, to put the numbering of the link's fields to
    // use.
    const [flight] = TripDetails[0]!.Flights.toSorted((a, b) => b.Segments.length - a.Segments.length) as [
      Flight,
    ]
    // The last fare is linked, so that simply taking the first one fails wherever a flight has
    // several.
    const fare = flight.Fares.at(-1)!
    const fields: Record<string, string> = { adult: '2', triptype: 'oneway', slice1: '' }
    // Fields are numbered from 1: two segments give slice1 the value 1,2 and the names origin1 and
    // origin2.
    for (const [index, segment] of flight.Segments.entries()) {
      fields.slice1 += `${index ? ',' : ''}${index + 1}`
      Object.assign(fields, {
        [`origin${index + 1}`]: segment.Origin,
        [`destination${index + 1}`]: segment.Destination,
        [`cabin${index + 1}`]: 'economy',
        [`carrier${index + 1}`]: segment.Airline_Code,
        [`flightnumber${index + 1}`]: segment.Flight_Number,
        [`departuredate${index + 1}`]: '2027-02-15',
        [`bookingcode${index + 1}`]: fare.FareDetails[0]!.FareClasses[index]!.Class_Code,
      })
    }
    // Comes last, so that a test can spoil any field of a link that is otherwise complete.
    change(fields)
    return { flight, fare, href: `${APP}?${new URLSearchParams(fields)}#/FlightBooking/` }
  }

  test('finds the flight and the fare that it describes', async () => {
    const { flight, fare, href } = await linkTo()
    const { record, sent } = await openScreen({ href })
    expect(record).toMatchObject({
      BookingType: 'ONE_WAY',
      Adult_Count: 2,
      IsGoogleMeta: true,
      Trips: [{ Flight_Numbers: flight.Flight_Numbers, SelectedFare: { Fare_Id: fare.Fare_Id } }],
    })
    // The search goes out under another retailer than the partner's booking above.
    expect(sent('FlightSearch/Search')).toMatchObject([
      { Booking_Type: 'ONEWAY', IsGoogleMeta: true, Header: { RetailerId: 'DEGM00001' } },
    ])
    expect(sent('FlightBooking/RepriceBundle')).toEqual([])
  })

  test('takes the linked classes from whichever supplier has them, and no fare without a price', async () => {
    const { flight, fare, href } = await linkTo()
    // Keeps the id and the classes of the linked fare and takes away only its amounts.
    const free = { ...fare, FareDetails: fare.FareDetails.map((row) => ({ ...row, Total_Amount: 0 })) }
    // Each argument is one more listing of the same flight, with the fares given for it.
    const selling = (...offers: Flight['Fares'][]) => {
      const Flights = offers.map((Fares) => ({ ...flight, Fares }))
      const found = { Search_Key: 'S1', TripDetails: [{ Flights }] }
      return { href, actions: { 'FlightSearch/Search': () => success({ Filler2: JSON.stringify(found) }) } }
    }
    // The first listing has the linked classes only without a price, so the fare must come from
    // the second.
    const { record } = await openScreen(selling([free, flight.Fares[0]!], [fare]))
    const { Fare_Id, FareDetails } = fare
    const [{ Total_Amount }] = FareDetails as [(typeof FareDetails)[0]]
    // Both fares share one id, so only the amount shows that the priced one was taken.
    expect(record).toMatchObject({ Trips: [{ SelectedFare: { Fare_Id, FareDetails: [{ Total_Amount }] } }] })
    // With nothing but the fare without a price, the traveller is asked, as for a flight that is
    // not on offer.
    const { shell } = testClient(selling([free]))
    void new FlightBookingCtrl(shell).start()
    await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  })

  test.each<[string, (fields: Record<string, string>) => void]>([
    ['a flight that is not on offer', (fields) => (fields.flightnumber1 = '1')],
    ['an unknown airport', (fields) => (fields.origin1 = 'QQQ')],
  ])('%s leads home, after saying so', async (_, change) => {
    const { href } = await linkTo(change)
    const { shell, address } = testClient({ href })
    void new FlightBookingCtrl(shell).start()
    const [question] = await until(() => {
      expect(shell.dialogs.questions).toHaveLength(1)
      return shell.dialogs.questions
    })
    // Agreeing is what leads home; until then the arrival waits for its answer.
    question!.answer(true)
    await settled()
    expect(address.opened).toEqual(['#home'])
  })

  test.each<[string, Record<string, string>]>([
    ['no cabin', { cabin1: '' }],
    ['a child alone', { adult: '0', child: '1' }],
    ['more infants than adults', { infant: '3' }],
  ])('for %s offers no other attempt, which would end the same', async (_, fields) => {
    // The rest of the link is sound and has two adults, so three infants are one too many.
    const { href } = await linkTo((link) => Object.assign(link, fields))
    const { shell, told, sent } = testClient({ href })
    void new FlightBookingCtrl(shell).start()
    await until(() => expect(told()).toEqual([expect.stringContaining('with this link')]))
    // The link is turned down before any search is sent, and with a plain message instead of a
    // question.
    expect([shell.dialogs.questions, sent('FlightSearch/Search')]).toEqual([[], []])
  })

  test('numbers its segments through both directions', () => {
    // Segments 1 and 2 make up the way out and segment 3 the way back. An infant count that is no
    // number is read as 0.
    const fields = new URLSearchParams({
      adult: '1',
      infant: 'x',
      triptype: 'ROUNDTRIP',
      slice1: '1,2',
      slice2: '3',
    })
    fields.set('cabin1', 'premium')
    for (const segment of [1, 2, 3])
      for (const [name, value] of Object.entries({ flightnumber: `10${segment}`, carrier: 'ai' }))
        fields.set(name + segment, value)
    // Only the first segment of each way has a date, and that becomes the date of the way.
    fields.set('departuredate1', '2027-02-15')
    fields.set('departuredate3', '2027-02-20')
    // The origin is read from segment 1 and the destination from segment 2, where the way out
    // ends, not from the last segment of the trip. Small letters come out as capitals.
    fields.set('origin1', 'del')
    fields.set('destination2', 'lhr')
    expect(readEngineLink(`${APP}?${fields}`)).toMatchObject({
      origin: 'DEL',
      destination: 'LHR',
      party: { adults: 1, children: 0, infants: 0 },
      ways: [
        { numbers: ['101', '102'], carrier: 'AI', date: '15/02/2027', codes: [] },
        { numbers: ['103'], date: '20/02/2027' },
      ],
    })
  })
})
