import { expect, test } from 'vitest'
import { noAnswer, success } from '../../standin/answers'
import { endPayment } from '../../standin/payment/payment_fixture'
import { agent, testClient, traveller, until, type TestClientOptions } from '../../standin/test_client'
import { LogoutCurrentUser } from '@/account/logout'
import { openOrders, ordersOf } from '@/payment/find_orders'
import { formatAmount } from '@/shell/money'
import { MasterCtrl } from '@/shell/shell'
import { InsuranceConfirmationctrl } from './confirmation/InsuranceConfirmationctrl'
import { readPurchase } from './insurance_record'
import { FAMILY, INDIVIDUAL, STUDENT, SUPER_SENIOR } from './insurance_types'
import { blankAddress } from './proposal/address'
import { addressTexts } from './proposal/address_texts'
import { AddressForm } from './proposal/AddressForm'
import { InsuranceBookingctrl } from './proposal/InsuranceBookingctrl'
import type { Page } from './proposal/Proposal'
import { InsurancePremiumctrl } from './quote/InsurancePremiumctrl'
import { InsuranceSearchctrl } from './quote/InsuranceSearchctrl'

const BLOCKING = 'InsuranceBooking/Blocking'
const BOOKING = 'InsuranceConfirmation/Booking'
/** Of two orders the later one counts. */
let time = Date.parse('2027-01-01T10:00:00')
const now = () => new Date(time++)
type Client = ReturnType<typeof testClient>

/** Quotes a plan for such a traveller, as far as its proposal. */
async function quote(client: Client, type: string, plan = 'Explorer Plus') {
  const search = new InsuranceSearchctrl(client.shell)
  search.start()
  await search.GetCoveragePremium(Number(type), 1)
  const screen = new InsurancePremiumctrl(client.shell)
  screen.start()
  const DOB = '05/11/1990'
  Object.assign(screen.quote!, {
    Family_CoverageType: 'Applicant_Spouse_Child1_Child2',
    DOB,
    SuperSeniorDOB: DOB,
    FamilyDOB: DOB,
    StudentDOB: DOB,
    universityName: 'Leeds',
    courseDuration: '2',
    noOfSems: '4',
    IsPreExistingMedicalConditions: 'true',
    PreExistingMedicalConditions: ['Cancer'],
    Customer_Mobile: '9840000077',
  })
  screen.fnFromDatecng('10/01/2027')
  screen.ChangeEndDate('5')
  await screen.CalculatePremium()
  await screen.SelectPremium(plan)
}

/** The client starts afresh at every page. */
const restart = <C extends Pick<Client, 'shell'>>(client: C): C => ({
  ...client,
  shell: new MasterCtrl(client.shell.platform),
})

async function openProposal({ shell }: Pick<Client, 'shell'>) {
  const screen = new InsuranceBookingctrl(shell)
  await screen.start()
  return screen
}

async function fillAddress(address: AddressForm) {
  Object.assign(address.values, { Address: '12 Lake Road', Address2: 'Chennai' })
  address.setPincode('600001')
  await until(() => expect(address.districts).toHaveLength(2))
  address.chooseDistrict(address.districts[0]!)
}

const typed: Record<string, string> = {
  date: '25/12/1980',
  mobile: '9840000077',
  mail: 'asha@brellavon.com',
  yesNo: 'false',
}
/** Each field gets the first choice, a fitting number or its own name. */
async function fillPage({ details, addresses = [] }: Page, last: string) {
  for (const [name, { choices, kind }] of details?.shown ?? [])
    details!.values[name] = choices?.[0]!.id ?? typed[kind ?? ''] ?? (name === 'LastName' ? last : name)
  for (const address of addresses)
    if (address.source) address.takeOver(true)
    else await fillAddress(address)
}

/** Fills in a proposal, and has it paid by net banking or from the wallet. */
async function propose(type: string, last = 'Raman', options: TestClientOptions = {}) {
  const quoted = testClient({ now, ...options })
  await quote(quoted, type)
  const client = restart(quoted)
  const screen = await openProposal(client)
  while (screen.current.step !== 4) {
    const { page } = screen
    await fillPage(screen.current, last)
    screen.BookingContinue()
    expect(screen.page).toBe(page + 1)
  }
  return { ...client, screen }
}

async function chooseMode({ screen }: { screen: InsuranceBookingctrl }) {
  const { choice } = screen.payment
  await choice.ChangePGMode(choice.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === 'NB')!)
}

