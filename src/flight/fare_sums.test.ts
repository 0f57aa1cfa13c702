/*
 * Checks that the sums of fares agree wherever they are shown: one traveller's amount, the party's
 * price, an agent's figures, the rows of a break-up and the totals of a booking. The records are
 * built by small helpers, and most expected numbers can be worked out by hand from them. The later
 * group feeds the same adult and child fares to the booking's break-up and compares its totals
 * with those of the search results.
 */
import { describe, expect, test } from 'vitest'
import { FareDetails, type PricedTrip } from './fare_break_up'
import { CalculatemoreFareAmount, fareRows, GetFareSettings, partyAmount } from './fare_sums'
import type { CardFare, FareDetail } from './search/flight_records'

/**
 * Required amounts start at zero and the given ones are spread last, so they win. Optional amounts
 * such as PromoAmount or TDS stay absent unless a test names them, which exercises their fallback
 * to 0.
 */
const row = (PAX_Type: number, amounts: Partial<CardFare['FareDetails'][number]>) =>
  ({
    PAX_Type,
    Total_Amount: 0,
    Basic_Amount: 0,
    AirportTax_Amount: 0,
    Trade_Markup_Amount: 0,
    Service_Fee_Amount: 0,
    Gross_Commission: 0,
    Net_Commission: 0,
    FareClasses: [],
    ...amounts,
  }) as CardFare['FareDetails'][number]
const fare = (...FareDetails: FareDetail[]) => ({ FareDetails }) as CardFare
/**
 * An adult row therefore counts twice, a child row once and an infant row not at all.
 */
const party = { adults: 2, children: 1, infants: 0 }

// Halves round up: 4525.5 less 100 is 4425.5 and shows as 4426. An agent keeps the commission in
// the price but still gets the promo, 4500 - 150. On a round trip the promo is left out, so only
// 150 comes off 6000.
test.each([
  ['ONE_WAY', false, { Total_Amount: 4525.5, Gross_Commission: 100 }, 4426],
  ['ONE_WAY', true, { Total_Amount: 4525.5, Gross_Commission: 100 }, 4526],
  ['ONE_WAY', true, { Total_Amount: 4500, Gross_Commission: 100, PromoAmount: 150 }, 4350],
  ['ROUNDTRIP', false, { Total_Amount: 6000, Gross_Commission: 150, PromoAmount: 100 }, 5850],
] as const)('%s, agent %s: the amount shown for %o is %d', (tripType, agent, amounts, shown) =>
  expect(CalculatemoreFareAmount(row(0, amounts), { tripType, agent })).toBe(shown),
)

test('the party pays what is shown for each of its travellers', () => {
  const details = [
    row(0, { Total_Amount: 5000, Gross_Commission: 200 }),
    row(1, { Total_Amount: 4000 }),
    row(2, { Total_Amount: 900 }),
    row(3, { Total_Amount: 1 }),
  ]
  // Customers pay 2 × (5000 - 200) + 4000. The infant row counts zero times, and so does type 3,
  // which falls back to the number of infants.
  expect(partyAmount(fare(...details), party, { tripType: 'ONE_WAY', agent: false })).toBe(13_600)
  expect(partyAmount(fare(...details), party, { tripType: 'ONE_WAY', agent: true })).toBe(14_000)
})

test('an agent sees what the fare costs the agent', () => {
  const details = row(0, {
    Total_Amount: 5000,
    Net_Commission: 90,
    Gross_Commission: 100,
    Trade_Markup_Amount: 50,
    TDS: 5,
  })
  // Net for one adult is 5000 - 90 - 50 + 5 = 4865, twice that is 9730. The net takes off
  // Net_Commission, while the commission reported is the gross one, 2 × 100.
  expect(GetFareSettings(fare(details), party)).toEqual({ total: 10_000, net: 9730, commission: 200 })
})

test.each([
  ['customer', 5030 - 120 - 10],
  ['agent who shows the net fare', 2 * (5030 - 100 - 80 - 10 + 5)],
  ['agent who hides it', 2 * (5030 - 10)],
])('the rows of a break-up add up to the price: %s', (who, price) => {
  // The total has to equal its parts, 4000 + 900 + 80 + 50, or the rows could not add up to it.
  // YQ_Amount is no further part: fareRows takes it out of the airport tax and lists it by itself.
  const priced = fare(
    row(0, {
      Total_Amount: 5030,
      Basic_Amount: 4000,
      AirportTax_Amount: 900,
      YQ_Amount: 300,
      Trade_Markup_Amount: 80,
      Service_Fee_Amount: 50,
      Gross_Commission: 120,
      Net_Commission: 100,
      TDS: 5,
      PromoAmount: 10,
    }),
  )
  const viewer = {
    tripType: 'ONE_WAY',
    agent: who !== 'customer',
    ShowNetFare: !who.endsWith('hides it'),
  } as const
  // Deductions come as negative rows, so a plain sum gives the price. The customer's rows are 4000
  // + 560 + 300 + 0 + 50 - 10 = 4900.
  const total = fareRows(priced, party, viewer).reduce((sum, [, amount]) => sum + amount, 0)
  expect(total).toBe(price)
})

