/*
 * Plays the hotel suppliers: it finds cities, searches hotels provider by provider, pages and
 * filters the result, and tells the details and cancellation rules of a hotel. Search gathers
 * offers in the world's hotelSearches under the client's session and process, and GetMoreHotels
 * reads them there, so a search must come first. Details and policies find their offer by the keys
 * the client sends back. Certain cities, hotels and typed words bring out failures on purpose.
 */
import { deployment } from '@deployment'
import type { Actions, Call } from '../agency'
import { Answer, noAnswer, refused, success, supplierFailure } from '../answers'
import type { World } from '../world'
import { cities, citiesLike } from './cities'
import { aboutHotel, amenitiesOf, hotelsOf, NO_PLANS, picturesOf, SLOW_DOOR, SOLD_OUT } from './hotels'
import {
  bookingKeyOf,
  findOffer,
  isFinal,
  offerOf,
  plansComeLater,
  recordOf,
  totalOf,
  type Offer,
  type Stay,
} from './offers'

/** More than 100 hotels come in pages. */
const MOST = 100

/**
 * Without arguments both texts are empty, which is how a successful answer looks.
 */
const header = (Error_Desc = '', Error_InnerException = '') => ({
  Request_Id: 'HT7120',
  Error_Desc,
  Error_InnerException,
})
/**
 * Finding nothing is a success with a description, unlike the failure below.
 */
const nothingFound = () => success({ Response_Header: header('No rooms for these dates') })
const failed = () =>
  supplierFailure({ Response_Header: header('The hotel system is closed for maintenance', 'HTTP 503') })
const emptyAnswer = () => new Response(null)

/** What goes wrong, by the city and the place of the provider in the market's list. */
const troubles: Record<string, () => Answer | Response> = {
  'Coimbatore 1': failed,
  'Hyderabad 0': nothingFound,
  'Pune 1': nothingFound,
  'Kochi 1': emptyAnswer,
  'Kohima 0': nothingFound,
  'Kohima 1': nothingFound,
  'Leh 0': failed,
  'Leh 1': failed,
  'Itanagar 0': noAnswer,
  'Itanagar 1': noAnswer,
}

