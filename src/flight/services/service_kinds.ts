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

/** "Frequent flyer" of "FREQUENT FLYER": servers shout. */
export const serviceName = (SSR_TypeName: string) =>
  CL(SSR_TypeName.charAt(0) + SSR_TypeName.slice(1).toLowerCase())
