/*
 * Journeys through the visa search and application. The long one looks up a country, picks days,
 * uploads pictures of a passport, lets the first payment fail and pays at the second attempt. The
 * short one taps twice in quick succession and checks that the search sheet still takes what is
 * typed. Both share this file's time limit, which replaces the longer one of the configuration.
 */
import { expect, test, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'
import { lookUp, tap, tapInWindow } from './steps'

/** The middle of a month that lies so many months ahead. */
async function pickDay(page: Page, field: string, months: number, day: string) {
  await page.getByLabel(field).click()
  // Months count from the one that the calendar opens on: 2 clicks the second arrow twice, 0
  // leaves the month as it is.
  for (let month = 0; month < months; month++) {
    await page.locator('.q-date__arrow').nth(1).click()
    // Leaves the next month time to slide in.
    await page.waitForTimeout(400)
  }
  // Without `exact`, a day such as 1 would match 10 and 21 as well.
  await page.locator('.q-date__calendar-item--in').getByText(day, { exact: true }).click()
}

// Many fields, and pictures to be read.
test.setTimeout(90_000)

test('a visa is found, applied for with a photographed passport, and paid at the second attempt', async ({
  page,
}) => {
  await page.goto('/#/visa')
  await lookUp(page, 'Where are you going?', 'Sri Lanka')
  await lookUp(page, 'Passport issued by', 'India')
  await tap(page, 'Search')
  await expect(page.getByText('Worth seeing')).toBeVisible()
  await checkScreen(page)
  // Any picture will do.
  const buffer = await page.screenshot()
  const upload = (field: string) =>
    page.getByLabel(field).setInputFiles({ name: `${field}.png`, mimeType: 'image/png', buffer })
  await tap(page, 'Apply now: 60 Days E-Visa')

  await pickDay(page, 'Tentative departure date', 2, '10')
  await pickDay(page, 'Tentative return date', 0, '20')
  await expect(page.getByText("Great! Looks like you'll get visa issued in time")).toBeVisible()
  await page.getByLabel('Mobile Number').fill('9840000001')
  await page.getByLabel('Email ID').fill('asha@brellavon.com')
  await upload('Passport Front Copy')
  await upload('Passport Back Copy')
  // Nothing here types the last name: it has to come from the uploaded pictures, and the journey
  // waits for it before it goes on.
  await expect(page.getByLabel('Last Name')).toHaveValue('RAMAN')
  await tap(page, 'Next')
  await checkScreen(page)
  await page.getByLabel("Mother's Name").fill('Leela')
  await tap(page, 'Next')
  await tap(page, 'I Agree')

  await page.getByRole('radio', { name: 'Net Banking' }).click()
  await checkScreen(page)
  // `tap` compares a string with the whole name; the pattern lets the name go on after 'Pay'.
  await tap(page, /^Pay/)
  await tap(page, 'Confirm')
  await tapInWindow(page, 'Let it fail')
  await expect(page.getByText('Payment Failure')).toBeVisible()
  // The retry leads to the payment window again, with no second 'Confirm'.
  await tap(page, 'retry payment')
  await tapInWindow(page, 'Pay')
  await expect(page.getByText('Great, We received your Visa Request for Processing')).toBeVisible()
  await checkScreen(page)
})

test('a double tap on the arrow of a field opens a search that is ready to type in', async ({ page }) => {
  await page.goto('/#/visa')
  const field = page.getByRole('textbox', { name: 'Where are you going?' }).first()
  const { x, y, width, height } = (await field.boundingBox())!
  // Taps 16 pixels right of the field at half its height: a field at x 20, y 100, 300 wide and 40
  // high is tapped at 336, 120. It goes to the bare spot, whatever lies there by then.
  const tapArrow = () => page.touchscreen.tap(x + width + 16, y + height / 2)
  // The second one comes while the sheet slides in, and on a busy machine before that.
  const first = tapArrow()
  // 150 ms is well within the 350 that count as a second tap; `tapOn` would wait those out.
  await page.waitForTimeout(150)
  await Promise.all([first, tapArrow()])
  const sheet = page.getByRole('dialog', { name: 'Where are you going?' })
  // The keyboard types into whatever has the focus, so this must hold before the first key.
  await expect(sheet.getByRole('textbox')).toBeFocused()
  await page.keyboard.type('sri')
  await page.keyboard.press('Enter')
  await expect(sheet).toHaveCount(0)
  await expect(field).toHaveValue('Sri Lanka')
})
