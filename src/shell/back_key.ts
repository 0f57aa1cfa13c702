import type { Shell } from './shell'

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

/** Asks, then ends the app. */
export async function Exit({ dialogs, platform }: Shell) {
  if (await dialogs.ask({ text: 'Are you sure want to Exit?', ok: 'Yes', cancel: 'No' }))
    platform.phone.exitApp()
}
