/** Why a ticket is given up, as the agency's staff want to know it. */
export interface CancelReason {
  value: string
  label: string
}

/** Wants a remark. */
export const OTHER = '001'

/** For a flight that has left already. */
export const departedReasons: CancelReason[] = [
  { value: '011', label: 'Claim no show tax refund.' },
  { value: '008', label: 'Flight cancelled by the airline.' },
  { value: '009', label: 'Flight timings changed by the airline.' },
  { value: '010', label: 'Ticket already cancelled directly with airline' },
  { value: '012', label: 'Flight diverted' },
  { value: '013', label: 'Refund of seat, meal, baggage or other SSR charges.' },
  { value: '014', label: 'Refund of infant fare.' },
  { value: OTHER, label: 'Any other reason' },
]

const voluntary = { value: '015', label: 'Voluntary / Normal Cancellation as per applicable charges.' }
const byAirline = { value: '008', label: 'Flight cancelled by the airline' }
const others = [
  { value: '009', label: 'Flight timings changed by the airline. (More than 2 hours)' },
  { value: '010', label: 'Ticket already cancelled directly with airline.' },
  { value: OTHER, label: 'Other reasons / Remarks if any' },
]
/** Chosen by the traveller. */
export const offlineReasons: CancelReason[] = [voluntary, byAirline, ...others]
/** After the airline has refused to cancel online. */
export const refusedReasons: CancelReason[] = [byAirline, voluntary, ...others]
