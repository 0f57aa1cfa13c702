/** What a plan of insurance covers, for each category. The policy itself is the insurer's. */
interface PlanDetails {
  title: string
  /** One sum, or the lowest and the highest. */
  sums: readonly number[]
  /**
   * Either FIXED or AS_PER_ACTUAL in the table below.
   */
  benefit: string
  conditions: string
  covered: readonly string[]
  excluded: readonly string[]
}

/**
 * Goes with the four plans that name one sum; the two with a range of sums use the other text.
 */
const FIXED = 'Fixed'
const AS_PER_ACTUAL = 'Fixed & Indemnity (As Per Actual)'

/**
 * Each of these six sentences stands in one of the single plans and again in PLAN6, so a new
 * wording reaches both. A benefit that is added to a single plan has to be added to PLAN6 by hand,
 * as that one covers what the others cover.
 */
const delay = 'Your flight leaves later than the policy allows.'
const missed = 'You miss your flight because of an accident or a breakdown on the way to the airport.'
const givenUp = 'You have to give up the journey because you or a close relative fall seriously ill.'
const cancelled = 'The airline cancels your flight and does not offer you another one in time.'
const accident = 'An accident or a sudden illness during the journey.'
const baggage = 'Checked-in baggage that is lost or arrives late.'

/**
 * All six plans exclude this. The three reasons below belong to some of them: ownWish to PLAN3,
 * PLAN4 and PLAN6, late to PLAN2 and PLAN6, illness to PLAN5 and PLAN6.
 */
const knownBefore = 'Anything that was known before the insurance was bought.'
const ownWish = 'A journey that you change or give up by your own wish.'
const late = 'Arriving late at the airport without a cause that the policy names.'
const illness = 'Illnesses that you had before the journey.'

/**
 * The keys are values of CategoryCode, and a code outside PLAN1 to PLAN6 finds undefined. The sums
 * of PLAN6 span those of the others: 1000 is the sum of PLAN1, 500000 the highest of PLAN5.
 */
export const planDetails: Record<string, PlanDetails> = {
  PLAN1: {
    title: 'Flight Delays',
    sums: [1000],
    benefit: FIXED,
    conditions: 'The airline has to confirm the delay in writing.',
    covered: [delay],
    excluded: [knownBefore, 'Delays that the airline announced a day before the flight or earlier.'],
  },
  PLAN2: {
    title: 'Missed Flight',
    sums: [3000],
    benefit: FIXED,
    conditions: 'Keep a proof of what held you up, and of your ticket.',
    covered: [missed],
    excluded: [knownBefore, late],
  },
  PLAN3: {
    title: 'Trip Cancellation',
    sums: [5000],
    benefit: FIXED,
    conditions: 'The flight has to be cancelled before it leaves.',
    covered: [givenUp],
    excluded: [knownBefore, ownWish],
  },
  PLAN4: {
    title: 'Airline Cancellation',
    sums: [2000],
    benefit: FIXED,
    conditions: 'The airline has to confirm the cancellation in writing.',
    covered: [cancelled],
    excluded: [knownBefore, ownWish],
  },
  PLAN5: {
    title: 'Standard Benefits',
    sums: [5000, 500000],
    benefit: AS_PER_ACTUAL,
    conditions: 'Keep all bills: expenses are paid as they were, up to the sum insured.',
    covered: [accident, baggage],
    excluded: [knownBefore, illness],
  },
  PLAN6: {
    title: 'Combined Benefits',
    sums: [1000, 500000],
    benefit: AS_PER_ACTUAL,
    conditions: 'Keep all bills: expenses are paid as they were, up to the sum insured.',
    covered: [delay, missed, givenUp, cancelled, accident, baggage],
    excluded: [knownBefore, ownWish, late, illness],
  },
}
