/*
 * Books hotel rooms for a family of five and carries the booking through reloads, a failed payment
 * and a lost answer. chooseRoom, nameGuests and bookBy run in that order, each starting on the
 * screen where the one before it stopped. One test pays in a payment window and later cancels; the
 * other pays from the agent's wallet and looks at the outcome in two pages.
 */
import { expect, test, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'
import { searchGoa } from './hotels'
import { login, signInAgent, tap, tapInWindow, tapOnTop } from './steps'

/** Takes a room with breakfast in the first hotel. */
async function chooseRoom(page: Page) {
  await page.goto('/#/HotelSearch')
  await searchGoa(page)
  await page
    .getByRole('article')
    .first()
    .getByRole('button', { name: /^Select/ })
    .tap()
  await tap(page, /^Book Now: .*Breakfast/)
  await expect(page.getByText('Contact Information')).toBeVisible()
}

/** From the contact to the payment; the agency has the contact of whoever is signed in. */
async function nameGuests(page: Page, lastName: string) {
  await tap(page, 'CONTINUE')
  const names = page.getByLabel('First Name')
  // One field for each of the five guests of searchGoa. Waiting for all of them matters because
  // the loop fills by position: index 2 puts 'Mira' into the third first name and the last name
  // beside it.
  await expect(names).toHaveCount(5)
  for (const [index, name] of ['Asha', 'Ravi', 'Mira', 'Uma', 'Hari'].entries()) {
    await names.nth(index).fill(name)
    await page.getByLabel('Last Name').nth(index).fill(lastName)
  }
}

async function bookBy(page: Page, mode: string) {
  await page.getByRole('radio', { name: mode }).tap()
  await tap(page, 'Proceed')
  // Hari is the fifth guest, so seeing him here shows that the whole list has reached the summary.
  await expect(page.getByText('Mr Hari')).toBeVisible()
  await checkScreen(page)
  await tap(page, 'Book Ticket')
}

test('a family agrees to a changed price, fails to pay once, pays, keeps the voucher and gives the rooms back', async ({
  page,
}) => {
  await page.goto('/#/HotelHistory')
  await tap(page, 'Login')
  await login(page, 'traveller')
  await expect(page.getByText('Records found')).toBeVisible()
  await checkScreen(page)

  await chooseRoom(page)
  await checkScreen(page)
  await nameGuests(page, 'Dearer')
  await checkScreen(page)
  // After the reload the client is back at the contact, hence the second CONTINUE, but the guests
  // must still be filled in.
  await page.reload()
  await tap(page, 'CONTINUE')
  await expect(page.getByLabel('First Name').last()).toHaveValue('Hari')
  await tap(page, 'Proceed to book')
  await expect(page.getByText('Congratulations! You got a Discount of')).toBeVisible()
  await checkScreen(page)
  await bookBy(page, 'Net Banking')
  await expect(page.getByText(/^Hotel Total Ticket Cost/)).toBeVisible()
  // Agrees to the changed price; the payment window is used only after this.
  await tapOnTop(page, 'Ok')

  await tapInWindow(page, 'Let it fail')
  await expect(page.getByText('Payment Failure')).toBeVisible()
  await checkScreen(page)
  await page.reload()
  await tap(page, 'Choose another payment mode')
  await expect(page.getByText('Your room is reserved, and not paid yet.')).toBeVisible()
  // The reserved room has to survive this reload as well: the payment mode is chosen next, and no
  // guest is named again.
  await page.reload()
  await bookBy(page, 'Net Banking')
  await tapInWindow(page, 'Pay')
  await expect(page.getByText('Booking Confirmed')).toBeVisible()
  await page.reload()
  await expect(page.getByText('Booking Confirmed')).toBeVisible()
  await checkScreen(page)

  await tap(page, 'View ticket')
  await checkScreen(page)
  // The reference is BV and digits. It is kept because it names the saved file, so BV12 gives
  // BV12.pdf, and identifies the booking in the history.
  const reference = await page
    .getByRole('dialog')
    .getByText(/^BV\d+$/)
    .innerText()
  const saved = page.waitForEvent('download')
  await page.getByText('Save', { exact: true }).tap()
  expect((await saved).suggestedFilename()).toBe(`${reference}.pdf`)

  await page.goto('/#/HotelHistory')
  await page
    .getByRole('button', { name: /Panaji/ })
    .first()
    .tap()
  // Several stays may be in Panaji. The reference proves that the opened one is the booking just
  // made, before it is cancelled.
  await expect(page.getByRole('dialog').getByText(reference)).toBeVisible()
  await tapOnTop(page, 'Cancel')
  await page.getByRole('checkbox', { name: /^Cancel this stay/ }).tap()
  await checkScreen(page)
  await tap(page, 'Cancellation')
  await expect(page.getByText('Your Cancellation is successful with Penalty charge of Rs 0')).toBeVisible()
})

test('an agent books from the wallet; what the hotel has confirmed is found though the answer is lost', async ({
  page,
  context,
}) => {
  await signInAgent(page)
  await chooseRoom(page)
  await nameGuests(page, 'Dropped')
  await tap(page, 'Proceed to book')
  await bookBy(page, 'PrePaid Money')
  await expect(page.getByText('Booking Pending')).toBeVisible({ timeout: 20_000 })
  await checkScreen(page)

  // A page of the same context shares storage and cookies with the first one, so it knows the
  // pending booking.
  const other = await context.newPage()
  await other.goto('/')
  await other.getByRole('button', { name: /^Hotel / }).tap()
  await expect(other.getByText('Booking Confirmed')).toBeVisible()
  // The first page has to change by itself: nothing was tapped or reloaded there since it said
  // that the booking was pending.
  await expect(page.getByText('Booking Confirmed')).toBeVisible()
})
