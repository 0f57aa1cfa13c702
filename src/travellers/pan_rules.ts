import { CL } from '@/localisation/localisation'
import { isPan } from '@/components/field_rules'
import { parseJson } from '@/platform/storage'
import { captionOf, type Passenger, type PassengerForm } from './passenger'

/** Whose PAN a booking is made with. Foreign nationals need none. */
export type PanType = 'Personal' | 'Corporate/Business' | 'Sponsored' | 'Foreigner'

/** The first adult's form takes the PAN of a company or a sponsor. */
export const isCorporate = (type: PanType) => type === 'Corporate/Business' || type === 'Sponsored'

/** What keeps an adult's PAN from being verified, the first thing to mend first. */
export function verificationFault(form: PassengerForm, type: PanType): string | undefined {
  const { Pancard_Number, First_Name, Last_Name } = form.passenger
  const name = captionOf(form)
  // The fourth character tells what the holder is: a company, a firm, a person …
  if (type === 'Corporate/Business' && !/^...[CF]/i.test(Pancard_Number))
    return 'Please Enter Valid Pan Number'
  if (!First_Name.trim()) return CL('Please Enter Pax {name} First Name', { name })
  if (!Last_Name.trim()) return CL('Please Enter Pax {name} Last Name', { name })
  if (!Pancard_Number) return CL('Please Enter Pax {name} PAN Number', { name })
  return isPan(Pancard_Number)
    ? undefined
    : CL('Please Enter Valid Pax {name} PAN Number (e.g: ABCDG1569D)', { name })
}

interface ServiceAnswer {
  result?: {
    panStatus?: string
    panStatusCode?: string
    firstName?: string | null
    middleName?: string | null
    lastName?: string | null
  }
}

/** Whether the service's answer confirms the PAN: valid, and held by somebody with one of the traveller's names. */
export function isConfirmed(answer: string, { First_Name, Last_Name }: Passenger, type: PanType): boolean {
  const { panStatus, panStatusCode, firstName, middleName, lastName } =
    parseJson<ServiceAnswer>(answer)?.result ?? {}
  if (panStatus !== 'VALID' || panStatusCode !== 'E') return false
  const holder = [firstName, middleName, lastName].map((part) => part?.trim() ?? '').join('')
  const holds = (name: string) => holder.toLowerCase().includes(name.trim().toLowerCase())
  return isCorporate(type) || holds(First_Name) || holds(Last_Name)
}
