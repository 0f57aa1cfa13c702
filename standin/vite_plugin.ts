import type { IncomingMessage, ServerResponse } from 'node:http'
import { fileURLToPath } from 'node:url'
import { runnerImport, type Plugin } from 'vite'
import { DEMO_CODE, demoLogins } from './account/accounts.ts'
import type { Agency } from './agency'

const ROOT = fileURLToPath(new URL('..', import.meta.url))

/** Mounts the stand-in agency beside the client, in the development server and in the preview. */
export function agencyPlugin(): Plugin {
  let agency: Promise<Agency> | undefined
  /** What the agency is made of, in `src/` and elsewhere. */
  const files = new Set<string>()
  const start = async () => {
    const alias = { '@': `${ROOT}src`, '@deployment': `${ROOT}deployments/standin.ts` }
    const { module, dependencies } = await runnerImport<typeof import('./agency')>(
      `${ROOT}standin/agency.ts`,
      {
        configFile: false,
        root: ROOT,
        resolve: { alias },
      },
    )
    for (const file of dependencies) files.add(file)
    return module.createAgency()
  }
  const answer = async (
    request: IncomingMessage,
    response: ServerResponse,
    next: (error?: unknown) => void,
  ) => {
    if (!request.url?.startsWith('/agency/')) return next()
    try {
      agency ??= start().catch((error) => {
        agency = undefined
        throw error
      })
      await send(await (await agency)(await toRequest(request)), request, response)
    } catch (error) {
      // One faulty action fails its own call, not the server. A client that has gone needs no answer.
      if (!request.destroyed) next(error)
    }
  }
  return {
    name: 'standin-agency',
    configureServer: (server) => {
      server.middlewares.use(answer)
      // An edit takes effect at the next call, in a world that starts afresh.
      server.watcher.on('all', (_event, file) => {
        if (file.startsWith(`${ROOT}standin/`) || files.has(file)) agency = undefined
      })
      const printUrls = server.printUrls.bind(server)
      server.printUrls = () => (printUrls(), printDemoLogins())
    },
    configurePreviewServer: (server) => void server.middlewares.use(answer),
  }
}

function printDemoLogins() {
  console.log(`\n  Demo logins (one-time code ${DEMO_CODE}):`)
  for (const { who, mobile, password } of demoLogins) console.log(`  ${mobile}  ${password}  ${who}`)
}

async function toRequest(request: IncomingMessage): Promise<Request> {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk as Buffer)
  const headers = new Headers()
  for (const [name, value] of Object.entries(request.headers))
    if (value !== undefined) headers.set(name, String(value))
  const method = request.method ?? 'GET'
  const body = method === 'GET' || method === 'HEAD' ? undefined : Buffer.concat(chunks)
  return new Request(`http://${request.headers.host ?? 'localhost'}${request.url}`, { method, headers, body })
}

async function send(answer: Response, { headers }: IncomingMessage, response: ServerResponse) {
  // A real connection that breaks, for the client that must cope with it. It breaks within the answer: when nothing at
  // all has come, browsers ask once more by themselves.
  if (answer.headers.has('x-no-answer')) {
    response.writeHead(200, { 'Content-Length': 2 })
    return void response.write('{', () => response.destroy())
  }
  response.writeHead(answer.status, Object.fromEntries(answer.headers))
  const isData = answer.headers.get('Content-Type') === 'application/json'
  // A client of another origin, as in an app, finds pictures and pages only by their whole addresses.
  if (isData && headers.origin && headers.origin !== `http://${headers.host}`)
    response.end((await answer.text()).replaceAll('"/agency/', `"http://${headers.host}/agency/`))
  else response.end(Buffer.from(await answer.arrayBuffer()))
}
