import { reactive } from 'vue'

/** Each kind is one dialog of the index page, with element ids of its own. */
export type QuestionKind =
  'general' | 'aircraft' | 'fareJump' | 'searchFare' | 'partner' | 'session' | 'update'

export interface Question {
  text: string
  title?: string
  /** Captions of the two answers; without `cancel` there is one answer only. */
  ok?: string
  cancel?: string | null
  kind?: QuestionKind
  /** Address of a picture beside the text. */
  picture?: string
  /** The text carries formatting of the server's, which is cleaned before it is shown. */
  formatted?: boolean
  /** Runs in place of closing the dialog. */
  stayOpen?: () => void
}

export interface Message {
  text: string
  detail?: string
  kind?: 'alert' | 'pan'
  formatted?: boolean
}

export interface ErrorHeader {
  Error_Code?: string
  Error_Desc?: string
  Error_InnerException?: string
  Request_Id?: string
}

interface ProviderError {
  error: ErrorHeader
  fareSold: boolean
  /** Where the link leads, and its caption. Without it the dialog has a closing button only. */
  redirect?: { path: string; caption: string }
  /** What lies under the dialog can go on: it has both. */
  canStay?: boolean
}

type Asked = Question & { id: number; answer: (yes: boolean) => void; answered: Promise<boolean> }
type Told = Message & { id: number; close: () => void; closed: Promise<void> }

const noRoom = {
  anything: 'Your phone has no room left. Please free some space and try again.',
  booking: 'Your phone has no room left for this booking. Please free some space and try again.',
  payment: 'Your phone has no room left to keep track of the payment. Please free some space and try again.',
}

/**
 * Everything the shell says outside the screens' own templates, as state that the index page draws.
 * A question or message waits its turn behind the one on show; the same one is never shown twice at once.
 */
export class Dialogs {
  readonly questions: Asked[] = reactive([])
  readonly messages: Told[] = reactive([])
  readonly notices: { id: number; text: string }[] = reactive([])
  readonly state = reactive({ provider: null as ProviderError | null })
  private lastId = 0

  /** Asks and gives true for the OK control, false for any other way out. */
  ask(question: Question): Promise<boolean> {
    const shown = this.questions.find(({ text, kind }) => text === question.text && kind === question.kind)
    if (shown) return shown.answered
    const id = ++this.lastId
    let settle: (yes: boolean) => void = () => {}
    const answered = new Promise<boolean>((resolve) => (settle = resolve))
    const answer = (yes: boolean) => {
      if (yes && question.stayOpen) return question.stayOpen()
      remove(this.questions, id)
      settle(yes)
    }
    this.questions.push({ ...question, id, answer, answered })
    return answered
  }

  /** The alert dialog; resolves when it has been closed. */
  tell(text: string, detail?: string, more: Omit<Message, 'text' | 'detail'> = {}): Promise<void> {
    if (!text) return Promise.resolve()
    const shown = this.messages.find((message) => message.text === text && message.detail === detail)
    if (shown) return shown.closed
    const id = ++this.lastId
    let settle = () => {}
    const closed = new Promise<void>((resolve) => (settle = resolve))
    const close = () => (remove(this.messages, id), settle())
    this.messages.push({ ...more, text, detail, id, close, closed })
    return closed
  }

  /** The phone cannot keep what the next step needs. */
  tellNoRoom(need: keyof typeof noRoom = 'anything') {
    return this.tell(noRoom[need])
  }

  /** Resolves once every message has been read: a page change would take it away. */
  async allRead() {
    await Promise.all(this.messages.map(({ closed }) => closed))
  }

  /** One passing line, for a field that is missing or wrong. */
  ShowError(text: string) {
    if (text) this.notices.push({ id: ++this.lastId, text })
  }
}

function remove(list: { id: number }[], id: number) {
  const index = list.findIndex((entry) => entry.id === id)
  if (index >= 0) list.splice(index, 1)
}
