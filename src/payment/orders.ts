import { dateCL } from '@/localisation/localisation'
import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import { isFromWallet, type PaymentBase } from './payment_base'
import { flowOf } from './payment_flows'
import type { PaymentOutcome } from './payment_outcome'

/**
 * What has been blocked or filed and is to be paid, from the agency's answer until its outcome is known and told. It is
 * kept in storage, and everything reads it there: paying, another attempt, confirming, home, another tab. Whatever
 * breaks off in between, nothing is paid twice and nothing that was paid is forgotten.
 */
export interface Order<Details = unknown> {
  /** Reference, amounts with their currency, contact, and the mode that pays. */
  base: PaymentBase
  /** Which one of its kind, for people: "DEL - BOM, 15 Feb 2027". */
  title: string
  /** What is bought, by which it is known again: the reference is a new one at every blocking. */
  purchase: string
  /** Who was signed in; empty for a guest, whose orders are everybody's on this phone. */
  owner: string
  /** What confirming it needs. */
  details?: Details
  /** Milliseconds since 1970, as all its times. */
  orderedAt: number
  /** The agency gives it up if nobody has paid by then. */
  lapsesAt: number
  /** The payment has begun. */
  startedAt?: number
  /** The payment is made outside the client, and the address brings its result. */
  leaves?: boolean
  /** What the card checkout gave for the money, until the agency's server has checked it. */
  proof?: CardProof
  /** How the payment stands. Absent until something is known. */
  outcome?: PaymentOutcome
  /** The user has been told how the payment ended. */
  seen?: boolean
  /** When the agency was asked last to confirm the order: it may have done so. */
  asked?: number
  /** What came of that. */
  answer?: unknown
  /** Nothing is left to do since then. */
  endedAt?: number
}

/** An order's title for people, who may have chosen another language since: only its date is ours. */
export const shownTitle = ({ title }: Order) => title.replace(/\d\d \w{3} \d{4}$/, (date) => dateCL(date))

/** As the agency's server wants to check it. */
export interface CardProof {
  Order_ID: string
  Payment_ID: string
  Signature_ID: string
  TravelType?: string
  PaymentTypeCode?: string
}

const PREFIX = 'Order_'
const DAY = 86_400_000
/** Longer than a bank needs to settle what was left open. */
const OPEN_FOR = 60 * DAY
/** What is done can be looked at again, and is not bought again without a question. */
const KEPT_FOR = DAY

export const idOf = ({ base }: Pick<Order, 'base'>) => base.Header.ProcessId

export const readOrder = <Details>(store: KeyStore, processId: string) =>
  readRecord<Order<Details>>(store, PREFIX + processId)

export const writeOrder = (store: KeyStore, order: Order) => writeRecord(store, PREFIX + idOf(order), order)

/** Notes something about an order on record; false when there is none, or no room. */
export function noteOrder(store: KeyStore, processId: string, change: Partial<Order>): boolean {
  const order = readOrder(store, processId)
  return order !== null && writeOrder(store, { ...order, ...change })
}

export const forgetOrder = (store: KeyStore, processId: string) => store.remove(PREFIX + processId)

/** Nothing is left to do for it. The gateway's answer and what confirming needed are nobody's business any more. */
export function endOrder(store: KeyStore, processId: string, now: number) {
  const { outcome } = readOrder(store, processId) ?? {}
  const settled = outcome && 'data' in outcome ? { ...outcome, data: '' } : outcome
  noteOrder(store, processId, { endedAt: now, outcome: settled, proof: undefined, details: undefined })
}

/**
 * Another one is ordered in its place: nobody was debited for it, as far as the user knows. It keeps what confirming it
 * needs, since its payment may come back all the same.
 */
export const giveUp = (store: KeyStore, processId: string, now: number) =>
  noteOrder(store, processId, { endedAt: now })

export const isGivenUp = (order: Order) => Boolean(order.endedAt) && !isReceived(order) && !order.answer

/** The money may be on its way or has arrived: from then on the result screen tells how it stands. */
export const isBegun = ({ startedAt, outcome }: Order) => Boolean(startedAt) && outcome?.kind !== 'unpaid'

/** Under payment or done with: the screens that booked it change nothing any more, and its result is shown instead. */
export const isPastChanging = (order: Order) => isBegun(order) || Boolean(order.endedAt)

/** By which bank and agency know the money, once it is given at a checkout. */
export const paymentIdOf = ({ proof, outcome }: Order) =>
  proof?.Payment_ID ?? (outcome && 'paymentId' in outcome ? outcome.paymentId : undefined)

/** The money has arrived, checked or not: it is never asked for again. */
export const isReceived = (order: Order) => order.outcome?.kind === 'paid' || Boolean(paymentIdOf(order))

/** No other tab has gone further with an order since it was known like this: paid it, or begun anew. */
export const isUnchanged = (order: Order | null, known: Order): order is Order =>
  order !== null &&
  !order.endedAt &&
  !isReceived(order) &&
  order.base.BookRefNo === known.base.BookRefNo &&
  (!isBegun(order) || order.startedAt === known.startedAt)

export const isLapsed = (order: Order, now: number) => !isBegun(order) && now >= order.lapsesAt

/** Something is left to do for it: to pay, to learn how that ended, or to have it confirmed. */
export const isOpen = (order: Order, now = Date.now()) =>
  !order.endedAt && !isLapsed(order, now) && !isLeft(order) && now - order.orderedAt < OPEN_FOR

/** It was not paid, the user knows, and nothing is reserved that waits for another attempt. */
const isLeft = (order: Order) => !isBegun(order) && order.seen === true && !flowOf(order.base)?.reserves

/**
 * The agency has refused it to the wallet, the user knows, and nothing is reserved that waits for another attempt. Only the
 * wallet's statement tells more: the same is not paid again without a question, but nobody is reminded of it.
 */
export const isRefused = ({ base, outcome, seen }: Order) =>
  isFromWallet(base) && outcome?.kind === 'unknown' && seen === true && !flowOf(base)?.reserves

/** The order of a flow, while something is left to do for it. */
export function readOpenOrder(store: KeyStore, processId: string, now = Date.now()): Order | null {
  const order = readOrder(store, processId)
  return order && isOpen(order, now) ? order : null
}

/** Whether the records of this flow are still needed for its order. */
export function isOrderKept(store: KeyStore, processId: string, now = Date.now()): boolean {
  const order = readOrder(store, processId)
  return order !== null && !isForgotten(order, now)
}

export const isForgotten = (order: Order, now: number) =>
  order.endedAt ? now - order.endedAt > KEPT_FOR : !isOpen(order, now)

/** Forgets the orders that nobody comes back to. */
export function clearOrders(store: KeyStore, now: number) {
  for (const order of allOrders(store)) if (isForgotten(order, now)) forgetOrder(store, idOf(order))
}

/** What has been confirmed is the agency's to show from now on; what is paid and not confirmed still has to be told. */
export function forgetConfirmed(store: KeyStore, owner: string) {
  for (const order of allOrders(store)) {
    const { state } = (order.answer ?? {}) as { state?: string }
    if (order.owner === owner && state === 'confirmed') forgetOrder(store, idOf(order))
  }
}

/** Whoever ordered it, newest first. */
export function allOrders(store: KeyStore): Order[] {
  return store
    .keys()
    .filter((key) => key.startsWith(PREFIX))
    .map((key) => readRecord<Order>(store, key))
    .filter((order) => order !== null)
    .sort((one, other) => timeOf(other) - timeOf(one))
}

const timeOf = ({ startedAt, orderedAt }: Order) => startedAt ?? orderedAt
