import { parseJson } from '@/platform/storage'
import type { Shell } from '@/shell/shell'
import { readPosition, type Hotel } from '../hotel_records'

/** A place from which the way to hotels is told. */
export interface Place {
  /** Its whole address, as the map service writes it. */
  Location: string
  Latitude: number
  Longitude: number
}

export interface Distance {
  Kilometers: number
  Location: string
}

/** Asks the map service where an address lies; nothing when it doesn't know. */
export async function findPlace(shell: Shell, address: string): Promise<Place | null> {
  const answer = await shell.server.send(shell.Config.Maps.Places + encodeURIComponent(address), {})
  const found = parseJson<{ lat?: unknown; lon?: unknown; display_name?: unknown }[]>(answer.text)
  const [first] = Array.isArray(found) ? found : []
  const { Latitude, Longitude } = readPosition({ Latitude: first?.lat, Longitude: first?.lon })
  return Latitude === null ? null : { Location: String(first?.display_name || address), Latitude, Longitude }
}

/** How far a hotel lies from each place, the nearest first; nothing for a hotel whose own place is not known. */
export const GetDistance = ({ Latitude, Longitude }: Hotel, places: readonly Place[]): Distance[] =>
  Latitude === null || Longitude === null
    ? []
    : places
        .map((place) => ({
          Kilometers: kilometres(place, { Latitude, Longitude }),
          Location: place.Location,
        }))
        .sort((one, other) => one.Kilometers - other.Kilometers)

const KILOMETRES_PER_DEGREE = 60 * 1.1515 * 1.609344

type Position = Pick<Place, 'Latitude' | 'Longitude'>

/** As the crow flies, to hundredths. */
function kilometres(one: Position, other: Position): number {
  const [from, to, across] = [one.Latitude, other.Latitude, one.Longitude - other.Longitude].map(
    (degrees) => (degrees * Math.PI) / 180,
  ) as [number, number, number]
  const cosine = Math.sin(from) * Math.sin(to) + Math.cos(from) * Math.cos(to) * Math.cos(across)
  const degrees = (Math.acos(Math.min(1, cosine)) * 180) / Math.PI
  return Math.round(degrees * KILOMETRES_PER_DEGREE * 100) / 100
}
