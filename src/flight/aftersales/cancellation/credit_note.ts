import { sanitise } from '@/components/sanitise'
import type { Shell } from '@/shell/shell'
import { GetPath } from '@/shell/site_base'

/** Which credit or debit note of a booking is wanted. */
interface NoteChoice {
  /** Type and id of the voucher: "C_1234". */
  ddlDebitVouchers: string
  CDRefno: string
  CDFlightID: string
}

/** A credit or debit note as clean markup; nothing, after saying so, where the agency's site gives none. */
export async function ViewAirlineCreditDebitNote(
  shell: Shell,
  { ddlDebitVouchers, CDRefno, CDFlightID }: NoteChoice,
): Promise<string | null> {
  const [Type, VoucherId] = ddlDebitVouchers.split('_')
  if (!Type || !VoucherId) {
    shell.dialogs.ShowError('Please Select Voucher ID.')
    return null
  }
  const answer = await shell.server.send(
    `${GetPath(shell)}Flight/AirlineCreditDebit`,
    {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ Type, VoucherId, Booking_RefNo: CDRefno, FlightId: CDFlightID }),
    },
    { blocking: true },
  )
  const note = answer.status === 200 ? sanitise(answer.text) : ''
  // The phone has no site of its own and may answer with the client's page, of which no text is left.
  if (note.replaceAll(/<[^>]*>/g, '').trim()) return note
  void shell.dialogs.tell('Oh No !! Credit / Debit Note Not Generated . Please try after sometime.')
  return null
}
