/*
 * Plays the journeys of people who sign up, log in and send feedback, in a real browser against
 * the running client. The steps within a test build on each other: the number made at sign-up is
 * used again for the login, and the password changed later must open the next one. Where a login
 * makes the page load again, the wait for that load begins before the login. Alerts go through one
 * helper, which reads, closes and waits, so that the next tap does not meet an alert that is still
 * open.
 */
import { expect, test, type Locator, type Page } from '@playwright/test'
import { countRequests } from './book_flight'
import { checkScreen } from './check_screen'
import { login, lookUp, signIn, signInAgent, tapOnTop } from './steps'

/** Reads the alert and closes it. */
async function acknowledge(page: Page, text: string | RegExp) {
  // The text is awaited before the tap, so that "Ok" answers the expected alert and not another
  // one.
  await expect(page.locator('#mdlAlert').getByText(text)).toBeVisible()
  await tapOnTop(page, 'Ok')
  await expect(page.locator('#mdlAlert')).toBeHidden()
}

test('a traveller signs up, logs in with a code, changes name and password, and logs out', async ({
  page,
}) => {
  // The last eight digits of the clock make a fresh ten-digit number for each run: a clock of
  // 1700000012345 gives 9800012345. A fixed number would already be signed up at the second run.
  const mobile = `98${String(Date.now()).slice(-8)}`
  await page.goto('/#/MyProfile')
  await tapOnTop(page, 'Sign Up')
  await checkScreen(page)
  await page.getByLabel('Title').click()
  await page.getByRole('option', { name: 'Ms' }).click()
  await page.getByLabel('First Name').fill('Nila')
  await page.getByLabel('Last Name').fill('Rao')
  await page.getByLabel('Mobile Number').fill(mobile)
  await page.getByLabel('Email-Id').fill('nila@example.com')
  await page.getByLabel('Type as shown').fill(await page.locator('.captcha-text').innerText())
  await tapOnTop(page, 'Sign Up')
  await acknowledge(page, /Welcome, Nila/)

  await tapOnTop(page, 'Login')
  await tapOnTop(page, 'Login with OTP')
  await page.getByLabel('Mobile Number').fill(mobile)
  await tapOnTop(page, 'Request OTP')
  // Labels match by a part of their text unless exact is set, so a longer label that contains
  // "OTP" would match as well.
  await page.getByLabel('OTP', { exact: true }).fill('1234')
  await checkScreen(page)
  await tapOnTop(page, 'Login')

  await tapOnTop(page, 'Edit')
  await checkScreen(page)
  await page.getByLabel('Last Name').fill('Krishnan')
  await page.getByLabel('Address', { exact: true }).fill('7 Lake View Road')
  await lookUp(page, 'State', 'Kerala', 'ker')
  // The phone's back key closes the sheet and leaves the choice.
  await page.getByLabel('State').click()
  await expect(page.getByRole('dialog', { name: 'State' })).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog', { name: 'State' })).toHaveCount(0)
  await expect(page.getByLabel('State')).toHaveValue('Kerala')
  await lookUp(page, 'City', 'Kochi', 'ko')
  await page.getByLabel('Pincode').fill('682001')
  await tapOnTop(page, 'Update')
  await acknowledge(page, 'Your details have been saved.')
  // After the reload the form has lost what was typed, so the values below must come from what was
  // saved.
  await page.reload()
  await expect(page.getByLabel('Last Name')).toHaveValue('Krishnan')
  await expect(page.getByLabel('City')).toHaveValue('Kochi')

  await tapOnTop(page, 'Menu')
  await page.getByText('Change Password').click()
  await page.getByLabel('Old Password').fill('Welcome@1')
  await checkScreen(page)
  await page.getByLabel('New Password').fill('Lake@2027')
  await page.getByLabel('Confirm Password').fill('Lake@2027')
  await tapOnTop(page, 'Change Password')
  await acknowledge(page, 'Your password has been changed')
  // Changing the password leads straight to the question about logging out. "Ok" ends the session,
  // which is why the login that follows can prove the new password.
  await expect(page.getByText('Are you sure you want to logout?')).toBeVisible()
  await tapOnTop(page, 'Ok')

  // The login is open again and knows the number.
  await page.getByLabel('Password', { exact: true }).fill('Lake@2027')
  await tapOnTop(page, 'Login')
  await expect(page.locator('#mdlLogin')).toBeHidden()
  // The whole storage is searched as one string, so the password is found under whatever key it
  // might have been written.
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('Lake@2027')
})

