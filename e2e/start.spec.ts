import { expect, test } from '@playwright/test'

test('an address that leads nowhere says so and offers the way home', async ({ page }) => {
  await page.goto('/#/Nowhere')
  await expect(page.getByText('This page is not available')).toBeVisible()
  await page.getByRole('button', { name: 'Go to home' }).click()
  await expect(page).toHaveURL(/#\/?home$/)
})
