import { reactive } from 'vue'
import type { Shell } from '@/shell/shell'

export type UserKind = 'customer' | 'agent'

/** The screen that opens after a login. Without one ('') agents go home; `null` leaves everybody where they are. */
export type LoginTarget = string | null

/** The account dialog on show; opening another replaces it. */
export type AccountDialog =
  | { name: 'login'; kind: UserKind; target: LoginTarget }
  | { name: 'forgottenPassword'; kind: UserKind; mobile: string }
  | { name: 'changePassword'; kind: UserKind; UserName: string }
  | { name: 'signup' }
  | { name: 'corporateSignup'; inDialog: true }
  | { name: 'gstDetails' }
  | { name: 'wallet' }

/** An agent's prepaid wallet. */
export interface RetailerBalance {
  EffectiveBalance: number
  CreditBalance: number
  ODAmount: number
  LienBalance: number
}

/** A sub-retailer, offered as a cost centre. */
export interface SubRetailer {
  SubRetailerID: string
  Companyname: string
  Status: string
  Mobileno: string
  FirstName: string
  Lastname: string
  Email: string
}

const createState = () =>
  reactive({
    dialog: null as AccountDialog | null,
    RetailerBalance: null as RetailerBalance | null,
    SubRetailerList: [] as SubRetailer[],
  })

const states = new WeakMap<Shell, ReturnType<typeof createState>>()

/** What the account rooms share for one life of the shell. */
export function accountOf(shell: Shell) {
  const state = states.get(shell) ?? createState()
  states.set(shell, state)
  return state
}

export function openAccountDialog(shell: Shell, dialog: AccountDialog) {
  shell.root.menuOpen = false
  accountOf(shell).dialog = dialog
}

export const closeAccountDialog = (shell: Shell) => void (accountOf(shell).dialog = null)
