import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { askQueue, type HistoryRow } from '../ticket/bus_history'

/** Journeys that are paid for, and whose tickets the agency is still working on. */
export class BookingQueue extends Controller {
  ViewBookingHistory: HistoryRow[] = []

  constructor(
    private readonly shell: Shell,
    private readonly ProcessID: string,
  ) {
    super()
  }

  /** Guests have no list: the agency knows bookings by who made them. */
  async GetBookingHistory() {
    const { shell, ProcessID } = this
    if (shell.root.UserInfo)
      this.ViewBookingHistory = (await askQueue(shell, { processId: ProcessID })) ?? this.ViewBookingHistory
  }
}
