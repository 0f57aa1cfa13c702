/*
 * Derives what is shown and charged for a hotel booking: its status, cancellation penalty, history
 * entry, voucher record and voucher page. The amounts in these views come from priceOf and the
 * status from statusOf, so they agree with one another. Date rules count whole days from a moment
 * the caller passes in. It also fills the world with older stays on first request, so code that
 * needs them has to get the bookings through knownStays.
 */
import dayjs from 'dayjs'
import { SERVER_DATE } from '@/shell/dates'
import { demoAccounts } from '../account/accounts'
import { escapeText } from '../answers'
import { FROM_WALLET, priceOf, type Booking, type World } from '../world'
import { cities } from './cities'
import { hotelsOf, picturesOf } from './hotels'
import { isFinal, nightsOf, offerOf, recordDate } from './offers'

type HotelBooking = Booking<'hotel'>

/**
 * One day in milliseconds, for arithmetic on Date values.
 */
const DAY = 86_400_000

/**
 * Counts from the start of today, so the hour does not matter: at 18:00 on 10 May, 12 May is 2
 * days ahead. Today gives 0 and past dates are negative, which is why a stay is not over on its
 * check-out day.
 */
const daysAhead = (date: string, now: Date) => dayjs(date, SERVER_DATE).diff(dayjs(now).startOf('day'), 'day')

/** Whether the guests have left. */
export const isOver = ({ booked }: HotelBooking, now: Date) => daysAhead(booked.stay.CheckOutDate, now) < 0

/** What the hotel keeps: nothing until three days before, then the first night. */
export function penaltyFor({ booked: { plan, stay }, amount }: HotelBooking, now: Date): number {
  // A final plan costs the full amount however early it is cancelled.
  if (isFinal(plan)) return amount
  // Three days ahead is still free; at two days, 10000 for 3 nights costs 3333.33. The nightly
  // share is an average, rounded to two decimals.
  return daysAhead(stay.CheckInDate, now) >= 3 ? 0 : Math.round((amount / nightsOf(stay)) * 100) / 100
}

/**
 * Cancelled is tested first because a cancelled booking can still carry a supplier reference. A
 * ticketed one without that reference falls through to the last line.
 */
function statusOf({ state, booked }: HotelBooking): [id: number, text: string] {
  if (state === 'cancelled') return [6, 'Cancelled']
  if (state === 'ticketed' && booked.supplier) return [4, 'Confirmed']
  return booked.isAsked ? [3, 'Under process'] : [7, 'Blocked']
}

export const historyEntry = (booking: HotelBooking) => {
  const { hotel, stay, supplier } = booking.booked
  const { amount, charge } = priceOf(booking)
  // The check-in date carries a time here, unlike the check-out date and both dates in
  // voucherRecord.
  return {
    Booking_RefNo: booking.reference,
    Supplier_Refno: supplier,
    HotelName: hotel.name,
    Origin: hotel.city.name,
    CheckInDate: `${recordDate(stay.CheckInDate)} 00:00:00`,
    CheckOutDate: recordDate(stay.CheckOutDate),
    Total_Amount: amount,
    GatewayCharges: charge,
  }
}

export function voucherRecord(booking: HotelBooking) {
  const { reference, owner, booked } = booking
  const { hotel, stay, plan, supplier } = booked
  const { amount, charge } = priceOf(booking)
  const [Ticket_Status_Id, Ticket_Status_Desc] = statusOf(booking)
  return {
    Booking_RefNo: reference,
    Supplier_Refno: supplier,
    Origin: hotel.city.name,
    CheckInDate: recordDate(stay.CheckInDate),
    CheckOutDate: recordDate(stay.CheckOutDate),
    Ticket_Status_Id,
    Ticket_Status_Desc,
    Hotel_Details: {
      HotelName: hotel.name,
      HotelImage: picturesOf(hotel)[0],
      Address: hotel.address,
      StarCategoryId: String(hotel.stars),
      HotelLatitude: String(hotel.latitude),
      HotelLongitude: String(hotel.longitude),
      HotelRatePlanDetails: { HotelRoomTypeDesc: plan.HotelRoomTypeDesc, Total_Amount: amount },
    },
    CustomerDetail: {
      Customer_Name: owner.name,
      Customer_Mobile: owner.mobile,
      Customer_Email: owner.email,
      Customer_City: 'Chennai',
    },
    BookingPaymentDetails: [{ Payment_Amount: amount, Gateway_Charges: charge }],
    Response_Header: { Error_Desc: '' },
  }
}

