import type { PaymentDetails } from '@/payment/payment_details'
import { paymentFlows } from '@/payment/payment_flows'
import { clearFlows } from '@/payment/flow_storage'
import { isOrderKept, readOpenOrder } from '@/payment/orders'
import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { Airport, AirportTable } from '@/refdata/airports'
import type { PromoDeal } from '@/checkout/deals/Deals'
import type { TicketData } from './confirmation/ticketing'
import type { LinkOrigin } from './link_origin'
import { travelClass, type AirSearchRequest } from './search/air_search_request'
import type { PaxType } from '@/travellers/ages'
import type { RequiredFields } from '@/travellers/passenger_fields'
import type { CardFare, Deal, Fare, Flight, Offer } from './search/flight_records'
import { PushMultiCityRequest } from './search_form/multi_city_request'
import { writeResultsQuery } from './search_form/results_query'
import {
  GetTravelType,
  type City,
  type SearchCriteria,
  type TravelType,
  type TripType,
} from './search_form/search_criteria'

/**
 * A booking on its way from the chosen flights to the ticket. Every page change restarts the client: this record
 * carries the booking from screen to screen. Each screen reads it, adds what it found out and writes it whole.
 */
export interface FlightBooking extends Partial<LinkOrigin> {
  ProcessID: string
  /** One for each direction or leg, in flying order. */
  Trips: Trip[]
  Adult_Count: number
  Child_Count: number
  Infant_Count: number
  Travel_Type: TravelType
  BookingType: TripType
  Travel_Class: AirSearchRequest['Class_Of_Travel']
  /** "DD/MM/YYYY" */
  OngoingDate: string
  /** Empty unless it is a round trip. */
  ReturnDate: string
  OriginCode: string
  DestinationCode: string
  From: CitySelection
  To: CitySelection
  /** "NEW DELHI (DEL)" */
  OriginName: string
  DestinationName: string
  Refundable: 'Refundable' | 'Non Refundable'
  /** All legs of a multi-city trip are priced together. */
  Discounted_Fare: boolean
  RoundTrip_Fare: boolean
  DirectFlight: boolean
  HostSearch: boolean
  Defence: boolean
  StudentFare: boolean
  SeniorCitizenFare: boolean
  DoctorNurseFare: boolean
  PreFilledPassengers: unknown[]
  /** A quick booking: whoever is signed in travels. */
  OwnerTravels?: true
  /** Of all its amounts: the currency in which the flights were found, whatever country is selected since. */
  CurrencySymbol?: string
  /** Behind "flights/" it leads back to the results. */
  QueryString: string
  /** The legs of a multi-city trip as the search form stores them. */
  MultiCitySearch?: string
  /** What the airlines want the traveller to know, once they have been asked. */
  BookingConfirmationAlerts?: BookingAlert[]
  Order?: FlightOrder
  /** From the hand-over to the payment on. */
  BookingDetails?: BookingDetails
  PaymentDetails?: PaymentDetails
  DealDetails?: { DealCode?: string; DealValue?: number; DealKey?: string; DealRemark?: string }
  /** Bank or lender that the deal has to be paid with; empty for any. */
  Issuer?: string
  PGDiscount?: number
  CustomerInfo?: { MobileNo: string; EmailID: string }
}

/**
 * What was agreed when the flights were ordered. It is kept from before the agency is asked, so that a client that was
 * closed in the middle knows what it has begun, goes on from there and orders nothing twice.
 */
export interface FlightOrder {
  /** Milliseconds since 1970. */
  orderedAt: number
  /** 1: the flights are only held. */
  BlockFlag: 0 | 1
  byAgent: boolean
  CustomerInfo: { MobileNo: string; EmailID: string }
  travellers: OrderedTraveller[]
  extras: Extras
  deal: PromoDeal<Deal> | null
  /** Taken off for paying with a certain mode. */
  PGDiscount: number
  /** Code of the one payment mode that deal or discount allow. */
  onlyMode?: string
  /** The tickets are blocked, or don't have to be. */
  ticketsBlocked?: boolean
}

