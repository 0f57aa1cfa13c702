/** Milliseconds and pixels within which a slow or shaking hand taps twice and means one tap. */
const PAUSE = 500
const SPREAD = 30

const CONTROLS =
  'button, a, label, input, textarea, .q-select, .q-field, [role=button], [role=option], [tabindex]'
/** What a second tap would undo. */
const SWITCHES =
  '.q-select, [aria-pressed], [aria-expanded], [aria-haspopup], [role=checkbox], [role=switch], label:has(input)'

/** The second of two taps neither reaches what the first one has brought under the thumb, nor undoes what it has done. */
export function ignoreSecondTaps() {
  let last = { control: null as Element | null, time: -PAUSE, x: 0, y: 0 }
  const take = (event: MouseEvent) => {
    const { timeStamp: time, clientX: x, clientY: y, detail, target } = event
    const control = (target as Element).closest(CONTROLS)
    // A label passes its click on to its field, and a key clicks without a place.
    const isTap = detail > 0 && time - last.time > 30
    const isSecond = time - last.time < PAUSE && Math.hypot(x - last.x, y - last.y) < SPREAD
    if (!isTap) return
    if (!isSecond || (control === last.control && !control?.closest(SWITCHES))) last = { control, time, x, y }
    else {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
  }
  window.addEventListener('click', take, { capture: true })
  // Whoever has typed meanwhile means the next tap.
  window.addEventListener('input', () => (last.time = -PAUSE), { capture: true })
}
