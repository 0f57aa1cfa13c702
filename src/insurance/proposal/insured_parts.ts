import { toText } from '@/shell/outside_values'
import type { InsuranceCoverage } from '../insurance_record'
import { ANNUAL_TRIP, FAMILY, STUDENT, SUPER_SENIOR } from '../insurance_types'
import type { Entries } from './entries'

/** Who and what the quote has the proposal ask for beside the insured person. */
export function insuredParts({ CoverageDetailsRequest }: Pick<InsuranceCoverage, 'CoverageDetailsRequest'>) {
  const { Traveller_Type, Family_CoverageType } = CoverageDetailsRequest.CoverageDetails
  const traveller = String(Traveller_Type)
  const coverage = toText(Family_CoverageType)
  const isFamily = traveller === FAMILY
  return {
    isFamily,
    spouse: isFamily && !/^Applicant_Child1(_Child2)?$/.test(coverage),
    /** How many children the plan covers. */
    children: !isFamily || coverage === 'Applicant_Spouse' ? 0 : coverage.endsWith('Child2') ? 2 : 1,
    home: isFamily || traveller === ANNUAL_TRIP,
    sponsor: traveller === STUDENT,
    doctor: traveller === SUPER_SENIOR,
  }
}

/** Everybody whom the policy covers, by name. */
export function insuredPeople(purchase: InsuranceCoverage, entries: Entries) {
  const { InsurerCreation: insured, ChildCreation } = entries
  const parts = insuredParts(purchase)
  const children = ChildCreation.slice(0, childCount(parts, entries))
  return [
    { role: 'Insured', name: `${insured.FirstName} ${insured.LastName}` },
    ...(parts.spouse ? [{ role: 'Spouse', name: insured.SpouseFirstName }] : []),
    ...children.map(({ childName }, index) => ({
      role: index ? 'Second child' : 'First child',
      name: childName,
    })),
  ]
}

/** How many children are insured: no more than the plan covers. */
export const childCount = ({ children }: { children: number }, { pintChildCount }: Entries) =>
  Math.min(children, Number(pintChildCount))
