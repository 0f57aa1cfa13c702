/*
 * Drives the three holiday controllers with a test client and looks at what they store, send, tell
 * and open. Answers can be replaced for each action. Handing the local store of one client to the
 * next plays a second visit, since the pages pass their data on through that store.
 */
import { expect, test } from 'vitest'
import { memoryStore } from '@/platform/storage'
import type { Action } from '../../../standin/agency'
import { noAnswer, refused, success } from '../../../standin/answers'
import { agent, testClient, traveller, until, type TestClientOptions } from '../../../standin/test_client'
import { HolidayController } from './HolidayController'
import { HolidaysEnquiryController } from './HolidaysEnquiryController'
import { ListingController } from './ListingController'
import { readDetails } from './package_details'

/**
 * start() is awaited, so the catalogue has come or failed before a test looks at the screen.
 */
async function openHome(options?: TestClientOptions) {
  const client = testClient(options)
  const home = new HolidayController(client.shell)
  await home.start()
  return { ...client, home }
}

test('the first visit shows the themes, the next one the whole catalogue', async () => {
  const { home, local } = await openHome()
  expect([home.ThemePage, home.catalogue?.PackageCategory[0]?.PackageCategory]).toEqual([true, 'Beaches'])
  // The first visit has written ThemeHoliday into this store. With a fresh one the themes would
  // show again.
  expect((await openHome({ local })).home.ThemePage).toBe(false)
})

test('a catalogue that does not come takes nothing away', async () => {
  // A first visit fills the store, so that the failing one has something to lose.
  const { local } = await openHome()
  const stored = local.read('PackageDetails')
  const { home, told } = await openHome({ local, actions: { 'Holiday/GetPackageInfo': noAnswer } })
  expect([home.loading, home.catalogue, told()]).toEqual([false, null, []])
  expect(local.read('PackageDetails')).toBe(stored)
})

test('agents see what they pay, travellers what everybody does', async () => {
  const prices = []
  // The last entry stands for nobody signed in, who gets the travellers' price.
  for (const signedIn of [agent, traveller, undefined]) {
    const { home } = await openHome({ signedIn })
    prices.push(home.price(home.catalogue!.BannerPackages[0]!))
  }
  expect(prices).toEqual(['13499', '14999', '14999'])
})

// The columns are the city, the page afterwards, showHotelResult and the texts shown. An empty
// city is a fault of the form. Leh is refused, which only clears the flag. Port Blair stays
// undecided, so the flag keeps its value and a message appears.
test.each([
  ['', '#Package', true, ['Please Enter City']],
  ['Goa', '#Listing', true, []],
  ['Leh', '#Package', false, []],
  ['Port Blair', '#Package', true, ['Please Try Again']],
])('a search for packages in "%s"', async (name, page, showHotelResult, texts) => {
  const { home, address, told } = await openHome({ href: 'http://localhost/#Package' })
  const city = home.catalogue!.PackageCity.find(({ CityName }) => CityName === name)
  home.From = String(city?.Cityid ?? '')
  await home.HotelSearch()
  const shown = [...home.faults.map(({ text }) => text), ...told()]
  expect([new URL(address.href()).hash, home.showHotelResult, shown]).toEqual([page, showHotelResult, texts])
})

/**
 * Ids are numbers in one place and texts in another on purpose: a strict comparison would lose
 * "Sands" or "Peaks" for type 4.
 */
const catalogue = {
  PackageTypes: [],
  Packages: [
    { PackageID: 1, PackageName: 'Sands', CategoryId: 15, TypeId: '4' },
    { PackageID: 2, PackageName: 'Peaks', CategoryId: '2', TypeId: 4 },
  ],
  PackageCategory: [{ PackageCategoryID: 15, PackageCategory: 'Beaches' }],
}

// The rows choose by category, by city, by type and by address. The city's packages come from
// HotelPackages, not from the catalogue. In the last row the address wins over the stored "0~15",
// and the title is empty because category 2 is not listed.
test.each([
  ['', '0~15', 'Beaches', ['Sands']],
  ['', '1~15~Goa', 'Goa', ['Palms']],
  ['', '2~4', '', ['Sands', 'Peaks']],
  ['?typeId=0~2', '0~15', '', ['Peaks']],
])('the listing at "%s" after the choice "%s"', async (query, PackageTypeID, title, names) => {
  const { shell } = testClient({
    href: `http://localhost/#Listing${query}`,
    local: memoryStore({
      PackageTypeID,
      PackageDetails: JSON.stringify(catalogue),
      HotelPackages: JSON.stringify([{ PackageID: 3, PackageName: 'Palms' }]),
    }),
  })
  const listing = new ListingController(shell)
  await listing.start()
  expect(listing.found?.title).toBe(title)
  expect(listing.found?.packages.map(({ PackageName }) => PackageName)).toEqual(names)
})

