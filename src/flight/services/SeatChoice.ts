import { markRaw } from 'vue'
import { hundredths } from '@/shell/money'
import { Controller } from '@/shell/screen'
import { VACANT, type Cabin, type Seat } from './seat_map'
import type { FlightSegment, ServiceJourney, ServiceTraveller } from './service_journey'

type Place = Pick<Cabin, 'FlightId' | 'SegmentId'>

export interface ChosenSeat extends Place {
  PassengerID: number
  SeatNumber: string
  SeatAmount: number
  SSR_Key: string
}

/** Who sits where: at most one seat for each traveller and segment. Infants have none. */
export class SeatChoice extends Controller {
  cabins: readonly Cabin[] = []
  SelectedSeats: readonly ChosenSeat[] = []
  /** The cabin on show. */
  SeatmapActivetab = 0
  /** Who gets the seat that is tapped. */
  Selected_Passenger = 1

  constructor(
    private readonly journey: () => ServiceJourney,
    /** Says no where a traveller needs no seat or may not have this one, and has told why. */
    private readonly refuses: (
      Pax_Id: number,
      segment: FlightSegment,
      /** The seat has been chosen for somebody else. */
      isOthers: boolean,
    ) => boolean = () => false,
  ) {
    super()
  }

  get travellers(): ServiceTraveller[] {
    return this.journey().travellers.filter(({ Pax_type }) => Pax_type !== 'INF')
  }

  get TotalSeatAmount() {
    return hundredths(this.SelectedSeats.reduce((sum, { SeatAmount }) => sum + SeatAmount, 0))
  }

  /** Takes new cabins. A seat stays chosen while it is vacant at its price; gives those that are gone. */
  takeCabins(cabins: Cabin[]): ChosenSeat[] {
    const before = this.SelectedSeats
    const again = before.map((chosen) =>
      cabins
        .find((cabin) => isIn(chosen, cabin))
        ?.Seat_Row.flat()
        .find(
          (seat) =>
            seat.SSR_Status === VACANT &&
            seat.SSR_TypeName === chosen.SeatNumber &&
            seat.Total_Amount === chosen.SeatAmount,
        ),
    )
    this.cabins = markRaw(cabins.filter((cabin) => this.segmentOf(cabin)))
    this.SelectedSeats = before.flatMap((chosen, index) =>
      again[index] ? { ...chosen, SSR_Key: again[index].SSR_Key } : [],
    )
    // The first flight that lacks a seat.
    const lacking = this.cabins.findIndex((cabin) => this.unseated(cabin).length)
    this.selectFlightMap(Math.max(0, lacking))
    return before.filter((_, index) => !again[index])
  }

  /** Shows a cabin; whoever has no seat there yet comes first. */
  selectFlightMap(tab: number) {
    this.SeatmapActivetab = tab
    this.Selected_Passenger = (this.unseated(this.cabin)[0] ?? this.travellers[0])?.Pax_Id ?? 1
  }

  /** The segment of a cabin or of a seat. */
  segmentOf({ FlightId, SegmentId }: Place) {
    return this.journey().segments.find(
      ({ Flight_Index, Segment_Index }) => Flight_Index === FlightId && Segment_Index === SegmentId,
    )
  }

  seatsIn(cabin: Cabin | undefined) {
    return this.SelectedSeats.filter((seat) => cabin && isIn(seat, cabin))
  }

  /** Whoever has no seat yet on a segment where one is left. */
  get openPlaces() {
    return this.cabins.flatMap((cabin) => {
      const vacant = cabin.Seat_Row.flat().filter(({ SSR_Status }) => SSR_Status === VACANT)
      const unseated = vacant.length > this.seatsIn(cabin).length ? this.unseated(cabin) : []
      return unseated.map((traveller) => ({ traveller, segment: this.segmentOf(cabin)! }))
    })
  }

  /**
   * Gives a vacant seat of the cabin on show to the traveller whose turn it is, then it is the next one's turn. A
   * chosen seat is given back by whoever has it: when that is somebody else, the first tap makes it their turn.
   */
  SelectSeat({ SSR_TypeName, Total_Amount, SSR_Key }: Seat) {
    const { FlightId, SegmentId } = this.cabin!
    const chosen = this.seatsIn(this.cabin)
    const holder = chosen.find(({ SeatNumber }) => SeatNumber === SSR_TypeName)
    const PassengerID = this.Selected_Passenger
    const isOthers = holder !== undefined && holder.PassengerID !== PassengerID
    if (this.refuses(PassengerID, this.segmentOf(this.cabin!)!, isOthers)) return
    if (isOthers) return void (this.Selected_Passenger = holder.PassengerID)
    const former = chosen.find((seat) => seat.PassengerID === PassengerID)
    const seat = { FlightId, SegmentId, PassengerID, SSR_Key }
    this.SelectedSeats = this.SelectedSeats.filter((one) => one !== former).concat(
      holder ? [] : { ...seat, SeatNumber: SSR_TypeName, SeatAmount: Total_Amount },
    )
    if (!former) this.Selected_Passenger = this.unseated(this.cabin)[0]?.Pax_Id ?? PassengerID
  }

  private get cabin() {
    return this.cabins[this.SeatmapActivetab]
  }

  private unseated(cabin: Cabin | undefined) {
    const seated = this.seatsIn(cabin).map(({ PassengerID }) => PassengerID)
    return this.travellers.filter(({ Pax_Id }) => !seated.includes(Pax_Id) && !this.holdsSeat(Pax_Id, cabin))
  }

  /** The ticket has a seat for the traveller there. */
  holdsSeat(Pax_Id: number, cabin: Cabin | undefined): boolean {
    const segment = cabin && this.segmentOf(cabin)
    return Boolean(segment && this.journey().holdsSeat?.(Pax_Id, segment))
  }
}

const isIn = (seat: Place, cabin: Place) =>
  seat.FlightId === cabin.FlightId && seat.SegmentId === cabin.SegmentId
