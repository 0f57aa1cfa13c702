import { CL } from '@/localisation/localisation'
import { faultsOf, type Fault } from '@/components/CheckedForm'
import { daysAfter, fromToday, isEarlier, isScreenDate } from '@/shell/dates'
import type { Party } from '../party'
import { isAdultsOnly } from './special_fares'
import { isRoundTrip, GetTravelType, type City, type SearchCriteria, type TripType } from './search_criteria'

interface DraftLeg {
  from?: City
  to?: City
  /** "DD/MM/YYYY" */
  date: string
}

/** A search while it is being stated: the fields of `SearchCriteria`, with cities still to be chosen. */
export type SearchDraft = { -readonly [K in keyof Omit<SearchCriteria, 'legs'>]: SearchCriteria[K] } & {
  legs: DraftLeg[]
}

/** What a form can start from: a stated search, or what could be read of one. */
export type SearchSoFar = Omit<SearchCriteria, 'legs'> & { readonly legs: readonly Readonly<DraftLeg>[] }

export const MAX_LEGS = 5
export const MAX_SEATS = 9

export const newDraft = (today: string): SearchDraft => ({
  tripType: 'ONE_WAY',
  legs: [{ date: today }],
  returnDate: '',
  adults: 1,
  children: 0,
  infants: 0,
  cabin: 'ECONOMY',
  directOnly: false,
  noCache: false,
  defence: false,
  student: false,
  senior: false,
  doctor: false,
  multiCityFare: false,
})

export const draftOf = (search: SearchSoFar): SearchDraft => ({
  ...search,
  legs: search.legs.map((leg) => ({ ...leg })),
})

/** Another trip type, with the dates it starts from. `freshReturn` is the return date when both are set anew. */
export function switchTripType(draft: SearchDraft, type: TripType, today: string, freshReturn = today) {
  const { from, to, date } = draft.legs[0]!
  draft.tripType = type
  if (type === 'MULTICITY') {
    draft.legs = [{ from, date: today }, { date: today }]
    draft.returnDate = ''
  } else if (type === 'ONE_WAY') {
    draft.legs = [{ from, to, date: today }]
    draft.returnDate = ''
  } else {
    const keep = isScreenDate(date) && isFrom(date, draft.returnDate)
    draft.legs = [{ from, to, date: keep ? date : today }]
    if (!keep) draft.returnDate = freshReturn
  }
}

/** A round trip abroad takes the round-trip discount. */
export function addDiscountAbroad(draft: SearchDraft) {
  const { from, to } = draft.legs[0]!
  const abroad = from && to && GetTravelType({ from, to }) === 'INTERNATIONAL'
  if (abroad && draft.tripType === 'ROUNDTRIP') draft.tripType = 'SPECIALROUNDTRIP'
}

/** Takes the way back off; the onward date stays. */
export function removeReturn(draft: SearchDraft) {
  draft.tripType = 'ONE_WAY'
  draft.returnDate = ''
}

/** A leg's destination is also where the next leg starts. */
export function chooseCity(draft: SearchDraft, leg: number, side: 'from' | 'to', city: City) {
  draft.legs[leg]![side] = city
  const next = draft.legs[leg + 1]
  if (side === 'to' && next) next.from = city
}

/** Turns the first leg round; nothing changes while a city is missing. */
export function swapCities({ legs }: SearchDraft) {
  const { from, to, date } = legs[0]!
  if (from && to) legs[0] = { from: to, to: from, date }
}

/** The new leg starts where and when the last one ends. */
export function addLeg(draft: SearchDraft) {
  const { to, date } = draft.legs.at(-1)!
  if (draft.legs.length < MAX_LEGS) draft.legs.push({ from: to, date })
}

export function setAdults(draft: SearchDraft, count: number) {
  Object.assign(draft, { adults: count || 1, children: 0, infants: 0 })
}

/** Written so that a count that is no number does not fit. */
const seatsFit = ({ adults, children }: Party) => adults >= 1 && adults + children <= MAX_SEATS
const infantsFit = ({ adults, infants }: Party) => infants <= adults
export const canTravel = (party: Party) => seatsFit(party) && infantsFit(party)

