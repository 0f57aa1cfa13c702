// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { hasText, sanitise } from './sanitise'

// A script goes together with its content, while a refused attribute leaves its element standing.
// The tbody comes from the HTML parser, and a link to a local path keeps its text but loses its
// target.
test.each([
  ['<b>Fee</b><br>₹ 500', '<b>Fee</b><br>₹ 500'],
  [
    '<table><tr><td colspan="2">x</td></tr></table>',
    '<table><tbody><tr><td colspan="2">x</td></tr></tbody></table>',
  ],
  ['a<script>alert(1)</script>b', 'ab'],
  ['<p onclick="x()" style="position:fixed">t</p>', '<p>t</p>'],
  ['<img src=x onerror=alert(1)>', ''],
  ['<a href="javascript:alert(1)">go</a>', '<a>go</a>'],
  ['<a href="/local">go</a>', '<a>go</a>'],
])('%s', (html, clean) => expect(sanitise(html)).toBe(clean))

test('web links open outside the client', () => {
  expect(sanitise('<a href="https://airline.example/rules">rules</a>')).toContain('target="_blank"')
})

test('pictures stay where they are asked for, without what they could start', () => {
  const picture = '<img src="https://agency.example/gulf.png" onerror="x()">'
  expect(sanitise(picture, true)).toBe('<img src="https://agency.example/gulf.png">')
  // A picture alone is nothing to read, and neither is a non-breaking space, which trimming
  // removes.
  expect([hasText(picture), hasText('<p>&nbsp;</p>'), hasText('<p>Fly</p>')]).toEqual([false, false, true])
})
