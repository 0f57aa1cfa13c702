import { shallowRef } from 'vue'
import { deployment } from '@deployment'
import type { KeyStore } from '@/platform/storage'
import { languages } from './languages'

type WordTable = ReadonlyMap<string, string>

/** By language id; any other one is English. */
const languageOf = (id: string) => languages.find((language) => String(language.id) === id)

/**
 * Arabic reads from right to left, also where it begins with a Latin name, and with the numbers beside it (`theme.css`);
 * what is put into it keeps its own direction.
 */
const [FROM_THE_RIGHT, APART, END] = ['\u200F', '\u2068', '\u2069']
const rightToLeft = (text: string) => FROM_THE_RIGHT + text
const apart = (value: string) => (value && inForce.value && wanted === ARABIC ? APART + value + END : value)
const ARABIC = '7'

const loaded = new Map<string, WordTable>()
const inForce = shallowRef<WordTable>()
let wanted = '1'

/**
 * Marks a text for translation and gives it in the language in force; a screen that shows it follows a change
 * at once. A text without a translation stays English. A "*" is kept. `values` go where the text names them: each
 * language has its own order, so sentences are never put together from pieces. "{agency}" is the agency's name.
 */
export function CL(text: string, values: Record<string, string | number> = {}): string {
  return translate(text, inForce.value).replace(/\{(\w+)\}/g, (place, name) => {
    const value = name === 'agency' ? deployment.AgencyName : values[name]
    return value === undefined ? place : apart(String(value))
  })
}

// prettier-ignore
export const monthNames = [
  'January', 'February', 'March', 'April', 'May', 'June',
  'July', 'August', 'September', 'October', 'November', 'December',
]
// prettier-ignore
export const dateNames = [
  'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun',
  'Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec',
]
/** A written date with its weekday and month as `CL` gives them: "Tue, 05 Jan 2027". */
export const dateCL = (date: string) =>
  apart(date.replace(new RegExp(dateNames.join('|'), 'g'), (name) => CL(name)))

/** Puts a language into force. An id without one means English. When its words can't be had, nothing changes. */
export async function fnChangeLanguage(id: string | number | undefined) {
  wanted = String(id)
  const language = languageOf(wanted)
  const table = language && (loaded.get(wanted) ?? (await load(wanted, language.load)))
  // The latest choice counts, whichever arrives last.
  if (wanted !== String(id) || (language && !table)) return
  inForce.value = table
  // A language without words shows English, and a screen reader must not read that as something else.
  document.documentElement.lang = table?.size ? language!.tag : 'en'
}

/** The user's choice of a language: noted on the device and put into force. */
export function fnSetLanguage(local: KeyStore, id: string | number) {
  local.write('SelectedLanguage', String(id))
  return fnChangeLanguage(id)
}

/** One text in a given language, once that language has been in force. */
export function fnChangeLanguageByWord(text: string, id: string | number | undefined): string {
  return translate(text, loaded.get(String(id)))
}

async function load(id: string, words: (typeof languages)[number]['load']): Promise<WordTable | undefined> {
  try {
    const pairs = (await words()).default
    const table = new Map(id === ARABIC ? pairs.map(([text, arabic]) => [text, rightToLeft(arabic)]) : pairs)
    loaded.set(id, table)
    return table
  } catch {
    return undefined
  }
}

function translate(text: string, table: WordTable | undefined): string {
  if (!table) return text
  const translation = table.get(text.replaceAll('*', '').trim())
  if (!translation) return text
  return text.includes('*') ? `${translation}*` : translation
}
