/*
 * Follows a quote from the choice of a type to the chosen plan, and checks what is sent, shown and
 * kept on the way. `pick` makes a client and asks for the first coverage; `openQuote` then builds
 * the quote's screen from what the purchase holds. Calling `openQuote` again on the same client
 * therefore shows what has been stored, not what an earlier screen remembers. The expected dates
 * rest on a clock that stands at 1 January 2027, except where a test moves it.
 */
import { expect, test } from 'vitest'
import { forgetUser } from '@/account/logout'
import { success } from '../../standin/answers'
import { agent, testClient, traveller, until, type TestClientOptions } from '../../standin/test_client'
import { readPurchase } from './insurance_record'
import { InsuranceBookingctrl } from './proposal/InsuranceBookingctrl'
import { InsurancePremiumctrl } from './quote/InsurancePremiumctrl'
import { InsuranceSearchctrl } from './quote/InsuranceSearchctrl'

const COVERAGE = 'InsuranceCalculate/CoverageDetails'
const now = () => new Date('2027-01-01T10:00:00')

/** Picks a traveller type, or a trip type with `option` 0. */
async function pick(type: number, option: number, options: TestClientOptions = {}) {
  const client = testClient({ now, ...options })
  const search = new InsuranceSearchctrl(client.shell)
  search.start()
  await search.GetCoveragePremium(type, option)
  return { ...client, search }
}

function openQuote({ shell }: Pick<ReturnType<typeof testClient>, 'shell'>) {
  const screen = new InsurancePremiumctrl(shell)
  screen.start()
  return { screen, quote: screen.quote! }
}

// The columns after the name are the picked number, the option, and the trip and traveller type
// expected in the request. Picking trip 2820 brings traveller 2817 along, while the super senior
// 2816 gets trip 2 instead of 2820.
test.each([
  ['a trip to Asia', 2820, 0, '2820', '2817'],
  ['a senior', 2819, 1, '2820', '2819'],
  ['a super senior', 2816, 1, '2', '2816'],
])('%s is quoted with the first that goes with it', async (_, type, option, Trip_Type, Traveller_Type) => {
  const { sent, address } = await pick(type, option)
  expect(sent(COVERAGE)[0].CoverageDetails).toEqual({
    Indian_Citizen: 'true',
    Traveller_Type,
    Trip_Type,
    UniversityDetail: {},
    CourseDetail: {},
  })
  expect(address.opened).toEqual(['#InsurancePremium'])
})

test('an insurer that refuses says why, and another type can be picked', async () => {
  const { told, shell, search } = await pick(2837, 1)
  expect(told()).toEqual(['0071.The insurer is closed for maintenance'])
  expect(shell.dialogs.messages[0]!.detail).toBe('HTTP 503')
  // The lists have to survive the refusal, and no purchase may be left behind by it.
  expect(search.TripTypeList.map(({ id }) => id)).toEqual([2, 1])
  expect(readPurchase(shell)).toBeNull()
})

