/*
 * Walks through the back office as an agent: the login that guards it, the statement, the users,
 * the wallet and the markups. Long lists are searched with values made or read during the run,
 * such as a mobile number, a payment reference or an amount, so that each entry can be found among
 * many. The user and the markup are made, found again and then set inactive.
 */
import { readFile } from 'node:fs/promises'
import { expect, test } from '@playwright/test'
import dayjs from 'dayjs'
import { checkScreen } from './check_screen'
import { choose, login, paymentWindow, signInAgent, tapInWindow, tapOnTop } from './steps'

test('the back office asks for the login of an agent before it asks the agency for anything', async ({
  page,
}) => {
  // The list fills during the whole test and is compared only at the end. It thus covers both
  // visits to the back office, the one without a login and the one as a traveller.
  const asked: string[] = []
  page.on('request', (request) => {
    if (request.url().includes('RetailerAccount')) asked.push(request.url())
  })
  const open = async () => {
    await page.goto('/?office#/Statement')
    await expect(page.locator('#mdlCorporateLogin')).toBeVisible()
  }
  await open()
  await checkScreen(page)

  await page.goto('/#/MyProfile')
  const restart = page.waitForEvent('load')
  await login(page, 'traveller')
  await restart
  await expect(page.getByRole('heading', { name: 'Asha' })).toBeVisible()
  // A traveller's login is not enough: the same address must ask for the corporate login again.
  await open()
  expect(asked).toEqual([])
})

test('an agent finds a booking in the statement, saves a month, and adds a user', async ({ page }) => {
  await signInAgent(page)
  // Typed in small letters, while the button found below shows DEMO28, so the search must not
  // depend on case.
  await page.getByLabel('Search').fill('demo28')
  await tapOnTop(page, 'Filter')
  await page.getByLabel('Passenger Name').tap()
  await checkScreen(page)
  await tapOnTop(page, 'Done')
  await page.getByRole('button', { name: /DEMO28.*Passenger Name/ }).tap()
  await expect(page.getByRole('button', { name: /Mumbai – Delhi/ })).toBeVisible()
  await tapOnTop(page, 'Back')

  await page.getByRole('tab', { name: 'Monthly' }).tap()
  // Month and year are both taken from the shifted date, because in January the last month is
  // December of the year before.
  const lastMonth = dayjs().subtract(1, 'month')
  await choose(page, 'Month', lastMonth.format('MMMM'))
  await choose(page, 'Year', lastMonth.format('YYYY'))
  await tapOnTop(page, 'Submit')
  await expect(page.getByText('Number of Records 1000 Found')).toBeVisible()
  await checkScreen(page)
  // The download is awaited from before the tap, as a quick one could start before a later wait.
  const saved = page.waitForEvent('download')
  await tapOnTop(page, 'Excel')
  // The file must begin with a byte order mark, by which Excel recognises UTF-8, and its heading
  // line must end in CRLF. Reading as 'utf8' keeps the mark, so the pattern can test for it.
  expect(await readFile(await (await saved).path(), 'utf8')).toMatch(/^\uFEFFReferenceNo,Date,.*\r\n/)

  await tapOnTop(page, 'Menu')
  await page.getByText('Users').tap()
  await choose(page, 'Cost Centre', 'Airport Counter')
  await expect(page.getByText('Number of Records 1000 Found')).toBeVisible()
  await tapOnTop(page, 'Add New')
  // A new number for each run, which also serves as the search word that picks this user from the
  // long list.
  const mobile = `97${String(Date.now()).slice(-8)}`
  await page.getByLabel('Mobile Number').fill(mobile)
  await page.getByLabel('First Name').fill('Mona')
  await page.getByLabel('Last Name').fill('Das')
  await checkScreen(page)
  await tapOnTop(page, 'Submit')
  await expect(page.getByText('User Created Successfully')).toBeVisible()
  await tapOnTop(page, 'Ok')
  await page.getByLabel('Search').fill(mobile)
  await page.getByRole('button', { name: /Mona Das/ }).tap()
  await page.getByLabel('In Active').tap()
  await tapOnTop(page, 'Update')
  await tapOnTop(page, 'Ok')
  await expect(page.getByRole('button', { name: /Mona Das.*In Active/ })).toBeVisible()
})

test('an agent fills the wallet at the second attempt, finds that in the statement, and sets a markup', async ({
  page,
}) => {
  await page.goto('/#/TopupRequest')
  await login(page, 'agent')
  await page.getByRole('tab', { name: 'Instant Topup' }).tap()
  await page.getByLabel('Amount (Rs.)').fill('1200.5')
  await page.getByLabel('Remarks').fill('January')
  await expect(page.getByText('Charges')).toBeVisible()
  await checkScreen(page)
  await page.getByRole('radio', { name: 'Net Banking' }).tap()
  await tapOnTop(page, 'Submit')
  // The payment is left open on purpose: the reload comes while the payment window still waits, so
  // the client has to find out on its own that no result is known.
  await expect(paymentWindow(page).getByText('Never answer')).toBeVisible()
  await page.reload()
  await expect(page.getByText('Unable to Get Payment Status')).toBeVisible()
  await tapOnTop(page, 'retry payment')
  await tapOnTop(page, 'Not debited, pay again')
  await tapInWindow(page, 'Pay')
  await expect(page.getByText('Your wallet has been topped up')).toBeVisible()
  await checkScreen(page)
  // The anchors accept only an element whose whole text is the reference. It is read here because
  // the statement is searched for it below.
  const reference = await page.getByText(/^BV\d+$/).innerText()

  await tapOnTop(page, 'Menu')
  await page.getByText('Account Statement').tap()
  await page.getByLabel('Search').fill(reference)
  // The 1200.5 typed at the start appears with a thousands separator and two decimals.
  await expect(page.getByText('1,200.50')).toBeVisible()

  await tapOnTop(page, 'Menu')
  await page.getByText('Mark-up').tap()
  await tapOnTop(page, 'Add New')
  await choose(page, 'Product*', 'Hotel')
  await choose(page, 'Type*', 'City hotels')
  await choose(page, 'Operator*', 'All hotels')
  await choose(page, 'Fare Type*', 'FIXED')
  // A leading 1 and four digits of the clock give a whole number from 10000 to 19999: digits 0042
  // become 10042. Without the 1, a leading zero could be lost and the search would miss the entry.
  const amount = `1${String(Date.now()).slice(-4)}`
  const value = page.getByLabel('Value*', { exact: true })
  await value.fill('49.50')
  await tapOnTop(page, 'Submit')
  await expect(page.getByText('Whole numbers only')).toBeVisible()
  // The refused value must stay as typed, neither rounded nor cleared.
  await expect(value).toHaveValue('49.50')
  await value.fill(amount)
  await checkScreen(page)
  await tapOnTop(page, 'Submit')
  await tapOnTop(page, 'Ok')
  await page.getByLabel('Search').fill(amount)
  await page.getByRole('button', { name: /All hotels/ }).tap()
  await page.getByLabel('In Active').tap()
  await tapOnTop(page, 'Update')
  await tapOnTop(page, 'Ok')
  await expect(page.getByRole('button', { name: /All hotels.*In Active/ })).toBeVisible()
})
