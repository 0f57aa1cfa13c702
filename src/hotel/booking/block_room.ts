import { orderer, silentRefusal, type Orderer } from '@/checkout/hand_over'
import type { Held } from '@/checkout/ReservationCtrl'
import { CL } from '@/localisation/localisation'
import { accountFields } from '@/payment/payment_base'
import { FormatDate, SERVER_DATE } from '@/shell/dates'
import { formatAmount } from '@/shell/money'
import { toNumber, toText } from '@/shell/outside_values'
import { gstNumber } from '@/shell/request_header'
import { errorOf } from '@/shell/server_client'
import type { UserRecord } from '@/shell/user_record'
import type { BlockedRoom } from '../booked_room'
import type { RoomBooking } from './RoomBooking'

const PRICE_CHANGED = '33'
/** The agency's server wants some. */
const REMARKS = 'Test'

interface HotelBlockingResponse {
  Booking_RefNo?: unknown
  Response_Header?: { Process_Id?: unknown }
}

/** Whoever asks for the room, also where somebody else logs in over the question about a changed price. */
type Customer = Orderer & { user: UserRecord | null }

/** Has the hotel hold the room, at another price if the customer agrees. Nothing, after saying why, when it doesn't. */
export async function blockRoom(booking: RoomBooking): Promise<Held<BlockedRoom> | null> {
  const { shell, ProcessID: processId } = booking
  const by = { ...orderer(shell, processId), user: shell.root.UserInfo }
  const options = { processId, headerFields: accountFields(by) }
  let PriceChangeFlag: 1 | undefined
  for (;;) {
    const request = HotelBlockingRequest(booking, by, PriceChangeFlag)
    const answer = await shell.hold(() =>
      shell.server.post<HotelBlockingResponse | null>('HotelBooking/HotelBlocking', request, options),
    )
    const { Booking_RefNo, Response_Header } = (answer.kind === 'success' && answer.data) || {}
    if (Booking_RefNo)
      return orderedRoom(booking, by, toText(Booking_RefNo), toText(Response_Header?.Process_Id))
    if (answer.kind !== 'refused' || answer.status !== PRICE_CHANGED) {
      answer.text ||= silentRefusal(answer)
      shell.tellAnswer(answer, errorOf(answer).Error_Desc)
      return null
    }
    if (!(await takePrice(booking, answer.data))) return null
    PriceChangeFlag = 1
  }
}

/** Asks whether the room is wanted at its new price; from then on that is the price. */
async function takePrice(booking: RoomBooking, data: unknown): Promise<boolean> {
  const { dialogs } = booking.shell
  const total = toText((data as { Data?: { Filler1?: unknown } } | null)?.Data?.Filler1)
  if (!(toNumber(total) > 0)) {
    void dialogs.tell(
      'The price has changed, and the hotel does not tell the new one. Please try again later.',
    )
    return false
  }
  const was = booking.DomTotal_Amount
  const text = CL('Hotel Total Ticket Cost {was} Changed to {now}. Are you sure, Do you want to continue?', {
    was,
    now: total,
  })
  booking.DomTotal_Amount = total
  // The charge is that of the new price.
  const isTaken =
    (await booking.payment.settle()) && (await dialogs.ask({ text: text + withCharge(booking) }))
  if (!isTaken) booking.DomTotal_Amount = was
  return isTaken
}

/** The hotel's price is not all that is paid. */
const withCharge = ({ payment, payable, DomTotal_Amount }: RoomBooking) => {
  if (payable === toNumber(DomTotal_Amount)) return ''
  const label = payment.Gateway_Charges
    ? CL('To be paid now, with the convenience fee')
    : CL('To be paid now')
  return `\n${label}: ₹\u00a0${formatAmount(payable)}`
}

function HotelBlockingRequest(booking: RoomBooking, { Header, user }: Customer, PriceChangeFlag?: 1) {
  const { room, contact, payment, deals, guests, DomTotal_Amount } = booking
  const { HotelFare: fare, SearchDetails: hotel } = room
  return {
    BlockingRequest: {
      Header,
      Search_Key: room.Search_Key,
      Hotel_Key: room.Hotel_Key,
      RateplanId: fare.RateplanId,
      RoomTypeID: fare.RoomTypeID,
      GrossAmount: fare.Total_Amount,
      SendSMS: false,
      Customer_Mobile: contact.PaxMobileNumber,
      SendEmail: false,
      Customer_Name: leadGuest(booking),
      Customer_Address: hotel.Address,
      Customer_City: user?.CityCode ?? '',
      Customer_State: user?.StateCode ?? '',
      Customer_Country: user?.CountryCode ?? '',
      Customer_PostalCode: '',
      Passenger_Mobile: contact.PaxMobileNumber,
      Passenger_Email: contact.EmailID,
      GSTIN: user ? gstNumber(user.GSTINNumber) : undefined,
      GST: false,
      GSTINHolderAddress: '',
      GSTINHolderName: '',
      Remarks: REMARKS,
      PAX_Details: guests,
      RetailerName: '',
      RetailerAddress: '',
      RetailerMobile: '',
      RetailerEmail: '',
      RetailerCommission: fare.Gross_Commission,
      CouponCode: deals.applied?.DealCode ?? '',
      TransactionType: 'B2C',
      PriceChangeFlag,
      CostCenterId: '0',
    },
    PaymentDetail: [{ Currency_Code: 'INR', Payment_Amount: DomTotal_Amount, Gateway_Charges: 0 }],
    Gross_Amount: DomTotal_Amount,
    Payment_Mode: payment.PaymentMode,
    JI_SubRetailerID: payment.SelectedCostCenter,
  }
}

const leadGuest = ({ guests: [first] }: RoomBooking) => `${first!.Firstname} ${first!.lastName}`

/** The order of a room that the hotel holds. */
function orderedRoom(
  booking: RoomBooking,
  { user, ...by }: Customer,
  Booking_RefNo: string,
  ProcessID: string,
): Held<BlockedRoom> {
  const { shell, room, contact, deals, TotalAmount } = booking
  const { HotelName, Address } = room.SearchDetails
  const [City = '', state = '', Country = ''] = room.SearchRequest.Origin.split(',')
  const { applied } = deals
  const details: BlockedRoom = {
    DomHotelDetails: { ...room, NoOfDays: `${room.NoofNights + 1} Days` },
    Booking_RefNo,
    ProcessID,
    TicketString: 'PENDING',
    CustomerInfo: {
      Name: leadGuest(booking),
      City: user?.CityCode ?? '',
      State: user?.StateCode ?? '',
      MobileNo: contact.PaxMobileNumber,
      EmailID: contact.EmailID,
    },
    Remarks: REMARKS,
    HotelName,
    HotelAddress: Address,
    City,
    state,
    Country,
    total: toNumber(booking.DomTotal_Amount),
    deal: applied && { DealCode: applied.DealCode, value: applied.value },
    guests: booking.guests,
  }
  return {
    title: `${HotelName}, ${FormatDate(room.SearchRequest.CheckInDate, SERVER_DATE, 'DD MMM YYYY')}`,
    purchase: booking.purchase,
    details,
    orderedAt: shell.platform.now().getTime(),
    ...by,
    CustomerMobile: contact.PaxMobileNumber,
    CustomerName: leadGuest(booking),
    CustomerEmail: contact.EmailID,
    BookRefNo: Booking_RefNo,
    TotalAmount,
  }
}
