/*
 * Follows meals, bags and seats from a family's choice to the price, the booking details and the
 * check on mandatory services. choice holds what is picked, services renews the offers after a new
 * price and reports what was lost, and checkMandatory yields the message, if any, and whether the
 * booking may go on.
 */
import { expect, test } from 'vitest'
import { Answer, noAnswer } from '../../../../standin/answers'
import { VACANT } from '../../services/seat_map'
import { leg } from '../booking_fixture'
import { family } from './family_fixture'

test('a family picks two meals, a bag and three seats side by side', async () => {
  const { screen, services, choice, typeOf, openSeats, sent } = await family()
  const before = screen.booking.amounts.payable
  // The first and third meal offers belong to the first adult and the child on the way out, the
  // last bag to the child on the way back.
  const [adult, , child] = choice.offersOf(typeOf('MEALS'))
  const [bag] = choice.offersOf(typeOf('BAGGAGE')).slice(-1)
  for (const offer of [adult!, child!, bag!]) choice.SSRChange(offer, offer.options.at(-1)!)

  await openSeats()
  expect(sent('FlightBooking/SeatMap')).toMatchObject([
    { SeatMapRequest: { Flight_Keys: [{}, {}].map(() => expect.any(String)), PAX_Details: [{}, {}, {}] } },
  ])
  const { seats } = choice
  const sideBySide = seats.cabins[0]!.Seat_Row.map((row) => row.slice(0, 3)).find((three) =>
    three.every(({ SSR_Status }) => SSR_Status === VACANT),
  )!
  for (const seat of sideBySide) seats.SelectSeat(seat)
  expect(seats.SelectedSeats.map(({ PassengerID }) => PassengerID)).toEqual([1, 2, 3])

  const prices = [adult!, child!, bag!].map(({ options }) => options.at(-1)!).concat(sideBySide as never)
  const total = prices.reduce((sum, { Total_Amount }) => sum + Total_Amount, 0)
  expect(choice.AddOn_Fees).toBeCloseTo(total)
  expect(choice.SSRFareList.reduce((sum, { Amount }) => sum + Amount, 0)).toBeCloseTo(total)
  expect(screen.booking.amounts.payable).toBeCloseTo(before + total)
  // One list for each trip. Seats follow the meals and carry neither Pax_Type nor an amount.
  expect(screen.booking.extras.BookingSSRDetails).toEqual([
    [
      { Pax_Type: 0, Pax_Id: 1, SSR_Key: prices[0]!.SSR_Key, Total_Amount: prices[0]!.Total_Amount },
      { Pax_Type: 1, Pax_Id: 3, SSR_Key: prices[1]!.SSR_Key, Total_Amount: prices[1]!.Total_Amount },
      ...sideBySide.map(({ SSR_Key }, index) => ({ Pax_Id: index + 1, SSR_Key })),
    ],
    [{ Pax_Type: 1, Pax_Id: 3, SSR_Key: prices[2]!.SSR_Key, Total_Amount: prices[2]!.Total_Amount }],
  ])

  // Takes away meals, bag and seats together, so the payable amount is back at its start.
  choice.SSRDelete()
  expect(screen.booking.amounts.payable).toBe(before)
  expect(services.priceRows).toEqual([])
})

test('mandatory services are asked of everybody who is offered them, where they are offered', async () => {
  const { services, choice, typeOf, checkMandatory } = await family('NAG')
  const wayOut = () => choice.offersOf(typeOf('MEALS')).filter(({ segment }) => segment.Flight_Index === 0)
  // Each pass supplies one meal, and the check then names the next traveller without one. Only
  // flight 0 is filled, yet the last check passes.
  for (const index of wayOut().keys()) {
    const offer = wayOut()[index]!
    const text = `MEALS selection Required for ${offer.traveller.name}`
    expect(await checkMandatory()).toEqual([text, false])
    expect(services.faults[0]).toMatchObject({ field: offer.id, text })
    choice.SSRChange(offer, offer.options[0]!)
  }
  expect(await checkMandatory()).toEqual([undefined, true])
})

