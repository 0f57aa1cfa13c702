/*
 * Works out the fares that one inventory sells for a journey, each with its price breakdown,
 * baggage, deals and penalties. The base comes from dayPrice, by distance and days ahead; priceOf
 * adjusts it for carrier, hour, changes and flight. Then faresOf applies the cabin and product
 * levels, and fareDetail adds taxes and fees for each kind of passenger. Variation is drawn from
 * seeded with keys built from the question, so no state is kept between calls.
 */
import type { Fare, FareDetail, Penalty } from '@/flight/search/flight_records'
import { seeded } from '../seeded'
import { distance, servedAirport } from './served_airports'
import { length, type Itinerary } from './timetable'

/** What a fare costs against the airline's cheapest, who sells it, and what is in it. */
interface Product {
  inventory: number
  productClass: string
  name: string
  /**
   * A factor on the journey's price, but not only that: by default it also decides whether the
   * fare is refundable, and its steps at 1.1 and 1.3 set the privileges and the cancellation fee.
   */
  level: number
  bag: string
  refundable?: boolean
  hidden?: boolean
  prompt?: string
  paired?: boolean
  deal?: number
}

/**
 * The extra fields are spread last, so they can override the defaults, including the refundable
 * flag derived from the level.
 */
const product = (
  inventory: number,
  productClass: string,
  name: string,
  level: number,
  bag: string,
  more: Partial<Product> = {},
): Product => ({ inventory, productClass, name, level, bag, refundable: level > 1, ...more })

const HAND_BAGGAGE = 'This fare includes hand baggage only. Do you want to continue?'

/** Inventories: 0 retail, 1, 2, 5 and 6 coupon, 3 defence. */
const products: Record<string, Product[]> = {
  '6E': [
    product(0, 'R', 'SAVER', 1, '15 Kg'),
    product(0, 'J', 'FLEXI PLUS', 1.17, '15 Kg'),
    product(0, 'O', 'SUPER 6E', 1.48, '25 Kg'),
    product(1, 'F', 'CORPORATE', 1.08, '15 Kg'),
    product(2, 'S', 'SME', 1.05, '15 Kg'),
    product(3, 'D', 'DEFENCE', 0.9, '15 Kg'),
    product(5, 'R', 'SAVER', 0.99, '15 Kg'),
    product(5, 'M', 'LITE', 0.91, '', { prompt: HAND_BAGGAGE }),
  ],
  SG: [
    product(0, 'RS', 'SPICESAVER', 1, '15 Kg', { deal: 150 }),
    product(0, 'SF', 'SPICEFLEX', 1.14, '15 Kg'),
    product(0, 'SM', 'SPICEMAX', 1.36, '20 Kg'),
    product(1, 'HR', 'COUPON', 0.97, '15 Kg'),
    product(2, 'CP', 'CORPORATE', 0.9, '15 Kg', { hidden: true }),
    product(3, 'RS', 'DEFENCE', 0.92, '15 Kg'),
    product(5, 'FF', 'FRIENDS AND FAMILY', 0.93, '15 Kg', { paired: true }),
    product(6, 'SA', 'SPICE SALE', 0.95, '15 Kg'),
  ],
  UK: [
    product(0, 'Q', 'ECO VALUE', 1, '15 Kg'),
    product(0, 'M', 'ECO STANDARD', 1.12, '15 Kg'),
    product(0, 'Y', 'ECO FLEXI', 1.45, '20 Kg'),
    product(2, 'Q', 'ECO CORPORATE', 0.99, '15 Kg'),
    product(5, 'N', 'ECO LITE', 0.94, '15 Kg'),
  ],
  QP: [
    product(0, 'EC', 'SAVER', 1, '15 Kg'),
    product(0, 'AV', 'FLEXI', 1.13, '15 Kg'),
    product(6, 'NR', 'SALE', 0.95, '15 Kg'),
  ],
  IX: [
    product(0, 'EC', 'XPRESS VALUE', 1, '15 Kg'),
    product(0, 'FX', 'XPRESS FLEX', 1.15, '20 Kg'),
    product(2, 'EL', 'XPRESS LITE', 0.92, '', { prompt: HAND_BAGGAGE }),
  ],
}

