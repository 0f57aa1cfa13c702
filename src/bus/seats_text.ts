import { CL } from '@/localisation/localisation'

/** "Seats L1, U2" */
export const seatsText = (numbers: readonly string[]) =>
  `${CL(numbers.length === 1 ? 'Seat' : 'Seats')} ${numbers.join(', ')}`