test('a mandatory seat is wanted for every namesake, on every flight with seats left', async () => {
  const { screen, choice, openSeats, checkMandatory } = await family(
    'BOM',
    {},
    {
      'FlightBooking/RePrice': async (call, usual) => {
        const { Data, ...answer } = (await usual(call)) as Answer
        const { Filler1, ...others } = Data as { Filler1: string }
        // Filler1 is JSON carried as text, so the demand is written in by replacing text; type 3
        // is the one that the check reports as SEAT.
        const wanting = Filler1.replaceAll('"Mandatory_SSRs":null', '"Mandatory_SSRs":["3"]')
        return new Answer(answer.Status, answer.StatusDesc, { ...others, Filler1: wanting })
      },
    },
  )
  // With one first name for all three, a check that went by name would take the first seat as
  // everybody's.
  for (const { passenger } of screen.booking.travellers.PassengerDetail) passenger.First_Name = 'Asha'
  expect(await checkMandatory()).toEqual(['SEAT selection Required for Adult 1', false])
  await openSeats()
  const { seats } = choice
  // selectFlightMap turns to the flight of this cabin, so that the taps count for it. pop takes
  // another seat each time, as a seat already chosen would not go to the next traveller.
  for (const [tab, cabin] of seats.cabins.entries()) {
    seats.selectFlightMap(tab)
    const free = cabin.Seat_Row.flat().filter(({ SSR_Status }) => SSR_Status === VACANT)
    for (const name of ['Adult 1', 'Adult 2', 'Child 1']) {
      expect(await checkMandatory()).toEqual([`SEAT selection Required for ${name}`, false])
      seats.SelectSeat(free.pop()!)
    }
  }
  expect(await checkMandatory()).toEqual([undefined, true])
})

test('mandatory services that could not be loaded are asked for again', async () => {
  const { services, checkMandatory } = await family('BHO')
  expect(services).toMatchObject({ SSRStatus: false, SSRStatusLoad: false })
  // The first load failed, so the check loads the services again before it names what is missing.
  expect(await checkMandatory()).toEqual(['MEALS selection Required for Adult 1', false])

  // Here no load is ever answered: the check ends with a message and holds the booking back.
  const lost = await family('NAG', {}, { 'FlightBooking/GetSSR': noAnswer })
  expect(await lost.checkMandatory()).toEqual(['Please Try Again', false])
})

test('a multi-city trip goes without services', async () => {
  const { checkMandatory, sent } = await family('', {
    tripType: 'MULTICITY',
    legs: [leg('DEL', 'NAG'), leg('NAG', 'DEL', '18/02/2027')],
  })
  // No services are fetched for such a trip, so the check has nothing to demand.
  expect(await checkMandatory()).toEqual([undefined, true])
  expect(sent('FlightBooking/GetSSR')).toEqual([])
})

test('a changed price leaves what is still sold, and the traveller is told of the rest', async () => {
  const { screen, services, choice, typeOf } = await family('AMD')
  const meals = choice.offersOf(typeOf('MEALS'))
  choice.SSRChange(meals[0]!, meals[0]!.options[0]!)
  choice.SSRChange(meals[1]!, meals[1]!.options[1]!)
  // With false both meals stay. With true the meal of Adult 1 is gone and comes back as a row with
  // its text and amount, and only the second meal still counts in the fees.
  await services.takePrice(false)
  expect(choice.SelectedSSR).toHaveLength(2)
  const { SSR_TypeDesc, Total_Amount: amount } = meals[0]!.options[0]!
  expect(await services.takePrice(true)).toEqual([{ text: `Adult 1: ${SSR_TypeDesc}`, amount }])
  expect(choice.SelectedSSR.map(({ Pax_Id }) => Pax_Id)).toEqual([2])
  expect(screen.booking.extras.AddOn_Fees).toBe(meals[1]!.options[1]!.Total_Amount)
})
