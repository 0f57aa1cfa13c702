/*
 * Answers requests for drawn hotel views, map tiles and a search for places. Each action reads
 * what it needs from the address alone and keeps nothing between calls. The first two turn texts
 * into numbers for a drawing function; the third compares the text with the list of cities.
 */
import type { Actions } from '../agency'
import { json } from '../answers'
import { picture } from '../drawing'
import { cities } from './cities'
import { drawTile } from './map_tile'
import { drawHotel, type View } from './pictures'

/** Pictures of hotels, and the maps on which they stand. */
export default function pictureActions(): Actions {
  return {
    'hotels/picture': ({ url }) => {
      const { view, seed, size } = Object.fromEntries(url.searchParams) as Record<string, string>
      // Answered before the size is split, so such an address needs no size.
      if (view === 'gone') return new Response('Not found', { status: 404 })
      const [width, height] = size!.split('x').map(Number) as [number, number]
      return picture(drawHotel(view as View, seed!, width, height))
    },

    'map/tile': ({ url }) => {
      const [x, y, zoom] = ['x', 'y', 'z'].map((name) => Number(url.searchParams.get(name)))
      return picture(drawTile(x!, y!, zoom!))
    },

    /** "Baga, Panaji, Goa, India": a list of what the text may mean, as public map services answer. */
    'map/places': ({ url }) => {
      // A missing or empty text finds nothing, since each name it is compared with holds a comma.
      const sought = (url.searchParams.get('q') ?? '').toLowerCase()
      const found = cities.flatMap(({ entry, places }) =>
        places
          .map((place) => ({ ...place, whole: `${place.name}, ${entry.CityName}` }))
          .filter(({ whole }) => whole.toLowerCase() === sought),
      )
      return json(
        found.map(({ latitude, longitude, whole }) => ({
          lat: String(latitude),
          lon: String(longitude),
          display_name: whole,
        })),
      )
    },
  }
}
