/*
 * Books extras for two travellers and checks that their choices and prices last to the final
 * summary. One service arrives already ticked and is refused, and that refusal must survive a
 * return to the travellers' form. The total is read before the connection is cut and compared with
 * the summary afterwards.
 */
import { expect, test } from '@playwright/test'
import { checkScreen } from './check_screen'
import { search, showAirline } from './flight_results'
import { tap } from './steps'

test('a couple insures a journey and refuses a service that was chosen for them', async ({ page }) => {
  await search(page, { child: '0' })
  await showAirline(page, 'IndiGo')
  await tap(page, /^Select/)
  await tap(page, 'Ok')
  await expect(page.getByText('Buy Additional Services')).toBeVisible({ timeout: 20_000 })
  await page.getByLabel('Mobile Number').fill('9840011111')
  await page.getByLabel('Email-Id').fill('asha@example.com')
  // The labels repeat for each traveller, so the index picks the fields that belong together.
  for (const [index, name] of ['Asha', 'Vidya'].entries()) {
    await page.getByRole('button', { name: 'Ms', exact: true }).nth(index).tap()
    await page.getByLabel('First Name').nth(index).fill(name)
    await page.getByLabel('Last Name').nth(index).fill('Rao')
  }
  await tap(page, 'Proceed')

  // A locator is looked up afresh at each use, so the same constant still works after the form has
  // been left and opened again.
  const refused = page.getByRole('checkbox', { name: 'Have my baggage traced' })
  await expect(refused).toBeChecked()
  await refused.tap()
  await page.getByRole('checkbox', { name: 'Send flight alerts to one more person' }).tap()
  await page.getByRole('checkbox', { name: 'Trip Cancellation' }).tap()
  await tap(page, 'Proceed')
  // The flight alerts need somebody to send them to. "Proceed" without a number stays here and
  // puts the focus on the missing field.
  await expect(page.getByLabel('MOBILE NUMBER')).toBeFocused()
  await checkScreen(page)
  await page.getByLabel('MOBILE NUMBER').fill('9840022222')
  await page.getByLabel('EMAIL ID').fill('ravi@example.com')
  await tap(page, 'Details: Trip Cancellation')
  await checkScreen(page)
  await tap(page, 'Close')

  await tap(page, 'Edit Details')
  await tap(page, 'Proceed')
  await expect(refused).not.toBeChecked()
  const payable = await page.locator('footer .money-amount').innerText()
  // The next step gets no connection at first.
  await page.context().setOffline(true)
  await tap(page, 'Proceed')
  await expect(page.getByText('There is no connection')).toBeVisible()
  // "Proceed" is not tapped again: once the connection is back, the client has to finish the step
  // by itself.
  await page.context().setOffline(false)
  const row = (name: string) => page.locator('dl > div').filter({ hasText: name })
  await expect(row('Insurance Premium')).toContainText('198.00')
  await expect(row('Value Added Service')).toContainText('49.00')
  await expect(row('Total Fare')).toContainText(payable)
})
