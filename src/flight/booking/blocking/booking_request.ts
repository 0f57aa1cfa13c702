import type { ContactDetails } from '@/travellers/ContactDetails'
import type { GstEntry } from '@/travellers/GstEntry'
import type { PassengerForms } from '@/travellers/PassengerForms'
import type { OrderedTraveller } from '../../flight_booking'
import type { BookingEngine } from '../BookingEngine'
import { dealKeys } from '../deals/deal_rules'
import { chosenTrips } from '../reprice_request'
import { bookingRemark } from './booking_remark'

/** Whom a booking is for. */
export interface Customers {
  contact: ContactDetails
  gst: GstEntry
  travellers: PassengerForms | null
  /** The agency writes to the mobile number by WhatsApp, too. */
  whatsapp?: boolean
}

/** Who travels, adults first. */
export const travellersOf = ({ travellers }: Pick<Customers, 'travellers'>): OrderedTraveller[] =>
  travellers!.PassengerDetail.map(({ passenger, Pax_type }) => ({
    name: [passenger.Title, passenger.First_Name, passenger.Last_Name].join(' '),
    Pax_type,
  }))

/** The request that blocks the flights: flights, travellers, contact and invoice, and what it comes to. */
export function blockingRequest(
  engine: BookingEngine,
  { contact, gst, travellers, whatsapp }: Customers,
  hold: boolean,
) {
  const { root } = engine.shell
  const booking = engine.booking!
  const { PaxMobileNumber, EmailID } = contact
  const { passenger } = travellers!.PassengerDetail[0]!
  const alerts = chosenTrips(booking).map(({ BookingAlertIds }) => BookingAlertIds)
  return {
    Ticketing_Type: hold ? 1 : 0,
    Payment_Mode: engine.payment.PaymentMode,
    JI_SubRetailerID: engine.payment.SelectedCostCenter,
    NetAmount: engine.amounts.NetAmount,
    BlockingRequest: {
      BookingFlightDetails: PushFlightDetails(engine),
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
      BookingAlertIds: alerts.slice(0, booking.BookingType === 'ROUNDTRIP' ? 2 : 1).join(','),
      MissedSavingReason: booking.skyscanner_click_id || booking.wego_click_id || 0,
      CorporateStatus: false,
      whatsappNumber: whatsapp ? PaxMobileNumber : undefined,
    },
    B2BFlag: root.UserInfo ? root.UserInfo.B2BFlag : 1,
  }
}

function PushFlightDetails({ booking, deals, extras, PGDiscount }: BookingEngine) {
  const dealKey = dealKeys(deals.applied, booking!)
  return chosenTrips(booking!).map((trip, index) => ({
    Deal_Key: dealKey(index),
    Flight_Key: (PGDiscount && !index && trip.DiscountedFlight_Key) || trip.Flight_Key,
    Search_Key: trip.Search_Key,
    BookingSSRDetails: extras.BookingSSRDetails?.[index],
    BookingVASDetails: index ? undefined : extras.BookingVASDetails,
  }))
}
