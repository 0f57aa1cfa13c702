/*
 * Checks the results address in both directions: the exact text written for each kind of form, and
 * the criteria, problems and mended draft read from it. Written queries are read back through a
 * fixed day and a small city table in place of the real lookups. Links from outside are imitated
 * by changing single fields of a valid query, so that a case shows the fault of that field.
 */
import { expect, test } from 'vitest'
import { memoryStore } from '@/platform/storage'
import type { FormName } from './form_variants'
import { MultiCityRequestData } from './multi_city_request'
import { readResultsQuery, writeResultsQuery } from './results_query'
import type { City, SearchCriteria } from './search_criteria'
import { criteriaOf, newDraft, type SearchDraft } from './search_draft'

/**
 * The keys are the codes that `findCity` is asked for. ACV has a type other than "H", which makes
 * a trip there international, and its name holds "/" and "&", which must be escaped to keep the
 * fields apart.
 */
const cities: Record<string, City> = {
  DEL: { Name: 'NEW DELHI (DEL)', Value: 'DEL', Type: 'H' },
  BOM: { Name: 'MUMBAI (BOM)', Value: 'BOM', Type: 'H' },
  ACV: { Name: 'ARCATA/EUREKA & CO (ACV)', Value: 'ACV', Type: 'I' },
}
const today = '02/01/2027'

/**
 * Legs given in `changes` replace the default one, and `to` with it.
 */
const search = (changes: Partial<SearchDraft>, to = 'BOM'): SearchCriteria =>
  criteriaOf({
    ...newDraft(today),
    legs: [{ from: cities.DEL, to: cities[to], date: '05/01/2027' }],
    ...changes,
  })

const read = (query: string, multiCity: SearchCriteria | null = null) =>
  readResultsQuery(query, { today, findCity: async (code) => cities[code], multiCity })

const oneWay = search({})
/**
 * As many infants as adults is the most that is accepted.
 */
const family = search({
  adults: 2,
  children: 1,
  infants: 2,
  cabin: 'PREMIUM',
  directOnly: true,
  noCache: true,
})
const roundTrip = search({ tripType: 'ROUNDTRIP', returnDate: '09/01/2027', student: true })
/**
 * Returning on the onward day is valid.
 */
const discounted = search({ tripType: 'SPECIALROUNDTRIP', returnDate: '05/01/2027', defence: true }, 'ACV')
const multiCity = search({
  tripType: 'MULTICITY',
  legs: [
    { from: cities.DEL, to: cities.BOM, date: '05/01/2027' },
    { from: cities.BOM, to: cities.ACV, date: '07/01/2027' },
  ],
  doctor: true,
  multiCityFare: true,
})

// The same search is worded differently by each form: home writes city names in small letters and
// fills BType for a multi-city trip only, results always fills it, and offers ends after the
// fifteenth field. A false flag is written as an empty value. A multi-city query shows its first
// leg alone.
test.for<[string, FormName, SearchCriteria, string]>([
  [
    'one way',
    'home',
    oneWay,
    'origin=DEL&destination=BOM&onward=05-01-2027&return=&type=DOMESTIC&class=ECONOMY&adult=1&child=0&infant=0&direct=&discount=&nocache=&defence=&originName=new%20delhi&destinationName=mumbai&BType=&student=&senior=&doctor=',
  ],
  [
    'discounted round trip',
    'home',
    discounted,
    'origin=DEL&destination=ACV&onward=05-01-2027&return=05-01-2027&type=INTERNATIONAL&class=ECONOMY&adult=1&child=0&infant=0&direct=&discount=true&nocache=&defence=true&originName=new%20delhi&destinationName=arcata%2Feureka%20%26%20co&BType=&student=&senior=&doctor=',
  ],
  [
    'multi-city',
    'home',
    multiCity,
    'origin=DEL&destination=BOM&onward=05-01-2027&return=&type=DOMESTIC&class=ECONOMY&adult=1&child=0&infant=0&direct=&discount=&nocache=&defence=&originName=new%20delhi&destinationName=mumbai&BType=MULTICITY&student=&senior=&doctor=true',
  ],
  [
    'modify box',
    'results',
    family,
    'origin=DEL&destination=BOM&onward=05-01-2027&return=&type=DOMESTIC&class=PREMIUM&adult=2&child=1&infant=2&direct=true&discount=&nocache=true&defence=&originName=NEW%20DELHI&destinationName=MUMBAI&BType=ONE_WAY&student=&senior=&doctor=',
  ],
  [
    'offer screen',
    'offers',
    oneWay,
    'origin=DEL&destination=BOM&onward=05-01-2027&return=&type=DOMESTIC&class=ECONOMY&adult=1&child=0&infant=0&direct=&discount=&nocache=&defence=&originName=NEW%20DELHI&destinationName=MUMBAI',
  ],
])('%s from %s is written field by field', ([, writer, criteria, query]) => {
  expect(writeResultsQuery(criteria, writer)).toBe(query)
})

