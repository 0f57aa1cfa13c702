/*
 * Follows saved travellers from the agency's list into the forms of a booking and through the
 * editor that adds, changes and deletes them. Ticking somebody in the list writes into the very
 * forms that the booking holds, so most results are read from the forms' names. The editor sends
 * its request and then has the list read again without waiting for it, which is why tests poll the
 * list after a save or a deletion. Flights, buses and hotels differ in who fits where and in what
 * is sent.
 */
import { expect, test } from 'vitest'
import { noAnswer, success } from '../../standin/answers'
import { agent, testClient, traveller } from '../../standin/test_client'
import { captionOf, newForm, newPassenger, titles, type TravellerForm } from './passenger'
import { PassengerForms } from './PassengerForms'
import { LADIES_ONLY, SavedTravellers } from './SavedTravellers'

/**
 * The default traveller counts when no argument is given at all. An object whose signedIn is
 * undefined replaces it, which is how the test below gets a guest.
 */
async function openList({ signedIn, ...client }: Parameters<typeof testClient>[0] = { signedIn: traveller }) {
  const booking = testClient({ signedIn, ...client })
  const forms = new PassengerForms(booking.shell, {
    adults: 2,
    children: 1,
    infants: 1,
    international: true,
    referenceDate: '15/06/2030',
  })
  const saved = new SavedTravellers(booking.shell, 1, { forms: forms.PassengerDetail, onwardAirline: 'AI' })
  await saved.FrequentPassengers()
  // Looks in the current list at each call, because reading it again may bring other objects. The
  // result can be undefined despite the exclamation mark, and the test of deleting relies on that.
  const named = (name: string) => saved.PassengerData.find(({ passenger }) => passenger.First_Name === name)!
  const tick = (name: string) => saved.ChangeChkState(named(name))
  return { ...booking, forms, saved, named, tick }
}

test('saved travellers fill the forms in the order of the list, and leave those that were typed', async () => {
  const { forms, tick, saved, named } = await openList()
  tick('Vikram')
  tick('Nila')
  expect(forms.PassNameDetails).toEqual(['VIKRAM RAMAN', '', 'NILA RAMAN', ''])
  // Asha stands before Vikram in the list, so she takes the first adult's form and he moves on to
  // the second. Ticking order does not count.
  tick('Asha')
  expect(forms.PassNameDetails.slice(0, 2)).toEqual(['ASHA RAMAN', 'VIKRAM RAMAN'])
  // Both adult forms are taken now, so a third adult cannot be ticked.
  expect(saved.canChange(named('Dinesh K'))).toBe(false)
  expect(forms.PassengerDetail.map(({ passenger }) => passenger.Title)).toEqual(['Ms', 'Mr', 'Miss', 'Mstr'])
  // Her saved numbers are for two airlines, AI and EK; the form receives the one of the onward
  // airline.
  expect(forms.PassengerDetail[0]!.passenger).toMatchObject({
    Nationality: 'IN',
    Passport_Number: 'P1234561',
    FrequentFlyerDetails: [{ AirLine_Code: 'AI', FrequentFlyerNumber: 'AI5501234' }],
  })

  // A name that is typed over a saved traveller's makes the form somebody else's.
  Object.assign(forms.PassengerDetail[0]!.passenger, { First_Name: 'Meena', Last_Name: 'Iyer' })
  expect(saved.isChosen(named('Asha'))).toBe(false)
  // Vikram was chosen, so this tick takes him out and frees the second form for Dinesh. Meena was
  // typed in and stays where she is.
  tick('Vikram')
  tick('Dinesh K')
  expect(forms.PassNameDetails.slice(0, 3)).toEqual(['MEENA IYER', 'DINESH K DSOUZA', 'NILA RAMAN'])
})

test.each([
  ['a guest', undefined, 0],
  ['somebody who signed in', agent, 1],
])('%s reads nobody else’s travellers', async (_who, signedIn, readings) => {
  const { saved, agency } = await openList({ signedIn })
  const calls = agency.calls.filter(({ action }) => action === 'Trading/GetPassengerDetails')
  // A guest causes no request at all, and so no message about an empty list either.
  expect(calls).toHaveLength(readings)
  for (const { body, request } of calls) {
    // Both the number in the request and the token belong to whoever is signed in, so the list
    // cannot be another user's.
    expect(body).toEqual({ Productid: 1, CustomerMobile: signedIn?.user.CustomerMobile })
    expect(request.headers.get('Authorization')).toBe(`bearer token-${signedIn?.user.CustomerMobile}`)
  }
  expect(saved.PassengerData).toEqual([])
  expect(saved.NoRecordFound).toBe(readings ? 'No saved passengers found' : '')
})

