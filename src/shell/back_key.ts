import type { Shell } from './shell'

/** Screen name → the event that "back" sends there. The first row whose text the name contains decides. */
const EVENTS: [part: string, event: string][] = [
  ['bus', 'BusBackFunction'],
  ['flightbooking', 'FlightBookingBackFunction'],
  ['flights', 'FlightBackFunction'],
  ['home', 'FlightBackFunction'],
  ['groupbooking', 'FlightBackFunction'],
  ['flightconfirmation', 'FlightConfirmBackFunction'],
  ['paymentfailure', 'FlightConfirmBackFunction'],
  ['hotel', 'HotelBackFunction'],
  ['statement', 'AccountStatementBackFunction'],
  ['subretailer', 'SubRetailerBackFunction'],
  ['offers', 'OffersBackFunction'],
  ['myprofile', 'MyProfileBackFunction'],
  ['history', 'RetailerHistoryBackFunction'],
  ['package', 'PackagesBackFunction'],
  ['listing', 'ListBackFunction'],
  ['enquiry', 'EnquiryBackFunction'],
  ['topuprequest', 'TopupBackFunction'],
  ['paymentcollection', 'PaymentCollectionBackFunction'],
  ['corporatesignup', 'CorporateSignupBackFunction'],
  ['deactivateaccount', 'DeactivateAccountBackFunction'],
]

/** The event of a screen; the empty name is the home screen's. */
export const backEvent = (screen: string) =>
  EVENTS.find(([part]) => (screen || 'home').includes(part))?.[1] ?? null

/** Closes the dialog or menu that lies uppermost, as its closing control or a tap beside it does. False without one. */
export function closeTopLayer(): boolean {
  const layer = [...document.querySelectorAll('.q-dialog, .q-menu')].at(-1)
  const control = layer?.querySelector<HTMLElement>('.close-layer')
  const beside = layer?.querySelector('.q-dialog__backdrop') ?? document.body
  if (control) control.click()
  else if (layer) {
    beside.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
    // A field that keeps the focus opens its list again.
    if (layer.matches('.q-menu')) (document.activeElement as HTMLElement | null)?.blur()
  }
  return Boolean(layer)
}

/** One step back: the open screen decides what that is; one that doesn't listen leads home. */
export function goBack(shell: Shell) {
  const event = backEvent(shell.screenName)
  if (!event || !shell.emit('back', event)) shell.LoadPage('home')
}

/** Asks, then ends the app. */
export async function Exit({ dialogs, platform }: Shell) {
  if (await dialogs.ask({ text: 'Are you sure want to Exit?', ok: 'Yes', cancel: 'No' }))
    platform.phone.exitApp()
}
