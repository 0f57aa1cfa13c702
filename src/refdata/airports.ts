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

/** "DELHI" of "DELHI (DEL)". */
export const cityOf = (name: string) => name.split('(')[0]!.trim()

/** Where the code stands in a line of the table. */
const CODE = 7

function readAirport(line: string): Airport {
  const [head, Value, city, , name] = line.split('\t') as [string, string, string, string, string]
  const home = head[0] === 'P' || head[0] === 'H'
  return {
    Type: home ? 'H' : 'I',
    Value,
    Name: `${city} (${Value})`,
    PopCity: head[0] === 'P' ? 1 : 0,
    CountryCode: head.slice(1, 3),
    CurrencyCode: head.slice(3),
    // The agency's own rows end in a no-break space here.
    Airport: home ? `${name}\u00a0` : city,
  }
}

/** All airports, the likeliest first: whatever several rows answer goes to the first of them. */
export class AirportTable {
  private readonly lines: string[]
  private airports: readonly Airport[] | undefined
  private names: string[] | undefined

  /**
   * One line a row, parted by tabs: group, country and currency in one; code; city; its other names; the
   * airport's name. The groups in their order: "P" popular and "H" other ones at home, "G" well-known and "I"
   * other ones abroad.
   */
  constructor(private readonly table: string) {
    this.lines = table.trimEnd().split('\n')
  }

  /** Read when first needed: most screens ask for an airport or two by their codes. */
  get all(): readonly Airport[] {
    return (this.airports ??= this.lines.map(readAirport))
  }

  byCode(code: string): Airport | undefined {
    const line = this.lineOf(code)
    return line ? readAirport(line) : undefined
  }

  private lineOf(code: string): string | undefined {
    const start = `${code.toUpperCase()}\t`
    return this.lines.find((line) => line.startsWith(start, CODE))
  }

  /** The airport that a city's name stands for, or a part of it: "nice" is Nice, not Venice. */
  byName(text: string): Airport | undefined {
    const sought = plain(text)
    if (!sought) return undefined
    const position = this.searchNames().findIndex((names) => names.includes(`\t${sought}\t`))
    return this.all[position] ?? this.all.find(({ Name }) => Name.includes(text.trim().toUpperCase()))
  }

  /** City of a code for running text: "New Delhi"; empty for an unknown code. */
  GetAirportCity(code: string): string {
    const city = this.byCode(code)?.Name.split(' (')[0] ?? ''
    return city.toLowerCase().replace(/(^|[ .-])[a-z]/g, (start) => start.toUpperCase())
  }

  /** The airport's own name, which tells the airports of one city apart: "Heathrow Airport". */
  properName(code: string): string {
    return this.lineOf(code)?.split('\t')[4] ?? ''
  }

  /** What to offer before anything is typed: well-known cities of the traveller's own country stand first. */
  popular(country: string): Airport[] {
    const own = this.all.filter((_, position) => this.lines[position]!.startsWith(`G${country}`))
    return [...own, ...this.all.filter(({ PopCity }) => PopCity)]
  }

  /**
   * What a traveller may mean by the text typed so far. Familiar airports come before a remote one whose code
   * happens to be the text: "ban" means Bengaluru or Bangkok.
   */
  search(text: string, limit = 20): Airport[] {
    const sought = plain(text)
    if (!sought) return []
    const words = sought.split(' ')
    const found: Airport[][] = [[], [], [], [], [], []]
    this.searchNames().forEach((names, position) => {
      if (!words.every((word) => names.includes(` ${word}`) || names.includes(`\t${word}`))) return
      const remote = names.startsWith('i')
      let rank = remote ? 5 : 3
      if (names.includes(`\t${sought}\t`)) rank = remote ? 2 : 0
      else if (names.lastIndexOf(`\t${sought}`, names.lastIndexOf('\t') - 1) > 0) rank = remote ? 4 : 1
      found[rank]!.push(this.all[position]!)
    })
    const likeliest = found.flat()
    return (likeliest.length ? likeliest : this.writtenAsOne(sought)).slice(0, limit)
  }

  /** Cities of several words, typed without the blanks: "newyork". */
  private writtenAsOne(sought: string): Airport[] {
    const names = this.searchNames().map((line) => line.replaceAll(' ', ''))
    return this.all.filter((_, position) => names[position]!.includes(`\t${sought}`))
  }

  /** The lines as the search reads them: small letters, one blank for every other sign. */
  private searchNames(): string[] {
    return (this.names ??= this.table
      .toLowerCase()
      .replace(/[^a-z0-9\t\n]+/g, ' ')
      .split('\n'))
  }
}

export const loadAirports = loadOnce(
  async () => new AirportTable((await import('./tables/airports.txt?raw')).default),
)

/** Small letters and figures only, as the search reads names. */
const plain = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, ' ')
    .trim()
