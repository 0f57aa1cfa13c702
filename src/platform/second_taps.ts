import { readRecord, writeRecord, type KeyStore } from './storage'

interface Tap {
  time: number
  x: number
  y: number
}

/** Milliseconds and pixels within which a hand taps twice and means one tap: whoever takes a choice back needs longer. */
const PAUSE = 350
const SPREAD = 24
/** Pixels from which on a finger scrolls or draws something, and doesn't tap. */
const SLIP = 15
/** Milliseconds since a list has last moved in which a finger stops it, and doesn't tap. */
const MOVING = 100

/** Where each of two quick taps counts, if both meet the same one. */
const COUNTED = [
  // Counters and arrows.
  '.quick-taps, .q-date__arrow, .q-date__years > .col-auto, .q-tabs__arrow',
  // A map is enlarged so, and moves when one of its pins is tapped.
  '.leaflet-container, .leaflet-marker-icon',
  // Words are marked so.
  'input:not([readonly]), textarea',
].join()

/**
 * The second of two taps neither reaches what the first one has brought under the thumb, be it another page, nor undoes or
 * repeats what it has done.
 */
export function ignoreSecondTaps(run: KeyStore) {
  let last = readRecord<Tap>(run, 'LastTap')
  let lastCounted: Element | null = null
  let isSecond = false
  let movedAt = -Infinity
  window.addEventListener(
    'touchstart',
    (event) => {
      const { clientX: x, clientY: y } = event.changedTouches[0]!
      const time = performance.timeOrigin + event.timeStamp
      const counted = (event.target as Element).closest(COUNTED)
      isSecond =
        last !== null &&
        time - last.time < PAUSE &&
        Math.hypot(x - last.x, y - last.y) < SPREAD &&
        (!counted || counted !== lastCounted)
      if (isSecond) return event.stopImmediatePropagation()
      last = event.timeStamp - movedAt < MOVING ? null : { time, x, y }
      lastCounted = counted
      writeRecord(run, 'LastTap', last)
    },
    { capture: true, passive: true },
  )
  window.addEventListener(
    'touchend',
    (event) => {
      if (!isSecond) {
        const { clientX: x, clientY: y } = event.changedTouches[0]!
        if (last && Math.hypot(x - last.x, y - last.y) > SLIP) last = null
        return
      }
      // Neither a click comes of it then, nor the focus.
      event.preventDefault()
      event.stopImmediatePropagation()
    },
    { capture: true, passive: false },
  )
  window.addEventListener('scroll', (event) => (movedAt = event.timeStamp), { capture: true, passive: true })
  // Whoever has typed meanwhile means the next tap.
  window.addEventListener('input', () => (last = null), { capture: true })
}
