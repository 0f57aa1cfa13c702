import { toList, toNumber, toText } from '@/shell/outside_values'
import type { CallOptions } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import type { BookingTickets, LoadTickets } from '@/tickets/booking_tickets'
import type { BookedStay } from '../booked_stay'
import { readFare, readHotel, type Hotel } from '../hotel_records'

/** A stay's booking as the agency has it. */
export interface HotelVoucher {
  Booking_RefNo: string
  /** The hotel's own reference; empty as long as it has not confirmed. */
  Supplier_Refno: string
  /** City */
  Origin: string
  Ticket_Status_Id: number
  Ticket_Status_Desc: string
  /** Why it is not confirmed. */
  Error_Desc: string
  stay: Hotel & BookedStay
  /** What the room costs, without the gateway's charge. */
  Total_Amount: number
  /** What was paid, with that charge. */
  GrossAmount: number
  customer: { name: string; mobile: string; mail: string; city: string }
  /** The voucher as markup. */
  TicketCopy: string
}

/** Confirmed: the guests can come, or give the room back. */
export const BOOKED = 4
/** Held for the guests: the agency has not been asked to book it. */
export const RESERVED = 7

const UNREADABLE = 'Unable to load the ticket. Please try again.'

type Sent = Record<string, unknown> | null | undefined
interface TicketAnswer {
  TicketCopy?: unknown
  lobjRequeryResponse?: Sent
}

const record = (value: unknown) => (value ?? {}) as Record<string, unknown>

function readVoucher(data: TicketAnswer | null): HotelVoucher | null {
  const sent = record(data?.lobjRequeryResponse)
  const Booking_RefNo = toText(sent.Booking_RefNo)
  if (!Booking_RefNo) return null
  const hotel = record(sent.Hotel_Details)
  const customer = record(sent.CustomerDetail)
  const paid = record(toList(sent.BookingPaymentDetails as Sent[])[0])
  const fare = readFare(record(hotel.HotelRatePlanDetails))
  return {
    Booking_RefNo,
    Supplier_Refno: toText(sent.Supplier_Refno),
    Origin: toText(sent.Origin),
    Ticket_Status_Id: toNumber(sent.Ticket_Status_Id),
    Ticket_Status_Desc: toText(sent.Ticket_Status_Desc),
    Error_Desc: toText(record(sent.Response_Header).Error_Desc),
    stay: {
      ...readHotel({
        ...hotel,
        HotelId: Booking_RefNo,
        City: sent.Origin,
        Latitude: hotel.HotelLatitude,
        Longitude: hotel.HotelLongitude,
        CheckInDate: sent.CheckInDate,
        CheckOutDate: sent.CheckOutDate,
      })!,
      HotelRoomTypeDesc: fare.HotelRoomTypeDesc,
    },
    Total_Amount: fare.Total_Amount,
    GrossAmount: toNumber(paid.Payment_Amount) + toNumber(paid.Gateway_Charges),
    customer: {
      name: toText(customer.Customer_Name),
      mobile: toText(customer.Customer_Mobile),
      mail: toText(customer.Customer_Email),
      city: toText(customer.Customer_City),
    },
    TicketCopy: toText(data?.TicketCopy),
  }
}

/** The booking of a stay; nothing after a failure, which has been told unless nobody waits for it. */
export async function loadVoucher(
  shell: Shell,
  Booking_RefNo: string,
  options: CallOptions,
): Promise<HotelVoucher | null> {
  const answer = await shell.server.post<TicketAnswer | null>(
    'HotelHistory/Ticket',
    { Booking_RefNo },
    { bearer: true, blocking: !options.quiet, ...options },
  )
  const voucher = answer.kind === 'success' ? readVoucher(answer.data) : null
  if (voucher || options.quiet) return voucher
  const { Response_Header } = record(record(answer.data).lobjRequeryResponse)
  const reason = toText(record(Response_Header).Error_Desc)
  shell.tellAnswer(answer, [answer.text, reason].filter(Boolean).join(', ') || UNREADABLE)
  return null
}

/** The voucher for the dialog of all products. */
export function voucherTickets(voucher: HotelVoucher): BookingTickets {
  const { Booking_RefNo, Supplier_Refno, stay, customer } = voucher
  const isBooked = Boolean(Supplier_Refno) && voucher.Ticket_Status_Id === BOOKED
  return {
    BookRefNo: Booking_RefNo,
    ProductID: 3,
    currency: 'INR',
    referenceLabel: 'Hotel Reference No.',
    noDocument: 'There is no voucher for this booking yet.',
    contact: { EmailID: customer.mail, MobileNumber: customer.mobile },
    clearsContact: true,
    actions: ['view', 'share', 'save', 'mail', 'sms', 'invoice'],
    tickets: [
      {
        reference: Supplier_Refno,
        company: voucher.Origin,
        picture: { photo: stay.HotelImage },
        title: stay.HotelName,
        amount: voucher.GrossAmount,
        markup: 0,
        status: isBooked ? undefined : { text: voucher.Ticket_Status_Desc, remark: voucher.Error_Desc },
        document: voucher.TicketCopy,
        subject: 'Hotel Ticket',
        filename: Booking_RefNo,
      },
    ],
  }
}

export const loadTickets: LoadTickets = async (shell, reference, processId) => {
  const voucher = await loadVoucher(shell, reference, { processId })
  return voucher && voucherTickets(voucher)
}
