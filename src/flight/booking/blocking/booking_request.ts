import type { ContactDetails } from '@/travellers/ContactDetails'
import type { GstEntry } from '@/travellers/GstEntry'
import type { PassengerForms } from '@/travellers/PassengerForms'
import type { Extras, FlightBooking } from '../../flight_booking'
import type { BookingEngine } from '../BookingEngine'
import { chosenTrips } from '../reprice_request'
import { bookingRemark } from './booking_remark'

/** Whom a booking is for. */
export interface Customers {
  contact: ContactDetails
  gst: GstEntry
  travellers: PassengerForms | null
}

/** The request that blocks the flights: flights, travellers, contact and invoice, and what it comes to. */
export function blockingRequest(
  engine: BookingEngine,
  { contact, gst, travellers }: Customers,
  hold: boolean,
) {
  const { root } = engine.shell
  const booking = engine.booking!
  const { PaxMobileNumber, EmailID } = contact
  const { passenger } = travellers!.PassengerDetail[0]!
  return {
    Ticketing_Type: hold ? 1 : 0,
    Payment_Mode: engine.payment.PaymentMode,
    JI_SubRetailerID: engine.SelectedCostCenter,
    NetAmount: engine.amounts.NetAmount,
    BlockingRequest: {
      BookingFlightDetails: PushFlightDetails(booking, engine.extras),
      BookingRemark: bookingRemark(booking, `${passenger.First_Name} ${passenger.Last_Name}`),
      Customer_Mobile: PaxMobileNumber,
      ...gst.details,
      Passenger_Email: EmailID,
      PAX_Mobile_CountryCode: root.MobileCode,
      Passenger_Mobile: PaxMobileNumber,
      PAX_Details: travellers!.PushPassengerDetails(),
      CostCenterId: 0,
      ProjectId: 0,
      Booked_By_Operator_Id: 0,
      BookingAlertIds: chosenTrips(booking)
        .slice(0, booking.BookingType === 'ROUNDTRIP' ? 2 : 1)
        .map(({ BookingAlertIds }) => BookingAlertIds)
        .join(','),
      MissedSavingReason: 0,
      CorporateStatus: false,
      whatsappNumber: PaxMobileNumber,
    },
    B2BFlag: root.UserInfo ? root.UserInfo.B2BFlag : 1,
  }
}

const PushFlightDetails = (booking: FlightBooking, { BookingSSRDetails, BookingVASDetails }: Extras) =>
  chosenTrips(booking).map(({ Flight_Key, Search_Key }, index) => ({
    Deal_Key: '',
    Flight_Key,
    Search_Key,
    BookingSSRDetails: BookingSSRDetails?.[index],
    BookingVASDetails: index ? undefined : BookingVASDetails,
  }))
