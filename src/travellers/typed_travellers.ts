import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import { privateKeys } from '@/shell/user_record'
import type { ContactDetails } from './ContactDetails'
import type { Passenger } from './passenger'
import type { TravellerForms } from './TravellerForms'

/**
 * Who travels, as it was typed: another language, another country or a reload starts the client afresh. It is kept for
 * this run of the client only, until what they travel with is ordered.
 */
interface TypedTravellers {
  /** What they book: another booking begins with empty forms. */
  booking: string
  contact: Pick<ContactDetails, 'PaxMobileNumber' | 'MobileCode' | 'EmailID'>
  passengers: Passenger[]
}

/** The forms of a booking's travellers, and where they are reached. */
interface Travelling {
  contact: ContactDetails
  travellers: TravellerForms
}

const KEY = privateKeys.travellers

export const typedTravellers = (
  booking: string,
  { contact: { PaxMobileNumber, MobileCode, EmailID }, travellers }: Travelling,
): TypedTravellers => ({
  booking,
  contact: { PaxMobileNumber, MobileCode, EmailID },
  passengers: travellers.PassengerDetail.map(({ passenger }) => passenger),
})

export const keepTyped = (run: KeyStore, typed: TypedTravellers) => writeRecord(run, KEY, typed)

export const forgetTyped = (run: KeyStore) => run.remove(KEY)

/** Fills in what was typed for this booking, if as many travel as then. */
export function takeTyped(run: KeyStore, booking: string, { contact, travellers }: Travelling) {
  const typed = readRecord<TypedTravellers>(run, KEY)
  const forms = travellers.PassengerDetail
  if (typed?.booking !== booking || typed.passengers.length !== forms.length) return
  const { PaxMobileNumber, MobileCode, EmailID } = typed.contact
  contact.EmailID = EmailID
  // With another country's code it would be somebody else's.
  contact.PaxMobileNumber = MobileCode === contact.MobileCode ? PaxMobileNumber : ''
  for (const [index, form] of forms.entries()) Object.assign(form.passenger, typed.passengers[index])
}
