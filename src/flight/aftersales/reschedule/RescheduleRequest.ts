/*
 * Collects which flights of a ticket move, to which day and for whom, and turns that into a search
 * for replacement flights. `openFor` has to succeed first, because the later steps read the
 * record, the PNR and the two lists that it sets. `SubmitTicketReschedule` then has
 * `rescheduleFault` check the choice, posts the search and passes a good answer to `showFlights`,
 * which keeps the flights on the device and opens the results page. A failed search can instead
 * lead to a repeat with consent, or switch on `ShowOfflineResBtn`, after which searches go out
 * with `InstaReschedule` false.
 */
import { CL } from '@/localisation/localisation'
import { isOfFlow } from '@/payment/find_orders'
import { clearFlowStep } from '@/shell/page_flow'
import { isEarlier, longDate, serverDate } from '@/shell/dates'
import { Controller } from '@/shell/screen'
import { isUndecided } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { minutesBetween } from '../../search/journey_time'
import { flies, permissionsOf } from '../../ticket/ticket_facts'
import type { FlightTicketRecord, TicketPassenger, TicketPnr } from '../../ticket/ticket_record'
import { flownDepartures, heldServices } from '../chosen_flights'
import {
  isSpecialRoundTrip,
  leavesInfantAlone,
  nothingLeft,
  partsOf,
  passengersOf,
  selectedEntries,
  type TicketPart,
  type TicketTraveller,
} from '../ticket_selection'
import { openChanges } from '../ticket_change'
import { changePath } from './reschedule_payment'
import { writeReschedule, type RescheduleSearchAnswer } from './reschedule_record'

/** A flight that may move, with its new day: "DD/MM/YYYY", empty until picked. */
export type MovingPart = TicketPart & { RescheduleDate: string }

/** Which flights of a ticket move to which day, and who flies them: the question that finds new flights. */
export class RescheduleRequest extends Controller {
  open = false
  parts: MovingPart[] = []
  passengers: TicketTraveller[] = []
  /** The airline takes no change online: the agency's staff see to it. */
  ShowOfflineResBtn = false
  /** Which ticket it is about, once it has been opened. */
  record!: FlightTicketRecord
  /**
   * Must be the very object held in `record.AirPNRDetails`: `otherParts` leaves it out by
   * identity, so a copy would make the ticket's own flights count as those of another ticket.
   */
  pnr!: TicketPnr

  constructor(
    private readonly shell: Shell,
    private readonly ProcessID: string,
  ) {
    super()
  }

  /** "Re-Issue" */
  openFor(record: FlightTicketRecord, pnr: TicketPnr) {
    const { shell } = this
    // Nothing is changed again before it is known what became of an earlier change.
    const open = openChanges(shell, record.Booking_RefNo).find(isOfFlow('reschedule'))
    // Returning here or at the queue check leaves the record and lists of the previously opened
    // ticket in place.
    if (open) return shell.LoadPage(changePath(open))
    // One queued segment in any flight is enough to block the whole PNR.
    const isQueued = pnr.Flights.some(({ Segments }) =>
      Segments.some(({ Status }) => Status === 'ToReschedule'),
    )
    if (isQueued) return shell.dialogs.ShowError('Passenger already in Reschedule Queue for the selected PNR')
    this.record = record
    this.pnr = pnr
    // Each part is spread into a new object, so the date belongs to this request and starts as not
    // picked.
    this.parts = partsOf(record, pnr).map((part) => ({ ...part, RescheduleDate: '' }))
    this.passengers = passengersOf(record, pnr, shell.isAgent)
    const nothing = nothingLeft(this.parts, this.passengers)
    if (nothing) return void shell.dialogs.tell(nothing)
    // The controller serves one ticket after another, so the last ticket's offline state must not
    // carry over.
    this.ShowOfflineResBtn = false
    this.open = true
  }

  /** Infants and what was booked beside the flight need the agency's staff. */
  private get InstaReschedule() {
    return (
      permissionsOf(this.pnr).InstaRescheduleAllowed &&
      !this.ShowOfflineResBtn &&
      this.passengers.every(({ PaxType, SSRDetails }) => PaxType !== 'Infant' && !SSRDetails.length)
    )
  }

