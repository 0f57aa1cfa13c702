import { serverDate } from '@/shell/dates'
import type { RequestHeader } from '@/shell/request_header'

/** Times of day to choose from, and what the agency's staff read of each. */
export const travelTimes = {
  EarlyMorning: ['Early Morning [Before 6am]', 'Early Morning [12pm to 6am]'],
  Morning: ['Morning [6am to 12pm]', 'Morning [6am to 12pm]'],
  Afternoon: ['Afternoon [12pm to 6pm]', 'Afternoon [12pm to 6pm]'],
  Night: ['Night [After 6pm]', 'Night [6pm to 12pm]'],
} as const
type TravelTime = keyof typeof travelTimes

/** The ticked times as one text, in the order of the day. */
export const travelTimeText = (ticked: Record<TravelTime, boolean>) =>
  Object.entries(travelTimes)
    .map(([time, [, text]]) => (ticked[time as TravelTime] ? `${text}$` : ''))
    .join('')

interface GroupEnquiry {
  RequestorName: string
  RequestorEmail: string
  RequestorMobile: string
  NoofAdults: string
  /** Names with codes: "MUMBAI (BOM)". */
  Origin: string
  Destination: string
  /** "DD/MM/YYYY"; the return date may be empty. */
  OngoingDate: string
  ReturnDate: string
  /** Codes of the wanted airlines, with "$" after each. */
  FlightCode: string
  FlexibilityFlight: string
  Traveldaystime: string
  Remarks: string
}

/** What the agency's staff are sent. The server reads its members in this order; many of them never change. */
export const groupBookingRequest = (enquiry: GroupEnquiry, Header: RequestHeader) => ({
  RequestorName: enquiry.RequestorName,
  RequestorEmail: enquiry.RequestorEmail,
  RequestorMobile: enquiry.RequestorMobile,
  RequestorAddress: '',
  NoofAdults: Number(enquiry.NoofAdults),
  NoofChilds: '0',
  NoofInfants: '0',
  Traveltype: 'D',
  Bookingtype: 'O',
  AirlineCode: '',
  FlightCode: enquiry.FlightCode,
  Origin: enquiry.Origin,
  Destination: enquiry.Destination,
  FlexibilityTime: enquiry.Traveldaystime,
  ClassOnward: 'Economy',
  ClassReturn: 'Economy',
  OnwardDate: serverDate(enquiry.OngoingDate),
  Returndate: serverDate(enquiry.ReturnDate),
  FlexibilityPrice: 0,
  FlexibilityDate: 0,
  FlexibilityFlight: enquiry.FlexibilityFlight || 0,
  UserRemarks: enquiry.Remarks,
  Header,
})
