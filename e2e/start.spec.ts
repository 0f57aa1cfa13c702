import { expect, test } from '@playwright/test'
import { checkScreen } from './check_screen'
import { search } from './flight_results'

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
  await page.getByRole('button', { name: 'मेनू' }).click()
  await page.getByLabel('देश').click()
  await page.getByRole('option', { name: 'Singapore' }).click()
  await expect(page.locator('#ModuleName')).toHaveText('TERMS OF USE')
  await page.getByRole('button', { name: 'Menu' }).click()
  await expect(page.getByLabel('Country')).toHaveValue('Singapore')
})

test('a broken locale cookie and forbidden storage start the client in India', async ({ page }) => {
  await page.addInitScript(() => {
    document.cookie = 'ccode=%%%,<b>,{;path=/'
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
  const trap = '<a href="https://elsewhere.example/" target="_top">You have won</a>'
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
      return [...dataLayer.map(({ event }) => event), ...wigzo.calls.map((call) => call[1])]
    })
  await expect.poll(heard).toEqual(['FDP', 'categoryview'])
})

test('a phone that is too old asks to be updated', async ({ page }) => {
  await page.addInitScript(() => Reflect.deleteProperty(Array.prototype, 'toSorted'))
  // Nothing more is loaded then, so that the page is never whole.
  await page.goto('/#/home', { waitUntil: 'commit' })
  await expect(page.getByText('Please update its software')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Menu' })).toBeHidden()
})

test('the client starts again after a script got lost, and where the way back brings an old page', async ({
  page,
}) => {
  const told: string[] = []
  page.on('dialog', (dialog) => {
    told.push(dialog.message())
    void dialog.accept()
  })
  const script = /assets\/HotelSearch-.*js/
  await page.route(script, (route) => (told.length ? route.continue() : route.abort()))
  await page.goto('/#/HotelSearch')
  const city = page.getByRole('button', { name: /^City/ })
  await expect(city).toBeVisible()
  expect(told).toEqual(['Please Try Again'])

  const afresh = page.waitForEvent('load')
  await page.evaluate(() => window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true })))
  await afresh
  await expect(city).toBeVisible()
})