/** Places of other products, each with the types whom it takes. */
const placesOf = (places: [name: string, types: TravellerForm['types'], forWomen?: boolean][]) =>
  places.map(([name, types, forWomen], index) =>
    newForm({
      Pax_Id: index + 1,
      name,
      types,
      forWomen,
      titles: titles.ADT,
      longestName: 25,
      fields: ['Title', 'First_Name', 'Last_Name'],
      empty: { ...newPassenger('ADT', 'IN'), Title: 'Mr' },
    }),
  )
/**
 * The odd rows are deliberate: "Mr." with a point has to match the title "Mr", and Uma has no
 * type, so she fits just where a place takes the empty type. The Passengerid is the index,
 * starting at 0.
 */
const rows = [
  ['Asha', 'Ms', 'Adult'],
  ['Vikram', 'Mr.', 'Adult'],
  ['Ravi', 'Mr', 'Adult'],
  ['Arun', 'Mstr', 'Child'],
  ['Uma', 'Mrs', null],
  ['Baby', 'Miss', 'Infant'],
].map(([Firstname, Title, PassengerType], Passengerid) => ({ Passengerid, Firstname, Title, PassengerType }))

/**
 * The places stand in for a booking's forms, and the agency answers with the rows above. The
 * mobile number comes from a function here instead of from the signed-in user.
 */
function otherProduct(Productid: 2 | 3, ...places: Parameters<typeof placesOf>[0]) {
  const client = testClient({
    signedIn: agent,
    actions: { 'Trading/GetPassengerDetails': () => success({ Table: rows }) },
  })
  const forms = placesOf(places)
  const saved = new SavedTravellers(client.shell, Productid, { forms, customerMobile: () => '9840000001' })
  const tick = (name: string) =>
    saved.ChangeChkState(saved.PassengerData.find(({ passenger }) => passenger.First_Name === name)!)
  const names = () => forms.map(({ passenger }) => `${passenger.Title} ${passenger.First_Name}`.trim())
  const groups = () => saved.groups.map(({ name, travellers }) => `${name} ${travellers.length}`)
  return { ...client, forms, saved, tick, names, groups }
}

test('hotel guests are put into the rooms, adults and children apart', async () => {
  const { forms, saved, tick, names, groups, sent } = otherProduct(
    3,
    ['Room 1, Adult 1', ['ADT']],
    ['Room 1, Child 1', ['CHD']],
    ['Room 2, Adult 1', ['ADT']],
  )
  await saved.FrequentPassengers()
  expect(sent('Trading/GetPassengerDetails')).toEqual([{ Productid: 3, CustomerMobile: '9840000001' }])
  // Uma, without a type, and the infant fit no room and are not offered: six rows give three
  // adults and one child.
  expect(groups()).toEqual(['Adult 3', 'Child 1'])
  forms[0]!.passenger.First_Name = 'Typed'
  tick('Vikram')
  tick('Arun')
  // The typed name keeps Room 1, so Vikram goes to the next adult's place in Room 2. Arun's "Mstr"
  // becomes "Mr", as these places offer the titles of adults.
  expect(names()).toEqual(['Mr Typed', 'Mr Arun', 'Mr Vikram'])
  expect(captionOf(forms[2]!)).toBe('Room 2, Adult 1')
})

test('bus seats take everybody but infants, and those for women no man', async () => {
  const { saved, tick, names, groups, told } = otherProduct(
    2,
    ['Seat U12', ['ADT', 'CHD', '']],
    ['Seat 4', ['ADT', 'CHD', ''], true],
    ['Seat 5', ['ADT', 'CHD', ''], true],
  )
  await saved.FrequentPassengers()
  // All but the infant: the empty type among a seat's types lets Uma in, too.
  expect(groups()).toEqual(['Passenger 5'])
  tick('Asha')
  expect(names()).toEqual(['Ms Asha', 'Mr', 'Mr'])
  // Seats 4 and 5 are for women, so Asha has to give up U12 to make room for Vikram. Filling the
  // seats simply in order of ticking would turn him away.
  tick('Vikram')
  expect(names()).toEqual(['Mr Vikram', 'Ms Asha', 'Mr'])
  // The one seat for a man is taken. Arun is refused with a message and the others keep their
  // seats, as the names after the next tick show.
  tick('Arun')
  expect(told()).toEqual([LADIES_ONLY])
  tick('Uma')
  expect(names()).toEqual(['Mr Vikram', 'Ms Asha', 'Mrs Uma'])
})

