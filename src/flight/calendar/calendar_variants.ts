import type { FareQuestion } from './day_fares'

/** What a calendar is opened with. All dates are "DD/MM/YYYY"; an empty one is none. */
export interface CalendarOpening {
  title: string
  /** The field's present date. */
  selected?: string
  /** The other date of a round trip; the days between are shown as one range. */
  other?: string
  /** The first day that can be chosen; never before today. */
  earliest?: string
  /** What fares to ask for; without it the days stay without fares. */
  question?: FareQuestion
  /** The screen's process id, for the request. */
  processId?: string
  variant?: keyof typeof calendarVariants
}

/** How the calendar differs between the screens that hold a search form. */
export const calendarVariants = {
  /** The home screen and the results screen's modify box. */
  search: {
    /** Months on show, one under the other. A single month has arrows and starts at the field's date. */
    months: 12,
    /** Months whose fares an opening asks for. */
    monthsAsked: 13,
    /** An arrow asks for the fares of its month too. */
    stepAsks: false,
    /** Days further ahead than airlines sell are shut. */
    limited: true,
    /** Stands under its date field instead of in a sheet of its own. */
    inline: false,
    /** Between currency symbol and fare. */
    gap: ' ',
  },
  group: { months: 1, monthsAsked: 1, stepAsks: false, limited: true, inline: true, gap: '' },
  offer: { months: 1, monthsAsked: 1, stepAsks: true, limited: false, inline: false, gap: '' },
}
