import type { SearchCriteria, TravelType, TripType } from '../search_form/search_criteria'

/** One answer of "FlightSearch/Search". `readFlight` makes sound records of its flights. */
export interface AirSearchResponse {
  Search_Key: string
  Response_Header: ResponseHeader
  /** The onward flights and, for "ROUNDTRIP", the return flights. */
  TripDetails: { Flights: Flight[] }[]
}

export interface ResponseHeader {
  Process_Id?: string
  /** "11" for success. */
  Status_Id?: string
  Error_Desc?: string
  Request_Id?: string
  Error_InnerException?: string
}

/** What names an offer towards the server. */
export interface Offer {
  /** Unique within its answer. */
  Flight_Id: string
  Flight_Key: string
  /** The fare thread that found it: 0 retail, 1, 2, 5 and 6 coupon, 3 defence. */
  InventoryType: number
  Filler?: string
  Filler1?: string
}

/** A flight as one fare thread offers it. */
export interface Flight extends Offer {
  /** Joined by "-". */
  Flight_Numbers: string
  Airline_Code: string
  Origin: string
  Destination: string
  /** "MM/DD/YYYY" */
  TravelDate: string
  Swap_Allowed?: boolean
  /** The fares come from the server's cache. */
  Cached?: boolean
  /** The supplier; 18 marks special fares that pair only with each other. */
  API_Id?: number
  Biller_Id?: string
  Supplier_Id?: string
  PromoMessage?: string
  /** In flying order; a special round trip holds both directions. */
  Segments: Segment[]
  Fares: Fare[]
}

export interface Segment {
  Segment_Id: number
  /** 0 onward, 1 return. */
  Leg_Index: number
  Return_Flight: boolean
  Flight_Number: string
  Airline_Code: string
  Airline_Name: string
  OperatedBy?: string
  Origin: string
  /** "DELHI (DEL)" */
  Origin_City: string
  Origin_Terminal: string
  Destination: string
  Destination_City: string
  Destination_Terminal: string
  /** "MM/DD/YYYY HH:mm" */
  Departure_DateTime: string
  Arrival_DateTime: string
  /** "02:10" */
  Duration: string
  Aircraft_Type?: string
  /** Airport codes where the aircraft lands on its way. */
  Stop_Over?: string[] | null
}

export interface Fare {
  Fare_Id: string
  Hide_Fare: boolean
  Refundable: boolean
  /** 0 retail, 1 coupon, 2 corporate, 3 small business, 4 round-trip special. */
  FareType: number
  ProductClass?: string
  /** Fares of one group are one fare family. */
  ProductClassGroup?: string
  /** One part per direction, joined by "|". */
  Seats_Available?: string
  Food_onboard?: string
  Warning?: string
  PromptMessage?: string
  GSTMandatory?: boolean
  /** The booking may carry GST details. */
  GST_Allowed?: boolean
  RoundTripSpecialFare?: boolean
  Privileges?: string[]
  DealDetails?: Deal[] | null
  /** One per kind of passenger: adults, children, infants. */
  FareDetails: FareDetail[]
}

export interface Deal {
  DealCode: string
  /** By which a booking claims it. */
  Deal_Key: string
  /** For the whole booking. */
  DealValuePerTransaction: number
  DealValuePerPax: number
  DisplayInSearch: boolean
  HiddenDealCode: boolean
}

/** Amounts for one passenger, in the selected country's currency. */
export interface FareDetail {
  /** 0 adult, 1 child, 2 infant. */
  PAX_Type: number
  Currency_Code?: string
  Total_Amount: number
  Basic_Amount: number
  AirportTax_Amount: number
  YQ_Amount?: number
  GST?: number
  Trade_Markup_Amount: number
  Service_Fee_Amount: number
  ServiceFee_Markup_Amount?: number
  Gross_Commission: number
  Net_Commission: number
  TDS?: number
  AirportTaxes?: { Tax_Code: string; Tax_Amount: number }[]
  /** One per segment. */
  FareClasses: { Class_Code: string; Class_Desc: string; CabinClass?: string; Segment_Id?: number }[]
  Free_Baggage?: { Hand_Baggage: string; Check_In_Baggage: string }
  CancellationCharges?: Penalty[]
  RescheduleCharges?: Penalty[]
}

