/*
 * Loads the holiday catalogue, leaves a copy in local storage and turns a chosen theme or city
 * into a stored selection for the listing. The selection is written before the page changes,
 * because the listing reads it from storage, and the page changes only when keep() reports
 * success.
 */
import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import { isUndecided } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import {
  ofCategory,
  ofCity,
  readCatalogue,
  type CatalogueAnswer,
  type HolidayPackage,
  type PackageDetails,
} from './catalogue'
import { keep } from './holiday_pages'

/** The agency's holiday packages: their themes at the first visit, from then on the whole catalogue with a search. */
export class HolidayController extends CheckedForm {
  ThemePage: boolean
  loading = false
  catalogue: ReturnType<typeof readCatalogue> | null = null
  /** Id of the city to search. */
  From = ''
  /** False after a search that found nothing. */
  showHotelResult = true

  constructor(private readonly shell: Shell) {
    super()
    // A missing record counts as a first visit. ShowPackages writes "false" later, which leaves
    // this visit's page as it is.
    this.ThemePage = shell.platform.local.read('ThemeHoliday') !== 'false'
  }

  start() {
    return this.ShowPackages()
  }

  async ShowPackages() {
    const { shell } = this
    this.loading = true
    const answer = await shell.server.post<CatalogueAnswer | null>(
      'Holiday/GetPackageInfo',
      {},
      { header: 'none' },
    )
    this.loading = false
    // Without data the stored catalogue stays untouched, and noAnswer is passed over in silence.
    if (answer.kind === 'success' && answer.data) {
      this.catalogue = readCatalogue(answer.data)
      const { AllPackages: Packages, PackageCategory, PackageCity } = this.catalogue
      const PackageDetails: PackageDetails = { PackageTypes: [], Packages, PackageCategory, PackageCity }
      keep(shell, { PackageDetails: JSON.stringify(PackageDetails), ThemeHoliday: 'false' })
    } else if (answer.kind !== 'success' && answer.kind !== 'noAnswer') shell.tellAnswer(answer)
  }

  /** From the themes to the whole catalogue. */
  ShowPackagesPage() {
    this.ThemePage = false
  }

  /** Agents see what they pay themselves. */
  price({ B2BMinAmount, B2CMinAmount }: HolidayPackage) {
    const { root, isAgent } = this.shell
    // A missing B2CFlag becomes NaN, which counts as unset, so such an agent gets B2BMinAmount.
    return isAgent && !Number(root.UserInfo?.B2CFlag) ? B2BMinAmount : B2CMinAmount
  }

  ViewPackageCategory(CategoryID: string | number) {
    if (keep(this.shell, { PackageTypeID: ofCategory(CategoryID) })) this.shell.LoadPage('Listing')
  }

  private get city() {
    // Ids may be numbers while From is text, so 7 has to match "7".
    return this.catalogue?.PackageCity.find(({ Cityid }) => String(Cityid) === this.From)
  }

  protected findFaults() {
    return faultsOf({ From: !this.city && 'Please Enter City' })
  }

  /** Lists the packages of the chosen city. */
  async HotelSearch() {
    const { shell } = this
    // A city that is not found is a fault, so past this line the city exists.
    if (this.check()) return
    const city = this.city!
    const answer = await shell.server.post<{ Table?: HolidayPackage[] } | null>(
      'Holiday/GetPackageCity',
      { CityID: city.Cityid },
      { header: 'none', blocking: true },
    )
    // This leaves before showHotelResult changes, since an undecided answer does not mean that
    // nothing was found.
    if (isUndecided(answer)) return shell.tellAnswer(answer)
    this.showHotelResult = answer.kind === 'success'
    if (answer.kind !== 'success') return
    // A success without a table is stored as "[]", replacing the result of an earlier search.
    const HotelPackages = JSON.stringify(answer.data?.Table ?? [])
    if (keep(shell, { PackageTypeID: ofCity(city), HotelPackages })) shell.LoadPage('Listing')
  }

  showFullPackages() {
    this.showHotelResult = true
  }
}
