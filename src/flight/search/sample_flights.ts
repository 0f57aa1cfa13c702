/*
 * Builders for search criteria, fares, segments, flights and whole answers, each filled with
 * defaults that a test overrides through its arguments. An answer wraps lists of flights, a flight
 * holds one segment and its fares, and those fares borrow their amounts from the card fare
 * builder. Each call makes new records, so a test may alter a flight without touching another one.
 */
import type { SearchCriteria } from '../search_form/search_criteria'
import { newDraft } from '../search_form/search_draft'
import type { AirSearchResponse, CardFare, Fare, FareDetail, Flight, Segment } from './flight_records'

/** Small records for tests: only what a test is about is given. */

const DELHI = { Name: 'DELHI (DEL)', Value: 'DEL', Type: 'H' } as const
const MUMBAI = { Name: 'MUMBAI (BOM)', Value: 'BOM', Type: 'H' } as const

/**
 * Criteria write the day first, 15/02/2027, while the flight records below write the month first,
 * 02/15/2027; both mean the same day. A leg list in the changes replaces the default one as a
 * whole.
 */
export const sampleCriteria = (changes: Partial<SearchCriteria> = {}): SearchCriteria => ({
  ...newDraft(''),
  legs: [{ from: DELHI, to: MUMBAI, date: '15/02/2027' }],
  ...changes,
})

/**
 * Amounts go in through their own argument: FareDetails is written after the changes are spread,
 * so one given there is lost. Changing Total_Amount leaves the 4500 and 500 beneath it as they
 * are.
 */
export const sampleFare = (
  Fare_Id: string,
  amounts: Partial<FareDetail> = {},
  changes: Partial<CardFare> = {},
): CardFare => ({
  Flight_Id: '',
  Flight_Key: '',
  InventoryType: 0,
  PromoFareDiscount: 0,
  PromoFareMessage: '',
  FareDiff: 0,
  Fare_Id,
  Hide_Fare: false,
  Refundable: true,
  FareType: 0,
  ...changes,
  FareDetails: [
    {
      PAX_Type: 0,
      Total_Amount: 5000,
      Basic_Amount: 4500,
      AirportTax_Amount: 500,
      Trade_Markup_Amount: 0,
      Service_Fee_Amount: 0,
      Gross_Commission: 0,
      Net_Commission: 0,
      FareClasses: [{ Class_Code: 'R', Class_Desc: 'SAVER' }],
      ...amounts,
    },
  ],
})

/**
 * Date and time need the space between them, because the card takes its times from what follows
 * it.
 */
export const sampleSegment = (changes: Partial<Segment> = {}): Segment => ({
  Segment_Id: 0,
  Leg_Index: 0,
  Return_Flight: false,
  Flight_Number: '2031',
  Airline_Code: '6E',
  Airline_Name: 'IndiGo',
  Origin: 'DEL',
  Origin_City: 'Delhi (DEL)',
  Origin_Terminal: 'T1',
  Destination: 'BOM',
  Destination_City: 'Mumbai (BOM)',
  Destination_Terminal: 'T2',
  Departure_DateTime: '02/15/2027 10:00',
  Arrival_DateTime: '02/15/2027 12:10',
  Duration: '02:10',
  ...changes,
})

/** An offer whose fares are given as their totals by id. */
export const sampleFlight = (
  Flight_Id: string,
  fares: Record<string, number>,
  changes: Partial<Flight> = {},
): Flight => ({
  Flight_Id,
  Flight_Key: `key of ${Flight_Id}`,
  Flight_Numbers: '2031',
  Airline_Code: '6E',
  InventoryType: 0,
  Origin: 'DEL',
  Destination: 'BOM',
  TravelDate: '02/15/2027',
  Segments: [sampleSegment()],
  Fares: Object.entries(fares).map(([id, Total_Amount]) => plainFare(id, Total_Amount)),
  ...changes,
})

/** A fare as the server sends it, without what the client adds. */
const plainFare = (Fare_Id: string, Total_Amount: number): Fare => ({
  Fare_Id,
  Hide_Fare: false,
  Refundable: true,
  FareType: 0,
  FareDetails: sampleFare(Fare_Id, { Total_Amount }).FareDetails,
})

/**
 * Each argument is one direction: the onward flights first, then those of the way back, which are
 * read for a ROUNDTRIP only.
 */
export const sampleAnswer = (...directions: Flight[][]): AirSearchResponse => ({
  Search_Key: 'S1',
  Response_Header: { Status_Id: '11', Process_Id: 'run' },
  TripDetails: directions.map((Flights) => ({ Flights })),
})
