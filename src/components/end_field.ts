/** The keyboard's own key ends a field. Where none has to be filled in it would send the form without those below. */
export function endField(event: KeyboardEvent) {
  if (event.target instanceof HTMLInputElement) event.preventDefault()
}
