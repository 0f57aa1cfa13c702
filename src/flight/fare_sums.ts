import { hundredths, wholeUnits } from '@/shell/money'
import type { Party } from './party'
import type { CardFare, FareDetail } from './search/flight_records'
import type { TripType } from './search_form/search_criteria'

/** Every sum of fares that a screen shows. Sums keep their hundredths; screens round when they write them. */

type CardFareDetail = CardFare['FareDetails'][number]

/** How many of the party pay the amounts of a row. */
export const countOf = ({ PAX_Type }: FareDetail, { adults, children, infants }: Party) =>
  [adults, children][PAX_Type] ?? infants

/** One amount of a fare for the whole party. */
export const partySum = <Row extends FareDetail>(
  details: readonly Row[],
  party: Party,
  amount: (row: Row) => number,
) => hundredths(details.reduce((sum, row) => sum + amount(row) * countOf(row, party), 0))

/** Who looks at a fare, and in which kind of search. */
export interface FareViewer {
  tripType: TripType
  agent: boolean
  /** Agents may hide their own price and their commission from whoever looks on. */
  ShowNetFare?: boolean
  ShowCommission?: boolean
}

/** What one traveller pays: the total less the deal shown in the search; customers get the commission, too. */
const payable = (row: CardFareDetail, { tripType, agent }: FareViewer) =>
  row.Total_Amount -
  (agent ? 0 : row.Gross_Commission) -
  (tripType === 'ROUNDTRIP' ? 0 : (row.PromoAmount ?? 0))

/** The amount by which cards, bars and dialogs show a fare: one traveller's, in whole units. */
export const CalculatemoreFareAmount = (row: CardFareDetail, viewer: FareViewer) =>
  wholeUnits(payable(row, viewer))

/** What the whole party pays for a fare. */
export const partyAmount = (
  { FareDetails }: Pick<CardFare, 'FareDetails'>,
  party: Party,
  viewer: FareViewer,
) => partySum(FareDetails, party, (row) => payable(row, viewer))

/** An agent's figures of a fare, for the party given: its total, what the agent pays, and the commission. */
export const GetFareSettings = ({ FareDetails }: CardFare, party: Party) => ({
  total: partySum(FareDetails, party, (row) => row.Total_Amount),
  net: partySum(
    FareDetails,
    party,
    (row) =>
      row.Total_Amount -
      row.Net_Commission -
      row.Trade_Markup_Amount -
      (row.PromoAmount ?? 0) +
      (row.TDS ?? 0),
  ),
  commission: partySum(FareDetails, party, (row) => row.Gross_Commission),
})

export const noDiscount = { BasefareDiscount: 0, TaxDiscount: 0 }

/** How customers see the commission: off the taxes and fees when these cover it, else off the base fare. */
export const commissionDiscount = (commission: number, fees: number) =>
  commission <= hundredths(fees)
    ? { ...noDiscount, TaxDiscount: commission }
    : { ...noDiscount, BasefareDiscount: commission }

/** The same for one traveller's fare. Agents see the commission apart. */
const CalculateFareSplit = (row: FareDetail, agent: boolean) =>
  agent
    ? noDiscount
    : commissionDiscount(
        row.Gross_Commission,
        row.AirportTax_Amount + row.Trade_Markup_Amount + row.Service_Fee_Amount,
      )

/**
 * What the price of a fare is made of: for one adult, or for an agent's whole party. The net fare is less the
 * commission and without the agent's own markup.
 */
export function fareRows({ FareDetails }: CardFare, party: Party, viewer: FareViewer) {
  const who = viewer.agent ? party : { adults: 1, children: 0, infants: 0 }
  const sum = (amount: (row: CardFareDetail) => number) => partySum(FareDetails, who, amount)
  const discount = (row: FareDetail) => CalculateFareSplit(row, viewer.agent)
  const net = viewer.agent && viewer.ShowNetFare
  const markup = (row: FareDetail) => (net ? 0 : row.Trade_Markup_Amount)
  const promo = viewer.tripType === 'ROUNDTRIP' ? 0 : sum((row) => row.PromoAmount ?? 0)
  const serviceFee = sum((row) => row.Service_Fee_Amount)
  const rows: [label: string, amount: number][] = [
    ['Basic Amount', sum((row) => row.Basic_Amount - discount(row).BasefareDiscount)],
    [
      'Tax Amount',
      sum((row) => row.AirportTax_Amount - (row.YQ_Amount ?? 0) + markup(row) - discount(row).TaxDiscount),
    ],
    ['YQ Amount', sum((row) => row.YQ_Amount ?? 0)],
    ['GST', sum((row) => row.GST ?? 0)],
  ]
  if (viewer.agent) rows.splice(1, 0, ['Service Fees', serviceFee])
  else rows.push(['Other Taxes', serviceFee])
  if (promo) rows.push(['Promo Amount', -promo])
  if (net) rows.push(['Net Commission', -sum((row) => row.Net_Commission - (row.TDS ?? 0))])
  return rows
}
