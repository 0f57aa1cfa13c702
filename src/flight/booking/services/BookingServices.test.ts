import { expect, test } from 'vitest'
import { until } from '../../../../standin/test_client'
import type { SearchCriteria } from '../../search_form/search_criteria'
import { chosenFlights } from '../booking_fixture'
import { FlightBookingCtrl } from '../FlightBookingCtrl'

const place = (Value: string) => ({ Name: `CITY (${Value})`, Value, Type: 'H' }) as const

async function family(to = 'BOM', stated: Partial<SearchCriteria> = {}) {
  const client = await chosenFlights({
    adults: 2,
    children: 1,
    infants: 1,
    tripType: 'ROUNDTRIP',
    returnDate: '20/02/2027',
    legs: [{ from: place('DEL'), to: place(to), date: '15/02/2027' }],
    ...stated,
  })
  const screen = new FlightBookingCtrl(client.shell)
  await screen.start()
  await until(() => expect(screen.services.SSRStatus).toBe(true))
  return { ...client, screen, services: screen.services, choice: screen.services.choice }
}

test('x', async () => {
  const { choice, services, screen } = await family()
  console.log(
    services.tabs.map((t) => t.SSR_TypeName),
    choice.SSRDetails.length,
    choice.SSRDetails.slice(0, 3),
  )
  console.log(choice.offersOf(1).map((o) => [o.id, o.way, o.options.length, o.traveller.name]))
  console.log(choice.offersOf(0).map((o) => [o.id, o.way, o.options.length, o.traveller.name]))
  screen.stop()
})
