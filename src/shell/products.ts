import {
  matBeachAccess,
  matDirectionsBus,
  matFlight,
  matHealthAndSafety,
  matHotel,
  matLuggage,
} from '@quasar/extras/material-icons'
import type { Router } from 'vue-router'
import type { Config } from './config'

/** Where each product begins, as home and the side menu offer it. */
export const productEntries = [
  { caption: 'Flights', icon: matFlight, path: 'home', needs: 'Airline', product: 'flight' },
  { caption: 'Hotels', icon: matHotel, path: 'HotelSearch', needs: 'Hotel', product: 'hotel' },
  { caption: 'Buses', icon: matDirectionsBus, path: 'BusSearch', needs: 'Bus', product: 'bus' },
  { caption: 'Visa', icon: matLuggage, path: 'visa', needs: 'VISA' },
  { caption: 'Insurance', icon: matHealthAndSafety, path: 'InsuranceSearch', needs: 'TravelInsurance' },
  { caption: 'Holidays', icon: matBeachAccess, path: 'Package', needs: 'Holidays', product: 'holiday' },
] as const

export const productsOf = ({ ProductMenu }: Config) =>
  productEntries.filter(({ needs }) => ProductMenu[needs])

/** The products whose bookings are listed, each on a screen of its own. */
const histories = [
  { needs: 'Airline', caption: 'Flight', path: 'FlightHistory' },
  { needs: 'Hotel', caption: 'Hotel', path: 'HotelHistory' },
  { needs: 'Bus', caption: 'Bus', path: 'BusHistory' },
  { needs: 'TravelInsurance', caption: 'Insurance', path: 'FlightHistory?product=insurance' },
] as const

export const historiesOf = ({ ProductMenu }: Config) => histories.filter(({ needs }) => ProductMenu[needs])

/** The list that "My Bookings" opens; nothing where the agency has none. */
export const myBookings = ({ ProductMenu }: Config) =>
  ProductMenu.Airline ? 'History' : histories.find(({ needs }) => ProductMenu[needs])?.path

/** Screens of products that are switched off, and those that this build doesn't have, are not offered. */
export const hasScreen = (router: Router, path: string) => !router.resolve(`/${path}`).matched[0]?.redirect
