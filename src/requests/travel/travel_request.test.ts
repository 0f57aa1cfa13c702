/*
 * Drives both request forms against a test client that answers for the agency, and checks what is
 * sent, what is told and what stays filled in. openRequest starts a form on a fixed day, and
 * openFilled adds one employee and one flight, so that a test fills in only what it is about.
 * Entries go in as from a screen: add() or edit() opens the sheet, the draft is changed, take()
 * stores it.
 */
import { expect, test } from 'vitest'
import type { HotelCity } from '@/refdata/hotel_cities'
import { agent, testClient, until } from '../../../standin/test_client'
import { HotelTravelrequestctrl } from './HotelTravelrequestctrl'
import { Travelrequestctrl } from './Travelrequestctrl'

/**
 * The Type isn't 'I', so trips between such places count as domestic. Name is what the record
 * sends as Origin or Destination.
 */
const city = (Value: string) => ({ Value, Name: `CITY ${Value} (${Value})`, Type: 'H' }) as const
const indigo = { Value: '6E', Name: 'IndiGo', AirlineType: 'LCC', Type: 'DOMESTIC' } as const

async function openRequest<R extends Travelrequestctrl | HotelTravelrequestctrl>(
  Request: new (shell: ReturnType<typeof testClient>['shell']) => R,
) {
  // Months count from 0, so this is noon on 31 January 2027. A new stay thus ends in the next
  // month, on 01/02/2027.
  const client = testClient({ signedIn: agent, now: () => new Date(2027, 0, 31, 12) })
  const request = new Request(client.shell)
  // Once this is done, kept input has been read, changes are being watched and the loading of the
  // airlines is over.
  await request.start()
  return { ...client, request }
}

/**
 * The order matters: add() overwrites the draft, and take() does nothing while the sheet is
 * closed.
 */
function addEmployee({ EmployeeDetails }: Pick<Travelrequestctrl, 'EmployeeDetails'>, name = 'Asha') {
  EmployeeDetails.add()
  EmployeeDetails.draft.passenger.First_Name = name
  EmployeeDetails.take()
}

async function openFilled() {
  const client = await openRequest(Travelrequestctrl)
  const { TripDetails } = client.request
  addEmployee(client.request)
  TripDetails.add()
  Object.assign(TripDetails.draft, { From: city('MAA'), To: city('DEL'), SelectedAirName: [indigo] })
  TripDetails.take()
  return client
}

test('a request names people, trips and deals as the agency reads them, and makes room for the next one', async () => {
  const { request, sent, shell } = await openFilled()
  const { EmployeeDetails, TripDetails, DealDetails } = request
  EmployeeDetails.edit(0)
  Object.assign(EmployeeDetails.draft.passenger, { DOB: '05/11/1990', Nationality: 'IN' })
  // Two numbers of the same airline must both stay. They go into the draft, and reach the list
  // with take().
  for (const FrequentFlyerNumber of ['F1', 'F2']) {
    Object.assign(EmployeeDetails.frequentFlyer, { AirLine_Code: 'AI', FrequentFlyerNumber })
    EmployeeDetails.frequentFlyer.AddNewFFN()
  }
  EmployeeDetails.take()
  TripDetails.edit(0)
  // Without isrttime the record would carry empty times, whatever these two hold.
  Object.assign(TripDetails.draft, { isrttime: true, ttimefrom: '09:05', ttimeto: '17:30' })
  TripDetails.take()
  DealDetails.add()
  Object.assign(DealDetails.draft, { Airline_Code: 'EK', Deal_Code: 'CORP' })
  DealDetails.take()
  const { ProcessID } = request

  await request.TravelSubmit()
  const [body] = sent('Trading/AddTravelRequest')
  // Arrays are compared in order, so this fixes the sequence of the fields as well as their names.
  // Header isn't part of submission(); sending adds it.
  expect(Object.keys(body!)).toEqual([
    'Header',
    'AirlineDealCodes',
    'Allowed_SSR',
    'Booking_Buget',
    'Budget_type',
    'DeviationType',
    'DeviationValue',
    'EmployedDetail',
    'TravelDetails',
    'ProjectCode',
    'CostCenter',
    'BookingPolicy',
    'TravelDeskDetails',
    'TripRequest_Id',
  ])
  const number = { Airline_Code: 'AI', Airline_Name: 'Air India' }
  // Dates go out with the month first: '05/11/1990' becomes '11/05/1990', and a passport date that
  // was never picked stays empty. Further fields are ignored here, but arrays must have the same
  // length.
  expect(body).toMatchObject({
    Header: { ProcessId: ProcessID, RetailerId: agent.user.RetailerId },
    AirlineDealCodes: [{ Airline_Code: 'EK', Deal_Code: 'CORP', Airline_Name: 'Emirates' }],
    Budget_type: 'PerPerson',
    DeviationType: 'P',
    BookingPolicy: 'Employee_To_Book',
    EmployedDetail: [
      {
        FirstName: 'Asha',
        DOB: '11/05/1990',
        Passport_Expiry: '',
        FrequentFlyer_Numbers: [
          { ...number, FF_Number: 'F1' },
          { ...number, FF_Number: 'F2' },
        ],
      },
    ],
    TravelDetails: [
      {
        AirlineFilter: '6E',
        Class_of_Travel: 'ECONOMY',
        Origin: 'CITY MAA (MAA)',
        Destination: 'CITY DEL (DEL)',
        TravelDate: '01/31/2027',
        TravelFromHour: '9:05 AM',
        TravelToHour: '5:30 PM',
      },
    ],
  })
  expect(shell.dialogs.messages).toMatchObject([{ text: 'Your Booking reference is', detail: 'TR1001' }])
  expect([EmployeeDetails, TripDetails, DealDetails].map(({ entries }) => entries)).toEqual([[], [], []])
  // The process ID is set once in the constructor, so clearing the form for the next request
  // leaves it alone.
  expect(request.ProcessID).toBe(ProcessID)
})

