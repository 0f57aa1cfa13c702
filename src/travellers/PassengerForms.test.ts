import { expect, test } from 'vitest'
import { testClient } from '../../standin/test_client'
import type { Passenger } from './passenger'
import type { RequiredFields } from './passenger_fields'
import { PassengerForms, type Journey } from './PassengerForms'

const journey: Journey = {
  adults: 2,
  children: 1,
  infants: 1,
  international: true,
  travelDate: '15/06/2025',
}
const row = (Pax_type: number, ...asked: (keyof RequiredFields)[]): RequiredFields => ({
  Pax_type,
  ...Object.fromEntries(asked.map((flag) => [flag, true])),
})
const people: Partial<Passenger>[] = [
  { Title: 'Mr', First_Name: 'Vikram', Last_Name: 'Rao', DOB: '05/11/1990' },
  { Title: 'Mrs', First_Name: 'Asha', Last_Name: 'Rao', DOB: '15/06/2013' },
  { Title: 'Miss', First_Name: 'Nila', Last_Name: 'Rao', DOB: '15/06/2023' },
  { Title: 'Mstr', First_Name: 'Arun ', Last_Name: 'Rao', DOB: '16/06/2023' },
]

/** A family whose forms are filled in. */
function family(details: Partial<Journey> = {}) {
  const client = testClient()
  const forms = new PassengerForms(client.shell, { ...journey, ...details })
  forms.PassengerDetail.forEach((form, index) => Object.assign(form.passenger, people[index]))
  return { ...client, forms }
}

test('there is one form for each traveller, which asks what any trip asks', () => {
  const { forms } = family()
  const asked = () => forms.PassengerDetail.map(({ name, fields }) => [name, fields.slice(3)])
  // Trips without a row for children, and with two for adults.
  forms.BuildPassengerDetails([[row(0, 'DOB'), row(0, 'DOB')], [row(0, 'Passport_Number')], null])
  expect(asked()).toEqual([
    ['Adult 1', ['DOB', 'Passport_Number']],
    ['Adult 2', ['DOB', 'Passport_Number']],
    ['Child 1', []],
    ['Infant 1', []],
  ])
  expect(forms.PassNameDetails).toEqual(['VIKRAM RAO', 'ASHA RAO', 'NILA RAO', 'ARUN RAO'])
  forms.BuildPassengerDetails([[0, 1, 2].map((type) => row(type, 'DOB'))])
  expect(forms.PassengerDetail[0]!.passenger.DOB).toBe('05/11/1990')
  expect(forms.check()).toBeUndefined()
})
