import dayjs from 'dayjs'
import type { Action, Actions } from '../agency'
import { agencyDay } from '../agency_time'
import { noAnswer, refused, success } from '../answers'
import { dayPrice } from './fares'
import { seeded } from '../seeded'
import type { World } from '../world'

const DAY = 24 * 60 * 60_000

/** Airports whose routes bring out what can go wrong, as in the flight search (standin/README.md). */
const troubles: Record<string, 'late' | 'refused' | 'lost'> = { IMF: 'late', GOP: 'refused', GWL: 'lost' }

/** The lowest fares of a route's days: for the calendar, the results' date strip and the route page. */
export default function calendarActions(world: World): Actions {
  const fareOf = (origin: string, destination: string, date: dayjs.Dayjs) => {
    const day = Math.round(Date.UTC(date.year(), date.month(), date.date()) / DAY)
    const ahead = day - agencyDay(world.now())
    const known = seeded(`${origin}${destination}${ahead}`)
    if (known < 0.12 || ahead < 0) return ''
    if (known < 0.15) return '0'
    const price = dayPrice(origin, destination, ahead)
    return price ? String(Math.round(price * 4) / 4) : ''
  }

  /** The calendar text of one month, "4~2027"; the same for every flag but the last field. */
  const monthBlock = (month: string, { Origin, Destination, Type }: Record<string, string>) => {
    const [number, year] = month.split('~').map(Number)
    const first = dayjs(new Date(year!, number! - 1))
    const days = Array.from({ length: first.daysInMonth() }, (_, index) => {
      const date = first.add(index, 'day')
      return `${date.format('MM/D/YYYY')}$${fareOf(Origin!, Destination!, date)}$@`
    })
    const weekday = first.format('dddd').toUpperCase()
    const blanks = (first.day() + 6) % 7
    return `1|${blanks}|${days.length}|${weekday}1|${days.join('')}|!${first.format('MM!YYYY')}!${Type}~`
  }

  const pickDates: Action = async ({ body }) => {
    const trouble = troubles[body.Origin] ?? troubles[body.Destination]
    await world.pause(trouble === 'late' ? 6000 : 600)
    if (trouble === 'lost') return noAnswer()
    if (trouble === 'refused') return refused('No fares for this route', '2')
    const months = String(body.DoubleMonth ?? '')
      .split(',')
      .filter(Boolean)
    return success({
      Filler1: months.map((month) => monthBlock(month, body)).join(''),
      Filler2: String(body.Type),
    })
  }

  return { 'FlightSearch/LowFareDatePicker': pickDates }
}
