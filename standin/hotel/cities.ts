/*
 * Turns a table written as text into the list of cities, once, when the module loads. Two lines
 * make one city: the first gives its name, country, number of hotels and coast, the second its
 * places. Hotels are later made from these entries and scattered around the places, and the map
 * draws its labels and sea from them. A search by typed text returns just the lookup entries.
 */
import type { HotelCity } from '@/refdata/hotel_cities'

/** A part of a city, as hotels name where they are. */
export interface Place {
  /**
   * Closes the address of the hotels here, which is how the test recognises those of Baga.
   */
  name: string
  latitude: number
  longitude: number
}

/**
 * hotelsOf remembers its hotels by this very object, not by name or id. A copy of a city would get
 * a list of its own.
 */
export interface City {
  /** As the agency's lookup gives it. */
  entry: HotelCity
  /**
   * The part of CityName before the first comma, such as "Chennai". The cancellation cases compare
   * it letter for letter.
   */
  name: string
  /** How many hotels it has. */
  hotels: number
  /** Its first place is where the map opens. */
  places: Place[]
  /** The sea lies beyond this longitude, on that side. */
  coast?: { side: 'E' | 'W'; longitude: number }
}

/** City, state, country, its code, hotels and coast; then the places. */
const rows = `
Chennai, Tamil Nadu, India IN 86 E80.289
T Nagar 13.042 80.234; Mylapore 13.034 80.268; Egmore 13.078 80.261; Guindy 13.010 80.212; Nungambakkam 13.060 80.242; Velachery 12.979 80.221; Anna Nagar 13.085 80.210; Adyar 13.006 80.257
Coimbatore, Tamil Nadu, India IN 12 -
Gandhipuram 11.018 76.967; RS Puram 11.010 76.945; Peelamedu 11.030 77.010; Race Course 11.000 76.975
Bengaluru, Karnataka, India IN 100 -
MG Road 12.975 77.606; Indiranagar 12.978 77.641; Koramangala 12.935 77.624; Whitefield 12.970 77.750; Jayanagar 12.930 77.583; Hebbal 13.036 77.597
Mumbai, Maharashtra, India IN 140 W72.812
Bandra 19.060 72.836; Andheri 19.119 72.846; Colaba 18.915 72.826; Juhu 19.102 72.827; Dadar 19.018 72.844; Powai 19.118 72.906; Worli 19.009 72.820
New Delhi, Delhi, India IN 120 -
Connaught Place 28.632 77.219; Karol Bagh 28.652 77.190; Paharganj 28.645 77.213; Aerocity 28.549 77.121; Saket 28.524 77.207; Nehru Place 28.549 77.252; Dwarka 28.592 77.046
Hyderabad, Telangana, India IN 60 -
Banjara Hills 17.416 78.435; HITEC City 17.447 78.376; Secunderabad 17.439 78.498; Charminar 17.362 78.475; Gachibowli 17.440 78.349
Kolkata, West Bengal, India IN 45 -
Park Street 22.553 88.352; Salt Lake 22.580 88.415; New Town 22.580 88.470; Howrah 22.585 88.325; Esplanade 22.565 88.352
Panaji, Goa, India IN 250 W73.732
Calangute 15.544 73.762; Candolim 15.518 73.766; Baga 15.558 73.755; Anjuna 15.581 73.746; Panaji 15.491 73.828; Dona Paula 15.456 73.803; Colva 15.279 73.926; Palolem 15.010 74.025
Singapore, Singapore, Singapore SG 70 -
Orchard 1.304 103.832; Marina Bay 1.283 103.860; Little India 1.306 103.850; Chinatown 1.283 103.844; Sentosa 1.249 103.830; Bugis 1.300 103.855
Dubai, Dubai, United Arab Emirates AE 110 -
Deira 25.271 55.321; Bur Dubai 25.253 55.297; Downtown 25.195 55.275; Dubai Marina 25.080 55.140; Jumeirah 25.200 55.240; Al Barsha 25.100 55.200
London, England, United Kingdom GB 90 -
Paddington 51.517 -0.176; Westminster 51.499 -0.135; Kensington 51.499 -0.193; Shoreditch 51.526 -0.078; Greenwich 51.482 0.008; Camden 51.539 -0.143
Jaipur, Rajasthan, India IN 55 -
MI Road 26.916 75.806; Amer 26.985 75.851; Bani Park 26.929 75.794; Tonk Road 26.860 75.795
Kochi, Kerala, India IN 40 W76.236
Fort Kochi 9.965 76.242; Marine Drive 9.983 76.276; MG Road 9.973 76.284; Edappally 10.025 76.308
Pune, Maharashtra, India IN 50 -
Shivajinagar 18.531 73.847; Koregaon Park 18.536 73.894; Hinjewadi 18.591 73.739; Viman Nagar 18.568 73.914
Udaipur, Rajasthan, India IN 30 -
Lake Pichola 24.572 73.679; Fateh Sagar 24.602 73.676; City Palace 24.576 73.683
Manali, Himachal Pradesh, India IN 35 -
Mall Road 32.243 77.189; Old Manali 32.257 77.176; Solang 32.316 77.157
Kohima, Nagaland, India IN 0 -
High School Road 25.668 94.108
Leh, Ladakh, India IN 0 -
Main Bazaar 34.164 77.585
Itanagar, Arunachal Pradesh, India IN 0 -
Ganga 27.100 93.620
Bangkok, Bangkok, Thailand TH 95 -
Sukhumvit 13.738 100.561; Silom 13.728 100.530; Siam 13.746 100.534; Khao San 13.759 100.497; Riverside 13.723 100.515
Colombo, Western Province, Sri Lanka LK 25 W79.842
Galle Face 6.924 79.846; Fort 6.935 79.845; Bambalapitiya 6.891 79.856; Mount Lavinia 6.839 79.865
`

