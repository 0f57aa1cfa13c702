/*
 * Leads through the choice of seats and of boarding and dropping points for one bus, then stores
 * the booking and opens its page. The two steps come in either order: where the bus demands its
 * points first, the seat map is asked for with them, otherwise seats come first. open must succeed
 * before seats can be chosen, and proceed moves on from there. The kept getter condenses the state
 * for storage, and open takes it back after a reload.
 */
import { markRaw } from 'vue'
import { FormatDate, SCREEN_DATE } from '@/shell/dates'
import { hundredths } from '@/shell/money'
import { toNumber, toText, type Given } from '@/shell/outside_values'
import { markChoosing } from '@/shell/page_flow'
import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { writeChosenSeats, type BusBooking, type SelectedSeat } from '../bus_booking'
import type { Bus, BusPoint, BusSearch, FareMaster } from '../bus_records'
import { postBus } from '../bus_server'
import { boardingDay, droppingDay, Duration } from '../bus_times'
import { readSeatMap, type Seat, type SeatMap } from './seat_map'

/**
 * The message in changeSeatColor spells this number out, so both must change together.
 */
const MOST_SEATS = 6

/** A bus as it was found: the search that found it goes with it, whatever is searched later. */
export interface FoundBus {
  bus: Bus
  search: BusSearch
  Search_Key: string
}

/** What a reload brings back. */
export interface KeptChoice {
  /**
   * The Bus_Key, by which the search screen finds the bus again among its results.
   */
  bus: Given
  /**
   * Seat numbers in the order of choice; those no longer free are dropped when they are restored.
   */
  seats: string[]
  /** Where its passengers get on and off was being chosen. */
  atPoints?: boolean
  boarding?: Given
  dropping?: Given
}

/** The seats of one bus, and where its passengers get on and off. */
export class SeatChoice extends Controller {
  /**
   * Starts at firstStep; whether a step is the first or the second decides what proceed and back
   * do.
   */
  step: 'seats' | 'points'
  /**
   * Null until a seat map was read. When a later request fails, the earlier map stays.
   */
  map: SeatMap | null = null
  /** In the order in which they were chosen. */
  SelectedSeat: Seat[] = []
  BoardingPoint: BusPoint | null = null
  DroppingPoint: BusPoint | null = null

  constructor(
    private readonly shell: Shell,
    private readonly ProcessID: string,
    readonly found: FoundBus,
  ) {
    super()
    // Comes after super, when found has been set, because firstStep reads the bus.
    this.step = this.firstStep
  }

  /** Where the seats depend on the points, those come first. */
  private get firstStep() {
    return this.found.bus.BpDpCallMandatory ? 'points' : 'seats'
  }

  /** Shows the first step; false, after saying why, when the bus has none. */
  async open(kept?: KeptChoice): Promise<boolean> {
    // No map is there yet, so the points are looked up in the bus's own lists; the request below
    // needs their IDs.
    if (kept) this.choosePoints(kept)
    // Without both points there is nothing to ask for yet, and the step is already 'points'.
    if (this.firstStep === 'points' && !(this.BoardingPoint && this.DroppingPoint)) return true
    if (!(await this.LoadSeatMapApp())) return false
    this.step = 'seats'
    if (!kept) return true
    // Looked up again, because the map may bring its own lists; a point missing from them becomes
    // null.
    this.choosePoints(kept)
    this.chooseSeats(kept.seats)
    // If none of the kept seats is free any more, the traveller stays at the seats.
    if (kept.atPoints && this.SelectedSeat.length) this.step = 'points'
    return true
  }

  /**
   * The search screen watches this and stores it, so whatever should survive a reload has to be
   * read here.
   */
  get kept(): KeptChoice {
    const { found, step, SelectedSeat, BoardingPoint, DroppingPoint } = this
    return {
      bus: found.bus.Bus_Key,
      seats: SelectedSeat.map(({ SeatNo }) => SeatNo),
      atPoints: step === 'points',
      boarding: BoardingPoint?.id,
      dropping: DroppingPoint?.id,
    }
  }

  private choosePoints({ boarding, dropping }: KeptChoice) {
    this.BoardingPoint = this.points.boarding.find(({ id }) => id === boarding) ?? null
    this.DroppingPoint = this.points.dropping.find(({ id }) => id === dropping) ?? null
  }