test.for([oneWay, family, roundTrip, discounted, multiCity])(
  'a written search reads back the same',
  async (criteria) => {
    for (const writer of ['home', 'results'] as const) {
      const query = writeResultsQuery(criteria, writer)
      // The stored legs are offered to every query. Most of these searches share their first leg,
      // DEL to BOM on 05/01/2027, so BType alone keeps them from becoming multi-city.
      expect(await read(query, multiCity)).toMatchObject({ problems: [], criteria })
    }
  },
)

test('stored legs of another search do not replace the trip of the query', async () => {
  // The onward date no longer matches the first stored leg, so BType is ignored; with no return
  // date the trip is one way.
  const query = writeResultsQuery(multiCity).replace('05-01-2027', '06-01-2027')
  const { criteria } = await read(query, multiCity)
  expect(criteria).toMatchObject({ tripType: 'ONE_WAY', legs: [{ date: '06/01/2027' }] })
})

// The empty array passes the check of its legs and yields null only because there is no first leg.
test.for(['broken', '[]', '[null]', '[{"FromCode":"DEL"}]'])('no legs are read of %s', (MultiCityRequest) => {
  expect(MultiCityRequestData(memoryStore({ MultiCityRequest }))).toBeNull()
})

/**
 * Setting an existing key keeps its place, which matters because the reader counts fields and
 * ignores their keys. Parsing has decoded the values and they are joined without escaping, as an
 * outside link may have them.
 */
const link = (changes: Record<string, string>) => {
  const fields = new URLSearchParams(writeResultsQuery(roundTrip))
  for (const [key, value] of Object.entries(changes)) fields.set(key, value)
  return [...fields].map(([key, value]) => `${key}=${value}`).join('&')
}

// The base is a round trip for one adult from 05/01 to 09/01/2027. So 8 adults and 2 children make
// 10, one over the limit, and 2 infants outnumber the adult. The impossible day also clears the
// return, which leaves a one-way trip with no second date to compare.
test.for<[string, string, string[]]>([
  ['unescaped names', link({ originName: '100% Delhi' }), []],
  ['an unknown city', link({ origin: 'XXX' }), ['Please Enter Origin']],
  ['one city twice', link({ destination: 'DEL' }), [expect.stringContaining('Cities Are Same')]],
  ['a day that is past', link({ onward: '01-01-2027' }), ['Please select onward date']],
  ['a day that is none', link({ onward: '31-02-2027', return: '' }), ['Please select onward date']],
  ['a return before the onward date', link({ return: '04-01-2027' }), ['Please select return date']],
  ['too many people', link({ adult: '8', child: '2' }), ['Please select 1 to 9 adults and children']],
  ['counts that are none', link({ adult: 'two' }), ['Please select 1 to 9 adults and children']],
  ['infants without laps', link({ infant: '2' }), ['Please select no more infants than adults']],
  ['a class in small letters', link({ class: 'business' }), []],
  ['an unknown class', link({ class: 'SLEEPER' }), ['Please select class']],
])('a link with %s', async ([, query, problems]) => {
  const reading = await read(query)
  expect(reading.problems).toEqual(problems)
  // Criteria exist exactly when there are no problems, so a faulty link cannot be searched.
  expect(Boolean(reading.criteria)).toBe(!problems.length)
})

test('what could be read of a broken link fills the form', async () => {
  const { draft, problems } = await read('origin=DEL&destination=&onward=yesterday')
  expect(problems).toContain('Please Enter Destination')
  // Problems are collected before the draft is mended. The unreadable date is therefore reported
  // and still becomes today, while the destination stays open for the traveller to fill.
  expect(draft).toEqual({ ...newDraft(today), legs: [{ from: cities.DEL, to: undefined, date: today }] })
})
