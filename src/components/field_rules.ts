import { CL } from '@/localisation/localisation'

/** What a text field takes. A type without a filter takes every character. */
export type FieldType =
  | 'numbers'
  | 'whole'
  | 'mobile'
  | 'char'
  | 'decimal'
  | 'numchar'
  | 'numcharspecial'
  | 'charspecial'
  | 'pwdcharspecial'
  | 'remark'
  | 'mail'
  | 'text'

export interface FieldLimits {
  minlen?: number
  maxlen?: number
  /** Country's dialling code, for mobile numbers. */
  diallingCode?: string
}

const unfit: Partial<Record<FieldType, RegExp>> = {
  numbers: /\D/g,
  whole: /\D/g,
  mobile: /\D/g,
  char: /[^a-z ]/gi,
  decimal: /[^\d.]/g,
  numchar: /[^a-z\d]/gi,
  numcharspecial: /[^a-z\d_@./#&+-]/gi,
  charspecial: /[^a-z_@./#&+-]/gi,
  remark: /[^a-z. ]/gi,
  mail: /\s/g,
}

const isDigit = (code: number) => /\p{Nd}/u.test(String.fromCodePoint(code))

/** Digits of every script as 0 to 9: each script has its ten in a row. Arabic has a decimal point of its own, too. */
const plainDigits = (text: string) =>
  text.replace('٫', '.').replace(/\p{Nd}/gu, (digit) => {
    const code = digit.codePointAt(0)!
    let value = 0
    while (isDigit(code - value - 1)) value++
    return String(value % 10)
  })

const englishTypes: readonly FieldType[] = ['char', 'numchar', 'numcharspecial', 'charspecial', 'remark']

/** Why nothing of the text is taken: a part of it would be something else, as 4950 is for 49.50, or "Jos" for "José". */
export function refusalOf(text: string, type: FieldType): string {
  if (type === 'whole' && /[.٫]/.test(text)) return 'Whole numbers only'
  if (englishTypes.includes(type) && /(?![a-z])\p{L}/iu.test(text))
    return 'Please use English letters, A to Z'
  return ''
}

/** The text less every character that the type doesn't take, cut to its length. */
export function filterText(
  typed: string,
  type: FieldType,
  { maxlen, diallingCode }: FieldLimits = {},
): string {
  const text = type === 'text' ? typed : plainDigits(typed)
  let fit = text.replace(unfit[type] ?? '', '')
  if (type === 'mobile' && diallingCode) fit = nationalNumber(text.trim(), fit, diallingCode, maxlen)
  if (type === 'decimal') fit = /^\d*(\.\d{0,2})?/.exec(fit)![0]
  // A password is never closed up around a refused character: what follows it would be another password.
  if (type === 'pwdcharspecial') fit = /^[a-z\d[\]_@,.!#$%^&*()+-]*/i.exec(fit.trimStart())![0]
  // Cut behind the country's code, a number that is still being typed would be somebody else's.
  const isBegun = type === 'mobile' && diallingCode !== undefined && fit.startsWith(diallingCode)
  return maxlen ? fit.slice(0, isBegun ? maxlen + 1 : maxlen) : fit
}

/**
 * A number as it is dialled at home. Phones and clipboards give it with the country's code, or with a 0 before it;
 * cut to its length it would be somebody else's. Of another country's number nothing is taken.
 */
function nationalNumber(text: string, digits: string, code: string, longest = Infinity): string {
  if (text.startsWith('+')) return digits.startsWith(code) ? digits.slice(code.length) : ''
  const prefixes = [`00${code}`, code, '0']
  const prefix = prefixes.find((one) => digits.startsWith(one) && digits.length === longest + one.length)
  return digits.slice(prefix?.length)
}

/** What is wrong with the text, or the empty text. */
export function validityMessage(text: string, type: FieldType, limits: FieldLimits = {}): string {
  if (!text.trim()) return 'Please fill out the field'
  if (type === 'mail') return isMail(text) ? '' : 'Please provide an valid email address.'
  if (type === 'mobile') return mobileMessage(text, limits.diallingCode)
  const { minlen, maxlen } = limits
  if (minlen && text.trim().length < minlen)
    return CL('Minumum of {count} charecters should be provided.', { count: minlen })
  if (minlen && minlen === maxlen && text.length > maxlen)
    return CL('Please enter valid input. Required , Expecting {count} digits', { count: maxlen })
  return ''
}

/** One or more name characters, "@", then a host name or a bracketed numeric address. */
export const isMail = (text: string) =>
  /^[\w.+-]+@(\[(\d{1,3}\.){3}\d{1,3}\]|([\w-]+\.)+[a-z]{2,4})$/i.test(text)

export const longestMobile = (diallingCode: string) => (diallingCode === '91' ? 10 : 15)

/** Indian numbers have ten digits from 6 up; elsewhere 6 to 15 digits do. */
export function mobileMessage(number: string, diallingCode = '91'): string {
  if (diallingCode !== '91') return /^\d{6,15}$/.test(number) ? '' : 'Please provide an valid Mobile number.'
  if (/^[0-5]/.test(number)) return 'Mobile number must start with number 6 or above'
  return /^\d{10}$/.test(number) ? '' : 'Please provide an valid Mobile number.'
}

/** "01" to "37", five letters, four digits, a letter, a letter or digit from 1 up, "Z", a letter or digit. */
export const GSTValidation = (number: string) =>
  /^(0[1-9]|[12]\d|3[0-7])[a-z]{5}\d{4}[a-z][a-z1-9]z[a-z\d]$/i.test(number)

/** Five letters, four digits, a letter. */
export const isPan = (number: string) => /^[a-z]{5}\d{4}[a-z]$/i.test(number)
