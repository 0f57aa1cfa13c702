import { markRaw } from 'vue'
import { Controller } from '@/shell/screen'
import type { ResultListCtrl } from '../results/ResultListCtrl'
import type { FlightCard, SearchRun } from './flight_records'

/** Taps that were aimed at the list as it was before it changed by itself. */
const SETTLING = 400

/**
 * Lists flights as they come in. The first answer is shown at once. What comes later waits behind a notice, so
 * that nothing moves under the thumb; when all have answered and the traveller has not touched the list yet, it
 * is taken in.
 */
export class ArrivingFlights extends Controller {
  /** The list has just changed by itself: a tap now would hit what was not meant. */
  settling = false
  private listed: SearchRun | null = null
  private touched = false

  constructor(private readonly results: Pick<ResultListCtrl, 'show' | 'renew' | 'matching' | 'latest'>) {
    super()
  }

  /** Flights that wait and pass the filters, and whether some on show have got better fares. */
  get waiting() {
    const { listed, results } = this
    const { latest } = results
    if (!latest || !listed || latest === listed) return { flights: 0, fares: false }
    return compare(results.matching(latest), results.matching(listed))
  }

  receive(run: SearchRun) {
    const { listed, results } = this
    results.latest = markRaw(run)
    const another = run.token !== listed?.token
    if (another) this.touched = false
    if (another || !hasFlights(listed!)) return this.ShowAll()
    if (run.complete && !this.touched) {
      this.settling = true
      setTimeout(() => (this.settling = false), SETTLING)
      return this.ShowAll()
    }
    // The discounts of all fares are known at the end.
    if (run.complete) results.renew(run)
  }

  /** The traveller is busy with the list. */
  touch() {
    this.touched = true
  }

  ShowAll() {
    const { latest } = this.results
    if (!latest) return
    this.listed = latest
    this.results.show(latest)
  }
}

const hasFlights = (run: SearchRun) => run.onward.length + run.return.length > 0

function compare(found: readonly FlightCard[], listed: readonly FlightCard[]) {
  const price = ({ SelectedFare }: FlightCard) => SelectedFare.FareDetails[0]!.OrderFareAmount!
  const shown = new Map(listed.map((card) => [card.Card_Key, price(card)]))
  return {
    flights: found.filter(({ Card_Key }) => !shown.has(Card_Key)).length,
    fares: found.some((card) => price(card) < (shown.get(card.Card_Key) ?? 0)),
  }
}