test('a student is asked for the university, and the plans are those of what was filled in', async () => {
  const client = await pick(2821, 1)
  const { screen, quote } = openQuote(client)
  screen.ChangeEndDate('20')
  // Nobody knows yet from when.
  expect(quote.Travel_End_Date).toBe('31/01/2027')
  // Nothing is filled in but the number of days, so every missing field is named and no request
  // goes out.
  await screen.CalculatePremium()
  expect(screen.faults.map(({ field }) => field)).toEqual([
    'Travel_Start_Date',
    'birth',
    'universityName',
    'courseDuration',
    'noOfSems',
  ])
  // The 20 days typed earlier count now: from 10 February, in a month of 28 days, they end on 2
  // March.
  screen.fnFromDatecng('10/02/2027')
  expect([quote.Travel_End_Date, screen.disableEndDate]).toEqual(['02/03/2027', true])
  Object.assign(quote, {
    StudentDOB: '05/11/2004',
    universityName: 'Leeds',
    courseDuration: '2',
    noOfSems: '4',
  })
  // This one request is from `pick`: neither the calculation with faults nor the filling in has
  // sent another.
  expect(client.sent(COVERAGE)).toHaveLength(1)

  await screen.CalculatePremium()
  // Dates are typed day first and sent month first: 05/11/2004 becomes 11/05/2004.
  expect(client.sent(COVERAGE)[1].CoverageDetails).toMatchObject({
    DOB: '11/05/2004',
    Travel_Start_Date: '02/10/2027',
    Travel_End_Date: '03/02/2027',
    Trip_Type: 2,
    UniversityDetail: { universityName: 'Leeds' },
    CourseDetail: { courseDuration: '2', noOfSems: '4' },
  })
  expect(screen.ShowPremiumSelect).toBe(true)
  // The plans belong to the values they were calculated for, so a change to the quote hides them
  // until the next calculation.
  quote.IsSportsActivities = 'true'
  quote.SportsActivities = ['Judo']
  expect(screen.ShowPremiumSelect).toBe(false)

  // A failed calculation brings no plans, and takes nothing that was filled in.
  screen.ChangeEndDate('404')
  await screen.CalculatePremium()
  expect(client.told()).toEqual(['No insurer covers a journey of that length.'])
  expect(screen.ShowPremiumSelect).toBe(false)
  // A second screen reads the quote from the purchase, which shows that the failure has left the
  // stored values alone too.
  expect(openQuote(client).quote).toEqual(quote)
})

test('the price of a plan leads to its proposal, and another plan can be chosen after that', async () => {
  const client = await pick(2817, 1, { signedIn: traveller })
  const { screen, quote } = openQuote(client)
  expect(quote.Customer_Mobile).toBe('9840000001')
  Object.assign(quote, { Customer_Mobile: '9840000077', DOB: '05/11/1990', Email: 'asha@brellavon.com' })
  screen.fnFromDatecng('10/01/2027')
  screen.ChangeEndDate('5')
  await screen.CalculatePremium()
  // A plan that is refused leaves the others on offer: the next one is selected without a new
  // calculation.
  await screen.SelectPremium('Explorer Max')
  expect(client.told()).toEqual(['0071.This plan is not sold any more.'])
  await screen.SelectPremium('Explorer Plus')
  expect(client.address.opened.at(-1)).toBe('#InsuranceBooking')
  expect(readPurchase(client.shell)).toMatchObject({
    TripName: 'ASIA',
    TravellerName: 'INDIVIDUAL',
    Email: 'asha@brellavon.com',
    PremiumDetailsList: { PremiumDetail: { PlanName: 'Explorer Plus' } },
  })
  // The number typed by hand has to win over that of the signed-in traveller, which filled the
  // field at first.
  const again = openQuote(client)
  expect(again.quote.Customer_Mobile).toBe('9840000077')
  expect(again.screen.ShowPremiumSelect).toBe(true)

  // For another quote the plan has no price yet, whichever way leads to its proposal.
  again.screen.ChangeEndDate('50')
  // A new calculation drops the price of the plan chosen before, so the proposal sends the
  // traveller back to the quote.
  await again.screen.CalculatePremium()
  await new InsuranceBookingctrl(client.shell).start()
  expect(client.address.opened.at(-1)).toBe('#InsurancePremium')
})

// One answer has no `PremiumDetail` at all, the other a price of '0'. As text that is truthy, so
// it has to be caught as a number.
test.each([{}, { PremiumDetail: { PlanName: 'Explorer Plus', Gross_PremiumValue: '0' } }])(
  'a plan without a price is not sold: %j',
  async (premium) => {
    const actions = { 'InsurancePremium/PremiumDetails': () => success({ Premium_Key: '1', ...premium }) }
    const client = await pick(2817, 1, { actions })
    const { screen, quote } = openQuote(client)
    Object.assign(quote, { Customer_Mobile: '9840000077', DOB: '05/11/1990' })
    screen.fnFromDatecng('10/01/2027')
    screen.ChangeEndDate('5')
    await screen.CalculatePremium()
    await screen.SelectPremium('Explorer Plus')
    expect(client.told()).toEqual(['Please Try Again'])
    expect(readPurchase(client.shell)!.PremiumDetailsList).toBeUndefined()
  },
)

