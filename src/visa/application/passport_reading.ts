import dayjs from 'dayjs'
import { filterText } from '@/components/field_rules'
import { parseJson } from '@/platform/storage'
import { SCREEN_DATE } from '@/shell/dates'
import { toText } from '@/shell/outside_values'
import { isUndecided } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { visaCall } from '../visa_record'

/** What a traveller's passport says; dates are "DD/MM/YYYY". */
export interface PassportDetails {
  ApplicantName: string
  LastName: string
  DOB: string
  Gender: '' | 'M' | 'F'
  PassportNo: string
  PassportIssuedPlace: string
  PassportIssuedate: string
  PassportExpiredDate: string
}

export const noDetails = (): PassportDetails => ({
  ApplicantName: '',
  LastName: '',
  DOB: '',
  Gender: '',
  PassportNo: '',
  PassportIssuedPlace: '',
  PassportIssuedate: '',
  PassportExpiredDate: '',
})

/** Has the server read a passport's front page, given as a data address; says why when there is no reading. */
export async function readPassport(
  shell: Shell,
  page: string,
): Promise<PassportDetails | 'unreadable' | 'unanswered'> {
  const [type = '', Base64Image = ''] = page.split(',')
  const answer = await shell.server.post<{ Data?: string } | null>(
    'Account/GetOcrImageDetails',
    { Base64Image, ActionFlag: 'PASSPORT', Mime_type: /^data:([^;]*)/.exec(type)?.[1] },
    { ...visaCall, header: 'none', quiet: true },
  )
  shell.tellMissingLogin(answer)
  if (isUndecided(answer)) return 'unanswered'
  const reading = answer.kind === 'success' && parseJson<Record<string, unknown>>(answer.data?.Data)
  return reading ? passportDetails(reading) : 'unreadable'
}

/** What cannot be understood stays empty, so that the traveller is asked for it. */
export function passportDetails(reading: Record<string, unknown>): PassportDetails {
  const name = (field: string) => filterText(toText(reading[field]), 'char').trim()
  return {
    ApplicantName: name('given_names'),
    LastName: name('surname'),
    DOB: readDate(reading.date_of_birth),
    Gender: genders[toText(reading.sex).trim().toUpperCase()] ?? '',
    PassportNo: toText(reading.passport_number).trim(),
    PassportIssuedPlace: name('place_of_issue'),
    PassportIssuedate: readDate(reading.date_of_issue),
    PassportExpiredDate: readDate(reading.date_of_expiry),
  }
}

/** What has been typed or corrected stays; the reading fills what is empty. */
export function mergeReading(known: PassportDetails, reading: PassportDetails): PassportDetails {
  const typed = Object.entries(known).filter(([, value]) => value)
  return { ...reading, ...Object.fromEntries(typed) }
}

const genders: Record<string, 'M' | 'F'> = { M: 'M', MALE: 'M', F: 'F', FEMALE: 'F' }

/** "05/11/1990", "1990-11-05" and "05 NOV 1990". */
function readDate(date: unknown): string {
  const text = toText(date)
    .trim()
    .replace(/T.*$/, '')
    .replace(/[a-z]+/gi, (month) => month.charAt(0).toUpperCase() + month.slice(1).toLowerCase())
  const day = dayjs(text, [SCREEN_DATE, 'YYYY-MM-DD', 'DD MMM YYYY', 'D MMM YYYY'], true)
  return day.isValid() ? day.format(SCREEN_DATE) : ''
}
