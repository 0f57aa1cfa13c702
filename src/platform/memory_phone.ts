/*
 * Plays the phone without a device: what the client asks for lands in public lists and fields that
 * a test can read. Windows, checkouts and questions then wait for the test, which fires a window's
 * events or calls the `answer` stored beside a request to settle the promise the client holds.
 * Files, shares and prints finish at once.
 */
import { Listeners } from './listeners'
import type {
  BrowserWindow,
  CardCheckoutAnswer,
  CardCheckoutOptions,
  PhoneBridge,
  WindowEvent,
  WindowOptions,
} from './phone_bridge'

/** A window in memory: a test lets its pages load and says what their scripts give. */
export class MemoryWindow implements BrowserWindow {
  private readonly listeners = new Listeners<WindowEvent, [address: string]>()
  readonly scripts: string[] = []
  open = true

  constructor(
    readonly address: string,
    readonly options: WindowOptions,
  ) {}

  /** The value of a script in the loaded page. */
  run: (code: string) => unknown = () => undefined

  on(event: WindowEvent, handler: (address: string) => void) {
    return this.listeners.on(event, handler)
  }
  fire(event: WindowEvent) {
    // Handlers get the address the window was opened with, whatever the event.
    this.listeners.emit(event, this.address)
  }
  async executeScript(code: string) {
    // Recorded before `run`, so a script whose `run` throws is still listed; the throw becomes a
    // rejection.
    this.scripts.push(code)
    return this.run(code)
  }
  close() {
    if (!this.open) return
    // Cleared before the event goes out: an `exit` handler that calls `close` again returns early,
    // and closing fires `exit` once.
    this.open = false
    this.fire('exit')
  }
}

/** A phone for controller tests: remembers what it was asked for. */
export class MemoryPhone implements PhoneBridge {
  readonly ready = Promise.resolve()
  readonly windows: MemoryWindow[] = []
  readonly checkouts: { options: CardCheckoutOptions; answer: (answer: CardCheckoutAnswer) => void }[] = []
  readonly storePages: string[] = []
  /** By folder and name. */
  readonly files = new Map<string, Blob>()
  readonly shared: { subject: string; file: string }[] = []
  readonly bar = { overlaysWebView: true, color: '' }
  readonly printed: string[] = []
  readonly questions: { question: string; answer: (yes: boolean) => void }[] = []
  exited = false
  /** Refuses every file, as a full phone does. */
  full = false

  readonly statusBar = {
    overlaysWebView: (overlay: boolean) => void (this.bar.overlaysWebView = overlay),
    backgroundColor: (color: string) => void (this.bar.color = color),
  }

  onBackKey() {}
  ask(question: string) {
    // The promise's own resolver is kept as `answer`, so it stays pending until that is called,
    // and only the first call counts.
    return new Promise<boolean>((answer) => this.questions.push({ question, answer }))
  }
  openWindow(address: string, options: WindowOptions = {}) {
    const opened = new MemoryWindow(address, options)
    this.windows.push(opened)
    return opened
  }
  openCardCheckout(options: CardCheckoutOptions) {
    return new Promise<CardCheckoutAnswer>((answer) => this.checkouts.push({ options, answer }))
  }
  openStorePage(address: string) {
    this.storePages.push(address)
  }
  exitApp() {
    this.exited = true
  }
  async saveFile(folder: string, name: string, content: Blob) {
    // Rejects before anything is stored, so an earlier file of that name stays.
    if (this.full) throw new Error('No space left')
    this.files.set(`${folder}/${name}`, content)
  }
  async share(subject: string, file: string) {
    this.shared.push({ subject, file })
  }
  print(page: string) {
    this.printed.push(page)
  }
}
