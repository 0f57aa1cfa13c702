import { loadOnce } from './load_once'

export interface Airport {
  /** "H": an airport of the home market; "I": any other. */
  Type: 'H' | 'I'
  /** IATA code of the airport or city. */
  Value: string
  /** City in capitals and code: "NEW DELHI (DEL)". */
  Name: string
  /** 1 for the popular cities, which stand first. */
  PopCity: 0 | 1
  CountryCode: string
  CurrencyCode: string
  /** Description line: the airport's own name at home, the city again elsewhere. */
  Airport: string
}

/** Popular and other airports at home, well-known and other ones abroad: the order of the table. */
type Group = 'P' | 'H' | 'G' | 'I'

/** All airports, the likeliest first: whatever several rows answer goes to the first of them. */
export class AirportTable {
  readonly all: readonly Airport[]
  private readonly rows = new Map<string, Airport>()
  private readonly properNames = new Map<string, string>()
  /** How many rows at the start are at home or well known. */
  private familiar = 0
  private index: { city: string; words: string }[] | undefined

  /** One line a row: group, code, country, currency, city and the airport's name, parted by tabs. */
  constructor(table: string) {
    for (const line of table.trimEnd().split('\n')) {
      const [group, Value, CountryCode, CurrencyCode, city, name] = line.split('\t') as [Group, ...string[]]
      const home = group === 'P' || group === 'H'
      this.rows.set(Value!, {
        Type: home ? 'H' : 'I',
        Value: Value!,
        Name: `${city} (${Value})`,
        PopCity: group === 'P' ? 1 : 0,
        CountryCode: CountryCode!,
        CurrencyCode: CurrencyCode!,
        // The agency's own rows end in a no-break space here.
        Airport: home ? `${name}\u00a0` : city!,
      })
      this.properNames.set(Value!, name!)
      if (group !== 'I') this.familiar++
    }
    this.all = [...this.rows.values()]
  }

  byCode(code: string): Airport | undefined {
    return this.rows.get(code.toUpperCase())
  }

  /** The airport that a city's name stands for, or a part of it: "nice" is Nice, not Venice. */
  byName(text: string): Airport | undefined {
    const sought = plain(text).trim().toUpperCase()
    if (!sought) return undefined
    return (
      this.all.find(({ Name }) => Name.startsWith(`${sought} (`)) ??
      this.all.find(({ Name }) => Name.includes(sought))
    )
  }

  /** City of a code for running text: "Guwahati", "New delhi"; empty for an unknown code. */
  cityOf(code: string): string {
    const city = this.byCode(code)?.Name.split(' (')[0] ?? ''
    return city.charAt(0) + city.slice(1).toLowerCase()
  }

  /** The airport's own name, which tells the airports of one city apart: "London Heathrow Airport". */
  properName(code: string): string {
    return this.properNames.get(code.toUpperCase()) ?? ''
  }

  /**
   * What a traveller may mean by the text typed so far. Nothing typed: the popular cities. Familiar airports
   * come before a remote one whose code happens to be the text: "ban" means Bangalore.
   */
  search(text: string, limit = 20): Airport[] {
    const sought = words(text)
    if (!sought) return text.trim() ? [] : this.all.filter(({ PopCity }) => PopCity).slice(0, limit)
    const begins = sought.split(' ').map((word) => ` ${word}`)
    const code = sought.toUpperCase()
    const found: Airport[][] = [[], [], [], [], [], []]
    this.index ??= this.all.map(({ Name, Value }) => {
      const city = words(Name.slice(0, -6))
      return { city, words: ` ${city} ${Value.toLowerCase()} ${words(this.properName(Value))}` }
    })
    this.index.forEach((entry, position) => {
      if (!begins.every((begin) => entry.words.includes(begin))) return
      const row = this.all[position]!
      const familiar = position < this.familiar
      if (row.Value === code || entry.city === sought) found[familiar ? 0 : 2]!.push(row)
      else if (entry.words.startsWith(begins.join(''))) found[familiar ? 1 : 4]!.push(row)
      else found[familiar ? 3 : 5]!.push(row)
    })
    return found.flat().slice(0, limit)
  }
}

export const loadAirports = loadOnce(
  async () => new AirportTable((await import('./tables/airports.txt?raw')).default),
)

const plain = (text: string) => text.normalize('NFD').replace(/[\u0300-\u036f]/g, '')

/** The words that tell airports apart, in small letters. */
const words = (text: string) =>
  plain(text)
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, ' ')
    .replace(/\b(international|airport)\b */g, '')
    .trim()
