/*
 * Follows a signed-in user's record through editing, saving, GST details and closing the account,
 * then the agent's wallet and the feedback form. Screens work on a copy of the record; a
 * successful save brings it into the shell's root and the phone's storage, and a refused one
 * leaves both as they were. The tests compare these places with the requests sent and the messages
 * still open. Where a call may wait for its message to be read, the test closes the message before
 * it awaits the call.
 */
import { expect, test } from 'vitest'
import { decrypt } from '@/platform/cipher'
import { MasterCtrl } from '@/shell/shell'
import { readUser, removeUser } from '@/shell/user_record'
import { refused, success } from '../../standin/answers'
import { accountOf } from './account_state'
import { DeactivateAccountCtrl } from './DeactivateAccountCtrl'
import { Feedbackctrl } from './Feedbackctrl'
import { GstDetailsCtrl } from './GstDetailsCtrl'
import { MyProfileCtrl } from './MyProfileCtrl'
import { agent, testClient, traveller } from '../../standin/test_client'
import { OpenWallet } from './wallet'

/**
 * Signs the traveller in with the given fields laid over the record, and hands back the screen
 * already open for editing.
 */
async function openProfile(user = {}) {
  const client = testClient({ signedIn: { ...traveller, user: { ...traveller.user, ...user } } })
  const screen = new MyProfileCtrl(client.shell)
  await screen.start()
  screen.enableEdit()
  return { ...client, screen }
}

test('an edited profile is saved with the stored state and city, and drops edits on cancel', async () => {
  const { screen, ...client } = await openProfile()
  screen.UpdUserInfo.FirstName = 'Usha'
  screen.cancelEdit()
  expect(screen.UpdUserInfo.FirstName).toBe('Asha')

  screen.enableEdit()
  screen.UpdUserInfo.FirstName = 'Usha'
  await screen.UpdateUser()
  expect(client.told()).toEqual(['Profile updated\nYour details have been saved.'])
  // IsEdit reads the other way round from its name: it is true once the profile is saved and false
  // while it is being edited.
  expect(screen.IsEdit).toBe(true)
  // State and city were not touched, yet they have to be in the stored record, since the whole
  // record is written and not just the changed name. The header of the request is stored along
  // with it.
  expect(JSON.parse(client.local.read('UserInfo_H')!)).toMatchObject({
    FirstName: 'Usha',
    State: 'Tamil Nadu',
    CityCode: 'MAA',
    Header: { ChannelId: '4' },
  })
})

test('a profile that is being edited stays as typed over a change of language', async () => {
  const { screen, shell } = await openProfile()
  screen.UpdUserInfo.FirstName = 'Usha'
  screen.chooseState({ State: 'Kerala', StateCode: 'KL' })
  shell.typed.keep()

  // A new shell on the same platform stands for the page loading anew. Only what typed.keep() put
  // aside can reach the second screen, which is back in editing without enableEdit. From holds the
  // state chosen, and From1 the city, which that choice has emptied.
  const again = new MyProfileCtrl(new MasterCtrl(shell.platform))
  await again.start()
  expect(again).toMatchObject({ IsEdit: false, UpdUserInfo: { FirstName: 'Usha' }, From1: null })
  expect(again.From?.State).toBe('Kerala')
})

test('a profile that is saved once its user has left signs nobody in', async () => {
  const { screen, shell, local } = await openProfile()
  // The save is under way, not awaited, when the user record is removed. Its late success must not
  // write the record back, or the user would be signed in again.
  const saved = screen.UpdateUser()
  removeUser(shell.platform)
  await saved
  expect(readUser(local)).toBeNull()
})

test('a refused profile stays open as typed and is not stored', async () => {
  const { screen, ...client } = await openProfile()
  Object.assign(screen.UpdUserInfo, { FirstName: 'Usha', Pincode: '999999' })
  await screen.UpdateUser()
  expect(client.told()).toEqual(['This pincode is not known'])
  expect(screen).toMatchObject({ IsEdit: false, UpdUserInfo: { FirstName: 'Usha' } })
  // The root still has the old name, so the rest of the app does not show a change that the server
  // has refused.
  expect(client.shell.root.UserInfo?.FirstName).toBe('Asha')
})

// A number with the state code 38 is refused, while one with 33 passes and then needs a holder.
// The text "null" counts as no number, so there is nothing to check and the profile is sent.
test.each([
  [{ GSTINNumber: '38ABCDE1234F1Z5', GSTINHolderName: 'Asha' }, 'Invalid GST Number'],
  [{ GSTINNumber: '33ABCDE1234F1Z5' }, 'GST Holder Name Required'],
  [{ GSTINNumber: 'null' }, undefined],
])('a profile with %o says %s', async (gst, text) => {
  const { screen, ...client } = await openProfile(gst)
  await screen.UpdateUser()
  expect(client.sent('Account/UpdateCustomer')).toHaveLength(text ? 0 : 1)
  if (text) expect(client.told()).toEqual([text])
})

