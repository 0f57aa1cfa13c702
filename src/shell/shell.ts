import { whenever } from '@vueuse/core'
import { inject, markRaw, type InjectionKey } from 'vue'
import { Listeners } from '@/platform/listeners'
import type { Platform } from '@/platform/platform'
import { flowId, screenName, screenParameter, screenPath } from './address'
import { createConfig, type Config } from './config'
import { Dialogs, type ErrorHeader } from './dialogs'
import { PageUser } from './PageUser'
import { GetHeader, newId } from './request_header'
import { createRoot, type Root } from './root'
import {
  errorOf,
  isLoginMissing,
  ServerClient,
  serverText,
  type CallOptions,
  type Outcome,
} from './server_client'
import { ShowSessionconfirmation } from './session_expiry'
import { screenAddress } from './site_base'
import { TypedForms } from './typed_forms'
import { isAgent } from './user_record'

/**
 * Events between the shell and what stands above it: rooms listen, the shell never imports them. The account was signed
 * in elsewhere: sign out here and offer the login at the next start. Or the server no longer accepts the session, or
 * that of a signed-in user has ended. Or the page goes on with a login of another tab.
 */
type ShellEvent = 'signedInElsewhere' | 'loginWanted' | 'sessionEnded' | 'userFollowed'

const UNKNOWN_OUTCOME =
  'No answer came, so we do not know whether this has reached us. Please ask us before you send it again.'

/**
 * The shell that every screen is given: configuration, shared state, server, dialogs and navigation.
 * It is built anew at every page change.
 */
export class MasterCtrl {
  readonly Config: Config
  readonly root: Root
  readonly dialogs = new Dialogs()
  readonly typed: TypedForms
  readonly server: ServerClient
  /** The shell's own process id; a screen that carries a flow has its own. */
  readonly ProcessID = newId()
  /** Brings fresh results for what the open screen shows. Nothing on a screen that no search led to. */
  searchAgain?: () => void
  private readonly user: PageUser
  private followsUser = false
  private readonly toldAnswers = new WeakSet<Outcome>()
  private asksForLogin = false
  private held = 0
  readonly events = new Listeners<ShellEvent>()
  private readonly backSteps = new Set<() => void>()

  constructor(
    readonly platform: Platform,
    config: Config = createConfig(),
  ) {
    markRaw(this)
    this.root = createRoot(config)
    this.Config = this.root.Config as Config
    this.typed = new TypedForms(platform.run)
    this.user = new PageUser(this.root, platform)
    this.server = new ServerClient({
      fetch: platform.fetch,
      isOffline: () => platform.isOffline(),
      unlessLeft: platform.unlessLeft,
      base: () => this.Config.Api,
      header: (processId = this.ProcessID) =>
        this.user.maySend ? this.GetHeader(processId) : this.guestHeader(processId),
      bearerToken: () => this.user.bearerToken,
      maySend: () => this.user.maySend,
      hold: (task) => this.hold(task),
      report: (answer, options, token) => this.hearAnswer(answer, options, token),
    })
    this.readUser()
  }

  /** Agents book on their own account. */
  get isAgent() {
    return isAgent(this.root.UserInfo)
  }
  get href() {
    return this.platform.address.href()
  }
  /** The open screen's name in lower case. */
  get screenName() {
    return screenName(this.href)
  }
  get isHome() {
    return ['', 'home', 'refund=kyr'].includes(this.screenName)
  }
  /** What the address gives the screen, as written. */
  get screenParameter() {
    return screenParameter(this.href)
  }
  /** The process id for a screen: that of the flow in its address, or a new one. */
  screenProcessId() {
    return flowId(this.href) ?? newId()
  }

  GetHeader(processId = this.ProcessID) {
    return GetHeader(this.root, this.platform.run, processId)
  }

  /** Whoever logs in is nobody yet. */
  guestHeader(processId = this.ProcessID) {
    return GetHeader(this.root, this.platform.run, processId, null)
  }

  /** Opens a screen: the client starts afresh at the new address. */
  LoadPage(path: string) {
    this.open(screenAddress(this, path))
  }

  /**
   * Opens an address in place of this page, one that wants fields as a posted form. Nothing more can be done here: the
   * pre-loader stands until the page is gone, or the next one can't be had.
   */
  open(address: string, post?: Record<string, unknown>) {
    const gone = this.platform.address.open(address, post)
    this.root.isLeaving = this.root.wasLeft = true
    void this.hold(() => gone).then((stayed) => {
      this.root.isLeaving = false
      return stayed && !post && this.openAgain(address)
    })
  }

  /** The next page could not be had, and may tell of a payment: whoever has paid is not left with this one. */
  private async openAgain(address: string) {
    const text = 'Please check your connection and try again.'
    if (await this.dialogs.ask({ text, ok: 'Try again', cancel: 'Close' })) this.open(address)
  }

  /** The same address again, from the start. */
  reload() {
    this.LoadPage(screenPath(this.href))
  }

  /** Takes the stored user into the shared state, and what follows from who it is. */
  readUser() {
    const { root, Config } = this
    this.user.read()
    root.DefenceFlag = this.isAgent ? Config.B2BDefence : Config.B2CDefence
    root.Product = root.UserInfo?.ProductDetails?.filter((product) => String(product.Status) === '1').map(
      ({ ProductId, ProductName, Status }) => ({
        ProductID: ProductId,
        ProductName,
        AccessFlag: Status,
      }),
    )
  }

