import { CL } from '@/localisation/localisation'
import { parseJson } from '@/platform/storage'
import type { ErrorHeader } from './dialogs'
import type { RequestHeader } from './request_header'

/** What came of a call. Every waiting state of a caller ends on any of these. */
export type Outcome<T = unknown> =
  /** `said` is the server's text: no reason for anything, even where the data is missing. So `text` is empty. */
  | { kind: 'success'; data: T; said: string; text: string }
  /** A supplier behind the agency's server failed; `data` carries its error header. */
  | { kind: 'supplier'; data: unknown; text: string }
  | { kind: 'refused'; status: string; data: unknown; text: string }
  | { kind: 'sessionEnded' | 'invalidSession' | 'signedInElsewhere' | 'noAnswer'; data: null; text: string }

/** Why a call failed: the supplier's error header, wherever the action puts it, or else the server's text. */
export function errorOf({ data, text }: Outcome): ErrorHeader {
  const answer = data as (ErrorHeader & { Response_Header?: ErrorHeader }) | null
  const header = answer?.Response_Header ?? answer
  return header?.Error_Desc ? header : { Error_Desc: text || 'Please Try Again' }
}

/** What the server says, whatever came of the call. */
export const serverText = (answer: Outcome) => (answer.kind === 'success' ? answer.said : answer.text)

/** The server did not look at the request: it wants a login first. */
export const isLoginMissing = (outcome: Outcome) =>
  ['sessionEnded', 'invalidSession', 'signedInElsewhere'].includes(outcome.kind) ||
  (outcome.kind === 'refused' && outcome.status === '401')

/** Nobody has decided about the request, as far as is known: it says nothing about what was asked for. */
export const isUndecided = (outcome: Outcome) => outcome.kind === 'noAnswer' || isLoginMissing(outcome)

/** It is known what there is: a refusal, too, means that there is nothing, while a supplier's failure leaves that open. */
export const isAnswered = (outcome: Outcome) => !isUndecided(outcome) && outcome.kind !== 'supplier'

interface ApiResponse<T = unknown> {
  Status: string
  StatusDesc: string
  Data: T
}

export interface CallOptions {
  /** "wrapped": member `Header` of the body; "bare": the header is the whole body; "none": no header. */
  header?: 'wrapped' | 'bare' | 'none'
  /** The screen's process id; the shell's own without it. */
  processId?: string
  /** Header fields of an existing booking that replace the user's own. */
  headerFields?: Partial<RequestHeader>
  /** The call is about the signed-in user's account or bookings. A login brings a token that nobody has yet. */
  bearer?: boolean | string
  /** It goes out whoever is signed in by now: a login itself, or what an order needs on the account of its own. */
  forAnybody?: boolean
  /** Declares "gzip" over a plain body, as some actions expect. */
  gzip?: boolean
  /** The user started the call and waits: the screen is blocked, and no answer or an ended session is told. */
  blocking?: boolean
  /** Takes effect at the agency each time that it is sent: without an answer, the user is told that it may have. */
  once?: boolean
  /** Nobody waits for the answer: of what concerns the whole client, only a sign-in elsewhere is told. */
  quiet?: boolean
  signal?: AbortSignal
  /** Milliseconds without another piece of the answer after which nobody waits any longer. */
  within?: number
}

/** An HTTP answer as it came; status 0 when nothing came back. */
interface RawAnswer {
  status: number
  text: string
}

interface ServerContext {
  fetch: typeof fetch
  isOffline(): boolean
  unlessLeft<T>(answer: Promise<T>): Promise<T>
  base(): string
  header(processId?: string): RequestHeader
  bearerToken(): string
  /** Whether the user of this page still is the one who is signed in. */
  maySend(): boolean
  /** Blocks the screen until the task has ended. */
  hold<T>(task: () => Promise<T>): Promise<T>
  /** Called once per outcome, before its caller has it, with the user's token of when the call went out. */
  report(outcome: Outcome, options: CallOptions, token: string): void
}

/** Milliseconds. Suppliers take their time, but every wait ends. */
const ANSWERED_WITHIN = 120_000

/** Letters that leave the phone on a slow line: photographs take a while before anybody can answer. */
const SENT_IN_A_MILLISECOND = 20

/** The one way to the agency's booking server. */
export class ServerClient {
  constructor(private readonly context: ServerContext) {}