// The project code is all that differs in what is sent, and the test client picks its answer by
// it.
test.each([
  ['a refusal', 'refused', 'This project has no travel budget left.'],
  ['a lost answer', 'silent', 'we do not know whether'],
  ['an ended session', 'expired', 'Please log in'],
])('after %s the request is still there', async (_, projectcode, text) => {
  const { request, shell, told } = await openFilled()
  request.terms.projectcode = projectcode
  void request.TravelSubmit()
  const asked = () => shell.dialogs.questions.map((question) => question.text)
  // The text may come as a message or as a question, so both are gathered, and exactly one may
  // appear in all.
  await until(() => expect([...told(), ...asked()]).toEqual([expect.stringContaining(text)]))
  expect([request.EmployeeDetails.entries.length, request.TripDetails.entries.length]).toEqual([1, 1])
  expect(request.terms.projectcode).toBe(projectcode)
})

test('the next flight is the way back of the first under the same rules, which stay as they are', async () => {
  const { TripDetails } = (await openFilled()).request
  TripDetails.add()
  const { From, To, SelectedAirName } = TripDetails.draft
  expect([From?.Value, To?.Value, SelectedAirName]).toEqual(['DEL', 'MAA', [indigo]])
  // The new trip's From was the stored trip's To. If the sheet shared objects with the list, these
  // changes would alter the first trip as well.
  TripDetails.draft.SelectedAirName = []
  TripDetails.draft.From!.Name = 'Elsewhere'
  expect(TripDetails.entries).toMatchObject([{ To: city('DEL'), SelectedAirName: [indigo] }])
})

test('whoever goes back too early finds the request as it was, until it is sent', async () => {
  const { request, shell } = await openFilled()
  request.terms.projectcode = 'P1'
  // The watcher writes a little after the change, so a form opened at once could miss the code.
  await until(() => expect(shell.platform.run.read('TravelRequest')).toContain('P1'))
  const open = async (Request: typeof Travelrequestctrl | typeof HotelTravelrequestctrl) => {
    const again = new Request(shell)
    await again.start()
    return again
  }
  // The kept record names its action, so the hotel form ignores it. Starting that form writes
  // nothing, as its watcher waits for a change, and the flight form can still find the record.
  expect((await open(HotelTravelrequestctrl)).EmployeeDetails.entries).toEqual([])
  const again = await open(Travelrequestctrl)
  expect(again.TripDetails.entries).toEqual(request.TripDetails.entries)
  expect([again.EmployeeDetails.entries.length, again.terms.projectcode]).toEqual([1, 'P1'])
  await again.TravelSubmit()
  // Clearing changes the watched terms, so the record is overwritten with empty ones, not removed.
  await until(() => expect(shell.platform.run.read('TravelRequest')).not.toContain('P1'))
})

test('a double tap takes an entry once', async () => {
  const { DealDetails } = (await openRequest(Travelrequestctrl)).request
  DealDetails.add()
  Object.assign(DealDetails.draft, { Airline_Code: 'AI', Deal_Code: 'D1' })
  DealDetails.take()
  // The first call has closed the sheet, so this one returns before it touches the list.
  DealDetails.take()
  expect(DealDetails.entries).toHaveLength(1)
})

