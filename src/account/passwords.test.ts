import { expect, test, vi } from 'vitest'
import { sha1Hex } from '@/platform/cipher'
import { accountOf } from './account_state'
import { ChangePasswordCtrl } from './ChangePasswordCtrl'
import { CodeCountdown } from './code_countdown'
import { ForgottenPasswordCtrl } from './ForgottenPasswordCtrl'
import { newPasswordFault } from './password_policy'
import { expired, testClient, traveller, until } from '../../standin/test_client'

const NEW = 'Please Enter Valid New Password By Policy'

// The rules are tried in order, and the first fault is told. A blank fails although the policy
// text separates its characters with blanks, and "/" is not among them. "aA1" breaks the policy
// itself, so that is told before the difference from "aA1@". No length is asked for: four
// characters pass.
test.each([
  ['aA1@', 'aA1@', undefined],
  ['aA1 @', 'aA1 @', NEW],
  ['aA1/', 'aA1/', NEW],
  ['aa1@', 'aa1@', NEW],
  ['aAb@', 'aAb@', NEW],
  ['aA12', 'aA12', NEW],
  ['aA1@', 'aA1', 'Please Enter Valid Confirm Password By Policy'],
  ['aA1@', 'aA1#', 'New Password and Confirm Password does not match!'],
])('the new password "%s" with "%s": %s', (typed, repeated, text) =>
  expect(newPasswordFault(typed, repeated)?.text).toBe(text),
)

test('the countdown follows the clock, also when its timers stood still', () => {
  vi.useFakeTimers()
  const countdown = new CodeCountdown(() => new Date())
  countdown.start()
  expect(countdown.text).toBe('01:00')
  vi.advanceTimersByTime(1000)
  expect(countdown).toMatchObject({ text: '00:59', ShowTimer: true })
  // Moves the clock without firing timers, as when a phone sleeps. One tick later 1 + 30 + 1
  // seconds are gone, so 60 - 32 leaves 00:28; counting ticks would show 00:58.
  vi.setSystemTime(Date.now() + 30_000)
  vi.advanceTimersByTime(1000)
  expect(countdown.text).toBe('00:28')
  vi.advanceTimersByTime(28_000)
  expect(countdown).toMatchObject({ text: '00:00', ShowTimer: false })
})

// Under +91 both nine digits and ten digits that begin with 5 are turned down before a request
// goes out, while eight digits pass under +65.
test.each([
  ['91', '984000001', false],
  ['91', '5840000001', false],
  ['65', '84000001', true],
])('with +%s a forgotten password of %s is asked for: %s', async (diallingCode, mobile, sent) => {
  const { shell, ...client } = testClient()
  shell.root.MobileCode = diallingCode
  const form = new ForgottenPasswordCtrl(shell, 'customer', mobile)
  await form.ForgotPWD()
  expect(form.Error).toBe(sent ? '' : 'Please Enter Valid Registered Number')
  expect(client.sent('Account/ForgotPassword')).toHaveLength(sent ? 1 : 0)
})

test('a forgotten password is replaced by code; a refused code leads back to the number', async () => {
  const { shell, ...client } = testClient()
  const form = new ForgottenPasswordCtrl(shell, 'customer', traveller.user.CustomerMobile)
  await form.ForgotPWD()
  Object.assign(form, { OTP: '9999', NewPassword: 'Fresh@1', ConfirmPassword: 'Fresh@1' })
  await form.ForgotPWD()
  // Asking for a code empties what was typed before it, so the three fields have to be filled
  // again below.
  expect(form).toMatchObject({ OTP: '', NewPassword: '', ConfirmPassword: '' })

  Object.assign(form, { OTP: '9999', NewPassword: 'Fresh@1', ConfirmPassword: 'Fresh@1' })
  await form.ChangePWD()
  expect(client.told()).toEqual(['Invalid OTP'])
  // A refused code also empties the number, so the next try has to begin with ForgotPWD again.
  expect(form).toMatchObject({ ShowFPOTP: false, MobileNumber: '', OTP: '', NewPassword: '' })

  form.MobileNumber = traveller.user.CustomerMobile
  await form.ForgotPWD()
  Object.assign(form, { OTP: '1234', NewPassword: 'Fresh@1', ConfirmPassword: 'Fresh@1' })
  void form.ChangePWD()
  await until(() => expect(accountOf(shell).dialog).toMatchObject({ name: 'login', kind: 'customer' }))
  // The server gets the new password both as typed and as a digest. Flag 2 marks the change by
  // code, flag 1 the one by old password below. B2BFlag is a number here and a string there, and
  // toMatchObject tells them apart.
  expect(client.sent('Account/ChangePassword').at(-1)).toMatchObject({
    MobileNumber: traveller.user.CustomerMobile,
    PlainPassCode: 'Fresh@1',
    NewPassword: sha1Hex('Fresh@1'),
    ChangePasswordFlag: '2',
    B2BFlag: 0,
  })
})

test('a signed-in user changes the password and is asked to log in again', async () => {
  const { shell, ...client } = testClient({ signedIn: traveller })
  const form = new ChangePasswordCtrl(shell, 'customer', traveller.user.CustomerMobile)
  Object.assign(form, { OldPassword: 'wrong', NewPassword: 'Fresh@1', ConfirmPassword: 'Fresh@1' })
  await form.ResetPWD()
  expect(client.told()).toEqual(['The old password is incorrect'])
  expect(form).toMatchObject({ OldPassword: '', NewPassword: '', focus: { field: 'txtOldchPassword' } })
  shell.dialogs.messages[0]!.close()

  Object.assign(form, { OldPassword: traveller.password, NewPassword: 'Fresh@1', ConfirmPassword: 'Fresh@1' })
  // Not awaited, because the question about a new login comes up only after the message has been
  // closed.
  void form.ResetPWD()
  await until(() => expect(client.told()).toEqual(['Your password has been changed']))
  shell.dialogs.messages[0]!.close()
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  expect(client.sent('Account/ChangePassword').at(-1)).toMatchObject({
    OldPassword: sha1Hex(traveller.password),
    OTP: '',
    ChangePasswordFlag: '1',
    B2BFlag: '0',
  })
})

// Nobody is signed in here, unlike in the test above. The login dialog therefore opens directly,
// whether the old password was right or wrong, and no question is asked first.
test('after a login that demanded the change, both outcomes lead back to the login', async () => {
  for (const OldPassword of ['wrong', expired.password]) {
    const { shell } = testClient()
    const form = new ChangePasswordCtrl(shell, 'customer', expired.user.CustomerMobile)
    Object.assign(form, { OldPassword, NewPassword: 'Fresh@1', ConfirmPassword: 'Fresh@1' })
    void form.ResetPWD()
    await until(() => expect(accountOf(shell).dialog).toMatchObject({ name: 'login' }))
    expect(shell.dialogs.questions).toHaveLength(0)
  }
})
