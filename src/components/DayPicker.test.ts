// @vitest-environment jsdom
import { Quasar } from 'quasar'
import { createApp, h } from 'vue'
import { expect, test, vi } from 'vitest'
import { until } from '../../standin/test_client'
import DayPicker from './DayPicker.vue'

// The first case taps the day that is already the value, 12/01/2027, which has to be reported and
// close the picker just as a new day does.
test.each([
  ['the marked day', 12],
  ['another day', 15],
])('a tap on %s takes it and closes', async (_, tapped) => {
  const took = vi.fn()
  const closed = vi.fn()
  const app = createApp(() =>
    h(DayPicker, {
      modelValue: true,
      day: '12/01/2027',
      label: 'CheckOut',
      near: true,
      first: '11/01/2027',
      last: '11/01/2028',
      opensOn: '12/01/2027',
      'onUpdate:modelValue': closed,
      'onUpdate:day': took,
    }),
  )
  app.use(Quasar).mount(document.createElement('div'))
  const days = () => [...document.querySelectorAll<HTMLElement>('.q-date__calendar-item--in button')]
  // A day that isn't found yet becomes a rejection, so that the wait can't end with nothing to
  // click.
  const day = await until(
    () => days().find(({ textContent }) => textContent === String(tapped)) ?? Promise.reject(new Error()),
  )
  day.click()
  expect(took).toHaveBeenCalledWith(`${tapped}/01/2027`)
  expect(closed).toHaveBeenCalledWith(false)
  // The days are looked up in the whole document, where a calendar left mounted could be tapped by
  // the next case.
  app.unmount()
})
