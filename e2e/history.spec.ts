/*
 * Follows a signed-in traveller from the list of bookings to the ticket of the return flight, and
 * on to a choice of new flights for another day. The steps build on each other: the tickets dialog
 * opened from the booking also leads to the re-issue.
 */
import { expect, test } from '@playwright/test'
import { checkScreen } from './check_screen'
import { cards } from './flight_results'
import { signIn, tap, tapOn } from './steps'

test('a traveller finds a booking, reads one of its tickets, and moves it to another day', async ({
  page,
}) => {
  await signIn(page)
  await checkScreen(page)
  await page.getByRole('button', { name: /DEMO16/ }).tap()
  const tickets = page.getByRole('dialog', { name: 'View / Print' })
  const [out, back] = [
    tickets.getByRole('button', { name: /Chennai – Delhi/ }),
    tickets.getByRole('button', { name: /Delhi – Chennai/ }),
  ]
  await expect(out).toHaveAttribute('aria-pressed', 'true')
  await checkScreen(page)

  // Both directions carry the same reference.
  await back.tap()
  await tap(page, 'View')
  // The ticket is drawn in a frame of its own, which page.getByText does not search.
  await expect(page.frameLocator('iframe').getByText('Delhi (DEL)').first()).toBeVisible()
  await page.getByRole('button', { name: 'Back' }).last().tap()

  await tap(page, 'Re-Issue')
  await tapOn(page.getByLabel('Reschedule Date'))
  // Every month has a 28th, and no other day number contains '28'.
  await tapOn(page.locator('.q-date__calendar-item button', { hasText: '28' }))
  await tapOn(page.getByRole('checkbox', { name: /Asha/ }))
  await checkScreen(page)
  await tap(page, 'Continue')
  await expect(page.getByText('Choose your new flight')).toBeVisible({ timeout: 20_000 })
  await expect(cards(page).first()).toBeVisible()
})
