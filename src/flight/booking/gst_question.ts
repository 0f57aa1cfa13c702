import { openGstDetails } from '@/account/account_dialogs'
import type { Shell } from '@/shell/shell'
import type { GstEntry } from '@/travellers/GstEntry'

/** The agency wants GST details in the customer's profile before it writes an invoice to a company. */
export async function askGstDetails(shell: Shell, gst: GstEntry) {
  const text = "You haven't added the GST details to your profile. Do you want to update now?"
  if (await shell.dialogs.ask({ text })) openGstDetails(shell)
  else if (!gst.GSTMandatory) gst.ApplyGST = false
}
