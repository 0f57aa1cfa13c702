/** How the calendar differs between the screens that hold a search form. */
export interface CalendarHost {
  /** Months on show, one under the other; a single month has arrows instead. */
  months: number
  /** Months whose fares an opening asks for. */
  monthsAsked: number
  /** Whether the month after a tap on an arrow asks for its fares too. */
  stepAsks: boolean
  /** Whether days a year ahead are shut, as nobody sells them yet. */
  limited: boolean
  /** Stands under its date field instead of in a sheet of its own. */
  inline: boolean
}

export const calendarHosts = {
  /** The home screen and the results screen's modify box. */
  search: { months: 12, monthsAsked: 13, stepAsks: false, limited: true, inline: false },
  group: { months: 1, monthsAsked: 1, stepAsks: false, limited: true, inline: true },
  offer: { months: 1, monthsAsked: 1, stepAsks: true, limited: false, inline: false },
} satisfies Record<string, CalendarHost>
