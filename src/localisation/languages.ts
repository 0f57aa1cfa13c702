interface Language {
  id: number
  /** As users and the locale cookie name it. */
  name: string
  code: string
  /** For screen readers and hyphenation. */
  tag: string
  /** Where it is offered beside English. */
  country: string
  /** Not offered yet where this is false. */
  active?: false
  /** Its column of `words.tsv`. */
  load: () => Promise<{ default: [english: string, translation: string][] }>
}

const malay = () => import('virtual:words/lobjMalaysia')

/** All languages but English, in which everything is written. A new one is a row here and a column of `words.tsv`. */
// prettier-ignore
export const languages: Language[] = [
  { id: 2, name: 'Filipino / Tagalog', code: 'tl', tag: 'fil', country: 'PH', load: () => import('virtual:words/lobjPhilippines') },
  { id: 3, name: 'Bahasa Indonesia', code: 'ID', tag: 'id', country: 'ID', load: () => import('virtual:words/lobjIndonesia') },
  { id: 4, name: 'Thai', code: 'th', tag: 'th', country: 'TH', active: false, load: () => import('virtual:words/lobjThai') },
  { id: 5, name: 'Vietnamese', code: 'VI', tag: 'vi', country: 'VN', active: false, load: () => import('virtual:words/lobjVietnamese') },
  { id: 6, name: 'Malaysia', code: 'ms', tag: 'ms', country: 'MY', load: malay },
  { id: 6, name: 'Malay', code: 'my', tag: 'ms', country: 'SG', active: false, load: malay },
  { id: 7, name: 'Arabic', code: 'ar', tag: 'ar', country: 'AE', load: () => import('virtual:words/lobjArabic') },
  { id: 8, name: 'Hindi', code: 'HI', tag: 'hi', country: 'IN', load: () => import('virtual:words/lobjHindi') },
  { id: 9, name: 'Tamil', code: 'TA', tag: 'ta', country: 'IN', load: () => import('virtual:words/lobjTamil') },
  { id: 10, name: 'Kannada', code: 'KA', tag: 'kn', country: 'IN', load: () => import('virtual:words/lobjKannada') },
  { id: 11, name: 'Telugu', code: 'TE', tag: 'te', country: 'IN', load: () => import('virtual:words/lobjTelugu') },
  { id: 12, name: 'Punjabi', code: 'PU', tag: 'pa', country: 'IN', load: () => import('virtual:words/lobjpunjabi') },
]
