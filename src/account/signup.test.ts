/*
 * Covers the captcha and the sign-ups of travellers and corporate accounts. Each form checks what
 * was typed before it posts, so a fault shows as a message or as the lack of a request. After an
 * answer the tests look at what is left: the typed fields, the open dialog and the messages. The
 * corporate form also looks pin codes up on the server when its second argument is true.
 */
import { expect, test } from 'vitest'
import { noAnswer, refused } from '../../standin/answers'
import { ShowCorporateSignUp, ShowSignUp } from './account_dialogs'
import { accountOf } from './account_state'
import { newCaptcha, ValidCaptcha } from './captcha'
import { CorporateSignupCtrl } from './CorporateSignupCtrl'
import { SignupCtrl } from './SignupCtrl'
import { testClient, traveller } from '../../standin/test_client'

// Blanks in what was typed are ignored, but capitals count, and an empty entry does not match.
test.each([
  ['aB c1 5', true],
  ['ab c1 5', false],
  ['', false],
])('the characters "aBc15" typed as "%s": %s', (typed, valid) =>
  expect(ValidCaptcha(typed, 'aBc15')).toBe(valid),
)

// The value is random, so one draw would prove little. The number at the end makes it five
// characters long, or six with a 10.
test('a captcha has four characters and a number up to 10', () => {
  for (let time = 0; time < 50; time++) expect(newCaptcha()).toMatch(/^[a-z\d]{4}([1-9]|10)$/i)
})

test('a traveller signs up once the captcha is right, and reads the answer either way', async () => {
  const { shell, ...client } = testClient()
  const form = new SignupCtrl(shell)
  Object.assign(form.Signup, { FirstName: 'Nila', CustomerMobile: '9876500001' })
  form.captcha.Compare = 'wrong'
  await form.GotoCreateCustomer()
  expect(client.sent('Account/CreateCustomer')).toHaveLength(0)

  form.captcha.Compare = form.captcha.Captcha
  void form.GotoCreateCustomer()
  await expect.poll(client.told).toEqual([expect.stringContaining('Welcome, Nila!')])

  // This number already belongs to an account, so the same form now meets a refusal. The welcome
  // is still open, which puts the refusal at index 1.
  form.Signup.CustomerMobile = traveller.user.CustomerMobile
  void form.GotoCreateCustomer()
  await expect.poll(() => client.told()[1]).toBe('This mobile number is already registered')
})

/**
 * PAN and GST number are in small letters on purpose: the form has to accept them so. Tests spread
 * this record and spoil one field at a time.
 */
const complete = {
  CorporateName: 'Blue Sky',
  Pincode: '600001',
  PanCard: 'abcde1234f',
  GSTINNumber: '37abcde1234f1z5',
  CorporateMobile: '9876500002',
}

// The first and last rows both lack consent, yet the last tells of the pin code: that is checked
// before consent. An empty GST number is a fault here, whereas a profile may be saved without one.
test.each([
  ['consent', complete, false, 'Please accept the terms and condition'],
  ['PAN', { ...complete, PanCard: 'ABCDE1234' }, true, 'Invalid PANCard Number'],
  ['GST state', { ...complete, GSTINNumber: '38ABCDE1234F1Z5' }, true, 'Invalid GST Number'],
  ['GST number', { ...complete, GSTINNumber: '' }, true, 'Invalid GST Number'],
  ['pin code', { ...complete, Pincode: '999999' }, false, 'Please enter the valid Pincode'],
])('a corporate sign-up with a wrong %s is not sent', async (_what, typed, consent, text) => {
  const { shell, ...client } = testClient()
  const form = new CorporateSignupCtrl(shell, true)
  Object.assign(form.Signup, typed)
  form.ConfirmEnquiry = consent
  await form.GotoCreateCorporate()
  expect(client.told()).toEqual([text])
  expect(client.sent('Account/CreateCorporate')).toHaveLength(0)
})

