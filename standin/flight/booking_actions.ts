/*
 * Prices the chosen flights once more and hands out the key under which a booking finds them.
 * RePrice looks up the offers, takes off an instant discount, lets `moves` change or withdraw
 * them, and stores the results in `world.prices`. One flight that is gone fails the whole answer,
 * and then nothing is stored. Price and time changes are made on copies, so the offers that were
 * found stay as they are. AirlineMessage stands apart and only looks for flights that need a
 * notice.
 */
import type { Fare, Flight } from '@/flight/search/flight_records'
import type { Actions, Call } from '../agency'
import { noAnswer, refused, success, supplierFailure } from '../answers'
import type { World } from '../world'
import { instantOff } from './instant_off'
import { findOffers, kindsOf } from './offers'
import { servedAirport } from './served_airports'
import { MEALS } from './services'

/** What happens to a price between the search and the booking, by the destination (see the README). */
type Move = (flight: Flight, times: number) => Flight | null
/**
 * Looked up by the destination of the first flight, but applied to the return flight too. A
 * destination that is not listed changes nothing; null means sold out.
 */
const moves: Record<string, Move> = {
  COK: (flight) => dearer(flight, 640),
  GOI: (flight) => dearer(flight, -410),
  PNQ: (flight) => later(flight, 35),
  // The price changes while the traveller types.
  AMD: (flight, times) => (times > 1 ? dearer(flight, 275) : flight),
  IXB: () => null,
}

function dearer(flight: Flight, amount: number): Flight {
  // The rows are changed in place below. Without the clone the caller's flight would get dearer as
  // well, as the spread at the end copies only the outer object.
  const Fares = structuredClone(flight.Fares)
  for (const row of Fares.flatMap(({ FareDetails }) => FareDetails)) {
    // Type 2 is an infant, whose fare stays the same; adults and children pay the difference.
    if (row.PAX_Type === 2) continue
    // Both amounts move together, so what lies between them is kept: 4000 and 5000 become 4640 and
    // 5640 with an amount of 640. A negative amount makes the fare cheaper.
    row.Basic_Amount += amount
    row.Total_Amount += amount
  }
  return { ...flight, Fares }
}

/**
 * Applied once the instant discount is already in the fare, so that the deals no longer stand
 * beside the lowered price.
 */
const withoutDeals = (flight: Flight): Flight => ({
  ...flight,
  Fares: flight.Fares.map((fare) => ({ ...fare, DealDetails: null })),
})

/** The whole journey leaves and arrives later on the same day. */
const later = (flight: Flight, minutes: number): Flight => ({
  ...flight,
  Segments: flight.Segments.map((segment) => ({
    ...segment,
    Departure_DateTime: shifted(segment.Departure_DateTime, minutes),
    Arrival_DateTime: shifted(segment.Arrival_DateTime, minutes),
  })),
})

/**
 * Counts in minutes of the day and stops at 23:59, so the date never changes: "09:50" plus 35 is
 * 625 minutes, "10:25", while "23:40" plus 35 would be 1455 and is cut to 1439, "23:59".
 */
function shifted(dateTime: string, minutes: number): string {
  const [date, time] = dateTime.split(' ') as [string, string]
  const [hour, minute] = time.split(':').map(Number) as [number, number]
  const at = Math.min(hour * 60 + minute + minutes, 24 * 60 - 1)
  return `${date} ${String(Math.floor(at / 60)).padStart(2, '0')}:${String(at % 60).padStart(2, '0')}`
}

const NOTICE =
  '<p><strong>Please note:</strong> this airport asks travellers to be at the counter <b>three hours</b> before departure.</p>'