test('another state empties the city, whose cities are asked for once nothing more is typed', async () => {
  const { screen } = await openProfile()
  screen.chooseState({ State: 'Kerala', StateCode: 'KL' })
  expect(screen.From1).toBeNull()
  // The second argument resolves to whether typing has paused. With false the search gives an
  // empty list, so a half-typed name offers nothing.
  expect(await screen.findCities('ko', async () => false)).toEqual([])
  const Kochi = { Cityname: 'Kochi', CityCode: 'COK' }
  expect(await screen.findCities('koc', async () => true)).toEqual([{ entry: Kochi, name: 'Kochi' }])
})

const gst = { GSTINNumber: '33ABCDE1234F1Z5', GSTINHolderName: 'Blue Sky', GSTINHolderAddress: '' }

// Only the customer's details go to the server and into the user record. For an agent or a guest
// they stay in GSTInfo, but the request header carries the number in all three cases.
test.each([
  ['customer', traveller, 1],
  ['agent', agent, 0],
  ['guest', undefined, 0],
])('GST details of a %s', async (_who, signedIn, saved) => {
  const { shell, ...client } = testClient({ signedIn })
  const form = new GstDetailsCtrl(shell)
  // The later source wins, so the number is typed in small letters over the capitals of gst. The
  // expectations below then show that it is turned into capitals.
  Object.assign(form.Details, gst, { GSTINNumber: '33abcde1234f1z5' })
  await form.UpdateGSTInfo()
  expect(client.sent('Account/UpdateCustomer')).toHaveLength(saved)
  expect(saved ? shell.root.UserInfo : shell.root.GSTInfo).toMatchObject(gst)
  expect(shell.GetHeader().Customer_GST).toBe(gst.GSTINNumber)
})

test('an account is closed with a code, and the user signed out', async () => {
  const { shell, ...client } = testClient({ signedIn: traveller })
  const screen = new DeactivateAccountCtrl(shell)
  // Duser(0) asks for the code and starts the countdown; Duser(1) closes the account with the code
  // typed. A wrong code leaves the code field open for another try.
  await screen.Duser(0)
  expect(screen).toMatchObject({ codeAsked: true, countdown: { Remaining: 60 } })
  screen.OTP = '9999'
  await screen.Duser(1)
  expect(client.told()).toEqual(['Invalid OTP'])
  expect(screen.codeAsked).toBe(true)
  shell.dialogs.messages[0]!.close()

  screen.OTP = '1234'
  const closing = screen.Duser(1)
  await expect.poll(client.told).toEqual(['Your account has been deactivated'])
  shell.dialogs.messages[0]!.close()
  await closing
  expect(shell.root.UserInfo).toBeNull()
  // The record travels enciphered, so it is deciphered here to show that the password as typed is
  // not in it.
  const record = client.sent('Account/DUserinfo').at(-1)!.EncryptedStr
  expect(JSON.parse(decrypt(record, shell.Config.CipherKey))).not.toHaveProperty('Passwordtemp')
  screen.stop()
})

test('an agent sees the wallet', async () => {
  const { shell } = testClient({ signedIn: agent })
  await OpenWallet(shell)
  expect(accountOf(shell)).toMatchObject({
    dialog: { name: 'wallet' },
    RetailerBalance: { EffectiveBalance: 248_350.75 },
  })
})

// A success without data counts as no balance too. It brings no words of its own, so the general
// text is told. OpenWallet returns before it opens the dialog in all three cases.
test.each([
  [refused('No wallet'), 'No wallet'],
  [refused('No wallet', '3', { Error_Code: '7' }), 'No wallet'],
  [success(null), 'Please Try Again'],
])('a wallet that the server does not show stays closed, with the reason', async (answer, reason) => {
  const { shell, told } = testClient({
    signedIn: agent,
    actions: { 'RetailerAccount/Balance': () => answer },
  })
  await OpenWallet(shell)
  expect(accountOf(shell).dialog).toBeNull()
  expect(told()).toEqual([reason])
})

// Amounts may come as text: "12.5" becomes 12.5, and the part that was not sent becomes 0 rather
// than undefined.
test('a wallet without a balance is empty', async () => {
  const { shell } = testClient({
    signedIn: agent,
    actions: { 'RetailerAccount/Balance': () => success({ CreditBalance: '12.5' }) },
  })
  await OpenWallet(shell)
  expect(accountOf(shell).RetailerBalance).toMatchObject({ EffectiveBalance: 0, CreditBalance: 12.5 })
})

test('feedback keeps its fields until the agency has it', async () => {
  const { shell, told, sent } = testClient()
  const screen = new Feedbackctrl(shell)
  Object.assign(screen.Feedback, { feedback: 'Lovely', pnr: 'UNKNOWN' })
  await screen.Submitfeedback()
  expect(told()).toEqual(['We find no booking of that reference.'])
  expect(screen.Feedback.feedback).toBe('Lovely')
  screen.Feedback.pnr = ''
  await screen.Submitfeedback()
  // The refusal has not been closed, so the thanks are the second message in the list.
  expect(told()[1]).toBe('Thank you for your feedback.')
  expect(screen.Feedback).toMatchObject({ feedback: '', CustomerName: '' })
  // Compares the names and their order in the first request, so a field added to the form's body
  // would fail here.
  expect(Object.keys(sent('Trading/FeedBack')[0]!)).toEqual(['Header', 'pnr', 'feedback'])
})
