import { fnSetLanguage } from '@/localisation/localisation'
import type { Config, CountryRow, Language } from '@/shell/config'
import type { Retailer } from '@/shell/deployment'
import { addressParameter, screenPath } from '@/shell/address'
import { DeleteCCookie, getCCookie, setCCookie } from '@/shell/cookies'
import type { Shell } from '@/shell/shell'
import { GetPath } from '@/shell/site_base'

const KEY = 'ccode'
const DAYS = 365
const ENGLISH: Language = { id: 1, Language: 'English', LanguageCode: 'en', Active: true }

/** Country, language and default retailer of a start: what the locale cookie carries to the next one. */
interface Locale extends Retailer {
  country: string
  countryName: string
  flag: string
  currency: string
  languageId: string
  language: string
  languageCode: string
  symbol: string
  diallingCode: string
}

/** What a resolution decides from. */
interface LocaleSources {
  config: Config
  href: string
  /** The locale cookie, or its copy in storage. */
  cookie: string
  /** Empty on the phone: there the screen path stands behind "#". */
  siteBase: string
}

/** Resolves the locale of this start and puts it into force, before any request leaves. */
export function resolveLocale(shell: Shell) {
  const { Config, root } = shell
  const sources = { config: Config, href: shell.href, cookie: readCookie(shell), siteBase: GetPath(shell) }
  const found = Config.EnableLanaguage ? locate(sources) : null
  applyAddresses(Config, sources.siteBase)
  root.DisableCountry = Boolean(found?.disableCountry)
  apply(shell, found?.locale ?? home(Config))
  if (!found) root.SelectLag_id = undefined
  else if (found.keep) writeLocale(shell, found.locale)
}

/** The user's change of country: English, that country's currency, retailer and number rules. */
export function CountryDetails(shell: Shell, code: string) {
  const row = countryRow(shell.Config, code)
  if (row) restartWith(shell, fromRow(row))
}

/** The country that a link names, without a fresh start. The language stays: the user has chosen it. */
export function switchCountry(shell: Shell, code: string) {
  const { Config, root } = shell
  const row = countryRow(Config, code)
  if (!row) return
  const languages = Object.values(Config.LanguageDetails).flat()
  const locale = fromRow(
    row,
    languages.find(({ Language }) => Language === root.SelectedLanguage),
  )
  apply(shell, locale)
  writeLocale(shell, locale)
}

/** The user's change of language, by its display name. */
export function LanguageDetails(shell: Shell, code: string, name: string) {
  const row = countryRow(shell.Config, code)
  const entry = shell.root.LanguageData.find((language) => language.Language === name)
  if (row && entry) restartWith(shell, fromRow(row, entry))
}

function restartWith(shell: Shell, locale: Locale) {
  apply(shell, locale)
  void fnSetLanguage(shell.platform.local, locale.languageId)
  // A country named by the address would undo the choice.
  if (!writeLocale(shell, locale))
    return void shell.dialogs.tell('Your phone could not keep this choice. It holds for this screen only.')
  shell.typed.keep()
  shell.LoadPage(screenPath(shell.href).replace(/rdt=[^&]*/i, ''))
}

interface Found {
  locale: Locale
  disableCountry: boolean
  /** The cookie is written again. */
  keep: boolean
}

/** Nothing when the sources name a country or language that is not there. */
export function locate(sources: LocaleSources): Found | null {
  const { config, href, siteBase } = sources
  const cookie = readFields(sources.cookie)
  const redirect = addressParameter(href, 'rdt')
  if (redirect === null && (!siteBase || (href !== siteBase && href !== `${siteBase}home`)))
    return fromCookie(sources, cookie)

  const keep = (row: CountryRow | undefined): Found | null =>
    row ? { locale: fromRow(row), disableCountry: true, keep: true } : null

  if (redirect !== null) {
    const row = countryRow(config, redirect.split('~')[1])
    const found = keep(row)
    if (found && cookie && cookie[0] === row!.CountryCode)
      found.locale = { ...withCookie(fromRow(row!), cookie), ...languagePart(ENGLISH) }
    return found
  }
  if (cookie && href === config.GetSettingsURL) return keep(countryRow(config, config.HomeCountry))
  const row = countryRow(config, CountryWiseURl(new URL(href).host, cookie))
  if (!cookie) return keep(row ?? countryRow(config, config.HomeCountry))
  const found = keep(row)
  if (found) {
    const { languageId, language, languageCode } = withCookie(found.locale, cookie)
    Object.assign(found.locale, { languageId, language, languageCode: languageCode.toLowerCase() })
  }
  return found
}

function fromCookie({ config, href }: LocaleSources, cookie: string[] | null): Found | null {
  const [askedCountry, askedLanguage] = (addressParameter(href, 'lang') ?? '').split('~')[0]!.split('-')
  const row = countryRow(config, cookie?.[0] || askedCountry || config.HomeCountry)
  if (!row) return null
  const offered = config.LanguageDetails[row.CountryCode] ?? []
  const asked = cookie?.[12] || askedLanguage
  const language = offered.find((entry) => entry.LanguageCode.toLowerCase() === asked?.toLowerCase())
  const locale = fromRow(row, language ?? offered.find((entry) => entry.id === row.id))
  return {
    locale: cookie ? withLanguageOfName(config, withCookie(locale, cookie)) : locale,
    disableCountry: addressParameter(href, 'lang') !== null,
    keep: false,
  }
}

