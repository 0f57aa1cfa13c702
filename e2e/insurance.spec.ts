/*
 * Buys travel insurance for a student, a family and a super senior, from the quote to the saved
 * policy. quote takes the trip and leaves the proposal open, fillPeople enters the buyer, address,
 * first insured person and nominee, and each test adds what its plan asks for beyond that. The
 * payments differ: one fails first, one loses its answer, and one comes from the wallet.
 * savePolicy closes the purchase in all three.
 */
import { expect, test, type Page } from '@playwright/test'
import dayjs from 'dayjs'
import { checkScreen } from './check_screen'
import { choose, signInAgent, tap, tapInWindow, tapOn } from './steps'

// A hundred fields.
test.setTimeout(180_000)

/** Picks a birth date in the year in which somebody becomes so old. */
async function pickBirth(page: Page, field: string, age: number) {
  // Only the year follows from the age: in 2030, an age of 24 gives 2006. Month and day are fixed
  // below, so before that day of the year the person is still one year younger.
  const year = dayjs().year() - age
  await tapOn(page.getByLabel(field, { exact: true }))
  const dialog = page.getByRole('dialog')
  const wanted = dialog.getByRole('button', { name: String(year), exact: true })
  // The second year on the page tells which way to turn. If it reads 2010 and 1980 is wanted, the
  // first button goes back; a later year takes the last button.
  const shown = dialog.locator('.q-date__years-item').nth(1)
  await expect(shown).toBeVisible()
  // Five turns at most. If the year is still not in view then, the tap on it below fails instead
  // of the loop running on.
  for (let pages = 0; pages < 5 && !(await wanted.isVisible()); pages++) {
    const isLater = year > Number(await shown.textContent())
    await dialog
      .locator('.q-date__years .q-btn')
      .nth(isLater ? -1 : 0)
      .tap()
  }
  await tapOn(wanted)
  // The sixth month that can be chosen, which is June when none is disabled.
  await tapOn(dialog.locator('.q-date__months-item .q-btn:not([disabled])').nth(5))
  await tapOn(dialog.locator('.q-date__calendar-item--in').getByText('10', { exact: true }))
  await expect(dialog).toBeHidden()
}

/** Always more than a month ahead. */
const inTwoMonths = (day: number) => new RegExp(`^${day} ${dayjs().add(2, 'month').format('MMMM')}`)

/** Quotes a plan for a trip in the month after next, and opens its proposal. */
async function quote(page: Page, type: string, answers: () => Promise<void>) {
  await page.goto('/#/InsuranceSearch')
  await page.getByText(type, { exact: true }).tap()
  await page.getByLabel('First day').tap()
  // The calendar opens at the current month, so two steps forward reach the month that inTwoMonths
  // names. In January, inTwoMonths(10) looks for a button that begins with '10 March'.
  for (let month = 0; month < 2; month++) await page.locator('.q-date__arrow').nth(1).tap()
  await tap(page, inTwoMonths(10))
  // The questions that differ by type of plan. They come after the first day is set and before the
  // plans are asked for, so a callback can still choose the last day.
  await answers()
  await checkScreen(page)
  await tap(page, 'Show plans')
  await expect(page.getByText('Choose your plan')).toBeVisible()
  await checkScreen(page)
  await tap(page, 'See the price: Explorer Plus')
  await expect(page.getByRole('heading', { name: 'Your plan', exact: true })).toBeVisible()
  await checkScreen(page)
  await page.getByLabel('Mobile Number').fill('9840000077')
  await tap(page, 'Next')
}

const fill = async (page: Page, texts: Record<string, string>) => {
  // Labels may occur more than once on a screen, and the first match is filled. The fields are
  // filled one after the other, in the order in which they are written.
  for (const [field, text] of Object.entries(texts))
    await page.getByLabel(field, { exact: true }).first().fill(text)
}

async function fillPerson(page: Page, first: string, last: string, age: number) {
  await fill(page, {
    'First Name': first,
    'Last Name': last,
    'Mobile Number': '9840000077',
    'Email-Id': 'asha@brellavon.com',
  })
  await choose(page, 'Occupation', 'Salaried')
  await pickBirth(page, 'Date of birth', age)
}

/** Who buys the policy, where that person lives, who is insured, and who gets the money. */
async function fillPeople(page: Page, last: string, age: number) {
  // The buyer is 50 in every test; the age passed in belongs to the insured person further down.
  await fillPerson(page, 'Asha', last, 50)
  await checkScreen(page)
  await tap(page, 'Next')

  await fill(page, {
    'House and street': '12 Lake Road',
    'Landmark or area': 'Near the temple',
    'Pin code': '600001',
  })
  await choose(page, 'Select District', 'Chennai')
  await page.getByRole('checkbox', { name: /^The same/ }).tap()
  await checkScreen(page)
  await tap(page, 'Next')

  // What was filled in is still there after a fresh start.
  await expect(page.getByRole('heading', { name: 'Who is insured?' })).toBeVisible()
  // The heading was awaited above so that the reload falls on this step. The filling goes on from
  // here, without the buyer or the address being entered a second time.
  await page.reload()
  await choose(page, 'Relationship to the proposer', 'Self')
  await choose(page, 'Title', 'Mrs')
  await choose(page, 'Gender', 'Female')
  await fillPerson(page, 'Meera', last, age)
  await fill(page, { 'Passport number': 'P1234567' })
  await tap(page, 'Next')

  await fill(page, { 'Name of the nominee': 'Ravi' })
  await choose(page, 'Nominee’s relationship', 'Brother')
  await checkScreen(page)
  await tap(page, 'Next')
}