  /** What whoever changes flies with the other tickets of the booking. */
  private get otherParts() {
    const { record, pnr, passengers } = this
    // One ticked passenger who still flies on another ticket brings in the flights of that whole
    // ticket.
    const isChanging = ({ Pax_Id, TicketStatus }: TicketPassenger) =>
      flies(TicketStatus) &&
      passengers.some(({ PassengerID, Selected }) => Selected && PassengerID === Pax_Id)
    return record.AirPNRDetails.filter(
      (other) => other !== pnr && other.PAXTicketDetails.some(isChanging),
    ).flatMap((other) => partsOf(record, other))
  }

  /** All that is flown, in its order: nothing in the place of a flight that changes. */
  private get journey() {
    // Holds the same objects as `parts`. Filtering and sorting below copy the arrays but not their
    // elements, so `includes` still recognises a moving flight. With the second of three flights
    // moving, the result is segments, null, segments.
    const moving: TicketPart[] = this.parts.filter(({ Selected }) => Selected)
    return [...this.parts, ...this.otherParts]
      .filter(({ segments }) => flies(segments[0]!.Status))
      .toSorted((one, other) => minutesBetween(departureOf(other), departureOf(one)))
      .map((part) => (moving.includes(part) ? null : { Segments: part.segments }))
  }

  async SubmitTicketReschedule(OkToReschedule = false): Promise<void> {
    const { shell, parts, passengers, record, pnr, ProcessID: processId } = this
    // The other tickets take part in the check, so a new day cannot jump past a flight booked
    // separately.
    const fault = rescheduleFault(parts, passengers, this.otherParts)
    if (fault) return shell.dialogs.ShowError(fault)
    // Read once before the request: the same value is sent, decides how a failure is handled, and
    // is stored with the flights.
    const { InstaReschedule } = this
    const { Retailer_Id: RetailerId, Sub_Retailer_Id: SubRetailerId } = record.RetailerDetail
    const answer = await this.doOnce(() =>
      shell.server.post<RescheduleSearchAnswer & { Error_InnerException?: string }>(
        'FlightHistory/AirTicketRescheduleSearch',
        {
          lobjAirTicketReschedule: {
            RefNo: record.Booking_RefNo,
            Airline_PNR: pnr.Airline_PNR,
            AirTicketRescheduleDetails: selectedEntries(parts, passengers).map(({ part, entry }) => ({
              ...entry,
              RescheduleDate: serverDate(part.RescheduleDate),
            })),
            InstaReschedule,
            OkToReschedule,
          },
        },
        { processId, headerFields: { RetailerId, SubRetailerId }, bearer: true, blocking: true },
      ),
    )
    if (!answer) return
    if (answer.kind === 'success') return this.showFlights(answer.data, InstaReschedule)
    // Status "3" is a refusal that the traveller's consent can lift; the repeat runs the checks
    // again and starts after `doOnce` has settled. Another decided failure of an instant search
    // offers the offline way. What remains, an undecided answer or a failed offline search, is
    // told as an error.
    if (answer.kind === 'refused' && answer.status === '3') {
      const text =
        (answer.data as { Error_InnerException?: string } | null)?.Error_InnerException ?? answer.text
      // The consent holds for this one request.
      if (await shell.dialogs.ask({ text })) await this.SubmitTicketReschedule(true)
    } else if (!isUndecided(answer) && InstaReschedule) this.ShowOfflineResBtn = true
    else shell.tellProviderError(answer)
  }

