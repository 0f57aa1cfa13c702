/*
 * Holds the texts of the special fares and tells which of them exclude children and infants. The
 * record supplies both the wording and, through its keys, the list of names, so a fare is added in
 * the union and the record together.
 */
import type { SearchCriteria } from './search_criteria'

/**
 * Each name is also a boolean field of the search draft, so the spelling has to agree with the
 * fields there.
 */
export type SpecialFare = 'defence' | 'student' | 'senior' | 'doctor'

interface SpecialFareDetails {
  caption: string
  title: string
  /** Who may use it, as shown when it is ticked; the warning stands out. */
  conditions: string
  warning?: string
}

/** In the order in which they are offered. */
export const specialFares: Record<SpecialFare, SpecialFareDetails> = {
  defence: {
    caption: 'Defence',
    title: 'Defence Fare',
    conditions:
      'For serving and retired personnel of the Indian armed forces and paramilitary forces, and for their dependants: spouse, children and parents.',
    warning: 'Every passenger must show a valid military identity card at the check-in counter.',
  },
  student: {
    caption: 'Student',
    title: 'Student Fare',
    conditions:
      'Only students above 12 years of age are eligible for the special fares and the extra baggage allowance. Carry a valid student identity card, and the student visa where one applies: without them boarding may be refused or the extra baggage charged.',
  },
  senior: {
    caption: 'Senior Citizen',
    title: 'Senior Citizen Fare',
    conditions:
      'Only senior citizens above 60 years of age may use this fare. Show proof of the date of birth at the airport: without it the prevailing fares are charged.',
  },
  doctor: {
    caption: 'Doctors & Nurse',
    title: 'Doctor and Nurse Fare',
    conditions:
      'Only doctors and nurses with valid proof of identity are eligible. Carry the identity card: without it boarding may be refused or an extra charge made.',
  },
}

/**
 * `Object.keys` is typed as plain strings, hence the cast. Keys like these come out in the order
 * they are written, so moving an entry in the record moves the fare in this list.
 */
export const specialFareNames = Object.keys(specialFares) as SpecialFare[]

/** The panel of travellers asks for no children and infants with these. */
export const isAdultsOnly = ({ student, senior }: Pick<SearchCriteria, 'student' | 'senior'>) =>
  student || senior
