/*
 * Makes up the hotels of a city from nothing but the city and a running number. Every trait is
 * drawn by a key that contains the hotel's id, so the same hotel comes out each time without being
 * stored anywhere. hotelsOf builds a city's list on first use and keeps it; pictures, description
 * and amenities are derived from a finished hotel whenever they are asked for.
 */
import { pick, seeded } from '../seeded'
import type { City, Place } from './cities'
import { pictureAddress, type View } from './pictures'

export interface Hotel {
  /**
   * Digits only, as other code calculates with it: its remainders decide on a lost picture, on
   * late rate plans and on odd record formats.
   */
  id: string
  city: City
  /** Sold by one provider of each market. */
  provider: number
  name: string
  /** 0 for one that nobody has rated. */
  stars: number
  /**
   * Empty when there is none, otherwise text from "2.5" to "5.0" in steps of a half.
   */
  rating: string
  address: string
  place: string
  latitude: number
  longitude: number
  facilities: number[]
  /** For a room and a night, in rupees. */
  price: number
}

const trees =
  `Banyan,Lotus,Saffron,Monsoon,Peepal,Jasmine,Coral,Indigo,Sandal,Tamarind,Marigold,Palmyra,Cinnamon,Neem,
  Kadamba,Silver Oak,Blue Lagoon,Old Mill,Hill View,Green Leaf,White Pearl,Golden Gate,River Bend,Sun Temple,Red Fort,
  Casuarina,Mango Grove,Stone Bridge,Lake Shore,Night Jar,Kingfisher,Hornbill,Amber,Ivory,Copper Lamp,Windmill,Ashoka Tree,
  Cardamom,Clove Garden,Rose Court`
    .split(',')
    .map((name) => name.trim())
const kinds = ['Residency', 'Inn', 'Grand', 'Suites', 'Retreat', 'Regency', 'Lodge', 'Plaza']

/** These stand in every city; the README tells what happens when they are opened. */
export const SLOW_DOOR = 'Hotel Silent Valley'
export const SOLD_OUT = 'Hotel Full Moon'
export const NO_PLANS = 'Hotel Paper Lantern'
export const LONG_NAME =
  'The Grand Coromandel Heritage Palace & Convention Centre, Formerly Governor’s Lodge (Sea Wing)'
/**
 * Their order matters: they name the hotels with index 3 to 6, so a city needs at least seven
 * hotels to have all four.
 */
const named = [SLOW_DOOR, SOLD_OUT, NO_PLANS, LONG_NAME]

const facilityNames: Record<number, string> = {
  1: 'Free WiFi',
  2: 'Restaurant',
  3: 'Swimming Pool',
  4: 'Gym',
  5: 'Internet',
  6: 'Business Center',
  7: 'Bar',
  8: 'Laundry',
  9: 'Room Service',
  10: 'Parking',
  11: 'Pets Welcome',
}
/**
 * Expects an id from the table above; another one gives undefined in spite of the type.
 */
export const facilityName = (id: number) => facilityNames[id]!

/** A night in an ordinary room, by stars. */
const levels = [890, 1150, 1720, 3100, 6400, 13_800]
/** Where everything costs more. */
const dear: Record<string, number> = { SG: 2.6, AE: 1.9, GB: 3.1, TH: 1.1 }

/** Not every address is known to whoever looks for it on a map. */
export const UNKNOWN_PLACE = 'Airport Road'

const known = new Map<City, Hotel[]>()

/** The hotels of a city, always the same ones. */
export function hotelsOf(city: City): Hotel[] {
  // Later calls return the same array, so a caller who wants another order must sort a copy. A
  // city with 0 hotels gets an empty list.
  const hotels = known.get(city) ?? Array.from({ length: city.hotels }, (_, index) => makeHotel(city, index))
  known.set(city, hotels)
  return hotels
}