/** What a cancellation or a change costs within a window of time before departure. */
export interface Penalty {
  Return_Flight?: boolean
  DurationFrom: number
  /** 1 days, 0 hours. */
  DurationTypeFrom: number
  DurationTo: number
  DurationTypeTo: number
  /** 0 an amount, 1 a percentage. */
  ValueType: number
  Value: string
  AddToPenalty: boolean
  OnlineServiceFee: number
  OfflineServiceFee: number
}

export interface Rating {
  FlightNumber: string
  /** "85%" */
  RatingValue: string
}

/** A fare on a card: a copy that knows which offer brought it and what it really costs. */
export interface CardFare extends Fare {
  Flight_Id: string
  Flight_Key: string
  InventoryType: number
  Swap_Allowed?: boolean
  PromoFareDiscount: number
  /** "₹ 250 Instant off"; empty for none. */
  PromoFareMessage: string
  FareDiff: number
  /** The first one holds the two amounts below. */
  FareDetails: (FareDetail & {
    /** The deal shown beside the price. */
    PromoAmount?: number
    /** What fares and cards are ordered by. */
    OrderFareAmount?: number
  })[]
}

/**
 * A flight as the traveller sees it: one card with the fares of every offer of the same flight, cheapest
 * first. A card is never changed: a later answer puts another card of the same `Card_Key` in its place.
 * So what a traveller did to a card (pinned, opened, another fare chosen) is kept beside it under that key.
 */
export interface FlightCard extends Omit<Flight, 'Fares'> {
  /** Names the flight throughout a run, whichever offers have come in. */
  Card_Key: string
  /** Every offer behind the card, for the one that brings the chosen fare (`offerOfFare`). */
  Offers: Offer[]
  /** It has fares of more than one offer. */
  isGroupParent: boolean
  Fares: CardFare[]
  /** The fares that are offered. */
  FilterShowFare: CardFare[]
  /** The cheapest of them. */
  SelectedFare: CardFare
  PromoFareDiscount: number
  PromoFareMessage: string
  FareDiff: number
  /** The selected fare's total for one adult. */
  Total_Amount: number
  /** "HH:mm" of the first departure and the last arrival. */
  Departure_DateTime: string
  Arrival_DateTime: string
  /** "02h : 10m "; empty when it is not known. */
  Duration: string
  /** Sorts like the journey times. */
  DurationTime: string
  /** The two directions of a special round trip; `SplDuration` is `Duration` for every other card. */
  SplDuration: string
  SplRTDuration: string
  RatingFlight: Rating[]
}

/**
 * One search for one itinerary: what was asked, and what has come in. The screen holds the run on show as raw
 * data and puts a new record in its place at every answer, so watch the run, not its parts. A multi-city trip
 * with a fare for each leg has one run per leg.
 */
export interface SearchRun {
  /** Tells answers for this run from late ones for an earlier run. */
  readonly token: number
  /** As stated when the run began, whatever has been edited since. */
  readonly criteria: SearchCriteria
  readonly tripType: TripType
  readonly travelType: TravelType
  /** Leg of a multi-city trip; 0 for every other search. */
  readonly leg: number
  /** The flights on offer, cheapest first. Whatever order the answers came in, the lists are the same. */
  readonly onward: readonly FlightCard[]
  /** Empty unless it is a "ROUNDTRIP". */
  readonly return: readonly FlightCard[]
  readonly Search_Key: string
  /** Every request has been settled: nothing more will come. */
  readonly complete: boolean
  /** The last supplier's failure, told only when no flight was found. */
  readonly error: ResponseHeader | null
  /** Some request got no answer, or one that cannot be read. */
  readonly failed: boolean
}

/** The offer that brought a fare of the card; the choice is refused when there is none. */
export const offerOfFare = (card: FlightCard, fare: CardFare): Offer | undefined =>
  card.Offers.find((offer) => offer.Flight_Id === fare.Flight_Id && offer.Flight_Key === fare.Flight_Key)