describe('fare break-up', () => {
  const customer = { agent: false, splitTaxes: false }
  const adult = row(0, {
    Total_Amount: 4950,
    Basic_Amount: 4000,
    AirportTax_Amount: 800,
    Trade_Markup_Amount: 100,
    Service_Fee_Amount: 50,
    Gross_Commission: 120,
    AirportTaxes: [{ Tax_Code: 'YQ', Tax_Amount: 500 }],
  })
  const child = row(1, {
    Total_Amount: 3750,
    Basic_Amount: 3000,
    AirportTax_Amount: 600,
    Trade_Markup_Amount: 100,
    Service_Fee_Amount: 50,
    Gross_Commission: 90,
    AirportTaxes: [
      { Tax_Code: 'YQ', Tax_Amount: 300 },
      { Tax_Code: 'K3', Tax_Amount: 20 },
    ],
  })
  const chosen = (SelectedFare: CardFare): PricedTrip => ({ Pushed: true, SelectedFare })

  test('taxes and fees that cover the commission take it as a discount', () => {
    const one = { adults: 1, children: 1, infants: 0 }
    // The ticket cost stays at 4950 + 3750, before any discount. The commission of 120 + 90 fits
    // into the taxes and fees, so all of it becomes TaxDiscount.
    expect(FareDetails([chosen(fare(adult, child))], one, customer)).toMatchObject({
      Adult_BaseFare: 4000,
      Child_Taxes: 600,
      TotalTicketCost: 8700,
      OnwardTicketCost: 8700,
      ReturnTicketCost: 0,
      GrossCommission: 210,
      TaxDiscount: 210,
      BasefareDiscount: 0,
      AdultGrossCommission: 0,
    })
  })

  // For two adults and a child the cost is 13,650 and the commission 330, so a customer is charged
  // 13,320 and an agent the full cost.
  test.each([false, true])('the results show the total that the booking charges; agent: %s', (agent) => {
    const { TotalTicketCost, GrossCommission } = FareDetails([chosen(fare(adult, child))], party, customer)
    const charged = agent ? TotalTicketCost : TotalTicketCost - GrossCommission
    expect(partyAmount(fare(adult, child), party, { tripType: 'ONE_WAY', agent })).toBe(charged)
  })

  test('a commission above them comes off the base fare and stays with each traveller', () => {
    // Taxes and fees are zero here, so they can't cover the commission of 150. The party's child
    // adds nothing, as the fare has no child row.
    const bare = fare(row(0, { Total_Amount: 150, Gross_Commission: 150 }))
    const expected = { BasefareDiscount: 150, TaxDiscount: 0, AdultGrossCommission: 150 }
    expect(FareDetails([chosen(bare)], { ...party, adults: 1 }, customer)).toMatchObject(expected)
  })

  test('agents get no discount but see the commission', () => {
    const figures = FareDetails([chosen(fare(adult))], party, { agent: true, splitTaxes: true })
    expect(figures).toMatchObject({ GrossCommission: 240, BasefareDiscount: 0, TaxDiscount: 0 })
    expect(figures.AdultGrossCommission).toBe(240)
  })

  test('two trips share their tax rows and part their costs; one not chosen costs nothing', () => {
    const both = FareDetails([chosen(fare(adult, child)), chosen(fare(adult))], party, customer)
    expect(both).toMatchObject({ OnwardTicketCost: 13_650, ReturnTicketCost: 9900 })
    // Amounts of one tax code are merged over travellers and trips: YQ is 2 × 500 + 300 for the
    // first trip and 2 × 500 for the second.
    expect(both.APT_FilterUniqueCodes).toEqual([
      { TaxCode: 'YQ', TaxAmount: 2300 },
      { TaxCode: 'K3', TaxAmount: 20 },
    ])
    // The place not chosen keeps its position, so the other fare still counts as the return.
    const second = FareDetails([{ Pushed: false }, chosen(fare(adult))], party, customer)
    expect(second).toMatchObject({ OnwardTicketCost: 0, ReturnTicketCost: 9900 })
    expect(FareDetails([], party, customer)).toMatchObject({ TotalTicketCost: 0, CurrentFares: [] })
  })

  test('one fare that requires GST details requires them for the booking', () => {
    const requiring = { ...fare(adult), GSTMandatory: true }
    expect(FareDetails([chosen(fare(adult)), chosen(requiring)], party, customer).GSTMandatory).toBe(true)
  })
})
