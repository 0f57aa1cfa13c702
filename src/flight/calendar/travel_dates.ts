import dayjs from 'dayjs'
import type { City, TripType } from '@/flight/search_form/search_criteria'
import { SCREEN_DATE } from '@/shell/dates'

/** What the calendar reads of a search form, finished or not; the dates are "DD/MM/YYYY". */
export interface TravelForm {
  tripType: TripType
  legs: readonly { from?: City | null; to?: City | null; date: string }[]
  /** Empty while there is none. */
  returnDate: string
}

/** A date field of the form: the place of its leg in `legs` (the onward date is that of leg 0), or the return. */
export type DateField = number | 'return'

/** Which day fares a calendar asks for; the calendar adds the months it shows. */
export interface FareQuestion {
  /** Airport codes of the direction asked. */
  Origin: string
  Destination: string
  TravelDate: string
  /** 0 onward, 1 return, or in a multi-city search the number of the leg, from 1. */
  Type: number
}

/** What a calendar is told when it opens for a field: `<FareCalendar v-bind="calendarOf(form, field)" … />`. */
export function calendarOf(form: TravelForm, field: DateField) {
  const { legs, returnDate } = form
  const onward = legs[0]?.date ?? ''
  if (field === 'return') return { selected: returnDate, other: onward, earliest: onward }
  return {
    selected: legs[field]?.date ?? '',
    other: form.tripType === 'MULTICITY' ? '' : returnDate,
    earliest: legs[field - 1]?.date ?? '',
  }
}

/**
 * The form's dates after a day was picked: later legs follow the picked one, and the return is never before
 * it. `Object.assign(form, datesAfterPick(form, field, day))`
 */
export function datesAfterPick<F extends TravelForm>(form: F, field: DateField, day: string) {
  if (field === 'return') return { legs: form.legs as F['legs'], returnDate: day }
  const legs = form.legs.map((leg, index) => (index < field ? leg : { ...leg, date: day })) as F['legs']
  return { legs, returnDate: isBefore(form.returnDate, day) ? day : form.returnDate }
}

/** The trip type that the dates make. Home screen and modify box set it after every pick. */
export function tripTypeOfDates({ tripType, returnDate }: Omit<TravelForm, 'legs'>): TripType {
  if (tripType === 'MULTICITY') return tripType
  return returnDate ? 'ROUNDTRIP' : 'ONE_WAY'
}

const isBefore = (date: string, day: string) => dayjs(date, SCREEN_DATE).isBefore(dayjs(day, SCREEN_DATE))
