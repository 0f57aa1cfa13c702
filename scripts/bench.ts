import type { AirSearchResponse } from '../src/flight/search/flight_records'
import { sampleCriteria } from '../src/flight/search/sample_flights'
import { addResult, startRun } from '../src/flight/search/search_run'
import { searchAnswer } from '../standin/flights/search_answer'

/**
 * Prints how long the client takes for what a traveller waits for, beside what the plan of the house allows.
 * The best of several tries counts: the others tell of the machine.
 */
const ANSWERS = 6
const FLIGHTS = 300
const FARES = 10
const TRIES = 40

/** Every thread finds the same flights, each with fares of its own: the most there is to merge. */
function busySearch(): AirSearchResponse[] {
  const request = {
    ThreadIndex: 0,
    InventoryType: 0,
    Adult_Count: 1,
    Child_Count: 0,
    Infant_Count: 0,
    Class_Of_Travel: 'ECONOMY',
    Booking_Type: 'ONE_WAY',
    TripInfo: [{ Origin: 'DEL', Destination: 'BOM', TravelDate: '02/15/2027' }],
  }
  const found = searchAnswer(request, '', new Date('2027-01-10T06:00:00Z'))
  const flights = new Map(found.TripDetails[0]!.Flights.map((flight) => [flight.Flight_Numbers, flight]))
  return Array.from({ length: ANSWERS }, (_, InventoryType) => ({
    ...found,
    TripDetails: [
      {
        Flights: [...flights.values()].slice(0, FLIGHTS).map((flight) => ({
          ...flight,
          InventoryType,
          Flight_Id: `${InventoryType} ${flight.Flight_Id}`,
          Fares: Array.from({ length: FARES }, (_, index) => {
            const fare = flight.Fares[index % flight.Fares.length]!
            const [detail] = fare.FareDetails
            const Total_Amount = detail!.Total_Amount + ((index * 37 + InventoryType * 11) % 400)
            return {
              ...fare,
              Fare_Id: `${fare.Fare_Id}.${InventoryType}.${index}`,
              FareDetails: [{ ...detail!, Total_Amount }],
            }
          }),
        })),
      },
    ],
  }))
}

function merge(answers: AirSearchResponse[]) {
  const pricing = { currencySymbol: '₹', maxDiscountCap: 50, signedIn: false }
  return answers.reduce(
    (run, response, request) => addResult(run, { request, response }),
    startRun(sampleCriteria(), 0, answers.length, pricing),
  )
}

function best(task: () => unknown): number {
  const times = Array.from({ length: TRIES }, () => {
    const start = performance.now()
    task()
    return performance.now() - start
  })
  return Math.min(...times)
}

// Records as a parser makes them.
const answers = JSON.parse(JSON.stringify(busySearch())) as AirSearchResponse[]
const print = (what: string, took: number, most: number) =>
  console.log(`${took.toFixed(0).padStart(5)} ms of ${most} ms  ${what}`)

print(
  `merging and ordering ${ANSWERS} answers of ${FLIGHTS} flights`,
  best(() => merge(answers)),
  100,
)