async function payAtBank(client: Awaited<ReturnType<typeof propose>>, StatusDesc = 'SUCCESS') {
  const { phone, screen } = client
  void screen.BookingConfirmation()
  // Nothing leads away meanwhile.
  screen.back()
  screen.Insurancecollapse(1)
  expect(screen.current.step).toBe(4)
  await until(() => expect(phone.windows).toHaveLength(1))
  await endAtBank(client, StatusDesc)
}

/** The bank tells the agency and the phone. */
async function endAtBank(client: Pick<Client, 'shell' | 'agency' | 'phone'>, StatusDesc = 'SUCCESS') {
  const isPaid = StatusDesc === 'SUCCESS'
  const { BookRefNo: id, TotalAmount } = ordersOf(client.shell)[0]!.base
  if (isPaid) client.agency.world.pay(id, { id, amount: Number(TotalAmount), charge: 0, mode: 'Net Banking' })
  await endPayment(client, { Status: isPaid ? 1 : 2, StatusDesc })
}

async function openResult({ shell }: Pick<Client, 'shell'>) {
  const result = new InsuranceConfirmationctrl(shell)
  await result.start()
  return result
}

const address1 = '12 Lake Road'
test.each([
  [INDIVIDUAL, {}],
  [
    STUDENT,
    {
      SponsorDetails: {
        sponsorName: 'Name',
        isSponserAddressSameasCommAddress: true,
        sponserAddress: { address1, pincode: '600001', CityId: 'TN-CHENNAI', CountryID: 'IN' },
      },
    },
  ],
  [
    SUPER_SENIOR,
    { DoctorDetails: { isDoctorDetails: true, name: 'Name', address: { address1, areaID: '6000011' } } },
  ],
  [
    FAMILY,
    {
      SpouseDetails: { firstName: 'SpouseFirstName', dOB: '12/25/1980' },
      ChildDetailList: { pintChildCount: '2', childDetails: [{ childName: 'childName' }, {}] },
      HomeBurglaryAddress: { isSameAsCommAddr: true, address: { address1, districtID: 'TN-CHENNAI' } },
    },
  ],
])(
  'the proposal of traveller type %s holds what its plan asks for, and nothing else',
  async (type, parts) => {
    const client = await propose(type)
    await client.screen.BookingConfirmation()
    expect(client.shell.dialogs.notices).toMatchObject([{ text: 'Please Select Payment Mode' }])
    expect(client.sent(BLOCKING)).toEqual([])
    await chooseMode(client)
    await payAtBank(client)
    const { TempBookingRequest } = client.sent(BLOCKING)[0]
    const empty = [
      'SpouseDetails',
      'ChildDetailList',
      'HomeBurglaryAddress',
      'SponsorDetails',
      'DoctorDetails',
    ]
    expect(TempBookingRequest).toMatchObject({
      Customer_Mobile: '9840000077',
      PlanName: 'Explorer Plus',
      CustomerDetails: { DOB: '12/25/1980' },
      CommunicationAddress: { CityID: 'TN-CHENNAI', Country: 'IN' },
      PermanentAddress: { cityID: 'TN-CHENNAI', country: 'IN' },
      ...parts,
    })
    for (const part of empty) if (!(part in parts)) expect(TempBookingRequest[part]).toEqual({})
  },
)

test('a proposal without a reference is not told as a success', async () => {
  const client = await propose(INDIVIDUAL, 'Raman', { actions: { [BLOCKING]: () => success({}) } })
  await chooseMode(client)
  await client.screen.BookingConfirmation()
  expect(client.shell.dialogs.messages).toMatchObject([{ text: expect.stringMatching(/^We do not know/) }])
})

