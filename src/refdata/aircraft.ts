import { loadOnce } from './load_once'

interface AircraftType {
  ICAO_Code: string
  /** The code that flight segments carry as `Aircraft_Type`. */
  IATA_type_code: string
  /** Maker and model as shown. */
  Model: string
}

export class AircraftTypes {
  readonly all: readonly AircraftType[]

  /** One line a row: IATA code, ICAO code and model, parted by tabs. */
  constructor(table: string) {
    this.all = table
      .trimEnd()
      .split('\n')
      .map((line) => {
        const [IATA_type_code, ICAO_Code, Model] = line.split('\t') as [string, string, string]
        return { ICAO_Code, IATA_type_code, Model }
      })
  }

  /** The model of a segment's aircraft; `unknown` for a code that the table lacks. */
  GetAirCraftType(code: string | undefined, unknown = ''): string {
    return this.all.find(({ IATA_type_code }) => IATA_type_code === code)?.Model ?? unknown
  }
}

export const loadAircraftTypes = loadOnce(
  async () => new AircraftTypes((await import('./tables/aircraft.txt?raw')).default),
)

/**
 * True when a part of the journey goes by bus or train. Each trip is judged by itself, and only when all its
 * segments name their vehicle.
 */
export const CheckAirCraftType = (trips: { Aircraft_Type?: string }[][]) =>
  trips.some((segments) => {
    const types = segments.map(({ Aircraft_Type }) => Aircraft_Type?.toLowerCase())
    return types.every(Boolean) && types.some((type) => type === 'bus' || type === 'tran')
  })
