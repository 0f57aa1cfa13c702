/*
 * Ties the facility ids that the server sends to a filter label, a title and a Material icon, and
 * tests a hotel for such an id. The active filters find their label here by id and pass it on for
 * translation, so an id and its filter text belong together.
 */
import {
  matFitnessCenter,
  matLocalBar,
  matLocalLaundryService,
  matLocalParking,
  matPeople,
  matPool,
  matPublic,
  matRestaurant,
  matRoomService,
  matWifi,
} from '@quasar/extras/material-icons'
import type { Hotel } from '../hotel_records'

/** What hotels are known for; the server's facilities beyond these have no sign. */
export const facilities = [
  { id: 1, filter: 'Free WIFI', title: 'Free WiFI', icon: matWifi },
  { id: 2, filter: 'Restaurant', title: 'Restaurant', icon: matRestaurant },
  { id: 3, filter: 'Swimming Pool', title: 'Swimming Pool', icon: matPool },
  { id: 4, filter: 'Gym', title: 'Gym', icon: matFitnessCenter },
  { id: 5, filter: 'Internet', title: 'Internet', icon: matPublic },
  { id: 6, filter: 'Business Center', title: 'Business center', icon: matPeople },
  { id: 7, filter: 'Bar', title: 'Bar', icon: matLocalBar },
  { id: 8, filter: 'Laundry', title: 'Laundry', icon: matLocalLaundryService },
  { id: 9, filter: 'Room Service', title: 'Room Service', icon: matRoomService },
  { id: 10, filter: 'Local Parking', title: 'Parking', icon: matLocalParking },
] as const

/**
 * A hotel with an empty list gives false. The id is not looked up in the table above, so one
 * beyond it can be asked for too.
 */
export const CheckFacility = ({ HotelFacilities }: Hotel, id: number) =>
  HotelFacilities.some(({ FacilityId }) => FacilityId === id)
