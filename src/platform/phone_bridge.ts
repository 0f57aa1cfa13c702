/**
 * What the phone around the web view does for the client. The app sets it as `window.phoneBridge` before the client
 * starts.
 */
export interface PhoneBridge {
  /** Resolves once the phone answers. */
  ready: Promise<void>
  /** The phone's own back key is the client's from now on. */
  onBackKey(handler: () => void): void
  statusBar: { overlaysWebView(overlay: boolean): void; backgroundColor(color: string): void }
  /** A yes/no question of the phone's own, above everything, also above an open window. Closing it means no. */
  ask(question: string, yes: string, no: string): Promise<boolean>
  /**
   * Opens a web address in the in-app browser, over the client and its dialogs. Throws for anything but http and https.
   */
  openWindow(address: string, options?: WindowOptions): BrowserWindow
  /**
   * The gateway's card checkout, a plug-in of the phone app. It keeps its answer while the app is paused, until the app's
   * own side tells it of the `resume`.
   */
  openCardCheckout(options: CardCheckoutOptions): Promise<CardCheckoutAnswer>
  openStorePage(address: string): void
  exitApp(): void
  /**
   * Writes a file into a folder of the phone, replacing one of that name, and tells where it is: the client only says when
   * that fails. Rejects when it cannot be written.
   */
  saveFile(folder: string, name: string, content: Blob): Promise<void>
  /** Hands one file, given as a data address, to the phone's share sheet; resolves when that is closed. */
  share(subject: string, file: string): Promise<void>
  /** Prints a whole document. Its content comes from outside: no script of it may run. */
  print(page: string): void
}

declare global {
  interface Window {
    phoneBridge?: PhoneBridge
  }
}

export interface WindowOptions {
  /** Sent to the address by a form post instead of a plain opening. */
  post?: Record<string, string>
  /** Stands in place of the page's address. */
  title?: string
  /** Starts without the session data and cache that earlier windows left. */
  fresh?: boolean
  /** The back key goes to the client, which may ask before it closes the window; otherwise it closes it. */
  guarded?: boolean
}

export interface BrowserWindow {
  /** `loadstop` comes after every page that loads; `exit` comes once, whoever closed the window. */
  on(event: WindowEvent, handler: (address: string) => void): () => void
  /** Runs a script in the loaded page and gives its value; nothing where the page cannot be reached. */
  executeScript(code: string): Promise<unknown>
  close(): void
}

export type WindowEvent = 'loadstop' | 'loaderror' | 'exit'

export interface CardCheckoutOptions {
  key: string
  order_id: string
  /** In the currency's smallest unit. */
  amount: number
  currency: string
  name: string
  description: string
  [option: string]: unknown
}

/** The gateway's answer, in its own field names. */
export type CardCheckoutAnswer =
  | { paid: true; razorpay_order_id: string; razorpay_payment_id: string; razorpay_signature: string }
  | { paid: false; description: string }
