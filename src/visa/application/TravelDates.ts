/*
 * Holds the planned departure and return and judges them against the visa's periods. The advice is
 * worked out anew from the current dates at each reading, and the check uses the same advice.
 */
import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import { CL } from '@/localisation/localisation'
import { isEarlier, screenDate } from '@/shell/dates'
import type { Shell } from '@/shell/shell'
import { travelAdvice, type VisaPeriods } from '../travel_advice'

/** When the travellers mean to go. */
export class TravelDates extends CheckedForm {
  readonly Todaydate: string
  Tentativedeparturedate = ''
  Tentativearrivaldate = ''

  constructor(
    private readonly shell: Shell,
    private readonly visa: VisaPeriods,
  ) {
    super()
    // Set once: a form left open past midnight goes on counting from the day it was opened.
    this.Todaydate = screenDate(shell.platform.now())
  }

  get advice() {
    const { visa, Todaydate: today, Tentativedeparturedate: departure, Tentativearrivaldate: arrival } = this
    return travelAdvice(visa, { today, departure, arrival })
  }

  /** A picked return date. */
  Returndatevalidate(date: string) {
    // Without a departure the picked day is dropped, not kept for later.
    if (this.Tentativedeparturedate) this.Tentativearrivaldate = date
    else void this.shell.dialogs.tell('Please Select Tentative departure date')
  }

  protected findFaults() {
    const { Tentativedeparturedate: departure, Tentativearrivaldate: arrival, advice } = this
    // Unfit advice is shown at the departure and silences the order message at the arrival, so one
    // problem isn't reported twice. Leaving on 10/07/2025 and returning on 05/07/2025 gets the
    // order message only if the advice has no objection.
    const unfit = advice && !advice.fits ? CL('Tentative {advice}', { advice: advice.text }) : ''
    const isOrdered = Boolean(departure && arrival) && isEarlier(departure, arrival)
    return faultsOf({
      Tentativedeparturedate: departure ? unfit : 'Please Select Tentative departure date',
      Tentativearrivaldate: arrival
        ? !unfit && departure && !isOrdered && 'Please Select the Valid Tentative Date'
        : 'Please Select Tentative arrival date',
    })
  }
}