/**
 * Stands in for each carrier that has no list of its own in products.
 */
const otherAirlines = [
  product(0, 'L', 'VALUE', 1, '23 Kg'),
  product(0, 'K', 'CLASSIC', 1.11, '25 Kg', { deal: 250 }),
  product(0, 'Y', 'FLEX', 1.42, '30 Kg'),
  product(3, 'S', 'DEFENCE', 0.93, '25 Kg'),
  product(5, 'T', 'COUPON', 0.97, '23 Kg'),
]

/**
 * A bag given here replaces the product's own. Economy has none, so there the product decides.
 */
const cabins: Record<string, { level: number; bag?: string }> = {
  ECONOMY: { level: 1 },
  PREMIUM_ECONOMY: { level: 1.75, bag: '30 Kg' },
  BUSINESS: { level: 3.6, bag: '40 Kg' },
  FIRST: { level: 6.4, bag: '50 Kg' },
}

const DAY = 24 * 60

/**
 * What a seat costs on an ordinary flight so many days ahead, in rupees: more at short notice and on two days of
 * each week. The low-fare calendar's prices lie near it.
 */
export function dayPrice(origin: string, destination: string, ahead: number): number {
  const from = servedAirport(origin)
  const to = servedAirport(destination)
  // An airport that is not served gives 0, and since later steps multiply, the basic fare becomes
  // 0 too.
  if (!from || !to) return 0
  const kilometres = distance(from, to)
  const price = from.country === to.country ? 1900 + kilometres * 2.3 : 5200 + kilometres * 4.4
  // Read from left to right, so each limit covers only what the earlier ones left: 2 days ahead
  // gives 1.55, 3 days 1.25, 8 days 1.05 and 21 days 0.95.
  const notice = ahead < 3 ? 1.55 : ahead < 8 ? 1.25 : ahead < 21 ? 1.05 : 0.95
  // Counted in days ahead and not by the calendar's weekday: 10 days ahead leaves 3 and is busy,
  // 11 leaves 4 and is not.
  const isBusy = ahead % 7 === 3 || ahead % 7 === 5
  return price * notice * (isBusy ? 1.15 : 1) * (0.88 + seeded(`${origin}${ahead}`) * 0.24)
}

export interface FareQuestion {
  inventory: number
  cabin: string
  /** 0 adult, 1 child, 2 infant: the kinds that travel. */
  passengers: number[]
  student: boolean
  senior: boolean
  /** Days since 1970. */
  today: number
}

/** The fares that one thread sells for a journey, one or both directions; none when it does not sell it. */
export function faresOf(directions: Itinerary[], seed: string, question: FareQuestion): Fare[] {
  // The first segment's carrier stands for the whole journey: it picks the product list and
  // decides on cabins, meals and fare ids.
  const { carrier } = directions[0]![0]!
  const cabin = cabins[question.cabin] ?? cabins.ECONOMY!
  // Cabins above economy exist only on full-service carriers; others sell nothing for them.
  if (cabin.level > 1 && !carrier.fullService) return []
  const price = directions.reduce((sum, journey) => sum + priceOf(journey, question.today), 0)
  const together = directions.length > 1 ? 0.92 : 1
  // The filter makes a new array, so the pushes below do not add student and senior fares to the
  // shared product lists.
  const sold = (products[carrier.code] ?? otherAirlines).filter(
    ({ inventory }) => inventory === question.inventory,
  )
  // Added at the end so that the regular fares keep their index, which their ids, seats and
  // missing prices are derived from.
  if (question.student && question.inventory === 0) sold.push(product(0, 'ST', 'STUDENT', 0.93, '25 Kg'))
  if (question.senior && question.inventory === 0)
    sold.push(product(0, 'SC', 'SENIOR CITIZEN', 0.94, '15 Kg'))
  return sold.map((offered, index): Fare => {
    // A journey price of 4000 for both directions, in BUSINESS (3.6) with a product of level 1.17,
    // gives 4000 * 3.6 * 1.17 * 0.92, rounded to 15500.
    const basic = Math.round(price * cabin.level * offered.level * together)
    const seats = directions.map((_, way) => 1 + Math.floor(seeded(`${seed}${index}${way}`) * 14))
    // Now and then a supplier lists a fare that it has no price for.
    const priced = seeded(`priced ${seed}${index}`) > 0.02 || index === 0
    // An unpriced fare is still listed, with a basic of 0 that makes its other amounts 0 as well.
    // The first fare is exempt from this.
    return {
      // The next flight has a fare of the same id.
      Fare_Id: `${carrier.code}${question.inventory}${index}`,
      Hide_Fare: offered.hidden ?? false,
      Refundable: offered.refundable ?? false,
      FareType: question.inventory === 0 ? 0 : offered.hidden ? 2 : 1,
      ProductClass: offered.productClass,
      ProductClassGroup: offered.name,
      Seats_Available: seats.join('|'),
      Food_onboard: directions.map(() => (carrier.fullService ? 'Free meal' : 'Paid meal')).join('|'),
      Warning: offered.prompt ? 'Hand baggage only' : '',
      PromptMessage: offered.prompt ?? '',
      GSTMandatory: offered.name === 'CORPORATE',
      GST_Allowed: offered.name !== 'LITE',
      RoundTripSpecialFare: offered.paired ?? false,
      Privileges: privileges(offered, cabin.bag),
      DealDetails: offered.deal ? dealsOf(offered.deal) : null,
      FareDetails: question.passengers.map((kind) =>
        fareDetail(kind, priced ? basic : 0, directions, offered, cabin.bag, question.cabin),
      ),
    }
  })
}

