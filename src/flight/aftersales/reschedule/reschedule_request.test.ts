import { expect, test } from 'vitest'
import { testClient, traveller } from '../../../../standin/test_client'
import { TravelController } from '../../history/TravelController'
import { readReschedule } from './reschedule_record'
import { rescheduleFault, type MovingPart } from './RescheduleRequest'
import type { TicketTraveller } from '../ticket_selection'

/** A booking of the list with its reschedule open, everybody and the given parts ticked with their new days. */
async function changeTicket(reference: string, days: (string | undefined)[], options = {}) {
  const client = testClient({ signedIn: traveller, ...options })
  const screen = new TravelController(client.shell)
  await screen.start()
  await screen.OpenTicket(reference)
  const { reschedule } = screen
  reschedule.openFor(screen.TicketData!, screen.selected!)
  for (const passenger of reschedule.passengers) passenger.Selected = true
  reschedule.parts.forEach((part, index) =>
    Object.assign(part, { Selected: Boolean(days[index]), RescheduleDate: days[index] ?? '' }),
  )
  return { ...client, reschedule }
}

test.each([
  ['DEMO16', ['20/02/2027'], undefined, ['MAA DEL']],
  ['DEMO14', ['20/02/2027', '25/02/2027'], 'SPECIALROUNDTRIP', ['DEL GOI']],
  ['DEMO14', [undefined, '25/02/2027'], 'ONE_WAY', ['GOI DEL']],
])('%s moved to %s finds flights for what was ticked', async (reference, days, type, routes) => {
  const { reschedule, local, address } = await changeTicket(reference, days)
  await reschedule.SubmitTicketReschedule()
  const found = await readReschedule(local)
  expect(found).toMatchObject({ RefNo: reference, InstaReschedule: true })
  expect(found!.BookingType).toBe(type)
  expect(found!.TripDetails.map(({ Flights }) => `${Flights[0]!.Origin} ${Flights[0]!.Destination}`)).toEqual(
    routes,
  )
  expect(address.opened).toEqual(['#flights/Reschedule=1'])
})

test('what the airline refuses online goes to the staff with the same ticks', async () => {
  const { reschedule, sent } = await changeTicket('DEMO18', ['13/02/2027'])
  await reschedule.SubmitTicketReschedule()
  expect(reschedule.ShowOfflineResBtn).toBe(true)
  await reschedule.SubmitTicketReschedule()
  const requests = sent('FlightHistory/AirTicketRescheduleSearch').map((body) => body.lobjAirTicketReschedule)
  expect(requests.map(({ InstaReschedule }) => InstaReschedule)).toEqual([true, false])
  expect(requests[1].AirTicketRescheduleDetails).toEqual(requests[0].AirTicketRescheduleDetails)
})

test('a consent to split the booking holds for one request', async () => {
  const { reschedule, shell, sent } = await changeTicket('DEMO18', ['14/02/2027'])
  for (let round = 0; round < 2; round++) {
    const submitted = reschedule.SubmitTicketReschedule()
    while (!shell.dialogs.questions.length) await new Promise((resolve) => setTimeout(resolve))
    shell.dialogs.questions[0]!.answer(true)
    await submitted
  }
  const requests = sent('FlightHistory/AirTicketRescheduleSearch')
  expect(requests.map((body) => body.lobjAirTicketReschedule.OkToReschedule)).toEqual([
    false,
    true,
    false,
    true,
  ])
})

const part = (RescheduleDate: string, Selected = true) =>
  ({ Flight_Id: RescheduleDate, segments: [{ Segment_Id: 1 }], Selected, RescheduleDate }) as MovingPart
const person = (PaxType: string, Selected = true, Status = 'Live') =>
  ({ PassengerID: PaxType, PaxType, Selected, Status }) as TicketTraveller

test.each([
  [[part('12/05/2027')], [person('Adult')], ''],
  [[part('', false), part('10/05/2027')], [person('Adult')], ''],
  [
    [part('12/05/2027'), part('10/05/2027')],
    [person('Adult')],
    'Selected return reschedule date is lesser than ongoing reschedule date',
  ],
  [[part('')], [person('Adult')], 'Please choose a new travel date before proceeding.'],
  [
    [part('12/05/2027'), part('')],
    [person('Adult')],
    'Please choose a new travel return date before proceeding.',
  ],
  [[part('12/05/2027')], [person('Adult', false)], 'Please Select Segment and Passenger To Reschedule'],
  [
    [part('12/05/2027')],
    [person('Adult'), person('Infant', false)],
    'One infant should be Associated with One Adult',
  ],
  // A cancelled infant needs nobody, and another one may stay with an adult who cannot change.
  [[part('12/05/2027')], [person('Adult'), person('Infant', false, 'Cancelled')], ''],
  [[part('12/05/2027')], [person('Adult'), person('Adult', false, 'Confirmed'), person('Infant', false)], ''],
])('what is missing in a request is said (%#)', (parts, passengers, text) => {
  expect(rescheduleFault(parts, passengers)).toBe(text)
})
