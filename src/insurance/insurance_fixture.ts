/*
 * Plays a traveller's way through an insurance purchase, so that a test can begin at whatever
 * stage it needs. `propose` quotes a plan, starts a fresh shell on the same platform and fills the
 * proposal page by page up to step 4. Its result goes to the payment helpers, after which
 * `openResult` shows what became of the order. The screens share no objects: what one stage leaves
 * for the next lies in the platform's storage, so the stages have to run in that order.
 */
import { expect } from 'vitest'
import { ordersOf } from '@/payment/find_orders'
import { MasterCtrl } from '@/shell/shell'
import { endPayment } from '../../standin/payment/payment_fixture'
import { testClient, until, type TestClientOptions } from '../../standin/test_client'
import { InsuranceConfirmationctrl } from './confirmation/InsuranceConfirmationctrl'
import type { AddressForm } from './proposal/AddressForm'
import { InsuranceBookingctrl } from './proposal/InsuranceBookingctrl'
import type { Page } from './proposal/Proposal'
import { InsurancePremiumctrl } from './quote/InsurancePremiumctrl'
import { InsuranceSearchctrl } from './quote/InsuranceSearchctrl'

export const BLOCKING = 'InsuranceBooking/Blocking'

/** Goes on by itself: of two orders the later one counts. */
export const clock = { time: Date.parse('2027-01-01T10:00:00') }
/**
 * Hands out the present value and then adds a millisecond: 10:00:00.000, then 10:00:00.001. The
 * counter belongs to the module, so it runs on from one test to the next.
 */
export const now = () => new Date(clock.time++)

type Client = ReturnType<typeof testClient>

/** Quotes a plan for such a traveller, as far as its proposal. */
export async function quote({ shell }: Pick<Client, 'shell'>, type: string, plan = 'Explorer Plus') {
  const search = new InsuranceSearchctrl(shell)
  search.start()
  // With 1 the number counts as a traveller type, with 0 it would be a trip type.
  await search.GetCoveragePremium(Number(type), 1)
  const screen = new InsurancePremiumctrl(shell)
  screen.start()
  const DOB = '05/11/1990'
  // Fills the fields of several traveller types at once, so that one helper serves them all. Dates
  // are typed day first: this one is 5 November.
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
export const restart = <C extends Pick<Client, 'shell'>>(client: C): C => ({
  ...client,
  shell: new MasterCtrl(client.shell.platform),
})

export async function openProposal({ shell }: Pick<Client, 'shell'>) {
  const screen = new InsuranceBookingctrl(shell)
  await screen.start()
  return screen
}

export async function fillAddress(address: AddressForm) {
  Object.assign(address.values, { Address: '12 Lake Road', Address2: 'Chennai' })
  address.setPincode('600001')
  // The districts arrive some time after the pincode; without the wait `districts[0]` could still
  // be undefined.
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
  // A field without `choices` falls through to `typed`, and one whose kind is not there to its
  // name. An empty list of choices would throw.
  for (const [name, { choices, kind }] of details?.shown ?? [])
    details!.values[name] = choices?.[0]!.id ?? typed[kind ?? ''] ?? (name === 'LastName' ? last : name)
  for (const address of addresses)
    if (address.source) address.takeOver(true)
    else await fillAddress(address)
}

/** Fills in a proposal, as far as its payment. */
export async function propose(type: string, last = 'Raman', options: TestClientOptions = {}) {
  // `options` come last, so a test can bring its own `now`.
  const quoted = testClient({ now, ...options })
  await quote(quoted, type)
  const client = restart(quoted)
  const screen = await openProposal(client)
  // `page` is read before going on, so a page that refuses its values fails the expectation
  // instead of repeating the loop for ever.
  while (screen.current.step !== 4) {
    const { page } = screen
    await fillPage(screen.current, last)
    screen.BookingContinue()
    expect(screen.page).toBe(page + 1)
  }
  return { ...client, screen }
}
type Proposed = Awaited<ReturnType<typeof propose>>

/** Net banking, unless another mode is named. */
export async function chooseMode({ screen }: { screen: InsuranceBookingctrl }, code = 'NB') {
  const { choice } = screen.payment
  await choice.ChangePGMode(choice.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === code)!)
}

export async function payAtBank(client: Proposed, StatusDesc = 'SUCCESS') {
  const { phone, screen } = client
  // Not awaited, because the steps below have to happen while the payment is still under way.
  void screen.BookingConfirmation()
  // Nothing leads away meanwhile.
  screen.back()
  screen.Insurancecollapse(1)
  expect(screen.current.step).toBe(4)
  await until(() => expect(phone.windows).toHaveLength(1))
  await endAtBank(client, StatusDesc)
}

/** The bank tells the agency and the phone. */
export async function endAtBank(client: Pick<Client, 'shell' | 'agency' | 'phone'>, StatusDesc = 'SUCCESS') {
  const isPaid = StatusDesc === 'SUCCESS'
  const { BookRefNo: id, TotalAmount } = ordersOf(client.shell)[0]!.base
  // The agency has to know of the payment before the phone hears of it. A failed one leaves no
  // trace there and reports status 2.
  if (isPaid) client.agency.world.pay(id, { id, amount: Number(TotalAmount), charge: 0, mode: 'Net Banking' })
  await endPayment(client, { Status: isPaid ? 1 : 2, StatusDesc })
}

export async function openResult({ shell }: Pick<Client, 'shell'>) {
  const result = new InsuranceConfirmationctrl(shell)
  await result.start()
  return result
}

/** Opens the card checkout for the nth time, and cancels it. */
export async function cancelCheckout(client: Proposed, checkouts: number, screen = client.screen) {
  const { phone, shell } = client
  await chooseMode({ screen }, 'credit')
  const tried = screen.BookingConfirmation()
  // `checkouts` counts all that this phone has opened: 1 for the first attempt, 2 for the next.
  await until(() => expect(phone.checkouts).toHaveLength(checkouts))
  phone.checkouts.at(-1)!.answer({ paid: false, description: 'Cancelled by user' })
  // The attempt has to end before its message can be closed.
  await tried
  shell.dialogs.messages[0]!.close()
}
