import {
  matAccountBalanceWallet,
  matCardGiftcard,
  matConfirmationNumber,
  matFeedback,
  matFlight,
  matGroups,
  matInfo,
  matLuggage,
  matPerson,
  matPhone,
  matReceiptLong,
  matSell,
  matStore,
  matSupervisorAccount,
} from '@quasar/extras/material-icons'

export interface MenuEntry {
  caption: string
  path: string
  icon: string
  /** Who sees it; everybody without this. */
  for?: 'agent' | 'signedIn'
}

/** The side menu in its order. Entries without a screen are left out. */
export const sideMenu: MenuEntry[] = [
  { caption: 'Flights', path: 'home', icon: matFlight },
  { caption: 'Visa', path: 'visa', icon: matLuggage },
  { caption: 'My Bookings', path: 'History', icon: matConfirmationNumber },
  { caption: 'Offers', path: 'Offers', icon: matCardGiftcard },
  { caption: 'Group Booking', path: 'GroupBooking', icon: matGroups },
  { caption: 'My Profile', path: 'MyProfile', icon: matPerson, for: 'signedIn' },
  { caption: 'Account Balance', path: 'AccountBalance', icon: matAccountBalanceWallet, for: 'agent' },
  { caption: 'Account Statement', path: 'Statement', icon: matReceiptLong, for: 'agent' },
  { caption: 'Top-up', path: 'TopupRequest', icon: matAccountBalanceWallet, for: 'agent' },
  { caption: 'Mark-up', path: 'RetailerMarkup', icon: matSell, for: 'agent' },
  { caption: 'Sub-corporates', path: 'SubRetailer', icon: matStore, for: 'agent' },
  { caption: 'Users', path: 'Operator', icon: matSupervisorAccount, for: 'agent' },
  { caption: 'Feedback', path: 'FeedBack', icon: matFeedback },
  { caption: 'Contact Us', path: 'Contact', icon: matPhone },
  { caption: 'About Us', path: 'aboutus', icon: matInfo },
]
