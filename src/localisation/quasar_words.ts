import { Lang } from 'quasar'
import english from 'quasar/lang/en-US.js'
import { CL, dateNames, monthNames } from './localisation'

const words = (names: readonly string[]) => names.map((name) => CL(name))

/** Gives Quasar's own parts their words in the language in force: the calendar's months, names for screen readers. */
export function translateQuasar() {
  const days = words(['Sun', ...dateNames.slice(0, 6)])
  // Whether it is open is told beside its name.
  const nameAlone = (name?: string) => name ?? ''
  Lang.set({
    ...english,
    label: {
      ...english.label,
      clear: CL('Clear'),
      remove: CL('Remove'),
      minimum: CL('Minimum'),
      maximum: CL('Maximum'),
      expand: nameAlone,
      collapse: nameAlone,
    },
    date: {
      ...english.date,
      days,
      daysShort: days,
      months: words(monthNames),
      monthsShort: words(dateNames.slice(7)),
      today: CL('Today'),
      prevMonth: CL('Previous month'),
      nextMonth: CL('Next month'),
      prevYear: CL('Previous year'),
      nextYear: CL('Next year'),
      prevRangeYears: (count = 0) => CL('Previous {count} years', { count }),
      nextRangeYears: (count = 0) => CL('Next {count} years', { count }),
    },
  } as typeof Lang.props)
}
