/*
 * Checks which deal lowers the price of a flight booking and how it is claimed, first on the bare
 * rules with made-up deals, then on an opened payment page. The page tests share openWithDeals,
 * which puts a fare with deals into the stored booking before the screen opens and returns a
 * function that types a code and submits it. From there they follow a code through lookup, payment
 * mode, removal and order, reading the requests sent and the booking record.
 */
import { describe, expect, test } from 'vitest'
import { readOrder } from '@/payment/orders'
import { MasterCtrl } from '@/shell/shell'
import type { Action } from '../../../../standin/agency'
import { noAnswer, success } from '../../../../standin/answers'
import { settled, until } from '../../../../standin/test_client'
import {
  readFlightBooking,
  writeFlightBooking,
  type ChosenTrip,
  type FlightBooking,
} from '../../flight_booking'
import type { Deal } from '../../search/flight_records'
import type { TripType } from '../../search_form/search_criteria'
import { chosenFlights, leg, openBooking } from '../booking_fixture'
import { advertisedDeal, appliedDeal, dealKeys } from './deal_rules'

/**
 * The key is derived from the code, so a test can tell whose key was claimed. The deal counts as
 * advertised unless the last argument overrides that.
 */
const deal = (DealCode: string, value: number, more: Partial<Deal> = {}): Deal => ({
  DealCode,
  Deal_Key: `key ${DealCode}`,
  DealValuePerTransaction: value,
  DealValuePerPax: value,
  DisplayInSearch: true,
  HiddenDealCode: false,
  ...more,
})

// The last column holds the keys for flight 0 and flight 1. With A at 100 and B at 200 on a round
// trip, 200 > 100 makes B the better deal, so flight 0 claims "key B", and flight 1 claims the
// second deal, which is B again. With a single deal there is no second one, hence undefined for
// the way back.
test.each<[string, TripType, Deal[], (string | undefined)[]]>([
  ['several legs with one deal', 'MULTICITY', [deal('A', 100)], ['key A', 'key A']],
  ['no deal', 'ONE_WAY', [], ['', '']],
  ['a round trip with one', 'ROUNDTRIP', [deal('A', 100)], ['key A', undefined]],
  ['a better deal for the way out', 'ROUNDTRIP', [deal('A', 200), deal('B', 100)], ['key A', 'key B']],
  ['a better deal for the way back', 'ROUNDTRIP', [deal('A', 100), deal('B', 200)], ['key B', 'key B']],
])('the keys of %s', (_, BookingType, deals, keys) => {
  // The numbers 0 and 1 are themselves the flight indexes handed to the function that dealKeys
  // returns.
  expect([0, 1].map(dealKeys(appliedDeal(deals), { BookingType }))).toEqual(keys)
})

// The first deal decides, even when a later one is worth more: A at 150 wins over B at 200. A deal
// worth 0 keeps its code but has an empty list, so there is no key to claim.
test.each<[string, TripType, Deal[], object | null]>([
  ['advertised', 'ONE_WAY', [deal('A', 150), deal('B', 200)], { DealCode: 'A', value: 150, deals: [{}] }],
  ['advertised without a value', 'ONE_WAY', [deal('BVNCF', 0)], { DealCode: 'BVNCF', value: 0, deals: [] }],
  ['not advertised', 'ONE_WAY', [deal('A', 150, { DisplayInSearch: false })], null],
  ['for each way', 'ROUNDTRIP', [deal('A', 150)], null],
])('a deal that is %s', (_, BookingType, DealDetails, applied) => {
  const Trips = [{ Pushed: true, SelectedFare: { DealDetails } }]
  // The cast allows a booking with just these fields. IsGoogleMeta is absent, so hasDeals lets the
  // deals through.
  const found = advertisedDeal({ BookingType, Trips } as unknown as FlightBooking)
  if (applied) expect(found).toMatchObject(applied)
  else expect(found).toBeNull()
})

/** The payment page of a fare that comes with deals: "SKYSAVE" of 250, "BRELLZEST" and "BVNCF". */
async function openWithDeals(lookup?: Action) {
  const client = await chosenFlights(
    { legs: [leg('DEL', 'BLR')] },
    { airline: 'AI', actions: lookup && { 'Trading/GetPromoCode': lookup } },
  )
  const { local } = client
  const booking = readFlightBooking(local, 'p1')!
  const trip = booking.Trips[0] as ChosenTrip
  const SelectedFare = trip.Fares.find(({ DealDetails }) => DealDetails?.length)!
  // This has to happen before the screen opens, because the booking page starts from what is
  // stored.
  writeFlightBooking(local, { ...booking, Trips: [{ ...trip, SelectedFare }] })
  const screen = await openBooking(client)
  const { deals, payment } = screen.booking
  const apply = (code: string) => {
    deals.Promoinput = code
    return deals.ApplyDeal()
  }
  return { ...client, screen, deals, payment, apply }
}

