/*
 * Runs the group enquiry controller against a test client whose answers are set by each test. A
 * shared helper opens a form that would pass every check, a test then changes one thing, sends,
 * and looks at the requests, the messages told or the values left in the form. Requests are
 * deciphered with the same client's shell before they are compared.
 */
import { expect, test } from 'vitest'
import type { City } from '../search_form/search_criteria'
import { Data_Code } from '@/shell/ciphering'
import { noAnswer, refused, success } from '../../../standin/answers'
import { testClient, until, type TestClientOptions } from '../../../standin/test_client'
import { GroupBookingCtrl } from './GroupBookingCtrl'

const ACTION = 'FlightHistory/GroupBooking'
const city = (code: string, Type: City['Type'] = 'H'): City => ({ Name: `CITY (${code})`, Value: code, Type })

/** An enquiry that lacks nothing, from Chennai to Mumbai on the 15th. */
async function openForm(options?: TestClientOptions) {
  // Months count from 0, so today is 10 February 2027 and the trip on the 15th lies ahead. The
  // options come last and may replace this clock.
  const client = testClient({ now: () => new Date(2027, 1, 10), ...options })
  const form = new GroupBookingCtrl(client.shell)
  // Not awaited here; the dropdown flag is the last thing start sets, so waiting for it guarantees
  // that the airline table is there.
  void form.start()
  await until(() => expect(form.Airlinedropdown).toBe(true))
  const choose = (side: 'from' | 'to', one: City) => {
    form.trip.OpenAirCities(side)
    form.trip.CitySelected(one)
  }
  choose('from', city('MAA'))
  choose('to', city('BOM'))
  form.trip.SetDate('15/02/2027')
  Object.assign(form.Enquiry, {
    RequestorName: 'Asha Raman',
    RequestorEmail: 'asha@brellavon.com',
    RequestorMobile: '9840000001',
    NoofAdults: '12',
    Remarks: 'A school trip',
  })
  form.Enquiry.Travel.Night = true
  // Looks among the airlines offered for the route at the moment of the call, so an airline has to
  // be picked before the route changes to one that does not offer it.
  const airline = (code: string) => form.AirlineName.find(({ Value }) => Value === code)!
  // Reads the latest request; calling it before anything was sent fails.
  const enquiry = () => Data_Code<object>(client.shell, client.sent(ACTION).at(-1)!.lstrRequst)!
  return { ...client, form, choose, airline, enquiry }
}

// Entries are compared as lists because toEqual ignores the order of an object's members. The
// round trip is given no return date of its own, so the 15th is expected for both ways.
test('an enquiry travels enciphered, with its header inside', async () => {
  const { form, airline, enquiry, sent } = await openForm()
  form.trip.RBL_BookingType('ROUNDTRIP')
  form.Enquiry.selectedAirline = [airline('6E'), airline('AI')]
  form.Enquiry.Other_Airline = form.Enquiry.Travel.Morning = true
  await form.InsOfflineBooking()
  expect(Object.keys(sent(ACTION)[0]!)).toEqual(['lstrRequst'])
  // The server reads the members in this order.
  expect(Object.entries(enquiry())).toEqual(
    Object.entries({
      RequestorName: 'Asha Raman',
      RequestorEmail: 'asha@brellavon.com',
      RequestorMobile: '9840000001',
      RequestorAddress: '',
      NoofAdults: 12,
      NoofChilds: '0',
      NoofInfants: '0',
      Traveltype: 'D',
      Bookingtype: 'O',
      AirlineCode: '',
      FlightCode: 'AI$6E$Other$',
      Origin: 'CITY (MAA)',
      Destination: 'CITY (BOM)',
      FlexibilityTime: 'Morning [6am to 12pm]$Night [6pm to 12pm]$',
      ClassOnward: 'Economy',
      ClassReturn: 'Economy',
      OnwardDate: '02/15/2027',
      Returndate: '02/15/2027',
      FlexibilityPrice: 0,
      FlexibilityDate: 0,
      FlexibilityFlight: 0,
      UserRemarks: 'A school trip',
      Header: expect.objectContaining({ ProcessId: form.ProcessID }),
    }),
  )
})

