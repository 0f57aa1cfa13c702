import { expect, test } from 'vitest'
import { success } from '../../../../standin/answers'
import type { TripType } from '../../search_form/search_criteria'
import { VACANT } from '../../services/seat_map'
import { family } from '../services/family_fixture'
import { seatQuestion } from './seat_question'

// Seats are counted for each trip, not for each sector: two seats on the first of two sectors make
// 2 and ask nothing, one seat makes 1 and does. The special round trip has all four segments in
// one trip, and its count of 3 appears twice in the text.
test.each<[string, TripType, number[], number[], RegExp]>([
  ['no seat', 'ROUNDTRIP', [1, 1], [0, 0], /^$/],
  ['seats for one of two sectors', 'ONE_WAY', [2], [1], /one sector/],
  ['both travellers on the first sector', 'ONE_WAY', [2], [2], /^$/],
  ['the way out alone', 'ROUNDTRIP', [1, 1], [2, 0], /without return journey/],
  ['one of two sectors back', 'ROUNDTRIP', [1, 2], [1, 1], /one sector/],
  ['three of four sectors', 'SPECIALROUNDTRIP', [4], [3], /only for 3 sector.*only 3 sector/],
])('a question about %s', (_, tripType, segments, seats, question) => {
  expect(seatQuestion(tripType, segments, seats)).toMatch(question)
})

test('seats are given, moved and given back', async () => {
  const { choice, openSeats } = await family()
  await openSeats()
  const { seats } = choice
  const free = seats.cabins[0]!.Seat_Row.flat().filter(({ SSR_Status }) => SSR_Status === VACANT)
  const taken = () => seats.SelectedSeats.map((seat) => `${seat.PassengerID} ${seat.SeatNumber}`)
  const [first, second, third] = free.map(({ SSR_TypeName }) => SSR_TypeName)

  seats.SelectSeat(free[0]!)
  seats.SelectSeat(free[1]!)
  expect(taken()).toEqual([`1 ${first}`, `2 ${second}`])
  // Somebody else's seat: nobody loses one, and it is that traveller's turn.
  seats.SelectSeat(free[0]!)
  expect(taken()).toEqual([`1 ${first}`, `2 ${second}`])
  // Traveller 1 already had a seat, so this one replaces it and goes to the end of the list.
  seats.SelectSeat(free[2]!)
  expect(taken()).toEqual([`2 ${second}`, `1 ${third}`])
  seats.SelectSeat(free[2]!)
  expect(taken()).toEqual([`2 ${second}`])
  expect(choice.AddOn_Fees).toBe(free[1]!.Total_Amount)
})

test.each([
  ['UDR', /does not answer questions about seats/, undefined],
  ['JDH', /Please Try Again/, undefined],
  ['DED', /Seats cannot be chosen/, 'Search'],
])('without a seat map the booking goes on (%s)', async (to, text, wayOut) => {
  const { shell, services, openSeats, told } = await family(to)
  await openSeats()
  expect(services.seatMap.open).toBe(false)
  // The failure is told either as a message or in the provider dialog, so both texts are joined.
  expect([...told(), shell.dialogs.state.provider?.error.Error_Desc].join()).toMatch(text)
  const { redirect, canStay } = shell.dialogs.state.provider ?? {}
  expect([redirect?.caption, canStay]).toEqual([wayOut, wayOut && true])
})

test('airlines want to know who will sit there', async () => {
  const { screen, openSeats, sent } = await family()
  screen.booking.travellers.PassengerDetail[2]!.passenger.First_Name = ''
  // The opening stops at the nameless child: the missing name becomes a fault and no request goes
  // out.
  await openSeats()
  expect(screen.booking.travellers.faults).toContainEqual(
    expect.objectContaining({ text: 'Please Enter Pax Child 1 FirstName' }),
  )
  expect(sent('FlightBooking/SeatMap')).toEqual([])
})

test('a seat that is gone after a change of price is told; another fare has seats of its own', async () => {
  let soldOut = false
  const { choice, services, openSeats, sent } = await family(
    'BOM',
    {},
    {
      'FlightBooking/SeatMap': (call, usual) => (soldOut ? success({ AirSeatMaps: [] }) : usual(call)),
    },
  )
  await openSeats()
  const { seats } = choice
  const free = seats.cabins[0]!.Seat_Row.flat().filter(({ SSR_Status }) => SSR_Status === VACANT)
  seats.SelectSeat(free[0]!)
  expect(await services.takePrice(true)).toEqual([])
  expect(seats.SelectedSeats).toHaveLength(1)
  soldOut = true
  const chosen = { text: `Adult 1: ${free[0]!.SSR_TypeName}`, amount: free[0]!.Total_Amount }
  expect(await services.takePrice(true)).toEqual([chosen])
  expect(seats.SelectedSeats).toEqual([])

  soldOut = false
  await openSeats()
  seats.SelectSeat(free[0]!)
  expect(services.dropOffer()).toEqual([chosen])
  expect(choice.AddONFound).toBe(false)
  await services.FetchSSR()
  await openSeats()
  // One request for each of the three openings, as the cabins were empty before each, and one for
  // each of the two new prices, as a seat was chosen then.
  expect(sent('FlightBooking/SeatMap')).toHaveLength(5)
})
