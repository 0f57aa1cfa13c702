import {
  facetNames,
  perFacet,
  timeWindows,
  type FacetName,
  type FlightFacts,
  type ListName,
  type PerFacet,
} from './flight_facts'

/** The entries that the flights of a run have brought, in the order in which they came. */
type EntrySets = PerFacet<Set<string>>

export const noEntries = (): EntrySets =>
  perFacet((facet) => new Set<string>(facet === 'selection_Oneway' ? timeWindows : []))

/** Terminals and layovers are offered for the way out only. */
const ofOnwardOnly: FacetName[] = ['FilterDepartTerminals', 'FilterArrivalTerminals', 'FilterLayerCity']

export function addEntries(sets: EntrySets, { entries }: FlightFacts, list: ListName) {
  for (const facet of facetNames)
    if (list === 'onward' || !ofOnwardOnly.includes(facet))
      for (const entry of entries[facet]) if (entry) sets[facet].add(entry)
}

/** Headings of the sheet's sections. */
export const facetTitles: PerFacet<string> = {
  FilterAirlineTypes: 'Airlines',
  FilterAirlineStops: 'No. of Stops',
  FilterDepartTerminals: 'Depart Terminal',
  FilterArrivalTerminals: 'Arrival Terminal',
  FilterLayerCity: 'Layover Airport',
  FilterArrivalCity: 'Arrival Airport',
  FilterDepartCity: 'Depart Airport',
  selection_Oneway: 'Departure',
}

export const windowNames: Record<string, { name: string; hours: string }> = {
  '00 - 06': { name: 'Early Morning', hours: '12am - 6am' },
  '06 - 12': { name: 'Morning', hours: '6am - 12pm' },
  '12 - 18': { name: 'Afternoon', hours: '12pm - 6pm' },
  '18 - 25': { name: 'Night', hours: '6pm - 12am' },
}

const stopOrder = ['Non-Stop', '1 Stop', '1+ Stops', '1 Change', '1+ Changes']

interface FilterEntry {
  value: string
  label: string
}

/** A facet's entries in the order of the sheet; ticked layovers come first. */
export function listEntries(
  facet: FacetName,
  sets: EntrySets,
  ticked: readonly string[],
  airlineName: (code: string) => string | undefined,
): FilterEntry[] {
  const entries = [...sets[facet]]
  if (facet === 'FilterAirlineTypes')
    // An airline that is not offered for this kind of trip has flights, but no entry.
    return entries.flatMap((value) => {
      const label = airlineName(value)
      return label ? [{ value, label }] : []
    })
  if (facet === 'FilterAirlineStops') entries.sort((a, b) => stopOrder.indexOf(a) - stopOrder.indexOf(b))
  else if (facet.endsWith('Terminals')) entries.sort()
  else if (facet.endsWith('City')) entries.sort((a, b) => a.localeCompare(b))
  if (facet === 'FilterLayerCity')
    entries.sort((a, b) => Number(ticked.includes(b)) - Number(ticked.includes(a)))
  return entries.map((value) => ({
    value,
    // The code tells the airports of one city apart.
    label: windowNames[value]?.hours ?? (facet.endsWith('City') ? value.replace('(', ' (') : value),
  }))
}
