// @vitest-environment jsdom
import { Quasar } from 'quasar'
import { expect, test } from 'vitest'
import { createApp, h, ref } from 'vue'
import { CL } from '@/localisation/localisation'
import { shellKey } from '@/shell/shell'
import { success } from '../../../standin/answers'
import { settled, testClient, until } from '../../../standin/test_client'
import type { Penalty } from '../search/flight_records'
import { sampleFare, sampleFlight } from '../search/sample_flights'
import FarePolicy from './FarePolicy.vue'

// Guards against a late answer: the flight changes while the first question is still open, and the
// answers then come in reverse order. What was asked for flight "a" must not replace what is shown
// for "b".
test('each flight shows its own charges, though their fares have one id', async () => {
  // Holds the resolver of each request, in the order asked, so that the test decides when each
  // answer arrives.
  const answers: ((charge: string) => void)[] = []
  const { shell } = testClient({
    actions: {
      'FlightSearch/AirlineChangrRule': async () => {
        const Value = await new Promise<string>((resolve) => answers.push(resolve))
        const row = { ValueType: 0, Value } as Penalty
        return success({ CancellationCharges: [row], RescheduleCharges: [] })
      },
    },
  })
  // The only thing that changes between the two questions; the fare id stays "F1", so a component
  // that watched the id alone would never ask again.
  const flight = ref('a')
  // Both lists of the fare are empty, which is what makes GetFlightChangeRule turn to the server.
  const app = createApp(() =>
    h(FarePolicy, {
      question: {
        fare: sampleFare(
          'F1',
          { CancellationCharges: [], RescheduleCharges: [] },
          { Flight_Key: flight.value },
        ),
        flight: sampleFlight(flight.value, {}),
        searchKey: 'S1',
        travelType: 'DOMESTIC',
      },
      tripType: 'ONE_WAY',
      segments: [],
    }),
  )
  app.use(Quasar).provide(shellKey, shell)
  app.config.globalProperties.CL = CL
  const page = document.createElement('div')
  app.mount(page)
  await until(() => expect(answers).toHaveLength(1))
  flight.value = 'b'
  await until(() => expect(answers).toHaveLength(2))
  answers[1]!('2222')
  await until(() => expect(page.textContent).toContain('2222'))
  answers[0]!('1111')
  // Gives the late answer time to do its harm; checked at once, the page would show "2222" in any
  // case.
  await settled()
  expect(page.textContent).toContain('2222')
  app.unmount()
})
