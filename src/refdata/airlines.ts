import { loadOnce } from './load_once'

export interface Airline {
  /** IATA code of two characters. */
  Value: string
  Name: string
  /** Full-service or low-cost. */
  AirlineType: 'FSC' | 'LCC'
  /** The trips that the airline is offered for; one that flies both has a row for each. */
  Type: 'DOMESTIC' | 'INTERNATIONAL'
}

/** All airlines, the domestic ones first. */
export class AirlineTable {
  readonly all: readonly Airline[]

  /** One line a row: code, kind, "D" or "I" and name, parted by tabs. */
  constructor(table: string) {
    this.all = table
      .trimEnd()
      .split('\n')
      .map((line): Airline => {
        const [Value, AirlineType, travels, Name] = line.split('\t') as [
          string,
          'FSC' | 'LCC',
          string,
          string,
        ]
        return { Value, Name, AirlineType, Type: travels === 'D' ? 'DOMESTIC' : 'INTERNATIONAL' }
      })
  }

  byCode(code: string, travelType?: Airline['Type']): Airline | undefined {
    return this.all.find(({ Value, Type }) => Value === code && (!travelType || Type === travelType))
  }

  /** Empty for an unknown code. */
  name(code: string): string {
    return this.byCode(code)?.Name ?? ''
  }

  /** The code of an airline that a record gives by name only, for its logo. */
  codeOfName(name: string): string | undefined {
    const sought = name.trim().toLowerCase()
    return this.all.find(({ Name }) => Name.toLowerCase() === sought)?.Value
  }

  /**
   * The airlines to choose from on a trip. Some retailers may not sell all of them: "6E~13,AI~14," shuts one on domestic
   * trips (13) and one on the others. The agency tells of none yet.
   */
  ofTravelType(travelType: Airline['Type'], restriction = ''): Airline[] {
    const shut = restriction
      .split(',')
      .slice(0, -1)
      .map((entry) => entry.split('~'))
      .filter(([, trips]) => (trips === '13') === (travelType === 'DOMESTIC'))
      .map(([code]) => code)
    return this.all.filter(({ Type, Value }) => Type === travelType && !shut.includes(Value))
  }

  /** The airlines with frequent-flyer numbers, each once. */
  fullService(): Airline[] {
    return this.all.filter((row) => row.AirlineType === 'FSC' && row === this.byCode(row.Value))
  }
}

export const loadAirlines = loadOnce(
  async () => new AirlineTable((await import('./tables/airlines.txt?raw')).default),
)