/** Whether the text is a day, and none before the first one. */
const isFrom = (first: string, date: string) => isScreenDate(date) && !isEarlier(date, first)

/**
 * Makes a form's draft of what was stored or linked long ago: days that have passed become today, the return is
 * never before the onward date, and of a party that cannot travel, or not on the fare that is ticked, the adults
 * stay, if their count can be.
 */
export function mendDraft(draft: SearchDraft, today: string) {
  for (const leg of draft.legs) if (!isFrom(today, leg.date)) leg.date = today
  const onward = draft.legs[0]!.date
  if (!isRoundTrip(draft)) draft.returnDate = ''
  else if (!isFrom(onward, draft.returnDate)) draft.returnDate = onward
  if (!canTravel(draft) || isAdultsOnly(draft))
    setAdults(draft, seatsFit({ ...draft, children: 0 }) ? draft.adults : 1)
}

/**
 * A search that was stated before today: days that have passed become today, and the way back is never the first. Where
 * none has passed it is the same search, and what was picked for it still counts.
 */
export function searchFromToday<S extends SearchSoFar>(search: S, today: string): S {
  const legs = search.legs.map((leg) => ({ ...leg, date: fromToday(leg.date, today) }))
  const returnDate = fromToday(search.returnDate, legs[0]!.date)
  const isSame =
    returnDate === search.returnDate && legs.every(({ date }, leg) => date === search.legs[leg]!.date)
  return isSame ? search : { ...search, legs, returnDate }
}

/** A field of the form: a city or the date of a leg, the return date, or who travels. */
export type DraftField = `${'from' | 'to' | 'date'} ${number}` | 'return' | 'travellers'

/** What keeps the draft from being searched, the first thing to mend first; empty when it can be. */
export function draftFaults(draft: SearchSoFar, today: string, sameCity = false): Fault<DraftField>[] {
  const { legs, returnDate } = draft
  const returns = !isRoundTrip(draft) || isFrom(legs[0]!.date, returnDate)
  return [
    ...legs.flatMap((leg, index) => MultiCityValidation(leg, index, today, sameCity)),
    ...faultsOf<DraftField>({
      return: !returns && 'Please select return date',
      travellers: seatsFit(draft)
        ? !infantsFit(draft) && 'Please select no more infants than adults'
        : 'Please select 1 to 9 adults and children',
    }),
  ]
}

/** The first leg is the form's own trip; the messages count the further ones from 1. */
export function MultiCityValidation(
  { from, to, date }: DraftLeg,
  index: number,
  today: string,
  sameCity = false,
) {
  /** Of the form's own trip, or of a further one. */
  const say = (first: string, further: string) => (index ? CL(further, { number: index }) : first)
  const same = !sameCity && from && from.Name === to?.Name
  return faultsOf<DraftField>({
    [`from ${index}`]: !from && say('Please Enter Origin', 'Please Enter Trip{number} Origin'),
    [`to ${index}`]: same
      ? say(
          'Orign And Destination Cities Are Same. Kindly Select Different Cities',
          'Trip{number} Orign And Trip{number} Destination Cities Are Same. Kindly Select Different Cities',
        )
      : !to && say('Please Enter Destination', 'Please Enter Trip{number} Destination'),
    [`date ${index}`]:
      !isFrom(today, date) && say('Please select onward date', 'Please select Trip{number} onward date'),
  })
}

/** The search as stated, once the draft has no problems. */
export function criteriaOf({ legs, ...draft }: SearchDraft): SearchCriteria {
  const stated = legs.map(({ from, to, date }) => ({ from: from!, to: to!, date }))
  return { ...draft, legs: stated as unknown as SearchCriteria['legs'] }
}

/** A trip of one leg a day later or earlier, its way back too; nothing when it would begin before today. */
export function ChangeDate(
  { legs, ...criteria }: SearchCriteria,
  action: 'increase' | 'decrease',
  today: string,
): SearchCriteria | undefined {
  const moved = (date: string) => date && daysAfter(date, action === 'increase' ? 1 : -1)
  const [{ date, ...route }] = legs
  if (isEarlier(moved(date), today)) return undefined
  return { ...criteria, legs: [{ ...route, date: moved(date) }], returnDate: moved(criteria.returnDate) }
}