test('a payment that failed is made again, and the policy is issued once, however often it is looked at', async () => {
  const client = await propose(INDIVIDUAL)
  await chooseMode(client)
  await payAtBank(client, 'FAILED')
  const failed = await openResult(client)
  expect(failed.order.state).toBe('unpaid')
  void failed.order.RetryPayment()
  await until(() => expect(client.phone.windows).toHaveLength(2))
  await endAtBank(client)
  const { policy } = await openResult(client)
  expect(policy).toMatchObject({ PlanName: 'Explorer Plus', TripName: 'ASIA' })
  expect(policy!.Policy_Number).toMatch(/^POL/)
  expect((await openResult(client)).policy).toEqual(policy)
  expect(client.sent(BOOKING)).toHaveLength(1)
  expect(client.sent(BOOKING)[0]).toMatchObject({ Payment_Mode: 'Payment_Gateway', Payment_Data: '' })
  // Neither passports nor illnesses stay behind.
  const kept = client.local.keys().map((key) => client.local.read(key))
  expect(kept.join()).not.toMatch(/Cancer|Passport"|nameofNominee/)
})

test('whoever would rather pay in another way finds the proposal again, at its payment', async () => {
  const client = await propose(INDIVIDUAL)
  await chooseMode(client)
  await payAtBank(client, 'FAILED')
  await (await openResult(client)).order.chooseAgain()
  expect(client.address.opened.at(-1)).toBe('#InsuranceBooking')
  const reopened = restart(client)
  const screen = await openProposal(reopened)
  expect(screen.current.step).toBe(4)
  await chooseMode({ screen })
  void screen.BookingConfirmation()
  await until(() => expect(client.phone.windows).toHaveLength(2))
  await endAtBank(reopened)
  expect((await openResult(reopened)).order.state).toBe('confirmed')
  expect(openOrders(reopened.shell)).toEqual([])
})

test.each([
  ['Dropped', 'unanswered', 'confirmed', 1],
  ['Turned', 'unanswered', 'confirmed', 2],
  ['Manual', 'refused', 'refused', 1],
])('paid by %s: it is %s, and %s once asked for again', async (last, state, later, requests) => {
  const client = await propose(INDIVIDUAL, last)
  await chooseMode(client)
  await payAtBank(client)
  expect((await openResult(client)).order.state).toBe(state)
  const { order } = await openResult(client)
  await order.confirm()
  expect(order.state).toBe(later)
  expect(client.local.read('InsuranceProposal')).toBeNull()
  expect(client.sent(BOOKING)).toHaveLength(requests)
})

test.each(['Mislaid', 'Refused', 'Unheard'])('a proposal of %s is sent again as it was', async (last) => {
  const client = await propose(INDIVIDUAL, last)
  await chooseMode(client)
  await client.screen.BookingConfirmation()
  const { messages } = client.shell.dialogs
  expect(messages).toHaveLength(1)
  messages[0]!.close()
  await payAtBank(client)
  const [first, second] = client.sent(BLOCKING)
  expect(second.TempBookingRequest).toEqual(first.TempBookingRequest)
})

test('an agent pays from the wallet, under the name of the customer', async () => {
  const client = await propose(INDIVIDUAL, 'Raman', { signedIn: agent })
  client.screen.payment.choice.ChangePrepaid()
  const before = client.agency.world.balance('AGIN00042')
  await client.screen.BookingConfirmation()
  expect(client.address.opened.at(-1)).toBe('#InsuranceConfirmation')
  expect((await openResult(client)).order.state).toBe('confirmed')
  expect(client.sent(BOOKING)[0]).toMatchObject({
    Payment_Mode: 'PrePaid_Money',
    Payment_Gateway: 'PrePaid_Money',
    Payment_Data: '',
  })
  expect(client.agency.world.balance('AGIN00042')).toBeLessThan(before)
  await openResult(client)
  expect(client.sent(BOOKING)).toHaveLength(1)
})

test('a quote in another tab changes neither the plan of a proposal nor what it holds after a reload', async () => {
  const client = await propose(INDIVIDUAL, 'Raman')
  const { agency: _, ...other } = testClient({ now, local: client.local })
  await quote(other as Client, STUDENT, 'Explorer Gold')
  const reloaded = await openProposal(client)
  expect(reloaded.plan.PlanName).toBe('Explorer Plus')
  expect(reloaded.current.step).toBe(4)
  expect(reloaded.proposal!.entries).toEqual(client.screen.proposal!.entries)

  // Another plan keeps what was filled in, and begins at its first page.
  const again = new InsurancePremiumctrl(client.shell)
  again.start()
  await again.SelectPremium('Explorer Gold')
  const changed = await openProposal(client)
  expect([changed.plan.PlanName, changed.page]).toEqual(['Explorer Gold', 0])
  expect(changed.proposal!.entries.CustomerCreation.LastName).toBe('Raman')
})

test('a customer finds the profile filled in, and nothing of it after a logout', async () => {
  const client = testClient({ now, signedIn: traveller })
  await quote(client, INDIVIDUAL)
  const screen = await openProposal(client)
  screen.BookingContinue()
  const { CustomerCreation } = screen.proposal!.entries
  expect(CustomerCreation).toMatchObject({
    Salutation: 'Ms',
    FirstName: 'Asha',
    Gender: 'Female',
    CustomerMobileNumber: '9840000001',
  })
  CustomerCreation.FirstName = 'Meera'
  screen.back()
  screen.BookingContinue()
  expect(CustomerCreation.FirstName).toBe('Meera')
  // A tap on a step leads back at once, and forwards as far as all is right.
  const { contact } = screen.proposal!.entries
  for (const [number, page] of [
    ['', 0],
    ['9840000001', 1],
  ] as const) {
    screen.Insurancecollapse(1)
    contact.CustomerMobileNumber = number
    screen.Insurancecollapse(2)
    expect(screen.page).toBe(page)
  }
  await until(() => expect(client.local.read('InsuranceProposal')).toContain('Meera'))
  await LogoutCurrentUser(client.shell, false)
  expect(client.local.read('InsuranceProposal')).toBeNull()
  expect(readPurchase(client.shell)).toBeNull()
})

test('a title brings its gender, which can still be changed', async () => {
  const client = testClient({ now })
  await quote(client, INDIVIDUAL)
  const { pages } = (await openProposal(client)).proposal!
  const { values } = pages[3]!.details!
  for (const [title, gender] of [
    ['Mstr', 'Male'],
    ['Mrs', 'Female'],
  ] as const) {
    pages[3]!.details!.choose('Salutation', title)
    expect(values.Gender).toBe(gender)
  }
  pages[3]!.details!.choose('Gender', 'Male')
  expect(values).toMatchObject({ Salutation: 'Mrs', Gender: 'Male' })
})

test('a proposal that lay open until its trip had begun leads back to the dates in place of the payment', async () => {
  const client = await propose(INDIVIDUAL)
  await chooseMode(client)
  client.shell.platform.now = () => new Date('2027-01-11T00:10:00')
  void client.screen.BookingConfirmation()
  const { messages } = client.shell.dialogs
  expect(messages).toMatchObject([{ text: 'The first day has passed. Please choose another one.' }])
  messages[0]!.close()
  await until(() => expect(client.address.opened.at(-1)).toBe('#InsurancePremium'))
  expect(client.sent(BLOCKING)).toEqual([])
})

test('a pin code brings its places, and an address that was taken over is another one once either changes', async () => {
  const client = testClient({ now })
  await quote(client, INDIVIDUAL)
  const { pages } = (await openProposal(client)).proposal!
  const [home, permanent] = pages[2]!.addresses!
  home!.setPincode('999999')
  await until(() => expect(home!.note).toBe('This pin code is not known.'))
  // An address that is not complete yet is not taken over.
  permanent!.takeOver(true)
  expect([permanent!.isSame, home!.faults.length > 0]).toEqual([false, true])
  // The answer to a pin code that has been corrected counts for nothing.
  home!.setPincode('560001')
  await fillAddress(home!)
  expect(home!.values.State!.name).toBe('Tamil Nadu')
  expect(home!.cities.map(({ name }) => name)).toEqual([
    'Chennai (Chennai Head Post Office)',
    'Chennai (Gandhi Nagar)',
  ])
  permanent!.takeOver(true)
  expect(permanent!.isSame).toBe(true)
  home!.values.Address = '14 Lake Road'
  expect(permanent!.isSame).toBe(false)
  expect(permanent!.values.Address).toBe('12 Lake Road')
  // The cities wait for a district, which is not asked for by itself everywhere.
  const doctor = new AddressForm(client.shell, '', blankAddress(), addressTexts.doctor)
  Object.assign(doctor.values, { ...home!.values, District: null, City: null })
  expect(doctor.check()).toBe('Please Select Doctor City')
  expect(doctor.faults.map(({ field }) => field)).toEqual(['District'])
  permanent!.setPincode('56000')
  expect(permanent!.check()).toBe('Please Enter Valid 6 Digit Permanent Address Pincode')
})

test('a proposal that was corrected before the next attempt is blocked anew', async () => {
  const client = await propose(INDIVIDUAL)
  const { screen, phone, shell } = client
  const { choice } = screen.payment
  await choice.ChangePGMode(
    choice.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === 'credit')!,
  )
  for (const checkouts of [1, 2]) {
    void screen.BookingConfirmation()
    await until(() => expect(phone.checkouts).toHaveLength(checkouts))
    phone.checkouts.at(-1)!.answer({ paid: false, description: 'Cancelled by user' })
    await until(() => expect(screen.payment.busy).toBe(false))
    shell.dialogs.messages[0]!.close()
    screen.proposal!.entries.InsurerCreation.Passport = 'P2'
  }
  expect(client.sent(BLOCKING).at(-1)!.TempBookingRequest.InsuredDetail.passportNumber).toBe('P2')
})