test.each([ListingController, HolidaysEnquiryController])(
  '%o leads back to the packages when nothing was chosen',
  async (Screen) => {
    // The text "undefined" counts as no choice. For the listing, PackageTypeID is missing
    // altogether.
    const { shell, address, sent } = testClient({ local: memoryStore({ PackageID: 'undefined' }) })
    // Awaiting this would hang, since start() waits for the dialog that is closed further down.
    void new Screen(shell).start()
    await until(() => expect(shell.dialogs.messages).toHaveLength(1))
    shell.dialogs.messages[0]!.close()
    await until(() => expect(address.href()).toContain('#Package'))
    expect(sent('Holiday/GetPackageDetailsInfo')).toEqual([])
  },
)

test('details are read whole, whatever their last line ends with', () => {
  const hotel = (HotelName: string, StarRating: number | string, Amount: number) => ({
    HotelName,
    StarRating,
    Amount,
  })
  // The policy mixes both kinds of line end and has a blank line, which must not become an entry.
  const about = {
    PackageID: 1,
    PackageName: 'Sands',
    Itinerary: '',
    CancellationPolicy: 'Free\r\n\nNothing back',
  }
  const details = readDetails({
    Table: [about],
    Table3: [{ Title: 'Day 1', ItineraryDesc: '' }],
    Table4: [hotel('A', 3, 100), hotel('B', '4', 200), hotel('C', '3', 300), hotel('D', -1, 400)],
  })!
  // Neither the empty itinerary nor the day without a text leaves an entry.
  expect(details.CancellationPolicy).toEqual(['Free', 'Nothing back'])
  expect(details.Itinerary).toEqual([])
  // 3 and "3" fall into one group, which shows the 100 of hotel A and not the 300 of C. A rating
  // of -1 counts as 0.
  expect(details.StarRatingsList).toMatchObject([
    { StarRating: 3, Amount: 100, hotels: [{ HotelName: 'A' }, { HotelName: 'C' }] },
    { StarRating: 4, Amount: 200 },
    { StarRating: 0, Amount: 400 },
  ])
})

const ENQUIRY = 'Holiday/CTPackageEnquiry'
const DETAILS = 'Holiday/GetPackageDetailsInfo'

/** The first package, and an enquiry that lacks nothing. */
async function openEnquiry(options?: TestClientOptions) {
  // The options come last, so a test can replace the address too.
  const client = testClient({ href: 'http://localhost/#Enquiry?PackageID=501', ...options })
  const screen = new HolidaysEnquiryController(client.shell)
  await screen.start()
  Object.assign(screen.enquiry, {
    Origin: 'Chennai',
    Destination: 'Goa',
    TravelDate: '25/12/2027',
    Name: 'Asha Raman',
    MobileNumber: '6840000001',
    Email: 'asha@brellavon.com',
  })
  return { ...client, screen }
}

test('an enquiry holds what was filled in, and nothing that nobody touched', async () => {
  const { screen, sent } = await openEnquiry()
  await screen.ProceedToBook()
  const { Header, ...body } = sent(ENQUIRY)[0]!
  expect(Header.ProcessId).toBe(screen.ProcessID)
  // Comparing entries also checks the order of the fields and would show a key holding undefined.
  // toEqual on plain objects overlooks both.
  expect(Object.entries(body)).toEqual(
    Object.entries({
      ProcessID: expect.any(String),
      SessionId: expect.any(String),
      B2CFlag: true,
      RetailerId: '',
      DistributorId: '',
      PackageId: '501',
      PackageName: 'Goa Beach Break',
      Origin: 'Chennai',
      Destination: 'Goa',
      TourType: '1',
      TravelDate: '12/25/2027',
      Name: 'Asha Raman',
      MobileNumber: '6840000001',
      Email: 'asha@brellavon.com',
      NoofNights: '3',
      NoofAdults: '1',
      NoofChild: '0',
    }),
  )
  expect(screen.sent).toEqual({ BookingRefNo: 'HOL7101' })
})

