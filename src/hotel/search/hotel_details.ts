import { toGiven, toList, toText, type Given } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'
import { readFares, type Hotel, type HotelFare, type HotelSearchRequest } from '../hotel_records'

/** A hotel that has been opened. Its search is fixed with it: others may go on while it is looked at. */
export interface OpenHotel {
  hotel: Hotel
  /** With which it is booked; that of the results is another one. */
  Hotel_Key: Given
  Search_Key: Given
  request: HotelSearchRequest
  fares: readonly HotelFare[]
  /** Markup; the short form is the same where there is little to read. */
  about: { short: string; full: string }
  amenities: readonly string[]
  pictures: readonly string[]
}

interface HotelDetailsResponse {
  AboutHotel?: unknown
  Amenities?: unknown
  HotelGallery?: { ImageURL?: unknown }[] | null
  Hotel_RatePlanDetails?: unknown
  Filler1?: unknown
}

const LONG_TEXT = 1000

/** What follows a backquote is the supplier's own business. */
const forGuests = (text: unknown) => toText(text).split('`')[0]!

/** The beginning of a long text, which ends neither within a word nor within a tag. It leaves out more than a line or two. */
export const shortened = (markup: string) =>
  markup.length < LONG_TEXT * 1.2 ? markup : markup.slice(0, LONG_TEXT).replace(/\s*(<[^>]*|\S*)$/, ' …')

/** Asks for a hotel's details. Nothing, after saying so, when it cannot be booked; whoever ends the signal hears nothing. */
export async function loadHotel(
  shell: Shell,
  hotel: Hotel,
  Search_Key: Given,
  request: HotelSearchRequest,
  signal: AbortSignal,
): Promise<OpenHotel | null> {
  const answer = await shell.server.post<HotelDetailsResponse>(
    'HotelSearch/HotelDetails',
    { HotelKey: hotel.Hotel_Key, SearchKey: Search_Key },
    { processId: request.Header.ProcessId, blocking: true, signal },
  )
  const details = answer.kind === 'success' ? answer.data : null
  const fares = hotel.GetRatePlanCallMandatory
    ? readFares(details?.Hotel_RatePlanDetails)
    : hotel.HotelRatePlanDetails
  if (!details || !fares.length) {
    shell.tellProviderError(details ? { ...answer, text: 'This hotel has no rooms left' } : answer)
    return null
  }
  const about = forGuests(details.AboutHotel)
  return {
    hotel,
    Hotel_Key: toGiven(details.Filler1),
    Search_Key,
    request,
    fares,
    about: { short: shortened(about), full: about },
    // The last comma ends the list.
    amenities: forGuests(details.Amenities).split(',').slice(0, -1),
    pictures: toList(details.HotelGallery).flatMap(({ ImageURL }) => toText(ImageURL) || []),
  }
}

/** The rules for giving a room back, as markup. Nothing, after saying so, when the hotel does not tell them. */
export async function loadPolicy(
  shell: Shell,
  { hotel, Hotel_Key, Search_Key, request }: OpenHotel,
  { RateplanId, RoomTypeID }: HotelFare,
  signal: AbortSignal,
): Promise<string | null> {
  const lobjCancellationPolicyRequest = {
    Hotel_Key: hotel.GetRatePlanCallMandatory ? Hotel_Key : hotel.Hotel_Key,
    Search_Key,
    RateplanID: RateplanId,
    RoomTypeID,
  }
  const answer = await shell.server.post<{ CancellationPolicy?: string }>(
    'HotelSearch/HotelCancellationPolicy',
    { lobjCancellationPolicyRequest },
    { processId: request.Header.ProcessId, blocking: true, signal },
  )
  if (answer.kind === 'success' && answer.data?.CancellationPolicy) return answer.data.CancellationPolicy
  shell.tellAnswer(answer, answer.text || 'The cancellation policy is not available at the moment.')
  return null
}
