/*
 * Checks how a booking's amounts are derived from fares, extras and payment terms, for customers
 * and agents. The last test ties them to the price on the flight's card.
 */
import { expect, test } from 'vitest'
import { FareDetails } from '../fare_break_up'
import { partyAmount } from '../fare_sums'
import { sampleFare } from '../search/sample_flights'
import { bookingAmounts } from './booking_amounts'

const fares = {
  TotalTicketCost: 5000,
  GrossCommission: 100,
  Adult_Markup: 50,
  Child_Markup: 30,
  Infant_Markup: 0,
}
const extras = { AddOn_Fees: 300, ActualInsurancePremium: 200, VASAmount: 100 }
const terms = { Gateway_Charges: 40, TotalDealValue: 150, PGDiscount: 0 }

// Both start from 5000 + 300 + 200 + 100 - 150 = 5450. The customer's 100 commission leaves 5350,
// and the gateway's 40 makes 5390 payable. The agent pays 5450 + 40, while TotalAmount drops the
// markups of 80 to 5370.
test.each([
  ['a customer gets the commission', false, { payable: 5390, NetAmount: 5490, TotalAmount: 5350 }],
  ['an agent pays without the own markup', true, { payable: 5490, NetAmount: 5490, TotalAmount: 5370 }],
])('%s', (_, agent, amounts) => {
  expect(bookingAmounts(fares, extras, terms, agent)).toEqual(amounts)
})

test('a deal takes off no more than there is to pay', () => {
  // The deal stops at zero, but the gateway's 40 is added afterwards and stays payable.
  const amounts = bookingAmounts(fares, extras, { ...terms, TotalDealValue: 9000 }, false)
  expect(amounts).toEqual({ payable: 40, NetAmount: 40, TotalAmount: 0 })
})

test.each([false, true])('a booking costs what the card of its flight said; agent: %s', (agent) => {
  const SelectedFare = sampleFare('F', { Total_Amount: 5012.35, Gross_Commission: 61.05 })
  const party = { adults: 2, children: 0, infants: 0 }
  const fares = FareDetails([{ Pushed: true, SelectedFare }], party, { agent, splitTaxes: agent })
  const noExtras = { AddOn_Fees: 0, ActualInsurancePremium: 0, VASAmount: 0 }
  const noTerms = { Gateway_Charges: 0, TotalDealValue: 0, PGDiscount: 0 }
  const promised = partyAmount(SelectedFare, party, { tripType: 'ONE_WAY', agent })
  // The comparison is exact, so both calculations must round to the same hundredth.
  expect(bookingAmounts(fares, noExtras, noTerms, agent).payable).toBe(promised)
})
