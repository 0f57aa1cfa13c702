import { whenever } from '@vueuse/core'
import { markRaw } from 'vue'
import { Controller, Latest } from '@/shell/screen'
import { isLoginMissing, type Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { loginAgain } from './account_dialogs'

/** Asks the agency for something, and reads the answer; nothing for one that cannot be read. */
export interface Question<T> {
  ask(): Promise<Outcome<unknown>>
  read(data: unknown): T | null
}

/** Something that a screen shows once the agency has given it; `FetchedState` shows the wait and the failure. */
export class Fetched<T extends object> extends Controller {
  state: 'unasked' | 'waiting' | 'loaded' | 'failed' = 'unasked'
  /** Stays while it is fetched again. */
  value: T | null = null
  /** Why it could not be had. */
  reason = ''
  /** The session has ended: only a login brings it. */
  loginMissing = false
  private readonly latest = new Latest()

  constructor(
    protected readonly shell: Shell,
    private readonly question: Question<T>,
  ) {
    super()
  }

  /** Asks anew; only the answer to the last call counts. */
  async load() {
    this.state = 'waiting'
    const answer = await this.latest.of(this.question.ask())
    if (!answer) return
    const value = answer.kind === 'success' ? this.question.read(answer.data) : null
    this.value = value && markRaw(value)
    this.state = value ? 'loaded' : 'failed'
    this.loginMissing = isLoginMissing(answer)
    this.reason = this.loginMissing ? 'Your session has expired' : answer.text || 'Please Try Again'
    if (this.loginMissing)
      whenever(
        () => this.shell.root.UserInfo,
        () => this.loadAfterLogin(),
        { once: true },
      )
  }

  private loadAfterLogin() {
    if (this.state === 'failed') void this.load()
  }

  /** Has it already. */
  take(value: T) {
    this.latest.drop()
    this.value = markRaw(value)
    this.state = 'loaded'
  }

  /** The login lies over the screen, which goes on after it. */
  retry() {
    if (this.loginMissing) loginAgain(this.shell)
    else void this.load()
  }

  /** Forgets the value, and whatever is still to come of a call. */
  clear() {
    this.latest.drop()
    this.value = null
    this.state = 'unasked'
  }
}
