/*
 * Gives a kind of service its icon and its caption from one table, looked up by the exact type
 * name. Both lookups have a fallback, so an unlisted kind can still be shown.
 */
import {
  matAccessible,
  matCake,
  matCardMembership,
  matEventSeat,
  matFastForward,
  matLuggage,
  matRestaurant,
  matRoomService,
  matSportsTennis,
  matWeekend,
} from '@quasar/extras/material-icons'
import { CL } from '@/localisation/localisation'

/** How the kinds of services are shown, by the names that airlines give them. */
const kinds: Record<string, [caption: string, icon: string]> = {
  MEALS: ['Meals', matRestaurant],
  BAGGAGE: ['Baggage', matLuggage],
  ADDITIONALBAGGAGE: ['Additional Baggage', matLuggage],
  'CARRY MORE': ['Carry More', matLuggage],
  LOSTBAGGAGE: ['Lost Baggage Cover', matLuggage],
  'BAGOUT FIRST': ['Bag Out First', matFastForward],
  FASTFORWARD: ['Fast Forward', matFastForward],
  QUICKBOARD: ['Quick Boarding', matFastForward],
  SEAT: ['Seat', matEventSeat],
  'FREQUENT FLYER': ['Frequent Flyer', matCardMembership],
  LOUNGE: ['Lounge', matWeekend],
  SPORTS: ['Sports Equipment', matSportsTennis],
  WHEELCHAIR: ['Wheelchair', matAccessible],
  CELEBRATION: ['Celebration', matCake],
}

/**
 * `?.` covers a name without an entry, which then gets the general icon.
 */
export const serviceIcon = (SSR_TypeName: string) => kinds[SSR_TypeName]?.[1] ?? matRoomService

/**
 * An unlisted name is passed to `CL` itself, so it serves as its own caption.
 */
export const serviceName = (SSR_TypeName: string) => CL(kinds[SSR_TypeName]?.[0] ?? SSR_TypeName)
