import {
  matBeachAccess,
  matDirectionsBus,
  matFlight,
  matHealthAndSafety,
  matHotel,
  matLuggage,
} from '@quasar/extras/material-icons'
import type { Router } from 'vue-router'
import type { ProductEntry } from './screen_table'

/** Where each product begins, as home and the side menu offer it. */
export const productEntries: { caption: string; icon: string; path: string; product?: ProductEntry }[] = [
  { caption: 'Flights', icon: matFlight, path: 'home', product: 'flight' },
  { caption: 'Hotels', icon: matHotel, path: 'HotelSearch', product: 'hotel' },
  { caption: 'Buses', icon: matDirectionsBus, path: 'BusSearch', product: 'bus' },
  { caption: 'Visa', icon: matLuggage, path: 'visa' },
  { caption: 'Insurance', icon: matHealthAndSafety, path: 'InsuranceSearch' },
  { caption: 'Holidays', icon: matBeachAccess, path: 'Package', product: 'holiday' },
]

/** Screens of products that are switched off, and those that this build doesn't have, are not offered. */
export const hasScreen = (router: Router, path: string) => !router.resolve(`/${path}`).matched[0]?.redirect
