/*
 * Holds the holiday data and derives the other forms from it. The short rows in offers become
 * packages, homeRow reshapes a package for the home lists, and detailsOf expands one into the
 * tables of its detail screen. Ids come from positions in the arrays, so the order of the entries
 * matters.
 */
import { drawSight } from '../visa/pictures'

/** Themes of holidays. */
export const categories = ['Beaches', 'Mountains', 'Honeymoon', 'Heritage'].map((PackageCategory, index) => ({
  PackageCategoryID: index + 1,
  PackageCategory,
  Image: drawSight(index),
}))

/**
 * Ids run from 11 for Goa to 18 for Port Blair. Packages refer to a city by its name, so the
 * spelling here must match the one in offers.
 */
export const cities = ['Goa', 'Manali', 'Munnar', 'Jaipur', 'Dubai', 'Bali', 'Leh', 'Port Blair'].map(
  (CityName, index) => ({ Cityid: 11 + index, CityName }),
)

/**
 * The category is a PackageCategoryID, counted from 1, so 3 means Honeymoon.
 */
type Offer = [name: string, city: string, category: number, nights: number, amount: number, text: string]

/**
 * A row's place sets its PackageID, from 501 on, so a new row belongs at the end if the existing
 * ids are to stay. The amount 14999 becomes the texts '14999' for customers and '13499' for
 * agents, rounded from 13499.1.
 */
const offers: Offer[] = [
  ['Goa Beach Break', 'Goa', 1, 3, 14999, 'Sunsets, sea food and three lazy mornings'],
  ['North Goa for Families', 'Goa', 1, 4, 21500, 'Calm beaches, a spice farm and a boat to the dolphins'],
  ['Bali by the Sea', 'Bali', 1, 5, 48750, 'Surf, temples and rice terraces'],
  ['Manali Snow Days', 'Manali', 2, 4, 18250, 'Solang valley, hot springs and a day in the snow'],
  ['Munnar Tea Hills', 'Munnar', 2, 2, 11900, 'Walks between tea gardens and waterfalls'],
  ['Munnar for Two', 'Munnar', 3, 3, 19900, 'A cottage with a view and candles at dinner'],
  [
    'Bali Honeymoon with a Villa, a Pool and a Boat',
    'Bali',
    3,
    6,
    112400,
    'A villa for two, and a day on a boat',
  ],
  ['Jaipur, City of Palaces', 'Jaipur', 4, 2, 9800, 'Forts, palaces and bazaars'],
  ['Dubai Old and New', 'Dubai', 4, 4, 52300, 'The old creek, the desert and the tallest tower'],
]

/**
 * A city listed here gives its packages TypeId 2, which makes them not Domestic on the home screen
 * and adds a flight to their details.
 */
const ABROAD = ['Dubai', 'Bali']

/** Amounts come as texts. Agents pay a tenth less. */
export const packages = offers.map(([PackageName, city, CategoryId, NoOfNights, amount, text], index) => ({
  PackageID: 501 + index,
  PackageName,
  TypeId: ABROAD.includes(city) ? 2 : 1,
  CategoryId,
  city,
  NoOfNights,
  ShortDescription: text,
  PackageDetailImages: drawSight(index % 6),
  B2BMinAmount: String(Math.round(amount * 0.9)),
  B2CMinAmount: String(amount),
}))

export type HolidayPackage = (typeof packages)[number]

/** The same package in the lists of the holiday home. */
export const homeRow = ({ PackageDetailImages: ImageValue, ...pack }: HolidayPackage) => ({
  ...pack,
  ShortDescription: undefined,
  ImageValue,
})

/**
 * The city is taken out of pack and so is absent from the row in Table; it is given in Table5
 * instead. The nights and the customer's price are taken out for the calculations and put back
 * into the row.
 */
export function detailsOf({ city, NoOfNights, B2CMinAmount, ...pack }: HolidayPackage) {
  // Three stars cost the package's own price and each further star adds 4500. With '14999', the
  // Grand Palm's four stars come to '19499'.
  const hotel = (HotelName: string, StarRating: number) => ({
    HotelName: `${HotelName} ${city}`,
    StarRating,
    Amount: String(Number(B2CMinAmount) + (StarRating - 3) * 4500),
  })
  // A stay has one more day than it has nights: 3 nights give the days 1, 2, 3 and 4.
  const days = Array.from({ length: NoOfNights + 1 }, (_, index) => index + 1)
  const plan = (day: number) => {
    if (day === 1)
      return ['Arrival', `We meet you in ${city} and take you to your hotel. The evening is yours.`]
    // Only the last day is greater than the number of nights, such as day 4 after 3 nights. The
    // days between fall through to the guided plan.
    if (day > NoOfNights) return ['The way home', 'Breakfast, and a car to the airport or the station.']
    return [
      `${city} with a guide`,
      'Breakfast at the hotel, sights until the afternoon,\nthen time for yourself.',
    ]
  }
  return {
    Table: [
      {
        ...pack,
        NoOfNights,
        B2CMinAmount,
        Description: `${pack.ShortDescription}. Everything is booked for you: hotel, breakfast, car and guide.`,
        Itinerary: 'Yes',
        Inclusion: 'Yes',
        Exclusions: 'Yes',
        CancellationPolicy:
          'Up to 30 days before: 10% of the price\nUp to 7 days before: 50% of the price\nLater: the whole price',
      },
    ],
    Table1: ['Hotel with breakfast', 'Car with driver', 'Guide for every full day'].map((InclusionDesc) => ({
      InclusionDesc,
    })),
    Table2: ['Flights and trains', 'Lunch and dinner'].map((ExclusionDesc) => ({ ExclusionDesc })),
    Table3: days.map((day) => {
      const [title, ItineraryDesc] = plan(day)
      return { Title: `Day ${day}: ${title}`, ItineraryDesc }
    }),
    Table4: [hotel('Harbour House', 3), hotel('Grand Palm', 4), hotel('Garden Inn', 3)],
    Table5: [{ CityName: city }],
    Table6: [{ ImageValue: pack.PackageDetailImages }],
    Table7:
      pack.TypeId === 2
        ? [{ Origin: 'Chennai', Destination: city, Value: '24600', Remarks: 'Both ways' }]
        : [],
  }
}
