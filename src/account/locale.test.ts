// @vitest-environment jsdom
import { describe, expect, test } from 'vitest'
import { deployment } from '@deployment'
import { memoryCookies } from '@/platform/cookies'
import { memoryStore } from '@/platform/storage'
import { createConfig } from '@/shell/config'
import { MasterCtrl } from '@/shell/shell'
import { testClient } from '../../standin/test_client'
import { Feedbackctrl } from './Feedbackctrl'
import { LanguageDetails, locate, resolveLocale, switchCountry } from './locale'

/**
 * Addresses below it go with an empty siteBase, so a locale comes from the cookie and the "lang"
 * parameter unless "rdt" names a country.
 */
const PHONE = 'https://localhost/index.html'
/**
 * Thirteen fields in the order of FIELDS: the currency three times, then language id 8, and the
 * language code HI last.
 */
const india13 = 'IN,India,india_32px.png,INR,INR,INR,8,Hindi,DEIN00001,DEIN0000101,1,₹,HI'
/**
 * Lacks the language code, and its ninth field is the word "undefined": withCookie skips both, so
 * the retailer comes from the country's row and the code from its language entry.
 */
const singapore12 = 'SG,Singapore,Singapore.png,SGD,SGD,SGD,1,English,undefined,DESG0000199,1,$'

const on = (address: string, cookie = '', siteBase = '') =>
  locate({ config: createConfig(), href: address, cookie, siteBase })

describe('the phone', () => {
  // toMatchObject compares only the fields a case lists; the rest of the locale may be anything.
  test.each([
    [
      'nothing stored',
      `${PHONE}#/home`,
      '',
      { country: 'IN', languageId: '1', currency: 'INR', diallingCode: '91' },
    ],
    [
      'the stored language',
      `${PHONE}#/home`,
      india13,
      { country: 'IN', languageId: '8', languageCode: 'HI' },
    ],
    [
      'twelve fields, one of them a placeholder',
      `${PHONE}#/home`,
      singapore12,
      { country: 'SG', RetailerID: 'DESG00001', SubRetailerID: 'DESG0000199', languageCode: 'EN' },
    ],
    [
      "Singapore's language by its earlier id",
      `${PHONE}#/home`,
      singapore12.replace('1,English', '8,English'),
      { country: 'SG', languageId: '1', language: 'English' },
    ],
    [
      'a language asked for by the address',
      `${PHONE}#/home?lang=id-en`,
      '',
      { country: 'ID', languageId: '1', language: 'English' },
    ],
    [
      'a city name that holds "lang"',
      `${PHONE}#/flights/origin=KUL&destination=LGK&destinationName=langkawi`,
      singapore12,
      { country: 'SG' },
    ],
    ['a broken cookie', `${PHONE}#/home`, 'IN;{"x":1}', { country: 'IN', currency: 'INR', symbol: '₹' }],
    [
      'another country asked for by the address',
      `${PHONE}#/home?rdt=true~sg`,
      india13,
      { country: 'SG', currency: 'SGD', languageId: '1' },
    ],
  ])('%s', (_, address, cookie, expected) => expect(on(address, cookie)?.locale).toMatchObject(expected))

  // No active row answers to TH or XX, so locate returns null. resolveLocale then applies the home
  // country and leaves SelectLag_id undefined.
  test('a country without languages, or none of ours, leaves the choice to the fallback', () => {
    expect(on(`${PHONE}#/home`, india13.replace('IN,India', 'TH,Thailand'))).toBeNull()
    expect(on(`${PHONE}#/home?rdt=true~xx`)).toBeNull()
    expect(on(`${PHONE}#/home?rdt=true~th`)).toBeNull()
  })
})

test('an agency without a retailer in India begins in the first country of its settings', () => {
  const { PH, SG } = deployment.Retailers
  const config = createConfig({ ...deployment, Retailers: { SG: SG!, PH: PH! } })
  // Storage asks for India, which has no retailer here: locate finds no active row, and home takes
  // SG, the first key of Retailers.
  const { shell } = testClient({ local: memoryStore({ ccode: india13 }) })
  Object.assign(shell.Config, config)
  resolveLocale(shell)
  expect(shell.root.SelectedCountry).toBe('SG')
  expect(shell.Config.B2CRetailer).toEqual(SG)
  // Payments in rupees look for their country.
  expect(config.Country.find(({ CurrencyCode }) => CurrencyCode === 'INR')).toMatchObject({ Active: false })
  // No retailer at all, one under a country that is not accepted, and one with an empty id: each
  // has to stop createConfig.
  const refused: (typeof deployment.Retailers)[] = [
    {},
    { PH: PH!, VN: SG! },
    { PH: { ...PH!, RetailerID: '' } },
  ]
  for (const Retailers of refused)
    expect(() => createConfig({ ...deployment, Retailers })).toThrow('IN, ID, MY')
})

test('a damaged cookie gives way to the copy in storage', () => {
  // Two fields are fewer than the twelve readFields asks for, so readCookie turns to storage.
  const { shell } = testClient({
    cookies: memoryCookies({ ccode: 'SG,Singap' }),
    local: memoryStore({ ccode: india13 }),
  })
  resolveLocale(shell)
  expect(shell.root).toMatchObject({ SelectedCountry: 'IN', SelectedLanguage: 'Hindi', SelectLag_id: '8' })
})

test('a link that names a country leaves the language as it was chosen', () => {
  const { shell, local } = testClient({ local: memoryStore({ ccode: india13 }) })
  resolveLocale(shell)
  // The language is looked up by its display name among those of all countries, so Hindi with id 8
  // and code HI lasts through both switches, while retailer and currency come from the new row.
  switchCountry(shell, 'ae')
  switchCountry(shell, 'sg')
  expect(shell.root).toMatchObject({ CurrencySymbol: '$', SelectedLanguage: 'Hindi' })
  expect(local.read('ccode')).toBe(
    'SG,Singapore,Singapore.png,SGD,SGD,SGD,8,Hindi,DESG00001,DESG0000101,1,$,HI',
  )
})

test('what is typed outlives one change of language, and nothing of it stays on the phone', () => {
  const { shell } = testClient()
  const openForm = () => new Feedbackctrl(new MasterCtrl(shell.platform))
  // Has to come first: LanguageDetails searches root.LanguageData, which is filled as a locale is
  // applied.
  resolveLocale(shell)
  const form = new Feedbackctrl(shell)
  form.Feedback.feedback = 'All went well'
  LanguageDetails(shell, 'IN', 'English')
  // A new MasterCtrl on the same platform acts as the next start. The first form takes the kept
  // text, so the second one finds none.
  expect(openForm().Feedback.feedback).toBe('All went well')
  expect(openForm().Feedback.feedback).toBeUndefined()
})

test("a country's own site decides the country on its home page and keeps the language", () => {
  const site = 'https://www.agency.ph/'
  expect(on(site, india13, site)).toMatchObject({
    keep: true,
    locale: { country: 'PH', currency: 'PHP', languageId: '8', languageCode: 'hi' },
  })
})
