/*
 * Checks three parts of a re-price request: the offers among which a fare may be swapped, the one
 * leg that goes along, and the contact data of a guest. The trips are cast literals with few
 * fields; what a literal lacks reaches the code as undefined, so a new read there may need a new
 * field here.
 */
import { expect, test } from 'vitest'
import type { ChosenTrip, FlightBooking } from '../flight_booking'
import { testClient } from '../../../standin/test_client'
import { GetAllFlightKey, PushFlightInfo, repriceRequest } from './reprice_request'

test('a chosen fare may be swapped within all offers that brought a fare of its flight', () => {
  const offer = (Flight_Id: string, InventoryType: number) => ({
    Flight_Id,
    Flight_Key: `key ${Flight_Id}`,
    InventoryType,
  })
  const trip = {
    Fares: [{ Flight_Id: 'b' }, { Flight_Id: 'a' }, { Flight_Id: 'b' }],
    Offers: [offer('a', 0), offer('b', 5), offer('c', 6)],
  } as unknown as ChosenTrip
  // Fares b, a, b give the ids b and a: the Set drops the second b and keeps the order of the
  // fares, not that of the offers. No fare names offer c.
  expect(GetAllFlightKey(trip)).toEqual([
    { Flight_Key: 'key b', InventoryType: 5 },
    { Flight_Key: 'key a', InventoryType: 0 },
  ])
})

test.each([
  ['ONE_WAY', { Origin: 'DEL', Destination: 'BOM', TravelDate: '02/15/2027', Trip_Id: 1 }],
  ['SPECIALROUNDTRIP', { Origin: 'BOM', Destination: 'DEL', TravelDate: '02/20/2027', Trip_Id: 2 }],
])('%s is priced by its last leg', (BookingType, leg) => {
  const places = { OriginCode: 'DEL', DestinationCode: 'BOM' }
  const dates = { OngoingDate: '15/02/2027', ReturnDate: '20/02/2027' }
  expect(PushFlightInfo({ BookingType, ...places, ...dates } as FlightBooking)).toEqual([leg])
})

test('the agency stands in for a guest at the first price only, then every number goes out as it was typed', () => {
  const { shell } = testClient()
  const trip = { Pushed: true, TripIndex: 0, SelectedFare: { FareDetails: [] } }
  const record = { BookingType: 'ONE_WAY', Trips: [trip] } as unknown as FlightBooking
  const asker = { PaxMobileNumber: '81234567', EmailID: 'asha', GSTMandatory: false }
  // Eight digits and a bare name fail the checks on number and mail, so priced alone decides
  // whether they go out.
  const contactOf = (priced: boolean) => {
    const { Customer_Mobile, Customer_Email } = repriceRequest(shell, record, 0, { ...asker, priced })
    return [Customer_Mobile, Customer_Email]
  }
  const { SuperUser, SuperUserEmail } = shell.Config
  expect([contactOf(false), contactOf(true)]).toEqual([
    [SuperUser, SuperUserEmail],
    ['81234567', 'asha'],
  ])
})