test('a list that does not come leaves the last one, and the chosen stay chosen', async () => {
  // One answer for the reading in openList; the next reading finds the array empty and gets no
  // answer.
  const answers = [success({ Table: [{ Passengerid: 1, Firstname: 'Asha', PassengerType: 'Adult' }] })]
  const { saved, named, tick } = await openList({
    signedIn: traveller,
    actions: { 'Trading/GetPassengerDetails': () => answers.pop() ?? noAnswer() },
  })
  tick('Asha')
  await saved.FrequentPassengers()
  // The flag for reading has to be reset after a failure as well, and the old list is kept instead
  // of being emptied.
  expect(saved).toMatchObject({ reading: false, PassengerData: [{ Passengerid: 1 }] })
  expect(saved.isChosen(named('Asha'))).toBe(true)
})

test('a traveller is saved in the server’s form, and a refused one stays in the editor', async () => {
  const { saved, sent, told } = await openList()
  const { editor } = saved
  editor.AddPassengerDetails()
  Object.assign(editor.form.passenger, {
    First_Name: 'Refused',
    Last_Name: 'R',
    Passport_Issuing_Country: 'LK',
  })
  // The check fails before anything is sent: no title, a last name of one letter and no birth
  // date. So the message further down is the first from the agency.
  await editor.Submit()
  expect(editor.faults.map(({ text }) => text)).toEqual([
    'Please Select Title',
    'Minumum of 2 charecters should be provided.',
    'Please Select DOB',
  ])
  Object.assign(editor.form.passenger, { Title: 'Mrs', Last_Name: 'Rao', DOB: '05/09/1990' })
  editor.form.passenger.FrequentFlyerDetails.push({ AirLine_Code: 'AI', FrequentFlyerNumber: 'AI1' })
  await editor.Submit()
  expect(told()).toEqual(['A passenger with this passport number is saved already.'])
  expect(editor).toMatchObject({ open: true, form: { passenger: { First_Name: 'Refused' } } })

  editor.form.passenger.First_Name = 'Usha'
  await editor.Submit()
  // The dates go out month first, so 05/09/1990 becomes 09/05/1990. The nationality is sent as a
  // country's name, the issuing country as its code. Pax_Flag 1 with PassengerId 0 stands for
  // somebody new.
  expect(sent('Trading/AddPassengerDetails').at(-1)).toEqual({
    Productid: 1,
    CustomerMobile: '9840000001',
    PassengerDetails: [
      {
        PaxTitle: 'Mrs',
        PaxFirstName: 'Usha',
        PaxLastName: 'Rao',
        PaxGender: 'Female',
        PaxDOB: '09/05/1990',
        PaxNationality: 'INDIA',
        PaxPassport_Number: '',
        PaxPassport_Expiry: '',
        Paxpassport_Issu: 'LK',
        PassType: '',
      },
    ],
    Pax_Flag: 1,
    PassengerId: 0,
    FRequentFlyerDetail: [{ AirlineCode: 'AI', FFNumber: 'AI1' }],
  })
  expect(editor.open).toBe(false)
  // Submit starts the reading of the list without awaiting it, so the new traveller turns up a
  // little later.
  await expect.poll(() => saved.PassengerData.at(-1)?.passenger.First_Name).toBe('Usha')
  editor.AddPassengerDetails()
  // Opening the editor for somebody new loads an empty passenger, so nothing of Usha is left in
  // the form.
  expect(editor).toMatchObject({ PassengerID: 0, form: { passenger: { First_Name: '', DOB: '' } } })
})

test('a traveller whose answer was lost is saved once, and others can be changed meanwhile', async () => {
  let isConnected = true
  const { shell, saved, sent, named } = await openList({
    signedIn: traveller,
    actions: {
      'Trading/AddPassengerDetails': async (call, usual) => (await usual(call), noAnswer()),
      'Trading/GetPassengerDetails': (call, usual) => (isConnected ? usual(call) : noAnswer()),
    },
  })
  const { editor } = saved
  editor.AddPassengerDetails()
  const usha = { Title: 'Mrs', First_Name: 'Usha', Last_Name: 'Rao', DOB: '05/09/1990' }
  Object.assign(editor.form.passenger, usha)
  await editor.Submit()
  const editing = editor.EditPassengerDetails(named('Asha'))
  // EditPassengerDetails waits for this answer, so its promise may be awaited only afterwards.
  shell.dialogs.questions[0]!.answer(true)
  await editing
  await editor.Submit()
  // Changing a known traveller is not held up by the lost answer, and it does not clear the mark
  // that somebody new may have been saved.
  expect(sent('Trading/AddPassengerDetails').at(-1)).toMatchObject({ PassengerId: 501 })

  editor.AddPassengerDetails()
  Object.assign(editor.form.passenger, usha)
  // Assigns the outer variable that the agency's action reads. First the list does not come, so
  // Submit sends nothing and the editor stays open. Then the list comes with Usha in it, and the
  // editor closes without saving her again.
  for (isConnected of [false, true]) {
    expect(editor.open).toBe(true)
    await editor.Submit()
  }
  expect([editor.open, Boolean(named('Usha'))]).toEqual([false, true])
  // One request for Usha and one for Asha; the two later attempts added none.
  expect(sent('Trading/AddPassengerDetails')).toHaveLength(2)
})

