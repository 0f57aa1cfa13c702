import type { KeyStore } from '@/platform/storage'
import { PushEventMessage, WigzoPushNotify } from '../flight_events'
import type { Shell } from '@/shell/shell'
import type { FormName } from './form_variants'
import { forgetMultiCityRequest, writeMultiCityRequest, writeQueryStringRequest } from './multi_city_request'
import { writeResultsQuery } from './results_query'
import type { SearchCriteria } from './search_criteria'

/** Opens the results screen with a stated search. The client starts anew there: what it needs is stored first. */
export function openResults(shell: Shell, criteria: SearchCriteria, form: FormName = 'home') {
  const { local, phone } = shell.platform
  const [{ from, to }] = criteria.legs
  if (form !== 'blog' && !storeLegs(local, criteria, form))
    return void shell.dialogs.tell(
      'Your phone has no room left to remember this trip. Please free some space and try again.',
    )
  if (form === 'home' || form === 'blog') PushEventMessage(shell, 'SearchFlight')
  if (form !== 'offers') WigzoPushNotify(shell, 'search', `${from.Value}-${to.Value}`)

  const path = `flights/${writeResultsQuery(criteria, form)}`
  // The blog's page stays open; it gets the results of the first trip beside it.
  if (form === 'blog') phone.openWindow(new URL(`#${path}`, shell.href).href)
  else shell.LoadPage(path)
}

/** Opens the screen of a promotion; a banner without a name leads nowhere. */
export function LoadOffers(shell: Shell, PromoName: string) {
  if (PromoName) shell.LoadPage(`Offers/${encodeURIComponent(PromoName)}`)
}

/** The address holds the first leg only. False without room for the others. */
function storeLegs(store: KeyStore, criteria: SearchCriteria, form: FormName): boolean {
  if (criteria.tripType === 'MULTICITY')
    return (
      writeMultiCityRequest(store, criteria) && (form !== 'home' || writeQueryStringRequest(store, criteria))
    )
  if (form === 'results') forgetMultiCityRequest(store)
  return true
}
