/*
 * Collects one number at a time and writes it straight into the chosen traveller's passenger
 * record, so there is no separate result to fetch. AddNewFFN checks, adds and empties the form;
 * finish does the same for a number left in the form when the user moves on.
 */
import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import type { FrequentFlyerNumber, PassengerForm } from './passenger'

/** Enters travellers' frequent-flyer numbers: one for each traveller and airline, none for infants. */
export class FrequentFlyerEntry extends CheckedForm {
  Pax_Id: number | null
  AirLine_Code = ''
  FrequentFlyerNumber = ''

  constructor(private readonly forms: readonly PassengerForm[]) {
    super()
    this.Pax_Id = this.onlyOne
  }

  get flyers() {
    return this.forms.filter(({ Pax_type }) => Pax_type !== 'INF')
  }

  AddNewFFN() {
    if (this.check()) return
    const { AirLine_Code, FrequentFlyerNumber } = this
    // The check has passed, so a traveller is chosen; the number goes into that traveller's own
    // list.
    this.numbers!.push({ AirLine_Code, FrequentFlyerNumber })
    this.clear()
  }

  clear() {
    Object.assign(this, { Pax_Id: this.onlyOne, AirLine_Code: '', FrequentFlyerNumber: '', failedChecks: 0 })
  }

  /** Whoever goes on means a number that was begun to count: adds it, or says what it lacks. */
  finish(): string | undefined {
    // A chosen traveller alone doesn't count as begun, because a lone one is chosen beforehand.
    if (!this.AirLine_Code && !this.FrequentFlyerNumber) {
      this.failedChecks = 0
      return undefined
    }
    const fault = this.check()
    if (!fault) this.AddNewFFN()
    return fault
  }

  removeFFN({ passenger }: PassengerForm, number: FrequentFlyerNumber) {
    // Compares objects, not their content, so the number must be the very one from the list.
    passenger.FrequentFlyerDetails = passenger.FrequentFlyerDetails.filter((one) => one !== number)
  }

  protected findFaults() {
    // Undefined while no traveller is chosen, which leaves only the missing choice to be reported.
    const taken = this.numbers?.some((number) => number.AirLine_Code === this.AirLine_Code)
    return faultsOf({
      Pax_Id: !this.Pax_Id && 'Please Select Passenger',
      AirLine_Code: (!this.AirLine_Code && 'Please Select Airline') || (taken && 'Details Already Exist'),
      FrequentFlyerNumber: !this.FrequentFlyerNumber && 'Please Enter FFN',
    })
  }

  /** Who travels alone isn't asked for. */
  private get onlyOne() {
    return this.flyers.length === 1 ? this.flyers[0]!.Pax_Id : null
  }

  private get numbers() {
    return this.flyers.find(({ Pax_Id }) => Pax_Id === this.Pax_Id)?.passenger.FrequentFlyerDetails
  }
}
