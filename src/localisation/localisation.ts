import { shallowRef } from 'vue'
import type { KeyStore } from '@/platform/storage'

type WordTable = ReadonlyMap<string, string>

interface Language {
  /** For screen readers and hyphenation. */
  tag: string
  load: () => Promise<{ default: [english: string, translation: string][] }>
}

/** By language id. "1" is English, in which everything is written. */
const languages: Record<string, Language> = {
  2: { tag: 'fil', load: () => import('virtual:words/lobjPhilippines') },
  3: { tag: 'id', load: () => import('virtual:words/lobjIndonesia') },
  4: { tag: 'th', load: () => import('virtual:words/lobjThai') },
  5: { tag: 'vi', load: () => import('virtual:words/lobjVietnamese') },
  6: { tag: 'ms', load: () => import('virtual:words/lobjMalaysia') },
  7: { tag: 'ar', load: () => import('virtual:words/lobjArabic') },
  8: { tag: 'hi', load: () => import('virtual:words/lobjHindi') },
  9: { tag: 'ta', load: () => import('virtual:words/lobjTamil') },
  10: { tag: 'kn', load: () => import('virtual:words/lobjKannada') },
  11: { tag: 'te', load: () => import('virtual:words/lobjTelugu') },
  12: { tag: 'pa', load: () => import('virtual:words/lobjpunjabi') },
}

/**
 * Arabic reads from right to left, also where it begins with a Latin name, and with the numbers beside it (`theme.css`);
 * what is put into it keeps its own direction.
 */
const [FROM_THE_RIGHT, APART, END] = ['\u200F', '\u2068', '\u2069']
const rightToLeft = (text: string) => FROM_THE_RIGHT + text
const apart = (value: string) => (inForce.value && wanted === ARABIC ? APART + value + END : value)
const ARABIC = '7'

const loaded = new Map<string, WordTable>()
const inForce = shallowRef<WordTable>()
let wanted = '1'

/**
 * Marks a text for translation and gives it in the language in force; a screen that shows it follows a change
 * at once. A text without a translation stays English. A "*" is kept. `values` go where the text names them: each
 * language has its own order, so sentences are never put together from pieces.
 */
export function CL(text: string, values: Record<string, string | number> = {}): string {
  return translate(text, inForce.value).replace(/\{(\w+)\}/g, (place, name) => {
    const value = values[name]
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

/** Puts a language into force. Any id but "2" to "12" means English. When its words can't be had, nothing changes. */
export async function fnChangeLanguage(id: string | number | undefined) {
  wanted = String(id)
  const language = languages[wanted]
  const table = language && (loaded.get(wanted) ?? (await load(wanted, language)))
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

async function load(id: string, { load }: Language): Promise<WordTable | undefined> {
  try {
    const pairs = (await load()).default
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
