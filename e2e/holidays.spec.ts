/*
 * Walks through the holiday packages in two ways: by theme, down to one package with its itinerary
 * and an enquiry, and by city, with and without a result. Many steps use tapOnTop, since windows
 * open over one another here.
 */
import { expect, test } from '@playwright/test'
import { checkScreen } from './check_screen'
import { choose, lookUp, tapOnTop } from './steps'

test('a family finds a package by its theme and asks about it; its session ends meanwhile', async ({
  page,
}) => {
  await page.goto('/#home')
  await tapOnTop(page, 'Menu')
  await page.getByRole('dialog', { name: 'Menu' }).getByRole('button', { name: 'Holidays' }).tap()
  await expect(page.getByRole('heading', { name: 'Popular Themes' })).toBeVisible()
  await checkScreen(page)
  await tapOnTop(page, /^Beaches/)
  await expect(page.getByRole('heading', { name: 'Beaches' })).toBeVisible()
  await tapOnTop(page, /^Goa Beach Break/)

  await page.getByRole('tab', { name: 'ITINERARY DETAILS' }).tap()
  await expect(page.getByText('Day 1: Arrival')).toBeVisible()
  // Listening begins before the tap, so that a quick download is not missed.
  const saved = page.waitForEvent('download')
  await tapOnTop(page, 'Download itinerary')
  expect((await saved).suggestedFilename()).toBe('Goa Beach Break501.pdf')

  await tapOnTop(page, 'Send Enquiry')
  await expect(page.getByText('Please Select Travel Date')).toBeVisible()
  await checkScreen(page)
  await page.getByLabel('Origin').fill('Chennai')
  await page.getByLabel('Destination').fill('Goa')
  await page.getByLabel('Travel Date').tap()
  await page.getByRole('button', { name: 'Next month' }).tap()
  // The calendar has been moved to the next month, so the 14th lies ahead whatever today is. The
  // word boundary ends the number there, so a longer one such as 140 would not match.
  await tapOnTop(page, /^14\b/)
  await choose(page, 'Child', '2 Child')
  await page.getByLabel('Name *', { exact: true }).fill('Asha Expired')
  await page.getByLabel('Mobile Number').fill('9840000001')
  await page.getByLabel('Email').fill('asha@brellavon.com')
  await checkScreen(page)
  // The first sending is met by a question, which 'Not now' declines. The second goes through
  // without any field being filled again, so the form has to keep its contents in between.
  await tapOnTop(page, 'Send Enquiry')
  await tapOnTop(page, 'Not now')
  await tapOnTop(page, 'Send Enquiry')
  await expect(page.getByText('Your Booking Reference Number is')).toBeVisible()
  await checkScreen(page)
})

test('a search by city leads to its packages, or says that there are none', async ({ page }) => {
  await page.goto('/#Package')
  await tapOnTop(page, 'Show all packages')
  await checkScreen(page)
  const search = async (city: string) => {
    await lookUp(page, 'City', city)
    await tapOnTop(page, 'Search')
  }
  // No package goes to Leh, so the client offers the way back to the popular destinations. The
  // next search starts from there and has to find exactly two buttons that begin with Munnar.
  await search('Leh')
  await tapOnTop(page, 'Goto Packages')
  await expect(page.getByRole('heading', { name: 'Popular Destinations' })).toBeVisible()
  await search('Munnar')
  await expect(page.getByRole('button', { name: /^Munnar/ })).toHaveCount(2)
})