/** Hotels are searched, sorted and opened. What goes wrong is named by the city and by the hotel (see the README). */
export default function hotelSearchActions(world: World): Actions {
  const { hotelSearches } = world
  /** The agency knows a search by the client's run and process. */
  const searchOf = ({ header: { SessionId, ProcessId } }: Call) => `${SessionId}.${ProcessId}`

  /** A page of what has been found. */
  const pageOf = (call: Call, all: Offer[], found: Offer[], page: Offer[]) => {
    // Rates and count describe what passed the filter, while SearchItem lists all hotels of the
    // search, so the client can still offer the choices that are filtered out now.
    const rates = found.map(totalOf)
    return success({
      Search_Key: `HS${world.count('hotel page')}~${searchOf(call)}`,
      HotelDetails: page.map(recordOf),
      FilterData: {
        SearchItem: all.map(({ hotel: { id, name, place } }) => ({
          Location: place,
          HotelName: name,
          HotelId: id,
        })),
        MinRate: Math.min(...rates),
        MaxRate: Math.max(...rates),
        TotalResponseCount: found.length,
      },
      Response_Header: header(),
    })
  }

  return {
    'HotelSearch/GetHotelCityByName': async ({ url }) => {
      await world.pause(300)
      const typed = url.searchParams.get('CityName') ?? ''
      return typed.toLowerCase() === 'nowhere' ? noAnswer() : success(citiesLike(typed))
    },

    /** One provider's hotels, among all that have been found so far. */
    'HotelSearch/Search': async (call) => {
      // What remains of the body after these three fields is the stay, from which the offers are
      // made.
      const { From, TravelType, ProviderId, ...stay } = call.body as Stay & Record<string, any>
      const city = cities.find(({ entry }) => entry.CityId === From.originalObject.CityId)!
      const group = deployment.ThreadList.B2C[TravelType === '0' ? 'Domestic' : 'International']
      // The place in the flattened list is the provider's number. It decides the delay, the
      // trouble and which hotels are its own, so a new order in the deployment's list changes all
      // three.
      const provider = Object.values(group).flat().indexOf(ProviderId)
      if (provider < 0) return refused('This provider is not known.')
      // Providers answer one after another: number 0 after 800, number 1 after 2200. In Kolkata
      // those after the first take 7000.
      await world.pause(city.name === 'Kolkata' && provider ? 7000 : 800 + provider * 1400)
      const trouble = troubles[`${city.name} ${provider}`]
      // Leaves before anything is stored, so what other providers have found stays as it was.
      if (trouble) return trouble()
      const search = searchOf(call)
      // Earlier offers of the same provider are dropped, so a repeated search does not double
      // them. From here to the set below nothing is awaited; otherwise two providers answering at
      // once could overwrite each other's hotels.
      const others = (hotelSearches.get(search) ?? []).filter(({ hotel }) => hotel.provider !== provider)
      const own = hotelsOf(city).filter((hotel) => hotel.provider === provider)
      const all = [...others, ...own.map((hotel) => offerOf(hotel, stay))].sort(
        (one, other) => totalOf(one) - totalOf(other),
      )
      // The whole list is kept, though the answer holds at most the first 100; the rest is fetched
      // with GetMoreHotels.
      hotelSearches.set(search, all)
      return pageOf(call, all, all, all.slice(0, MOST))
    },

    'HotelSearch/GetMoreHotels': async (call) => {
      await world.pause(700)
      const { LowerBound, ResultParPage, SortingKey, SortingOrder, FilterString } = call.body
      const all = hotelSearches.get(searchOf(call))
      if (!all) return refused('Your search has run out. Please search again.')
      const typed = FilterString.split('$')[7].toLowerCase()
      if (typed === 'offline') return noAnswer()
      if (typed === 'refused') return refused('The hotels cannot be filtered at the moment.')
      // The filter makes a new list, so sorting it leaves the stored order alone.
      const found = all.filter(filterOf(FilterString)).sort(orders[SortingKey])
      // A negative bound counts as 0. With a bound of 100 and 50 to a page, this gives the places
      // 100 to 149.
      const page = found.slice(Math.max(0, LowerBound), Math.max(0, LowerBound) + ResultParPage)
      return pageOf(call, all, found, SortingOrder ? page : page.reverse())
    },

    'HotelSearch/HotelDetails': async ({ body }) => {
      await world.pause(900)
      const offer = findOffer(world, body.SearchKey, body.HotelKey)
      const name = offer?.hotel.name
      // Only openings of this hotel are counted, as the name is compared first. Odd ones get no
      // answer and even ones go on, so a second try succeeds.
      if (name === SLOW_DOOR && world.count(SLOW_DOOR) % 2) return noAnswer()
      if (!offer || name === SOLD_OUT)
        return supplierFailure(header('This hotel has no rooms left', 'Sold out a moment ago'))
      const { hotel, plans } = offer
      // The header's texts lie at the top level here, not under Response_Header. The plans are
      // null unless they come later for this hotel, and also for the one named by NO_PLANS.
      return success({
        AboutHotel: aboutHotel(hotel),
        Amenities: amenitiesOf(hotel),
        HotelGallery: picturesOf(hotel).map((ImageURL) => ({ ImageURL })),
        Hotel_RatePlanDetails: plansComeLater(hotel) && name !== NO_PLANS ? plans : null,
        Filler1: bookingKeyOf(hotel),
        ...header(),
      })
    },

    'HotelSearch/HotelCancellationPolicy': async ({ body }) => {
      await world.pause(500)
      const { Search_Key, Hotel_Key, RateplanID, RoomTypeID } = body.lobjCancellationPolicyRequest
      // Both keys must agree, as the rate plan alone is not taken to name a room.
      const plan = findOffer(world, Search_Key, Hotel_Key)?.plans.find(
        ({ RateplanId, RoomTypeID: type }) => RateplanId === RateplanID && type === RoomTypeID,
      )
      if (!plan) return refused('The policy of this room is not known.')
      const rules = isFinal(plan)
        ? ['This rate cannot be refunded.']
        : ['Free until 3 days before check-in.', 'Then the first night is charged.']
      // A supplier whose texts cannot be trusted.
      const script = world.count('policy') === 1 ? '<script>document.title = "taken over"</script>' : ''
      const list = rules.map((rule) => `<li>${rule}</li>`).join('')
      return success({ CancellationPolicy: `<ul>${list}</ul><p><b>Times</b> are local.</p>${script}` })
    },
  }
}

const orders: Record<string, (one: Offer, other: Offer) => number> = {
  price: (one, other) => totalOf(one) - totalOf(other),
  starhotel: (one, other) => one.hotel.stars - other.hotel.stars,
  hotelname: (one, other) => one.hotel.name.localeCompare(other.hotel.name),
}

/** Nine fields: what is chosen in a list lies between "^"; an empty one is left open. */
function filterOf(FilterString: string) {
  // "2000$5000$4^5$$$$$pool" asks for a total from 2000 to 5000, four or five stars, and "pool" in
  // the name or address.
  const [least, most, stars, ratings, names, facilities, places, typed = ''] = FilterString.split('$')
  const chosen = (list = '') => (list ? list.split('^') : [])
  // An empty list lets every value pass; otherwise one match is enough. Facilities differ: a hotel
  // must have all that are chosen.
  const isIn = (list: string | undefined, value: string) => !list || chosen(list).includes(value)
  // The fields are split once, and the function returned is then run for each offer. Ratings are
  // compared by their whole part, so 4.6 passes for a chosen "4".
  return (offer: Offer) => {
    const { hotel } = offer
    return (
      totalOf(offer) >= Number(least) &&
      totalOf(offer) <= Number(most) &&
      isIn(stars, String(hotel.stars)) &&
      isIn(ratings, String(Math.floor(Number(hotel.rating)))) &&
      isIn(names, hotel.name) &&
      isIn(places, hotel.place) &&
      chosen(facilities).every((facility) => hotel.facilities.includes(Number(facility))) &&
      `${hotel.name} ${hotel.address}`.toLowerCase().includes(typed.toLowerCase())
    )
  }
}
