import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { PaymentBase } from './payment_base'
import { flowOf, paymentFlows, type FlowName } from './payment_flows'
import type { PaymentOutcome } from './payment_outcome'

/**
 * A payment from its start until its product has used the result. It is kept in storage, so that a client that
 * was closed, reloaded or cut off in the middle finds the payment again and never takes it twice.
 */
export interface RunningPayment {
  base: PaymentBase
  /** Milliseconds since 1970. */
  startedAt: number
  /** What the card checkout gave for the money, until the agency's server has checked it. */
  proof?: CardProof
  /** Absent until something is known. */
  outcome?: PaymentOutcome
  /** The user has been told how it ended, and nothing is left to do. */
  seen?: boolean
}

/** As the agency's server wants to check it. */
export interface CardProof {
  Order_ID: string
  Payment_ID: string
  Signature_ID: string
  TravelType?: string
  PaymentTypeCode?: string
}

const PREFIX = 'RunningPayment_'
/** Sixty days: longer than a bank needs to settle what was left open. */
const KEPT_FOR = 60 * 86_400_000

/** Every payment that has begun and has no final result, or whose result no product has used yet. Newest first. */
export function openPayments(store: KeyStore, now = Date.now()): RunningPayment[] {
  return allPayments(store).filter((payment) => isOpen(payment, now))
}

/** Whether this flow's record is still needed for a payment. */
export function isPaymentOpen(store: KeyStore, processId: string, now = Date.now()): boolean {
  const payment = readPayment(store, processId)
  return payment !== null && isOpen(payment, now)
}

/** By which bank and agency know the money, once it is given at a checkout. */
export const paymentIdOf = ({ proof, outcome }: RunningPayment) =>
  proof?.Payment_ID ?? (outcome && 'paymentId' in outcome ? outcome.paymentId : undefined)

/** The money has arrived, checked or not: it is never asked for again. */
export const isReceived = (payment: RunningPayment) =>
  payment.outcome?.kind === 'paid' || Boolean(paymentIdOf(payment))

export const readPayment = (store: KeyStore, processId: string) =>
  readRecord<RunningPayment>(store, PREFIX + processId)

/** A flow's payment, for a process id or booking reference where one is given: the newest that was not seen yet. */
export function latestPayment(store: KeyStore, flow: FlowName, of?: string): RunningPayment | null {
  const isWanted = ({ base }: RunningPayment) =>
    flowOf(base) === paymentFlows[flow] &&
    (!of || base.Header.ProcessId === of || isSameReference(base.BookRefNo, of))
  const payments = allPayments(store).filter(isWanted)
  return payments.find(({ seen }) => !seen) ?? payments[0] ?? null
}

/** The payment that has already begun for the same purchase, if there is one. */
export const earlierPayment = (store: KeyStore, base: PaymentBase, now = Date.now()) =>
  openPayments(store, now).find((payment) => isSamePurchase(payment.base, base)) ?? null

/** Keeps a payment that is about to begin, in place of an earlier one for the same purchase. */
export function beginPayment(store: KeyStore, payment: RunningPayment): boolean {
  if (!writePayment(store, payment)) return false
  const { ProcessId } = payment.base.Header
  const others = allPayments(store).filter(({ base }) => base.Header.ProcessId !== ProcessId)
  for (const { base, startedAt } of others)
    if (isSamePurchase(base, payment.base) || payment.startedAt - startedAt > KEPT_FOR)
      finishPayment(store, base.Header.ProcessId)
  return true
}

export const writePayment = (store: KeyStore, payment: RunningPayment) =>
  writeRecord(store, PREFIX + payment.base.Header.ProcessId, payment)

/** The product has what it paid for, or has given the payment up: nothing more is kept of it. */
export const finishPayment = (store: KeyStore, processId: string) => store.remove(PREFIX + processId)

function allPayments(store: KeyStore): RunningPayment[] {
  return store
    .keys()
    .filter((key) => key.startsWith(PREFIX))
    .map((key) => readRecord<RunningPayment>(store, key))
    .filter((payment) => payment !== null)
    .sort((one, other) => other.startedAt - one.startedAt)
}

const isOpen = ({ outcome, startedAt }: RunningPayment, now: number) =>
  outcome?.kind !== 'unpaid' && now - startedAt < KEPT_FOR

const isSamePurchase = (one: PaymentBase, other: PaymentBase) =>
  one.Header.ProcessId === other.Header.ProcessId ||
  (flowOf(one) === flowOf(other) && isSameReference(one.BookRefNo, other.BookRefNo))

/** People write references in either case. */
const isSameReference = (one: string, other: string) =>
  String(one).toUpperCase() === String(other).toUpperCase()