const lines = rows.trim().split('\n')

export const cities: City[] = lines.flatMap((line, index) => {
  // Odd lines hold places and are read together with the city line above them.
  if (index % 2) return []
  // "Chennai, Tamil Nadu, India IN 86 E80.289" gives the full name, IN, 86, E and 80.289. With a
  // "-" at the end, side and longitude stay undefined and the city gets no coast. A coast takes no
  // minus sign, and a line that does not fit throws while the module loads.
  const [, CityName = '', CountryCode = '', hotels, side, longitude] =
    /^(.*) ([A-Z]{2}) (\d+) (?:-|([EW])([\d.]+))$/.exec(line)!
  const [name = '', state = ''] = CityName.split(', ')
  // New Delhi, the fifth city, has order 4 and so CityId 50049 and OrderId 5. Hotel ids, and all
  // that is drawn from them, build on CityId, so a city put in the middle changes the hotels of
  // every city after it; new ones belong at the end.
  const order = index / 2
  return {
    entry: {
      CityId: 50045 + order,
      CityName,
      CountryCode,
      OrderId: order + 1,
      PopCity: '0',
      StateId: 78 + order,
      StateName: order ? state.toUpperCase() : 'INDIA',
      Type: CountryCode === 'IN' ? 'H' : 'I',
    },
    name,
    hotels: Number(hotels),
    places: lines[index + 1]!.split('; ').map((place) => {
      // The name takes all but the last two words, so "T Nagar" keeps its space, and a minus sign
      // passes, as for Paddington at -0.176. Even a city with 0 hotels needs a place here, because
      // the map sets the city's name at the first one when zoomed out.
      const [, placeName = '', latitude, across] = /^(.*) (\S+) (\S+)$/.exec(place)!
      return { name: placeName, latitude: Number(latitude), longitude: Number(across) }
    }),
    ...(side && { coast: { side: side as 'E' | 'W', longitude: Number(longitude) } }),
  }
})

/** Whatever begins a word of the city's or the state's name: "goa". */
export const citiesLike = (typed: string) =>
  cities
    .map(({ entry }) => entry)
    .filter(({ CityName }) =>
      ` ${CityName.slice(0, CityName.lastIndexOf(','))}`.toLowerCase().includes(` ${typed.toLowerCase()}`),
    )
