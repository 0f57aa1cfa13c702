import { expect, type Locator, type Page } from '@playwright/test'

/** Five weeks ahead, as the results address writes it. */
export const day = (later = 0) => {
  const date = new Date(Date.now() + (35 + later) * 86_400_000)
  return date.toISOString().slice(0, 10).split('-').reverse().join('-')
}

/** Opens the results of a search and waits for all fare threads. */
export async function search(page: Page, fields: Record<string, string> = {}) {
  const query = {
    origin: 'DEL',
    destination: 'BOM',
    onward: day(),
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
  await expect(page.getByText('still searching')).toBeHidden({ timeout: 20_000 })
}

export const cards = (page: Page) => page.getByRole('article')

/** Names a flight by its airline and times, as its card does; the price in that name may change. */
export async function nameOf(card: Locator) {
  const name = await card.getByRole('button', { name: /^Select/ }).getAttribute('aria-label')
  return name!.split(',')[0]!
}
