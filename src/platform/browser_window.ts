import './browser_window.css'
import { Listeners } from './listeners'
import type { BrowserWindow, WindowEvent, WindowOptions } from './phone_bridge'
import { postedForm } from './post_form'

/** What pages in the frame may do: anything but put another page in the place of the client. */
const ALLOWED =
  'allow-scripts allow-same-origin allow-forms allow-modals allow-downloads allow-popups allow-popups-to-escape-sandbox'

/** What stands over the client, the latest last. */
const panels: { close(): void; guarded: boolean }[] = []

/** The back key's first choice: closes the uppermost panel. False where the client has to decide. */
export function closeTopPanel(): boolean {
  const top = panels.at(-1)
  if (!top || top.guarded) return false
  top.close()
  return true
}

/** A panel over the client with a title bar and a close control. `close` is expected to remove it. */
export function openPanel(title: string, content: HTMLElement, close: () => void, guarded = false) {
  const panel = element('section', 'phone-window')
  panel.setAttribute('role', 'dialog')
  panel.setAttribute('aria-modal', 'true')
  panel.setAttribute('aria-label', title)
  const bar = element('header', 'phone-window__bar')
  const heading = element('span', 'phone-window__title', title)
  bar.append(button('✕', close, 'Close window'), heading)
  panel.append(bar, content)
  document.body.append(panel)
  const entry = { close, guarded }
  panels.push(entry)
  const remove = () => {
    panel.remove()
    panels.splice(panels.indexOf(entry), 1)
  }
  return { panel, bar, heading, remove }
}

/**
 * An in-app browser made of a frame: pages of the client's own site can be read, others only be seen.
 * It shares the browser's session, so no window is `fresh`.
 */
export class FrameWindow implements BrowserWindow {
  private readonly listeners = new Listeners<WindowEvent, [address: string]>()
  private readonly frame = element('iframe', 'phone-window__page')
  private readonly parts
  private readonly outside: HTMLButtonElement
  private open = true
  private address: string
  private loads = 0

  constructor(
    address: string,
    private readonly options: WindowOptions,
    openTab: (address: string) => void,
  ) {
    this.address = address
    // A frame takes its name as it enters the page.
    this.frame.name = `phone-window-${Math.random()}`
    this.frame.title = 'Web page'
    this.frame.setAttribute('sandbox', ALLOWED)
    const title = options.title ?? new URL(address).host
    this.parts = openPanel(title, this.frame, () => this.close(), options.guarded)
    // Many sites refuse to stand in a frame.
    this.outside = button('Open in browser', () => openTab(this.address))
    this.outside.hidden = true
    this.parts.bar.append(this.outside)
    this.showLoading(true)
    this.frame.addEventListener('load', () => this.pageLoaded())
    if (options.post) postedForm(this.address, options.post, this.frame.name)()
    else this.frame.src = this.address
  }

  on(event: WindowEvent, handler: (address: string) => void) {
    return this.listeners.on(event, handler)
  }

  async executeScript(code: string): Promise<unknown> {
    return (this.page() as (Window & typeof globalThis) | null)?.eval(code)
  }

  close() {
    if (!this.open) return
    this.open = false
    this.parts.remove()
    this.listeners.emit('exit', this.address)
  }

  private pageLoaded() {
    const page = this.page()
    if (page?.location.href === 'about:blank') return
    this.loads++
    this.showLoading(false)
    if (page) this.address = page.location.href
    this.outside.hidden = Boolean(page ?? this.options.post)
    if (!this.options.title) this.parts.heading.textContent = new URL(this.address).host
    page?.addEventListener('pagehide', () => this.showLoading(true))
    // Keys pressed in the page are the phone's keys too.
    page?.addEventListener('keydown', (event) => {
      if (event.key === 'Escape') window.dispatchEvent(new KeyboardEvent('keydown', { key: event.key }))
    })
    this.listeners.emit(this.hasFailed(page) ? 'loaderror' : 'loadstop', this.address)
  }

  /** A browser does not tell of a failed load: its error page stands where a page of our own should. */
  private hasFailed(page: Window | null) {
    const ownSite = new URL(this.address).origin === window.location.origin
    return !page && (!navigator.onLine || (ownSite && this.loads === 1))
  }

  private page(): Window | null {
    return this.frame.contentDocument && this.frame.contentWindow
  }

  private showLoading(loading: boolean) {
    this.parts.panel.classList.toggle('phone-window--loading', loading)
  }
}

export function element<Tag extends keyof HTMLElementTagNameMap>(tag: Tag, className: string, text = '') {
  const made = document.createElement(tag)
  made.className = className
  made.textContent = text
  return made
}

export function button(caption: string, act: () => void, label = caption) {
  const made = element('button', '', caption)
  made.type = 'button'
  made.setAttribute('aria-label', label)
  made.addEventListener('click', act)
  return made
}
