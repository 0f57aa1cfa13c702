import { toList, toNumber, toText } from '@/shell/outside_values'
import { Controller, Latest } from '@/shell/screen'
import { isUndecided } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { postBus } from '../bus_server'
import type { BusTicket, TicketPassenger } from './bus_ticket'

const PRIMARY_QUESTION =
  'You are cancelling the Primary Passenger which will cancel all the other tickets. Do you want to Proceed ?'

interface ChargeAnswer {
  Cancellable?: boolean
  CancellationPenaltyValues?: { Seat_Number?: unknown; Cancellation_Penalty?: unknown }[] | null
  CancellationCharge_Key?: unknown
}

export const isCancelled = ({ Status }: TicketPassenger) => Status === 'Cancelled'
const isLive = ({ Status }: TicketPassenger) => Status === 'Success'

/** Gives up seats of a booked journey, with what the operator keeps of each known before. */
export class BusCancellation extends Controller {
  open = false
  ticket: BusTicket | null = null
  /** Numbers of the seats to give up. */
  selected: readonly string[] = []
  /** By seat, while they are known. */
  penalties: Record<string, number> = {}
  /** "unknown": the operator tells none. "unanswered": nobody has been asked, as far as is known. */
  state: 'asking' | 'known' | 'unknown' | 'unanswered' = 'asking'
  /** Goes back with the seats, by which the agency knows the penalties that it has told. */
  private CancellationChargeKey = ''
  private readonly latest = new Latest()

  constructor(
    private readonly shell: Shell,
    private readonly ProcessID: string,
    /** Seats have been given up, or may have been. */
    private readonly onEnd: (isSure: boolean) => void,
  ) {
    super()
  }

  /** Another ticket is on show: nothing of the last one counts for it. */
  take(ticket: BusTicket) {
    this.latest.drop()
    Object.assign(this, { ticket, selected: [], penalties: {}, CancellationChargeKey: '' })
  }

  async GetPenaltyCharges() {
    const { shell, ProcessID: processId, ticket } = this
    this.open = true
    this.state = 'asking'
    const { Booking_RefNo, passengers } = ticket!
    const request = { Booking_RefNo, CancelTicket_Details: passengers.map((one) => this.ticketOf(one)) }
    const answer = await this.latest.of(
      postBus<ChargeAnswer | null>(shell, 'BusHistory/CancellationCharge', request, { processId }),
    )
    if (!answer) return
    this.state = isUndecided(answer) ? 'unanswered' : 'unknown'
    this.penalties = {}
    shell.tellMissingLogin(answer)
    // The key of the last penalties counts until there are others.
    if (answer.kind !== 'success') return
    const { Cancellable, CancellationPenaltyValues, CancellationCharge_Key } = answer.data ?? {}
    this.CancellationChargeKey = toText(CancellationCharge_Key)
    if (!Cancellable) return
    this.state = 'known'
    this.penalties = Object.fromEntries(
      toList(CancellationPenaltyValues).map(({ Seat_Number, Cancellation_Penalty }) => [
        toText(Seat_Number),
        toNumber(Cancellation_Penalty),
      ]),
    )
  }

  private ticketOf({ Seat_Number, Ticket_Number }: TicketPassenger) {
    return { Transport_PNR: this.ticket!.Transport_PNR, Seat_Number, Ticket_Number }
  }

  isSelected({ Seat_Number }: TicketPassenger) {
    return this.selected.includes(Seat_Number)
  }

  BusSelectCancel(passenger: TicketPassenger) {
    const { Seat_Number } = passenger
    this.selected = this.isSelected(passenger)
      ? this.selected.filter((seat) => seat !== Seat_Number)
      : [...this.selected, Seat_Number]
  }

  /** Seats that can still be given up. */
  private get openSeats() {
    return this.ticket!.passengers.filter((one) => !isCancelled(one)).map(({ Seat_Number }) => Seat_Number)
  }

  /** True for all, and nothing for some of them. */
  get isAllSelected(): boolean | null {
    const { length } = this.selected
    return length === this.openSeats.length ? length > 0 : length ? null : false
  }

  SelectCancellationBus() {
    this.selected = this.isAllSelected ? [] : this.openSeats
  }

  private get isPrimarySelected() {
    return this.ticket!.passengers.some((one) => one.Primary && this.isSelected(one))
  }

  /** The seats that the agency gives up: with the primary passenger's all others go, too. */
  get givenUp(): readonly string[] {
    return this.isPrimarySelected ? this.openSeats : this.selected
  }

  /** "Cancellation": whoever cannot travel without another is not given up by surprise. */
  async ValidatePrimaryPax() {
    const { dialogs } = this.shell
    const { passengers } = this.ticket!
    const isLeft = passengers.some((one) => isLive(one) && !this.isSelected(one))
    if (!this.selected.length) return void dialogs.tell('Please Select Any One Ticket.')
    if (this.isPrimarySelected && isLeft && !(await dialogs.ask({ text: PRIMARY_QUESTION }))) return
    await this.doOnce(() => this.BusSubmitCancellation())
  }

  private async BusSubmitCancellation() {
    const { shell, ProcessID: processId, CancellationChargeKey: CancellationCharge_Key } = this
    const { Booking_RefNo, passengers } = this.ticket!
    const seats = passengers.filter((one) => this.isSelected(one))
    const BusTicketstoCancel = seats.map((one) => this.ticketOf(one))
    const request = { Booking_RefNo, BusTicketstoCancel, CancellationCharge_Key }
    const answer = await shell.hold(() => postBus(shell, 'BusHistory/Cancellation', request, { processId }))
    if (answer.kind !== 'success' && answer.kind !== 'noAnswer') return shell.tellAnswer(answer)
    const isSure = answer.kind === 'success'
    this.open = false
    this.onEnd(isSure)
    void shell.dialogs.tell(
      isSure
        ? 'Cancellation Successful. Your amount will be refunded in a short while'
        : 'There is no answer yet. See how your booking stands before you cancel it again.',
    )
  }
}