async function savePolicy(page: Page) {
  await expect(page.getByText('You are insured')).toBeVisible()
  await checkScreen(page)
  const saved = page.waitForEvent('download')
  await tap(page, 'Save the policy')
  // At least one letter, digit or underscore has to follow 'Policy_', so a name without a policy
  // number part does not pass.
  expect((await saved).suggestedFilename()).toMatch(/^Policy_\w+\.pdf$/)
}

test('a student with a sponsor pays at the second attempt', async ({ page }) => {
  await quote(page, 'STUDENT', async () => {
    await fill(page, {
      'Number of days': '90',
      University: 'Leeds',
      'Years of the course': '2',
      Semesters: '4',
    })
    await pickBirth(page, 'Date of birth', 24)
  })
  await fillPeople(page, 'Raman', 24)
  // The sponsor, a step that the other two plans do not have under this name and number.
  await fill(page, { Name: 'Leela Raman', 'Mobile Number': '9840000078' })
  await page.getByRole('checkbox', { name: /^The same/ }).tap()
  await tap(page, 'Next')
  // Pay is tapped with no mode chosen, which has to bring the request to choose one and not a
  // payment window.
  await tap(page, 'Pay')
  await expect(page.getByText('Please Select Payment Mode')).toBeVisible()
  await page.getByRole('radio', { name: 'Net Banking' }).click()
  await checkScreen(page)
  await tap(page, 'Pay')
  await tapInWindow(page, 'Let it fail')
  await expect(page.getByText('Payment Failure')).toBeVisible()
  // The failure must still be known after the reload, since the retry is tapped without going
  // through the proposal again.
  await page.reload()
  await tap(page, 'retry payment')
  await tapInWindow(page, 'Pay')
  await savePolicy(page)
})

test('a family insures its home, too, and finds its policy though the answer was lost', async ({ page }) => {
  await quote(page, 'FAMILY', async () => {
    // With only a first day the trip counts as one day. The last day chosen next makes it run from
    // the 10th to the 20th.
    await expect(page.getByText(/covers one day only/)).toBeVisible()
    await page.getByLabel('Last day').tap()
    await tap(page, inTwoMonths(20))
    await choose(page, 'Who is insured?', 'Me, my spouse and two children')
    await pickBirth(page, 'Your date of birth', 40)
  })
  await fillPeople(page, 'Dropped', 40)
  // fillPeople has dealt with the first insured person; the spouse and the two children follow,
  // each on a screen of their own with their own nominee.
  await fill(page, { Name: 'Vikram', 'Passport number': 'P2', 'Name of the nominee': 'Ravi' })
  await choose(page, 'Relationship to the insured', 'Husband')
  await choose(page, 'Nominee’s relationship', 'Brother')
  await pickBirth(page, 'Date of birth', 41)
  await tap(page, 'Next')
  for (const [name, title] of [
    ['Anu', 'First child'],
    ['Dev', 'Second child'],
  ] as const) {
    // Both children are asked for the same fields. Without waiting for the heading, the second
    // child's name could land in the first one's form before the screen has changed.
    await expect(page.getByRole('heading', { name: title })).toBeVisible()
    await fill(page, { Name: name, 'Passport number': 'P3', 'Name of the nominee': 'Ravi' })
    await choose(page, 'Relationship to the insured', 'Son')
    await choose(page, 'Nominee’s relationship', 'Father')
    await pickBirth(page, 'Date of birth', 12)
    await checkScreen(page)
    await tap(page, 'Next')
  }
  await expect(page.getByRole('heading', { name: /^The home/ })).toBeVisible()
  await fill(page, { 'Mobile Number': '9840000078' })
  await page.getByRole('checkbox', { name: /^The same/ }).tap()
  await tap(page, 'Next')
  await page.getByRole('radio', { name: 'Net Banking' }).click()
  await tap(page, 'Pay')
  await tapInWindow(page, 'Pay')
  // The payment went through but its answer did not arrive. After a reload, checking again has to
  // reach the policy, and no second payment is made.
  await expect(page.getByText('Your policy is not confirmed yet')).toBeVisible()
  await checkScreen(page)
  await page.reload()
  await tap(page, 'Check again')
  await savePolicy(page)
})

test('an agent insures a super senior from the wallet, and finds the policy in the history', async ({
  page,
}) => {
  await signInAgent(page)
  await quote(page, 'SUPER SENIOR INDIVIDUAL 71 TO 90', async () => {
    await fill(page, { 'Number of days': '20' })
    // 77 lies within the 71 to 90 of this plan, and fillPeople below is given the same age for the
    // insured person.
    await pickBirth(page, 'Date of birth', 77)
  })
  await fillPeople(page, 'Raman', 77)
  await fill(page, { Name: 'Dr Iyer' })
  await page.getByRole('checkbox', { name: /^The same/ }).tap()
  await tap(page, 'Next')
  // Money from the wallet needs no payment window, so the policy is expected right after Pay.
  await page.getByRole('radio', { name: 'PrePaid Money' }).click()
  await tap(page, 'Pay')
  await savePolicy(page)
  // The flight history page serves insurance too, chosen by the product in its address. The policy
  // is found there by the name of the plan that quote picked.
  await page.goto('/#/FlightHistory?product=insurance')
  await tap(page, 'Search')
  await tap(page, /Explorer Plus/)
  await expect(page.getByText('Policy Summary Details')).toBeVisible()
})