  /**
   * Somebody has signed in or out, here or in another tab. Whoever signs in goes on with a guest's page; that of somebody
   * else opens afresh, without what was typed on it. A payment ends first, and so does any other wait.
   */
  followUser() {
    const { root, user } = this
    if (this.followsUser || !user.hasChanged) return
    this.followsUser = true
    const follow = () => {
      this.followsUser = false
      if (user.isOthers) return this.reload()
      this.readUser()
      this.events.emit('userFollowed')
    }
    whenever(() => !root.paying && !root.ShowPreLoader, follow, { immediate: true, once: true })
  }

  /** There is a login that the agency has not refused, perhaps of another tab: the page can go on with it. */
  get hasNewLogin() {
    return this.user.hasNewLogin
  }

  /** Gives the back key away until it is released; whoever took it last comes first. */
  onBack(step: () => void) {
    this.backSteps.add(step)
    return () => void this.backSteps.delete(step)
  }

  /** One step back: the open screen decides what that is; one that doesn't leads home. */
  goBack() {
    const step = [...this.backSteps].at(-1)
    if (step) step()
    else this.LoadPage('home')
  }

  /** Keeps the pre-loader over the screen until the task has ended, in whatever way. */
  async hold<T>(task: () => Promise<T>): Promise<T> {
    this.held++
    this.root.ShowPreLoader = true
    try {
      return await task()
    } finally {
      this.root.ShowPreLoader = --this.held > 0
    }
  }

  /**
   * Says what came of a call, in the server's words or better ones. A failure always has words, and whatever the
   * shell has told by itself is not told again: callers hand in any answer.
   */
  tellAnswer(answer: Outcome, text = answer.text) {
    // Who wants a login first has not looked at what was asked.
    const reason = isLoginMissing(answer) ? answer.text : text
    this.tellOnce(answer, () => void this.dialogs.tell(reason || 'Please Try Again'))
  }

  /** Where the screen itself says that no answer came: only a login that is wanted first is told. */
  tellMissingLogin(answer: Outcome) {
    if (isLoginMissing(answer)) this.tellAnswer(answer)
  }

  /** The same where a success is told, too; resolves when that has been read. Without a word people would try again. */
  async tellOutcome(answer: Outcome, text = serverText(answer)) {
    if (answer.kind === 'success') await this.dialogs.tell(text || 'Done')
    else this.tellAnswer(answer, text)
  }

  /** The same for a failure that has the supplier's reference, with a way back where one is given. */
  tellProviderError(answer: Outcome, path = '', caption = '') {
    this.tellOnce(answer, () => this.ShowProviderError(errorOf(answer), path, caption))
  }

  /** A supplier's failure with its reference, and a way back where one is given. */
  ShowProviderError(error: ErrorHeader | null | undefined, path = '', caption = '', fareSold = false) {
    this.dialogs.state.provider = {
      error: error ?? {},
      fareSold,
      redirect: path ? { path, caption } : undefined,
    }
  }

  /** Status "101": the server's text, then the login. */
  async fnInvalidSession(text: string) {
    if (this.asksForLogin) return
    this.asksForLogin = true
    await this.dialogs.tell(text)
    this.asksForLogin = false
    this.events.emit('loginWanted')
  }

  /** Tells at once what concerns the whole client, and what whoever is kept waiting has to know. */
  private hearAnswer(answer: Outcome, { signal, quiet, blocking, once }: CallOptions, token: string) {
    const { kind } = answer
    if (isLoginMissing(answer)) this.user.refused = token
    // It is about the session of somebody whom another one has followed.
    if (isLoginMissing(answer) && this.user.isOthers) {
      this.toldAnswers.add(answer)
      this.followUser()
    }
    if (kind === 'noAnswer' && once) answer.text = UNKNOWN_OUTCOME
    // Nobody waits for it any more.
    if (signal?.aborted) this.toldAnswers.add(answer)
    else if (
      kind === 'signedInElsewhere' ||
      (kind === 'invalidSession' && !quiet) ||
      ((kind === 'noAnswer' || kind === 'sessionEnded') && blocking)
    )
      this.tellAnswer(answer)
  }

  /** What concerns the whole client is always told in the same way. */
  private tellOnce(answer: Outcome, tell: () => void) {
    if (this.toldAnswers.has(answer)) return
    this.toldAnswers.add(answer)
    if (answer.kind === 'signedInElsewhere') void this.tellSignedInElsewhere(answer.text)
    else if (answer.kind === 'invalidSession') void this.fnInvalidSession(answer.text)
    // Only a new login helps whoever is signed in: another search would end in the same way.
    else if (isLoginMissing(answer) && this.root.UserInfo) this.events.emit('sessionEnded')
    else if (answer.kind === 'sessionEnded') void ShowSessionconfirmation(this, answer.text)
    else tell()
  }

  private async tellSignedInElsewhere(text: string) {
    if (this.root.AlertShown) return
    this.root.AlertShown = true
    await this.dialogs.tell(text)
    if (!this.hasNewLogin) return this.events.emit('signedInElsewhere')
    this.root.AlertShown = false
    this.followUser()
  }
}

export type Shell = MasterCtrl

export const shellKey: InjectionKey<Shell> = Symbol('shell')

export function useShell(): Shell {
  const shell = inject(shellKey)
  if (!shell) throw new Error('No shell: the component stands outside the client')
  return shell
}