export interface OrderedTraveller {
  /** "Ms Asha Rao" */
  name: string
  Pax_type: PaxType
}

/** What was chosen beside the flights. Whoever holds a choice computes its price, and what requests carry of it. */
export interface Extras {
  /** Special services and seats. */
  AddOn_Fees: number
  ActualInsurancePremium: number
  VASAmount: number
  /** For each trip its special services, then its seats. Absent while none are chosen. */
  BookingSSRDetails?: object[][]
  BookingVASDetails?: object[]
  /** The chosen insurance, as the request names it that books it provisionally beside the flights. */
  insurance?: object
}

export interface BookingDetails {
  /** The agency's reference of the blocked flights. */
  Booking_RefNo: string
  InsBooking_RefNo?: string
  /** 0 handed to the payment, 2 ticketing asked for, 1 ticketed. */
  Status: 0 | 1 | 2
  /** 1: the flights are only held. */
  BlockFlag: 0 | 1
  /** What the agency answers to the ticketing; an empty list before. */
  TicketData: TicketData | []
  /** Why tickets are missing. */
  Error_Code?: string
  Error_Desc?: string
  /** 1 once the policy is issued, 2 from its request on. */
  InsuranceSuccess?: 1 | 2
  InsurancePoicyDetails?: unknown
}

/** A place in the trip list: the flight chosen for it, or none yet. */
export type Trip<Chosen extends ChosenTrip = ChosenTrip> = Chosen | { TripIndex: number; Pushed: false }

export interface ChosenTrip extends Flight {
  /** 0 onward, 1 return; the leg of a multi-city trip. */
  TripIndex: number
  Pushed: true
  /** The key of the search that found it. */
  Search_Key: string
  SelectedFare: Fare & Partial<Omit<CardFare, keyof Fare>>
  /** Every offer behind the fares of a flight from the results. */
  Offers?: readonly Offer[]
  /** How often it stops: "Non-Stop", "1 Change"; the directions of a special round trip for themselves. */
  Segments_Stops?: string
  OSegments_Stops?: string
  RSegments_Stops?: string
  /** Accepted alerts, "0" for none; a special round trip has one for each direction: "0,0". */
  BookingAlertIds?: string
  /** From the last re-price on: what the airline wants to know of each kind of passenger. */
  Required_PAX_Details?: RequiredFields[]
  Frequent_Flyer_Accepted?: boolean
  /** The tickets can be blocked before they are paid. */
  Block_Ticket_Allowed?: boolean
  /** The fare families on offer for the flight. */
  RePriceBundleFares?: CardFare[]
  /** The flight with the discount for another payment mode. */
  DiscountedFlight_Key?: string
}

/** A city as its picker holds it. */
interface CitySelection {
  Flag: 2
  title: string
  description: ''
  image: ''
  originalObject: Pick<Airport, 'Name' | 'PopCity' | 'Type' | 'Value'>
}

/** A notice of an airline that a traveller must acknowledge. */
export interface BookingAlert {
  AlertId: string
  /** With formatting. */
  AlertMessage: string
  Attachment1?: string
  Attachment2?: string
  AttachmentFileName1?: string
  AttachmentFileName2?: string
  /** It concerns the way back. */
  Return_Flight: boolean
}

/** How many flights make up a journey: one for each direction, or for each leg that has a fare of its own. */
export const tripCount = ({ tripType, multiCityFare, legs }: SearchCriteria) =>
  tripType === 'ROUNDTRIP' ? 2 : multiCityFare ? 1 : legs.length

/** A place for each of them, with the flight that is chosen for it. */
export const CreateTrips = <Chosen extends ChosenTrip>(
  criteria: SearchCriteria,
  chosen: (TripIndex: number) => Omit<Chosen, 'TripIndex' | 'Pushed'> | null | undefined,
) =>
  Array.from({ length: tripCount(criteria) }, (_, TripIndex): Trip<Chosen> => {
    const flight = chosen(TripIndex)
    return flight ? ({ ...flight, TripIndex, Pushed: true } as Chosen) : { TripIndex, Pushed: false }
  })

