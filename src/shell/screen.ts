import { onScopeDispose, reactive } from 'vue'
import { useShell, type Shell } from './shell'

/** One screen's state and named operations. The constructor only assigns; `start` does the first work. */
export interface ScreenController {
  start?(): void | Promise<void>
  /** Ends timers and listeners. */
  stop?(): void
}

/** Builds a controller for the template that calls it: reactive, then started. */
export function openScreen<C extends object, A extends unknown[]>(
  Controller: new (shell: Shell, ...details: A) => C,
  ...details: A
): C {
  const screen = reactive(new Controller(useShell(), ...details)) as C & ScreenController
  onScopeDispose(() => screen.stop?.())
  void screen.start?.()
  return screen
}
