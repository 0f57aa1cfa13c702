import { readRecord } from '@/platform/storage'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { findPackages, type HolidayPackage, type PackageDetails } from './catalogue'
import { findChoice } from './holiday_pages'

/** The packages of a theme, a city or a type. They are known already: the holiday home has left them. */
export class ListingController extends Controller {
  /** Nothing until it is known what to list. */
  found: ReturnType<typeof findPackages> | null = null

  constructor(private readonly shell: Shell) {
    super()
  }

  async start() {
    const { local } = this.shell.platform
    const selection = await findChoice(this.shell, 'typeId', 'PackageTypeID')
    if (!selection) return
    const catalogue = readRecord<PackageDetails>(local, 'PackageDetails')
    this.found = findPackages(selection, catalogue, readRecord<HolidayPackage[]>(local, 'HotelPackages'))
  }

  back() {
    this.shell.LoadPage('Package')
  }
}
