/*
 * Runs proposals through a test client, from the quote to the request that blocks the booking, and
 * looks at what was sent, stored and shown. Most steps come from the fixture: quote and
 * openProposal lead to the form, propose goes on to a filled-in proposal, and chooseMode and
 * payAtBank lead to the request. Each test makes its own client, so storage is shared only where
 * one is handed the local store of another.
 */
import { expect, test } from 'vitest'
import { LogoutCurrentUser } from '@/account/logout'
import { testClient, traveller, until } from '../../../standin/test_client'
import {
  BLOCKING,
  chooseMode,
  fillAddress,
  now,
  openProposal,
  payAtBank,
  propose,
  quote,
} from '../insurance_fixture'
import { readPurchase } from '../insurance_record'
import { FAMILY, INDIVIDUAL, STUDENT, SUPER_SENIOR } from '../insurance_types'
import { InsurancePremiumctrl } from '../quote/InsurancePremiumctrl'
import { blankAddress } from './address'
import { addressTexts } from './address_texts'
import { AddressForm } from './AddressForm'

const address1 = '12 Lake Road'
// Each row names a traveller type and the sections that its plan fills; the sections a row leaves
// out must arrive empty. Objects are matched in part but arrays by length, so the {} after the
// first child demands a second one without saying anything about it.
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
    // Confirming without a payment mode may only raise the notice. The empty list of requests
    // checked below shows that nothing went out too early.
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
    // The partial match above would overlook a section that does not belong to the plan, so each
    // one missing from the row is compared with {} by itself.
    for (const part of empty) if (!(part in parts)) expect(TempBookingRequest[part]).toEqual({})
  },
)

// Three different dates show up any mix-up between persons, and days above 12 show up a day and
// month left unswapped: '24/12/1970' has to arrive as '12/24/1970'.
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

test('a quote in another tab changes neither the plan of a proposal nor what it holds after a reload', async () => {
  const client = await propose(INDIVIDUAL, 'Raman')
  // A second client on the same local store plays the other tab. It overwrites what was quoted
  // last, while the draft keeps the purchase it was made for.
  await quote(testClient({ now, local: client.local }), STUDENT, 'Explorer Gold')
  const reloaded = await openProposal(client)
  expect(reloaded.plan.PlanName).toBe('Explorer Plus')
  expect(reloaded.current.step).toBe(4)
  expect(reloaded.proposal!.entries).toEqual(client.screen.proposal!.entries)

  // Another plan keeps what was filled in, and begins at its first page.
  const again = new InsurancePremiumctrl(client.shell)
  // The same shell now picks the other plan itself, which, unlike the quote in the other tab, is
  // meant to change the proposal.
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
  // Going back and forth again must not put the profile's name over the one that was typed.
  CustomerCreation.FirstName = 'Meera'
  screen.back()
  screen.BookingContinue()
  expect(CustomerCreation.FirstName).toBe('Meera')
  // A tap on a step leads back at once, and forwards as far as all is right.
  const { contact } = screen.proposal!.entries
  // Steps count from 1 and pages from 0. With an empty number the tap on step 2 stays on page 0;
  // with a valid one it reaches page 1. The tap on step 1 brings both rounds to the same start.
  for (const [number, page] of [
    ['', 0],
    ['9840000001', 1],
  ] as const) {
    screen.Insurancecollapse(1)
    contact.CustomerMobileNumber = number
    screen.Insurancecollapse(2)
    expect(screen.page).toBe(page)
  }
  // The draft reaches the store with a delay. Without waiting for it, the null after the logout
  // would prove nothing.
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
  // The second title needs the other gender, so the value left by the first round cannot pass for
  // the right one.
  for (const [title, gender] of [
    ['Mstr', 'Male'],
    ['Mrs', 'Female'],
  ] as const) {
    pages[3]!.details!.choose('Salutation', title)
    expect(values.Gender).toBe(gender)
  }
  // The gender follows the title but not the other way round: 'Mrs' stays when 'Male' is chosen.
  pages[3]!.details!.choose('Gender', 'Male')
  expect(values).toMatchObject({ Salutation: 'Mrs', Gender: 'Male' })
})

test('a pin code brings its places, and an address that was taken over is another one once either changes', async () => {
  const client = testClient({ now })
  await quote(client, INDIVIDUAL)
  const { pages } = (await openProposal(client)).proposal!
  const [home, permanent] = pages[2]!.addresses!
  // The lookup is asynchronous, so the note has to be waited for.
  home!.setPincode('999999')
  await until(() => expect(home!.note).toBe('This pin code is not known.'))
  // An address that is not complete yet is not taken over.
  permanent!.takeOver(true)
  // The refused takeover also makes the faults of the incomplete address appear, which tells the
  // customer what is still to be filled in.
  expect([permanent!.isSame, home!.faults.length > 0]).toEqual([false, true])
  // The answer to a pin code that has been corrected counts for nothing.
  home!.setPincode('560001')
  // This goes on while the lookup of 560001 may still be under way, so a late answer to it would
  // show in the state expected next.
  await fillAddress(home!)
  expect(home!.values.State!.name).toBe('Tamil Nadu')
  // Both rows carry the same city, but readAreas puts the area in brackets after its name, and
  // citiesOf drops a city only if code and name are both equal.
  expect(home!.cities.map(({ name }) => name)).toEqual([
    'Chennai (Chennai Head Post Office)',
    'Chennai (Gandhi Nagar)',
  ])
  permanent!.takeOver(true)
  expect(permanent!.isSame).toBe(true)
  // Taking over copies the values once. A later edit of the first address therefore ends the
  // sameness but leaves the copied street as it was.
  home!.values.Address = '14 Lake Road'
  expect(permanent!.isSame).toBe(false)
  expect(permanent!.values.Address).toBe('12 Lake Road')
  // The cities wait for a district, which is not asked for by itself everywhere.
  const doctor = new AddressForm(client.shell, '', blankAddress(), addressTexts.doctor)
  // Everything is right here except the two parts set to null, so the check can complain of
  // nothing else.
  Object.assign(doctor.values, { ...home!.values, District: null, City: null })
  // The doctor has no text for a district, so the text of the missing city is given, while the
  // fault is placed on the district, which has to be chosen first.
  expect(doctor.check()).toBe('Please Select Doctor City')
  expect(doctor.faults.map(({ field }) => field)).toEqual(['District'])
  // Five digits are one too few, which gives shortPincode and not the text for an empty field.
  permanent!.setPincode('56000')
  expect(permanent!.check()).toBe('Please Enter Valid 6 Digit Permanent Address Pincode')
})