test('what a sheet shows changes nothing until it is taken, and a number that lacks its airline is not lost', async () => {
  const { EmployeeDetails } = (await openFilled()).request
  // The draft can be picked up before edit() because it stays the same object; its passenger is
  // replaced, so that is read from it afterwards.
  const { frequentFlyer, draft } = EmployeeDetails
  EmployeeDetails.edit(0)
  draft.passenger.First_Name = 'Nila'
  frequentFlyer.FrequentFlyerNumber = 'F1'
  // The number has no airline yet, so nothing is stored, not even the new name.
  EmployeeDetails.take()
  expect(frequentFlyer.faults).toEqual([{ field: 'AirLine_Code', text: 'Please enter the airline' }])
  expect(EmployeeDetails.entries[0]!.passenger.First_Name).toBe('Asha')
  frequentFlyer.AirLine_Code = 'AI'
  // The same call now adds the pending number to the draft, stores it with the name and closes the
  // sheet.
  EmployeeDetails.take()
  const { First_Name, FrequentFlyerDetails } = EmployeeDetails.entries[0]!.passenger
  expect([First_Name, FrequentFlyerDetails.length, EmployeeDetails.open]).toEqual(['Nila', 1, false])
})

// Adults add up over the rooms of a stay: [2, 2] needs 4 names, so 1 employee leaves 3 to enter
// and 5 are one too many. The last two rows have enough names and differ only in whether the
// policy needs a travel desk.
test.each<[{ adults: number[]; employees: number; policy?: string }, string[]]>([
  [{ adults: [2, 2], employees: 1 }, ['Please enter remaining 3 Employee Details']],
  [{ adults: [2, 2], employees: 5 }, ['Please remove 1 Employee Details']],
  [{ adults: [2], employees: 2, policy: 'Travel_Desk_To_Book' }, ['Atleast one Travel Desk should be added']],
  [{ adults: [2], employees: 2, policy: 'Personal_Booking' }, []],
])('hotel stays for %j', async ({ adults, employees, policy = 'Employee_To_Book' }, faults) => {
  const { request, sent } = await openRequest(HotelTravelrequestctrl)
  const { TripDetails } = request
  TripDetails.add()
  TripDetails.draft.From = { CityName: 'Chennai' } as HotelCity
  // Each room also has a child, who must not raise the number of names asked for.
  TripDetails.draft.rooms = adults.map((count) => ({ adults: count, ages: [5] }))
  TripDetails.take()
  // A further stay that is begun and left asks for nobody.
  TripDetails.add()
  TripDetails.open = false
  for (let count = 0; count < employees; count++) addEmployee(request)
  request.terms.bookingpolicy = policy
  await request.TravelSubmit()
  expect(request.faults.map(({ text }) => text)).toEqual(faults)
  // A fault ends TravelSubmit() before anything goes out.
  expect(sent('Trading/AddHotelTravelRequest')).toHaveLength(faults.length ? 0 : 1)
})

test('a hotel stay tells its rooms, and the next one starts on the same days with one room', async () => {
  const { request, sent, told } = await openRequest(HotelTravelrequestctrl)
  const { TripDetails } = request
  const From = { CityId: 1, CityName: 'Chennai, Tamil Nadu, India' } as HotelCity
  TripDetails.add()
  Object.assign(TripDetails.draft, { From, ttimefrom: '14:00', CheckOutDate: '03/02/2027' })
  // One adult and two children make 3 guests but need only one employee.
  TripDetails.draft.rooms = [{ adults: 1, ages: [5, 7] }]
  TripDetails.take()
  TripDetails.add()
  // The dates come from the draft shown last, while the city and the rooms start afresh.
  expect(TripDetails.draft).toMatchObject({ From: null, CheckOutDate: '03/02/2027', rooms: [{ ages: [] }] })
  addEmployee(request)
  await request.TravelSubmit()
  // The field is undefined until the form has been cleared once, and JSON drops undefined fields.
  expect(sent('Trading/AddHotelTravelRequest')[0]).not.toHaveProperty('Allowed_SSR')
  expect(sent('Trading/AddHotelTravelRequest')[0]).toMatchObject({
    TravelDetails: [
      {
        City: From.CityName,
        cityArray: { title: From.CityName, originalObject: From },
        CheckInDate: '01/31/2027',
        CheckOutDate: '02/03/2027',
        CheckInTime: '2:00 PM',
        No_Of_Rooms: 1,
        No_Of_Guests: 3,
        Star_Rating: 0,
        GuestDetails: [{ No_Of_Adult: 1, No_of_Child: 2, Child_Age: '5,7', Child2_Age: 7 }],
      },
    ],
  })
  // clear() asks for a stay without a last one, so the dates are today and tomorrow again, not
  // those just sent.
  expect(TripDetails.draft).toMatchObject({ CheckInDate: '31/01/2027', CheckOutDate: '01/02/2027' })

  // The next request is taken, too, with a room that nobody has touched.
  TripDetails.add()
  TripDetails.draft.From = From
  TripDetails.take()
  // One name is enough, as an untouched room holds a single guest.
  addEmployee(request)
  await request.TravelSubmit()
  expect(told()).toEqual(['Your Booking reference is', 'Your Booking reference is'])
})