function makeHotel(city: City, index: number): Hotel {
  // Index 5 in Chennai gives 50045005. Three digits are left for the index, so from 1000 hotels on
  // the ids would run into the next city's.
  const id = String(city.entry.CityId * 1000 + index)
  // The word in front gives each trait a draw of its own. Changing such a word changes that trait
  // for all hotels.
  const chance = (what: string) => seeded(`${what}${id}`)
  // A draw of 0.5 gives 2.3 + 1, so 3 stars. Every ninth hotel goes without the 1 and gets 2 from
  // the same draw; only these can end up with 0. The result must stay within 0 to 5, the indexes
  // of levels.
  const stars = Math.min(5, Math.floor(chance('stars') * 4.6 + (index % 9 === 8 ? 0 : 1)))
  // Every seventeenth hotel stands near the city's first place but names Airport Road in its
  // address. The name must follow the spread, or the place's own would win.
  const place = index % 17 === 16 ? { ...city.places[0]!, name: UNKNOWN_PLACE } : pick(city.places, `p${id}`)
  // 7 and the 40 trees share no divisor, so 40 hotels in a row get 40 different trees.
  const tree = trees[(index * 7 + city.entry.OrderId * 3) % trees.length]!
  // Moves on by one after each round of trees. Otherwise index 40 would repeat index 0, as 40 is a
  // multiple of the 8 kinds; in Chennai they are now Monsoon Residency and Monsoon Inn. Pairs
  // repeat only after 320 hotels.
  const kind = kinds[(Math.floor(index / trees.length) + index) % kinds.length]!
  // Each facility has a chance of 0.25 plus 0.14 a star, 0.95 at five stars. The price varies from
  // 0.75 to 1.35 of its level: three stars in Dubai with a draw of 0.5 cost 3100 * 1.9 * 1.05 =
  // 6184.5.
  return {
    id,
    city,
    provider: chance('provider') < 0.55 ? 0 : 1,
    name: named[index - 3] ?? `${stars > 3 ? 'The ' : ''}${tree} ${kind}`,
    stars,
    rating: chance('rated') < 0.15 ? '' : (2.5 + Math.floor(chance('rating') * 6) / 2).toFixed(1),
    address: `${Math.ceil(chance('number') * 180)}, ${pick(['Main Road', 'Station Road', 'Church Street', 'Temple Street', 'Lake View Road', 'Second Cross'], `s${id}`)}, ${place.name}`,
    place: place.name,
    ...near(place, city, id),
    facilities: Object.keys(facilityNames)
      .map(Number)
      .filter((facility) => chance(`facility${facility}`) < 0.25 + stars * 0.14),
    price:
      Math.round(
        levels[stars]! * (dear[city.entry.CountryCode] ?? 1) * (0.75 + chance('price') * 0.6) * 100,
      ) / 100,
  }
}

/** Within a kilometre or so, and on land. */
function near({ latitude, longitude }: Place, { coast }: City, id: string) {
  // At most 0.011 degrees either way, about 1.2 km from south to north.
  const away = (what: string) => (seeded(`${what}${id}`) - 0.5) * 0.022
  const across = longitude + away('across')
  // Keeps 0.004 degrees clear of the shore. In Chennai, with the sea east of 80.289, no hotel gets
  // beyond 80.285.
  const onLand = !coast
    ? across
    : coast.side === 'E'
      ? Math.min(across, coast.longitude - 0.004)
      : Math.max(across, coast.longitude + 0.004)
  return {
    latitude: Number((latitude + away('up')).toFixed(6)),
    longitude: Number(onLand.toFixed(6)),
  }
}

const sizes = ['1200x800', '800x1200', '1600x600', '640x640', '320x240']

/** The first one is the hotel's own; one in seven hotels has a picture that is gone. */
export const picturesOf = ({ id, stars, facilities }: Hotel): string[] => {
  const views: View[] = ['front', 'room', 'lobby', 'bath', 'table', 'room', 'front', 'room']
  if (facilities.includes(3)) views.splice(1, 0, 'pool')
  // Three pictures without stars, eight with five. The pool was put in second place, so even the
  // shortest list shows it, and a picture with index 2, the one that may be gone, is there for
  // every hotel.
  return views.slice(0, 3 + stars).map((view, index) => {
    const gone = index === 2 && Number(id) % 7 === 3
    return pictureAddress(
      gone ? 'gone' : view,
      `${id}${index}`,
      index ? pick(sizes, `${id}${index}`) : '640x420',
    )
  })
}

/**
 * The name goes into markup, so the "&" of LONG_NAME has to be escaped.
 */
export const aboutHotel = ({ name, city, place, stars }: Hotel) => {
  const texts = [
    `<p><b>${name.replace('&', '&amp;')}</b> stands in ${place}, a short ride from the sights and markets of ${city.name}.</p>`,
    '<p>Check-in begins at 2 pm and check-out ends at 11 am. All guests show an identity card on arrival; couples and families are welcome.</p>',
    '<p>The rooms have air conditioning, a television, a kettle and a desk. A cot for a small child is free when it is asked for in advance.</p>',
    '<p>Breakfast is served from 7 am as a buffet with South Indian, North Indian and continental dishes. The kitchen cooks without onion and garlic on request, and a packed breakfast waits for early risers.</p>',
    '<p>The house was renovated two years ago. Lifts lead to all floors, two rooms are made for wheelchairs, and the terrace looks over the roofs of the old town. Taxis and day trips are arranged at the desk at any hour.</p>',
    '<p>Families find connecting rooms, a play corner and a menu for children. Pets stay at home. Loud music ends at 10 pm, for the sake of everybody who has an early train or flight to catch.</p>',
    '<p>The pool on the roof opens at 6 am and closes at dusk; towels lie beside it. In the spa two masters of Ayurveda give massages with warm oil, for which a table is kept at the desk.</p><p>The library lends books in nine languages, and tea is poured there at five.</p>',
  ]
  // One star gives three paragraphs, five stars all seven, and a hotel without stars no text at
  // all. What follows the backquote is not meant for guests.
  return stars ? `${texts.slice(0, 2 + stars).join('')}\`SUPPLIER NOTE 4711` : ''
}

/** With a comma behind each, and what is not for guests behind a backquote. */
export const amenitiesOf = ({ facilities }: Hotel) =>
  facilities.length
    ? `${[...facilities.map(facilityName), 'Air conditioning', 'Lift'].map((name) => `${name},`).join('')}\`x`
    : '`'
