/*
 * Covers how the client starts and recovers: unknown addresses, language and country, the back
 * key, old browsers, lost files and lost connections. Many tests break something through `route`,
 * `setOffline` or a script that runs before the client's own, then mend it and watch the client
 * carry on. `countStarts` tells a fresh start from a repair within the running page, so it has to
 * be set up after the loads that should not count.
 */
import { expect, test, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'
import { search } from './flight_results'
import { tap } from './steps'

test('an address that leads nowhere says so and offers the way home', async ({ page }) => {
  await page.goto('/#/Nowhere')
  await expect(page.getByText('This page is not available')).toBeVisible()
  await page.getByRole('button', { name: 'Go to home' }).click()
  await expect(page).toHaveURL(/#\/?home$/)
})

test('the chosen language holds on the next screens, and another country brings its own', async ({
  page,
}) => {
  await page.goto('/#/home')
  await page.getByRole('button', { name: 'Menu' }).click()
  await page.getByLabel('Language').click()
  await page.getByRole('option', { name: 'Hindi' }).click()
  await expect(page.getByRole('button', { name: 'मेनू' })).toBeVisible()
  await page.goto('/#/Terms')
  await expect(page.getByText('पात्रता')).toBeVisible()
  // From here on the controls have Hindi names, so they have to be looked for in Hindi until the
  // country changes.
  await page.getByRole('button', { name: 'मेनू' }).click()
  await page.getByLabel('देश').click()
  await page.getByRole('option', { name: 'Singapore' }).click()
  // The heading is English again although Hindi was chosen by hand: the new country's language
  // replaces that choice.
  await expect(page.locator('#ModuleName')).toHaveText('TERMS OF USE')
  await page.getByRole('button', { name: 'Menu' }).click()
  await expect(page.getByLabel('Country')).toHaveValue('Singapore')
})

test('a broken locale cookie and forbidden storage start the client in India', async ({ page }) => {
  // Runs in the page before any script of the client, so the cookie and the storage are already
  // broken when the client first reads them.
  await page.addInitScript(() => {
    document.cookie = 'ccode=%%%,<b>,{;path=/'
    // Even touching `localStorage` throws here, not just reading an item, so the client must guard
    // the access itself.
    Object.defineProperty(window, 'localStorage', {
      get: () => {
        throw new Error('denied')
      },
    })
  })
  await page.goto('/#/home')
  await page.getByRole('button', { name: 'Menu' }).click()
  await expect(page.getByLabel('Country')).toHaveValue('India')
})

test('the back key closes what lies over the screen, then asks before it ends the app', async ({ page }) => {
  await page.goto('/#/home')
  await page.getByRole('button', { name: 'Menu' }).click()
  await checkScreen(page)
  await page.getByLabel('Country').click()
  await expect(page.getByRole('option', { name: 'Singapore' })).toBeVisible()
  // Each press may close one layer only: first the list of countries, then the menu, and only then
  // comes the question about leaving. The checks in between keep a press from coming before the
  // last layer has gone.
  await page.keyboard.press('Escape')
  await expect(page.getByRole('option', { name: 'Singapore' })).toBeHidden()
  await page.keyboard.press('Escape')
  await expect(page.getByLabel('Country')).toBeHidden()
  await page.keyboard.press('Escape')
  await expect(page.getByText('Are you sure want to Exit?')).toBeVisible()
  await page.getByRole('button', { name: 'Yes' }).click()
  await expect(page.getByText('You have left the app.')).toBeVisible()
})

test('a foreign page that opens over the client cannot take its place', async ({ page }) => {
  // The link asks to replace the whole page, not just the frame it stands in. The client's menu
  // must still be there after the click.
  const trap = '<a href="https://elsewhere.example/" target="_top">You have won</a>'
  // Every https request is answered with this page, so nothing is fetched from outside. The
  // client's own address must not match the pattern, or it would be replaced too.
  await page.route(/^https:/, (route) => route.fulfill({ contentType: 'text/html', body: trap }))
  await page.goto('/#/home')
  await page.getByRole('link', { name: 'Facebook' }).click()
  await page.frameLocator('iframe').getByText('You have won').click()
  await page.getByRole('button', { name: 'Close window' }).click()
  await expect(page.getByRole('button', { name: 'Menu' })).toBeVisible()
})

test('the analytics and marketing services hear of the results from the first event on', async ({ page }) => {
  await search(page)
  const heard = () =>
    page.evaluate(() => {
      const { dataLayer, wigzo } = window as unknown as {
        dataLayer: { event: string }[]
        wigzo: { calls: unknown[][] }
      }
      // In the first list the event is a property, in the second it is the second argument of a
      // recorded call.
      return [...dataLayer.map(({ event }) => event), ...wigzo.calls.map((call) => call[1])]
    })
  // The whole list is compared, so a missing, doubled or misplaced event fails, not only a wrong
  // name.
  await expect.poll(heard).toEqual(['FDP', 'categoryview'])
})

test('a phone that is too old asks to be updated', async ({ page }) => {
  // `toSorted` is a fairly recent array method; without it the browser looks like an old one to
  // the client.
  await page.addInitScript(() => Reflect.deleteProperty(Array.prototype, 'toSorted'))
  await page.goto('/#/home', { waitUntil: 'networkidle' })
  await expect(page.getByText('Please update its software')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Menu' })).toBeHidden()
})

/** Counts the starts of the client from now on. */
function countStarts(page: Page) {
  let starts = 0
  // Moving to another `#` address sends no navigation request, so only real loads are counted.
  page.on('request', (request) => void (request.isNavigationRequest() && starts++))
  return () => starts
}

// Built files have a changing part in their names, hence the patterns. The third is the code of
// the screen that the test opens.
for (const [what, file] of [
  ['first script', /assets\/index-.*js/],
  ['look', /assets\/index-.*css/],
  ['screen', /assets\/HotelSearch-.*js/],
] as const)
  test(`a start that loses its ${what} is tried once more, then says so and waits for a tap`, async ({
    page,
  }) => {
    await page.route(file, (route) => route.abort())
    const starts = countStarts(page)
    await page.goto('/#/HotelSearch')
    const again = page.getByRole('button', { name: 'Try again' })
    await expect(again).toBeVisible()
    // One for the opening and one for the single retry. After that the client must wait for the
    // tap instead of reloading for ever.
    expect(starts()).toBe(2)

    // The file has to be available again before the tap, or the new start would fail like the
    // others.
    await page.unroute(file)
    await again.tap()
    await expect(page.getByRole('button', { name: /^City/ })).toBeVisible()
  })

test('what a new deployment has removed comes with a fresh start, which keeps what was typed', async ({
  page,
}) => {
  await page.goto('/#/FeedBack')
  await page.getByLabel('Name*').fill('Asha')
  const menu = /assets\/SideMenu-.*js/
  await page.route(menu, (route) => route.fulfill({ status: 404 }))
  const starts = countStarts(page)
  await tap(page, 'Menu')
  // The opening came before the counting, so this one is the fresh start caused by the missing
  // file.
  await expect.poll(starts).toBe(1)
  await expect(page.getByLabel('Name*')).toHaveValue('Asha')

  // Where it lacks there, too, no other start is tried.
  const asked = page.waitForRequest(menu)
  await tap(page, 'Menu')
  await asked
  // Three more requests for the menu must go by without another start, which shows that the client
  // keeps asking for the file within the running page.
  for (let tries = 0; tries < 3; tries++) await page.waitForRequest(menu)
  expect(starts()).toBe(1)

  // Some web views remember what a lost connection has cost until the next start, each time.
  const lost = page.waitForEvent('requestfailed', (request) => request.resourceType() === 'fetch')
  await page.context().setOffline(true)
  // Makes sure that a request has really failed for want of a connection before it is restored;
  // otherwise the client might not notice the gap at all.
  await lost
  await page.context().setOffline(false)
  // The second start comes only after the connection is back, and it happens while the file is
  // still missing. Only then is the file released for the last tap.
  await expect.poll(starts).toBe(2)
  await page.unroute(menu)
  await tap(page, 'Menu')
  await expect(page.getByLabel('Country')).toBeVisible()
})

test('without a connection a change of page waits for one, whatever the back key does', async ({ page }) => {
  await page.goto('/#/home')
  await page.context().setOffline(true)
  await tap(page, 'Hotels')
  const preLoader = page.locator('.Preloaderbox')
  await expect(preLoader).toContainText('There is no connection')
  // The back key must not call off the change of page: the hotel search still has to open at the
  // end.
  await page.keyboard.press('Escape')
  // The phone may call itself connected before anything gets through.
  await page.route('**', (route) => route.abort())
  const tried = page.waitForEvent('requestfailed')
  await page.context().setOffline(false)
  // Waiting for a failed attempt proves that the client has tried while the browser already calls
  // itself connected. The text must then change from the lost connection to a plain request for
  // patience.
  await tried
  await expect(preLoader).toContainText('One moment please')
  await page.unroute('**')
  await expect(page.getByRole('button', { name: /^City/ })).toBeVisible()
})

test('what got no connection and was closed again is no longer spoken of', async ({ page }) => {
  await page.goto('/#/home', { waitUntil: 'networkidle' })
  await page.context().setOffline(true)
  await tap(page, 'Menu')
  const notice = page.getByText('There is no connection')
  await expect(notice).toBeVisible()
  // Closing the notice also gives up the menu, so the return of the connection must not bring
  // either of them back.
  await page.keyboard.press('Escape')
  await expect(notice).toBeHidden()
  await page.context().setOffline(false)

  // A slow line: nothing of it comes for now.
  await page.route(/assets\/.*js/, () => {})
  // The handler set just before neither answers nor refuses, so the requested script stays under
  // way. The dialog must show that it is loading and must not repeat the old notice about the
  // connection.
  await tap(page, 'Sign Up')
  await expect(page.getByRole('dialog').locator('.q-spinner')).toBeVisible()
  await expect(notice).toBeHidden()
})

test('a page that the way back brings as it was left starts afresh', async ({ page }) => {
  await page.goto('/#/home')
  const starts = countStarts(page)
  // A browser sends this event with `persisted` set when it brings back a page kept in memory. It
  // is sent by hand here, and the client must answer it with one real load.
  await page.evaluate(() => window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true })))
  await expect.poll(starts).toBe(1)
})
