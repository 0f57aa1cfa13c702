import type { KeyStore } from '@/platform/storage'
import type { Root } from './root'
import { GetBearerToken, isLoggedOut, ownerOf, readUser } from './user_record'

/**
 * For whom this page speaks. Another tab may sign its user out at any time, or somebody else in: only storage tells who
 * is signed in now.
 */
export class PageUser {
  /** Its first user: what was opened and typed on the page is theirs. Empty as long as only guests use it. */
  private first = ''

  constructor(
    private readonly root: Root,
    private readonly local: KeyStore,
  ) {}

  private get signedIn() {
    return ownerOf(readUser(this.local))
  }

  /** Takes whoever is signed in into the shared state. */
  read() {
    this.root.UserInfo = readUser(this.local)
    this.first ||= ownerOf(this.root.UserInfo)
  }

  /** Nothing is sent for somebody who isn't signed in any more, but to end a payment. */
  get maySend() {
    const { UserInfo, paying } = this.root
    return !UserInfo || paying !== '' || ownerOf(UserInfo) === this.signedIn
  }

  /** Only that of its own user. */
  get bearerToken() {
    const { signedIn } = this
    return signedIn && signedIn === ownerOf(this.root.UserInfo) ? GetBearerToken(this.local) : ''
  }

  /** Somebody has signed in whom the page doesn't know yet, or its user has left. */
  get hasChanged() {
    return this.isOthers || (this.signedIn !== '' && this.signedIn !== ownerOf(this.root.UserInfo))
  }

  /** What stands on the page belongs to somebody else than who uses the client now. */
  get isOthers() {
    const { first, signedIn, local } = this
    return first !== '' && signedIn !== first && (signedIn !== '' || isLoggedOut(local, first))
  }
}
