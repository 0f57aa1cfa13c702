import { expect, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'
import { search, showAirline } from './flight_results'
import { tap } from './steps'

interface Wishes {
  destination?: string
  airline?: string
  /** Decides what becomes of the booking (standin/README.md). */
  lastName?: string
}

/** Chooses the first flight for one traveller and stands before the travellers' form. */
export async function chooseFlight(page: Page, { destination = 'BOM', airline }: Wishes = {}) {
  await search(page, { destination, adult: '1', child: '0', BType: 'ONE_WAY' })
  if (airline) await showAirline(page, airline)
  await tap(page, /^Select/)
  // Some fares take hand baggage only.
  const ok = page.getByRole('button', { name: 'Ok', exact: true })
  await expect(ok.or(page.getByLabel('Mobile Number'))).toBeVisible()
  if (await ok.isVisible()) await ok.tap()
}

export async function enterTraveller(page: Page, { lastName = 'Raman' }: Wishes = {}) {
  await page.getByLabel('Mobile Number').fill('9840011111')
  await page.getByLabel('Email-Id').fill('meera@example.com')
  await page.getByRole('button', { name: 'Ms', exact: true }).tap()
  await page.getByLabel('First Name').fill('Meera')
  await page.getByLabel('Last Name').fill(lastName)
  await checkScreen(page)
  await tap(page, 'Proceed')
}

/** From the payment page over the review to "Book Ticket". */
export async function bookBy(page: Page, mode: string) {
  const choice = page.getByRole('radio', { name: mode })
  await choice.waitFor()
  const modesTop = () => page.locator('.payment-modes').evaluate(({ offsetTop }: HTMLElement) => offsetTop)
  const before = await modesTop()
  await choice.tap()
  await checkScreen(page)
  await tap(page, 'Proceed')
  await page.getByRole('button', { name: 'Book Ticket' }).waitFor()
  // Whoever taps twice meets no other mode.
  expect(await modesTop()).toBe(before)
  await checkScreen(page)
  await tap(page, 'Book Ticket')
}

/** Every request to an action from now on. */
export function countRequests(page: Page, action: string) {
  const requests: string[] = []
  page.on('request', (request) => {
    if (request.url().endsWith(action)) requests.push(request.url())
  })
  return requests
}
