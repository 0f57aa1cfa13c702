import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { TicketPassenger, TicketSegment } from '../../ticket/ticket_record'

/** Who is checked in, segment by segment. */
export interface WebCheckInRequest {
  RefNo: string
  Airline_PNR: string
  WebCheckInDetail: {
    PassengerId: TicketPassenger['Pax_Id']
    Flight_Id: string
    Segment_Ids: [TicketSegment['Segment_Id']]
  }[]
}

const KEY = 'FlightWebCheckInRequest'

/** The check-in that waits until its travellers have seats: whoever sells them takes it along. */
export const readWaitingCheckIn = (local: KeyStore) => readRecord<WebCheckInRequest>(local, KEY)
export const keepWaitingCheckIn = (local: KeyStore, request: WebCheckInRequest) =>
  writeRecord(local, KEY, request)
export const forgetWaitingCheckIn = (local: KeyStore) => local.remove(KEY)
