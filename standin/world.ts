import type { SubRetailer } from '@/account/account_state'
import type { Flight } from '@/flight/search/flight_records'
import type { BookedFlight } from './flight/booked_flight'
import { demoAccounts, demoWallet, type Account } from './account/accounts'
import { demoMarkups, type MarkupRow } from './backoffice/markups'
import { demoOperators, demoSubRetailers, type OperatorRow } from './backoffice/staff'
import { pastEntries, type WalletEntry } from './backoffice/wallet_past'
import type { BookedBus } from './bus/buses'
import type { BookedHotel, Offer } from './hotel/offers'
import type { Coverage, Policy } from './insurance/policies'
import type { PaymentOrder } from './payment/payment_order'
import { demoFamily, type SavedRow } from './travellers/saved_travellers'

/** What each product notes of its bookings. A new product adds its line. */
export interface Booked {
  flight: BookedFlight
  /** Add-ons that were bought later for a flight booking: its reference, and the plans. */
  addOn: { flight: string; plans: string[] }
  /** Arranged with the agency's staff, to be paid by a link. */
  link: null
  /** The application as it was sent. */
  visa: object
  hotel: BookedHotel
  bus: BookedBus
  insurance: Policy
  /** Money for an agent's wallet. */
  topUp: null
}
export type Product = keyof Booked

/** As invoices and statements name them. */
export const productNames: Record<Product, string> = {
  flight: 'Flight',
  addOn: 'Add-on',
  link: 'Payment link',
  visa: 'Visa',
  topUp: 'Top-up',
  hotel: 'Hotel',
  bus: 'Bus',
  insurance: 'Insurance',
}

/** On whose account a booking was made, and for whom. */
export interface Owner {
  retailer: string
  subRetailer: string
  name: string
  email: string
  mobile: string
}

export interface Payment {
  /** The same payment may be reported twice. */
  id: string
  /** Below 0 for a refund. */
  amount: number
  /** What the gateway takes on top. */
  charge: number
  /** The gateway's name, or `FROM_WALLET`. */
  mode: string
}

export const FROM_WALLET = 'PrePaid_Money'

/** Whatever the agency sells, from the moment it is blocked. */
export interface Booking<P extends Product = Product> {
  reference: string
  product: P
  owner: Owner
  made: Date
  /** What is held has its place, and is paid from the wallet once it is ticketed. */
  state: 'blocked' | 'paid' | 'held' | 'ticketed' | 'cancelled'
  /** The price without any gateway's charge, whatever is given back later. */
  amount: number
  payments: Payment[]
  booked: Booked[P]
}

type NewBooking<P extends Product> = Pick<Booking<P>, 'product' | 'owner' | 'amount' | 'booked'> &
  Partial<Booking<P>>

const cents = (amount: number) => Math.round(amount * 100)

/** What comes back makes nothing due. */
export const amountDue = ({ amount, payments }: Booking) =>
  payments.reduce((rest, payment) => rest - Math.max(0, cents(payment.amount)), cents(amount)) / 100

/** What the buyer sees of it everywhere: the price, the gateways' charges, and both together. */
export function priceOf({ amount, payments }: Booking) {
  const charge = payments.reduce((sum, payment) => sum + cents(payment.charge), 0) / 100
  return { amount, charge, total: (cents(amount) + cents(charge)) / 100 }
}

/** Customers are known by `mobile`, agents by `retailer`, whose bookings carry the travellers' numbers but are theirs alone. */
export const belongsTo = ({ owner }: Booking, wanted: Partial<Owner>) =>
  Object.entries(wanted).every(([field, value]) => owner[field as keyof Owner] === value) &&
  !(wanted.mobile && owner.retailer === demoWallet.retailer)

/** The bookings of all products. */
class Bookings {
  private readonly all = new Map<string, Booking>()
  /** Higher at each start: a client that outlives the agency takes no new booking for an old one. */
  private last: number

  constructor(private readonly now: () => Date) {
    this.last = Math.floor(now().getTime() / 1000)
  }

  add<P extends Product>(booking: NewBooking<P>): Booking<P> {
    const reference = `BV${String(++this.last).slice(-6)}`
    const added: Booking<P> = { reference, made: this.now(), state: 'blocked', payments: [], ...booking }
    this.all.set(added.reference, added)
    return added
  }

  find<P extends Product>(reference: string, product?: P): Booking<P> | undefined {
    const found = this.all.get(reference) as Booking<P> | undefined
    return product && found?.product !== product ? undefined : found
  }

