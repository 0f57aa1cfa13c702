/*
 * Fills in the search form as a traveller would and compares the address it leads to, parameter by
 * parameter, with the one expected. The helpers open no field themselves: a test taps a `field`
 * first, and then `pickCity` or `pickDay` works in what has opened. What the address doesn't
 * carry, such as further legs or a service number, is read from the browser's storage with
 * `stored`.
 */
import { expect, test, type Page } from '@playwright/test'
import dayjs from 'dayjs'
import { checkScreen } from './check_screen'
import { day } from './flight_results'
import { tapOn } from './steps'

test.beforeEach(({ page }) => page.goto('/#home'))

/**
 * The button's name starts with the caption and may go on with the chosen value, so only the
 * beginning is compared.
 */
const field = (page: Page, caption: string) => page.getByRole('button', { name: new RegExp(`^${caption}`) })

/** Types into the open city picker and takes the airport. */
async function pickCity(page: Page, typed: string, code: string) {
  await page.getByPlaceholder('Type City here').fill(typed)
  await tapOn(page.locator('#CityModal').getByText(`(${code})`))
}

/** Takes a day so many days from today. */
async function pickDay(page: Page, ahead: number) {
  const date = dayjs().add(ahead, 'day')
  // The same day number occurs in several months, so the month is picked out by its heading first.
  // This also works when the date falls into a later month than today's.
  const month = page.getByRole('group', { name: date.format('MMMM - YYYY') })
  // The pattern takes the whole number at the start of the name: for the 1st, "^1\b" matches
  // neither 10 nor 21.
  await month.getByRole('button', { name: new RegExp(`^${date.date()}\\b`) }).tap()
}