  /**
   * Needs the map. Follows the order of the numbers, not of the decks, and leaves out seats that
   * are unknown or taken.
   */
  private chooseSeats(numbers: readonly string[]) {
    const seats = this.map!.decks.flatMap((deck) => deck.seats)
    this.SelectedSeat = numbers.flatMap(
      (number) => seats.find(({ SeatNo, free }) => free && SeatNo === number) ?? [],
    )
  }

  /**
   * Points not chosen yet go out as empty text. False means the reason has been told and the map
   * is unchanged.
   */
  private async LoadSeatMapApp(): Promise<boolean> {
    const { shell, found, ProcessID: processId } = this
    const request = {
      BusKey: found.bus.Bus_Key,
      BoardingID: this.BoardingPoint?.id ?? '',
      DroppingID: this.DroppingPoint?.id ?? '',
    }
    const answer = await postBus(shell, 'BusSearch/SeatMap', request, { processId, blocking: true })
    const map = answer.kind === 'success' && readSeatMap(answer.data)
    // markRaw keeps Vue from making the whole map reactive, so the screen notices a new map but no
    // change inside one.
    if (map) this.map = markRaw(map)
    else
      shell.tellAnswer(answer, answer.text || 'The seats of this bus could not be shown. Please try again.')
    return Boolean(map)
  }

  /** Those of the seat map count, once it is there. */
  get points(): Record<'boarding' | 'dropping', BusPoint[]> {
    // Each list falls back on its own: a map with boarding points but no dropping points still
    // takes the latter from the bus.
    const { bus } = this.found
    return {
      boarding: this.map?.boarding.length ? this.map.boarding : bus.boarding,
      dropping: this.map?.dropping.length ? this.map.dropping : bus.dropping,
    }
  }

  /** The day on which the bus calls at a point. */
  dayOf(kind: 'Boarding' | 'Dropping', { time }: BusPoint): string {
    const { bus, search } = this.found
    // For a dropping point the boarding day must be known first, counted from the chosen point or
    // else from the departure. Leaving at 11:45 PM on 28/02/2027 and boarding at 12:25 AM gives
    // 01/03, and getting off at 08:10 AM is then 01/03 too.
    const boarding = kind === 'Boarding' ? time : (this.BoardingPoint?.time ?? bus.Departure_Time)
    const day = boardingDay(search.date, bus.Departure_Time, boarding)
    return kind === 'Boarding' ? day : droppingDay(day, boarding, time)
  }

  isSelected({ SeatNo }: Seat) {
    // Compared by number, since a newly loaded map holds other objects for the same seats.
    return this.SelectedSeat.some((seat) => seat.SeatNo === SeatNo)
  }

  /** Chooses a free seat, or gives it up. */
  changeSeatColor(seat: Seat) {
    // Giving up comes first, so that it still works with six seats chosen. The limit is checked
    // before the seat itself, so a seventh tap brings the message even on a taken seat.
    if (this.isSelected(seat))
      this.SelectedSeat = this.SelectedSeat.filter(({ SeatNo }) => SeatNo !== seat.SeatNo)
    else if (this.SelectedSeat.length >= MOST_SEATS)
      this.shell.dialogs.ShowError('Only maximum 6 seats can be selected per booking')
    else if (seat.free) this.SelectedSeat = [...this.SelectedSeat, seat]
  }

  get SeatFare() {
    return this.sum('Total_Amount')
  }

  private sum(part: keyof FareMaster) {
    // The amounts are added first and only the total goes through hundredths.
    return hundredths(this.SelectedSeat.reduce((total, { fare }) => total + toNumber(fare[part]), 0))
  }

  /** The second of the two points leads on at once. */
  getSelectedValue(kind: 'Boarding' | 'Dropping', point: BusPoint) {
    if (kind === 'Boarding') this.BoardingPoint = point
    else this.DroppingPoint = point
    // Changing one point when both are set also leads on at once.
    if (this.BoardingPoint && this.DroppingPoint) return this.proceed()
  }

