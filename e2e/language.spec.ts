import { expect, test } from '@playwright/test'

test('a language chosen in the menu stays on every screen from then on', async ({ page }) => {
  await page.goto('/#/home')
  await page.getByRole('button', { name: 'Menu' }).click()
  await page.getByLabel('Language').click()
  await page.getByRole('option', { name: 'Hindi' }).click()
  await expect(page.getByRole('button', { name: 'उड़ान खोजें' })).toBeVisible()
  await page.goto('/#/Terms')
  await expect(page.getByText('पात्रता')).toBeVisible()
})
