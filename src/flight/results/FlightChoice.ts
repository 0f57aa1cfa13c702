import { CL } from '@/localisation/localisation'
import { CheckAirCraftType } from '@/refdata/aircraft'
import { loadAirports } from '@/refdata/airports'
import { PushEventMessage } from '../flight_events'
import { isOrderKept } from '@/payment/orders'
import type { Shell } from '@/shell/shell'
import { createFlightBooking, writeFlightBooking, type FlightBooking, type Trip } from '../flight_booking'
import { cityOf } from '../flight_texts'
import type { FlightCard } from '../search/flight_records'
import type { SearchCriteria } from '../search_form/search_criteria'
import { bookingAlertIds } from './BookingAlerts'
import {
  CheckChangeTerminal,
  CheckGroupFare,
  departsTooEarly,
  unpairedFares,
  type ChosenCard,
  type Timed,
} from './choice_checks'

const TERMINAL_CHANGE =
  'You are booking a connecting flight with a change of terminal at the connecting station. Please plan your travel accordingly'

const SURFACE_NOTICE = [
  'We noticed that your selected itinerary includes a segment ({places}) that is not operated by a flight but by an alternate mode of transport, such as a bus or train. This is a standard practice by certain airlines under their code-share agreements to ensure better connectivity.',
  'What does this mean for you?',
  '1. This segment is included in your ticket and is fully coordinated by the airline.',
  '2. The bus / train will connect you seamlessly from a major airport to a nearby city (or vice versa).',
  '3. Complete travel details, such as departure time, boarding location, and operator, will be provided in your booking confirmation.',
  'Why choose this?',
  'This arrangement is a standard Global Practice by Leading Airlines for your convenience, offering a hassle-free journey to your Final destination as part of a single ticket, without needing to book separate transport.',
]

type Journey = Pick<FlightCard, 'Segments'>

/** Asks about journeys that go by bus or train in part; true when there is none or the traveller agrees. */
export async function confirmSurface({ dialogs }: Shell, journeys: readonly Journey[]): Promise<boolean> {
  if (!CheckAirCraftType(journeys.map(({ Segments }) => Segments))) return true
  const segment = journeys.flatMap(({ Segments }) => Segments).find((one) => CheckAirCraftType([[one]]))!
  const places = `${cityOf(segment.Origin_City)} - ${cityOf(segment.Destination_City)}`
  const text = SURFACE_NOTICE.map((paragraph) => CL(paragraph, { places })).join('\n\n')
  return dialogs.ask({ text, kind: 'aircraft' })
}

/** Says that a flight picked for a round trip changes the terminal on its way. */
export function tellTerminalChange({ dialogs }: Shell, { Segments }: Journey) {
  if (CheckChangeTerminal(Segments)) void dialogs.ask({ text: TERMINAL_CHANGE, cancel: null })
}

/** What comes of the flights that a traveller picks: the record of a booking, and the way to its screen. */
export class FlightChoice {
  private taking = false

  constructor(
    private readonly shell: Shell,
    private readonly ProcessID: string,
  ) {}

  /**
   * Keeps the flights picked so far. Nothing, after saying so, when the phone has no room for them, or after showing what
   * another tab has ordered with the flights that were chosen here before.
   */
  async keep(trips: Trip[], criteria: SearchCriteria): Promise<FlightBooking | undefined> {
    const { platform, dialogs, root } = this.shell
    if (isOrderKept(platform.local, this.ProcessID)) {
      this.shell.LoadPage(`FlightBooking/refno=${this.ProcessID}`)
      return undefined
    }
    const airports = await loadAirports()
    const record = createFlightBooking(this.ProcessID, criteria, trips, airports, root.CurrencySymbol)
    if (writeFlightBooking(platform.local, record)) return record
    void dialogs.tellNoRoom('booking')
    return undefined
  }

