import { expect, type Locator, type Page } from '@playwright/test'
import dayjs from 'dayjs'
import { tap } from './steps'

/** A day so many days from today, as the results address writes it. */
export const day = (ahead: number) => dayjs().add(ahead, 'day').format('DD-MM-YYYY')

/** Opens the results of a search for a day in five weeks, and waits while the client says that it is searching. */
export async function search(page: Page, fields: Record<string, string> = {}, searching = 'still searching') {
  const query = {
    origin: 'DEL',
    destination: 'BOM',
    onward: day(35),
    return: '',
    type: 'DOMESTIC',
    class: 'ECONOMY',
    adult: '2',
    child: '1',
    infant: '0',
    direct: '',
    discount: '',
    nocache: '',
    defence: '',
    originName: 'new delhi',
    destinationName: 'mumbai',
    BType: '',
    student: '',
    senior: '',
    doctor: '',
    ...fields,
  }
  await page.goto(`/#flights/${new URLSearchParams(query)}`)
  await expect(cards(page).first()).toBeVisible({ timeout: 20_000 })
  await expect(page.getByText(searching)).toBeHidden({ timeout: 20_000 })
}

export const cards = (page: Page) => page.getByRole('article')

/** A button of the first flight that nothing is asked about: many cheap fares take hand baggage only. */
export const ofFirstFlight = (page: Page, name: string | RegExp) =>
  cards(page).filter({ hasNotText: 'Hand baggage only' }).first().getByRole('button', { name })

/** Leaves the flights of one airline in the list. Those of Air India are booked without any further question. */
export async function showAirline(page: Page, airline: string) {
  await tap(page, 'Airlines')
  await page.getByRole('dialog').getByText(airline, { exact: true }).tap()
  await tap(page, /^Show \d+ flights?$/)
}

/** Names a flight by its airline and times, as its card does; the price in that name may change. */
export async function nameOf(card: Locator) {
  const name = await card.getByRole('button', { name: /^Select/ }).getAttribute('aria-label')
  return name!.split(',')[0]!
}
