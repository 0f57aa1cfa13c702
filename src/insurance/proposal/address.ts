import { toGiven, toList, toText, type Given } from '@/shell/outside_values'
import type { ChosenPart } from './address_texts'

/** A place by its code, which goes back to the insurer as it came. */
export interface Place {
  id: Given
  name: string
}

/** An area of a pin code, with all that it lies in. */
export type AreaRow = Record<ChosenPart, Place>

type AreaAnswer = Partial<
  Record<
    | 'AreaCode'
    | 'Areaname'
    | 'DistrictCode'
    | 'DistrictName'
    | 'CityCode'
    | 'Cityname'
    | 'StateCode'
    | 'State'
    | 'CountryCode'
    | 'CountryName',
    unknown
  >
>

export const readAreas = (data: unknown): AreaRow[] =>
  toList(data as AreaAnswer[] | null).map((row) => ({
    Area: { id: toGiven(row.AreaCode), name: toText(row.Areaname) },
    District: { id: toGiven(row.DistrictCode), name: toText(row.DistrictName) },
    City: { id: toGiven(row.CityCode), name: `${toText(row.Cityname)} (${toText(row.Areaname)})` },
    State: { id: toGiven(row.StateCode), name: toText(row.State) },
    Country: { id: toGiven(row.CountryCode), name: toText(row.CountryName) },
  }))

const isSamePlace = (one: Place | null, other: Place | null) =>
  String(one?.id) === String(other?.id) && one?.name === other?.name

const distinct = (places: Place[], isSame: (one: Place, other: Place) => boolean) =>
  places.filter((place, index) => places.findIndex((other) => isSame(place, other)) === index)
const isSameCode = (one: Place, other: Place) => String(one.id) === String(other.id)

/** Areas and districts, each code once. */
export const placesOf = (rows: readonly AreaRow[], part: 'Area' | 'District') =>
  distinct(
    rows.map((row) => row[part]),
    isSameCode,
  )

/** The cities of a district. One with two areas stands there twice, so that people find theirs. */
export const citiesOf = (rows: readonly AreaRow[], district: Place | null) =>
  distinct(
    rows.filter(({ District }) => district && isSameCode(District, district)).map(({ City }) => City),
    isSamePlace,
  )

/** An address as far as it is filled in. */
export interface Address extends Record<ChosenPart, Place | null> {
  Address: string
  Address2: string
  Pincode: string
  /** What the pin code stands for; nothing while it is not known. */
  rows: AreaRow[]
  /** It was taken over from the communication address. */
  isCopy: boolean
}

export const nowhere = () => ({
  Area: null,
  District: null,
  City: null,
  State: null,
  Country: null,
  rows: [],
})
export const blankAddress = (): Address => ({
  Address: '',
  Address2: '',
  Pincode: '',
  isCopy: false,
  ...nowhere(),
})

/** It was taken over from the other one, and neither has been changed since. */
export const isCopyOf = (address: Address, other: Address) =>
  address.isCopy && contentOf(address) === contentOf(other)
const contentOf = (address: Address) => JSON.stringify({ ...address, isCopy: undefined })
