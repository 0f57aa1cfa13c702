/*
 * Gathers an open booking into the request that blocks its flights, and names its travellers for
 * the order. The parts come from the booking's forms, payment and amounts, while each chosen trip
 * gives one flight entry. Entries, deal keys and extra services are matched by position alone, so
 * they must all follow the order of the chosen trips.
 */
import type { OrderedTraveller } from '../../flight_booking'
import type { OpenBooking } from '../OpenBooking'
import { dealKeys } from '../deals/deal_rules'
import { chosenTrips } from '../reprice_request'
import { bookingRemark } from './booking_remark'

/** Who travels, adults first. */
export const travellersOf = ({ travellers }: Pick<OpenBooking, 'travellers'>): OrderedTraveller[] =>
  travellers.PassengerDetail.map(({ passenger, Pax_type }) => ({
    name: [passenger.Title, passenger.First_Name, passenger.Last_Name].join(' '),
    Pax_type,
  }))

/** The request that blocks the flights: flights, travellers, contact and invoice, and what it comes to. */
export function blockingRequest(booking: OpenBooking, hold: boolean) {
  const { record, contact, gst, travellers, payment, kind } = booking
  const { root } = booking.shell
  const { PaxMobileNumber, EmailID } = contact
  const { passenger } = travellers.PassengerDetail[0]!
  const alerts = chosenTrips(record).map(({ BookingAlertIds }) => BookingAlertIds)
  // Alert ids follow the trips: a round trip sends up to two, as in "7,8", and other types send
  // the first only. The GST details are spread after Customer_Mobile and replace it if they carry
  // one.
  return {
    Ticketing_Type: hold ? 1 : 0,
    Payment_Mode: payment.PaymentMode,
    JI_SubRetailerID: payment.SelectedCostCenter,
    NetAmount: booking.amounts.NetAmount,
    BlockingRequest: {
      BookingFlightDetails: PushFlightDetails(booking),
      BookingRemark: bookingRemark(record, `${passenger.First_Name} ${passenger.Last_Name}`),
      Customer_Mobile: PaxMobileNumber,
      ...gst.details,
      Passenger_Email: EmailID,
      PAX_Mobile_CountryCode: root.MobileCode,
      Passenger_Mobile: PaxMobileNumber,
      PAX_Details: kind.passengers(booking),
      CostCenterId: 0,
      ProjectId: 0,
      Booked_By_Operator_Id: 0,
      BookingAlertIds: alerts.slice(0, record.BookingType === 'ROUNDTRIP' ? 2 : 1).join(','),
      MissedSavingReason: record.skyscanner_click_id || record.wego_click_id || 0,
      ...(!kind.quick && { CorporateStatus: false, whatsappNumber: PaxMobileNumber }),
    },
    B2BFlag: root.UserInfo ? root.UserInfo.B2BFlag : 1,
  }
}

function PushFlightDetails({ record, deals, extras, PGDiscount }: OpenBooking) {
  const dealKey = dealKeys(deals.applied, record)
  // The discounted key needs a PGDiscount and counts for the first trip alone; if it is empty, the
  // usual key is sent. VAS details also go with the first trip only, so they are not ordered
  // twice.
  return chosenTrips(record).map((trip, index) => ({
    Deal_Key: dealKey(index),
    Flight_Key: (PGDiscount && !index && trip.DiscountedFlight_Key) || trip.Flight_Key,
    Search_Key: trip.Search_Key,
    BookingSSRDetails: extras.BookingSSRDetails?.[index],
    BookingVASDetails: index ? undefined : extras.BookingVASDetails,
  }))
}
