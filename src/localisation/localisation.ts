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

const loaded = new Map<string, WordTable>()
const inForce = shallowRef<WordTable>()
let wanted = '1'

/**
 * Marks a text for translation and gives it in the language in force; a screen that shows it follows a change
 * at once. A text without a translation stays English. A "*" is kept.
 */
export function CL(text: string): string {
  return translate(text, inForce.value)
}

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
    const table = new Map((await load()).default)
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
