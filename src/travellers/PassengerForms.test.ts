/*
 * Fills the forms of a family and checks three things: which fields the trips' rows switch on,
 * which message each missing or wrong detail gives, and what goes into a request.
 * BuildPassengerDetails has to run before check() can ask for more than the basic fields, since it
 * sets the list of fields that a form judges. Ages and expiry dates are measured against the
 * journey's reference date, so the birth dates and papers used here lie right at the limits.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { screenDate } from '@/shell/dates'
import { testClient } from '../../standin/test_client'
import type { Passenger } from './passenger'
import type { RequiredFields } from './passenger_fields'
import { PassengerForms, type Journey } from './PassengerForms'

const journey: Journey = {
  adults: 2,
  children: 1,
  infants: 1,
  international: true,
  referenceDate: '15/06/2025',
}
const row = (Pax_type: number, ...asked: (keyof RequiredFields)[]): RequiredFields => ({
  Pax_type,
  ...Object.fromEntries(asked.map((flag) => [flag, true])),
})
/**
 * In the order of the forms: two adults, a child, an infant. On 15/06/2025 Asha turns 12 and is
 * just an adult, Nila turns 2 and is just a child, and Arun is still 1 until the next day. The
 * space after "Arun" has to be gone in names and requests.
 */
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
  // Cuts off the first three fields, so that a form shows what the rows added: nothing for the
  // child and the infant.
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
  // Building again replaces the lists of fields but not the passengers, so the birth date typed
  // before is still there.
  forms.BuildPassengerDetails([[0, 1, 2].map((type) => row(type, 'DOB'))])
  expect(forms.PassengerDetail[0]!.passenger.DOB).toBe('05/11/1990')
  expect(forms.check()).toBeUndefined()
})

const everything = [0, 1, 2].map((type) =>
  row(
    type,
    ...(['DOB', 'Age', 'Passport_Number', 'Passport_Expiry', 'DefenceServiceId'] as const),
    ...(['DefenceExpiryDate', 'DefenceIssueDate', 'Student_Id', 'IdProof_Number'] as const),
  ),
)
/**
 * Both expiry dates are one day after the journey, the earliest that passes: the table below has a
 * passport of 15/06/2025 refused.
 */
const papers: Partial<Passenger> = {
  Age: '1',
  Passport_Number: 'P1',
  Passport_Expiry: '16/06/2025',
  DefenceServiceId: 'D1',
  DefenceExpiryDate: '16/06/2025',
  DefenceIssueDate: '01/01/2020',
  Student_Id: 'S1',
  IdProof_Number: 'I1',
}

// Each row changes one field of one traveller, whose Pax_Id counts through all forms: 1 and 2 are
// adults, 3 the child, 4 the infant. Born on 16/06/2013 somebody is 11 on the journey, which is
// refused for an adult and accepted for the child.
test.each<[number, Partial<Passenger>, string | undefined]>([
  [1, {}, undefined],
  [1, { Title: '' }, 'Please Enter Pax Adult 1 Title'],
  [1, { First_Name: ' ' }, 'Please Enter Pax Adult 1 FirstName'],
  [4, { First_Name: '' }, 'Please Enter Pax Infant1 FirstName'],
  [3, { Last_Name: 'R' }, 'Please Enter Pax Child 1 LastName Two Character'],
  [1, { DOB: '' }, 'Please Select Pax Adult 1 Date Of Birth'],
  // On the day of the journey an infant is under 2, a child under 12.
  [2, { DOB: '16/06/2013' }, 'Please Select Pax Adult 2valid Date Of Birth'],
  [3, { DOB: '16/06/2023' }, 'Please Select Pax Child 1valid Date Of Birth'],
  [3, { DOB: '16/06/2013' }, undefined],
  [3, { DOB: '15/06/2013' }, 'Please Select Pax Child 1 Date of Birth Invalid Date'],
  [4, { DOB: '15/06/2023' }, 'Please Select Pax Infant 1 Date of Birth Invalid Date'],
  [4, { DOB: '05/06/2025' }, 'Please Select Pax Infant 1valid Date Of Birth'],
  [3, { Age: '' }, 'Please Enter Pax Child 1 Age'],
  [2, { Passport_Number: '' }, 'Please Enter Pax Adult 2 Passport_Number'],
  [2, { Passport_Expiry: '' }, 'Please Select Pax Adult 2 Passport Expiry Date'],
  [2, { Passport_Expiry: '15/06/2025' }, 'Please Select Pax Adult 2 Passport_Expiry Invalid Date'],
  [1, { DefenceServiceId: '' }, 'Please Enter Pax Adult 1 Defence Service Id'],
  [1, { DefenceExpiryDate: '' }, 'Please Select Pax Adult 1 Defence Expiry Date'],
  [1, { DefenceExpiryDate: '01/06/2025' }, 'Please Select Pax Adult 1 Defence Expiry Invalid Date'],
  [1, { DefenceIssueDate: '' }, 'Please Select Pax Adult 1 Defence Issue Date'],
  [1, { Student_Id: '' }, 'Please Enter Pax Adult 1 student Id'],
  [1, { IdProof_Number: '' }, 'Please Enter Pax Adult 1 IdProof Number'],
])('traveller %i with %o: %s', (Pax_Id, details, text) => {
  const { forms } = family()
  forms.BuildPassengerDetails([everything])
  // Everybody gets complete papers first, so that the changed detail is the single fault.
  for (const { passenger } of forms.PassengerDetail) Object.assign(passenger, papers)
  Object.assign(forms.PassengerDetail[Pax_Id - 1]!.passenger, details)
  expect(forms.check()).toBe(text)
  // The first key of the details names the expected field, so a row of the table should change one
  // field and no more.
  expect(forms.faults).toEqual(text ? [{ Pax_Id, field: Object.keys(details)[0], text }] : [])
})

