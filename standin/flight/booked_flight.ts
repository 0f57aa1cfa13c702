import type { RefundStatusDetail } from '@/flight/aftersales/refund/refund_status'
import type { FareDetail, Flight } from '@/flight/search/flight_records'
import type { PaxDetails } from '@/travellers/pax_details'

/** What has become of a part of it. Where several are true of a flight or a passenger, the first one is said. */
export const partStates = ['Tocancel', 'ToReschedule', 'Checked in', 'Rescheduled', 'Cancelled'] as const
export type PartState = (typeof partStates)[number]

/** What the agency notes of a flight booking: enough to ticket it, to list it and to change it later. */
export interface BookedFlight {
  /** In flying order, each with the one fare that was booked. */
  flights: Flight[]
  passengers: PaxDetails[]
  /** Agents pay the fare without their own markup; travellers get the commission. */
  byAgent: boolean
  /** By flight: special services, then seats, as they were ordered. */
  services: object[][]
  vas: object[]
  deals: string[]
  invoice: { GST_Number: string; GST_HolderName: string; GST_Address: string } | null
  remark: string
  /** To be held only: the tickets are to follow. */
  hold: boolean
  ticketsBlocked: boolean
  /** The airlines' references, by flight, once there are tickets; empty for a flight without one. */
  pnrs: string[]
  /** What an agent earns on top, by the airline's reference. */
  markups?: Record<string, number>
  /** What has been given up or checked in, by flight, segment and passenger. */
  states?: Record<string, PartState>
  refunds?: RefundStatusDetail[]
  /** Reference of the insurance that was booked provisionally, and the keys of its plans. */
  insurance?: string
  plans?: string[]
}

const kinds = ['ADT', 'CHD', 'INF']

/** One amount of the booked fares, for everybody who travels. */
export const sumOf = (flights: Flight[], passengers: PaxDetails[], amount: (row: FareDetail) => number) =>
  flights
    .flatMap((flight) => passengers.map((passenger) => amount(fareOf(flight, passenger))))
    .reduce((sum, one) => sum + one, 0)

export const fareOf = ({ Fares }: Flight, { Pax_type }: PaxDetails) =>
  Fares[0]!.FareDetails.find(({ PAX_Type }) => PAX_Type === kinds.indexOf(Pax_type)) ??
  Fares[0]!.FareDetails[0]!

/** What is paid of a fare. */
export const paidFare = (fare: FareDetail, byAgent: boolean) =>
  fare.Total_Amount - (byAgent ? fare.Trade_Markup_Amount : fare.Gross_Commission)

/** "PREMIUM_ECONOMY", as a search asks for it. */
export const cabinOf = ({ Fares }: Flight) =>
  Fares[0]!.FareDetails[0]!.FareClasses[0]!.Class_Desc.split('-').at(-1)!.replace(' ', '_')
