import { isWebAddress } from '@/platform/web_address'

/** Leaves the client for an address that wants its fields as a posted form. Throws for anything but the web. */
export function postForm(action: string, fields: Record<string, unknown>) {
  const address = new URL(action, window.location.href).href
  if (!isWebAddress(address)) throw new TypeError(`Not a web address: ${action}`)
  const form = document.createElement('form')
  Object.assign(form, { method: 'post', action: address, hidden: true })
  for (const [name, value] of Object.entries(fields)) {
    const field = document.createElement('input')
    Object.assign(field, { type: 'hidden', name, value: String(value ?? '') })
    form.append(field)
  }
  document.body.append(form)
  form.submit()
}
