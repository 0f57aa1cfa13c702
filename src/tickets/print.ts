import type { PhoneBridge } from '@/platform/phone_bridge'
import { escapeMarkup } from '@/shell/documents'

/** Prints a ticket or voucher as the screen shows it. Nothing happens without an element of that id. */
export function PrintData(phone: PhoneBridge, id: string) {
  const styles = [...document.querySelectorAll('style, link[rel=stylesheet]')].map((sheet) => sheet.outerHTML)
  printElement(phone, id, 'TICKET CONFIRMATION', `<style>@page{size:auto;margin:0}</style>${styles.join('')}`)
}

/** Prints an element's content in plain letters, under a title of its own. */
export function PrintInvoice(phone: PhoneBridge, id: string, title: string) {
  printElement(phone, id, title, "<style>body{font:14px Calibri,'Arial Narrow',sans-serif}</style>")
}

function printElement(phone: PhoneBridge, id: string, title: string, styles: string) {
  const element = document.getElementById(id)
  if (!element) return
  const page = new DOMParser().parseFromString(styles, 'text/html')
  page.title = title
  // Wherever the phone prints it, its styles are those of this page.
  page.head.insertAdjacentHTML('afterbegin', `<base href="${escapeMarkup(document.baseURI)}">`)
  page.body.innerHTML = documentIn(element)
  phone.print(`<!doctype html>${page.documentElement.outerHTML}`)
}

/** Whole documents stand in a frame of their own; what is in it is printed, not the frame. */
function documentIn(element: HTMLElement): string {
  const frame = element.matches('iframe') ? element : element.querySelector('iframe')
  return (frame as HTMLIFrameElement | null)?.srcdoc || element.innerHTML
}
