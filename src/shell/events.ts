import type { Shell } from './shell'

/** One call of the marketing service's page script. */
export type MarketingCall = ['index' | 'identify', object] | ['track', name: string, value: unknown]

/** What the page's analytics and marketing scripts offer, once they are there. */
interface Services {
  dataLayer?: object[]
  wigzo?: (...call: MarketingCall) => void
}
const services = () => window as Services

/** A product's events by name: each makes what a service is told of it. */
type Events<Told> = Record<string, (shell: Shell, ...value: never[]) => Told>
type ValueOf<Event> = Event extends (shell: Shell, ...value: infer Value) => unknown ? Value : never

/** Takes a product's events and gives the function that sends them. */
const sender =
  <Told>(send: (told: Told) => void) =>
  <Table extends Events<Told>>(events: Table) =>
  <Name extends keyof Table>(shell: Shell, name: Name, ...value: ValueOf<Table[Name]>) => {
    try {
      send(events[name]!(shell, ...(value as never[])))
    } catch {
      // The screen goes on without its events, whatever goes wrong with them.
    }
  }

/** The records that a product adds to the analytics service's data layer. */
export const analyticsEvents = sender<object>((record) => services().dataLayer?.push(record))

/** The calls that a product makes of the marketing service. */
export const marketingEvents = sender<MarketingCall[]>((calls) => {
  for (const call of calls) services().wigzo?.(...call)
})

/** What the marketing service was told before its script has come. */
const early: MarketingCall[] = []
const keep = (...call: MarketingCall) => void early.push(call)

/** Before the first screen, which has something to tell: takes the events until the services' scripts have come. */
export function keepEarlyEvents({ Config }: Shell) {
  if (Config.TagManager) services().dataLayer ??= []
  if (Config.MarketingScript) services().wigzo ??= keep
}

/** Loads the services that the deployment names, and the worker of their push messages. */
export function startEventServices({ Config }: Shell) {
  const { TagManager, MarketingScript, MarketingWorker, MarketingToken } = Config
  if (TagManager) loadScript(TagManager)
  if (MarketingScript)
    loadScript(MarketingScript).addEventListener('load', () => {
      const { wigzo } = services()
      if (wigzo !== keep) for (const call of early.splice(0)) wigzo?.(...call)
    })
  if (!MarketingWorker || !('serviceWorker' in navigator)) return
  const settings = new URLSearchParams({ worker: MarketingWorker, orgtoken: MarketingToken })
  navigator.serviceWorker.register(`gcm_service_worker.js?${settings}`).catch(() => {})
}

function loadScript(address: string) {
  const script = document.createElement('script')
  script.async = true
  script.src = address
  document.head.append(script)
  return script
}