test('two adults of one name are refused, and with children some airlines want adults of 17', () => {
  const { forms } = family({ airlines: ['QZ'] })
  // The names differ from the first adult's in upper and lower case alone, which still counts as
  // one name.
  Object.assign(forms.PassengerDetail[1]!.passenger, { First_Name: 'VIKRAM', Last_Name: 'rao' })
  forms.BuildPassengerDetails([[row(0, 'DOB')]])
  forms.check()
  // The message about names has several lines, of which the last is compared. Asha is 12 on the
  // journey: old enough in the other tests, too young where adults start at 17. Vikram, born in
  // 1990, passes.
  expect(forms.faults.map(({ field, text }) => [field, text.split('\n').at(-1)])).toEqual([
    ['Last_Name', '2- If Your Name is Mrs VIKRAM rao, You can book one pax as Mrs rao VIKRAM.'],
    ['DOB', 'Please Select Pax Adult 2valid Date Of Birth'],
  ])
})

test('whoever travels alone is told of no number, and a way back asks for a longer passport', () => {
  const { forms } = family({ adults: 1, children: 0, infants: 0, isAlone: true, isRoundTrip: true })
  const [form] = forms.PassengerDetail
  forms.BuildPassengerDetails([[row(0, 'DOB')]])
  // Alone, the age is that of today and not of the reference date, so a fixed date would not do.
  // Whoever turns 12 tomorrow is still 11 and no adult.
  const tomorrow = screenDate(dayjs().subtract(12, 'year').add(1, 'day'))
  const told = ['', tomorrow].map((DOB) => {
    form!.passenger.DOB = DOB
    return forms.check()
  })
  expect(told).toEqual([
    'Please Select Pax Adult  Date Of Birth',
    'Please Select Pax Adult valid Date Of Birth',
  ])
  // The same reference date lets a one-way passport pass from 16/06/2025 on.
  expect(forms.rangeOf('Passport_Expiry', form!).first).toBe('17/12/2025')
})

test('a request carries what was asked for, with the dates in its own form', () => {
  const { forms } = family()
  forms.BuildPassengerDetails([[row(0, 'DOB', 'PanCard_No'), row(2, 'Nationality')]])
  // Going through JSON drops properties that are undefined, so the checks below see what would
  // really be sent.
  const [first, , child, infant] = JSON.parse(JSON.stringify(forms.PushPassengerDetails())) as object[]
  expect(first).toEqual({
    Title: 'Mr',
    First_Name: 'Vikram',
    Last_Name: 'Rao',
    Gender: 'Male',
    DOB: '11/05/1990',
    Pancard_Number: '',
    PANVerified: false,
    Pax_type: 'ADT',
    Pax_Id: 1,
    Pan_Type: 'Personal',
    FrequentFlyerDetails: [],
  })
  expect(child).toMatchObject({ Title: 'Miss', Gender: 'Female', Pax_type: 'CHD', Pax_Id: 3 })
  // The child has no row, so no PAN is asked for and the kind of PAN is left out as well.
  expect(child).not.toHaveProperty('Pan_Type')
  expect(infant).toMatchObject({ First_Name: 'Arun', Nationality: 'IN', Pax_type: 'INF', Pax_Id: 4 })
  // For a seat map the infant, Pax_Id 4, drops out and the birth date stays day first: 05/11/1990
  // instead of the 11/05/1990 above.
  const seated = forms.PushPassengerDetails({ seatsOnly: true })
  expect(seated.map(({ Pax_Id }) => Pax_Id)).toEqual([1, 2, 3])
  expect(seated[0]).toMatchObject({ DOB: '05/11/1990' })
})
