/*
 * Checks that an accidental second tap does not hit whatever the first one has brought up, while
 * taps that are meant to be quick still count. `tapTwice` sends both taps to places on the screen
 * rather than to an element, so the second lands on whatever lies there by then. The last test
 * sends raw touch events, to tell a swipe from a first tap.
 */
import { expect, test, type Locator } from '@playwright/test'
import { countRequests } from './book_flight'
import { signIn } from './steps'

/** The tap of a shaking hand, twice and a little apart, once its owner has had a look. */
async function tapTwice(target: Locator) {
  const page = target.page()
  // A trial waits until the target can be tapped, without tapping it. The touchscreen calls below
  // do no such waiting.
  await target.tap({ trial: true })
  await page.waitForTimeout(500)
  const { x, y, width, height } = (await target.boundingBox())!
  const tapBeside = (gap: number) => page.touchscreen.tap(x + width / 2 + gap, y + height / 2)
  // On a busy machine the second one doesn't wait for what the first one does.
  const first = tapBeside(0)
  await page.waitForTimeout(150)
  // The first tap was sent without waiting for its end, so the second follows about 150 ms later.
  // Both are awaited here, so that neither runs on into the next step and an error in either one
  // is noticed.
  await Promise.all([first, tapBeside(10)])
}

test('whoever taps everything twice chooses what one tap would, and reads the fees before a flight is cancelled', async ({
  page,
}) => {
  const confirmed = countRequests(page, 'FlightBooking/ConfirmCancellation')
  await signIn(page)
  // Dialogs lie over one another, and the last button found belongs to the uppermost. `exact`
  // keeps "Cancel" from also matching "Confirm Cancellation".
  const top = (name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true }).last()
  await tapTwice(page.getByRole('button', { name: /DEMO16/ }))
  await tapTwice(top('Cancel'))
  await tapTwice(page.getByRole('checkbox', { name: /Asha/ }))
  await tapTwice(top('Continue'))
  await expect(page.getByText('Cancellation Mode')).toBeVisible()
  await tapTwice(top('Continue'))
  await tapTwice(page.locator('#btnConfirmOKAction'))
  await expect(page.getByText('Total Cancellation Fees')).toBeVisible()
  await expect(top('Confirm Cancellation')).toBeVisible()
  // Counted since before the sign-in: all the double taps together must not have sent a
  // cancellation, only led to the button for it.
  expect(confirmed).toEqual([])
})

test('quick taps go on counting', async ({ page }) => {
  await page.goto('/#/HotelSearch')
  await tapTwice(page.getByRole('button', { name: /^Rooms/ }))
  const adults = page.getByRole('group', { name: 'Adult' })
  const before = Number(await adults.locator('b').innerText())
  await tapTwice(adults.getByRole('button', { name: 'Add' }))
  // Here both taps are wanted: from 2 adults the count must go to 4, not 3.
  await expect(adults.locator('b')).toHaveText(`${before + 2}`)
  await tapTwice(page.getByRole('button', { name: 'Done' }))
  // The second tap on "Done" falls on the form beneath the closed dialog. It must neither open a
  // dialog again nor start the search.
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByText('Hotels Found')).toHaveCount(0)
})

test('a tap right after a swipe is the first one', async ({ page }) => {
  await page.goto('/#/HotelSearch')
  const rooms = page.getByRole('button', { name: /^Rooms/ })
  await rooms.tap({ trial: true })
  const { x, y } = (await rooms.boundingBox())!
  const devtools = await page.context().newCDPSession(page)
  // The touchscreen of the test library offers only whole taps, so the parts of a swipe are sent
  // through the browser's DevTools protocol.
  const touch = (type: 'touchStart' | 'touchMove', moved: number) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x: x + 20 + moved, y: y + 20 }] })
  await touch('touchStart', 0)
  await touch('touchMove', 60)
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  // Comes down where the swipe began and directly after it. A guard that counted the swipe as a
  // first tap would swallow this one.
  await page.touchscreen.tap(x + 20, y + 20)
  await expect(page.getByRole('button', { name: 'Done' })).toBeVisible()
})