test('a family that began as an individual chooses its last day', async () => {
  const { screen, quote } = openQuote(await pick(2817, 1))
  screen.fnFromDatecng('10/03/2027')
  expect([quote.Travel_End_Date, screen.disableEndDate]).toEqual(['10/03/2027', true])
  screen.LoadTripTypes('2818')
  expect(screen.disableEndDate).toBe(false)
  // Where the last day follows, an earlier first day takes it along.
  screen.LoadTripTypes('2817')
  screen.ChangeEndDate('5')
  // The five days are kept when the first day moves: from 1 March they end on 6 March.
  screen.fnFromDatecng('01/03/2027')
  expect(quote.Travel_End_Date).toBe('06/03/2027')
})

test('somebody aged 70 is a senior until the birthday that makes a super senior', async () => {
  const senior = openQuote(await pick(2819, 1)).screen.birthDates
  const superSenior = openQuote(await pick(2816, 1)).screen.birthDates
  // Whoever was born on 02/01/1956 turns 71 tomorrow and is still a senior; born a day earlier,
  // they are 71 today. The two ranges meet without a gap or an overlap.
  expect([senior.first, senior.last]).toEqual(['02/01/1956', '01/01/1966'])
  expect([superSenior.first, superSenior.last]).toEqual(['01/01/1937', '01/01/1956'])
})

test('plans for a day that has passed meanwhile are not sold', async () => {
  let time = now()
  // The function reads `time` at each call, so the assignment below moves the running client past
  // midnight.
  const client = await pick(2817, 1, { now: () => time })
  const { screen, quote } = openQuote(client)
  quote.DOB = '05/11/1990'
  screen.fnFromDatecng('01/01/2027')
  screen.ChangeEndDate('5')
  await screen.CalculatePremium()
  expect(screen.ShowPremiumSelect).toBe(true)
  time = new Date('2027-01-02T00:10:00')
  await screen.SelectPremium('Explorer Plus')
  // Both the screen that was open overnight and one built from the stored purchase have to notice
  // that the first day has passed.
  for (const shown of [screen, openQuote(client).screen]) {
    expect(shown.ShowPremiumSelect).toBe(false)
    expect(shown.faults.map(({ field }) => field)).toEqual(['Travel_Start_Date'])
  }
  expect(client.sent('InsurancePremium/PremiumDetails')).toEqual([])
})

test('days that were typed first count from the first day, and a quote that was left can be taken up again', async () => {
  const client = await pick(2817, 1)
  const { screen, quote } = openQuote(client)
  screen.ChangeEndDate('10')
  screen.fnFromDatecng('05/01/2027')
  expect([quote.Travel_End_Date, screen.disableEndDate]).toEqual(['15/01/2027', false])
  // The quote is stored a little after it changes, so the test waits before it leaves the screen.
  await until(() => expect(readPurchase(client.shell)?.Quote).toEqual(quote))
  const search = new InsuranceSearchctrl(client.shell)
  search.start()
  // Starting a search puts the quote aside: it is no longer under way, but `continueQuote` can
  // bring it back.
  expect(readPurchase(client.shell)).toBeNull()
  expect(search.leftQuote).toEqual({ TripName: 'ASIA', TravellerName: 'INDIVIDUAL' })
  search.continueQuote()
  expect(openQuote(client).quote).toEqual(quote)
})

test('a quote stays its owner’s when the session merely ends', async () => {
  const client = await pick(2817, 1, { signedIn: traveller })
  const { shell } = client
  const { quote } = openQuote(client)
  forgetUser(shell)
  // What is typed on after that belongs to the same person.
  quote.DOB = '05/11/1990'
  // Reads the raw store, because `readPurchase` hides an owned purchase while nobody is signed in.
  await until(() => expect(client.local.read('InsuranceCoverage')).toContain('05/11/1990'))
  for (const [user, seen] of [
    [null, undefined],
    [agent.user, undefined],
    [traveller.user, '05/11/1990'],
  ] as const) {
    // The owner comes last, after a search has been started by nobody and by the agent. Finding
    // the date then proves that neither has emptied the record.
    shell.root.UserInfo = user
    expect(readPurchase(shell)?.Quote!.DOB).toBe(seen)
    // Whoever else looks for an insurance takes nothing away.
    if (!seen) new InsuranceSearchctrl(shell).start()
  }
})
