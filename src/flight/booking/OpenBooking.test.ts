/*
 * Checks what a re-price does to an open booking: the fares it takes, the change the traveller is
 * told of, and the answers that must leave it alone. Each test chooses flights on a test client,
 * opens the stored record as a booking and prices it once. The price on show before and after then
 * goes to fareChange, or the requests sent are counted.
 */
import { expect, test } from 'vitest'
import type { Actions, AgencyOptions, Replacement } from '../../../standin/agency'
import { noAnswer, success, supplierFailure } from '../../../standin/answers'
import type { Deal } from '../search/flight_records'
import type { SearchCriteria } from '../search_form/search_criteria'
import { chosenFlights, leg } from './booking_fixture'
import { fareChange, type PriceOnShow } from './fare_change'
import { OpenBooking } from './OpenBooking'
import { chosenTrips } from './reprice_request'
import { readFlightBooking } from '../flight_booking'

const asker = { PaxMobileNumber: '', EmailID: '', GSTMandatory: false }

/**
 * The price on show is read before the first re-price. It stays as it was, because the booking
 * replaces its record as a whole and never alters the old one.
 */
async function priced(stated: Partial<SearchCriteria> = {}, actions: AgencyOptions['actions'] = {}) {
  const client = await chosenFlights(stated, { actions })
  const booking = new OpenBooking(client.shell, readFlightBooking(client.local, 'p1')!)
  const before = booking.onShow
  const price = () => booking.RePrice(asker)
  return { ...client, booking, before, price, answer: await price() }
}

test.each([
  ['unchanged', 'BOM', null],
  ['dearer', 'COK', { kind: 'increase' }],
  ['cheaper', 'GOI', { kind: 'decrease' }],
  ['at another time', 'PNQ', { kind: 'same', times: expect.arrayContaining([expect.anything()]) }],
])('a flight that is %s', async (_, to, change) => {
  // The rows differ in the destination alone, so that is what picks the answer of the test server.
  const { answer, booking, before } = await priced({ legs: [leg('DEL', to, '15/02/2027')] })
  expect(answer.kind).toBe('priced')
  const told = fareChange(before, booking.onShow)
  if (change) expect(told).toMatchObject(change)
  else expect(told).toBeNull()
  const { was = 0, now = 0 } = told ?? {}
  // With no change told, both amounts fall back to 0, so the first row also demands that the total
  // has not moved.
  expect(now - was).toBeCloseTo(booking.fares.TotalTicketCost - before.TotalTicketCost)
})

test('a first price is no drop for whoever comes from a flight-search engine', async () => {
  const { booking, before } = await priced({ legs: [leg('DEL', 'GOI', '15/02/2027')] })
  // The same route is told as a decrease in the test above; here only the engine's mark is added,
  // to both prices.
  const byEngine = (price: PriceOnShow) => ({ ...price, booking: { ...price.booking, IsGoogleMeta: true } })
  const first = byEngine(booking.onShow)
  expect(fareChange(byEngine(before), first)).toBeNull()
  // Once a first price is known, a further drop of 100 is told like any other.
  const next = { ...first, TotalTicketCost: first.TotalTicketCost - 100 }
  expect(fareChange(first, next)?.kind).toBe('decrease')
})

// The promise is 250 off. Giving 250 keeps it and giving 300 beats it by 50. Giving nothing is an
// increase when the deal is worth 200, but no change when the deal makes up the full 250.
test.each([
  ['kept', 250, 200, undefined],
  ['surpassed', 300, 200, 'decrease'],
  ['forgotten', 0, 200, 'increase'],
  ['left to a deal', 0, 250, undefined],
])('a discount that the results have promised is %s', async (_, given, deal, kind) => {
  const { booking } = await priced()
  // Taken before the promise is heard, so this price on show is still the plain one.
  const { onShow, record } = booking
  const promised = {
    PromoFareDiscount: 250,
    PromoFareMessage: '₹ 250 Instant off',
    // Noted of each fare that others sell for less, whoever gives the discount.
    FareDiff: 400,
    DealDetails: [{ DealValuePerPax: deal, DealValuePerTransaction: deal } as Deal],
  }
  const [trip] = chosenTrips(record)
  booking.hear({ Trips: [{ ...trip!, SelectedFare: { ...trip!.SelectedFare, ...promised } }] })
  const now = { ...onShow, TotalTicketCost: onShow.TotalTicketCost - given }
  expect(fareChange(booking.onShow, now)?.kind).toBe(kind)
})

