import { cityOf } from '../flight_texts'
import type { FormName } from './form_variants'
import {
  isRoundTrip,
  GetTravelType,
  type CabinClass,
  type City,
  type SearchCriteria,
} from './search_criteria'
import { criteriaOf, draftFaults, draftOf, mendDraft, type SearchDraft } from './search_draft'

/**
 * A search as text, for the address of the results screen. Readers go by position, so every field stands in its
 * place, empty ones too. The legs of a multi-city search travel beside it (`writeMultiCityRequest`).
 */
export function writeResultsQuery(criteria: SearchCriteria, form: FormName = 'home'): string {
  const [leg] = criteria.legs
  const { tripType } = criteria
  const bookingType = form === 'results' || (form === 'home' && tripType === 'MULTICITY') ? tripType : ''
  const lowerCase = form === 'home' || form === 'blog'
  const cityName = ({ Name }: City) => cityOf(lowerCase ? Name.toLowerCase() : Name)
  const fields: [key: string, value: string | number | boolean][] = [
    ['origin', leg.from.Value],
    ['destination', leg.to.Value],
    ['onward', leg.date.replaceAll('/', '-')],
    ['return', isRoundTrip(criteria) ? criteria.returnDate.replaceAll('/', '-') : ''],
    ['type', GetTravelType(leg)],
    ['class', criteria.cabin],
    ['adult', criteria.adults],
    ['child', criteria.children],
    ['infant', criteria.infants],
    ['direct', criteria.directOnly],
    ['discount', tripType === 'SPECIALROUNDTRIP'],
    ['nocache', criteria.noCache],
    ['defence', criteria.defence],
    ['originName', cityName(leg.from)],
    ['destinationName', cityName(leg.to)],
    ['BType', bookingType],
    ['student', criteria.student],
    ['senior', criteria.senior],
    ['doctor', criteria.doctor],
  ]
  return fields
    .slice(0, form === 'offers' ? 15 : undefined)
    .map(([key, value]) => `${key}=${value === false ? '' : encodeURIComponent(value)}`)
    .join('&')
}

/** What the address of a results screen asks for. */
interface ReadQuery {
  /** What is wrong, the first thing to mend first. Only a query without problems is searched. */
  problems: string[]
  criteria?: SearchCriteria
  /** What could be read, for the form in which the traveller mends it. */
  draft: SearchDraft
  /** A link's country, which wants to be chosen before the search; empty for none. */
  country: string
}

interface QueryContext {
  /** "DD/MM/YYYY" */
  today: string
  /** The airport of a code (`FilterAirport`). */
  findCity(code: string): Promise<City | undefined>
  /** What was stored beside the last multi-city query (`MultiCityRequestData`). */
  multiCity: Pick<SearchCriteria, 'legs' | 'multiCityFare'> | null
}

/** "PREMIUM_ECONOMY" is what requests call "PREMIUM". Links write classes in any letters. */
export const cabins: Partial<Record<string, CabinClass>> = {
  ECONOMY: 'ECONOMY',
  BUSINESS: 'BUSINESS',
  PREMIUM: 'PREMIUM',
  PREMIUM_ECONOMY: 'PREMIUM',
  FIRST: 'FIRST',
}

/** Reads a query of ours, or a link from outside whose values may stand unescaped. */
export async function readResultsQuery(query: string, context: QueryContext): Promise<ReadQuery> {
  const values = query.split('&').map((field) => unescaped(field.split('=')[1] ?? ''))
  const value = (position: number) => values[position - 1] ?? ''
  const flag = (position: number) => value(position) === 'true'
  const date = (position: number) => value(position).replaceAll('-', '/')
  const count = (position: number) => (/^\d*$/.test(value(position)) ? Number(value(position)) : NaN)

  const cabin = cabins[value(6).toUpperCase()]
  const from = await context.findCity(value(1))
  const to = await context.findCity(value(2))
  const draft: SearchDraft = {
    tripType: value(4) ? (flag(11) ? 'SPECIALROUNDTRIP' : 'ROUNDTRIP') : 'ONE_WAY',
    legs: [{ from, to, date: date(3) }],
    returnDate: date(4),
    adults: count(7),
    children: count(8),
    infants: count(9),
    cabin: cabin ?? 'ECONOMY',
    directOnly: flag(10),
    noCache: flag(12),
    defence: flag(13),
    student: flag(17),
    senior: flag(18),
    doctor: flag(19),
    multiCityFare: false,
  }
  // What is stored may be an earlier search; then the query's own trip is meant.
  const { multiCity } = context
  const [first] = multiCity?.legs ?? []
  const stored = first?.from.Value === value(1) && first.to.Value === value(2) && first.date === date(3)
  if (value(16) === 'MULTICITY' && stored)
    Object.assign(draft, draftOf({ ...draft, ...multiCity!, tripType: 'MULTICITY', returnDate: '' }))

  const problems = draftFaults(draft, context.today).map(({ text }) => text)
  if (!cabin) problems.push('Please select class')
  const criteria = problems.length ? undefined : criteriaOf(draft)
  mendDraft(draft, context.today)
  return { problems, criteria, draft, country: value(20) }
}

/** A lone "%" is no escape: the text is taken as it stands. */
export function unescaped(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