  /** Hands the flights over to the results, where one is chosen and paid. */
  private async showFlights(found: RescheduleSearchAnswer | null, InstaReschedule: boolean) {
    const { shell, record, pnr, parts, passengers, ProcessID } = this
    const { local } = shell.platform
    // One direction without flights spoils the whole answer: 12 flights out and none back is still
    // an error. `RescheduleReview` reads the first flight of the first direction unchecked and
    // relies on this.
    if (!found?.TripDetails?.length || found.TripDetails.some(({ Flights }) => !Flights?.length))
      return shell.dialogs.ShowError('No flights found for the selected date')
    const chosen = parts.filter(({ Selected }) => Selected)
    const changing = passengers.filter(({ Selected }) => Selected)
    // A special round trip stores no `SelectedFlights`; its `BookingType` tells the case instead.
    // Two chosen flights give "SPECIALROUNDTRIP", one gives "ONE_WAY", and other tickets leave it
    // undefined.
    const isSpecial = isSpecialRoundTrip(record)
    const isWritten = await writeReschedule(local, found, {
      owner: shell.root.UserInfo?.CustomerMobile,
      ProcessID,
      InstaReschedule,
      SelectedPaxList: changing,
      SelectedFlights: isSpecial
        ? []
        : chosen.map(({ Flight_Id, RescheduleDate, segments }) => ({
            RefNo: record.Booking_RefNo,
            FlightID: Flight_Id,
            Selected: true,
            RescheduleDate,
            Segments: segments,
          })),
      chosen: {
        Booking_RefNo: record.Booking_RefNo,
        departures: flownDepartures(chosen.map(({ segments: Segments }) => ({ Segments }))),
        travellers: changing.map(({ PassengerID }) => PassengerID),
        servicesBefore: heldServices(record),
      },
      journey: this.journey,
      RefNo: record.Booking_RefNo,
      AirlinePNR: pnr.Airline_PNR,
      BookingType: isSpecial ? (chosen.length > 1 ? 'SPECIALROUNDTRIP' : 'ONE_WAY') : undefined,
      RetailerId: record.RetailerDetail.Retailer_Id,
      SubRetailerId: record.RetailerDetail.Sub_Retailer_Id,
    })
    // The results page reads the flights from storage, so it is not opened when they could not be
    // written.
    if (!isWritten) return void shell.dialogs.tell('There is no room on this phone to keep the flights.')
    clearFlowStep(local)
    shell.LoadPage('flights/Reschedule=1')
  }
}

/**
 * Needs at least one segment; the first one decides when the part leaves.
 */
const departureOf = ({ segments }: TicketPart) => segments[0]!.Departure_DateTime

/** Whether a flight would leave after another one that it leaves before now, or the other way round. */
function isMovedPast(part: MovingPart, staying: TicketPart) {
  // Positive minutes mean that `staying` leaves later. If the part leaves on the 10th and
  // `staying` on the 12th, moving to the 14th is reported and to the 11th is not. For a part that
  // leaves on the 15th, moving to the 11th is reported.
  const isFirst = minutesBetween(departureOf(part), departureOf(staying)) > 0
  return isFirst
    ? isEarlier(staying.TravelDate, part.RescheduleDate)
    : isEarlier(part.RescheduleDate, staying.TravelDate)
}

/** What is missing or cannot be; empty when the request can leave. */
export function rescheduleFault(
  parts: readonly MovingPart[],
  passengers: readonly TicketTraveller[],
  /** Of other tickets for the same journey. */
  others: readonly TicketPart[] = [],
): string {
  // The second flight is treated as the return and has its own message; flights from the third on
  // share the message of the first.
  const [first, second, ...later] = parts
  const moving = parts.filter(({ Selected }) => Selected)
  // Empty dates vanish here, so the order check compares picked days only, each with the one
  // before it.
  const days = moving.flatMap(({ RescheduleDate }) => RescheduleDate || [])
  const isMissing = (part?: MovingPart) => part?.Selected && !part.RescheduleDate
  if (days.some((day, index) => index > 0 && isEarlier(day, days[index - 1]!)))
    return 'Selected return reschedule date is lesser than ongoing reschedule date'
  // A ticket with a single flight needs a date even while that flight is not ticked.
  if (isMissing(first) || (parts.length === 1 && !first!.RescheduleDate) || later.some(isMissing))
    return 'Please choose a new travel date before proceeding.'
  if (isMissing(second)) return 'Please choose a new travel return date before proceeding.'
  // Two flights with neither ticked pass the date checks and are caught here.
  if (!selectedEntries(parts, passengers).length) return 'Please Select Segment and Passenger To Reschedule'
  // Flights that are no longer flown are dropped, so they cannot block a new day. Only the first
  // conflict is named.
  const passed = [...parts.filter(({ Selected }) => !Selected), ...others]
    .filter(({ segments }) => flies(segments[0]!.Status))
    .find((staying) => moving.some((part) => isMovedPast(part, staying)))
  if (passed)
    return CL('You also fly on {date}. Choose a day that fits, or change that flight first.', {
      date: longDate(passed.TravelDate),
    })
  // The empty string is falsy, which `SubmitTicketReschedule` takes as leave to send.
  return leavesInfantAlone(passengers) ? 'One infant should be Associated with One Adult' : ''
}
