import { expect, test, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'

const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().tap()

test('a family finds a package by its theme and asks about it; its session ends meanwhile', async ({
  page,
}) => {
  await page.goto('/#home')
  await press(page, 'Menu')
  await page.getByText('Holidays', { exact: true }).tap()
  await expect(page.getByRole('heading', { name: 'Popular Themes' })).toBeVisible()
  await checkScreen(page)
  await press(page, /^Beaches/)
  await expect(page.getByRole('heading', { name: 'Beaches' })).toBeVisible()
  await press(page, /^Goa Beach Break/)

  await page.getByRole('tab', { name: 'ITINERARY DETAILS' }).tap()
  await expect(page.getByText('Day 1: Arrival')).toBeVisible()
  const saved = page.waitForEvent('download')
  await press(page, 'Download itinerary')
  expect((await saved).suggestedFilename()).toBe('Goa Beach Break501.pdf')

  await press(page, 'Send Enquiry')
  await expect(page.getByText('Please Select Travel Date')).toBeVisible()
  await checkScreen(page)
  await page.getByLabel('Origin').fill('Chennai')
  await page.getByLabel('Destination').fill('Goa')
  await page.getByLabel('Travel Date').tap()
  await page.getByRole('button', { name: 'Next month' }).tap()
  await press(page, /^14\b/)
  await page.getByLabel('Child').tap()
  await page.getByRole('option', { name: '2 Child' }).tap()
  await page.getByLabel('Name *', { exact: true }).fill('Asha Expired')
  await page.getByLabel('Mobile Number').fill('9840000001')
  await page.getByLabel('Email').fill('asha@brellavon.com')
  await checkScreen(page)
  await press(page, 'Send Enquiry')
  await press(page, 'Not now')
  await press(page, 'Send Enquiry')
  await expect(page.getByText('Your Booking Reference Number is')).toBeVisible()
  await checkScreen(page)
})

test('a search by city leads to its packages, or says that there are none', async ({ page }) => {
  await page.goto('/#Package')
  await press(page, 'Show all packages')
  await checkScreen(page)
  const search = async (city: string) => {
    await page.getByLabel('City').fill(city)
    await page.getByRole('option', { name: city }).tap()
    await press(page, 'Search')
  }
  await search('Leh')
  await press(page, 'Goto Packages')
  await expect(page.getByRole('heading', { name: 'Popular Destinations' })).toBeVisible()
  await search('Munnar')
  await expect(page.getByRole('button', { name: /^Munnar/ })).toHaveCount(2)
})