  /** The newest first. */
  ofOwner<P extends Product>(product: P, owner: Partial<Owner>): Booking<P>[] {
    return [...this.all.values()]
      .filter((booking): booking is Booking<P> => booking.product === product)
      .filter((booking) => belongsTo(booking, owner))
      .reverse()
  }
}

export interface WorldOptions {
  now?: () => Date
  /** Multiplies every pause; 0 answers at once. */
  pace?: number
  /** Of a search, for each direction. */
  mostFlights?: number
}

/** All that the agency remembers: whatever a room has to keep between two calls stands here. */
export class World {
  readonly now: () => Date
  readonly mostFlights?: number
  private readonly pace: number
  readonly accounts = new Map<string, Account>(
    demoAccounts.map((demo) => [demo.user.CustomerMobile, structuredClone(demo)]),
  )
  /** Whom each user has saved, by the user's mobile number. */
  readonly travellers: Map<string, SavedRow[]>
  readonly bookings: Bookings
  /** Flights on offer, by what names them in a booking. */
  readonly offers = new Map<string, Flight>()
  /** What a flight costs since it was priced anew, by the key of that price and its own. */
  readonly prices = new Map<string, Flight>()
  /** The hotels that each search has found so far, the cheapest first. */
  readonly hotelSearches = new Map<string, Offer[]>()
  /** What insurance was asked for, by the key of its quote. */
  readonly coverages = new Map<string, Coverage>()
  /** The gateway's charge that a client was told last, by its session. */
  readonly charges = new Map<string, number>()
  /** What gateways were asked to collect, by their own number. */
  readonly orders = new Map<string, PaymentOrder>()
  /** What came into the agents' wallets and went out of them, oldest first. */
  readonly walletEntries: WalletEntry[]
  /** Who works for the demo agent: companies and people. */
  readonly subRetailers: SubRetailer[] = demoSubRetailers()
  readonly operators: OperatorRow[] = demoOperators()
  /** What the demo agent earns on top of the fares. */
  readonly markups: MarkupRow[] = demoMarkups()
  private readonly counts = new Map<string, number>()
  readonly started: Date

  constructor({ now = () => new Date(), pace = 1, mostFlights }: WorldOptions = {}) {
    this.now = now
    this.mostFlights = mostFlights
    this.pace = pace
    this.travellers = new Map([[demoAccounts[0]!.user.CustomerMobile, demoFamily(now())]])
    this.bookings = new Bookings(now)
    this.started = now()
    this.walletEntries = pastEntries(now())
  }

  /** Waits as a real server would; not at all in tests. */
  async pause(milliseconds: number) {
    if (this.pace) await new Promise((resolve) => setTimeout(resolve, milliseconds * this.pace))
  }

  /** How often something has happened, this time included: for numbers, and for what goes wrong only once. */
  count(what: string): number {
    const count = (this.counts.get(what) ?? 0) + 1
    this.counts.set(what, count)
    return count
  }

  balance(retailer: string): number {
    const entries = this.walletEntries.filter((entry) => entry.retailer === retailer)
    return entries.reduce((sum, { amount }) => sum + cents(amount), 0) / 100
  }

  /**
   * Enters a payment against a booking; one of before the agency was started says when. False when there is no such
   * booking, or too little in the wallet.
   */
  pay(reference: string, payment: Payment, at = this.now()): boolean {
    const booking = this.bookings.find(reference)
    if (!booking) return false
    if (booking.payments.some(({ id }) => id === payment.id)) return true
    const { retailer } = booking.owner
    const enter = (amount: number) => this.enter({ retailer, reference, amount, at })
    if (payment.mode === FROM_WALLET) {
      if (at >= this.started && this.balance(retailer) < payment.amount) return false
      enter(-payment.amount)
    }
    if (booking.product === 'topUp') enter(payment.amount)
    booking.payments.push(payment)
    if (booking.state === 'blocked' && amountDue(booking) <= 0) booking.state = 'paid'
    return true
  }

  private enter(entry: WalletEntry) {
    const { walletEntries } = this
    // The balance at the start has it already.
    if (entry.at < this.started)
      walletEntries[0]!.amount = (cents(walletEntries[0]!.amount) - cents(entry.amount)) / 100
    const later = walletEntries.findIndex(({ at }) => at > entry.at)
    walletEntries.splice(later < 0 ? walletEntries.length : later, 0, entry)
  }

  /** Gives money back in the way it came. */
  refund(booking: Booking, amount: number, at?: Date) {
    const paid = booking.payments[0]
    if (!paid || amount <= 0) return
    const id = `refund ${this.count('refund')}`
    this.pay(booking.reference, { id, amount: -cents(amount) / 100, charge: 0, mode: paid.mode }, at)
  }
}
