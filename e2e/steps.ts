import { setTimeout as pause } from 'node:timers/promises'
import { expect, type Locator, type Page } from '@playwright/test'

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' })

/** Milliseconds in which a click follows its tap, on a busy machine, too. */
const CLICK = 5000

/** Milliseconds in which the client takes a tap at the same place for a second one. People take longer to look. */
const SECOND_TAP = 350
let lastTap = 0

/** A tap is over before its click: waits until that one has had its effect, too. */
export async function tapOn(target: Locator) {
  await pause(Math.max(0, lastTap + SECOND_TAP - Date.now()))
  const click = target
    .page()
    .evaluate(
      () =>
        new Promise((resolve) => {
          window.addEventListener('click', () => setTimeout(resolve), { once: true, capture: true })
        }),
    )
    // The click has left the page.
    .catch(() => {})
  await target.tap()
  const isClicked = await Promise.race([click.then(() => true), pause(CLICK, false, { ref: false })])
  if (!isClicked) throw new Error(`No click came of the tap on ${target}`)
  lastTap = Date.now()
}

/** The first button of that name: in a list, that of its first entry. */
export const tap = (page: Page, name: string | RegExp) => tapOn(button(page, name).first())

/** The last button of that name: what lies over the screen comes after it. */
export const tapOnTop = (page: Page, name: string | RegExp) => tapOn(button(page, name).last())

export async function choose(page: Page, field: string, option: string) {
  await tapOn(page.getByLabel(field, { exact: true }))
  await tapOn(page.getByRole('option', { name: option, exact: true }))
  // Until the whole list has gone, it takes the focus from the next field.
  await expect(page.getByRole('listbox')).toHaveCount(0)
}

/** Picks an entry in the sheet that a field opens, by a part of its name. */
export async function lookUp(page: Page, field: string, entry: string, typed = entry) {
  await tapOn(page.getByLabel(field, { exact: true }))
  const sheet = page.getByRole('dialog', { name: field })
  await sheet.getByRole('textbox').fill(typed)
  await tapOn(sheet.getByText(entry, { exact: true }))
  await expect(sheet).toHaveCount(0)
}

/** The demo accounts that journeys use. */
const accounts = {
  traveller: ['9840000001', 'Travel@1'],
  agent: ['9840000002', 'Agent@1'],
} as const

/** Fills in the login that is open. */
export async function login(page: Page, who: keyof typeof accounts) {
  const [mobile, password] = accounts[who]
  const field = page.getByLabel('Password', { exact: true })
  // While the login slides in, it takes the focus once more, and what is typed goes elsewhere.
  await expect(async () => {
    await page.getByLabel('Mobile Number').fill(mobile)
    await field.fill(password)
    await expect(field).toHaveValue(password, { timeout: 500 })
  }).toPass()
  await tapOnTop(page, 'Login')
}

/** Logs the traveller in, whose bookings are listed then. */
export async function signIn(page: Page) {
  await page.goto('/#/History')
  await login(page, 'traveller')
  await expect(page.getByText('Records found')).toBeVisible()
}

/** Logs the agent in, who sees the statement of the wallet then. */
export async function signInAgent(page: Page) {
  await page.goto('/#/Statement')
  // The client starts afresh after the login.
  const afresh = page.waitForEvent('load')
  await login(page, 'agent')
  await afresh
  await expect(page.getByText('Available Balance')).toBeVisible()
}

/** What the payment window shows. */
export const paymentWindow = (page: Page) => page.frameLocator('iframe')

/** Decides what becomes of the payment in that window. */
export async function tapInWindow(page: Page, name: string) {
  // What slides or fades away lies over the window for a moment.
  const isFree = () =>
    page.locator('iframe').evaluate((frame) => {
      const { x, y, width, height } = frame.getBoundingClientRect()
      return document.elementFromPoint(x + width / 2, y + height / 2) === frame
    })
  await expect.poll(isFree).toBe(true)
  await paymentWindow(page).getByRole('button', { name, exact: true }).tap()
}
