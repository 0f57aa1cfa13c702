/*
 * Turns the flights stored for a reschedule into a search run, so that the ordinary result list
 * can show them. The criteria are worked out backwards from the first flight of each trip and the
 * passengers who move, then the stored trips are added as the answer to request 0.
 */
import type { AirportTable } from '@/refdata/airports'
import { FormatDate, SCREEN_DATE, SERVER_DATE } from '@/shell/dates'
import { dateOf, journeyParts } from '../../flight_texts'
import type { SearchRun, Segment } from '../../search/flight_records'
import { addResult, startRun, type RunPricing } from '../../search/search_run'
import type { City, SearchCriteria } from '../../search_form/search_criteria'
import { newDraft } from '../../search_form/search_draft'
import type { ReschedulePassenger, RescheduleFlightObject } from './reschedule_record'

/** The new flights as a search that has one answer: the result list shows them like those of any other. */
export function rescheduleRun(
  record: RescheduleFlightObject,
  airports: AirportTable,
  pricing: RunPricing,
): SearchRun {
  const { SearchKey: Search_Key, TripDetails } = record
  const run = startRun(criteriaOf(record, airports), 0, 1, pricing)
  return addResult(run, { request: 0, response: { Search_Key, Response_Header: {}, TripDetails } })
}

/** The search that would have found these flights. */
function criteriaOf(record: RescheduleFlightObject, airports: AirportTable): SearchCriteria {
  const { BookingType = 'ONE_WAY', TripDetails, SelectedPaxList } = record
  // Needs a flight in every trip, which readReschedule makes sure of before it returns a record.
  const [onward, back] = TripDetails.map(({ Flights }) => Flights[0]!)
  // A special round trip holds its way back in the same flight.
  const [there, andBack] = journeyParts(onward!.Segments)
  // Two trips make a ROUNDTRIP even where BookingType is missing and has defaulted to ONE_WAY; a
  // special round trip keeps its own type.
  const tripType = back && BookingType !== 'SPECIALROUNDTRIP' ? 'ROUNDTRIP' : BookingType
  // Without a second trip, the day comes from the way back inside the same flight, and stays
  // undefined for one way.
  const returnDay =
    tripType === 'ROUNDTRIP' ? back!.TravelDate : andBack && dateOf(andBack[0]!.Departure_DateTime)
  const count = (type: ReschedulePassenger['PaxType']) =>
    SelectedPaxList.filter(({ PaxType }) => PaxType === type).length
  const city = (Name: string, Value: string): City => ({
    Name,
    Value,
    Type: airports.byCode(Value)?.Type ?? 'I',
  })
  const [first, last] = [there![0]!, there!.at(-1)!] satisfies Segment[]
  // The draft fills in whatever is not set below, so it has to be spread first.
  return {
    ...newDraft(''),
    tripType,
    legs: [
      {
        from: city(first.Origin_City, first.Origin),
        to: city(last.Destination_City, last.Destination),
        date: screenDay(onward!.TravelDate),
      },
    ],
    returnDate: screenDay(returnDay),
    adults: count('Adult'),
    children: count('Child'),
    infants: count('Infant'),
  }
}

const screenDay = (date: string | undefined) => FormatDate(date, SERVER_DATE, SCREEN_DATE)
