import type { RequestHeader } from '@/shell/request_header'
import { Answer, json, refused } from './answers'
import { requestFault } from './request_forms'
import { World, type WorldOptions } from './world'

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

export interface Agency {
  (request: Request): Promise<Response>
  world: World
  /** Every call so far, oldest first. */
  calls: Call[]
  /** As `fetch`, for clients in tests. */
  fetch: typeof fetch
}

export interface AgencyOptions extends WorldOptions {
  /** For a test that needs single actions to answer otherwise, always or at times. */
  actions?: Record<string, Replacement>
  /** False for a test that sends only what it is about. */
  strict?: boolean
  /** Hears what is wrong with a request's form; users are only told that it was refused. */
  onFault?: (fault: string) => void
}
export type Replacement = (call: Call, usual: Action) => ReturnType<Action>

const BASE = '/agency/'
const API = 'WebApiServiceV1/'
const CORS = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Headers': 'Authorization, Content-Type, Content-Encoding',
  'Access-Control-Allow-Methods': 'GET, POST, OPTIONS',
}

/** A room's actions stand in files named like this, each with its default export. */
const rooms = import.meta.glob<(world: World) => Actions>('./*/*_actions.ts', {
  eager: true,
  import: 'default',
})

function allActions(world: World): Actions {
  const all: Actions = {}
  for (const [file, actionsOf] of Object.entries(rooms))
    for (const [name, action] of Object.entries(actionsOf(world))) {
      if (name in all) throw new Error(`${file}: "${name}" has an owner already`)
      all[name] = action
    }
  return all
}

export function createAgency({
  actions,
  strict = true,
  onFault = console.error,
  ...options
}: AgencyOptions = {}): Agency {
  const world = new World(options)
  const usual = allActions(world)
  const calls: Call[] = []

  const agency = async (request: Request): Promise<Response> => {
    if (request.method === 'OPTIONS') return new Response(null, { status: 204, headers: CORS })
    const call = await readCall(request)
    calls.push(call)
    const fault = strict && requestFault(call.action, call.body)
    if (fault) {
      onFault(`${call.action}: ${fault}`)
      return json(refused('This could not be processed. Please check what you have entered.'))
    }
    const action: Replacement | undefined = actions?.[call.action] ?? usual[call.action]
    const answer = action
      ? await action(call, usual[call.action]!)
      : refused(`No such action: ${call.action}`)
    const response = answer instanceof Answer ? json(answer) : answer
    for (const [name, value] of Object.entries(CORS)) response.headers.set(name, value)
    return response
  }

  return Object.assign(agency, {
    world,
    calls,
    fetch: (async (input: RequestInfo | URL, init?: RequestInit) => {
      const address = input instanceof Request ? input.url : new URL(String(input), 'http://localhost').href
      const { signal } = init ?? {}
      const givenUp = new Promise<never>((_, reject) =>
        signal?.addEventListener('abort', () => reject(signal.reason as Error)),
      )
      const response = await Promise.race([agency(new Request(address, init)), givenUp])
      if (response.headers.has('x-no-answer')) throw new TypeError('Failed to fetch')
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
