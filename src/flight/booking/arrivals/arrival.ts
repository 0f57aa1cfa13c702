import { flowId, screenPath } from '@/shell/address'

/**
 * What led to the booking screen: flights chosen on the results, a partner's link to flights that were chosen there, or
 * a flight-search engine's link that describes them.
 */
export type Arrival = 'results' | 'partner' | 'engine'

/** A link's parameters stand before the screen's path, and stay there while the client goes from screen to screen. */
export function arrivalOf(href: string): Arrival {
  if (flowId(screenPath(href))) return 'results'
  const query = (href.split('#')[0]!.split('?')[1] ?? '').toLowerCase()
  const names = (...texts: string[]) => texts.every((text) => query.includes(text))
  if (names('request', 'flightid')) return 'partner'
  return names('adult', 'flightnumber', 'slice') ? 'engine' : 'results'
}
