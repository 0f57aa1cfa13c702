import { CheckedForm } from '@/components/CheckedForm'
import type { TravellerForm } from './passenger'
import type { PassengerFault } from './passenger_rules'

/** Who travels, whatever is booked: one form for each place. A product adds its checks and its request. */
export abstract class TravellerForms<
  Form extends TravellerForm = TravellerForm,
> extends CheckedForm<PassengerFault> {
  constructor(readonly PassengerDetail: Form[]) {
    super()
  }
}
