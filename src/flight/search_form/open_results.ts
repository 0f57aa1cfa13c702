import type { Shell } from '@/shell/shell'
import { writeMultiCityRequest, writeQueryStringRequest } from './multi_city_request'
import { writeResultsQuery, type QueryWriter } from './results_query'
import type { SearchCriteria } from './search_criteria'

/** Opens the results screen with a stated search. The client starts anew there: what it needs is stored first. */
export function openResults(shell: Shell, criteria: SearchCriteria, writer: QueryWriter = 'home') {
  const { local } = shell.platform
  if (criteria.tripType === 'MULTICITY') {
    const stored = writeMultiCityRequest(local, criteria) && writeQueryStringRequest(local, criteria)
    if (!stored)
      return void shell.dialogs.tell(
        'Your phone has no room left to remember this trip. Please free some space and try again.',
      )
  }
  shell.LoadPage(`flights/${writeResultsQuery(criteria, writer)}`)
}
