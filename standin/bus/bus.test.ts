/*
 * Checks the seat layouts for overlapping places and repeated seat numbers, then follows one
 * booking by bus from the search to a part cancellation. The second test is a single chain: the
 * keys of the search and the seat map go into the blocking, its reference into the ticketing, and
 * the charge key and the ticket into the cancellation. The wallet balance and the seat map are
 * read again after the steps that should change them.
 */
import { expect, test } from 'vitest'
import { agent, testClient } from '../test_client'
import { layouts } from './seat_layouts'

test.each(Object.entries(layouts))('no place of the layout "%s" lies over another', (_, places) => {
  // Spreads a place into the cells it covers on its deck: a berth of Length 2 at row 0, column 4
  // yields columns 4 and 5. Two places overlap when the same cell turns up twice.
  const taken = places.flatMap(({ ZIndex, Row, Column, Width, Length }) =>
    Array.from({ length: Width * Length }, (__, part) =>
      [ZIndex, Row + (part % Width), Column + Math.floor(part / Width)].join(),
    ),
  )
  expect(new Set(taken).size).toBe(taken.length)
  expect(new Set(places.map(({ Seat_Number }) => Seat_Number)).size).toBe(places.length)
})

test('dearer seats are sold once, debited whole, and one of them is given up', async () => {
  const { shell, agency } = testClient({ signedIn: agent, strict: false })
  const post = async (action: string, body: object) =>
    (await shell.server.post<any>(action, body, { processId: 'bus1', bearer: true })).data
  const search = { FromCity: '102', ToCity: '3', TravelDate: '02/10/2027' }
  const { busSearchResponse: found } = await post('BusSearch/Search', search)
  const bus = found.Buses.find((one: any) => one.GetFareMandatory)
  const seatMap = async () =>
    (await post('BusSearch/SeatMap', { BusKey: bus.Bus_Key, BoardingID: '', DroppingID: '' }))
      .busSeatMapResponse
  const { SeatMap, SeatMap_Key } = await seatMap()
  const seats = SeatMap.filter((seat: any) => seat.Bookable).slice(0, 2)
  const Seat_Numbers: string[] = seats.map((seat: any) => seat.Seat_Number.replace(' ', ''))
  // The title matters, since a 'Mr' is turned away from a seat kept for women. It is called again
  // after the sale with the same seats, which must then be refused.
  const block = () =>
    post('BusBooking/Blocking', {
      JI_SubRetailerID: '99',
      BlockingRequest: {
        Search_Key: found.Search_Key,
        Bus_Key: bus.Bus_Key,
        SeatMap_Key,
        PAX_Details: Seat_Numbers.map((Seat_Number, index) => ({
          Title: 'Ms',
          PAX_Name: `Asha${index} Raman`,
          Gender: 'Female',
          Age: '30',
          Seat_Number,
        })),
      },
    })
  const { Booking_RefNo, UpdatedFares } = await block()
  const price = UpdatedFares.reduce((sum: number, fare: any) => sum + fare.Total_Amount, 0)
  expect(price).toBeGreaterThan(seats[0].FareMaster.Total_Amount + seats[1].FareMaster.Total_Amount)
  const balance = () => agency.world.balance('AGIN00042')
  const before = balance()
  await post('BusConfirmation/Ticketing', {
    BookingRequest: { Booking_RefNo },
    Payment_Mode: 'PrePaid_Money',
  })
  expect(balance()).toBeCloseTo(before - price)
  expect((await block()).StatusDesc).toContain('sold a moment ago')

  // Only the second passenger is taken off below; cancelling the first would give up both seats.
  const charge = await post('BusHistory/CancellationCharge', { Booking_RefNo })
  const { lobjRequeryResponse: ticket } = await post('BusHistory/Ticket', { Booking_RefNo })
  await post('BusHistory/Cancellation', {
    Booking_RefNo,
    CancellationCharge_Key: charge.CancellationCharge_Key,
    BusTicketstoCancel: [ticket.PAX_Details[1]],
  })
  // The penalties arrive in reverse order, so the first entry belongs to the second passenger,
  // whose seat was cancelled.
  const [{ Cancellation_Penalty }] = charge.CancellationPenaltyValues
  expect(balance()).toBeCloseTo(before - UpdatedFares[0].Total_Amount - Cancellation_Penalty)
  const free = (await seatMap()).SeatMap.filter((seat: any) => seat.Bookable)
  expect(
    Seat_Numbers.map((number) => free.some((seat: any) => seat.Seat_Number.replace(' ', '') === number)),
  ).toEqual([false, true])
})
