import { faultsOf } from '@/components/CheckedForm'
import { readRooms, type Room } from '@/components/rooms'
import { CL } from '@/localisation/localisation'
import { newForm, newPassenger, type TravellerForm } from '@/travellers/passenger'
import type { PassengerFault } from '@/travellers/passenger_rules'
import { nameText } from '@/travellers/saved_traveller'
import { TravellerForms } from '@/travellers/TravellerForms'
import type { HotelBooking } from '../hotel_records'

/** A guest as the hotel is told. */
export interface GuestRecord {
  /** From 1. */
  RoomNo: number
  /** "Adult 1", "Child 2": counted within the room. */
  Passengertyp: string
  Firstname: string
  lastName: string
  Title: string
}

interface GuestForm extends TravellerForm, Pick<GuestRecord, 'RoomNo' | 'Passengertyp'> {}

/** Everybody who stays, room by room, the adults first. The first one is whom the hotel expects. */
export class HotelGuests extends TravellerForms<GuestForm> {
  constructor({ SearchRequest }: Pick<HotelBooking, 'SearchRequest'>, country: string) {
    const places = readRooms(SearchRequest.HotelRoomDetails).flatMap(placesIn)
    super(
      places.map((place, index) =>
        newForm({
          ...place,
          Pax_Id: index + 1,
          name: `Room ${place.RoomNo}, ${place.Passengertyp}`,
          titles: ['Mr', 'Mrs', 'Ms'],
          longestName: 25,
          fields: ['Title', 'First_Name', 'Last_Name'] as const,
          empty: { ...newPassenger('ADT', country), Title: 'Mr' },
        }),
      ),
    )
  }

  PushPassengerDetails(): GuestRecord[] {
    return this.PassengerDetail.map(({ RoomNo, Passengertyp, passenger }) => ({
      RoomNo,
      Passengertyp,
      Firstname: nameText(passenger.First_Name),
      lastName: nameText(passenger.Last_Name),
      Title: passenger.Title,
    }))
  }

  protected findFaults(): PassengerFault[] {
    return this.PassengerDetail.flatMap((form) => {
      const { Pax_Id, RoomNo: room, passenger } = form
      const guest = form.Passengertyp.replace(/^\w+/, (kind) => CL(kind))
      return faultsOf({
        First_Name:
          !nameText(passenger.First_Name) &&
          CL('Please Enter Room {room} {guest} First Name', { room, guest }),
        Last_Name:
          !nameText(passenger.Last_Name) && CL('Please Enter Room {room} {guest} Last Name', { room, guest }),
      }).map((fault) => ({ ...fault, Pax_Id }))
    })
  }
}

function placesIn({ adults, ages }: Room, room: number) {
  const places = (count: number, kind: string, type: 'ADT' | 'CHD') =>
    Array.from({ length: count }, (_, index) => ({
      RoomNo: room + 1,
      Passengertyp: `${kind} ${index + 1}`,
      types: [type],
    }))
  return [...places(adults, 'Adult', 'ADT'), ...places(ages.length, 'Child', 'CHD')]
}
