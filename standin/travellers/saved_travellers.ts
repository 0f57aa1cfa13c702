/*
 * Supplies the travellers with whom the demo account starts, and works out age and passenger type
 * from a birth date. The dates of the family are counted back or forward from the `now` that is
 * passed in, so ages and passport validity stay the same whenever the program runs. Dates are kept
 * as day-first texts, which `ageOf` parses again.
 */
import dayjs from 'dayjs'

export interface SavedRow {
  Passengerid: number
  Title: string
  Firstname: string
  Lastname: string
  Gender: string
  /** "DD/MM/YYYY", in older records with a time */
  Dob: string
  Nationality: string
  Passportno: string
  Passportexpiry: string | null
  Passportissuedby: string
  /** For one without a birth date. */
  type?: 'Adult' | 'Child'
  /**
   * Kept with the row here, but listed to clients as a separate table that repeats the
   * Passengerid.
   */
  numbers: { AirlineCode: string; AirlinesName: string; FFNumber: string }[]
}

const DAY = 'DD/MM/YYYY'
/**
 * The extra days, fewer than a year, keep the birthday away from today, so the age is exactly
 * `years`. With 10 January 2027 as now, old(7, 90, now) goes back to 10 January 2020 and then to
 * 12/10/2019.
 */
const old = (years: number, days: number, now: Date) =>
  dayjs(now).subtract(years, 'year').subtract(days, 'day').format(DAY)

/** The family of the demo traveller: a passport that runs out soon among them, and somebody without one. */
export function demoFamily(now: Date): SavedRow[] {
  const passport = { Nationality: 'INDIA', Passportissuedby: 'IN' }
  const later = (months: number) => dayjs(now).add(months, 'month').format(DAY)
  return [
    {
      Passengerid: 501,
      Title: 'Ms',
      Firstname: 'Asha',
      Lastname: 'Raman',
      Gender: 'Female',
      Dob: `${old(38, 40, now)}T00:00:00`,
      ...passport,
      Passportno: 'P1234561',
      Passportexpiry: later(70),
      numbers: [
        { AirlineCode: 'AI', AirlinesName: 'Air India', FFNumber: 'AI5501234' },
        { AirlineCode: 'EK', AirlinesName: 'Emirates', FFNumber: 'EK771234567' },
      ],
    },
    {
      Passengerid: 502,
      Title: 'Mr.',
      Firstname: 'Vikram',
      Lastname: 'Raman',
      Gender: 'Male',
      Dob: old(41, 200, now),
      ...passport,
      Passportno: 'P1234562',
      Passportexpiry: later(55),
      numbers: [],
    },
    {
      Passengerid: 503,
      Title: 'Ms',
      Firstname: 'Nila',
      Lastname: 'Raman',
      Gender: 'Female',
      Dob: old(7, 90, now),
      ...passport,
      Passportno: 'P1234563',
      Passportexpiry: later(30),
      numbers: [{ AirlineCode: 'AI', AirlinesName: 'Air India', FFNumber: 'AI5501299' }],
    },
    {
      Passengerid: 504,
      Title: 'Mr',
      Firstname: 'Arun',
      Lastname: 'Raman',
      Gender: 'Male',
      Dob: old(0, 240, now),
      ...passport,
      Passportno: 'P1234564',
      Passportexpiry: later(50),
      numbers: [],
    },
    {
      Passengerid: 505,
      Title: 'Mr',
      Firstname: 'Dinesh K.',
      Lastname: "D'Souza",
      Gender: 'Male',
      Dob: old(67, 12, now),
      Nationality: 'SRI LANKA',
      Passportissuedby: 'LK',
      Passportno: 'N7654321',
      Passportexpiry: later(2),
      numbers: [],
    },
  ]
}

/**
 * The first ten characters are the date, so a time after it is dropped. Parsing by a format needs
 * dayjs's customParseFormat plugin to be extended beforehand.
 */
export const ageOf = (Dob: string, now: Date) => dayjs(now).diff(dayjs(Dob.slice(0, 10), DAY), 'year')
/**
 * The limits belong to the older group: 1 is an Infant, 2 and 11 are a Child, 12 is an Adult.
 */
export const typeOf = (age: number) => (age < 2 ? 'Infant' : age < 12 ? 'Child' : 'Adult')
