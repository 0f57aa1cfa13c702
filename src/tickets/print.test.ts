// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { MemoryPhone } from '@/platform/memory_phone'
import { PrintData, PrintInvoice } from './print'

test('an element is printed as a page of its own; a framed document is printed itself', () => {
  const phone = new MemoryPhone()
  PrintData(phone, 'Ticket')
  // No element has that id yet, so nothing reaches the phone.
  expect(phone.printed).toEqual([])

  document.body.innerHTML = '<div id="Ticket"><b>PNR X1</b></div><div id="Invoice"><iframe></iframe></div>'
  PrintData(phone, 'Ticket')
  expect(phone.printed.pop()).toMatch(/<title>TICKET CONFIRMATION<\/title>.*<b>PNR X1<\/b>/s)

  // The frame's srcdoc is printed in place of the frame. Parsed into the body of the new page, it
  // loses its own html and body tags.
  document.querySelector('iframe')!.srcdoc = '<html><body><p>₹ 4,500</p></body></html>'
  PrintInvoice(phone, 'Invoice', 'Share <x>')
  expect(phone.printed.pop()).toMatch(/<title>Share &lt;x&gt;<\/title>.*<body><p>₹ 4,500<\/p><\/body>/s)
})
