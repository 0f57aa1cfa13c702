/*
 * Draws a map square as SVG from its column, row and zoom alone. It first works out which
 * longitudes and latitudes the square covers, and two helpers turn these into pixels for
 * everything drawn. Streets and parks follow a grid fixed to the globe, while sea and labels come
 * from the list of cities.
 */
import { svg } from '../drawing'
import { seeded } from '../seeded'
import { cities } from './cities'

const SIZE = 256

/** One square of a map as every map library asks for it: sea, parks, streets and the names of what lies there. */
export function drawTile(x: number, y: number, zoom: number): string {
  // Each zoom level doubles the squares along a side; x counts from the west and y from the north.
  const count = 2 ** zoom
  const west = (x / count) * 360 - 180
  const wide = 360 / count
  // The Web Mercator formula turned round: it gives the latitude of a row's upper edge, about
  // 85.05 for row 0.
  const latitudeAt = (row: number) =>
    (Math.atan(Math.sinh(Math.PI * (1 - (2 * row) / count))) * 180) / Math.PI
  const [north, south] = [latitudeAt(y), latitudeAt(y + 1)]
  const across = (longitude: number) => ((longitude - west) / wide) * SIZE
  // Even steps between the two edges stand in for the true curve. The edges themselves are exact,
  // so neighbouring squares still fit.
  const down = (latitude: number) => ((north - latitude) / (north - south)) * SIZE

  // Streets lie a fixed way apart, whatever the square: they meet at its edges.
  const apart = [0.0025, 0.01, 0.05, 0.25, 1, 5, 20].find((step) => (step / wide) * SIZE > 24) ?? 60
  const lines = (from: number, to: number) => {
    const first = Math.floor(from / apart)
    return Array.from({ length: Math.ceil(to / apart) - first + 1 }, (_, index) => first + index)
  }
  const columns = lines(west, west + wide)
  const rows = lines(south, north)
  const parks = columns.flatMap((column) =>
    rows.flatMap((row) => {
      // Drawn by the grid's own numbers, not the square's, so a park cut by an edge goes on in the
      // next square.
      if (seeded(`${apart} ${column} ${row}`) > 0.09) return []
      const [left, top] = [across(column * apart), down((row + 1) * apart)]
      const [right, bottom] = [across((column + 1) * apart), down(row * apart)]
      return `<path fill="#cfe6c3" d="M${left} ${top}H${right}V${bottom}H${left}z"/>`
    }),
  )
  // Every fourth street is a wide yellow one.
  const street = (path: string, line: number) =>
    `<path d="${path}" stroke="${line % 4 ? '#fff' : '#f9dd9a'}" stroke-width="${line % 4 ? 3 : 6}"/>`
  const streets = [
    ...columns.map((column) => street(`M${across(column * apart)} 0v${SIZE}`, column)),
    ...rows.map((row) => street(`M0 ${down(row * apart)}h${SIZE}`, row)),
  ]

  const near = (latitude: number, longitude: number, room = 0) =>
    latitude < north + room &&
    latitude > south - room &&
    longitude < west + wide + room &&
    longitude > west - room
  const sea = cities.flatMap(({ coast, places }) => {
    if (!coast || !places.some(({ latitude, longitude }) => near(latitude, longitude, 0.4))) return []
    const shore = across(coast.longitude)
    // A shore to the right of the square gives a shape without width, not one that runs back into
    // the picture.
    return coast.side === 'E'
      ? `<path fill="#a9d3e8" d="M${shore} 0H${Math.max(shore, SIZE)}V${SIZE}H${shore}z"/>`
      : `<path fill="#a9d3e8" d="M${shore} 0H${Math.min(shore, 0)}V${SIZE}H${shore}z"/>`
  })
  const labels = cities.flatMap(({ name, places }) => {
    // Below zoom 10 the places would crowd together, so the city's name stands at its first place.
    const shown = zoom < 10 ? [{ ...places[0]!, name }] : places
    return shown
      .filter(({ latitude, longitude }) => near(latitude, longitude, wide / 2))
      .map((place) => {
        const at = `x="${across(place.longitude)}" y="${down(place.latitude)}"`
        return `<text ${at} stroke="#fff" stroke-width="4" paint-order="stroke" fill="#4b5563">${place.name}</text>`
      })
  })
  // Later shapes cover earlier ones: the sea hides streets and parks, and the names lie on top.
  return svg(
    SIZE,
    SIZE,
    `<path fill="#eef0ea" d="M0 0h${SIZE}v${SIZE}H0z"/>${parks.join('')}<g fill="none">${streets.join('')}</g>${sea.join('')}` +
      `<g font-family="sans-serif" font-size="13" font-weight="600" text-anchor="middle">${labels.join('')}</g>`,
  )
}
