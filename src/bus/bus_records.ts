import { toGiven, toList, toNumber, toText, type Given } from '@/shell/outside_values'

/** A row of the table of bus cities. */
export interface BusCity {
  Value: string
  Name: string
  /** 1 for those that are offered before anything is typed. */
  PopCity?: number
}

/** A city as stored records carry it. */
export interface BusCitySelection {
  originalObject: BusCity
}

/** What a bus is looked for by. */
export interface BusSearch {
  from: BusCity
  to: BusCity
  /** "DD/MM/YYYY" */
  date: string
}

/** Where people get on or off. */
export interface BusPoint {
  id: Given
  name: string
  /** "09:30 PM" */
  time: string
}

export interface BoardingRow {
  Boarding_Id: Given
  Boarding_Name: string
  Boarding_Time: string
}

export interface DroppingRow {
  Dropping_Id: Given
  Dropping_Name: string
  Dropping_Time: string
}

/** What a seat costs, as the agency sends it. */
export interface FareMaster {
  Basic_Amount?: number | string
  Other_Amount?: number | string
  Service_Fee_Amount?: number | string
  Trade_Markup_Amount?: number | string
  Total_Amount?: number | string
  Gross_Commission?: number | string
}

/** A bus that was found. */
export interface Bus {
  Bus_Key: Given
  Operator_Name: string
  Bus_Type: string
  /** "09:30 PM" */
  Departure_Time: string
  Arrival_Time: string
  /** 0: it is sold out. */
  Available_Seats: number
  /** "DD/MM/YYYY" */
  TravelDate: string
  /** Of its cheapest seat. */
  price: number
  Gross_Commission: Given
  boarding: BusPoint[]
  dropping: BusPoint[]
  CancellationPolicy: string[]
  /** The operator tells the fare anew when seats are booked. */
  GetFareMandatory: boolean
  /** Its seats are shown only for a boarding and a dropping point. */
  BpDpCallMandatory: boolean
  Biller_Id: Given
}

type BusRow = Partial<
  Record<Exclude<keyof Bus, 'price' | 'boarding' | 'dropping'>, unknown> & {
    FareMasters: FareMaster[] | null
    BoardingDetails: BoardingRow[] | null
    DroppingDetails: DroppingRow[] | null
  }
>

export const readFlag = (value: unknown) => /^(true|1)$/i.test(toText(value))

export const readBoarding = (rows: BoardingRow[] | null | undefined): BusPoint[] =>
  toList(rows).map(({ Boarding_Id, Boarding_Name, Boarding_Time }) => ({
    id: toGiven(Boarding_Id),
    name: toText(Boarding_Name),
    time: toText(Boarding_Time),
  }))

export const readDropping = (rows: DroppingRow[] | null | undefined): BusPoint[] =>
  toList(rows).map(({ Dropping_Id, Dropping_Name, Dropping_Time }) => ({
    id: toGiven(Dropping_Id),
    name: toText(Dropping_Name),
    time: toText(Dropping_Time),
  }))

export function readBus(row: BusRow): Bus {
  const [fare] = toList(row.FareMasters)
  return {
    Bus_Key: toGiven(row.Bus_Key),
    Operator_Name: toText(row.Operator_Name),
    Bus_Type: toText(row.Bus_Type),
    Departure_Time: toText(row.Departure_Time),
    Arrival_Time: toText(row.Arrival_Time),
    Available_Seats: toNumber(row.Available_Seats),
    TravelDate: toText(row.TravelDate),
    price: toNumber(fare?.Total_Amount),
    Gross_Commission: toGiven(fare?.Gross_Commission),
    boarding: readBoarding(row.BoardingDetails),
    dropping: readDropping(row.DroppingDetails),
    CancellationPolicy: toText(row.CancellationPolicy)
      .split(';')
      .map((line) => line.trim())
      .filter(Boolean),
    GetFareMandatory: readFlag(row.GetFareMandatory),
    BpDpCallMandatory: readFlag(row.BpDpCallMandatory),
    Biller_Id: toGiven(row.Biller_Id),
  }
}
