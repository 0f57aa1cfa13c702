/*
 * Holds the side menu as an ordered list of plain entries and decides which of them somebody sees.
 * Each entry written out here either names the `path` of a screen or carries an `open` function
 * that is given the shell. The entries of the products are spread in from their own table, with
 * what they need turned into the same `isOffered` test. `isFor` then checks an entry against the
 * login and the config of the shell it is given, so a change of either counts from the next call
 * on.
 */
import {
  matAccountBalanceWallet,
  matBusinessCenter,
  matCardGiftcard,
  matConfirmationNumber,
  matFeedback,
  matFlight,
  matGroups,
  matHotel,
  matInfo,
  matLock,
  matLogin,
  matLogout,
  matPerson,
  matPersonAdd,
  matPhone,
  matReceiptLong,
  matSell,
  matStore,
  matSupervisorAccount,
  matWallet,
} from '@quasar/extras/material-icons'
import {
  AfterLoginChangePassword,
  CheckLogin,
  OpenCorporateLoginModel,
  OpenLoginModel,
  ShowCorporateSignUp,
  ShowSignUp,
} from './account/account_dialogs'
import { Logout } from './account/logout'
import { OpenWallet } from './account/wallet'
import { maySignUp, type Config } from './shell/config'
import { myBookings, productEntries } from './shell/products'
import type { ProductEntry } from './shell/screen_table'
import type { Shell } from './shell/shell'

/**
 * The groups overlap: an agent who is logged in belongs to 'signedIn' as well as to 'agent'.
 */
type Audience = 'guest' | 'signedIn' | 'agent'

export interface MenuEntry {
  caption: string
  icon: string
  /** The screen that it opens. */
  path?: string
  /** What it does instead. */
  open?: (shell: Shell) => unknown
  /** The product whose screens light the entry. */
  product?: ProductEntry
  /** Who sees it; everybody without this. */
  for?: Audience
  /** Whether this agency has it; every one without this. */
  isOffered?: (config: Config) => unknown
}

/** The side menu in its order. Entries without a screen are left out. */
export const sideMenu: MenuEntry[] = [
  { caption: 'Login', icon: matLogin, open: (shell) => OpenLoginModel(shell), for: 'guest' },
  {
    caption: 'Corporate Login',
    icon: matBusinessCenter,
    open: (shell) => OpenCorporateLoginModel(shell),
    for: 'guest',
  },
  {
    caption: 'Customer Signup',
    icon: matPersonAdd,
    open: ShowSignUp,
    for: 'guest',
    isOffered: (config) => maySignUp(config, 'customer'),
  },
  {
    caption: 'Corporate Signup',
    icon: matPersonAdd,
    open: ShowCorporateSignUp,
    for: 'guest',
    // The config knows corporate customers as 'agent', and their sign-up is asked for separately
    // from that of customers.
    isOffered: (config) => maySignUp(config, 'agent'),
  },
  { caption: 'Wallet', icon: matWallet, open: OpenWallet, for: 'agent' },
  ...productEntries.map((entry) => ({
    ...entry,
    // Set after the spread, so it wins over an `isOffered` of the entry itself. The flag is looked
    // up at each call.
    isOffered: ({ ProductMenu }: Config) => ProductMenu[entry.needs],
  })),
  {
    caption: 'My Bookings',
    icon: matConfirmationNumber,
    // The `!` rests on `isOffered` below: the same function has found something for this config
    // before the entry is shown.
    open: (shell) => CheckLogin(shell, myBookings(shell.Config)!),
    isOffered: myBookings,
  },
  {
    caption: 'Offers',
    icon: matCardGiftcard,
    open: ({ root }) => (root.TopOffers = true),
    // Offers hang on the airline product: without that flag the entry is left out.
    isOffered: ({ ProductMenu }) => ProductMenu.Airline,
  },
  { caption: 'Group Booking', icon: matGroups, path: 'GroupBooking' },
  { caption: 'Travel Request', icon: matFlight, path: 'TravelRequest', for: 'agent' },
  { caption: 'Hotel Request', icon: matHotel, path: 'HotelTravelRequest', for: 'agent' },
  { caption: 'My Profile', icon: matPerson, path: 'MyProfile', for: 'signedIn' },
  { caption: 'Account Balance', icon: matAccountBalanceWallet, path: 'AccountBalance', for: 'agent' },
  { caption: 'Account Statement', icon: matReceiptLong, path: 'Statement', for: 'agent' },
  { caption: 'Top-up', icon: matAccountBalanceWallet, path: 'TopupRequest', for: 'agent' },
  { caption: 'Mark-up', icon: matSell, path: 'RetailerMarkup', for: 'agent' },
  { caption: 'Sub-corporates', icon: matStore, path: 'SubRetailer', for: 'agent' },
  { caption: 'Users', icon: matSupervisorAccount, path: 'Operator', for: 'agent' },
  { caption: 'Change Password', icon: matLock, open: AfterLoginChangePassword, for: 'signedIn' },
  { caption: 'Feedback', icon: matFeedback, path: 'FeedBack' },
  { caption: 'Contact Us', icon: matPhone, path: 'Contact' },
  { caption: 'About Us', icon: matInfo, path: 'aboutus' },
  { caption: 'Logout', icon: matLogout, open: Logout, for: 'signedIn' },
]

export const isFor = ({ root, Config, isAgent }: Shell, entry: MenuEntry) => {
  // Guest and signed in exclude each other, so Login and Logout never show together.
  const groups: Audience[] = root.UserInfo ? ['signedIn'] : ['guest']
  // Added to the group above, not put in its place: with `UserInfo` set, an agent gets both My
  // Profile and Wallet.
  if (isAgent) groups.push('agent')
  // Both conditions must hold, and the config is not asked about entries for another audience. The
  // result may be any truthy or falsy value, since `isOffered` returns `unknown`, so test it for
  // truth and don't compare it with `true`.
  return (!entry.for || groups.includes(entry.for)) && (!entry.isOffered || entry.isOffered(Config))
}