/** The voucher as a page. */
export function voucherPage(booking: HotelBooking): string {
  const { hotel, stay, plan, guests, supplier } = booking.booked
  // Label and value pairs in plain text. They are escaped when the table is built, so escaping
  // them here would do it twice.
  const rows = [
    ['Address', `${hotel.address}, ${hotel.city.name}`],
    ['Check-in', recordDate(stay.CheckInDate)],
    ['Check-out', recordDate(stay.CheckOutDate)],
    ['Room', `${stay.HotelRoomDetails.length} × ${plan.HotelRoomTypeDesc}`],
    ['Includes', plan.Inclusion || '-'],
    ...guests.map(({ RoomNo, Title, Firstname, lastName }) => [
      `Room ${RoomNo}`,
      `${Title} ${Firstname} ${lastName}`,
    ]),
    ['Paid', `₹ ${priceOf(booking).total.toFixed(2)}`],
  ]
  return `<style>.voucher { font: 14px sans-serif; padding: 16px } .voucher table { width: 100%; border-collapse: collapse }
    .voucher td { padding: 8px 4px; border-bottom: 1px solid #ccc; vertical-align: top }</style>
    <div class="voucher"><h2>Hotel voucher</h2><h3>${escapeText(hotel.name)}</h3>
    <p>Booking ${booking.reference}<br>Hotel reference <b>${supplier}</b><br>${statusOf(booking)[1]}</p>
    <table>${rows.map((row) => `<tr>${row.map((cell) => `<td>${escapeText(cell!)}</td>`).join('')}</tr>`).join('')}</table></div>`
}

/**
 * Takes the last five characters: STAY11 becomes HCTAY11.
 */
export const supplierReference = (reference: string) => `HC${reference.slice(-5)}`

/** Stays that an account booked before: city, first day from the start, and when it was booked. */
const olderStays: [city: string, from: number, made: number, cancelled?: true][] = [
  ['Panaji', 24, -12],
  ['Jaipur', -30, -50],
  ['Mumbai', 15, -20, true],
  ['Udaipur', 33, -3],
  ['Kochi', 40, -8],
  ['Bengaluru', 18, -2],
  ['Pune', 1, -5],
]

/** All bookings. The older stays are entered when somebody first asks: "STAY11" is the first login's first. */
export function knownStays(world: World) {
  // The counter reaches 1 on the first call, so later calls skip the block and the stays are not
  // entered twice.
  if (world.count('older stays') === 1)
    demoAccounts.forEach(({ user }, person) => {
      for (const [index, [name, from, made, cancelled]] of olderStays.entries()) {
        // Days count from the start of the world, so the stays keep their distance from it
        // whenever it is started.
        const day = (ahead: number) => dayjs(world.started).add(ahead, 'day').format(SERVER_DATE)
        // Each login gets a different hotel in the same city. The name must be in cities, and the
        // city needs at least 9 hotels for the first login, 10 for the second.
        const hotel = hotelsOf(cities.find((city) => city.name === name)!)[8 + person]!
        const HotelRoomDetails = [{ Adult_Count: 2, Child_Count: 0 }]
        const stay = { CheckInDate: day(from), CheckOutDate: day(from + 2), HotelRoomDetails }
        // Takes the second plan, so the offer must have two or more.
        const plan = offerOf(hotel, stay).plans[1]!
        // Login number, then place in olderStays: the second login's Mumbai stay is STAY23.
        const reference = `STAY${person + 1}${index + 1}`
        const amount = plan.Total_Amount
        const { Title = '', FirstName = '', LastName = '' } = user
        // made is negative, so -12 puts the booking 12 days before the start.
        const at = new Date(world.started.getTime() + made * DAY)
        // Added before the payment below, which refers to the booking by its reference.
        const booking = world.bookings.add({
          reference,
          product: 'hotel',
          owner: {
            retailer: user.RetailerId ?? '',
            subRetailer: user.SubRetailerId ?? '',
            name: `${FirstName} ${LastName}`,
            email: user.EmailID ?? '',
            mobile: user.CustomerMobile,
          },
          made: at,
          state: cancelled ? 'cancelled' : 'ticketed',
          amount,
          booked: {
            hotel,
            stay,
            plan,
            guests: [
              { RoomNo: 1, Passengertyp: 'Adult 1', Title, Firstname: FirstName, lastName: LastName },
              { RoomNo: 1, Passengertyp: 'Adult 2', Title: 'Mr', Firstname: 'Ravi', lastName: LastName },
            ],
            supplier: supplierReference(reference),
          },
        })
        // Logins with a RetailerId paid from the wallet without a charge, the others by card with
        // 45 on top of the amount.
        const by = user.RetailerId ? { charge: 0, mode: FROM_WALLET } : { charge: 45, mode: 'Credit Card' }
        world.pay(reference, { id: reference, amount, ...by }, at)
        // The penalty is judged on the day of booking: Mumbai is then 35 days ahead, so all is
        // refunded unless the plan is final. The refund is dated one day later.
        if (cancelled) world.refund(booking, amount - penaltyFor(booking, at), new Date(at.getTime() + DAY))
      }
    })
  return world.bookings
}
