/** The agency keeps India's time, wherever it runs: so many minutes ahead of UTC. */
const AHEAD = 330

/** Days since 1970. */
export const agencyDay = (now: Date) => Math.floor((now.getTime() / 60_000 + AHEAD) / (24 * 60))

/** So many minutes after the midnight that begins a day, "MM/DD/YYYY". */
export function agencyTime(day: string, minutes: number): Date {
  const [month = 0, date = 0, year = 0] = day.split('/').map(Number)
  return new Date(Date.UTC(year, month - 1, date, 0, minutes - AHEAD))
}
