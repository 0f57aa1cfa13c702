import { screenPath } from '@/shell/address'
import type { Shell } from '@/shell/shell'

/** "Get Add-on": opens the screen that sells add-ons for a booking, here or on the agency's site. False after a failure, which has been told. */
export async function GotoPostAddon(shell: Shell, Booking_RefNo: string): Promise<boolean> {
  const answer = await shell.server.post<{ refNo?: string } | null>(
    'FlightHistory/GeneratePostVasLink',
    { lstrRequst: Booking_RefNo },
    { header: 'none', blocking: true },
  )
  const data = answer.kind === 'success' && answer.data?.refNo
  if (!data) {
    shell.tellAnswer(answer)
    return false
  }
  const path = `addON/val?${data}`
  const { AddOnSite } = shell.Config
  if (AddOnSite) shell.platform.phone.openWindow(`${AddOnSite}/${path}`)
  else shell.LoadPage(path)
  return true
}

/** What the address wants: the add-ons of a payment to be issued, or those of a link to be opened. */
export function readArrival(href: string): { paid?: string; link?: string } {
  const path = screenPath(href)
  const paid = /^\/addon\/refno=([^?&]+)/i.exec(path)?.[1]
  // The agency wrote the link, and gets it back letter by letter.
  const link = path.split('?')[1]?.split('&')[0]
  return paid || link?.startsWith('PAYMENTDATA=') ? { paid } : { link }
}
