import { toList } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { postBus } from '../bus_server'
import { readHistoryRow, type HistoryRow } from '../ticket/bus_history'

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
    const { shell, ProcessID: processId } = this
    if (!shell.root.UserInfo) return
    const request = { Productid: '2', Fromdate: '', Todate: '', Status: '100' }
    const answer = await postBus<{ BusQueueDetails?: object[] | null } | null>(
      shell,
      'BusHistory/BusQueue',
      request,
      { processId, quiet: true },
    )
    if (answer.kind === 'success')
      this.ViewBookingHistory = toList(answer.data?.BusQueueDetails).map(readHistoryRow)
  }
}
