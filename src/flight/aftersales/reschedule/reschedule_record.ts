import { pack, unpack } from '@/platform/pack'
import { parseJson, type KeyStore } from '@/platform/storage'
import { privateKeys } from '@/shell/user_record'
import type { AirSearchResponse } from '../../search/flight_records'
import type { Timed } from '../../results/choice_checks'
import type { ChosenFlights } from '../chosen_flights'

/** New flights for a ticket, as the booking history hands them over to the results screen. */
export interface RescheduleFlightObject {
  /** Mobile number of whoever has chosen them. */
  owner?: string
  /** Of the history screen: every later request about the change carries it. */
  ProcessID: string
  AirTicketRescheduleResKey: string
  AirTicketRescheduleReqKey: string
  SearchKey: string
  /** One trip for each direction that changes. */
  TripDetails: AirSearchResponse['TripDetails']
  /** The agency can change the ticket at once; otherwise its staff do. */
  InstaReschedule: boolean
  SelectedPaxList: ReschedulePassenger[]
  /** Empty for a special round trip, which is ticked by direction. */
  SelectedFlights: RescheduledFlight[]
  /** What changes, as it stood then. */
  chosen?: ChosenFlights
  /** All that is flown, in its order: nothing in the place of a flight that changes. */
  journey?: (Timed | null)[]
  RefNo: string
  AirlinePNR: string
  /** Of special round trips only. */
  BookingType?: 'SPECIALROUNDTRIP' | 'ONE_WAY'
  /** On whose account the ticket was booked. */
  RetailerId: string
  SubRetailerId: string
}

/** A traveller who changes flights. */
export interface ReschedulePassenger {
  RefNo: string
  PassengerID: string | number
  PaxType: 'Adult' | 'Child' | 'Infant'
  /** "0" male, "1" female. */
  Gender: string
  PassengerName: string
  Status: string
  Amount: number
  TicketNumber: string
  SSRDetails: unknown[]
  Selected: boolean
}

/** A flight of the ticket that changes. */
interface RescheduledFlight {
  RefNo: string
  FlightID: string
  Selected: boolean
  /** "DD/MM/YYYY" */
  RescheduleDate: string
  Segments: unknown[]
}

/** What "FlightHistory/AirTicketRescheduleSearch" finds. */
export interface RescheduleSearchAnswer {
  TripDetails: AirSearchResponse['TripDetails']
  AirTicketRescheduleResponse_Key: string
  Filler: { Request_Key: string; Search_Key: string }
}

/** What the history knows of the ticket and of what was asked for. */
export type RescheduledTicket = Omit<
  RescheduleFlightObject,
  'AirTicketRescheduleResKey' | 'AirTicketRescheduleReqKey' | 'SearchKey' | 'TripDetails'
>

const KEY = privateKeys.reschedule

/** A longer text would leave too little room for the payment's records: it is packed. */
const LONGEST_TEXT = 1_000_000

/** Hands the flights over: "flights/Reschedule=1" shows them. False when the phone has no room for them. */
export async function writeReschedule(
  local: KeyStore,
  found: RescheduleSearchAnswer,
  ticket: RescheduledTicket,
): Promise<boolean> {
  const { ProcessID, ...known } = ticket
  const record: RescheduleFlightObject = {
    ProcessID,
    AirTicketRescheduleResKey: found.AirTicketRescheduleResponse_Key,
    AirTicketRescheduleReqKey: found.Filler.Request_Key,
    SearchKey: found.Filler.Search_Key,
    TripDetails: found.TripDetails,
    ...known,
  }
  const text = JSON.stringify(record)
  if (local.write(KEY, text.length > LONGEST_TEXT ? await pack(text) : text)) return true
  // Flights for another ticket must not be taken for these.
  forgetReschedule(local)
  return false
}

/** Nothing unless there are flights to choose from for every direction. */
export async function readReschedule(local: KeyStore): Promise<RescheduleFlightObject | null> {
  const text = local.read(KEY) ?? ''
  const plain = text.startsWith('{') ? text : await unpack(text).catch(() => '')
  const record = parseJson<RescheduleFlightObject>(plain)
  const isComplete = record?.TripDetails?.length && record.TripDetails.every(({ Flights }) => Flights?.length)
  return isComplete ? record : null
}

/** The ticket's whole journey once it has these flights. */
export function journeyWith({ journey = [] }: RescheduleFlightObject, chosen: readonly Timed[]): Timed[] {
  const flights = chosen.values()
  return journey.flatMap((staying) => staying ?? flights.next().value ?? [])
}

export const forgetReschedule = (local: KeyStore) => local.remove(KEY)
