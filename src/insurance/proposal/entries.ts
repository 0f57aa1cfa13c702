/*
 * Describes all that is filled in for a proposal and makes a blank one to begin with. The records
 * are derived from the field groups, so a field added to a group appears both in the type and in
 * the blank.
 */
import { blankAddress, type Address } from './address'
import type { AddressName } from './address_texts'
import {
  blank,
  burglaryFields,
  childFields,
  contactFields,
  doctorFields,
  healthFields,
  insuredFields,
  proposerFields,
  sponsorFields,
  spouseFields,
  type Filled,
} from './proposal_fields'

/** All that is filled in for a proposal. Dates are "DD/MM/YYYY". */
export interface Entries {
  contact: Filled<typeof contactFields>
  CustomerCreation: Filled<typeof proposerFields>
  /**
   * Three groups share one flat record, so a field name may stand in only one of them.
   */
  InsurerCreation: Filled<typeof insuredFields & typeof healthFields & typeof spouseFields>
  ChildCreation: Filled<typeof childFields>[]
  /** How many of them are insured, where the plan covers two. */
  pintChildCount: '1' | '2'
  SponserCreation: Filled<typeof sponsorFields>
  BurglaryCreation: Filled<typeof burglaryFields>
  DoctorCreation: Filled<typeof doctorFields>
  addresses: Record<AddressName, Address>
  Remarks: string
}

/**
 * Each call builds new objects, so proposals share no state. Both children are there from the
 * start; childCount decides how many of them count.
 */
export const blankEntries = (): Entries => ({
  contact: blank(contactFields),
  CustomerCreation: { ...blank(proposerFields), Salutation: 'Mr', Gender: 'Male' },
  InsurerCreation: { ...blank(insuredFields), ...blank(healthFields), ...blank(spouseFields) },
  ChildCreation: [blank(childFields), blank(childFields)],
  pintChildCount: '2',
  SponserCreation: blank(sponsorFields),
  BurglaryCreation: blank(burglaryFields),
  DoctorCreation: blank(doctorFields),
  addresses: {
    communication: blankAddress(),
    permanent: blankAddress(),
    sponsor: blankAddress(),
    burglary: blankAddress(),
    doctor: blankAddress(),
  },
  Remarks: '',
})
