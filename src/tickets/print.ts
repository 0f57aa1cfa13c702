/** Prints a ticket or voucher as the screen shows it. Nothing happens without an element of that id. */
export function PrintData(id: string) {
  const styles = [...document.querySelectorAll('style, link[rel=stylesheet]')].map((sheet) => sheet.outerHTML)
  printElement(id, 'TICKET CONFIRMATION', `<style>@page{size:auto;margin:0}</style>${styles.join('')}`)
}

/** Prints an element's content in plain letters, under a title of its own. */
export function PrintInvoice(id: string, title: string) {
  printElement(id, title, "<style>body{font:14px Calibri,'Arial Narrow',sans-serif}</style>")
}

/** The page to print stands in a hidden frame where no script runs: tickets and invoices come from outside. */
function printElement(id: string, title: string, styles: string) {
  const element = document.getElementById(id)
  if (!element) return
  const page = new DOMParser().parseFromString(styles, 'text/html')
  page.title = title
  page.body.innerHTML = documentIn(element)

  document.getElementById('PrintFrame')?.remove()
  const frame = document.createElement('iframe')
  frame.id = 'PrintFrame'
  frame.ariaHidden = 'true'
  frame.style.cssText = 'position:fixed;width:0;height:0;border:0'
  frame.setAttribute('sandbox', 'allow-same-origin allow-modals')
  frame.srcdoc = `<!doctype html>${page.documentElement.outerHTML}`
  frame.addEventListener('load', () => frame.contentWindow?.print())
  document.body.append(frame)
}

/** Whole documents stand in a frame of their own; what is in it is printed, not the frame. */
function documentIn(element: HTMLElement): string {
  const frame = element.matches('iframe') ? element : element.querySelector('iframe')
  return (frame as HTMLIFrameElement | null)?.srcdoc || element.innerHTML
}
