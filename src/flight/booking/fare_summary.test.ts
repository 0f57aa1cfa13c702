/*
 * Checks that the price rows agree with the amount payable. One builder prices a sample fare with
 * extras, a charge, a deal and a discount; fareSummary and bookingAmounts then each work out a
 * total from the same fares. The tests compare these totals and look at which labels an agent or a
 * customer gets.
 */
import { expect, test } from 'vitest'
import type { PriceRow } from '@/checkout/PriceSummary.vue'
import { FareDetails } from '../fare_break_up'
import { sampleFare } from '../search/sample_flights'
import { bookingAmounts } from './booking_amounts'
import { fareSummary } from './fare_summary'

const party = { adults: 2, children: 0, infants: 0 }
const extras = { AddOn_Fees: 300, ActualInsurancePremium: 199.5, VASAmount: 49 }
/**
 * Total_Amount has to stay the sum of its parts: 4500 + 700.4 + 80 + 99 + 50 = 5429.4. The K3 tax
 * is a part of AirportTax_Amount, and the commission isn't added.
 */
const amounts = {
  Total_Amount: 5429.4,
  Basic_Amount: 4500,
  AirportTax_Amount: 700.4,
  AirportTaxes: [{ Tax_Code: 'K3', Tax_Amount: 225.4 }],
  Trade_Markup_Amount: 80,
  Service_Fee_Amount: 99,
  ServiceFee_Markup_Amount: 50,
  Gross_Commission: 120,
}

/** A booking with everything in it that can cost or save something. */
function priced(agent: boolean, fare = amounts) {
  const trips = [{ Pushed: true as const, SelectedFare: sampleFare('F', fare) }]
  const fares = FareDetails(trips, party, { agent, splitTaxes: agent })
  const terms = { Gateway_Charges: 62.55, TotalDealValue: 150, PGDiscount: 25 }
  const { payable } = bookingAmounts(fares, extras, terms, agent)
  const deals = { applied: { DealCode: 'FLY', value: terms.TotalDealValue, deals: [] } }
  // Without priceRows, fareSummary falls back to AddOn_Fees and VASAmount.
  const ordered = { priceRows: undefined }
  return {
    payable,
    fares,
    party,
    agent,
    extras,
    deals,
    services: ordered,
    vas: ordered,
    payment: terms,
    ShowNetFare: true,
    ShowCommission: true,
    ...terms,
  }
}

const sum = (rows: readonly PriceRow[] = []) =>
  rows.filter(({ subtotal }) => !subtotal).reduce((total, { amount }) => total + amount, 0)

test.each([
  ['a customer', priced(false)],
  ['an agent', priced(true)],
  ['a commission above all taxes', priced(false, { ...amounts, Gross_Commission: 950 })],
])('%s: the rows add up to what is paid, and the details to their rows', (_, booking) => {
  // Reviewing gives customers their tax details too. Otherwise their list would be empty yet
  // truthy, and its sum of 0 would miss the amount.
  const rows = fareSummary(booking, true)
  expect(sum(rows)).toBeCloseTo(booking.payable)
  for (const { details, amount } of rows) if (details) expect(sum(details)).toBeCloseTo(amount)
})

test('only an agent sees the service fee, the net fare and the commission, and can hide these', () => {
  const own = ['Net Fare', 'Commission']
  const labels = (agent: boolean) => fareSummary(priced(agent)).map(({ label }) => label)
  expect(labels(true)).toEqual(expect.arrayContaining(['Service Fee', ...own]))
  // Both Show flags are on here, so it is the agent flag that keeps these rows from a customer.
  expect(labels(false).filter((label) => ['Service Fee', ...own].includes(label))).toEqual([])
  const hidden = { ...priced(true), ShowNetFare: false, ShowCommission: false }
  expect(fareSummary(hidden).filter(({ label }) => own.includes(label))).toEqual([])
})
