/*
 * Turns the fares of the chosen trips into the figures of a fare summary. FareDetails gathers the
 * detail rows of the trips that have a fare, sums them over the whole party for the totals and
 * then again for one kind of traveller at a time. The commission and the fees decide the discount,
 * which in turn decides whether the commission per kind is shown. taxRows folds the same rows into
 * one amount per tax code.
 */
import { hundredths } from '@/shell/money'
import { commissionDiscount, countOf, noDiscount, partySum } from './fare_sums'
import type { Party } from './party'
import type { Fare, FareDetail } from './search/flight_records'

/**
 * "as const" keeps the names as literals, from which Kind and the keys of PerKind are built; with
 * plain strings those keys would not be checked.
 */
const kinds = [
  ['Adult', 'adults'],
  ['Child', 'children'],
  ['Infant', 'infants'],
] as const
type Kind = (typeof kinds)[number][0]
type PerKind = Record<
  | `${Kind}${'_BaseFare' | '_Taxes' | '_Markup' | '_ServiceFee' | 'GrossCommission'}`
  | `OnetimePromo${Kind}Total`,
  number
>

/** The figures of a fare summary; those of a kind of traveller are for all travellers of that kind. */
export interface FareBreakUp extends PerKind {
  CurrentFares: Fare[]
  TotalTicketCost: number
  OnwardTicketCost: number
  ReturnTicketCost: number
  GrossCommission: number
  BasefareDiscount: number
  TaxDiscount: number
  APT_FilterUniqueCodes: { TaxCode: string; TaxAmount: number }[]
  /** A fare requires the customer's GST details. */
  GSTMandatory: boolean
  /** GST details are offered. */
  ShowGST: boolean
}

/**
 * SelectedFare can be read only once Pushed is known to be true, so a trip without a fare can't
 * slip into the sums.
 */
export type PricedTrip = { Pushed: true; SelectedFare: Fare } | { Pushed: false }

/** The break-up of the chosen trips' fares. `splitTaxes` shows the commission apart instead of as a discount. */
export function FareDetails(
  trips: readonly PricedTrip[],
  party: Party,
  { agent, splitTaxes }: { agent: boolean; splitTaxes: boolean },
): FareBreakUp {
  // Trips without a fare drop out, so a place in this list need not be the place of the trip.
  const CurrentFares = trips.flatMap((trip) => (trip.Pushed ? [trip.SelectedFare] : []))
  const rows = CurrentFares.flatMap((fare) => fare.FareDetails)
  const total = ({ Total_Amount }: FareDetail) => Total_Amount
  const TotalTicketCost = partySum(rows, party, total)
  // Read from the trips and not from CurrentFares: with the first trip still open, CurrentFares[0]
  // would be the fare of a later one. The cost is then 0 and the whole total falls to
  // ReturnTicketCost.
  const OnwardTicketCost = trips[0]?.Pushed ? partySum(trips[0].SelectedFare.FareDetails, party, total) : 0
  const GrossCommission = partySum(rows, party, (row) => row.Gross_Commission)
  const fees = partySum(
    rows,
    party,
    (row) => row.AirportTax_Amount + row.Trade_Markup_Amount + row.Service_Fee_Amount,
  )
  const discount = commissionDiscount(GrossCommission, fees)
  // Commission per kind is zeroed only if it isn't to be shown apart and none of the discount went
  // to the base fare. The total GrossCommission stays as it is.
  const spreadOverTaxes = !splitTaxes && !discount.BasefareDiscount

  const perKind = {} as PerKind
  for (const [kind, travellers] of kinds) {
    // The computed key comes last and overwrites its zero. For a party of 2 adults and 1 child,
    // the "Child" round sums with adults 0, children 1, infants 0, so rows of other kinds add
    // nothing.
    const ofKind = { adults: 0, children: 0, infants: 0, [travellers]: party[travellers] }
    const sum = (amount: (row: FareDetail) => number) => partySum(rows, ofKind, amount)
    perKind[`${kind}_BaseFare`] = sum((row) => row.Basic_Amount)
    perKind[`${kind}_Taxes`] = sum((row) => row.AirportTax_Amount)
    // Markup and service fee are kept apart here, though the fees that bound the discount above
    // take them together with the airport taxes.
    perKind[`${kind}_Markup`] = sum((row) => row.Trade_Markup_Amount)
    perKind[`${kind}_ServiceFee`] = sum((row) => row.Service_Fee_Amount)
    perKind[`OnetimePromo${kind}Total`] = sum(total)
    perKind[`${kind}GrossCommission`] = spreadOverTaxes ? 0 : sum((row) => row.Gross_Commission)
  }
  const GSTMandatory = CurrentFares.some((fare) => fare.GSTMandatory)
  // ReturnTicketCost is all that isn't the first trip, so with three trips it holds the second and
  // third together. One fare that demands GST details is enough for GSTMandatory, while
  // GST_Allowed is asked of the last chosen fare alone; without any fare both flags are false.
  return {
    ...perKind,
    CurrentFares,
    TotalTicketCost,
    OnwardTicketCost,
    ReturnTicketCost: hundredths(TotalTicketCost - OnwardTicketCost),
    GrossCommission,
    ...(agent || splitTaxes ? noDiscount : discount),
    APT_FilterUniqueCodes: taxRows(rows, party),
    GSTMandatory,
    ShowGST: GSTMandatory || CurrentFares.at(-1)?.GST_Allowed === true,
  }
}

/** One row per tax code, in the order in which the codes first come up. */
function taxRows(rows: FareDetail[], party: Party) {
  // A Map keeps a code at the place where it was first set, even when its amount is raised later.
  // A code with 100 in a row counted twice and 50 in a row counted once ends at 250.
  const taxes = new Map<string, number>()
  for (const row of rows)
    for (const { Tax_Code, Tax_Amount } of row.AirportTaxes ?? [])
      taxes.set(Tax_Code, (taxes.get(Tax_Code) ?? 0) + Tax_Amount * countOf(row, party))
  // Rounded only after the adding up, so that small errors of single rows don't pile up.
  return [...taxes].map(([TaxCode, amount]) => ({ TaxCode, TaxAmount: hundredths(amount) }))
}