  /** To the next step, or to the booking. */
  proceed() {
    return this.doOnce(async () => {
      const { shell, step, firstStep, SelectedSeat, BoardingPoint, DroppingPoint } = this
      const missing =
        step === 'seats'
          ? !SelectedSeat.length && 'Please Select Atleast One Seat'
          : (!BoardingPoint && 'Select the Boarding Point') || (!DroppingPoint && 'Select the Drop Point')
      if (missing) return shell.dialogs.ShowError(missing)
      // The second step ends in the booking, whichever it is: seats, points, booking, or points,
      // seats, booking.
      if (step !== firstStep) return this.ProceedToBook()
      if (step === 'seats') this.step = 'points'
      // Another point may have other seats.
      else if (await this.LoadSeatMapApp()) {
        // Seats chosen earlier are matched by number against the new map, and those not free in it
        // are given up.
        this.chooseSeats(this.SelectedSeat.map(({ SeatNo }) => SeatNo))
        this.step = 'seats'
      }
    })
  }

  /** False at the first step: nothing of the bus lies before it. */
  back(): boolean {
    // Must be read before the step is reset, or it would always be true.
    const isFirst = this.step === this.firstStep
    this.step = this.firstStep
    return !isFirst
  }

  private ProceedToBook() {
    const { shell } = this
    const chosen = { booking: this.booking, seats: this.SelectedSeat.map(storedSeat) }
    // The booking page is opened only once the choice is stored; without room for it the traveller
    // stays here and is told.
    if (!writeChosenSeats(shell.platform, chosen)) return void shell.dialogs.tellNoRoom('booking')
    markChoosing(shell.platform.local)
    shell.LoadPage('BusBooking')
  }

  /**
   * Needs the map and both points; reading it earlier would throw. The sums cover the chosen
   * seats, whereas Gross_Commission is taken from the bus.
   */
  private get booking(): BusBooking {
    const { bus, search, Search_Key } = this.found
    const [on, off] = [this.BoardingPoint!, this.DroppingPoint!]
    return {
      Origin: search.from.Name,
      Destination: search.to.Name,
      TravelDate: FormatDate(search.date, SCREEN_DATE, 'MMM'),
      JourneyDate: search.date,
      PassengerCount: this.SelectedSeat.length,
      SearchKey: Search_Key,
      BusKey: bus.Bus_Key,
      SeatMapKey: this.map!.SeatMap_Key,
      BoardingPointID: on.id,
      DroppingPointID: off.id,
      BoardingDetails: { Boarding_Id: on.id, Boarding_Time: on.time, Boarding_Name: on.name },
      DroppingDetails: { Dropping_Id: off.id, Dropping_Time: off.time, Dropping_Name: off.name },
      BusType: bus.Bus_Type,
      BaseFare: this.sum('Basic_Amount'),
      SeatTax: this.sum('Other_Amount'),
      ServiceFee: this.sum('Service_Fee_Amount'),
      MarkUpAmount: this.sum('Trade_Markup_Amount'),
      Commission: this.sum('Gross_Commission'),
      SeatFare: this.SeatFare,
      OperatorName: bus.Operator_Name,
      DepartureTime: bus.Departure_Time,
      ArrivalTime: bus.Arrival_Time,
      TravelTime: Duration(bus.Departure_Time, bus.Arrival_Time),
      RTCFlag: bus.GetFareMandatory,
      From: { originalObject: search.from },
      To: { originalObject: search.to },
      Gross_Commission: bus.Gross_Commission,
      // Each booking has its own: whatever becomes of it is found by it.
      ProcessID: newId(),
      Biller_Id: bus.Biller_Id,
    }
  }
}

/**
 * Amounts are stored as text here, unlike the sums in the booking, and LadiesSeat becomes "true"
 * or "false".
 */
const storedSeat = ({ SeatNo, forWomen, fare }: Seat): SelectedSeat => ({
  SeatNo,
  Total_SeatFare: toText(fare.Total_Amount),
  BaseFare: toText(fare.Basic_Amount),
  SeatTax: toText(fare.Other_Amount),
  ServiceFee: toText(fare.Service_Fee_Amount),
  MarkUpAmount: toText(fare.Trade_Markup_Amount),
  Commission: toText(fare.Gross_Commission),
  LadiesSeat: String(forWomen),
})