function priceOf(journey: Itinerary, today: number): number {
  const [first, last] = [journey[0]!, journey.at(-1)!]
  // Local time at the departure airport in minutes, so that both the hour and the number of days
  // ahead are counted there.
  const clock = first.departure + first.from.zone
  const hour = (clock % DAY) / 60
  // Early and late hours are caught first, so the test for under 10 means 6 to 10.
  const popular = hour < 6 || hour > 21 ? 0.93 : hour < 10 || (hour > 17 && hour < 20) ? 1.1 : 1
  // Each change adds 0.12, and only the time beyond 12 hours counts: one change and 15 hours give
  // 1 + 0.12 + 180 / 20000 = 1.129.
  const changes = 1 + (journey.length - 1) * 0.12 + Math.max(0, length(journey) - 12 * 60) / 20_000
  const ahead = Math.floor(clock / DAY) - today
  // Keyed by flight number and days ahead, without the inventory, so that every thread starts from
  // the same price for a flight and only the product levels set them apart.
  const own = 0.92 + seeded(`${first.number}${ahead}`) * 0.3
  return dayPrice(first.from.code, last.to.code, ahead) * first.carrier.price * popular * changes * own
}

/** The first one applies by itself; the others can be chosen in its place. */
const dealsOf = (value: number) =>
  [
    { DealCode: 'SKYSAVE', value },
    { DealCode: 'BRELLZEST', value: value / 2 },
    { DealCode: 'BVNCF', value: 0 },
  ].map(({ DealCode, value }, index) => ({
    DealCode,
    Deal_Key: `deal-${DealCode}`,
    DealValuePerTransaction: value,
    DealValuePerPax: value,
    DisplayInSearch: !index,
    HiddenDealCode: false,
  }))

const privileges = ({ bag, level, refundable }: Product, cabinBag?: string) => [
  'Cabin bag 7 Kg',
  bag || cabinBag ? `Check-in bag ${cabinBag ?? bag}` : 'No check-in bag',
  level > 1.3 ? 'Free seat and meal' : level > 1.1 ? 'Free standard seat' : 'Seats and meals at a charge',
  refundable ? 'Lower cancellation fee' : 'Cancellation fee applies',
]

/**
 * Breaks the price down for one kind of passenger. A child pays what an adult pays. An adult basic
 * of 5000 on a domestic economy flight, one way, gets 410 airport tax, 250 GST and 99 service fee,
 * in total 5759.
 */
