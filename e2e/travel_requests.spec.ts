/*
 * Journeys of an agent who asks for a flight or a hotel on behalf of a company. Both send the
 * request too early, read what is lacking, add it and send again until a booking reference comes;
 * the flight's journey also loses its session on the way. Employees come from `addEmployee`.
 * Sheets repeat the names of buttons on the screen below, such as 'Add flight', so `tapOnTop`
 * takes the last one.
 */
import { expect, test, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'
import { login, tapOn, tapOnTop } from './steps'

/**
 * Taps the same name three times: to open the form, to hand in a last name in Devanagari, which is
 * turned down, and to hand in the form without it.
 */
async function addEmployee(page: Page, name: string) {
  await tapOnTop(page, 'Add employee')
  await page.getByLabel('First Name').fill(name)
  // Nobody needs a last name, but one that is typed doesn't get lost.
  await page.getByLabel('Last Name').fill('शर्मा')
  await tapOnTop(page, 'Add employee')
  // The focus is back in the last name, so the form is still open and can be corrected.
  await expect(page.getByLabel('Last Name')).toBeFocused()
  await page.getByLabel('Last Name').fill('')
  await checkScreen(page)
  await tapOnTop(page, 'Add employee')
  await expect(page.getByRole('button', { name: `Delete ${name.toUpperCase()}` })).toBeVisible()
}

test('a company asks for a flight; its session ends meanwhile, and what is filled in stays', async ({
  page,
}) => {
  await page.goto('/#/TravelRequest')
  await login(page, 'agent')
  await tapOnTop(page, 'Send request')
  await expect(page.getByText('Atleast one Employeer should be added')).toBeVisible()
  await addEmployee(page, 'Asha')

  await tapOnTop(page, 'Add flight')
  await page.getByRole('button', { name: 'From' }).click()
  // Both cities are picked in the sheet that 'From' opened, the origin first: MAA, then DEL gives
  // the 'MAA – DEL' expected below.
  for (const [typed, city] of [
    ['MAA', 'CHENNAI (MAA)'],
    ['DEL', 'NEW DELHI (DEL)'],
  ] as const) {
    await page.getByPlaceholder('Type City here').fill(typed)
    await page.getByText(city, { exact: true }).click()
  }
  await tapOn(page.getByText('Any airline'))
  await page.getByText('IndiGo').click()
  await tapOnTop(page, 'Done')
  await page.getByLabel('Limit the departure time').click()
  await page.getByLabel('Earliest').fill('09:05')
  await checkScreen(page)
  await tapOnTop(page, 'Add flight')
  await expect(page.getByText('MAA – DEL')).toBeVisible()

  // Sending with this code is expected to end the session. It stays in the field for the second
  // sending, which has to succeed.
  await page.getByLabel('Project code').fill('EXPIRED')
  // It ends the field and sends nothing yet.
  await page.keyboard.press('Enter')
  await tapOnTop(page, 'Send request')
  await expect(page.getByText('Your session has expired')).toBeVisible()
  await tapOnTop(page, 'Login')
  // No page is opened between the two sendings and nothing is filled in again, so the second one
  // succeeds only if employee and flight have outlived the login.
  await login(page, 'agent')
  await tapOnTop(page, 'Send request')
  await expect(page.getByText('Your Booking reference is')).toBeVisible()
  await tapOnTop(page, 'Ok')
  await expect(page.getByText('Who travels?')).toBeVisible()
})

test('a company asks for a hotel with as many employees as it has beds for', async ({ page }) => {
  await page.goto('/#/HotelTravelRequest')
  await login(page, 'agent')
  await tapOnTop(page, 'Add stay')
  await page.getByRole('button', { name: 'City' }).click()
  await page.getByPlaceholder('Type City here').fill('chen')
  await page.getByRole('button', { name: /Chennai/ }).click()
  await page.getByRole('button', { name: 'Rooms & Guests' }).click()
  await tapOnTop(page, 'Add Another Room')
  await tapOnTop(page, 'Add: Child')
  await checkScreen(page)
  await tapOnTop(page, 'Done')
  // Of the 3 guests one is the child added above, which leaves 2 employees to name.
  await expect(page.getByRole('button', { name: '2 Rooms, 3 Guests' })).toBeVisible()
  await tapOnTop(page, 'Add stay')

  await addEmployee(page, 'Asha')
  await tapOnTop(page, 'Send request')
  // One of the two employees is there, so 1 remains; Nila completes the request.
  await expect(page.getByText('Please enter remaining 1 Employee Details')).toBeVisible()
  await checkScreen(page)
  await addEmployee(page, 'Nila')
  await tapOnTop(page, 'Send request')
  await expect(page.getByText('Your Booking reference is')).toBeVisible()
})
