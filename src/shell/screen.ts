import { onScopeDispose, reactive } from 'vue'
import { useShell, type Shell } from './shell'

/**
 * State and its named operations: a screen's, or a part of one that another controller owns. It is reactive from
 * its constructor on, so whatever is handed out there (`this`, a function) changes what the template shows.
 * Constructors only assign; `start` does the first work.
 */
export abstract class Controller {
  constructor() {
    return reactive(this) as this
  }

  start?(): void | Promise<void>
  /** Takes the back key. A screen without it leads home. */
  back?(): void
  /** Ends timers and listeners. */
  stop?(): void
}

let begun: Controller | undefined

/**
 * Starts a screen before anything is drawn: its first requests leave while its template is put up. Called from the
 * template's `beforeRouteEnter`; `openScreen` then takes this controller over.
 */
export async function beginScreen(Screen: new (shell: Shell) => Controller) {
  begun = new Screen(useShell())
  await begun.start?.()
}

/** Builds and starts a controller for the template that calls it, and ends it with that template. */
export function openScreen<C extends Controller, A extends unknown[]>(
  Screen: new (shell: Shell, ...details: A) => C,
  ...details: A
): C {
  const shell = useShell()
  const early = begun instanceof Screen ? begun : undefined
  begun = undefined
  const screen = early ?? new Screen(shell, ...details)
  const forgetBack = screen.back && shell.onBack(() => screen.back!())
  onScopeDispose(() => {
    forgetBack?.()
    screen.stop?.()
  })
  if (!early) void screen.start?.()
  return screen
}
