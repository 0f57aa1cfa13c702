import { CheckedForm } from '@/components/CheckedForm'
import type { Section } from '../visa_fields'
import type { TravellerFault } from './application_rules'

/** One section of the application: a page for each traveller, of which one is shown. */
export class VisaSection extends CheckedForm<TravellerFault> {
  constructor(
    readonly number: Section,
    /** The id of the traveller whose page is shown. */
    public shown: string,
    private readonly faultsNow: (section: Section) => TravellerFault[],
  ) {
    super()
  }

  /** Turns to the traveller who comes first among those that lack something. */
  override check() {
    const fault = super.check()
    if (fault) this.shown = this.findFaults()[0]!.traveller
    return fault
  }

  protected findFaults() {
    return this.faultsNow(this.number)
  }
}
