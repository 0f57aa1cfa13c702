/*
 * Opens payment links, pays or breaks off the payment in different ways, and checks what the
 * client then says and offers. Tests work on a reference drawn afresh, because one that has been
 * paid is answered with "received already". `chooseMode` fills in the form through the address and
 * `startPayment` also submits it, after which a test acts either in the bank's payment window or
 * in the checkout within the page. The table of endings runs one and the same course for payments
 * that fail, stay open or are only partly processed.
 */
import { expect, test, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'
import { paymentWindow, tap, tapInWindow } from './steps'

/** A reference that no earlier run has paid; its first four letters may name a trouble. */
const reference = (name = 'PAYS') =>
  name + Math.random().toString(36).slice(2, 5).toUpperCase() + Math.floor(Math.random() * 10)

/**
 * Stops short of submitting, so that two tabs can both be made ready before either of them pays.
 * The reference and the mobile number come from the address, which leaves only the mode to choose.
 */
async function chooseMode(page: Page, refNo: string, mode: string) {
  await page.goto(`/#/PaymentCollection/refno=${refNo}&Mobile=9840000001`)
  await page.getByRole('radio', { name: mode }).click()
}

async function startPayment(page: Page, refNo: string, mode: string) {
  await chooseMode(page, refNo, mode)
  await page.getByRole('button', { name: 'Submit' }).click()
}

test('the amount due for a reference is found and paid in the payment window', async ({ page }) => {
  const refNo = reference()
  await page.goto('/#/PaymentCollection')
  // Typed in small letters but expected in capitals in the last step, so the client has to take
  // both spellings for the same reference.
  await page.getByLabel('Reference Number').fill(refNo.toLowerCase())
  await page.getByLabel('Mobile Number').fill('9840000001')
  await tap(page, 'Submit')
  await expect(page.getByText('4,820.50').first()).toBeVisible()
  // Submitted without a mode first: the client must ask for one instead of opening a payment.
  await tap(page, 'Submit')
  await expect(page.getByText('Please Select Payment Mode')).toBeVisible()
  await page.getByRole('radio', { name: 'Net Banking' }).click()
  await tap(page, 'Submit')
  await tapInWindow(page, 'Pay')
  await expect(page.getByText(`received already against this reference number ${refNo}`)).toBeVisible()
})

// The button for credit cards has the amount in its name, so it is matched by its beginning; the
// others are simply called "Pay".
for (const [mode, pay] of [
  ['Credit Card', /^Pay ₹/],
  ['Debit Card', 'Pay'],
  ['Wallets', 'Pay'],
  ['Cardless EMI', 'Pay'],
] as const)
  test(`a payment link is paid by ${mode} at the gateway’s checkout`, async ({ page }) => {
    await startPayment(page, reference(), mode)
    await tap(page, pay)
    await expect(page.getByText('received already against this')).toBeVisible({ timeout: 20_000 })
  })

test('a payment that ends without a connection is shown as soon as there is one', async ({ page }) => {
  await startPayment(page, reference(), 'Wallets')
  // The checkout has to be there before the connection is cut, or its loading would fail instead
  // of the payment. `exact` keeps out other buttons with "Pay" somewhere in their names.
  await expect(page.getByRole('button', { name: 'Pay', exact: true })).toBeVisible()
  await page.context().setOffline(true)
  await tap(page, 'Pay')
  await expect(page.getByText('There is no connection')).toBeVisible()
  // The key must not make the client give up on the payment: the result still has to appear once
  // the connection is back.
  await page.keyboard.press('Escape')
  await page.context().setOffline(false)
  await expect(page.getByText('received already against this')).toBeVisible()
})

/**
 * Each row holds the end of the test's title, the first four letters of the reference, the payment
 * mode, what happens to the started payment, the text that must then be shown, and the button for
 * the next step. With "LOST" the reference may become LOSTK3Z7.
 */
const endings: [string, string, string, (page: Page) => Promise<unknown>, string, string][] = [
  [
    'fails',
    'PAYS',
    'Net Banking',
    (page) => tapInWindow(page, 'Let it fail'),
    'Payment Failure',
    'retry payment',
  ],
  [
    'stays pending at the bank',
    'PAYS',
    'Net Banking',
    (page) => tapInWindow(page, 'Leave it pending'),
    'Payment Under Progress',
    'retry payment',
  ],
  [
    'is left by closing its window',
    'PAYS',
    'Net Banking',
    (page) => tap(page, 'Close window'),
    'Unable to Get Payment Status',
    'retry payment',
  ],
  [
    'is cut off by a restart of the client',
    'PAYS',
    'Net Banking',
    async (page) => {
      // Waits until the window offers its choices; a reload before that could come before there is
      // any payment to cut off.
      await expect(paymentWindow(page).getByText('Never answer')).toBeVisible()
      await page.reload()
    },
    'Unable to Get Payment Status',
    'retry payment',
  ],
  [
    'was received but could not be checked',
    'LOST',
    'Credit Card',
    (page) => tap(page, /^Pay ₹/),
    'Payment received, being checked',
    'Check again',
  ],
  [
    'was received but could not be recorded',
    'LATE',
    'Credit Card',
    (page) => tap(page, /^Pay ₹/),
    'Payment received, not yet recorded',
    'Record the payment',
  ],
]

for (const [what, name, mode, happen, truth, nextStep] of endings)
  test(`a payment that ${what} says so and offers the right next step`, async ({ page }) => {
    await startPayment(page, reference(name), mode)
    await happen(page)
    await expect(page.getByText(truth)).toBeVisible()
    await checkScreen(page)
    await tap(page, nextStep)
    // The next step depends on how much is known. After a certain failure, a retry opens the
    // payment window at once. When the result is unknown, the client first asks whether the
    // account was debited, so that nobody pays twice unawares. A payment that was received ends as
    // paid, without a new one.
    if (truth === 'Payment Failure') await expect(paymentWindow(page).getByText('Let it fail')).toBeVisible()
    else if (nextStep === 'retry payment')
      await expect(page.getByText('Has your account been debited?')).toBeVisible()
    else await expect(page.getByText('received already against this')).toBeVisible()
  })

test('one tab at a time pays for a reference, and each ends its own payment only', async ({
  page,
  context,
}) => {
  // A page of the same context shares cookies and local storage with the first, as two tabs of one
  // browser do.
  const other = await context.newPage()
  const refNo = reference()
  for (const tab of [page, other]) await chooseMode(tab, refNo, 'Net Banking')
  await tap(page, 'Submit')
  // The first payment must be open before the second tab submits, or it would be left to chance
  // which of them is turned away.
  await expect(paymentWindow(page).getByText('Never answer')).toBeVisible()
  await tap(other, 'Submit')
  await expect(other.getByText('This is being paid in another window.')).toBeVisible()
  // With a reference of its own the second tab may pay, so two payments are now open at the same
  // time.
  await startPayment(other, reference(), 'Net Banking')
  await expect(paymentWindow(other).getByText('Never answer')).toBeVisible()
  await tapInWindow(page, 'Let it fail')
  await expect(page.getByText('Payment Failure')).toBeVisible()
  // Its result lies where the other tab looks for one.
  await other.waitForTimeout(2000)
  // The second payment must still be open although the first has failed meanwhile. If the tab had
  // taken that failure for its own, there would be no window left to pay in.
  await tapInWindow(other, 'Pay')
  await expect(other.getByText('received already against this')).toBeVisible()
})

test('a payment that was never answered is found again at the next start', async ({ page }) => {
  const refNo = reference()
  await startPayment(page, refNo, 'Net Banking')
  await tapInWindow(page, 'Never answer')
  await page.goto('/#/home')
  // The home screen has to offer the unanswered payment under its reference, though the test left
  // the payment page without any result.
  await tap(page, new RegExp(`Payment ${refNo}`))
  await expect(page.getByText('Unable to Get Payment Status')).toBeVisible()
  await expect(page.getByText(refNo)).toBeVisible()
})

test('a payment request by hash leads to the address that the agency names', async ({ page }) => {
  await page.goto('/#/Payment?Input=REQUEST1')
  await expect(page.getByText('reference REQUEST1')).toBeVisible()
})