test('a corporate sign-up sends the PAN; the screen begins anew after a success only', async () => {
  const { shell, ...client } = testClient()
  const form = new CorporateSignupCtrl(shell, false)
  Object.assign(form.Signup, complete, { CorporateMobile: traveller.user.CustomerMobile })
  form.ConfirmEnquiry = true
  await form.GotoCreateCorporate()
  expect(client.told()).toEqual(['This mobile number is already registered'])
  expect(form.Signup.CorporateName).toBe('Blue Sky')

  form.Signup.CorporateMobile = complete.CorporateMobile
  await form.GotoCreateCorporate()
  expect(client.told()[1]).toBe('Thank you. We will call Blue Sky within a working day.')
  expect(form.Signup.CorporateName).toBe('')
  // The second request is the one that succeeded. It carries the PAN in capitals under Pancard,
  // although the form's own field is PanCard.
  expect(client.sent('Account/CreateCorporate')[1]).toMatchObject({ Pancard: 'ABCDE1234F' })
  // With false as the second argument no pin code is looked up, neither for the refused sign-up
  // nor for the one that succeeded.
  expect(client.sent('Account/GetPincode')).toHaveLength(0)
})

test('a pin code that was found does not admit the next one', async () => {
  // The code of the answer tells whether the pin code exists: 1 for 600001 and 0 for others. The
  // text is empty, so the messages come from the form.
  const { shell, ...client } = testClient({
    actions: { 'Account/GetPincode': ({ body }) => refused('', body.Pincode === '600001' ? '1' : '0') },
  })
  const form = new CorporateSignupCtrl(shell, true)
  Object.assign(form.Signup, complete)
  await form.CheckPincode()
  expect(client.told()).toEqual([])
  // Changed without another CheckPincode, as when the button is tapped straight from the field.
  // The sign-up must not rely on the result for 600001.
  form.Signup.Pincode = '600099'
  await form.GotoCreateCorporate()
  expect(client.told()).toEqual(['Please enter the valid Pincode'])
})

test('an unknown pin code is told once, and to nobody who has closed the form', async () => {
  const { shell, ...client } = testClient()
  const form = new CorporateSignupCtrl(shell, true)
  Object.assign(form.Signup, complete, { Pincode: '999999' })
  // Leaving the field and tapping the button can both start a check of the same pin code. Only the
  // message of CheckPincode may appear, not the second wording that the sign-up uses by itself.
  await Promise.all([form.CheckPincode(), form.GotoCreateCorporate()])
  expect(client.told()).toEqual(['Please Enter a valid pincode'])
  shell.dialogs.messages[0]!.close()

  // The lookup is still running when the form is stopped, so its result arrives with nobody left
  // to read it.
  const leaving = form.CheckPincode()
  form.stop()
  await leaving
  expect(client.told()).toEqual([])
})

test('two taps send one sign-up', async () => {
  const { shell, sent } = testClient()
  const form = new SignupCtrl(shell)
  form.Signup.CustomerMobile = '9876500003'
  form.captcha.Compare = form.captcha.Captcha
  // Neither call is awaited, so the second starts while the first is still waiting for its answer.
  void form.GotoCreateCustomer()
  void form.GotoCreateCustomer()
  await expect.poll(() => shell.dialogs.messages).toHaveLength(1)
  expect(sent('Account/CreateCustomer')).toHaveLength(1)
})

test('a sign-up that gets no answer keeps what was typed', async () => {
  const { shell, ...client } = testClient({
    actions: { 'Account/CreateCustomer': noAnswer, 'Account/CreateCorporate': noAnswer },
  })
  ShowSignUp(shell)
  const customer = new SignupCtrl(shell)
  customer.captcha.Compare = customer.captcha.Captcha
  void customer.GotoCreateCustomer()
  await expect.poll(client.told).toEqual(['Please Try Again'])
  // The dialog has to stay open, since closing it would lose the form for somebody who only needs
  // to try again.
  expect(accountOf(shell).dialog?.name).toBe('signup')

  ShowCorporateSignUp(shell)
  const agency = new CorporateSignupCtrl(shell, true)
  Object.assign(agency.Signup, complete)
  agency.ConfirmEnquiry = true
  await agency.GotoCreateCorporate()
  expect(accountOf(shell).dialog?.name).toBe('corporateSignup')
})