test('a proposal that was not paid for in time is blocked anew, at a price that was shown', async () => {
  const client = await propose(INDIVIDUAL)
  const { phone, shell, sent } = client
  /** Opens the card checkout for the nth time, and cancels it. */
  const cancel = async (screen: InsuranceBookingctrl, checkouts: number) => {
    const { choice } = screen.payment
    await choice.ChangePGMode(
      choice.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === 'credit')!,
    )
    const tried = screen.BookingConfirmation()
    await until(() => expect(phone.checkouts).toHaveLength(checkouts))
    phone.checkouts.at(-1)!.answer({ paid: false, description: 'Cancelled by user' })
    await tried
    shell.dialogs.messages[0]!.close()
  }
  const tryTooLate = async (screen: InsuranceBookingctrl) => {
    await screen.BookingConfirmation()
    expect(shell.dialogs.messages).toMatchObject([{ text: expect.stringMatching('no longer held') }])
    shell.dialogs.messages[0]!.close()
  }
  await cancel(client.screen, 1)
  time += 10 * 60_000
  await cancel(client.screen, 2)
  expect(sent(BLOCKING)).toHaveLength(1)
  // A second attempt to pay it does not make it last longer.
  time += 6 * 60_000
  await tryTooLate(client.screen)
  expect([sent(BLOCKING).length, sent('InsurancePremium/PremiumDetails').length]).toEqual([1, 2])
  await cancel(client.screen, 3)

  time += 45 * 60_000
  const reloaded = await openProposal(client)
  reloaded.payment.choice.ChangePrepaid()
  await tryTooLate(reloaded)
  expect(sent(BLOCKING)).toHaveLength(2)
  await cancel(reloaded, 4)
  expect(sent(BLOCKING)).toHaveLength(3)
})

