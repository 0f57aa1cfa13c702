import type { Platform } from '@/platform/platform'
import type { Root } from './root'
import { GetBearerToken, isLoggedOut, noteUser, ownerOf, readUser, removePrivate } from './user_record'

/** Whose tab it is, for the next page. */
const TAB_KEY = 'UserOfTab'

/**
 * For whom this page speaks. Another tab may sign its user out at any time, or somebody else in: only storage tells who
 * is signed in now.
 */
export class PageUser {
  /** The first user of its tab: what was opened and typed there is theirs. Empty as long as only guests use it. */
  private first: string
  /** The token that the agency has refused, until the page has read that of a new login. */
  refused?: string

  constructor(
    private readonly root: Root,
    private readonly platform: Pick<Platform, 'local' | 'run'>,
  ) {
    const { run } = platform
    this.first = run.read(TAB_KEY) ?? ''
    if (!this.isOthers) return
    // It begins anew with somebody else.
    removePrivate(run, null)
    run.remove(TAB_KEY)
    this.first = ''
  }

  private get signedIn() {
    return ownerOf(readUser(this.platform.local))
  }

  /** Takes whoever is signed in into the shared state. */
  read() {
    const { local, run } = this.platform
    if (this.hasNewLogin) this.refused = undefined
    this.root.UserInfo = readUser(local)
    const { signedIn } = this
    if (!signedIn) return
    noteUser(local, signedIn)
    if (this.first) return
    this.first = signedIn
    run.write(TAB_KEY, signedIn)
  }

  /** Nothing is sent for somebody who isn't signed in any more, but to end a payment. */
  get maySend() {
    const { UserInfo, paying } = this.root
    return !UserInfo || paying !== '' || ownerOf(UserInfo) === this.signedIn
  }

  /** Only that of its own user. */
  get bearerToken() {
    const { signedIn } = this
    return signedIn && signedIn === ownerOf(this.root.UserInfo) ? GetBearerToken(this.platform.local) : ''
  }

  /** There is a login, and not the one that was refused. */
  get hasNewLogin() {
    const token = GetBearerToken(this.platform.local)
    return token !== '' && token !== this.refused
  }

  /** Somebody has signed in whom the page doesn't know yet, or once more, or its user has left. */
  get hasChanged() {
    const { isOthers, signedIn, refused, root } = this
    const isNew = signedIn !== ownerOf(root.UserInfo) || (refused !== undefined && this.hasNewLogin)
    return isOthers || (signedIn !== '' && isNew)
  }

  /** What stands on the page belongs to somebody else than who uses the client now. */
  get isOthers() {
    const { first, signedIn, platform } = this
    return first !== '' && signedIn !== first && (signedIn !== '' || isLoggedOut(platform.local, first))
  }
}
