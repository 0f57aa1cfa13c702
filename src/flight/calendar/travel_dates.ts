import dayjs from 'dayjs'
import type { SearchDraft } from '@/flight/search_form/search_draft'
import { isEarlier, screenDate } from '@/shell/dates'
import type { FareQuestion } from './day_fares'

type TravelForm = Pick<SearchDraft, 'tripType' | 'legs' | 'returnDate'>

/** A date field of the form: the place of its leg in `legs` (the onward date is that of leg 0), or the return. */
export type DateField = number | 'return'

/** What a calendar is told when it opens for a field: `<FareCalendar v-bind="calendarOf(form, field)" … />`. */
export function calendarOf(form: TravelForm, field: DateField) {
  const { legs, returnDate, tripType } = form
  const question = fareQuestion(form, field)
  const onward = legs[0]?.date ?? ''
  if (field === 'return') return { selected: returnDate, other: onward, earliest: onward, question }
  return {
    selected: legs[field]?.date ?? '',
    other: tripType === 'MULTICITY' ? '' : returnDate,
    earliest: legs[field - 1]?.date ?? '',
    question,
  }
}

/** Fares are asked once the form has a route; a later leg without cities of its own asks for none in particular. */
function fareQuestion(
  { legs, tripType, returnDate }: TravelForm,
  field: DateField,
): FareQuestion | undefined {
  const [first] = legs
  if (!first?.from?.Value || !first.to?.Value) return undefined
  if (field === 'return')
    return { Origin: first.to.Value, Destination: first.from.Value, TravelDate: returnDate, Type: 1 }

  const Type = tripType === 'MULTICITY' ? field + 1 : 0
  const leg = legs[field]
  if (!leg?.from?.Value || !leg.to?.Value) return { Origin: 'MAA', Destination: '', Type }
  // A later leg is asked for with the date that it cannot be before.
  const { date: TravelDate } = legs[field - 1] ?? leg
  return { Origin: leg.from.Value, Destination: leg.to.Value, TravelDate, Type }
}

/** Writes a chosen day into its field. Later legs follow it, and the return is never before it. */
export function setDate(form: TravelForm, field: DateField, day: string) {
  if (field === 'return') {
    form.returnDate = day
    return
  }
  for (const leg of form.legs.slice(field)) leg.date = day
  if (form.returnDate && isEarlier(form.returnDate, day)) form.returnDate = day
}

/** The same where the dates make the trip type too: home screen and modify box. */
export function pickDate(form: TravelForm, field: DateField, day: string) {
  setDate(form, field, day)
  if (form.tripType !== 'MULTICITY') form.tripType = form.returnDate ? 'ROUNDTRIP' : 'ONE_WAY'
}

/** Airlines sell about a year ahead: the last day that a calendar offers. */
export const lastDayOnSale = (now: Date) =>
  screenDate(dayjs(now).add(1, 'year').subtract(5, 'day').subtract(1, 'millisecond'))
