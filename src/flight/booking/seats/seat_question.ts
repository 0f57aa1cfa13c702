import { CL } from '@/localisation/localisation'
import type { TripType } from '../../search_form/search_criteria'

/**
 * What a traveller is asked who has chosen seats for a part of the journey only; empty when there is nothing to ask.
 * Seats and segments are counted for each trip.
 */
export function seatQuestion(tripType: TripType, segments: readonly number[], seats: readonly number[]) {
  const [onward = 0, back = 0] = seats
  if (onward + back === 0) return ''
  if (tripType === 'SPECIALROUNDTRIP')
    return onward < segments[0]!
      ? CL(
          'You have selected seat only for {count} sector, would you like to continue with only {count} sector seat selection ?',
          { count: onward },
        )
      : ''
  if (tripType === 'ROUNDTRIP' && !back)
    return 'You have selected seat only for onward journey, would you like to continue without return journey ?'
  return segments.some((count, trip) => count === 2 && seats[trip] === 1)
    ? 'You have selected seat only for one sector, would you like to continue with only one sector seat selection ?'
    : ''
}
