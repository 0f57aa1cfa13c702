// @vitest-environment jsdom
import { readFileSync } from 'node:fs'
import { expect, test, vi } from 'vitest'
import { testClient } from '../../../../standin/test_client'
import { ViewAirlineCreditDebitNote } from './credit_note'

const NONE = 'Oh No !! Credit / Debit Note Not Generated . Please try after sometime.'

// The error page fails by its status, although it has text. The client's page comes with 200, but
// no text is left of it once cleaned. A real note keeps its heading and loses the script and the
// click handler.
test.each([
  ['a note', 200, '<h1 onclick="pay()">Credit note</h1><script>pay()</script>', '<h1>Credit note</h1>', []],
  ['an error page', 500, '<h1>Server Error</h1>', null, [NONE]],
  ["the client's own page", 200, readFileSync('index.html', 'utf8'), null, [NONE]],
  ['nothing', 0, '', null, [NONE]],
])('only a note is shown as one, cleaned: %s', async (_what, status, text, note, told) => {
  const client = testClient()
  const send = vi.spyOn(client.shell.server, 'send').mockResolvedValue({ status, text })
  const choice = { ddlDebitVouchers: 'C_1234', CDRefno: 'BV123456', CDFlightID: '1' }
  expect(await ViewAirlineCreditDebitNote(client.shell, choice)).toBe(note)
  expect(client.told()).toEqual(told)
  // "C_1234" is split at the underscore into type and id.
  expect(JSON.parse(String(send.mock.calls[0]![1].body))).toEqual({
    Type: 'C',
    VoucherId: '1234',
    Booking_RefNo: 'BV123456',
    FlightId: '1',
  })
})
