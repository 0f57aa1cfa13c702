/*
 * Maps the type name of a service to a Material icon, with a general one for names that are not
 * listed.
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

/**
 * Names are matched exactly, including case and spaces: "CARRY MORE" finds the luggage icon,
 * "Carry More" gets the fallback.
 */
const icons: Record<string, string> = {
  MEALS: matRestaurant,
  BAGGAGE: matLuggage,
  ADDITIONALBAGGAGE: matLuggage,
  'CARRY MORE': matLuggage,
  SEAT: matEventSeat,
  'FREQUENT FLYER': matCardMembership,
  FASTFORWARD: matFastForward,
  QUICKBOARD: matFastForward,
  'BAGOUT FIRST': matFastForward,
  LOUNGE: matWeekend,
  SPORTS: matSportsTennis,
  WHEELCHAIR: matAccessible,
  CELEBRATION: matCake,
}

/** A picture for a kind of service. */
export const serviceIcon = (SSR_TypeName: string) => icons[SSR_TypeName] ?? matRoomService
