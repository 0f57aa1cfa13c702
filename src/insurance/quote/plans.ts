import { toList, toNumber, toText } from '@/shell/outside_values'
import type { InsurancePlan } from '../insurance_lists'
import type { CoverageAnswer } from '../insurance_record'

/** The plans on offer. One without a name could not be asked for. */
export const readPlans = ({ PlanDetails }: CoverageAnswer): InsurancePlan[] =>
  toList(PlanDetails)
    .filter(({ PlanName }) => PlanName)
    .map(({ PlanName, SumInsured, Benefits }) => ({
      PlanName: toText(PlanName),
      SumInsured: toNumber(SumInsured),
      Benefits: toList(Benefits).map(({ BenefitName, BenefitValue }) => ({
        BenefitName: toText(BenefitName),
        BenefitValue: toText(BenefitValue),
      })),
    }))

const valueOf = ({ Benefits }: InsurancePlan, name: string) =>
  Benefits.find(({ BenefitName }) => BenefitName === name)?.BenefitValue

/** What every plan has alike is said once: the plans themselves say what differs. */
export function commonBenefits(plans: readonly InsurancePlan[]) {
  const [first, ...others] = plans
  if (!first || !others.length) return []
  return first.Benefits.filter(({ BenefitName, BenefitValue }) =>
    others.every((plan) => valueOf(plan, BenefitName) === BenefitValue),
  )
}