  /** Books the picked flights on the booking screen. False when they are not taken, and the page stays. */
  async book(...picked: Parameters<FlightChoice['take']>): Promise<boolean> {
    if (!(await this.take(...picked))) return false
    // The page is left: nothing else is taken from it.
    this.taking = true
    this.shell.LoadPage(`FlightBooking/refno=${this.ProcessID}`)
    return true
  }

  /**
   * Keeps the picked flights for a booking, once everything about them has been asked. `compared`: they come from the
   * dialog in which their fares were compared. False when they are not taken.
   */
  async take(trips: ChosenCard[], criteria: SearchCriteria, compared = false): Promise<boolean> {
    if (this.taking) return false
    this.taking = true
    return this.takeToBooking(trips, criteria, compared).finally(() => (this.taking = false))
  }

  /** The picked flights as they are on offer, or nothing when they cannot be taken: the traveller knows why. */
  async offered(trips: ChosenCard[], criteria: SearchCriteria): Promise<ChosenCard[] | undefined> {
    const { shell } = this
    const roundTrip = criteria.tripType === 'ROUNDTRIP'
    if (roundTrip && !(await confirmSurface(shell, trips))) return undefined
    if (!(roundTrip ? this.fitTogether(trips, criteria) : this.followEachOther(trips))) return undefined
    const offered = trips.flatMap((trip) => CheckGroupFare(trip) ?? [])
    if (offered.length === trips.length) return offered
    void shell.dialogs.tell('This fare is no longer on offer. Please choose another one.')
    return undefined
  }

  private async takeToBooking(trips: ChosenCard[], criteria: SearchCriteria, compared: boolean) {
    const { shell } = this
    const offered = await this.offered(trips, criteria)
    if (!offered) return false
    // No airline has been asked yet.
    const chosen = offered.map((trip) => ({
      ...trip,
      BookingAlertIds: bookingAlertIds([], criteria.tripType, trip.TripIndex),
    }))
    const record = await this.keep(chosen, criteria)
    if (!record) return false

    // The legs of a multi-city trip were picked one by one: their bar leads straight on.
    const straight = criteria.tripType === 'MULTICITY' && !criteria.multiCityFare && !compared
    if (!straight) {
      if (!(await this.ProceedBook(chosen, criteria.tripType === 'ROUNDTRIP'))) return false
      PushEventMessage(shell, 'FlightBooking', record)
    }
    return true
  }

  /** Whether two flights make a round trip; says why not. */
  private fitTogether(trips: ChosenCard[], { legs, returnDate }: SearchCriteria): boolean {
    const { dialogs } = this.shell
    if (departsTooEarly(trips, legs[0].date === returnDate)) {
      void dialogs.tell(
        'Selected return flight departs before the arrival of onward flight . Please select some other flight',
      )
      return false
    }
    const unpaired = unpairedFares(trips)
    if (unpaired) dialogs.ShowError(unpaired)
    return !unpaired
  }

  /** Whether the legs of a journey can be flown one after the other; says why not. */
  followEachOther(trips: readonly Timed[]): boolean {
    const overlap = trips.some((trip, leg) => leg > 0 && departsTooEarly([trips[leg - 1]!, trip], false))
    if (overlap)
      void this.shell.dialogs.tell(
        'One of your flights departs before the arrival of the flight before it. Please select some other flight',
      )
    return !overlap
  }

  /** Asks what the chosen fares want to be confirmed, and about a change of terminal. */
  private async ProceedBook(trips: ChosenCard[], roundTrip: boolean): Promise<boolean> {
    const { dialogs } = this.shell
    const prompts = new Set(trips.map(({ SelectedFare }) => SelectedFare.PromptMessage))
    for (const text of prompts) if (text && !(await dialogs.ask({ text, formatted: true }))) return false
    // The flights of a round trip were asked about when they were picked.
    const changes = !roundTrip && trips.some(({ Segments }) => CheckChangeTerminal(Segments))
    return !changes || dialogs.ask({ text: TERMINAL_CHANGE })
  }
}
