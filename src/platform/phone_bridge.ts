/** What the phone around the web view does for the client. */
export interface PhoneBridge {
  /** Resolves once the phone answers. */
  ready: Promise<void>
  /** `backbutton` is the phone's own back key. Returns the way to stop listening. */
  on(event: 'pause' | 'resume' | 'backbutton', handler: () => void): () => void
  statusBar: { overlaysWebView(overlay: boolean): void; backgroundColor(color: string): void }
  /** The in-app browser: every address outside the client opens in it. */
  openWindow(address: string, options?: WindowOptions): BrowserWindow
  openStorePage(): void
  exitApp(): void
  /** Writes a file into the download folder, replacing one of that name. Rejects when it cannot be written. */
  saveFile(name: string, content: Blob): Promise<void>
  share(message: { subject?: string; text?: string; files?: string[] }): Promise<void>
}

export interface WindowOptions {
  /** Sent to the address by a form post instead of a plain opening. */
  post?: Record<string, string>
  title?: string
}

export interface BrowserWindow {
  on(event: 'loadstop' | 'loaderror' | 'exit', handler: (address: string) => void): () => void
  /** Runs a script in the loaded page and gives its value. */
  executeScript(code: string): Promise<unknown>
  close(): void
}
