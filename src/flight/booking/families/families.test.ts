/*
 * Checks the choice between fare families of one flight: which are offered, which two are
 * compared, and what happens when one is taken or refused. The pure rules run on small sample
 * fares, while the rest goes through open, which starts the booking page and waits until its first
 * requests have settled. The requests sent show whether families were asked for and how often the
 * flight was priced. The fare alert shows what the traveller is told.
 */
import { expect, test } from 'vitest'
import type { AgencyOptions } from '../../../../standin/agency'
import { noAnswer, supplierFailure } from '../../../../standin/answers'
import { settled } from '../../../../standin/test_client'
import type { CardFare } from '../../search/flight_records'
import { sampleFare } from '../../search/sample_flights'
import type { SearchCriteria } from '../../search_form/search_criteria'
import { chosenFlights, leg } from '../booking_fixture'
import { FlightBookingCtrl } from '../FlightBookingCtrl'
import { ClubBundleFares, familiesToCompare } from './fare_families'

async function open(
  to = 'BOM',
  stated: Partial<SearchCriteria> = {},
  actions: AgencyOptions['actions'] = {},
) {
  const legs = [leg('DEL', to)] as const
  const client = await chosenFlights({ legs, ...stated }, { actions })
  const opened = new FlightBookingCtrl(client.shell)
  // Starting is not awaited. The steps are read once the pending work has settled, and the
  // controller is stopped before the test uses them.
  void opened.start()
  await settled()
  opened.stop()
  const screen = opened.steps!
  const { repricing, booking } = screen
  const { fareAlert } = repricing
  return { ...client, screen, repricing, families: repricing.families, booking, fareAlert }
}

/**
 * The group defaults to the name, so fares with equal names fall into one group.
 */
const named = (Fare_Id: string, Class_Desc: string, ProductClassGroup = Class_Desc) =>
  sampleFare(Fare_Id, { FareClasses: [{ Class_Code: 'R', Class_Desc }] }, { ProductClassGroup })

test('one fare stands for each group, and the chosen one in any case', () => {
  const fares = [named('a', 'SAVER'), named('b', 'FLEXI'), named('c', 'SAVER'), named('d', 'FLEXI')]
  const ids = (list: CardFare[]) => list.map(({ Fare_Id }) => Fare_Id).join('')
  expect(ids(ClubBundleFares(fares, fares[0]!))).toBe('ab')
  // Fares a and b open the two groups, c is dropped as a second SAVER, and d stays because it is
  // the chosen object itself. The match is by identity, so the fare must come from the same list.
  expect(ids(ClubBundleFares(fares, fares[3]!))).toBe('abd')
})

// The last column lists the ids shown, in the order offered. In the last row c is both chosen and
// recommended, so the search runs from the second fare on and finds b, giving "bc".
test.each([
  ['the next one up', 'a', ['SAVER', 'FLEXI', 'SUPER'], 'ab'],
  ['the one above the second', 'b', ['SAVER', 'FLEXI', 'SUPER'], 'bc'],
  ['the recommended one', 'a', ['SAVER', 'FLEXI', 'Brell Fare (Easy Refund)'], 'ac'],
  ['another one than the recommended', 'c', ['SAVER', 'FLEXI', 'Brell Fare (Easy Refund)'], 'bc'],
])('beside the chosen family stands %s', (_, chosen, names, shown) => {
  const offered = names.map((name, index) => named('abc'[index]!, name))
  expect(familiesToCompare(offered, chosen).map(({ Fare_Id }) => Fare_Id)).toEqual([...shown])
})

test.each<[string, Partial<SearchCriteria>]>([
  ['a student', { student: true }],
  ['a round trip', { tripType: 'ROUNDTRIP', returnDate: '20/02/2027' }],
])('%s has no choice of families', async (_, stated) => {
  const { sent, families } = await open('BOM', stated)
  // The families are not even requested, as offersFamilies rules out student fares and round
  // trips.
  expect([sent('FlightBooking/RepriceBundle'), families.offered]).toEqual([[], []])
})

test('another family changes price and terms at once, and costs what its card said', async () => {
  const { families, repricing, booking, fareAlert, sent, screen, address } = await open()
  const family = families.offered.at(-1)!
  expect(family.Fare_Id).not.toBe(families.chosen)
  // Counted beforehand, because opening the page has already priced the flight.
  const asked = sent('FlightBooking/RePrice').length
  expect(sent('FlightBooking/RepriceBundle')).toMatchObject([{ Customer_Mobile: '', Customer_Email: '' }])

  // Taking the family that is already chosen must not price the flight again.
  void repricing.UpgradeFares(families.offered.find(({ Fare_Id }) => Fare_Id === families.chosen)!)
  await settled()
  expect(sent('FlightBooking/RePrice')).toHaveLength(asked)

  // A free seat chosen under the old family: it has to be dropped and named in the alert, though
  // it changes no amount.
  screen.booking.services.choice.seats.SelectedSeats = [
    { PassengerID: 1, SeatNumber: '1A', SeatAmount: 0, SSR_Key: '', FlightId: 0, SegmentId: 0 },
  ]
  void repricing.UpgradeFares(family)
  await settled()
  expect(families.chosen).toBe(family.Fare_Id)
  expect(booking.fares.TotalTicketCost).toBe(family.FareDetails[0]!.Total_Amount)
  expect(booking.record.Trips).toMatchObject([{ Flight_Key: family.Flight_Key }])
  expect(screen.booking.services.choice.AddONFound).toBe(false)
  // The kind is "same" because the new price already stood on the family's card. As the switch was
  // wanted, isQuestion is false and the alert merely informs.
  expect(fareAlert).toMatchObject({
    open: true,
    about: { kind: 'same', family: { wanted: true }, dropped: [{ text: 'Adult 1: 1A' }] },
  })
  // There is nothing to decline.
  fareAlert.close()
  await settled()
  expect(address.opened).toEqual([])
})

test('a family that the airline refuses is replaced once, and the traveller is asked', async () => {
  const { families, fareAlert, address, sent } = await open('RPR')
  expect(fareAlert).toMatchObject({ open: true, about: { family: { wanted: false } } })
  // On this route the first family is refused. The second request carries its replacement, which
  // is also the family now chosen.
  const [first, second] = sent('FlightBooking/RePrice').map(({ Trips }) => Trips[0].Fare_Id)
  expect([first, second]).toEqual([expect.not.stringMatching(families.chosen), families.chosen])
  // Here the traveller did not ask for the switch, so declining is possible and leads back to the
  // flights.
  fareAlert.close(false)
  await settled()
  expect(address.opened).toEqual([expect.stringContaining('#flights/')])
})

// In the last row the answer parses, but its entry names no flight. bundledTrip then finds no
// match and returns null, and the trip is kept without families.
test.each<[string, NonNullable<AgencyOptions['actions']>[string]]>([
  ['refused', () => supplierFailure({})],
  ['lost', noAnswer],
  [
    'about another flight',
    () => ({ Status: '1', StatusDesc: '', Data: { Filler1: '{"AirRepriceBundleResponses":[{}]}' } }),
  ],
])('without families (%s) the flight is priced all the same', async (_, bundle) => {
  const { families, sent, booking } = await open('BOM', {}, { 'FlightBooking/RepriceBundle': bundle })
  expect(families.offered).toEqual([])
  expect(sent('FlightBooking/RePrice')).toHaveLength(1)
  // A failed request for families must not leave the page waiting for a price.
  expect(booking.pricing).toBe(false)
})
