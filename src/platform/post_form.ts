import { isWebAddress } from './web_address'

/**
 * Opens an address that wants its fields as a posted form, in place of the client or in the window named.
 * Throws for anything but http and https.
 */
export function postForm(action: string, fields: Record<string, unknown>, target = '_self') {
  const address = new URL(action, window.location.href).href
  if (!isWebAddress(address)) throw new TypeError(`Not a web address: ${action}`)
  const form = document.createElement('form')
  Object.assign(form, { method: 'post', action: address, target, hidden: true })
  for (const [name, value] of Object.entries(fields)) {
    const field = document.createElement('input')
    Object.assign(field, { type: 'hidden', name, value: String(value ?? '') })
    form.append(field)
  }
  document.body.append(form)
  form.submit()
  form.remove()
}
