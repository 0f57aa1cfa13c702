import { hundredths } from './money'
import type { Shell } from './shell'
import { GetPath } from './site_base'

/** What events tell of a flight booking. */
export interface BookedFlights {
  /** The results query by which the booking was reached. */
  QueryString: string
  OriginName: string
  DestinationName: string
  BookingType: string
  OngoingDate: string
  Trips: {
    Total_Amount: number
    SelectedFare: { FareDetails: { Total_Amount: number }[] }
    Segments: { Flight_Number: string }[]
  }[]
  PaymentDetails?: { TotalAmount: number; Gateway_Charges: number; Service_AddOn: number }
  BookingDetails?: { Booking_RefNo: string }
}

/** What events tell of a blocked booking. */
export interface BlockedBooking {
  BlockingRequest: {
    BookingRefNo: string
    Passenger_Email: string
    Passenger_Mobile: string
    PAX_Details: { First_Name: string; Last_Name: string }[]
    TotalTicketCost: number
  }
}

export interface EventContact {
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

/** The steps of a booking that the analytics service is told, by event name. */
const analytics = {
  SearchFlight: () => step('SearchFlight', 'ClickOnSearchPage', 'Click', 'ClickOnSearchPage'),
  FDP: () => step('FDP', 'ScrollOnPage', 'Scroll', 'ScrollOnPage'),
  FlightBooking: (_shell: Shell, { Trips }: BookedFlights) => ({
    ...step('FlightBooking', 'ClickonBookButtonOnSearchPage', 'BookNow', 'BookingInitiated'),
    flightPrice: sum(Trips.slice(0, 2).map((trip) => trip.SelectedFare.FareDetails[0]!.Total_Amount)),
  }),
  ProceedToPay: (_shell: Shell, payable: number) => ({
    ...step('ProceedToPay', 'ClickonProceedtoPay', 'FinalPayment', 'FinalPayment'),
    flightPrice: String(payable),
  }),
  ReviewBooking: (_shell: Shell, payable: number) => ({
    ...step('ReviewBooking', 'ClickonBookNow', 'RedirecttoPaymentPage', 'FinalPayment'),
    flightPrice: String(payable),
  }),
  transactionComplete: ({ Config }: Shell, booking: BookedFlights) => {
    const { TotalAmount, Gateway_Charges, Service_AddOn } = booking.PaymentDetails!
    return {
      event: 'transactionComplete',
      ecommerce: {
        currencyCode: 'INR',
        purchase: {
          actionField: {
            id: booking.BookingDetails!.Booking_RefNo,
            revenue: sum([TotalAmount, Gateway_Charges, Service_AddOn]),
            publishername: Config.B2CRetailer.RetailerID,
          },
        },
      },
    }
  },
}

type MarketingCall = ['index' | 'identify', object] | ['track', name: string, value: unknown]

const resultsAddress = (shell: Shell, { QueryString }: BookedFlights) =>
  `${GetPath(shell)}flights/${QueryString}`

const tracked = (name: string) => (shell: Shell, booking: BookedFlights) =>
  [['track', name, resultsAddress(shell, booking)]] satisfies MarketingCall[]

/** The steps that the marketing service is told, by event name, each with its calls. */
const marketing = {
  index: (shell: Shell, booking: BookedFlights) => {
    const { OriginName, DestinationName, BookingType, Trips } = booking
    const product = {
      canonicalUrl: GetPath(shell) + booking.QueryString,
      title: `${OriginName} - ${DestinationName}${BookingType === 'ONE_WAY' ? '' : ` | ${BookingType}`}`,
      description: booking.OngoingDate,
      price: `₹ ${Trips[0]!.Total_Amount}`,
      productId: Trips[0]!.Segments[0]!.Flight_Number,
      image: shell.Config.Deployment.ShareLogo,
      language: 'en',
    }
    return [['index', product], ...tracked('productview')(shell, booking)]
  },
  addtocart: tracked('addtocart'),
  checkoutstarted: tracked('checkoutstarted'),
  buy: tracked('buy'),
  categoryview: (_shell: Shell, address: string) => [['track', 'categoryview', address]],
  /** Origin and destination code, joined by "-". */
  search: (_shell: Shell, cities: string) => [['track', 'search', cities]],
  order: (_shell: Shell, { BlockingRequest: blocked }: BlockedBooking) => {
    const order = {
      orderId: blocked.BookingRefNo,
      email: blocked.Passenger_Email,
      phone: blocked.Passenger_Mobile,
      fullName: `${blocked.PAX_Details[0]!.First_Name} ${blocked.PAX_Details[0]!.Last_Name}`,
      totalOrderValue: blocked.TotalTicketCost,
    }
    return [['track', 'order', order]]
  },
  identify: (_shell: Shell, { EmailID, MobileNo, FirstName, LastName }: EventContact) => [
    ['identify', { email: EmailID, phone: MobileNo, fullName: `${FirstName} ${LastName}` }],
  ],
} satisfies Record<string, (shell: Shell, value: never) => MarketingCall[]>

/** What the page's analytics and marketing scripts offer, once they are there. */
interface Services {
  dataLayer?: object[]
  wigzo?: (...call: MarketingCall) => void
}
const services = () => window as Services

type ValueOf<Teller> = Teller extends (shell: Shell, ...value: infer Value) => unknown ? Value : never

/** Tells the analytics service of a step. Never disturbs the screen, whatever goes wrong. */
export function PushEventMessage<Event extends keyof typeof analytics>(
  shell: Shell,
  event: Event,
  ...value: ValueOf<(typeof analytics)[Event]>
) {
  const record = analytics[event] as (shell: Shell, ...value: unknown[]) => object
  unnoticed(() => services().dataLayer?.push(record(shell, ...value)))
}

/** Tells the marketing service of a step, in the same way. */
export function WigzoPushNotify<Event extends keyof typeof marketing>(
  shell: Shell,
  event: Event,
  ...value: ValueOf<(typeof marketing)[Event]>
) {
  const calls = marketing[event] as (shell: Shell, ...value: unknown[]) => MarketingCall[]
  unnoticed(() => {
    for (const call of calls(shell, ...value)) services().wigzo?.(...call)
  })
}

/** Loads the services that the deployment names, and the worker of their push messages. */
export function startEventServices({ Config }: Shell) {
  const { TagManager, MarketingScript, MarketingWorker, MarketingToken } = Config.Deployment
  if (TagManager) services().dataLayer ??= []
  for (const address of [TagManager, MarketingScript].filter(Boolean)) {
    const script = document.createElement('script')
    script.async = true
    script.src = address
    document.head.append(script)
  }
  if (!MarketingWorker || !('serviceWorker' in navigator)) return
  const settings = new URLSearchParams({ worker: MarketingWorker, orgtoken: MarketingToken })
  navigator.serviceWorker.register(`gcm_service_worker.js?${settings}`).catch(() => {})
}

/** Amounts are sent as text in their shortest form. */
const sum = (amounts: number[]) => String(hundredths(amounts.reduce((total, amount) => total + amount, 0)))

function unnoticed(tell: () => void) {
  try {
    tell()
  } catch {
    // A booking goes on without its events.
  }
}
