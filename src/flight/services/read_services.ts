import { toList, toNumber, toText } from '@/shell/outside_values'
import type { ServiceOption } from './service_options'

/** A special service as the airline sells it. */
export interface Service extends ServiceOption {
  /** Books it. */
  SSR_Key: string
  /** "MEALS" */
  SSR_TypeName: string
  /** "Veg sandwich" */
  SSR_TypeDesc: string
  Currency_Code: string
  Total_Amount: number
}

/** The services of each flight, in the order of the flights that were asked for. */
export type SSRFlightDetails = ({ SSRDetails?: (Partial<Service> | null)[] | null } | null)[] | null

/** All services in one list, each with the place of its flight. */
export const ProcessSSRDetails = (flights: SSRFlightDetails | undefined): Service[] =>
  Array.from(flights ?? []).flatMap((flight, Flight_Index) =>
    toList(flight?.SSRDetails).map((row) => ({
      SSR_Key: toText(row.SSR_Key),
      SSR_Type: toNumber(row.SSR_Type),
      SSR_TypeName: toText(row.SSR_TypeName).trim(),
      SSR_TypeDesc: toText(row.SSR_TypeDesc),
      Currency_Code: toText(row.Currency_Code),
      Total_Amount: toNumber(row.Total_Amount),
      ApplicablePaxTypes: toList(row.ApplicablePaxTypes).map(Number),
      Segment_Id: toNumber(row.Segment_Id),
      Leg_Index: toNumber(row.Leg_Index),
      Segment_Wise: row.Segment_Wise ?? false,
      Flight_Index,
    })),
  )
