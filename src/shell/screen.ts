import { onScopeDispose, reactive } from 'vue'
import { useShell, type Shell } from './shell'

/**
 * State and its named operations: a screen's, or a part of one that another controller owns. It is reactive from
 * its constructor on, so whatever is handed out there (`this`, a function) changes what the template shows.
 * Constructors only assign; `start` does the first work.
 */
export abstract class Controller {
  /** What the user has started is under way: its button waits, and a second tap does nothing. */
  busy = false

  constructor() {
    return reactive(this) as this
  }

  start?(): void | Promise<void>
  /** Takes the back key. A screen without it leads home. */
  back?(): void
  /** Ends timers and listeners. */
  stop?(): void

  /** Does what the user has started, unless the same or another such task of this controller is still under way. */
  protected async doOnce<T>(task: () => Promise<T>): Promise<T | undefined> {
    if (this.busy) return undefined
    this.busy = true
    try {
      return await task()
    } finally {
      this.busy = false
    }
  }
}

/** One kind of question that is asked again and again: only the latest answer counts. */
export class Latest {
  private question = 0

  /** Gives the answer, or nothing once something newer has been asked. */
  async of<T>(answer: Promise<T>): Promise<T | undefined> {
    const question = ++this.question
    const given = await answer
    return question === this.question ? given : undefined
  }

  /** Nobody waits for an answer any more. */
  drop() {
    this.question++
  }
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
