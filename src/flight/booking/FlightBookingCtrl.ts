/*
 * Starts the booking screen in a fixed order. The arrival yields the booking, whose record the
 * event, the countdown and the steps then use. Without a booking nothing more starts, and back
 * leads home.
 */
import { watch } from 'vue'
import { Controller } from '@/shell/screen'
import { countSession } from '@/shell/session_expiry'
import type { Shell } from '@/shell/shell'
import { WigzoPushNotify } from '../flight_events'
import { arrive } from './arrivals/arrive'
import { BookingSteps } from './BookingSteps'

/** The booking screen: finds the booking that the address leads to, then opens its steps. */
export class FlightBookingCtrl extends Controller {
  /** Nothing until the booking is there. */
  steps: BookingSteps | null = null
  /**
   * Does nothing until a countdown runs, so stop also works when no booking was found.
   */
  private endCountdown = () => {}

  constructor(private readonly shell: Shell) {
    super()
  }

  async start() {
    const { shell } = this
    // Watched from before the arrival, when there may be no steps to tell yet.
    watch(
      () => shell.root.UserInfo,
      () => this.steps?.booking.contact.takeUser(),
    )
    const booking = await arrive(shell, shell.screenProcessId())
    if (!booking) return
    const { record } = booking
    WigzoPushNotify(shell, 'index', record)
    this.endCountdown = countSession(shell, shell.Config.MaximumTime, () =>
      shell.LoadPage(`flights/${record.QueryString}`),
    )
    this.steps = new BookingSteps(shell, booking)
    await this.steps.start()
  }

  stop() {
    this.endCountdown()
  }

  back() {
    if (this.steps) this.steps.back()
    else this.shell.LoadPage('home')
  }
}
