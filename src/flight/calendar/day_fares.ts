import dayjs, { type Dayjs } from 'dayjs'
import type { Shell } from '@/shell/shell'

/** The lowest known fare of each day, by "DD/MM/YYYY". A day without a known fare is absent. */
export type DayFares = ReadonlyMap<string, number>

/** Which day fares are asked for. */
export interface FareQuestion {
  /** Airport codes of the direction asked. */
  Origin: string
  Destination: string
  /** As the form holds it; today without it. */
  TravelDate?: string
  /** 0 onward, 1 return, or in a multi-city search the number of the leg, from 1; "0" for the date strip. */
  Type: number | '0'
}

/** Gives nothing when the server has no fares to tell, or when the signal says that nobody wants them now. */
export async function SearchLowFare(
  shell: Shell,
  question: FareQuestion,
  months: Dayjs[],
  options: { processId?: string; signal: AbortSignal },
): Promise<DayFares | null> {
  const { Origin, Destination, TravelDate = dayjs(shell.platform.now()).format('D/M/YYYY'), Type } = question
  const DoubleMonth = months.map((month) => month.format('M~YYYY')).join()
  const outcome = await shell.server.post<{ Filler1?: string } | null>(
    'FlightSearch/LowFareDatePicker',
    { Origin, Destination, TravelDate, Type, DoubleMonth },
    { ...options, quiet: true },
  )
  if (options.signal.aborted || outcome.kind !== 'success') return null
  return readDayFares(outcome.data?.Filler1 ?? '')
}

/**
 * Reads the server's calendar text. A month of it is "1|blanks|length|weekday|days|!month!year!flag~", a day
 * "date$fare$@" with the day's place as its number. Weeks and lengths of months are the reader's own business.
 */
export function readDayFares(text: string): DayFares {
  const fares = new Map<string, number>()
  for (const block of text.split('~').slice(0, -1)) {
    const [marker, , , , days = '', trailer = ''] = block.split('|')
    const [, month = '', year = ''] = trailer.split('!')
    if (marker !== '1') continue
    for (const [index, day] of days.split('@').entries()) {
      const fare = day.split('$')[1]
      if (fare && Number(fare) >= 0)
        fares.set(`${twoDigits(index + 1)}/${twoDigits(month)}/${year}`, Number(fare))
    }
  }
  return fares
}

export const twoDigits = (part: number | string) => String(part).padStart(2, '0')