describe('the deal of a booking', () => {
  test('is taken off, claimed and told to the confirmation', async () => {
    const { screen, sent, payment, agency } = await openWithDeals()
    const [upi] = payment.AvailablePGMode.filter(({ PaymentTypeCode }) => PaymentTypeCode === 'upi')
    await payment.ChangePGMode(upi!)
    await screen.review.BookTicketconfirmation()
    const { fares, amounts, extras } = screen.booking
    // The 250 of SKYSAVE comes off tickets and services together. The comparison is approximate
    // because the sums are floating-point.
    expect(amounts.NetAmount).toBeCloseTo(fares.TotalTicketCost + extras.VASAmount - 250)
    // Not awaited: the test goes on as soon as the payment request is out, while the booking is
    // still under way.
    void screen.review.BookTicket(1)
    await until(() => expect(sent('Payment/Initiate')).toHaveLength(1))
    expect(agency.world.bookings.ofOwner('flight', {})).toMatchObject([
      { booked: { deals: ['deal-SKYSAVE'] } },
    ])
    expect(screen.booking.record).toMatchObject({
      DealDetails: { DealCode: 'SKYSAVE', DealValue: 250, DealKey: 'deal-SKYSAVE' },
      Issuer: '',
    })
  })

  test('that was not advertised stands in the open field, one tap from being taken off', async () => {
    const { deals, screen } = await openWithDeals()
    const [trip] = screen.booking.record.Trips as [ChosenTrip]
    const DealDetails = [deal('SKYSAVE', 250, { DisplayInSearch: false })]
    // Swapping the fare in the open booking shows that the applied deal and the suggested code
    // follow the record. With DisplayInSearch false, advertisedDeal gives null and suggestedCode
    // gives "SKYSAVE".
    screen.booking.keep({ Trips: [{ ...trip, SelectedFare: { ...trip.SelectedFare, DealDetails } }] })
    expect([deals.applied, deals.Promoinput]).toEqual([null, 'SKYSAVE'])
    await deals.ApplyDeal()
    expect(deals.applied?.value).toBe(250)
    deals.ClosePromoCode()
    // Giving the code up also empties the field, so the suggestion does not come back.
    expect([deals.applied, deals.Promoinput]).toEqual([null, ''])
  })

  test('may ask for one payment mode, until it is given up', async () => {
    const { deals, payment, screen, apply, sent } = await openWithDeals()
    payment.ChangePrepaid()
    // Typed in lower case on purpose: the code is still recognised.
    await apply('brellzest')
    // The payment mode may change after ApplyDeal has resolved, so the test polls for it.
    await until(() => expect(payment.PG_Mode?.PaymentTypeCode).toBe('cardless_emi'))
    expect(payment.onlyMode).toBe(payment.PG_Mode)
    expect(screen.booking.TotalDealValue).toBe(125)
    deals.ClosePromoCode()
    expect(payment.onlyMode).toBeUndefined()
    expect(screen.booking.TotalDealValue).toBe(0)
    // The code belongs to the fare's own deals, so the server is not asked.
    expect(sent('Trading/GetPromoCode')).toEqual([])
  })

  test('is refused when its payment mode is not on offer', async () => {
    const { deals, payment, apply, told } = await openWithDeals()
    // Leaves a single mode, without the cardless EMI that paymentRule demands for this code. The
    // refusal must not cost the traveller the deal already applied.
    payment.AvailablePGMode = payment.AvailablePGMode.slice(0, 1)
    await apply('BRELLZEST')
    expect(told()).toEqual(['Please Enter Valid Promo Code'])
    expect(deals.applied?.DealCode).toBe('SKYSAVE')
  })

  test('is looked up, however long that takes, unless another is chosen meanwhile', async () => {
    // Holds one release function per lookup, so that the test decides when the server answers.
    const answers: (() => void)[] = []
    const { deals, apply } = await openWithDeals(
      () =>
        new Promise((resolve) => answers.push(() => resolve(success({ DealDetails: [deal('FLY', 500)] })))),
    )
    // Awaiting here would hang, since the lookup stays pending until its release function is
    // called.
    const first = apply('fly')
    await until(() => expect(answers).toHaveLength(1))
    answers[0]!()
    await first
    expect(deals.applied).toMatchObject({ DealCode: 'FLY', value: 500 })

    const second = apply('fly')
    await until(() => expect(answers).toHaveLength(2))
    // Giving the code up while the lookup runs makes its answer stale: the 500 that arrives
    // afterwards must not be applied.
    deals.ClosePromoCode()
    answers[1]!()
    await second
    expect(deals.applied).toBeNull()
  })

  test('stays when the lookup gets no answer', async () => {
    const { deals, apply, told } = await openWithDeals(noAnswer)
    void apply('FLY')
    await until(() => expect(told()).toEqual(['Please Try Again']))
    // Lets any remaining work finish first, so that a late change to the deal would be noticed.
    await settled()
    expect(deals.applied?.DealCode).toBe('SKYSAVE')
  })
})

test('a code that was taken out before the order stays out when the client starts afresh', async () => {
  const client = await openWithDeals()
  const { screen, payment, deals, phone, local, shell } = client
  deals.ClosePromoCode()
  await payment.ChangePGMode(
    payment.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === 'upi')!,
  )
  await screen.review.BookTicketconfirmation()
  void screen.review.BookTicket(1)
  await until(() => expect(phone.checkouts).toHaveLength(1))
  // The payment is cancelled, so the booking stays unpaid and can be opened again.
  phone.checkouts[0]!.answer({ paid: false, description: 'Cancelled by user' })
  await until(() => expect(screen.review.busy).toBe(false))
  // A new shell on the same platform keeps what was stored and nothing held in memory. Were the
  // removed deal applied again, the total would differ from that of the stored order.
  const again = await openBooking({ shell: new MasterCtrl(shell.platform) })
  expect(again.booking.amounts.TotalAmount).toBe(readOrder(local, 'p1')!.base.TotalAmount)
})