export default function bookingActions(world: World): Actions {
  return {
    async 'FlightSearch/AirlineMessage'({ body }: Call) {
      await world.pause(400)
      // One adult will do for the search, since only the airports of the offers are read.
      const flights = findOffers(world, body.LowFareRequest, [0])
      const BookingConfirmationAlerts = flights.flatMap((flight, index) =>
        flight?.Destination === 'SXR' || flight?.Origin === 'SXR'
          ? { AlertId: `N${index + 1}`, AlertMessage: NOTICE, Return_Flight: index > 0 }
          : [],
      )
      return success({ BookingConfirmationAlerts })
    },

    async 'FlightBooking/RePrice'({ body, header }: Call) {
      await world.pause(1200)
      const { Trips, AirSearchRequest: search, ProcessID, GST_Input } = body
      const kinds = kindsOf(search)
      const found = findOffers(world, Trips, kinds)
      const to = found[0]?.Destination ?? ''
      // Leaves before either counter below has moved.
      if (to === 'VTZ') return noAnswer()
      // A guest's details come with the booking.
      if (to === 'IXE' && GST_Input && header.MobileNumber && !header.Customer_GST)
        return refused('GST details are missing', '5')
      // Counts the pricings of the same first flight within one process. The second one is what
      // makes a flight to AMD dearer.
      const times = world.count(`price of ${ProcessID} ${Trips[0]?.Flight_Key}`)
      // The discount comes off first, then the destination has its say: a total of 5000 with 200
      // off is 4800, and 5440 once COK has added 640. Flights not found pass through as they are
      // and are caught below.
      const priced = found.map((flight, index) => {
        if (!flight) return flight
        const off = instantOff(world, flight, Trips[index].Fare_Id, kinds, search?.Booking_Type)
        return (moves[to] ?? ((same) => same))(off ? withoutDeals(dearer(flight, -off)) : flight, times)
      })
      // Only the first pricing of a process is refused, so trying again succeeds.
      const isRefused = to === 'RPR' && world.count(`first price of ${ProcessID}`) === 1
      if (isRefused || priced.includes(null) || priced.includes(undefined))
        return supplierFailure({
          Error_Code: '0028',
          Error_Desc: 'This fare has just been sold out. Please choose another one.',
          Request_Id: `RP${1000 + times}`,
        })
      // A new key for each pricing that gets this far, shared by its flights. Entries of earlier
      // pricings are not overwritten.
      const key = `P${world.count('price')}`
      const AirRepriceResponses = priced.map((flight, index) => {
        // Only the chosen fare is stored. The sums made at booking read `Fares[0]` and would
        // otherwise take another fare's amounts.
        const Fares = flight!.Fares.filter(({ Fare_Id }) => Fare_Id === Trips[index].Fare_Id)
        const Flight = { ...flight!, Fares, Block_Ticket_Allowed: flight!.Airline_Code !== '6E' }
        world.prices.set(`${key} ${Flight.Flight_Key}`, Flight)
        return {
          Flight,
          Required_PAX_Details: kinds.map((kind) => requiredOf(flight!, Fares[0]!, kind)),
          Frequent_Flyer_Accepted: flight!.API_Id === 1,
          FareChanged: false,
          TimeChanged: false,
        }
      })
      // The responses travel as JSON text, which the client has to parse. Filler2 is the first
      // half of the keys in `world.prices` and has to come back as Search_Key.
      return success({
        Filler1: JSON.stringify({ AirRepriceResponses, Response_Header: {} }),
        Filler2: key,
        Filler3: null,
      })
    },
  }
}

/** On flights there everybody has to choose a meal. */
const mealsWanted = ['BHO', 'NAG']

/** Flights there are sold with the PANs of those who pay tax in India. */
const panCountries = ['TH']

/** Journeys abroad want a passport; some airlines at home a birth date. Special fares want to see who may have them. */
function requiredOf({ Segments, Airline_Code }: Flight, { ProductClassGroup }: Fare, Pax_type: number) {
  // Proof of a special fare is asked of adults only, even if children travel on the same fare.
  const isSoldAs = (group: string) => ProductClassGroup === group && Pax_type === 0
  const places = Segments.flatMap(({ Origin, Destination }) => [Origin, Destination])
  // An airport that is not served has the country '', which differs from 'IN' and so makes the
  // journey count as one abroad. A stop on the way counts like the ends.
  const countries = places.map((code) => servedAirport(code)?.country ?? '')
  const abroad = countries.some((country) => country !== 'IN')
  const asksBirthDate = abroad || Pax_type > 0 || Airline_Code === 'IX'
  // The meal depends on where the last segment lands, the PAN on all places of the journey and on
  // adults alone.
  return {
    Age: false,
    DOB: asksBirthDate,
    DefenceExpiryDate: isSoldAs('DEFENCE'),
    DefenceIssueDate: isSoldAs('DEFENCE'),
    DefenceServiceId: isSoldAs('DEFENCE'),
    First_Name: true,
    Gender: true,
    IdProof_Number: isSoldAs('SENIOR CITIZEN'),
    Last_Name: true,
    Mandatory_SSRs: mealsWanted.includes(Segments.at(-1)!.Destination) ? [MEALS] : null,
    Nationality: abroad,
    PanCard_No: Pax_type === 0 && countries.some((country) => panCountries.includes(country)),
    Passport_Expiry: abroad,
    Passport_Issuing_Country: abroad,
    Passport_Number: abroad,
    Pax_type,
    Student_Id: isSoldAs('STUDENT'),
    Title: true,
  }
}