test('the legs of a multi-city fare are not taken for one flight that has moved', async () => {
  const { booking, before } = await priced({
    tripType: 'MULTICITY',
    multiCityFare: true,
    legs: [leg('DEL', 'BOM'), leg('BOM', 'MAA', '18/02/2027')],
  })
  // Without several segments in the first trip, the missing change below would prove nothing.
  expect(chosenTrips(booking.record)[0]!.Segments.length).toBeGreaterThan(1)
  expect(fareChange(before, booking.onShow)).toBeNull()
})

test.each<[string, Partial<SearchCriteria>, number]>([
  ['a round trip in one request', { tripType: 'ROUNDTRIP', returnDate: '20/02/2027' }, 1],
  [
    'each leg of a multi-city trip by itself',
    { tripType: 'MULTICITY', legs: [leg('DEL', 'BOM'), leg('BOM', 'MAA', '18/02/2027')] },
    2,
  ],
])('prices %s', async (_, stated, requests) => {
  const { answer, booking, sent } = await priced(stated)
  expect(answer.kind).toBe('priced')
  expect(sent('FlightBooking/RePrice')).toHaveLength(requests)
  // Both trips must carry passenger details, so in the second row the answers of both requests
  // have reached the booking.
  expect(booking.record.Trips).toMatchObject([{ Required_PAX_Details: [{}] }, { Required_PAX_Details: [{}] }])
})

// The last answer does arrive, but it prices no flight at all, and that has to count as failed
// too.
test.each<[string, Actions[string]]>([
  ['sold out', () => supplierFailure({ Error_Desc: 'Sold out' })],
  ['lost', noAnswer],
  [
    'about other flights',
    () => ({ Status: '1', StatusDesc: '', Data: { Filler1: '{"AirRepriceResponses":[]}' } }),
  ],
])('an answer that is %s leaves the booking as it was', async (_, reprice) => {
  const { answer, booking, before } = await priced({}, { 'FlightBooking/RePrice': reprice })
  expect(answer.kind).toBe('failed')
  // RePrice switches pricing on before it asks, so a failure has to switch it off again.
  expect(booking).toMatchObject({ pricing: false, fares: { TotalTicketCost: before.TotalTicketCost } })
})

test('the way back of a round trip is known as such, whatever suppliers say', async () => {
  // The mark becomes the text "0", which JavaScript takes for true, so reading it as it comes
  // would not do.
  const unmarked: Replacement = async (call, usual) => {
    const { Data } = (await usual(call)) as { Data: { Filler1: string } }
    return success({
      ...Data,
      Filler1: Data.Filler1.replaceAll('"Return_Flight":true', '"Return_Flight":"0"'),
    })
  }
  const { booking } = await priced(
    { tripType: 'ROUNDTRIP', returnDate: '20/02/2027' },
    { 'FlightBooking/RePrice': unmarked },
  )
  // The set of each way holds one value only if all its segments agree, and it must be a real
  // boolean.
  const ways = chosenTrips(booking.record).map(({ Segments }) => Segments.map((one) => one.Return_Flight))
  expect(ways.map((way) => new Set(way))).toEqual([new Set([false]), new Set([true])])
})

test('an answer to an earlier question counts for nothing', async () => {
  const { booking, price } = await priced()
  // Both are asked before either is awaited. The number of the run goes from 1 to 2 and then 3, so
  // the first answer finds a newer run and returns without touching the booking, and the second
  // one ends the pricing.
  const [first, second] = [price(), price()]
  expect((await first).kind).toBe('late')
  expect((await second).kind).toBe('priced')
  expect(booking.pricing).toBe(false)
})
