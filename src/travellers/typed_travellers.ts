import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import { privateKeys } from '@/shell/user_record'
import type { ContactDetails } from './ContactDetails'
import type { GstEntry } from './GstEntry'
import type { Passenger } from './passenger'
import type { TravellerForms } from './TravellerForms'

/**
 * Who travels, as it was typed: another language, another country or a reload starts the client afresh. It is kept for
 * this run of the client only, until what they travel with is ordered.
 */
export interface TypedTravellers {
  /** What they book: another booking begins with empty forms. */
  booking: string
  contact: Pick<ContactDetails, 'PaxMobileNumber' | 'MobileCode' | 'EmailID'>
  passengers: Partial<Passenger>[]
  /** Whose invoice it is, where that is asked. */
  gst?: GstEntry['filledIn']
}

/** The forms of a booking's travellers, and where they are reached. */
interface Travelling {
  contact: ContactDetails
  travellers: TravellerForms
  gst?: GstEntry
}

const KEY = privateKeys.travellers

export const typedTravellers = (
  booking: string,
  { contact: { PaxMobileNumber, MobileCode, EmailID }, travellers, gst }: Travelling,
): TypedTravellers => ({
  booking,
  contact: { PaxMobileNumber, MobileCode, EmailID },
  passengers: travellers.PassengerDetail.map(({ passenger }) => passenger),
  gst: gst?.filledIn,
})

/** The same for an order, with nothing that its forms don't ask for. */
export const orderedTravellers = (booking: string, travelling: Travelling): TypedTravellers => ({
  ...typedTravellers(booking, travelling),
  passengers: travelling.travellers.PassengerDetail.map(({ fields, passenger }) =>
    Object.fromEntries(fields.map((field) => [field, passenger[field]])),
  ),
})

export const keepTyped = (run: KeyStore, typed: TypedTravellers) => writeRecord(run, KEY, typed)

export const forgetTyped = (run: KeyStore) => run.remove(KEY)

/** Beside an order, for whoever has to order anew: it goes with that order, or before it when its owner logs out. */
export const keepOrdered = (local: KeyStore, processId: string, typed: TypedTravellers) =>
  writeRecord(local, `${KEY}_${processId}`, typed)

export const readOrdered = (local: KeyStore, processId: string) =>
  readRecord<TypedTravellers>(local, `${KEY}_${processId}`) ?? undefined

/** The agency has decided on the order: nobody orders it anew. */
export const forgetOrdered = (local: KeyStore, processId: string) => local.remove(`${KEY}_${processId}`)

/** Fills in what was typed for this booking, or ordered before, if as many travel as then. */
export function takeTyped(
  run: KeyStore,
  booking: string,
  { contact, travellers, gst }: Travelling,
  ordered?: TypedTravellers,
) {
  const kept = readRecord<TypedTravellers>(run, KEY)
  const typed = kept?.booking === booking ? kept : ordered
  const forms = travellers.PassengerDetail
  if (typed?.passengers.length !== forms.length) return
  const { PaxMobileNumber, MobileCode, EmailID } = typed.contact
  contact.EmailID = EmailID
  // With another country's code it would be somebody else's.
  contact.PaxMobileNumber = MobileCode === contact.MobileCode ? PaxMobileNumber : ''
  for (const [index, form] of forms.entries()) Object.assign(form.passenger, typed.passengers[index])
  gst?.fillIn(typed.gst)
}
