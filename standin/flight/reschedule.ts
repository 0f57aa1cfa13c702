import {
  writeReschedule,
  type RescheduledTicket,
  type RescheduleSearchAnswer,
} from '@/flight/aftersales/reschedule/reschedule_record'
import type { KeyStore } from '@/platform/storage'
import type { Move } from './move_ticket'
import { searchAnswer, type SearchRequest } from './search_answer'

/** New flights for a ticket, of its own airline. The key is the search itself: the agency finds its flights again without a memory. */
export function rescheduleSearch(
  request: SearchRequest & { move?: Move },
  now: Date,
): RescheduleSearchAnswer {
  const { Search_Key, TripDetails } = searchAnswer(request, '', now)
  return {
    TripDetails,
    AirTicketRescheduleResponse_Key: JSON.stringify(request),
    Filler: { Request_Key: `R${Search_Key}`, Search_Key },
  }
}

/** The flights of such a search that a client names. */
export function findFlights(searchKey: string, wanted: { Flight_Key: string }[], now: Date) {
  const found = searchAnswer(JSON.parse(searchKey), '', now).TripDetails.flatMap(({ Flights }) => Flights)
  return wanted.flatMap(({ Flight_Key }) => found.find((flight) => flight.Flight_Key === Flight_Key) ?? [])
}

const DAY = 86_400_000

/**
 * Leaves a ticket from Delhi to Mumbai as the booking history hands it over: five weeks ahead, for a couple.
 * `ways` is how many directions change; a round trip can be a special one.
 */
export function handOverTicket(
  local: KeyStore,
  {
    ways = 1,
    mostFlights,
    ...ticket
  }: Partial<RescheduledTicket> & { ways?: 1 | 2; mostFlights?: number } = {},
  now = new Date(),
) {
  const day = (ahead: number) => {
    const [year, month, date] = new Date(now.getTime() + ahead * DAY).toISOString().slice(0, 10).split('-')
    return `${month}/${date}/${year}`
  }
  const request: SearchRequest = {
    ThreadIndex: 0,
    InventoryType: 0,
    Adult_Count: 2,
    Child_Count: 0,
    Infant_Count: 0,
    Class_Of_Travel: 'ECONOMY',
    Filtered_Airline: [{ Airline_Code: '6E' }],
    Booking_Type: ticket.BookingType ?? (ways > 1 ? 'ROUNDTRIP' : 'ONE_WAY'),
    TripInfo: [
      { Origin: 'DEL', Destination: 'BOM', TravelDate: day(35) },
      { Origin: 'BOM', Destination: 'DEL', TravelDate: day(40) },
    ].slice(0, ways),
    mostFlights,
  }
  const passenger = (PassengerID: string, PassengerName: string, Gender: string) => ({
    RefNo: 'BV7731',
    PassengerID,
    PaxType: 'Adult' as const,
    Gender,
    PassengerName,
    Status: 'Live',
    Amount: 5230,
    TicketNumber: `09855${PassengerID}`,
    SSRDetails: [],
    Selected: true,
  })
  return writeReschedule(local, rescheduleSearch(request, now), {
    ProcessID: 'history1',
    InstaReschedule: true,
    SelectedPaxList: [
      passenger('1', 'Ms Asha Raman', '1'),
      passenger('2', 'Mr Venkatanarasimharajuvaripeta Subramanian', '0'),
    ],
    SelectedFlights: [],
    RefNo: 'BV7731',
    AirlinePNR: 'AB12CD',
    RetailerId: 'RTIN00007',
    SubRetailerId: 'RTIN0000701',
    ...ticket,
  })
}
