/**
 * Stands in the place of the browser's phone where the client is built for an app, which brings its own. Without that
 * one, the app's engineer reads here what is missing.
 */
export function createBrowserPhone(): never {
  const missing = new Error('No phone: the app has to set window.phoneBridge before the client starts.')
  document.body.textContent = missing.message
  throw missing
}