function fareDetail(
  kind: number,
  adultBasic: number,
  directions: Itinerary[],
  offered: Product,
  cabinBag: string | undefined,
  cabin: string,
): FareDetail {
  const legs = directions.flat()
  // A round trip abroad begins and ends in the same country, so each landing is checked as well as
  // the two ends.
  const abroad =
    legs[0]!.from.country !== legs.at(-1)!.to.country || legs.some(({ to }) => to.country !== 'IN')
  // The test of adultBasic keeps an unpriced fare at 0; otherwise an infant would still cost the
  // flat 1500. Abroad an infant pays a tenth, 2000 for 20000.
  const Basic_Amount = kind === 2 ? adultBasic && (abroad ? Math.round(adultBasic / 10) : 1500) : adultBasic
  const airport = adultBasic && kind !== 2 ? (abroad ? 2350 : 410) * directions.length : 0
  const fuel = adultBasic && kind !== 2 && abroad ? Math.round(adultBasic * 0.12) : 0
  const gst = Math.round(Basic_Amount * (cabin === 'ECONOMY' ? 0.05 : 0.12))
  // Fuel is part of this sum and is shown again as YQ_Amount, so adding that field to the total
  // would count it twice.
  const AirportTax_Amount = airport + fuel + gst
  const Service_Fee_Amount = adultBasic && kind !== 2 ? 99 : 0
  const Gross_Commission = Math.round(Basic_Amount * 0.012)
  const { charges, changes } = penalties(directions, offered, abroad)
  return {
    PAX_Type: kind,
    Currency_Code: 'INR',
    Total_Amount: Basic_Amount + AirportTax_Amount + Service_Fee_Amount,
    Basic_Amount,
    AirportTax_Amount,
    YQ_Amount: fuel,
    GST: 0,
    Trade_Markup_Amount: 0,
    Service_Fee_Amount,
    ServiceFee_Markup_Amount: 0,
    Gross_Commission,
    Net_Commission: Math.round(Gross_Commission * 0.95),
    TDS: Math.round(Gross_Commission * 0.05),
    AirportTaxes: [
      { Tax_Code: 'IN', Tax_Amount: airport },
      { Tax_Code: 'YQ', Tax_Amount: fuel },
      { Tax_Code: 'K3', Tax_Amount: gst },
    ],
    FareClasses: legs.map(() => ({
      Class_Code: offered.productClass,
      Class_Desc: `${offered.name}-${cabin.replace('_', ' ')}`,
    })),
    Free_Baggage: { Hand_Baggage: '7 Kg', Check_In_Baggage: kind === 2 ? '' : (cabinBag ?? offered.bag) },
    CancellationCharges: charges,
    RescheduleCharges: changes,
  }
}

/** Full-service airlines leave their rules out of the answer: the client asks for them when needed. */
function penalties(directions: Itinerary[], { level }: Product, abroad: boolean) {
  if (directions[0]![0]!.carrier.fullService) return { charges: [], changes: [] }
  // Rounded to steps of 50: a domestic fare of level 1.17 gives 3500 * 0.75 = 2625, which becomes
  // 2650.
  const fee = Math.round(((abroad ? 6500 : 3500) * (level > 1.3 ? 0.2 : level > 1.1 ? 0.75 : 1)) / 50) * 50
  // Both directions are listed, whichever the flight goes.
  const rows = (values: string[]) =>
    [false, true].flatMap((Return_Flight) =>
      values.map((Value, row): Penalty => ({
        Return_Flight,
        DurationFrom: [0, 4, 4][row]!,
        DurationTypeFrom: row === 2 ? 1 : 0,
        DurationTo: [4, 4, 365][row]!,
        DurationTypeTo: row === 0 ? 0 : 1,
        ValueType: 0,
        Value,
        AddToPenalty: false,
        OnlineServiceFee: 300,
        OfflineServiceFee: 500,
      })),
    )
  // Each list needs three values, matched by position to the time windows in rows. The smallest
  // fee is 700, which leaves 200 for the last charge but would make the last change -50, hence the
  // floor at 0.
  return {
    charges: rows(['N/A', String(fee), String(fee - 500)]),
    changes: rows(['N/A', String(fee - 250), String(Math.max(0, fee - 750))]),
  }
}