test('chosen airlines are sent also when the route has come to offer others', async () => {
  const { form, airline, choose, enquiry } = await openForm()
  form.Enquiry.selectedAirline = [airline('QP')]
  choose('to', city('DXB', 'I'))
  // EK is put before QP on purpose: the expected "QP$EK$" shows that the table's order counts, not
  // the order of choosing.
  form.Enquiry.selectedAirline = [airline('EK'), ...form.Enquiry.selectedAirline]
  await form.InsOfflineBooking()
  expect(enquiry()).toMatchObject({ FlightCode: 'QP$EK$', Returndate: '' })
})

// Each row gives a name, the changed fields and the first fault expected. Six and seven travellers
// stand on either side of the limit.
test.for<[string, Partial<GroupBookingCtrl['Enquiry']>, string | undefined]>([
  ['nothing missing', {}, undefined],
  ['six travellers', { NoofAdults: '6' }, 'Minimum passenger should be more than 6 '],
  ['seven travellers', { NoofAdults: '7' }, undefined],
  ['no number of travellers', { NoofAdults: '' }, 'Minimum passenger should be more than 6 '],
  ['a text for a mail address', { RequestorEmail: 'asha' }, 'Please Enter Email'],
  ['a domain without a dot', { RequestorEmail: 'asha@home' }, 'Enter Valid Email'],
  [
    'no time of day',
    { Travel: { EarlyMorning: false, Morning: false, Afternoon: false, Night: false } },
    'Please Select Preferred Timing',
  ],
])('%s', async ([, changes, fault]) => {
  const { form, sent } = await openForm()
  // The copy is shallow, so the row with Travel replaces the whole object and with it the Night
  // that the helper ticked.
  Object.assign(form.Enquiry, changes)
  await form.InsOfflineBooking()
  expect(form.faults[0]?.text).toBe(fault)
  // A fault must keep the request from being sent; without one exactly one goes out.
  expect(sent(ACTION)).toHaveLength(fault ? 0 : 1)
})

test('a group may come back to where it started', async () => {
  const { form, choose, sent } = await openForm()
  // Origin and destination are now both MAA, which the trip's check has to let through for a
  // group.
  choose('to', city('MAA'))
  await form.InsOfflineBooking()
  expect(sent(ACTION)).toHaveLength(1)
})

test.for([
  ['acknowledged', () => success([{ Column2: 'We call you' }]), 'We call you', ''],
  ['refused', () => refused('Not for this day'), 'Not for this day', 'Asha Raman'],
  ['not answered', () => noAnswer(), 'we do not know whether', 'Asha Raman'],
] as const)('an enquiry that is %s', async ([, action, text, nameLeft]) => {
  const { form, told, sent } = await openForm({ actions: { [ACTION]: action } })
  // Two calls at once stand for a double click: one request and one message are expected, whatever
  // the answer.
  await Promise.all([form.InsOfflineBooking(), form.InsOfflineBooking()])
  expect(sent(ACTION)).toHaveLength(1)
  expect(told()).toEqual([expect.stringContaining(text)])
  // The name is emptied only by the acknowledged enquiry; after a refusal or no answer it stays
  // for another try. The destination stays in all three cases.
  expect(form.Enquiry.RequestorName).toBe(nameLeft)
  expect(form.trip.draft.legs[0]!.to?.Value).toBe('BOM')
})

test('the dates of a group follow its kind of trip', async () => {
  const { form } = await openForm()
  const dates = () => [form.trip.draft.legs[0]!.date, form.trip.draft.returnDate]
  form.trip.RBL_BookingType('ROUNDTRIP')
  expect(dates()).toEqual(['15/02/2027', '15/02/2027'])
  form.trip.ClearReturnDate()
  expect(dates()).toEqual(['15/02/2027', ''])
  // Going back to one way does not keep the 15th: the departure falls to the client's today, the
  // 10th.
  form.trip.RBL_BookingType('ONE_WAY')
  expect(dates()).toEqual(['10/02/2027', ''])
})
