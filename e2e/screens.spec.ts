import { existsSync } from 'node:fs'
import { test as base, type BrowserContextOptions } from '@playwright/test'
import { uniqueBy } from '../src/shell/lists'
import { screens } from '../src/shell/screen_table'
import { checkScreen } from './check_screen'
import { login } from './steps'

/** What stands behind the path where the bare address would lead away. */
const parameters: Record<string, string> = {
  '/flights': '/delhi-mumbai',
  '/Listing': '?typeId=0~1',
  '/Enquiry': '?PackageID=501',
  '/PaymentCollection': '/refno=PAYS0001&Mobile=9840000001',
}

/** An agent sees the most. One login serves all screens of a worker. */
const test = base.extend<object, { agent: BrowserContextOptions['storageState'] }>({
  agent: [
    async ({ browser }, use, { project }) => {
      const page = await browser.newPage(project.use)
      await page.goto('/#/MyProfile')
      await page.getByRole('tab', { name: 'Corporate Login' }).click()
      await login(page, 'agent')
      await page.getByRole('heading', { name: 'Imran' }).waitFor()
      const state = await page.context().storageState()
      await page.close()
      await use(state)
    },
    { scope: 'worker' },
  ],
  storageState: ({ agent }, use) => use(agent),
})

/** Every screen that this client has, new ones included; some have more than one address. */
const addresses = uniqueBy(screens, 'template')
  .filter(({ template }) => existsSync(`src/Templates/App/${template}.vue`))
  .map(({ path }) => path.split('/:')[0]!)

for (const address of addresses)
  test(`everybody can use ${address}`, async ({ page }) => {
    await page.goto(`/#${address}${parameters[address] ?? ''}`)
    await page.getByRole('main').waitFor()
    await page.waitForLoadState('networkidle')
    await checkScreen(page)
  })
