import { openGstDetails } from '@/account/account_dialogs'
import type { OpenBooking } from './OpenBooking'

/** Customers keep GST details in their profile; those of agents and guests go with the booking alone. */
const hasProfile = ({ shell }: OpenBooking) => shell.root.UserInfo !== null && !shell.isAgent

/** The agency wants GST details before it writes an invoice to a company. */
export async function askGstDetails(booking: OpenBooking) {
  const { shell, gst } = booking
  if (!hasProfile(booking)) {
    gst.GSTMandatory = booking.fares.GSTMandatory
    gst.ApplyGST = true
    if (!gst.check())
      void shell.dialogs.tell('The agency does not accept these GST details. Please check them.')
    return
  }
  const text = "You haven't added the GST details to your profile. Do you want to update now?"
  if (await shell.dialogs.ask({ text })) openGstDetails(shell)
  else if (!gst.GSTMandatory) gst.ApplyGST = false
}

/** Sends the details that were typed along with all that is asked for the booking. */
export function giveGstDetails(booking: OpenBooking) {
  const { shell, gst } = booking
  if (!hasProfile(booking)) shell.root.GSTInfo = gst.ApplyGST ? gst.typed : null
}
