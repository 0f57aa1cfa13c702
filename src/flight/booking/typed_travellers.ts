import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import { privateKeys } from '@/shell/user_record'
import type { Passenger } from '@/travellers/passenger'
import type { OpenBooking } from './OpenBooking'

/**
 * Who travels, as it was typed: another language, another country or a reload starts the client afresh. It is kept for
 * this run of the client only, until the flights are ordered.
 */
interface TypedTravellers {
  ProcessID: string
  contact: { PaxMobileNumber: string; EmailID: string }
  passengers: Passenger[]
}

const KEY = privateKeys.travellers

export const typedTravellers = ({ ProcessID, contact, travellers }: OpenBooking): TypedTravellers => ({
  ProcessID,
  contact: { PaxMobileNumber: contact.PaxMobileNumber, EmailID: contact.EmailID },
  passengers: travellers.PassengerDetail.map(({ passenger }) => passenger),
})

export const keepTyped = (run: KeyStore, typed: TypedTravellers) => writeRecord(run, KEY, typed)

export const forgetTyped = (run: KeyStore) => run.remove(KEY)

/** Fills in what was typed for this booking, if as many travel as then. */
export function takeTyped(run: KeyStore, { ProcessID, contact, travellers }: OpenBooking) {
  const typed = readRecord<TypedTravellers>(run, KEY)
  const forms = travellers.PassengerDetail
  if (typed?.ProcessID !== ProcessID || typed.passengers.length !== forms.length) return
  Object.assign(contact, typed.contact)
  for (const [index, form] of forms.entries()) Object.assign(form.passenger, typed.passengers[index])
}
