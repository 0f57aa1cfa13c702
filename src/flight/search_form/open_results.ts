import type { KeyStore } from '@/platform/storage'
import { PushEventMessage, WigzoPushNotify } from '../flight_events'
import type { Shell } from '@/shell/shell'
import type { SearchHostName } from './hosts'
import { forgetMultiCityRequest, writeMultiCityRequest, writeQueryStringRequest } from './multi_city_request'
import { writeResultsQuery } from './results_query'
import type { SearchCriteria } from './search_criteria'

/** Opens the results screen with a stated search. The client starts anew there: what it needs is stored first. */
export function openResults(shell: Shell, criteria: SearchCriteria, host: SearchHostName = 'home') {
  const { local, phone } = shell.platform
  const [{ from, to }] = criteria.legs
  if (host !== 'blog' && !storeLegs(local, criteria, host))
    return void shell.dialogs.tell(
      'Your phone has no room left to remember this trip. Please free some space and try again.',
    )
  if (host === 'home' || host === 'blog') PushEventMessage(shell, 'SearchFlight')
  if (host !== 'offers') WigzoPushNotify(shell, 'search', `${from.Value}-${to.Value}`)

  const path = `flights/${writeResultsQuery(criteria, host)}`
  // The blog's page stays open; it gets the results of the first trip beside it.
  if (host === 'blog') phone.openWindow(new URL(`#${path}`, shell.href).href)
  else shell.LoadPage(path)
}

/** The address holds the first leg only. False without room for the others. */
function storeLegs(store: KeyStore, criteria: SearchCriteria, host: SearchHostName): boolean {
  if (criteria.tripType === 'MULTICITY')
    return (
      writeMultiCityRequest(store, criteria) && (host !== 'home' || writeQueryStringRequest(store, criteria))
    )
  if (host === 'results') forgetMultiCityRequest(store)
  return true
}
