import { until } from '@vueuse/core'
import { screenPath } from '@/shell/address'
import { markChoosing } from '@/shell/page_flow'
import type { Shell } from '@/shell/shell'
import { openAccountDialog, type LoginTarget, type UserKind } from './account_state'

/** Opens the customers' login. */
export const OpenLoginModel = (shell: Shell, target: LoginTarget = '') => openLogin(shell, 'customer', target)

/** Opens the agents' login. */
export const OpenCorporateLoginModel = (shell: Shell, target = '') => openLogin(shell, 'agent', target)

export const openLogin = (shell: Shell, kind: UserKind, target: LoginTarget = '') =>
  openAccountDialog(shell, { name: 'login', kind, target })

/** Opens a login that leads back to the open screen. */
export const openLoginHere = (shell: Shell, kind: UserKind) =>
  openLogin(shell, kind, screenPath(shell.href).slice(1))

/** Offers the login to whoever was signed in. They stay where they are, and so does what they have filled in. */
export async function offerLogin(shell: Shell, text: string) {
  const goesOn = await shell.dialogs.ask({
    title: 'Your session has expired',
    text,
    ok: 'Login',
    cancel: 'Not now',
    kind: 'session',
  })
  if (goesOn) loginAgain(shell)
}

/** Whoever was signed in proves it again, unless they have in another tab, and goes on where they were. */
export function loginAgain(shell: Shell) {
  if (shell.hasNewLogin) shell.followUser()
  else openLogin(shell, shell.isAgent ? 'agent' : 'customer', null)
}

/** Ends as soon as somebody is signed in, here or in another tab: what only they have can be asked for then. */
export const signedIn = ({ root }: Shell) => until(() => root.UserInfo).toBeTruthy()

/** Leads a signed-in user to the screen, everybody else through the login first. */
export function CheckLogin(shell: Shell, target: string) {
  if (!shell.root.UserInfo) return OpenLoginModel(shell, target)
  if (target.startsWith('History')) markChoosing(shell.platform.local)
  shell.LoadPage(target)
}

export const ShowForgotPWD = (shell: Shell, kind: UserKind, mobile = '') =>
  openAccountDialog(shell, { name: 'forgottenPassword', kind, mobile })

/** Opens the change of password for the signed-in user. */
export function AfterLoginChangePassword(shell: Shell) {
  const user = shell.root.UserInfo
  if (user) ChangePasswordModal(shell, shell.isAgent ? 'agent' : 'customer', user.CustomerMobile ?? '')
}

/** Opens the change of password for the user of that mobile number, signed in or refused at the login. */
export const ChangePasswordModal = (shell: Shell, kind: UserKind, UserName: string) =>
  openAccountDialog(shell, { name: 'changePassword', kind, UserName })

export const ShowSignUp = (shell: Shell) => openAccountDialog(shell, { name: 'signup' })
export const ShowCorporateSignUp = (shell: Shell) =>
  openAccountDialog(shell, { name: 'corporateSignup', inDialog: true })

/** Opens the entry of GST details, for bookings that ask for a tax invoice. */
export const openGstDetails = (shell: Shell) => openAccountDialog(shell, { name: 'gstDetails' })
