import { CL } from '@/localisation/localisation'
import { daysAfter, isEarlier } from '@/shell/dates'

/** How long a visa takes, and how long it lasts; whole days. */
export interface VisaPeriods {
  DaysRequired: number
  VisaDuration: number
  StayDuration: number
}

interface TravelAdvice {
  text: string
  /** Good news. */
  good: boolean
  /** The visa can be applied for with these dates. */
  fits: boolean
}

/** What has to be said of the tentative dates, "DD/MM/YYYY"; nothing as long as there is nothing to say. */
export function travelAdvice(
  { DaysRequired, VisaDuration, StayDuration }: VisaPeriods,
  { today, departure, arrival }: { today: string; departure: string; arrival: string },
): TravelAdvice | null {
  if (!departure) return null
  const ready = daysAfter(today, DaysRequired)
  const warning = (text: string, fits = false) => ({ text, good: false, fits })
  const expires = (date: string) =>
    CL('The current visa type is valid for “{days} days“. Your visa Valid Period by {date}', {
      days: VisaDuration,
      date,
    })
  const lastDay = (days: number) => daysAfter(departure, days)
  if (isEarlier(departure, ready))
    return warning(
      CL(
        'Your travel dates are too close. Your visa may not arrive in time for your travel dates. It requires “{days}” working days. You can still proceed with your application if your dates are flexible.',
        { days: DaysRequired },
      ),
    )
  if (arrival && isEarlier(lastDay(VisaDuration), arrival)) return warning(expires(lastDay(VisaDuration)))
  if (arrival && isEarlier(lastDay(StayDuration), arrival))
    return warning(
      CL('The current visa type is valid for “{days} days“. You must return by {date}', {
        days: StayDuration,
        date: lastDay(StayDuration),
      }),
    )
  // The agency can hand the papers in later.
  if (isEarlier(daysAfter(ready, VisaDuration), departure))
    return warning(expires(daysAfter(ready, VisaDuration)), true)
  if (!arrival || !isEarlier(departure, arrival)) return null
  return {
    text: CL(
      "Great! Looks like you'll get visa issued in time, If you complete your application before {date}.",
      { date: ready },
    ),
    good: true,
    fits: true,
  }
}
