/*
 * Turns the counts of a record into a `Party`, and a party into its size or a short text without
 * zero children or infants.
 */
import type { Party } from '@/travellers/ages'

export type { Party }

/** "2 ADT, 1 INF" */
export const partyText = ({ adults, children, infants }: Party) =>
  [`${adults} ADT`, children && `${children} CHD`, infants && `${infants} INF`].filter(Boolean).join(', ')

/**
 * Infants count in full: 2 adults and 1 infant make 3.
 */
export const partySize = ({ adults, children, infants }: Party) => adults + children + infants

export const partyOf = ({
  Adult_Count,
  Child_Count,
  Infant_Count,
}: Record<'Adult_Count' | 'Child_Count' | 'Infant_Count', number>): Party => ({
  adults: Adult_Count,
  children: Child_Count,
  infants: Infant_Count,
})