  async post<T = unknown>(
    action: string,
    payload: object = {},
    options: CallOptions = {},
  ): Promise<Outcome<T>> {
    if (!options.forAnybody && !this.context.maySend())
      return this.told<T>({ kind: 'sessionEnded', data: null, text: '' }, options)
    const header = { ...this.context.header(options.processId), ...options.headerFields }
    const body =
      options.header === 'bare'
        ? header
        : options.header === 'none'
          ? payload
          : { Header: header, ...payload }
    const headers: Record<string, string> = { 'Content-Type': 'application/json' }
    const { bearer } = options
    if (bearer) headers.Authorization = bearer === true ? this.context.bearerToken() : bearer
    if (options.gzip) headers['Content-Encoding'] = 'gzip'
    const hasBody = options.header !== 'none' || Object.keys(payload).length > 0
    const request = {
      method: 'POST',
      headers,
      body: hasBody ? JSON.stringify(body) : undefined,
    }
    return this.settle<T>(this.context.base() + action, request, options)
  }

  get<T = unknown>(action: string, options: CallOptions = {}): Promise<Outcome<T>> {
    return this.settle<T>(this.context.base() + action, {}, options)
  }

  /** A request outside the usual form (login token, PDF service), with the answer as it came. */
  async send(address: string, request: RequestInit, options: CallOptions = {}): Promise<RawAnswer> {
    if (options.blocking)
      return this.context.hold(() => this.send(address, request, { ...options, blocking: false }))
    try {
      return await this.context.unlessLeft(this.exchange(address, request, options))
    } catch {
      return { status: 0, text: '' }
    }
  }

  /** Breaks off once nobody waits any more, or nothing has arrived for too long. */
  private async exchange(
    address: string,
    request: RequestInit,
    { signal, within = ANSWERED_WITHIN }: CallOptions,
  ): Promise<RawAnswer> {
    const ending = new AbortController()
    const end = () => ending.abort()
    const sending = String(request.body ?? '').length / SENT_IN_A_MILLISECOND
    let silence = setTimeout(end, within + sending)
    try {
      signal?.throwIfAborted()
      signal?.addEventListener('abort', end, { signal: ending.signal })
      const answer = await this.context.fetch(address, { ...request, signal: ending.signal })
      const text = await readText(answer, () => {
        clearTimeout(silence)
        silence = setTimeout(end, within)
      })
      return { status: answer.status, text }
    } finally {
      clearTimeout(silence)
      end()
    }
  }

  private async settle<T>(address: string, request: RequestInit, options: CallOptions): Promise<Outcome<T>> {
    const token = this.context.bearerToken()
    // What has never left the phone can simply be sent again.
    const once = options.once && !this.context.isOffline()
    const answer = await this.send(address, request, options)
    return this.told(readOutcome<T>(answer), { ...options, once }, token)
  }

  private told<T>(outcome: Outcome<T>, options: CallOptions, token = ''): Outcome<T> {
    this.context.report(outcome, options, token)
    return outcome
  }
}

async function readText({ body }: Response, onPiece: () => void): Promise<string> {
  const pieces = body?.getReader()
  const decoder = new TextDecoder()
  let text = ''
  for (let piece = await pieces?.read(); piece && !piece.done; piece = await pieces?.read()) {
    onPiece()
    text += decoder.decode(piece.value, { stream: true })
  }
  return text + decoder.decode()
}

type Body<T> = ApiResponse<T> & { Message?: string }

function readOutcome<T>(answer: RawAnswer): Outcome<T> {
  const read = parseJson<Body<T> | string>(answer.text)
  // Some actions put their JSON into a JSON text once more.
  const body = typeof read === 'string' ? parseJson<Body<T>>(read) : read
  const text = String(body?.StatusDesc ?? '')
  if (answer.status === 300)
    return { kind: 'signedInElsewhere', data: null, text: text || 'You have logged in on another device' }
  if (answer.status === 401)
    return {
      kind: 'refused',
      status: '401',
      data: null,
      text: (body?.Message ?? '') + CL('Please Logout and login again.'),
    }
  if (!body || typeof body !== 'object' || body.Status === undefined || body.Status === null)
    return { kind: 'noAnswer', data: null, text: '' }
  const status = String(body.Status)
  if (status === '1') return { kind: 'success', data: body.Data, said: text, text: '' }
  if (status === '2') return { kind: 'supplier', data: body.Data, text }
  if (status === '100' || status === '4') return { kind: 'sessionEnded', data: null, text }
  if (status === '101') return { kind: 'invalidSession', data: null, text }
  return { kind: 'refused', status, data: body.Data, text }
}
