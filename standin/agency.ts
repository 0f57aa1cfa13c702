import type { RequestHeader } from '@/shell/request_header'
import { accountActions } from './account/account_actions'
import { calendarActions } from './flight/calendar_actions'
import { documentActions } from './shell/document_actions'
import { flightRuleActions } from './flight/rule_actions'
import { flightSearchActions } from './flight/search_actions'
import { paymentActions } from './payment/payment_actions'
import { rescheduleActions } from './flight/reschedule_actions'
import { searchFormActions } from './flight/search_form_actions'
import { shellActions } from './shell/shell_actions'
import { Answer, json, refused } from './answers'

/** One request to the agency, read. */
export interface Call {
  /** "FlightSearch/Search", or the path below "/agency/" for what is no action of the booking server. */
  action: string
  /** The parsed body; JSON or form fields. */
  body: Record<string, any>
  /** The request header record, wherever the body carries it. */
  header: Partial<RequestHeader>
  url: URL
  request: Request
}

/** Gives an `Answer` of the booking server, or any other response whole. */
export type Action = (call: Call) => Answer | Response | Promise<Answer | Response>
export type Actions = Record<string, Action>

/** What every room of the agency shares. */
export interface World {
  now(): Date
  /** Waits as a real server would; not at all in tests. */
  pause(milliseconds: number): Promise<void>
}

export interface Agency {
  (request: Request): Promise<Response>
  /** Every call so far, oldest first. */
  calls: Call[]
  /** As `fetch`, for clients in tests. */
  fetch: typeof fetch
}

export interface AgencyOptions {
  now?: () => Date
  /** Multiplies every pause; 0 answers at once. */
  pace?: number
  /** Replaces single actions, for a test that needs one to answer otherwise. */
  actions?: Actions
}

const BASE = '/agency/'
const API = 'WebApiServiceV1/'
const CORS = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Headers': 'Authorization, Content-Type, Content-Encoding',
  'Access-Control-Allow-Methods': 'GET, POST, OPTIONS',
}

export function createAgency({ now = () => new Date(), pace = 1, actions = {} }: AgencyOptions = {}): Agency {
  const world: World = {
    now,
    pause: (milliseconds) =>
      pace ? new Promise((resolve) => setTimeout(resolve, milliseconds * pace)) : Promise.resolve(),
  }
  const all: Actions = {
    ...shellActions(world),
    ...accountActions(world),
    ...calendarActions(world),
    ...documentActions(world),
    ...flightSearchActions(world),
    ...flightRuleActions(world),
    ...paymentActions(world),
    ...rescheduleActions(world),
    ...searchFormActions(world),
    ...actions,
  }
  const calls: Call[] = []

  const agency = async (request: Request): Promise<Response> => {
    if (request.method === 'OPTIONS') return new Response(null, { status: 204, headers: CORS })
    const call = await readCall(request)
    calls.push(call)
    const action = all[call.action]
    const answer = action ? await action(call) : refused(`No such action: ${call.action}`)
    const response = answer instanceof Answer ? json(answer) : answer
    for (const [name, value] of Object.entries(CORS)) response.headers.set(name, value)
    return response
  }

  return Object.assign(agency, {
    calls,
    fetch: (async (input: RequestInfo | URL, init?: RequestInit) => {
      const address = input instanceof Request ? input.url : new URL(String(input), 'http://localhost').href
      const response = await agency(new Request(address, init))
      if (response.headers.has('x-no-answer')) throw new TypeError('Failed to fetch')
      init?.signal?.throwIfAborted()
      return response
    }) as typeof fetch,
  })
}

async function readCall(request: Request): Promise<Call> {
  const url = new URL(request.url)
  const path = url.pathname.slice(url.pathname.indexOf(BASE) + BASE.length)
  const body = readBody(await request.text())
  return {
    action: path.startsWith(API) ? path.slice(API.length) : path,
    body,
    header: body.Header ?? body,
    url,
    request,
  }
}

/** Bodies are plain whatever encoding the request declares: JSON, or form fields in the token call. */
function readBody(text: string): Record<string, any> {
  if (!text) return {}
  try {
    return JSON.parse(text)
  } catch {
    return Object.fromEntries(new URLSearchParams(text))
  }
}
