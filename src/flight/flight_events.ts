/*
 * Turns the steps of a flight booking into messages for an analytics and a marketing service. Each
 * service has a table of builders, keyed by the event's name, which a wrapper from the shell makes
 * into one function taking the shell, the name and the event's data. Analytics builders return a
 * single object, marketing builders a list of calls to be made in order. The builders only read
 * the records they are given, and some rely on parts that a record gains late in the booking.
 */
import { analyticsEvents, marketingEvents, type MarketingCall } from '@/shell/events'
import { hundredths } from '@/shell/money'
import type { Shell } from '@/shell/shell'
import { GetPath } from '@/shell/site_base'
import { currencyOf } from './currency'
import type { ChosenTrip, FlightBooking } from './flight_booking'

/** A booking that has been paid for, or nearly. */
export type PaidBooking = FlightBooking & Required<Pick<FlightBooking, 'PaymentDetails' | 'BookingDetails'>>

/** A blocked booking. */
export interface BlockedBooking {
  BlockingRequest: {
    BookingRefNo: string
    Passenger_Email: string
    Passenger_Mobile: string
    PAX_Details: { First_Name: string; Last_Name: string }[]
    TotalTicketCost: number
  }
}

interface Contact {
  EmailID: string
  MobileNo: string
  FirstName: string
  LastName: string
}

const step = (event: string, eventCategory: string, eventAction: string, eventLabel: string) => ({
  event,
  eventCategory,
  eventAction,
  eventLabel,
})

/** Tells the analytics service of a step of a flight booking. */
export const PushEventMessage = analyticsEvents({
  SearchFlight: () => step('SearchFlight', 'ClickOnSearchPage', 'Click', 'ClickOnSearchPage'),
  FDP: () => step('FDP', 'ScrollOnPage', 'Scroll', 'ScrollOnPage'),
  // Adds up the first two trips at most, by one traveller's price each. The cast presumes that
  // these places have a chosen flight: one with Pushed false has no SelectedFare to read.
  FlightBooking: (_shell, { Trips }: FlightBooking) => ({
    ...step('FlightBooking', 'ClickonBookButtonOnSearchPage', 'BookNow', 'BookingInitiated'),
    flightPrice: sum(Trips.slice(0, 2).map((trip) => priceOf(trip as ChosenTrip))),
  }),
  // The caller works out the amount; it is written as it comes, without the rounding that sum
  // applies.
  ProceedToPay: (_shell, payable: number) => ({
    ...step('ProceedToPay', 'ClickonProceedtoPay', 'FinalPayment', 'FinalPayment'),
    flightPrice: String(payable),
  }),
  ReviewBooking: (_shell, payable: number) => ({
    ...step('ReviewBooking', 'ClickonBookNow', 'RedirecttoPaymentPage', 'FinalPayment'),
    flightPrice: String(payable),
  }),
  // Needs the payment and the blocked booking in the record. TotalAmount goes through Number
  // first, since an amount held as text would be joined to the fee instead of added.
  transactionComplete: (shell, booking: PaidBooking) => {
    const { PaymentDetails, BookingDetails } = booking
    const { TotalAmount, Gateway_Charges } = PaymentDetails
    return {
      event: 'transactionComplete',
      ecommerce: {
        currencyCode: currencyOf(shell, booking),
        purchase: {
          actionField: {
            id: BookingDetails.Booking_RefNo,
            revenue: sum([Number(TotalAmount), Gateway_Charges]),
            publishername: shell.Config.B2CRetailer.RetailerID,
          },
        },
      },
    }
  },
})

/**
 * Makes a builder for events that tell only the name and the address of the results. It has to
 * stand above the table, which calls it while the module loads.
 */
const tracked =
  (name: string) =>
  (shell: Shell, { QueryString }: FlightBooking): MarketingCall[] => [
    ['track', name, `${GetPath(shell)}flights/${QueryString}`],
  ]

/** Tells the marketing service of a step, in the same way. */
export const WigzoPushNotify = marketingEvents({
  // Describes the first trip as a product, so that trip must be chosen and have a segment. The
  // product is indexed before its view is tracked.
  index: (shell, booking: FlightBooking) => {
    const { OriginName, DestinationName, BookingType, OngoingDate, QueryString, Trips } = booking
    const first = Trips[0] as ChosenTrip
    const product = {
      canonicalUrl: GetPath(shell) + QueryString,
      title: `${OriginName} - ${DestinationName}${BookingType === 'ONE_WAY' ? '' : ` | ${BookingType}`}`,
      description: OngoingDate,
      price: `₹ ${priceOf(first)}`,
      productId: first.Segments[0]!.Flight_Number,
      image: shell.Config.ShareLogo,
      language: 'en',
    }
    return [['index', product], ...tracked('productview')(shell, booking)]
  },
  addtocart: tracked('addtocart'),
  checkoutstarted: tracked('checkoutstarted'),
  buy: tracked('buy'),
  categoryview: (_shell, address: string) => [['track', 'categoryview', address]],
  /** Origin and destination code, joined by "-". */
  search: (_shell, cities: string) => [['track', 'search', cities]],
  // The order goes under the name of the first passenger, so PAX_Details must not be empty.
  order: (_shell, { BlockingRequest: blocked }: BlockedBooking) => {
    const order = {
      orderId: blocked.BookingRefNo,
      email: blocked.Passenger_Email,
      phone: blocked.Passenger_Mobile,
      fullName: `${blocked.PAX_Details[0]!.First_Name} ${blocked.PAX_Details[0]!.Last_Name}`,
      totalOrderValue: blocked.TotalTicketCost,
    }
    return [['track', 'order', order]]
  },
  identify: (_shell, { EmailID, MobileNo, FirstName, LastName }: Contact) => [
    ['identify', { email: EmailID, phone: MobileNo, fullName: `${FirstName} ${LastName}` }],
  ],
})

/**
 * One traveller's total from the fare's first row, with neither commission nor promo taken off. It
 * is not the party's price, which the revenue of a completed payment is based on instead.
 */
const priceOf = ({ SelectedFare }: ChosenTrip) => SelectedFare.FareDetails[0]!.Total_Amount

/** Amounts are sent as text in their shortest form. */
const sum = (amounts: number[]) => String(hundredths(amounts.reduce((total, amount) => total + amount, 0)))
