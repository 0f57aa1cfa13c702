import type { FlightCard, SearchRun } from '../search/flight_records'
import {
  facetNames,
  factsOf,
  perFacet,
  timeWindows,
  type FacetName,
  type FlightFacts,
  type ListedFlight,
  type ListName,
  type PerFacet,
} from './flight_facts'

/** The entries that the flights of a run have brought, in the order in which they came. */
type EntrySets = PerFacet<Set<string>>

/** Terminals and layovers are offered for the way out only. */
const ofOnwardOnly: FacetName[] = ['FilterDepartTerminals', 'FilterArrivalTerminals', 'FilterLayerCity']

/** What a run's flights offer to filter by. Most travellers never filter, so it is read when first asked for. */
export class FilterDetails {
  private readonly facts = new Map<string, FlightFacts>()
  private readonly sets: EntrySets = perFacet(
    (facet) => new Set<string>(facet === 'selection_Oneway' ? timeWindows : []),
  )
  private listed: Record<ListName, readonly ListedFlight[]> = { onward: [], return: [] }
  private unread: SearchRun[] = []

  /** Takes the run as it stands after another answer. */
  add(run: SearchRun) {
    this.unread.push(run)
  }

  get flights() {
    this.read()
    return this.listed
  }

  get entries() {
    this.read()
    return this.sets
  }

  private read() {
    for (const { onward, return: back, tripType } of this.unread.splice(0)) {
      const list = (cards: readonly FlightCard[], name: ListName) =>
        cards.map((card) => ({ card, facts: this.factsFor(card, tripType, name) }))
      this.listed = { onward: list(onward, 'onward'), return: list(back, 'return') }
    }
  }

  private factsFor(card: FlightCard, tripType: SearchRun['tripType'], list: ListName) {
    const known = this.facts.get(card.Card_Key)
    if (known) return known
    const facts = factsOf(card, tripType, list)
    this.facts.set(card.Card_Key, facts)
    for (const facet of facetNames)
      if (list === 'onward' || !ofOnwardOnly.includes(facet))
        for (const entry of facts.entries[facet]) if (entry) this.sets[facet].add(entry)
    return facts
  }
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
