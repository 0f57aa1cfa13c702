import dayjs from 'dayjs'

/** Hours before departure up to which a ticket can be cancelled at once. */
const CUT_OFF = { domestic: 2, international: 4 }

/**
 * How a departure ("MM/DD/YYYY HH:mm", with or without seconds) stands towards a change: over, too close for one at
 * once, or far enough away. Airport and phone are taken to share a clock.
 */
export function departureState(
  departure: string,
  isDomestic: boolean,
  now: Date,
): 'departed' | 'close' | 'clear' {
  const minutes = dayjs(departure, ['MM/DD/YYYY HH:mm:ss', 'MM/DD/YYYY HH:mm']).diff(now, 'minute')
  if (minutes < 0) return 'departed'
  const cutOff = 60 * (isDomestic ? CUT_OFF.domestic : CUT_OFF.international)
  return minutes > 0 && minutes >= cutOff ? 'clear' : 'close'
}