test('ages are asked for one child or two, and stay when there are fewer', async () => {
  const { screen, sent } = await openEnquiry()
  const { enquiry } = screen
  enquiry.displayChildAge('1')
  enquiry.Child1Age = '7'
  // Each step sets the count and then reads who is asked. Three children give an empty list, just
  // as none do.
  const asked = ['2', '3', '0'].map((count) => (enquiry.displayChildAge(count), enquiry.askedChildren))
  expect(asked).toEqual([[1, 2], [], []])
  // An explicit false has to arrive as "no", unlike a field left alone.
  enquiry.FlightBooked = false
  await screen.ProceedToBook()
  // Both ages are still sent with a count of "0", because a lower count does not clear them.
  expect(sent(ENQUIRY)[0]).toMatchObject({
    NoofChild: '0',
    Child1Age: '7',
    Child2Age: '1',
    FlightBooked: 'no',
  })
})

// The first number has ten digits but begins with 5, the second begins with 9 but has only nine
// digits.
test.each([
  ['Origin', ' ', 'Please Enter Origin'],
  ['TravelDate', '', 'Please Select Travel Date'],
  ['MobileNumber', '5840000001', 'Mobile number must start with number 6 or above'],
  ['MobileNumber', '984000000', 'Please provide an valid Mobile number.'],
  ['Email', 'asha@home', 'Please provide an valid email address.'],
])('an enquiry with the %s "%s" is not sent', async (field, value, text) => {
  const { screen, sent } = await openEnquiry()
  Object.assign(screen.enquiry, { [field]: value })
  await screen.ProceedToBook()
  // The exact list also proves that the other fields have no fault.
  expect(screen.enquiry.faults).toEqual([{ field, text }])
  expect(sent(ENQUIRY)).toEqual([])
})

test.each<[string, Action, string]>([
  ['refused', () => refused('Fully booked'), 'Fully booked'],
  ['not answered', noAnswer, 'we do not know whether'],
  ['met by an ended session', () => refused('', '100'), 'Please log in'],
])('an enquiry that is %s can be sent again', async (_, action, text) => {
  const { screen, shell, sent, told } = await openEnquiry({ actions: { [ENQUIRY]: action } })
  // Two calls without waiting play a double tap, and only one request may go out.
  void screen.ProceedToBook()
  void screen.ProceedToBook()
  // The text may come as a message or as a question, so both are collected.
  const asked = () => shell.dialogs.questions.map((question) => question.text)
  await until(() => expect([...told(), ...asked()]).toEqual([expect.stringContaining(text)]))
  expect([sent(ENQUIRY).length, screen.sent, screen.enquiry.Name]).toEqual([1, null, 'Asha Raman'])
})

test('an enquiry without the details of its package fetches them first, and says when they do not come', async () => {
  // The action reads this variable at each call, so the test can change the answer between steps.
  // undefined brings back the usual one.
  let answer: Action | undefined = noAnswer
  const { screen, sent, told } = await openEnquiry({
    actions: { [DETAILS]: (call, usual) => (answer ?? usual)(call) },
  })
  // Opening the screen without an answer tells nothing, whereas the blocking fetch that follows
  // does.
  expect(told()).toEqual([])
  await screen.ProceedToBook()
  // A success with an empty table means that the package is gone, which has its own message.
  answer = () => success({ Table: [] })
  await screen.ProceedToBook()
  expect(told()).toEqual(['Please Try Again', 'This package is no longer on offer.'])
  expect(sent(ENQUIRY)).toEqual([])
  answer = undefined
  await screen.ProceedToBook()
  // The form was kept through both failures, so the third try goes through without filling it in
  // again.
  expect(sent(ENQUIRY)).toHaveLength(1)
})

test('the itinerary is saved under the name of its package, in no other folder', async () => {
  const { screen, phone, sent } = await openEnquiry()
  // The slash in "../Goa" becomes "-", which keeps the file directly in Download. The PDF service
  // gets the same name without its ending.
  screen.details!.about.PackageName = '../Goa'
  await screen.GetPackageHtml()
  expect([...phone.files.keys()]).toEqual(['Download/..-Goa501.pdf'])
  expect(sent('pdfmaker/api/html2pdf/file')).toMatchObject([{ Filename: '..-Goa501' }])
})