test('an edited traveller keeps the frequent-flyer numbers, and a deleted one is gone', async () => {
  const { shell, saved, forms, named, tick, sent } = await openList()
  tick('Asha')
  forms.PassengerDetail[0]!.passenger.Student_Id = 'S1'
  // The argument is evaluated first, so the question is already open when it is answered here.
  const agreed = async (doing: Promise<void>) => {
    shell.dialogs.questions[0]!.answer(true)
    await doing
  }
  await agreed(saved.editor.EditPassengerDetails(named('Asha')))
  Object.assign(saved.editor.form.passenger, { Last_Name: 'Iyer', Passport_Number: 'N7654321' })
  // The editor works on a copy, so the list shows the old name until the change is saved and read
  // again.
  expect(named('Asha').passenger.Last_Name).toBe('Raman')
  await saved.editor.Submit()
  // Pax_Flag 2 marks a change. Both airline numbers go along although the editor did not touch
  // them.
  expect(sent('Trading/AddPassengerDetails')[0]).toMatchObject({
    Pax_Flag: 2,
    PassengerId: 501,
    FRequentFlyerDetail: [{ AirlineCode: 'AI' }, { AirlineCode: 'EK' }],
  })
  await expect.poll(() => named('Asha').passenger.Last_Name).toBe('Iyer')
  // The booking follows, too, but for what was typed into its form.
  expect(forms.PassengerDetail[0]!.passenger).toMatchObject({
    Last_Name: 'Iyer',
    Passport_Number: 'N7654321',
    Student_Id: 'S1',
  })

  await agreed(saved.editor.DeletePassengerDetails(named('Asha')))
  expect(sent('Trading/AddPassengerDetails')[1]).toMatchObject({
    Pax_Flag: 3,
    PaxFirstName: 'Asha',
    PaxNationality: 'INDIA',
    Paxpassport_Issu: 'IN',
  })
  await expect.poll(() => named('Asha')).toBeUndefined()
  // Deleting somebody from the list leaves the booking's form as it was filled.
  expect(forms.PassNameDetails[0]).toBe('ASHA IYER')
})

const usha = { Title: 'Mrs', First_Name: 'Usha', Last_Name: 'Rao', DOB: '05/09/1990' }
const noPassport = { PaxPassport_Number: '', PaxPassport_Expiry: '', Paxpassport_Issu: '' }
// Product 2 sends empty passport fields for adding and deleting alike. Product 3 sends the issuing
// country of somebody new and the saved passport number of the one deleted.
test.each([
  [2, { ...noPassport, PassType: 'Adult' }, noPassport],
  [3, { Paxpassport_Issu: 'IN', PassType: '' }, { PaxPassport_Number: 'P1234561', PassType: '' }],
] as const)('product %i has no airline numbers of its travellers', async (product, added, deleted) => {
  const { shell, sent } = testClient({ signedIn: traveller })
  // No forms are needed, as the editor works on a form of its own.
  const saved = new SavedTravellers(shell, product, { forms: [] })
  await saved.GetPassenger()
  const { editor } = saved
  editor.AddPassengerDetails()
  Object.assign(editor.form.passenger, usha)
  await editor.Submit()
  const deleting = editor.DeletePassengerDetails(saved.PassengerData[0]!)
  shell.dialogs.questions[0]!.answer(true)
  await deleting
  expect(sent('Trading/AddPassengerDetails')).toMatchObject([{ PassengerDetails: [added] }, deleted])
})

test('a passport is saved with its date as the server writes it', async () => {
  const { saved, sent } = await openList()
  const { editor } = saved
  editor.AddPassengerDetails()
  // The first of June: sent day first, 01/06/2033 would pass for the sixth of January.
  Object.assign(editor.form.passenger, usha, { Passport_Number: 'N1234567', Passport_Expiry: '01/06/2033' })
  await editor.Submit()
  expect(sent('Trading/AddPassengerDetails').at(-1)!.PassengerDetails).toMatchObject([
    { PaxPassport_Expiry: '06/01/2033' },
  ])
})
