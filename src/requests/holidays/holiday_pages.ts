import { addressParameter } from '@/shell/address'
import type { Shell } from '@/shell/shell'

/** What the holiday pages leave for each other: every page starts the client afresh. */
interface HolidayRecords {
  /** The catalogue, as JSON. */
  PackageDetails: string
  /** What the listing shows. */
  PackageTypeID: string
  /** What the last city search found, as JSON. */
  HotelPackages: string
  PackageID: string
  /** "false" once the themes have been shown. */
  ThemeHoliday: string
}

/** Keeps the records for the next page. False, after saying so, when the phone has no room for them. */
export function keep({ platform, dialogs }: Shell, records: Partial<HolidayRecords>): boolean {
  const isKept = Object.entries(records).every(([key, value]) => platform.local.write(key, value))
  if (!isKept) void dialogs.tellNoRoom()
  return isKept
}

/** Opens the details of a package. */
export function ShowPackageDetail(shell: Shell, PackageID: string | number) {
  if (keep(shell, { PackageID: String(PackageID) })) shell.LoadPage('Enquiry')
}

/**
 * What was chosen on the page before, or what the address names. Without either there is nothing to show: it says so
 * and leads to the packages.
 */
export async function findChoice(shell: Shell, parameter: string, key: keyof HolidayRecords) {
  const choice = addressParameter(shell.href, parameter) ?? shell.platform.local.read(key)
  if (choice && !['null', 'undefined'].includes(choice)) return choice
  await shell.dialogs.tell('Something Went Wrong. Please try again later...!')
  shell.LoadPage('Package')
  return null
}
