// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { createBrowserPhone } from './browser_phone'
import { MemoryPhone } from './memory_phone'
import { sendNewWindowsTo } from './new_windows'

/**
 * Sent to the window itself, where the phone listens for keys.
 */
const press = (key: string) => window.dispatchEvent(new KeyboardEvent('keydown', { key }))

test('the back key closes a plain window, and asks the client about a guarded one', () => {
  const phone = createBrowserPhone()
  const back = vi.fn()
  phone.onBackKey(back)

  const exits = vi.fn()
  // Without `guarded`, closeTopPanel closes this window itself and the client's handler is not
  // called.
  phone.openWindow('https://help.example/').on('exit', exits)
  press('Escape')
  expect([exits.mock.calls.length, back.mock.calls.length]).toEqual([1, 0])

  const payment = phone.openWindow('https://pay.example/', { guarded: true })
  payment.on('exit', exits)
  // For a guarded window closeTopPanel returns false, so the key goes to the client's handler and
  // the window stays open: still one exit, now one call back.
  press('Escape')
  expect([exits.mock.calls.length, back.mock.calls.length]).toEqual([1, 1])
  payment.close()
  // A second close does nothing, so there are two exits in all, one for each window.
  payment.close()
  expect(exits).toHaveBeenCalledTimes(2)
})

test('new windows of the client open in the phone, and only web addresses do', () => {
  const phone = new MemoryPhone()
  sendNewWindowsTo(phone)
  window.open('https://airline.example/rules')
  window.open('javascript:alert(1)')
  // The click lands on the inner element, so the link has to be found from what it contains.
  document.body.innerHTML = '<a target="_blank" href="https://map.example/"><b>Map</b></a>'
  document.querySelector('b')?.click()
  document.body.innerHTML = '<a target="_blank" href="data:text/html,x"><b>Data</b></a>'
  document.querySelector('b')?.click()
  expect(phone.windows.map(({ address }) => address)).toEqual([
    'https://airline.example/rules',
    'https://map.example/',
  ])
  // The address is checked before any frame is made.
  expect(() => createBrowserPhone().openWindow('javascript:alert(1)')).toThrow('Not a web address')
})

test('a page to print stands in a frame where no script runs', () => {
  createBrowserPhone().print('<script>steal()</script>')
  // The frame keeps its origin so that the client can call print on it, which makes the ban on
  // scripts essential: a script there would run with the client's own origin.
  expect(document.querySelector('iframe#PrintFrame')!.getAttribute('sandbox')).not.toContain('allow-scripts')
})
