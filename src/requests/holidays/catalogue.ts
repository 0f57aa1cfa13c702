import { uniqueBy } from '@/shell/lists'
import { toList } from '@/shell/outside_values'

/** Ids and amounts come as numbers or as texts. */
type Value = string | number

/** A holiday package. Which of the details it has depends on the list that it stands in. */
export interface HolidayPackage {
  PackageID: Value
  PackageName: string
  TypeId?: Value
  CategoryId?: Value
  /** 1 within the country, 0 abroad. */
  Domestic?: Value
  NoOfNights?: Value
  ShortDescription?: string | null
  Description?: string | null
  ImageValue?: string | null
  PackageDetailImages?: string | null
  /** What agents pay at least, and what travellers do. */
  B2BMinAmount?: Value
  B2CMinAmount?: Value
}

/** A theme, such as beaches. */
export interface PackageCategory {
  PackageCategoryID: Value
  PackageCategory: string
  Image?: string | null
}

export interface PackageCity {
  Cityid: Value
  CityName: string
}

export interface CatalogueAnswer {
  Table1?: PackageCategory[]
  Table2?: HolidayPackage[]
  Table3?: HolidayPackage[]
  Table4?: HolidayPackage[]
  Table5?: HolidayPackage[]
  Table6?: PackageCity[]
}

const MOST_DESTINATIONS = 6
const MOST_CATEGORIES = 3

const isSame = (one: Value | undefined, other: Value) => String(one) === String(other)

/** What can be chosen by its name: each once, and none without one. */
const choices = <T>(rows: T[] | undefined, id: keyof T, name: keyof T) =>
  uniqueBy(
    toList(rows).filter((row) => row[name]),
    id,
  )

/** Everything that the agency offers. */
export function readCatalogue(answer: CatalogueAnswer) {
  const PackageCategory = choices(answer.Table1, 'PackageCategoryID', 'PackageCategory')
  const TopPackages = toList(answer.Table3)
  return {
    PackageCategory,
    BannerPackages: toList(answer.Table2),
    /** The first categories with their popular packages. */
    TopCategories: PackageCategory.slice(0, MOST_CATEGORIES)
      .map((category) => ({
        category,
        packages: TopPackages.filter(({ CategoryId }) => isSame(CategoryId, category.PackageCategoryID)),
      }))
      .filter(({ packages }) => packages.length),
    PopularDestination: toList(answer.Table4).slice(0, MOST_DESTINATIONS),
    AllPackages: toList(answer.Table5),
    PackageCity: choices(answer.Table6, 'Cityid', 'CityName'),
  }
}

/** What the holiday home leaves of the catalogue for the listing. */
export interface PackageDetails {
  PackageTypes: { PackageTypeId: Value; PackageType: string; PackageDesc: string }[]
  Packages: HolidayPackage[]
  PackageCategory: PackageCategory[]
  PackageCity: PackageCity[]
}

/** Selections of the listing, as storage and addresses carry them. */
export const ofCategory = (id: Value) => `0~${id}`
export const ofCity = ({ Cityid, CityName }: PackageCity) => `1~${Cityid}~${CityName}`

/** The packages of a category ("0~id"), of the last city search ("1~id~name") or of a type (anything else, "~id"). */
export function findPackages(
  selection: string,
  catalogue: Partial<PackageDetails> | null,
  cityPackages: HolidayPackage[] | null,
) {
  const [kind, id = '', cityName = ''] = selection.split('~')
  if (kind === '1') return { title: cityName, description: '', packages: toList(cityPackages) }
  const all = toList(catalogue?.Packages)
  if (kind === '0') {
    const categories = toList(catalogue?.PackageCategory)
    const category = categories.find(({ PackageCategoryID }) => isSame(PackageCategoryID, id))
    const packages = all.filter(({ CategoryId }) => isSame(CategoryId, id))
    return { title: category?.PackageCategory ?? '', description: '', packages }
  }
  const type = toList(catalogue?.PackageTypes).findLast(({ PackageTypeId }) => isSame(PackageTypeId, id))
  return {
    title: type?.PackageType ?? '',
    description: type?.PackageDesc ?? '',
    packages: all.filter(({ TypeId }) => isSame(TypeId, id)),
  }
}
