/** A moment by India's clocks, wherever the agency runs: minutes from the midnight that begins a day "MM/DD/YYYY". */
export function indianTime(day: string, minutes: number): Date {
  const [month = 0, date = 0, year = 0] = day.split('/').map(Number)
  return new Date(Date.UTC(year, month - 1, date, 0, minutes - 330))
}
