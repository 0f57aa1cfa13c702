/*
 * Books a one-way flight with the client set to Indonesian and looks, on several screens along the
 * way, for English left where the word list has a translation. The list is used in two ways: `say`
 * turns an English text into the one to look for or tap, and `ours` holds the English texts that
 * should not be seen. Findings are gathered softly, so one run can report on several screens.
 */
import { expect, test, type Page } from '@playwright/test'
import { readWords } from '../scripts/word_list'
import { ofFirstFlight, search } from './flight_results'
import { tap, tapInWindow } from './steps'

const { tables, rows } = readWords()
const column = tables.indexOf('lobjIndonesia')
/**
 * Falls back to the English text when the list has no row for it or its translation is empty, so
 * such a text is looked for in English.
 */
const say = (text: string) => rows.find(([english]) => english === text)?.[column] || text
/**
 * A word that is spelt the same in both languages is left out, as are rows without a translation;
 * otherwise a correct screen would be reported.
 */
const ours = rows.filter((row) => row[column] && row[column] !== row[0]).map(([english]) => english!)

/** Fails for each text on the screen that the list has in the chosen language and that is still English. */
async function expectNoEnglish(page: Page) {
  const shown = await page.evaluate(() => document.body.innerText.split('\n').map((line) => line.trim()))
  // Whole lines are compared, without asterisks, so a caption "First Name*" counts as "First
  // Name", but an English word inside a longer line is not noticed.
  const english = new Set(ours)
  expect
    .soft(
      shown.filter((line) => english.has(line.replaceAll('*', '').trim())),
      page.url(),
    )
    .toEqual([])
}

// It is a long way from the search to the ticket.
test.slow()

test('from the search to the ticket, all that the client says is in the chosen language', async ({
  page,
}) => {
  await page.goto('/#/home')
  await page.evaluate(() => {
    // A cookie belongs to the address of the open page, so the client has to be opened before this
    // can be set.
    document.cookie = 'ccode=ID,Indonesia,,INR,INR,INR,3,Indonesian,,,,₹,id;path=/'
  })
  await search(page, { adult: '1', child: '0', BType: 'ONE_WAY' }, say('still searching'))
  await expectNoEnglish(page)
  await ofFirstFlight(page, RegExp(`^${say('Select')}`)).tap()

  await page.getByLabel(say('Mobile Number')).fill('9840011111')
  await page.getByLabel(say('Email-Id')).fill('meera@example.com')
  await tap(page, say('Ms'))
  await page.getByLabel(say('First Name')).fill('Meera')
  await expectNoEnglish(page)
  await tap(page, say('Proceed'))
  // The last name was left empty on purpose. The message is a pattern, so the translated word for
  // the passenger type has to be put in for {name} before the text can be found.
  await expect(
    page.getByText(say('Please Enter Pax {name} LastName').replace('{name}', say('Adult'))),
  ).toBeVisible()
  await page.getByLabel(say('Last Name')).fill('Raman')
  await tap(page, say('Proceed'))
  await expectNoEnglish(page)
  await tap(page, say('Proceed'))

  await page.getByRole('radio', { name: 'Net Banking' }).tap()
  await expectNoEnglish(page)
  await tap(page, say('Proceed'))
  await page.getByRole('button', { name: say('Book Ticket') }).waitFor()
  await expectNoEnglish(page)
  await tap(page, say('Book Ticket'))
  await tapInWindow(page, 'Pay')

  await expect(page.getByText(say('Booking Confirmed'))).toBeVisible({ timeout: 20_000 })
  await expectNoEnglish(page)
  await tap(page, say('Save Ticket Copy'))
  await expect(
    page.getByRole('dialog', { name: say('View / Print') }).getByText('Delhi – Mumbai'),
  ).toBeVisible()
  await expectNoEnglish(page)
})
