import { CL } from '@/localisation/localisation'
import { CheckedForm } from '@/components/CheckedForm'
import { isMail, mobileMessage } from '@/components/field_rules'
import type { Upload } from '@/components/take_file'
import { hundredths } from '@/shell/money'
import type { ListChoice, VasField, VasPlan } from './read_plans'

/** The journey as its services are charged. */
export interface VasJourney {
  /** Adults, then children; infants get no service. */
  travellers: readonly { Pax_Id: number; name: string }[]
  /** `Flight_Id` of each direction or leg. */
  flights: readonly string[]
}

/** Which value-added services are taken, with the details that they ask for. */
export class VasChoice extends CheckedForm {
  /** What is on offer. */
  VASResponse: VasPlan[] = []
  /** In the order in which they were ticked. */
  VASSelected: VasPlan[] = []
  /** What was uploaded, by the field's id. */
  uploads: Record<string, Upload> = {}

  constructor(
    private readonly journey: () => VasJourney,
    /** What a request says of a choice from a list. */
    private readonly sent: keyof ListChoice = 'caption',
  ) {
    super()
  }

  isSelected({ VAS_Key }: VasPlan) {
    return this.VASSelected.some((plan) => plan.VAS_Key === VAS_Key)
  }

  SelectedVAS(plan: VasPlan) {
    this.VASSelected = this.isSelected(plan)
      ? this.VASSelected.filter(({ VAS_Key }) => VAS_Key !== plan.VAS_Key)
      : [...this.VASSelected, plan]
  }

  RemoveSelectedVas() {
    this.VASSelected = []
  }

  /** For everybody who gets the service. */
  priceOf(plan: VasPlan) {
    return hundredths(plan.Gross * this.unitsOf(plan).length)
  }

  get VASAmount() {
    return hundredths(this.VASSelected.reduce((sum, plan) => sum + this.priceOf(plan), 0))
  }

  /** Who chooses from a service's lists: everybody for himself, or one for all. */
  choosersOf({ SType }: VasPlan): VasJourney['travellers'] {
    return SType === 1 ? [{ Pax_Id: 0, name: '' }] : this.journey().travellers
  }

  /** `BookingVASDetails` of a request. */
  PushVASKey() {
    return this.VASSelected.flatMap((plan) =>
      this.unitsOf(plan).map((unit) => ({
        ...unit,
        VAS_Key: plan.VAS_Key,
        Fields: this.answersOf(plan, unit.Pax_Id),
      })),
    )
  }

  protected findFaults() {
    return this.VASSelected.flatMap(({ Fields, Desc }) =>
      Fields.flatMap((field) => {
        const text = field.Mandatory && faultOf(field, Desc)
        return text ? { field: field.id, text } : []
      }),
    )
  }

  /** What a request says of a service's fields. For single travellers the first one beside the tick has a form of its own. */
  private answersOf({ SType, Fields }: VasPlan, Pax_Id: number) {
    const valueOf = ({ id, Option, Val, choices, chosen }: VasField) => {
      if (Option === 'FileUpload') return this.uploads[id]?.url ?? ''
      return choices.length ? (chosen[Pax_Id]?.[this.sent] ?? '') : Val
    }
    const answerOf = (field: VasField) => ({
      DisplayOrderNo: field.No,
      Name: field.Name,
      Value: isTick(field) || valueOf(field),
    })
    if (SType === 1) return Fields.map(answerOf)
    const ticks = Fields.filter(isTick).slice(0, 1).map(answerOf)
    const [first, ...others] = Fields.filter((field) => !isTick(field))
    if (!first) return ticks
    return [
      ...ticks,
      { ...answerOf(first), DisplayOrderNo: '2', Name: first.Option },
      ...others.map(answerOf),
    ]
  }

  /** All that a service is charged for, and sent for. */
  private unitsOf({ SType }: VasPlan): { Pax_Id: number; Flight_Id?: string }[] {
    if (SType === 1) return [{ Pax_Id: 0 }]
    const { travellers, flights } = this.journey()
    const served = SType === 2 ? flights.slice(0, 1) : flights
    return served.flatMap((Flight_Id) => travellers.map(({ Pax_Id }) => ({ Pax_Id, Flight_Id })))
  }
}

const isTick = ({ Option }: VasField) => Option === 'CheckBox'

function faultOf({ Name, TypeDesc, Val, code }: VasField, Desc: string): string | undefined {
  if (TypeDesc !== 'Mobile' && TypeDesc !== 'Email') return undefined
  const about = { name: Name, plan: Desc }
  if (!Val) return CL('Please Enter {name} - {plan}', about)
  const isIndian = TypeDesc === 'Mobile' && code === '91'
  if (isIndian && /^[0-5]\d{9}$/.test(Val))
    return CL('Please Enter {name} starting with 9/8/7/6 - {plan}', about)
  const isSound = TypeDesc === 'Email' ? isMail(Val) : !mobileMessage(Val, code)
  return isSound ? undefined : CL('Please Enter Valid {name} - {plan}', about)
}
