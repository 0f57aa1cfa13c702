/*
 * Answers what a fare allows and what a change or cancellation costs. The first two letters of the
 * fare's id choose a prepared answer from `byAirline`, and the tables in it are built once by
 * `penalties` when the module loads. The full text of the rules is the same for all bookings.
 */
import type { Penalty } from '@/flight/search/flight_records'
import type { Actions } from '../agency'
import { noAnswer, refused, success } from '../answers'
import type { World } from '../world'

const AMOUNT = 0
const PERCENTAGE = 1

/** Windows before the departure, each with its penalty, for both directions. */
function penalties(ValueType: number, values: string[], more: Partial<Penalty> = {}): Penalty[] {
  // From, its type, to, its type. Each window starts where the one before ends; the second runs
  // from 4 of type 0 to 3 of type 1, so it is not reversed.
  const windows = [
    [0, 0, 4, 0],
    [4, 0, 3, 1],
    [3, 1, 365, 1],
  ]
  // Three values give six penalties: three for the way out, then three for the way back.
  return [false, true].flatMap((Return_Flight) =>
    values.map((Value, row) => {
      // There are three windows, so a fourth value would throw here.
      const [DurationFrom, DurationTypeFrom, DurationTo, DurationTypeTo] = windows[row]!
      return {
        Return_Flight,
        DurationFrom: DurationFrom!,
        DurationTypeFrom: DurationTypeFrom!,
        DurationTo: DurationTo!,
        DurationTypeTo: DurationTypeTo!,
        ValueType,
        Value,
        AddToPenalty: false,
        OnlineServiceFee: 300,
        OfflineServiceFee: 500,
        ...more,
      }
    }),
  )
}

const inAmounts = {
  CancellationCharges: penalties(AMOUNT, ['N/A', '4500', '3500']),
  RescheduleCharges: penalties(AMOUNT, ['N/A', '3250.50', '0']),
}

/**
 * Values are text and need not be numbers, as "null" here and "N/A" above show.
 */
const inPercent = {
  CancellationCharges: penalties(PERCENTAGE, ['100', '50', 'null']),
  RescheduleCharges: penalties(PERCENTAGE, ['100', '25', '0']),
}

const withFee = {
  CancellationCharges: penalties(AMOUNT, ['9000', '6000', '4000'], { AddToPenalty: true }),
  RescheduleCharges: [],
}

/** What the agency finds out about the penalties of an airline's fares (see the README). */
const byAirline: Record<string, () => ReturnType<Actions[string]>> = {
  // Functions, so that each call gets an answer of its own: the body of a response can be read
  // just once.
  UK: () => success(inPercent),
  EK: () => success(withFee),
  QR: () => success({ CancellationCharges: [], RescheduleCharges: [] }),
  EY: () => refused('The airline gives no rules for this fare.'),
  GF: noAnswer,
}

export default function flightRuleActions(world: World): Actions {
  return {
    async 'FlightSearch/AirlineChangrRule'({ body }) {
      await world.pause(700)
      return byAirline[String(body.FareId).slice(0, 2)]?.() ?? success(inAmounts)
    },
    async 'FlightHistory/FareRule'() {
      await world.pause(700)
      const FareRuleDesc =
        '<p><b>CANCELLATIONS</b><br>Any time: charge applies.</p><p><b>CHANGES</b><br>Before departure only.</p>'
      return success({ RuleRemarks: 'Fare rules of the airline', FareRules: [{ FareRuleDesc }] })
    },
  }
}
