// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { PrintData, PrintInvoice } from './print'

const printed = () => document.querySelector<HTMLIFrameElement>('#PrintFrame')

test('an element is printed from a frame where no script runs; a framed document is printed itself', () => {
  PrintData('Ticket')
  expect(printed()).toBeNull()

  document.body.innerHTML = '<div id="Ticket"><b>PNR X1</b></div><div id="Invoice"><iframe></iframe></div>'
  PrintData('Ticket')
  expect(printed()!.srcdoc).toMatch(/<title>TICKET CONFIRMATION<\/title>.*<b>PNR X1<\/b>/s)
  expect(printed()!.getAttribute('sandbox')).not.toContain('allow-scripts')

  document.querySelector('iframe')!.srcdoc = '<html><body><p>₹ 4,500</p></body></html>'
  PrintInvoice('Invoice', 'Share <x>')
  expect(printed()!.srcdoc).toMatch(/<title>Share &lt;x&gt;<\/title>.*<body><p>₹ 4,500<\/p><\/body>/s)
})