/** The record of a search and the flights chosen from it. */
export function createFlightBooking(
  ProcessID: string,
  criteria: SearchCriteria,
  Trips: Trip[],
  airports: Pick<AirportTable, 'byCode'>,
  CurrencySymbol: string,
): FlightBooking {
  const [{ from, to, date }] = criteria.legs
  const refundable = Trips.every((trip) => !trip.Pushed || trip.SelectedFare.Refundable)
  const record: FlightBooking = {
    ProcessID,
    Trips,
    Adult_Count: criteria.adults,
    Child_Count: criteria.children,
    Infant_Count: criteria.infants,
    Travel_Type: criteria.legs.every((leg) => GetTravelType(leg) === 'DOMESTIC')
      ? 'DOMESTIC'
      : 'INTERNATIONAL',
    BookingType: criteria.tripType,
    Travel_Class: travelClass(criteria),
    OngoingDate: date,
    ReturnDate: criteria.returnDate,
    OriginCode: from.Value,
    DestinationCode: to.Value,
    From: citySelection(from, airports),
    To: citySelection(to, airports),
    OriginName: from.Name,
    DestinationName: to.Name,
    Refundable: refundable ? 'Refundable' : 'Non Refundable',
    Discounted_Fare: criteria.tripType === 'MULTICITY' && criteria.multiCityFare,
    RoundTrip_Fare: criteria.tripType === 'SPECIALROUNDTRIP',
    DirectFlight: criteria.directOnly,
    HostSearch: criteria.noCache,
    Defence: criteria.defence,
    StudentFare: criteria.student,
    SeniorCitizenFare: criteria.senior,
    DoctorNurseFare: criteria.doctor,
    PreFilledPassengers: [],
    CurrencySymbol,
    QueryString: writeResultsQuery(criteria, 'results'),
  }
  if (criteria.tripType === 'MULTICITY')
    record.MultiCitySearch = JSON.stringify(PushMultiCityRequest(criteria))
  return record
}

/** Marks the way back of a round trip: not every supplier does. */
export const markWayBack = (record: FlightBooking): FlightBooking => ({
  ...record,
  Trips: record.Trips.map((trip) =>
    trip.Pushed && trip.TripIndex === 1 && record.BookingType === 'ROUNDTRIP'
      ? { ...trip, Segments: trip.Segments.map((segment) => ({ ...segment, Return_Flight: true })) }
      : trip,
  ),
})

function citySelection({ Name, Type, Value }: City, airports: Pick<AirportTable, 'byCode'>): CitySelection {
  const PopCity = airports.byCode(Value)?.PopCity ?? 0
  return { Flag: 2, title: Name, description: '', image: '', originalObject: { Name, PopCity, Type, Value } }
}

/** The payment writes its result into the same record. */
const keyOf = paymentFlows.flight.record

/** Nothing while no flight has been chosen. */
export const readFlightBooking = (local: KeyStore, processId: string) =>
  readRecord<FlightBooking>(local, keyOf(processId))

/** What the agency has reserved stays: another tab may be paying for it. */
export function forgetFlightBooking(local: KeyStore, processId: string) {
  if (!isOrderKept(local, processId)) local.remove(keyOf(processId))
}

/**
 * Keeps what is new about a booking. When the phone has no room, old searches and bookings make place for it; false when
 * that does not help, and the record stays as it was.
 */
export function updateFlightBooking(local: KeyStore, record: FlightBooking): boolean {
  const { ProcessID } = record
  if (writeRecord(local, keyOf(ProcessID), record)) return true
  clearFlows(local, (processId) => processId === ProcessID || readOpenOrder(local, processId) !== null)
  return writeRecord(local, keyOf(ProcessID), record)
}

/** Keeps a choice, or nothing when there is no room: an older choice must not be booked in its stead. */
export function writeFlightBooking(local: KeyStore, record: FlightBooking): boolean {
  const isKept = updateFlightBooking(local, record)
  if (!isKept) forgetFlightBooking(local, record.ProcessID)
  return isKept
}
