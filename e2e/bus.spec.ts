/*
 * Plays two bus bookings from the search to the result: a traveller who pays through the payment
 * window, fails once and later cancels for one passenger, and an agent who pays from the wallet.
 * Both share the helpers for the search, the boarding and dropping points and the passengers,
 * which must run in that order, because each one starts on the screen where the one before it
 * ends. Reloads are placed between steps to show that seats, a failed payment and a finished
 * booking outlast them.
 */
import { expect, test, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'
import { login, signInAgent, tap, tapInWindow, tapOnTop } from './steps'

// Many fields, and a payment that fails first.
test.setTimeout(120_000)

/** Looks for buses from Chennai to Bangalore in the next month. */
async function findBuses(page: Page) {
  await page.goto('/#/BusSearch')
  await tap(page, /^Departure/)
  // The second arrow turns to the next month. The 20th exists in each month and, one month on, is
  // always in the future.
  await page.locator('.q-date__arrow').nth(1).click()
  // Gives the calendar time to finish changing months, so that the click below does not land on
  // the 20th of the month that is leaving.
  await page.waitForTimeout(400)
  await page.locator('.q-date__calendar-item--in').getByText('20', { exact: true }).click()
  await tap(page, 'Search Bus')
}

/** Opens the first bus of an operator that has berths alone. */
async function openSleeper(page: Page, operator: string) {
  await tap(page, 'Filter')
  for (const choice of ['AC Sleeper', operator])
    await page.getByRole('checkbox', { name: choice, exact: true }).tap()
  await checkScreen(page)
  await tapOnTop(page, /^Show/)
  // The operator's name becomes part of a regular expression as it stands, so it must not contain
  // characters with a special meaning there, such as brackets.
  await tap(page, new RegExp(`^${operator}.* A/C Sleeper \\(2`))
  await expect(page.getByRole('region', { name: 'Upper Deck' })).toBeVisible()
}

async function choosePoints(page: Page) {
  await tap(page, 'CONTINUE BOOKING')
  // Choosing the first point brings up the second choice without a further button, so the screen
  // is checked between the two.
  await page.getByRole('radio', { name: /Guindy/ }).tap()
  await checkScreen(page)
  await page.getByRole('radio', { name: /Madiwala/ }).tap()
}

async function enterPassengers(page: Page, names: string[]) {
  await page.getByLabel('Mobile Number').fill('9840011111')
  await page.getByLabel('Email-Id').fill('asha@example.com')
  await checkScreen(page)
  await tap(page, 'CONTINUE')
  for (const [index, name] of names.entries()) {
    // Each name must have exactly three parts, as "Ms Asha Raman" does. The cast only tells the
    // compiler so: a shorter name would leave last undefined, and a fourth word would be dropped.
    const [title, first, last] = name.split(' ') as [string, string, string]
    await page.getByRole('button', { name: title, exact: true }).nth(index).tap()
    await page.getByLabel('First Name').nth(index).fill(first)
    await page.getByLabel('Last Name').nth(index).fill(last)
    await page.getByLabel('Age').nth(index).fill('31')
  }
  await checkScreen(page)
  await tap(page, 'CONTINUE FOR PAYMENT')
}

test('three friends book berths, accept a dearer fare, pay at the second attempt, and one of them cancels', async ({
  page,
}) => {
  await page.goto('/#/BusHistory')
  await tap(page, 'Login')
  await login(page, 'traveller')
  await expect(page.getByText('Records found')).toBeVisible()
  await checkScreen(page)

  await findBuses(page)
  await expect(page.getByText(/^\d+ buses$/)).toBeVisible()
  await checkScreen(page)
  await openSleeper(page, 'Southern Star Travels')
  await page
    .getByRole('button', { name: /berth, .*for women, [\d,.]+ rupees/ })
    .first()
    .tap()
  // The pattern wants the price right after the deck, which leaves out berths marked "for women".
  // The index makes the second tap go to another berth than the first.
  for (const seat of [0, 1])
    await page
      .getByRole('button', { name: /berth, upper deck, \d/ })
      .nth(seat)
      .tap()
  await checkScreen(page)
  // The berths are still chosen after a reload.
  await page.reload()
  await expect(page.getByRole('button', { pressed: true })).toHaveCount(3)
  await choosePoints(page)
  await enterPassengers(page, ['Ms Asha Raman', 'Mr Ravi Raman', 'Mr Karthik Iyer'])

  await page.getByRole('radio', { name: 'Net Banking' }).tap()
  await checkScreen(page)
  await tap(page, 'Proceed')
  await tap(page, 'Book Ticket')
  // The higher fare is announced before the payment window opens, and the booking goes on only
  // after it has been accepted.
  await expect(page.getByText('The fare has gone up by ₹ 141.75.')).toBeVisible()
  await checkScreen(page)
  await tap(page, 'Proceed To Book')
  await tapInWindow(page, 'Let it fail')
  await expect(page.getByText('Payment Failure')).toBeVisible()
  // After the reload the client must still know of the failed payment and offer to repeat it,
  // without the berths and names being entered again.
  await page.reload()
  await tap(page, 'retry payment')
  await tapInWindow(page, 'Pay')
  await expect(page.getByText('Booking success')).toBeVisible()
  await checkScreen(page)
  await page.reload()
  await tap(page, 'View ticket')
  await tapOnTop(page, 'View')
  // The ticket is shown in a frame of its own, which locators on the page do not look into.
  await expect(page.frameLocator('iframe').getByText('Karthik Iyer')).toBeVisible()

  await page.goto('/#/BusHistory')
  await tap(page, /^Chennai - Bangalore.*Southern Star/)
  await tap(page, 'Cancel')
  // Only one of the three passengers is ticked, so this is a partial cancellation.
  await page.getByRole('checkbox', { name: /Karthik Iyer/ }).tap()
  await expect(page.getByText('Penalty').last()).toBeVisible()
  await checkScreen(page)
  await tap(page, 'Cancellation')
  await expect(page.getByText('Cancellation Successful.')).toBeVisible()
})

test('an agent books a seat from the wallet, and the lost answer is asked for again', async ({ page }) => {
  await signInAgent(page)
  await findBuses(page)
  await tap(page, /^Deccan Night Lines/)
  await page
    .getByRole('button', { name: /deck, [\d,.]+ rupees/ })
    .first()
    .tap()
  await choosePoints(page)
  await enterPassengers(page, ['Mr Ravi Dropped'])
  // Paying from the wallet opens no payment window, so "Book Ticket" leads directly to the answer.
  await page.getByRole('radio', { name: /PrePaid Money/ }).tap()
  await tap(page, 'Proceed')
  await tap(page, 'Book Ticket')
  await expect(page.getByText('Your ticket is not confirmed yet')).toBeVisible()
  await checkScreen(page)
  // The first answer leaves the booking open. Asking again must find the result of that same
  // booking, with no second payment or form.
  await tap(page, 'Check again')
  await expect(page.getByText('Booking success')).toBeVisible()
})