test('an agent logs in after a mistyped password and sees the wallet', async ({ page }) => {
  await page.goto('/#/MyProfile')
  await page.getByRole('tab', { name: 'Corporate Login' }).click()
  await page.getByLabel('Mobile Number').fill('9840000002')
  await page.getByLabel('Password', { exact: true }).fill('Agent@2')
  await tapOnTop(page, 'Login')
  await expect(page.getByText('The mobile number or password is incorrect')).toBeVisible()
  // The wait starts before the login because the load event could otherwise pass unnoticed. It is
  // awaited afterwards, so that the heading is looked for on the restarted page.
  const restart = page.waitForEvent('load')
  await login(page, 'agent')
  await restart
  await expect(page.getByRole('heading', { name: 'Imran' })).toBeVisible()
  await page.goto('/#/home')
  await tapOnTop(page, 'Wallet')
  await expect(page.getByText('248,350.75')).toBeVisible()
  await checkScreen(page)
})

/** As phones' keyboards compose a word: each key sends what stands there so far. */
async function compose(field: Locator, word: string) {
  // For "D'Souza" the loop sends "D", "D'", "D'S" and so on, seven compositions with the cursor at
  // the end of each, and insertText then commits the word. Filling the field would skip these
  // half-finished states. The DevTools session needs a Chromium browser.
  await field.focus()
  const devtools = await field.page().context().newCDPSession(field.page())
  for (let end = 1; end <= word.length; end++) {
    const place = { selectionStart: end, selectionEnd: end }
    await devtools.send('Input.imeSetComposition', { text: word.slice(0, end), ...place })
  }
  await devtools.send('Input.insertText', { text: word })
}

test('feedback is typed on a phone, waits for a name that can be taken, and is sent once', async ({
  page,
}) => {
  // Counting begins before the page opens, so the single request expected at the end covers the
  // refused attempt too.
  const sent = countRequests(page, 'Trading/FeedBack')
  await page.goto('/#/FeedBack')
  const [name, mobile] = [page.getByLabel('Name*'), page.getByLabel('Mobile*')]
  // Typed key by key, so the field has to clean its text as it grows: the plus sign, the country
  // code and the spaces go, and ten digits stay.
  await mobile.pressSequentially('+91 98400 11111')
  await expect(mobile).toHaveValue('9840011111')
  // The keyboard's own key ends the field alone.
  await page.keyboard.press('Enter')
  await name.fill('आशा')
  await page.getByLabel('Feedback').fill('Thank you')
  await tapOnTop(page, 'Submit')
  // A name in Devanagari letters is not accepted: the focus returns to the name, and nothing is
  // sent.
  await expect(name).toBeFocused()
  await name.fill('')
  await compose(name, "D'Souza")
  await expect(name).toHaveValue('DSouza')
  await tapOnTop(page, 'Submit')
  await acknowledge(page, 'Thank you for your feedback.')
  expect(sent).toHaveLength(1)
})

test('a tab that was left open starts afresh once another one has signed somebody else in', async ({
  page,
  context,
}) => {
  // Both tabs belong to one browser context and so share its storage. The first tab has to notice
  // the other login by itself, as nothing is done in it after the wait begins.
  await signIn(page)
  const afresh = page.waitForEvent('load')
  await signInAgent(await context.newPage())
  await afresh
})
