/** PANs that the verification service knows, with the parts of their holders' names. */
export const panHolders: Record<string, [first: string, middle: string | null, last: string | null]> = {
  ABCPR1234A: ['ASHA', null, 'RAMAN'],
  ABCPR1234V: ['VIKRAM', null, 'RAMAN'],
  ABCPM1234J: ['JOSEPH ', 'P', 'MATHEW'],
  ABCCB1234D: ['BLUE SKY TRADING PRIVATE LIMITED', null, null],
}

export const NO_LONGER_VALID = 'ABCPX0000X'
export const SERVICE_DOWN = 'ABCPN0000N'
export const NO_CONNECTION = 'ABCPL0000L'
