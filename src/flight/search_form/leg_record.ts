import type { City, SearchLeg } from './search_criteria'

/** A leg as remembered searches and the stored runs of the results screen keep it. */
export interface LegRecord {
  /** "DELHI (DEL)" */
  Origin: string
  OriginCode: string
  OriginType: City['Type']
  Destination: string
  DestinationCode: string
  DestinationType: City['Type']
  /** "DD/MM/YYYY" */
  OngoingDate: string
}

export const legRecordOf = ({ from, to, date }: SearchLeg): LegRecord => ({
  Origin: from.Name,
  OriginCode: from.Value,
  OriginType: from.Type,
  Destination: to.Name,
  DestinationCode: to.Value,
  DestinationType: to.Type,
  OngoingDate: date,
})

export const readLegRecord = (leg: LegRecord): SearchLeg => ({
  from: { Name: leg.Origin, Value: leg.OriginCode, Type: leg.OriginType },
  to: { Name: leg.Destination, Value: leg.DestinationCode, Type: leg.DestinationType },
  date: leg.OngoingDate,
})
