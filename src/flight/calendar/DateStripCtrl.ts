import dayjs, { type Dayjs } from 'dayjs'
import type { SearchLeg } from '@/flight/search_form/search_criteria'
import { readRecord, writeRecord } from '@/platform/storage'
import { isEarlier, SCREEN_DATE, screenDate } from '@/shell/dates'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { SearchLowFare, type DayFares } from './day_fares'

/** A day of the strip, as it is also stored. */
export interface StripDay {
  /** "DD/MM/YYYY" */
  OngoingDate: string
  /** "05D03" for 5 March. */
  RowIndex: string
  /** "845", or "-" while none is known. */
  Fare: string
}

const STORED_STRIP = 'SwiperArray'

/** The days around the onward date of the search on show, each with its lowest fare. */
export class DateStripCtrl extends Controller {
  SwipeArrayDate: StripDay[] = []
  /** The fares are still to come. */
  waiting = false
  private asked = new AbortController()

  constructor(
    private readonly shell: Shell,
    private readonly processId?: string,
  ) {
    super()
  }

  /** Called as a search starts. The days are there at once; their fares follow, if they are still wanted. */
  async SearchLowFareForDateLink({ from, to, date }: SearchLeg) {
    this.asked.abort()
    const { signal } = (this.asked = new AbortController())
    const now = this.shell.platform.now()
    const months = stripMonths(date, now)
    this.show(BuildCalendarLink(months, screenDate(now)))

    const question = { Origin: from.Value, Destination: to.Value, TravelDate: date, Type: '0' } as const
    this.waiting = true
    const fares = await SearchLowFare(this.shell, question, months, { processId: this.processId, signal })
    if (signal.aborted) return
    this.waiting = false
    if (fares) this.show(BuildCalendarLink(months, screenDate(now), fares))
  }

  /** On the way back to results that were kept. */
  restore() {
    this.SwipeArrayDate = readRecord<StripDay[]>(this.shell.platform.local, STORED_STRIP) ?? []
  }

  private show(days: StripDay[]) {
    this.SwipeArrayDate = days
    writeRecord(this.shell.platform.local, STORED_STRIP, days)
  }
}

/** The date's month and the next one; also the one before when this year still has it to offer. */
export function stripMonths(date: string, now: Date): Dayjs[] {
  const month = dayjs(date, SCREEN_DATE).startOf('month')
  const offsets = month.month() < 11 && now.getMonth() < month.month() ? [-1, 0, 1] : [0, 1]
  return offsets.map((offset) => month.add(offset, 'month'))
}

function BuildCalendarLink(months: Dayjs[], today: string, fares?: DayFares): StripDay[] {
  return months
    .flatMap((month) => Array.from({ length: month.daysInMonth() }, (_, index) => month.add(index, 'day')))
    .map((day) => {
      const OngoingDate = day.format(SCREEN_DATE)
      const fare = fares?.get(OngoingDate)
      return {
        OngoingDate,
        RowIndex: day.format('DD[D]MM'),
        Fare: fare === undefined ? '-' : `${Math.trunc(fare)}`,
      }
    })
    .filter(({ OngoingDate }) => !isEarlier(OngoingDate, today))
}
