/*
 * Checks the reference tables and the two city lookups through their public functions. Airports,
 * airlines, aircraft and countries come from their loaders, and the tests compare them with fixed
 * codes, names and row orders, so a change to the data can fail here just as a change to the code
 * can. The city lookups run against a test client whose answers are set for each action.
 */
import { expect, test } from 'vitest'
import { noAnswer, refused, unauthorised } from '../../standin/answers'
import { testClient } from '../../standin/test_client'
import { CheckAirCraftType, loadAircraftTypes } from './aircraft'
import { loadAirlines } from './airlines'
import { loadAirports, type Airport } from './airports'
import { lookUpCities } from './city_lookup'
import { loadCountries } from './countries'
import { lookUpHotelCities } from './hotel_cities'

test('the airport table keeps the rules that lookups rely on', async () => {
  const { all } = await loadAirports()
  // The ten cities marked 1 must stand first and in this order. The eleventh row may have any
  // code, but its 0 proves that the block ends there.
  expect(all.slice(0, 11).map(({ Value, PopCity }) => [Value, PopCity])).toEqual([
    ...['GAU', 'DEL', 'BOM', 'MAA', 'BLR', 'CCU', 'HYD', 'JAI', 'AMD', 'GOI'].map((code) => [code, 1]),
    [expect.any(String), 0],
  ])
  // The airport's name ends in a no-break space, so trimming it while loading would fail here.
  expect(all[0]).toEqual({
    Type: 'H',
    Value: 'GAU',
    Name: 'GUWAHATI (GAU)',
    PopCity: 1,
    CountryCode: 'IN',
    CurrencyCode: 'INR',
    Airport: 'Lokpriya Gopinath Bordoloi International Airport\u00a0',
  })
  // The filter collects rows where just one of the two conditions holds. An empty result means
  // that "H" and "IN" go together in both directions.
  expect(all.filter((row) => (row.Type === 'H') !== (row.CountryCode === 'IN'))).toEqual([])
  // "GUWAHATI (GAU)" is tested as "GUWAHATI". A bracket or small letter that is left over fails.
  const wellNamed = ({ Name, Value }: Airport) => /^[A-Z0-9 .'-]+$/.test(Name.replace(` (${Value})`, ''))
  expect(all.filter((row) => !wellNamed(row))).toEqual([])
  expect(new Set(all.map(({ Value }) => Value)).size).toBe(all.length)
})

test('airports are found by code and by city', async () => {
  const airports = await loadAirports()
  expect(airports.byCode('del')).toEqual(airports.all.find(({ Value }) => Value === 'DEL'))
  expect(airports.byCode('???')).toBeUndefined()
  expect([airports.GetAirportCity('DEL'), airports.GetAirportCity('???')]).toEqual(['New Delhi', ''])
  // The texts cover a code, small letters, an accent and the mere beginning of a name.
  const places = {
    DEL: 'DEL',
    delhi: 'DEL',
    Bangalore: 'BLR',
    nice: 'NCE',
    london: 'LON',
    'São Paulo': 'SAO',
    singap: 'SIN',
  }
  // A soft expectation lets the loop go on, so one run reports each text that fails.
  for (const [text, code] of Object.entries(places))
    expect.soft(airports.byName(text)?.Value, text).toBe(code)
  // An empty text must find nothing, although every name begins with it.
  expect([airports.byName(''), airports.byName('Atlantis')]).toEqual([undefined, undefined])
})

test("the popular cities are those at home, after the best known of the traveller's own country", async () => {
  const airports = await loadAirports()
  const first = (country: string) => airports.popular(country).map(({ Value }) => Value)
  expect(first('IN').join(' ')).toBe('GAU DEL BOM MAA BLR CCU HYD JAI AMD GOI')
  expect(first('AE').slice(0, 4).join(' ')).toBe('DXB AUH SHJ GAU')
})

// The codes are the first offers in their order, and more may follow. An empty text means no offer
// at all.
test.each([
  ['goa', 'GOI GOX GOA'],
  ['ban', 'BLR'],
  ['bombay', 'BOM'],
  ['heathrow', 'LHR'],
  ['New Delhi (DEL)', 'DEL'],
  ['dub', 'DUB DXB'],
  ['lon', 'LON LHR'],
  ['sur', 'STV SUB'],
  ['SUH', 'SUH'],
  ['newyork', 'NYC JFK'],
  ['hongko', 'HKG'],
  ['दिल्ली', ''],
])('typing "%s" offers %s first', async (text, codes) => {
  const found = (await loadAirports()).search(text).map(({ Value }) => Value)
  expect(found.slice(0, codes ? codes.split(' ').length : 1).join(' ')).toBe(codes)
})

test('airlines are offered by the kind of trip and found by code and name', async () => {
  const airlines = await loadAirlines()
  const domestic = airlines.ofTravelType('DOMESTIC')
  expect(airlines.all.slice(0, 11)).toEqual(domestic)
  expect(domestic.filter(({ AirlineType }) => AirlineType === 'FSC')).toHaveLength(2)
  // Six codes are found for both kinds of trip, so a lookup by code has to name the kind.
  expect(domestic.filter(({ Value }) => airlines.byCode(Value, 'INTERNATIONAL'))).toHaveLength(6)
  expect([airlines.name('6E'), airlines.name('??')]).toEqual(['IndiGo', ''])
  expect([airlines.codeOfName('air india '), airlines.codeOfName('No Such Air')]).toEqual(['AI', undefined])
  const fullService = airlines.fullService().map(({ Value }) => Value)
  expect(fullService).toContain('EK')
  expect(fullService).not.toContain('FR')
  expect(new Set(fullService).size).toBe(fullService.length)
})

test.each([
  ['DOMESTIC', ['6E']],
  ['INTERNATIONAL', ['AI']],
] as const)('a retailer may not sell some airlines on %s trips', async (type, shut) => {
  const airlines = await loadAirlines()
  // "6E~13" takes 6E from the domestic list only, "AI~14" takes AI from the international one
  // only, and "UK~13" removes nothing from either.
  const left = airlines.ofTravelType(type, '6E~13,AI~14,UK~13')
  // includes() compares identity, so both calls must hand out the same row objects.
  const gone = airlines.ofTravelType(type).filter((airline) => !left.includes(airline))
  expect(gone.map(({ Value }) => Value)).toEqual(shut)
})

test('aircraft are named by their exact code', async () => {
  const aircraft = await loadAircraftTypes()
  expect(aircraft.GetAirCraftType('32N', '32N')).toBe('Airbus A320-200 Neo')
  // "32n" is not "32N", so the second argument comes back in place of a name.
  expect(['32n', '', undefined].map((code) => aircraft.GetAirCraftType(code, code))).toEqual(['32n', '', ''])
  expect(aircraft.GetAirCraftType('XXX')).toBe('')
})

// One segment by land is enough, but an empty type cancels its own trip: ['', 'BUS'] is false,
// while 'Tran' in the second trip still counts.
test.each([
  ['a bus on the way', [['320', 'BUS']], true],
  ['only aircraft', [['320', '32N']], false],
  ['a segment without a type', [['', 'BUS']], false],
  ['a train on the way back', [['', '320'], ['Tran']], true],
])('%s: by land %s', (_, trips, byLand) => {
  expect(CheckAirCraftType(trips.map((types) => types.map((Aircraft_Type) => ({ Aircraft_Type }))))).toBe(
    byLand,
  )
})

test('countries are found by code and by name', async () => {
  const countries = await loadCountries()
  expect(['in', 'SRI LANKA', ' USAF', 'Atlantis', null].map((text) => countries.codeOf(text))).toEqual([
    'IN',
    'LK',
    'USAF',
    '',
    '',
  ])
  expect(countries.name('LK')).toBe('Sri Lanka')
})

// A refusal is an answer and gives an empty list. The other three leave the question open and give
// undefined, which callers must keep apart.
test.each([
  ['an ended session', () => refused('', '100'), undefined],
  ['a refused login', unauthorised, undefined],
  ['no answer', noAnswer, undefined],
  ['a refusal', () => refused('Nothing found'), []],
])('%s tells of a city what it knows', async (_, answer, found) => {
  const actions = { 'FlightSearch/GetCity': answer, 'HotelSearch/GetHotelCityByName': answer }
  const { shell } = testClient({ actions })
  expect(await Promise.all([lookUpCities(shell, 'Salem'), lookUpHotelCities(shell, 'Salem')])).toEqual([
    found,
    found,
  ])
})