/** Languages changed their ids since old cookies were written: the name says which one was chosen. */
function withLanguageOfName({ LanguageDetails }: Config, locale: Locale): Locale {
  const named = Object.values(LanguageDetails)
    .flat()
    .find(({ Language }) => Language === locale.language)
  return named ? { ...locale, languageId: String(named.id) } : locale
}

/** The country that a site's host name stands for. */
function CountryWiseURl(host: string, cookie: string[] | null): string {
  const name = host.toLowerCase()
  const codes: [part: string, code: string][] = [
    ['in', 'IN'],
    ['co', name.includes('sg.') ? 'SG' : 'IN'],
    ['ph', 'PH'],
    ['id', 'ID'],
    ['th', 'TH'],
    ['vn', 'VN'],
    ['my', 'MY'],
    ['ae', 'AE'],
    ['localhost', cookie?.[0]?.toUpperCase() ?? 'IN'],
    ['uat', cookie?.[0]?.toUpperCase() ?? 'IN'],
  ]
  const found = codes.find(([part]) => name.includes(part))
  return found?.[1] ?? ''
}

/** Only active countries have a retailer on whose account requests can be made. */
const countryRow = (config: Config, code: string | undefined) =>
  config.Country.find((row) => row.Active && row.CountryCode === code?.toUpperCase())

const home = (config: Config) => fromRow(countryRow(config, config.HomeCountry)!)

const languagePart = (language: Language) => ({
  languageId: String(language.id),
  language: language.Language,
  languageCode: language.LanguageCode,
})

const fromRow = (row: CountryRow, language: Language = ENGLISH): Locale => ({
  country: row.CountryCode,
  countryName: row.CountryName,
  flag: row.CountryImg,
  currency: row.CurrencyCode,
  ...languagePart(language),
  RetailerID: row.RetailerID,
  SubRetailerID: row.SubRetailerID,
  OperatorID: row.OperatorID,
  symbol: row.currencysymbol,
  diallingCode: row.CountryMobileCode,
})

/** The cookie's fields by position; the currency stands three times. */
const FIELDS: (keyof Locale)[] = [
  'country',
  'countryName',
  'flag',
  'currency',
  'currency',
  'currency',
  'languageId',
  'language',
  'RetailerID',
  'SubRetailerID',
  'OperatorID',
  'symbol',
  'languageCode',
]

/** A cookie that is cut off or not ours is as good as none; the one of twelve fields lacks the last. */
function readFields(cookie: string): string[] | null {
  const fields = cookie.split(',')
  return fields.length >= 12 && /^[A-Z]{2}$/.test(fields[0]!) ? fields : null
}

const usable = (field: string | undefined): field is string => Boolean(field) && field !== 'undefined'

function withCookie(locale: Locale, cookie: string[]): Locale {
  const merged = { ...locale }
  FIELDS.forEach((name, position) => {
    const field = cookie[position]
    if (usable(field)) merged[name] = field
  })
  if (usable(cookie[13])) merged.diallingCode = '91'
  return merged
}

/** A phone's web view may drop or damage cookies: storage keeps a copy. */
function readCookie({ platform }: Shell): string {
  const cookie = getCCookie(platform.cookies, KEY)
  return readFields(cookie) ? cookie : (platform.local.read(KEY) ?? '')
}

/** False when neither cookies nor storage took it. */
function writeLocale(shell: Shell, locale: Locale): boolean {
  const { platform, href } = shell
  const value = FIELDS.map((name) => locale[name]).join(',')
  DeleteCCookie(platform.cookies, KEY)
  setCCookie(platform.cookies, new URL(href).hostname, KEY, value, DAYS)
  platform.local.write(KEY, value)
  return readCookie(shell) === value
}

function apply({ root, Config }: Shell, locale: Locale) {
  const { RetailerID, SubRetailerID, OperatorID } = locale
  Object.assign(Config.B2CRetailer, { RetailerID, SubRetailerID, OperatorID })
  // Both are sold in India only.
  Config.EnableTravelInsurance = Config.EnableRepriceBundle = locale.country === 'IN'
  Object.assign(root, {
    SelectedCountry: locale.country,
    SelectedCountryImg: locale.flag,
    CountryCurrency: locale.currency,
    CurrencySymbol: locale.symbol,
    SelectLag_id: locale.languageId,
    SelectedLanguage: locale.language,
    LanguageData: Config.LanguageDetails[locale.country],
    MobileCode: locale.diallingCode,
  })
}

/** The server addresses as configured (0), or below the site's own base (1). */
function applyAddresses(config: Config, siteBase: string) {
  if (config.EnableApiURL !== 1) return
  config.Api = `${siteBase}WebApiServiceV1/`
  config.PGURL = `${siteBase}pg/Payment/Initiate`
  config.CallbackURL = `${siteBase}pg/Confirmation/GetRazorPayResponse?Refno=`
}
