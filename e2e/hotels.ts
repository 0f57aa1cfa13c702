import { expect, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'
import { tap, tapOnTop } from './steps'

/** Searches hotels in Goa for a family of five, from the 20th to the 23rd of next month. */
export async function searchGoa(page: Page) {
  await tap(page, /^City/)
  await page.getByPlaceholder('Type City here').fill('goa')
  await expect(page.getByRole('button', { name: 'Panaji, Goa, India' })).toBeVisible()
  await page.keyboard.press('Enter')
  await tap(page, /^CheckIn/)
  const days = (title: string) => page.getByRole('dialog', { name: title })
  const [year, month] = [new Date().getFullYear(), new Date().getMonth() + 1]
  const name = new Date(year, month).toLocaleString('en', { month: 'long' })
  await days('CheckIn').getByRole('button', { name: 'Next month' }).tap()
  await days('CheckIn')
    .getByRole('button', { name: `20 ${name}` })
    .tap()
  // The last day is asked for by itself.
  await days('CheckOut')
    .getByRole('button', { name: `23 ${name}` })
    .tap()
  await tap(page, /^Rooms & Guests/)
  await tap(page, 'Add: Adult')
  await tap(page, 'Add: Child')
  await tap(page, 'Add Another Room')
  await tapOnTop(page, 'Add: Adult')
  await checkScreen(page)
  await tap(page, 'Done')
  await tap(page, 'Search Hotel')
  await expect(page.getByText('250 Hotels Found')).toBeVisible()
}