/** The address in readable form: blanks travel escaped. */
async function search(page: Page) {
  await page.getByRole('button', { name: 'Search Flight' }).tap()
  await page.waitForURL(/#flights/)
  return decodeURIComponent(page.url().split('#')[1]!)
}

/** Reads storage, also while the client starts anew. */
async function stored(page: Page, storage: 'localStorage' | 'sessionStorage', key: string) {
  let text = ''
  // Reading fails while the page is being replaced, so it is repeated until it gets through.
  await expect(async () => {
    text = await page.evaluate(([name, item]) => window[name][item] as string, [storage, key] as const)
  }).toPass()
  return text
}

test('one way takes two cities and a tap', async ({ page }) => {
  await field(page, 'From').tap()
  await page.getByText('Popular Cities').waitFor()
  await checkScreen(page)
  await pickCity(page, 'del', 'DEL')
  // Follows directly on the first city because the picker stays open for the destination.
  await pickCity(page, 'mum', 'BOM')
  // Nothing but the cities was chosen, so this also fixes the defaults: today, one adult, economy,
  // and parameters without a value kept in their places.
  expect(await search(page)).toBe(
    `flights/origin=DEL&destination=BOM&onward=${day(0)}&return=&type=DOMESTIC&class=ECONOMY&adult=1&child=0&infant=0&direct=&discount=&nocache=&defence=&originName=new delhi&destinationName=mumbai&BType=&student=&senior=&doctor=`,
  )
})

test('the search for a city takes the focus within the tap, without which an iPhone shows no keyboard', async ({
  page,
}) => {
  // Its sheet is fetched while the form is being read.
  await expect(page.locator('#CityModal')).toHaveCount(0)
  // Waiting for the network to rest lets the sheet arrive beforehand. If it were fetched only on
  // the tap, the focus would come too late.
  await page.waitForLoadState('networkidle')
  // The click and the check run inside the page with just one timer turn between them. A tap sent
  // from the test would leave the client more time and hide a late focus.
  const focused = await field(page, 'From').evaluate(async (button: HTMLElement) => {
    button.click()
    await new Promise((resolve) => setTimeout(resolve))
    return document.activeElement?.getAttribute('placeholder')
  })
  expect(focused).toBe('Type City here')
})

test('a family returns from abroad with the round-trip discount', async ({ page }) => {
  await field(page, 'From').tap()
  await pickCity(page, 'maa', 'MAA')
  await pickCity(page, 'singap', 'SIN')
  await field(page, 'Departure').tap()
  await pickDay(page, 8)
  await field(page, 'Return').tap()
  await checkScreen(page)
  await pickDay(page, 30)
  await field(page, 'Travellers').tap()
  await checkScreen(page)
  const count = (caption: string, digit: string) =>
    page.getByRole('group', { name: caption }).getByRole('button', { name: digit }).tap()
  await count('ADULTS', '2')
  await count('CHILDREN', '1')
  await page.getByRole('button', { name: 'Business' }).tap()
  await page.getByRole('button', { name: 'Done' }).tap()
  await page.getByRole('switch', { name: 'Round Trip Discount' }).tap()
  // Compared with the plain search, the return date, the class, the travellers and the discount
  // have changed, and the type has become INTERNATIONAL because of the destination.
  expect(await search(page)).toBe(
    `flights/origin=MAA&destination=SIN&onward=${day(8)}&return=${day(30)}&type=INTERNATIONAL&class=BUSINESS&adult=2&child=1&infant=0&direct=&discount=true&nocache=&defence=&originName=chennai&destinationName=singapore&BType=&student=&senior=&doctor=`,
  )
})

test('five legs, each from where the last one ends', async ({ page }) => {
  await page.getByRole('button', { name: 'Multi Tab Search' }).tap()
  await field(page, 'From').first().tap()
  await pickCity(page, 'del', 'DEL')
  await pickCity(page, 'bom', 'BOM')
  // The first leg, DEL to BOM, is already chosen, so four more destinations make five legs. GOI
  // goes into the second row, which is there from the start; the others each need a row added. One
  // city per row is enough, since a leg starts where the one before it ends.
  for (const [index, code] of ['GOI', 'BLR', 'MAA', 'CCU'].entries()) {
    if (index) await page.getByRole('button', { name: 'ADD CITY' }).tap()
    else await field(page, 'To').nth(1).tap()
    await pickCity(page, code, code)
  }
  // Only the second leg is given a date. The three legs after it must take over the same day,
  // because none may leave before the one preceding it.
  await field(page, 'Departure').nth(1).tap()
  await pickDay(page, 10)
  // The address describes the first leg only and marks the search as MULTICITY; the full list of
  // legs is in local storage.
  expect(await search(page)).toBe(
    `flights/origin=DEL&destination=BOM&onward=${day(0)}&return=&type=DOMESTIC&class=ECONOMY&adult=1&child=0&infant=0&direct=&discount=&nocache=&defence=&originName=new delhi&destinationName=mumbai&BType=MULTICITY&student=&senior=&doctor=`,
  )
  const legs = JSON.parse(await stored(page, 'localStorage', 'MultiCityRequest')) as Record<string, string>[]
  // The stored legs have slashes in their dates where the address has dashes.
  const [first, second] = [0, 10].map((ahead) => day(ahead).replaceAll('-', '/'))
  expect(legs.map((leg) => [leg.FromCode, leg.ToCode, leg.OngoingDate])).toEqual([
    ['DEL', 'BOM', first],
    ['BOM', 'GOI', second],
    ['GOI', 'BLR', second],
    ['BLR', 'MAA', second],
    ['MAA', 'CCU', second],
  ])
})

test('a defence search asks for the service number first', async ({ page }) => {
  await field(page, 'From').tap()
  await pickCity(page, 'del', 'DEL')
  await pickCity(page, 'srinagar', 'SXR')
  await page.getByRole('button', { name: 'Defence' }).tap()
  await checkScreen(page)
  await page.locator('#FarebtnConfirmOKAction').tap()
  await page.getByRole('button', { name: 'Search Flight' }).tap()
  await expect(page.getByLabel('Army Number')).toBeVisible()
  await checkScreen(page)
  // The phone's back key.
  await page.keyboard.press('Escape')
  await expect(page.getByLabel('Army Number')).toBeHidden()
  // Closing the question must neither start the search nor count as an answer, so the same button
  // has to ask again.
  await page.getByRole('button', { name: 'Search Flight' }).tap()
  // The dash and the blank must be gone when the number is stored: "IC-45 123" becomes "IC45123".
  await page.getByLabel('Army Number').fill('IC-45 123')
  await page.getByRole('button', { name: 'Continue' }).tap()
  await page.waitForURL(/&defence=true&/)
  expect(await stored(page, 'sessionStorage', 'DefenceTrack')).toBe(
    '{"Category":"Indian Army","ServiceNumber":"IC45123"}',
  )
})

test('a city that only the server knows is found, and one that nobody knows is told', async ({ page }) => {
  await field(page, 'From').tap()
  await page.getByPlaceholder('Type City here').fill('qqqq')
  await expect(page.getByText('No city found')).toBeVisible()
  // This text brings up the notice about the connection instead of "No city found". The picker has
  // to stay usable after both, since the next city is typed into it without reopening.
  await page.getByPlaceholder('Type City here').fill('offline')
  await expect(page.getByText('Please check your connection')).toBeVisible()
  await pickCity(page, 'dholera', 'DHX')
  await expect(field(page, 'From')).toContainText('DHX')
})
