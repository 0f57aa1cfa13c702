import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { HotelCity } from '@/refdata/hotel_cities'
import { toList, toNumber, toText } from '@/shell/outside_values'

/** What a company lets its people spend on hotels. */
interface PolicyDetails {
  FareDetails?: PolicyFare[] | null
  /** For the chosen city; 0 without a rule for it. */
  CityMaximumFare?: number
}

interface PolicyFare {
  Cityflag: string
  GroupId: string
  /** Ids of cities or states, or codes of countries, between commas. */
  CityList: string
  Fare: number
}

const KEY = 'PolicyDetails'

/** The company's rules with what may be spent in the city. Nothing is refused because of it. */
export function GetPolicyMaxFare(run: KeyStore, city: HotelCity): PolicyDetails {
  const rules = readRecord<PolicyDetails>(run, KEY) ?? {}
  const policy = { ...rules, CityMaximumFare: maximumFare(toList(rules.FareDetails), city) }
  writeRecord(run, KEY, policy)
  return policy
}

/** A rule for the city itself comes first, then one for its state or country, then the one for all others. */
export function maximumFare(rows: readonly PolicyFare[], { Type, CityId, StateId, CountryCode }: HotelCity) {
  // By the kind of a row: what its list has to name.
  const home: Record<string, unknown> = { '1': CityId, '3': CityId }
  const abroad: Record<string, unknown> = { '4': CityId, '5': StateId, '2': CountryCode }
  const [sought, cityKind] = Type === 'H' ? [home, '1'] : Type === 'I' ? [abroad, '4'] : [{}, '']
  const rankOf = ({ Cityflag, GroupId, CityList }: PolicyFare) => {
    if (!(Cityflag in sought)) return 0
    if (Cityflag === cityKind && GroupId === cityKind) return 1
    if (!toText(CityList).split(',').includes(toText(sought[Cityflag]))) return 0
    return Cityflag === cityKind ? 3 : 2
  }
  const fitting = rows
    .map((row) => ({ rank: rankOf(row), fare: toNumber(row.Fare) }))
    .filter(({ rank, fare }) => rank && fare)
    .sort((one, other) => one.rank - other.rank)
  // Of several rules of one rank the last one holds.
  return fitting.at(-1)?.fare ?? 0
}
