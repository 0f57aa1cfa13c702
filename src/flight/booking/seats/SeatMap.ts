/*
 * Fetches the seat map of the chosen flights, opens it over the booking and asks back when seats
 * cover only a part of the journey. Cabins and chosen seats live in the SeatChoice that is handed
 * in: filled cabins mean that an opening needs no request, empty ones that it asks again. After a
 * change of the flights, renew replaces or empties them.
 */
import { Controller } from '@/shell/screen'
import { errorOf } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import type { PassengerForm } from '@/travellers/passenger'
import { readCabins, type AirSeatMaps } from '../../services/seat_map'
import type { SeatChoice } from '../../services/SeatChoice'
import type { OpenBooking } from '../OpenBooking'
import { chosenTrips } from '../reprice_request'
import { wayBack } from '../way_back'
import { seatQuestion } from './seat_question'

/** The seat map over the booking screen. */
export class SeatMap extends Controller {
  open = false

  constructor(
    private readonly shell: Shell,
    private readonly booking: OpenBooking,
    readonly seats: SeatChoice,
  ) {
    super()
  }

  /** Opens the seat map, which the airlines are asked for once; they want to know who travels. */
  async SeatMap() {
    const { shell, seats, booking } = this
    const { travellers } = booking
    // Nobody but an infant may lack a title or first name; check then marks what is missing, and
    // no request is sent.
    if (travellers.PassengerDetail.some(isNameless)) return void travellers.check()
    if (!seats.cabins.length) {
      const answer = await this.ask({ blocking: true })
      const results = wayBack(shell.platform.local, booking.record)
      if (answer.kind === 'supplier') return shell.tellProviderError(answer)
      if (answer.kind !== 'success') return shell.tellProviderError(answer, results, 'Search')
      seats.takeCabins(readCabins(answer.data?.AirSeatMaps))
      if (!seats.cabins.length) {
        const error = errorOf({ ...answer, text: 'Seats cannot be chosen for these flights.' })
        const redirect = { path: results, caption: 'Search' }
        shell.dialogs.state.provider = { error, fareSold: false, redirect, canStay: true }
        return
      }
    }
    seats.selectFlightMap(0)
    this.open = true
  }

  /** After a change of the flights: seats that are gone are chosen no more. The next opening sees the seats of then. */
  async renew() {
    const { seats } = this
    // Without chosen seats nothing is asked and the cabins are emptied. If the request brings no
    // success, neither branch runs and the choice stays as it was.
    const answer = seats.SelectedSeats.length ? await this.ask() : null
    if (!answer) seats.takeCabins([])
    else if (answer.kind === 'success') seats.takeCabins(readCabins(answer.data?.AirSeatMaps))
  }

  /** "Done" */
  async SubmitSeat() {
    const { booking, seats } = this
    // The FlightId of a seat is the place of its trip in this list, so both must follow the same
    // order.
    const trips = chosenTrips(booking.record)
    const question = seatQuestion(
      booking.record.BookingType,
      trips.map(({ Segments }) => Segments.length),
      trips.map((_, trip) => seats.SelectedSeats.filter(({ FlightId }) => FlightId === trip).length),
    )
    // An empty question closes the map at once; a no keeps it open with the seats as they are.
    if (!question || (await this.shell.dialogs.ask({ text: question }))) this.open = false
  }

  /** "Close": the booking goes on without seats. */
  CloseSeatMap() {
    this.seats.SelectedSeats = []
    this.open = false
  }

  /**
   * At least one trip must be chosen, as the Search_Key of the first goes out for all of them.
   */
  private ask(options = {}) {
    const { shell, booking } = this
    const trips = chosenTrips(booking.record)
    const SeatMapRequest = {
      Flight_Keys: trips.map(({ Flight_Key }) => Flight_Key),
      Search_Key: trips[0]!.Search_Key,
      PAX_Details: this.booking.travellers.PushPassengerDetails({ seatsOnly: true }),
    }
    return shell.server.post<{ AirSeatMaps?: AirSeatMaps } | null>(
      'FlightBooking/SeatMap',
      { SeatMapRequest },
      { processId: booking.ProcessID, ...options },
    )
  }
}

/**
 * A first name of blanks counts as none.
 */
const isNameless = ({ Pax_type, passenger }: PassengerForm) =>
  Pax_type !== 'INF' && !(passenger.Title && passenger.First_Name.trim())
