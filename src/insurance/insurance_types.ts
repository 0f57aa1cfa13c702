import type { Ages } from './birth_days'

/** Where a policy counts and for whom: the insurer's codes, and which of them go together. */

export interface TripType {
  id: number
  name: string
}

export const tripTypes: readonly TripType[] = [
  { id: 2820, name: 'ASIA' },
  { id: 2833, name: 'SCHENGEN' },
  { id: 2, name: 'WORLD INCL USA AND CANADA' },
  { id: 1, name: 'WORLD EXCL USA AND CANADA' },
]

/** The field of a quote that holds the birth date of such a traveller: each keeps its own. */
export type BirthField = 'DOB' | 'SeniorDOB' | 'SuperSeniorDOB' | 'FamilyDOB' | 'StudentDOB'

export interface TravellerType {
  id: string
  name: string
  /** As it is called beside a trip that has been picked. */
  shortName?: string
  birth: BirthField
  ages: Ages
}

export const SUPER_SENIOR = '2816'
export const INDIVIDUAL = '2817'
export const FAMILY = '2818'
export const SENIOR = '2819'
export const STUDENT = '2821'
export const ANNUAL_TRIP = '2837'

export const travellerTypes: readonly TravellerType[] = [
  { id: INDIVIDUAL, name: 'INDIVIDUAL', birth: 'DOB', ages: [3, 90] },
  {
    id: SENIOR,
    name: 'SENIOR INDIVIDUAL 61 TO 70',
    shortName: 'SENIOR',
    birth: 'SeniorDOB',
    ages: [61, 70, 71],
  },
  {
    id: SUPER_SENIOR,
    name: 'SUPER SENIOR INDIVIDUAL 71 TO 90',
    shortName: 'SUPER SENIOR',
    birth: 'SuperSeniorDOB',
    ages: [71, 90],
  },
  { id: FAMILY, name: 'FAMILY', birth: 'FamilyDOB', ages: [21, 90] },
  { id: STUDENT, name: 'STUDENT', birth: 'StudentDOB', ages: [18, 35] },
  { id: ANNUAL_TRIP, name: 'ANNUAL TRIP', birth: 'DOB', ages: [3, 90] },
]

const isWorld = (trip: number) => trip === 1 || trip === 2

/** Who can travel on a trip that was picked first. */
export const travellersOn = (trip: number) =>
  travellerTypes.filter(({ id }) => isWorld(trip) || [INDIVIDUAL, SENIOR, SUPER_SENIOR].includes(id))

/** Where a traveller who was picked first can go. The oldest are sold world trips only. */
export const tripsOf = (traveller: string) =>
  tripTypes.filter(({ id }) => isWorld(id) || [INDIVIDUAL, SENIOR].includes(traveller))

export const travellerOf = (traveller: string | number) =>
  travellerTypes.find(({ id }) => id === String(traveller))
