import { isWebAddress } from './web_address'

/**
 * An address that wants its fields as a posted form, to be opened in place of the client or in the window named. Gives
 * the way to send it. Throws for anything but http and https.
 */
export function postedForm(action: string, fields: Record<string, unknown>, target = '_self') {
  const address = new URL(action, window.location.href).href
  if (!isWebAddress(address)) throw new TypeError(`Not a web address: ${action}`)
  const form = document.createElement('form')
  Object.assign(form, { method: 'post', action: address, target, hidden: true })
  for (const [name, value] of Object.entries(fields)) {
    const field = document.createElement('input')
    Object.assign(field, { type: 'hidden', name, value: String(value ?? '') })
    form.append(field)
  }
  return () => {
    document.body.append(form)
    form.submit()
    form.remove()
  }
}