test('a proposal whose payment has no known end is not called unpaid, however late it is', async () => {
  const client = await propose(INDIVIDUAL)
  const { screen, phone, shell } = client
  await chooseMode(client)
  void screen.BookingConfirmation()
  await until(() => expect(phone.windows).toHaveLength(1))
  phone.windows[0]!.close()
  await until(() => expect(screen.payment.busy).toBe(false))
  time += 45 * 60_000
  client.address.opened.length = 0
  await screen.BookingConfirmation()
  expect(client.address.opened).toEqual(['#InsuranceConfirmation'])
  expect([client.sent(BLOCKING).length, shell.dialogs.messages.length]).toEqual([1, 0])
})

test('a fee that was not known yet is asked about before anything is ordered', async () => {
  let isReached = false
  const client = await propose(INDIVIDUAL, 'Raman', {
    actions: {
      'Trading/CalculateGatewayCharges': () => (isReached ? success({ GatewayCharges: 99 }) : noAnswer()),
    },
  })
  await chooseMode(client)
  isReached = true
  const { screen, shell } = client
  const shown = screen.payable
  const tried = screen.BookingConfirmation()
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  expect(screen.payable).toBeCloseTo(shown + 99)
  expect(shell.dialogs.questions[0]!.text).toContain(formatAmount(screen.payable))
  shell.dialogs.questions[0]!.answer(false)
  await tried
  expect(client.sent(BLOCKING)).toEqual([])
})

test('everybody is insured with a birth date of their own', async () => {
  const client = await propose(FAMILY)
  const { entries } = client.screen.proposal!
  entries.CustomerCreation.DOB = '24/12/1970'
  entries.InsurerCreation.DOB = '23/12/1981'
  entries.ChildCreation[0]!.ChildDOB = '22/12/2015'
  await chooseMode(client)
  await payAtBank(client)
  expect(client.sent(BLOCKING)[0]!.TempBookingRequest).toMatchObject({
    CustomerDetails: { DOB: '12/24/1970' },
    InsuredDetail: { dateofBirth: '12/23/1981' },
    ChildDetailList: { childDetails: [{ dOB: '12/22/2015' }, {}] },
  })
})
