import type { PayingMarker } from '@/shell/page_flow'
import type { Shell } from '@/shell/shell'
import { screenAddress } from '@/shell/site_base'

/** Something that can be paid for: what the server calls it, who shows the result, and what is special about it. */
export interface PaymentFlow {
  /** What is bought, for people. */
  caption: string
  ModuleID: number
  TransactionType?: number
  /** What the page-flow marker says once the payment begins; nothing where no booking screen depends on it. */
  marker?: PayingMarker
  /** Screen that shows the result. */
  returns(processId: string): string
  /** Screen that tells of a checkout that failed. Without one the traveller stays where the payment began. */
  fails?(processId: string): string
  /** Storage key of the flow's record, in which the payment's result is written, too. */
  record?(processId: string): string
  /**
   * What was ordered can be paid as long as it has not lapsed: the agency holds it, or it stays due. Of the others each
   * attempt begins anew: a payment that failed is done with once that was told.
   */
  reserves?: boolean
  /** Storage keys of all that the flow keeps; its process id follows. */
  keys?: string[]
  /** Storage keys of what only the last search and booking keep. */
  lastKeys?: string[]
  /** A payment that is pending marks the booking in the record, too: it must not be made again. */
  marksBooking?: boolean
  /** A payment that goes through late still brings the ticket. */
  ticketFollows?: boolean
  /** The result that a checkout's own page brings is wanted whole, not only the gateway's answer in it. */
  wholeResult?: boolean
  /** The request for a checkout names the product in its header. */
  ProductID?: number
  /** Amounts are in rupees, whatever country is selected. */
  inRupees?: boolean
  /** The agency sends links to it: whoever has one may pay, and see how that stands. */
  hasLinks?: boolean
}

export const paymentFlows = {
  flight: {
    caption: 'Flight',
    ModuleID: 1,
    TransactionType: 0,
    marker: 'paymentgateway',
    returns: (id) => `FlightConfirmation/refno=${id}`,
    fails: (id) => `paymentfailure?refno=${id}`,
    record: (id) => `FO_${id}`,
    reserves: true,
    keys: [
      'AirlineSearchResult_',
      'ChangeFlight_Request_',
      'FO_',
      'BookingRefNo_',
      'InsBookingRefNo_',
      'TypedTravellers_',
    ],
    lastKeys: [
      'ChangeFlight_Request',
      'TypedTravellers',
      'lobjTicketingResponse',
      'OngoingDate',
      'SwiperArray',
      'BlockingReq',
      'DefenceDetails',
    ],
    marksBooking: true,
    ticketFollows: true,
  },
  services: {
    caption: 'Services',
    ModuleID: 1,
    TransactionType: 1,
    marker: 'Payment_Gateway',
    returns: () => 'History',
  },
  reschedule: {
    caption: 'New flight',
    ModuleID: 1,
    TransactionType: 2,
    marker: 'RSpayment',
    returns: () => 'flights/Reschedule=2',
    wholeResult: true,
  },
  link: {
    caption: 'Payment',
    ModuleID: 1,
    TransactionType: 3,
    returns: () => 'PaymentCollection',
    reserves: true,
    inRupees: true,
    hasLinks: true,
  },
  addOn: {
    caption: 'Add-ons',
    ModuleID: 24,
    TransactionType: 4,
    returns: (id) => `addon/refno=${id}`,
    hasLinks: true,
  },
  bus: {
    caption: 'Bus',
    ModuleID: 2,
    marker: 'paymentgateway',
    returns: () => 'BusConfirmation',
    reserves: true,
    lastKeys: ['BusObject', 'SeatDetails', 'BusSearch', 'BusSearchResult'],
    inRupees: true,
  },
  hotel: {
    caption: 'Hotel',
    ModuleID: 3,
    marker: 'paymentgateway',
    returns: () => 'HotelConfirmation',
    reserves: true,
    lastKeys: ['HotelDetailsObject', 'SearchRequest', 'HotelSearchResult', 'HotelShortlist'],
    inRupees: true,
  },
  visa: {
    caption: 'Visa',
    ModuleID: 9,
    TransactionType: 0,
    marker: 'paymentgateway',
    returns: (id) => `VisaConfirmation/refno=${id}`,
    reserves: true,
    keys: ['VI_', 'VisaResearch_'],
    ticketFollows: true,
    inRupees: true,
  },
  topUp: {
    caption: 'Top-up',
    ModuleID: 10,
    returns: () => 'TopupRequest',
    ProductID: 10,
    inRupees: true,
  },
  insurance: {
    caption: 'Travel insurance',
    ModuleID: 13,
    marker: 'paymentgateway',
    returns: () => 'InsuranceConfirmation',
    reserves: true,
    inRupees: true,
  },
} satisfies Record<string, PaymentFlow>

export type FlowName = keyof typeof paymentFlows

/** The flow of a payment, by what the server calls it: a number or the same as text. */
export function flowOf(payment: { ModuleID: unknown; TransactionType?: unknown }): PaymentFlow | undefined {
  return Object.values<PaymentFlow>(paymentFlows).find(
    (flow) =>
      String(flow.ModuleID) === String(payment.ModuleID) &&
      (flow.TransactionType === undefined ||
        String(flow.TransactionType) === String(payment.TransactionType)),
  )
}

/** Where the payment server or a gateway brings the user back to. */
export const returnAddress = (shell: Shell, flow: PaymentFlow, processId: string) =>
  screenAddress(shell, flow.returns(processId))
