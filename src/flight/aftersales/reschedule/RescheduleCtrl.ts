import { markRaw } from 'vue'
import { switchCountry } from '@/account/locale'
import { markChoosing } from '@/shell/page_flow'
import { loadAirports } from '@/refdata/airports'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { FlightChoice } from '../../results/FlightChoice'
import type { ListName } from '../../results/flight_facts'
import { ResultListCtrl } from '../../results/ResultListCtrl'
import { pricingOf } from '../../search/search_leg'
import { RescheduleConfirmation } from './RescheduleConfirmation'
import { changePath, unansweredChanges } from './reschedule_payment'
import { journeyWith, readReschedule } from './reschedule_record'
import { RescheduleReview } from './RescheduleReview'
import { rescheduleRun } from './reschedule_run'

/** The result list of a reschedule says in its title what it is for. */
class RescheduleList extends ResultListCtrl {
  override ShowXsTrip(list: ListName) {
    super.ShowXsTrip(list)
    const { root } = this.shell
    root.ModuleDetail = `${root.ModuleName}, ${root.ModuleDetail}`
    root.ModuleName = 'Reschedule Flight'
  }

  /** Promotions are for new bookings. */
  protected override promote() {}
}

/**
 * The results screen of a ticket that moves to other flights. "Reschedule=1" shows the flights that the booking
 * history has found, "Reschedule=2" tells how a change stands.
 */
export class RescheduleCtrl extends Controller {
  readonly ProcessID: string
  readonly results: ResultListCtrl
  /** Nothing while there are no flights to choose from. */
  review: RescheduleReview | null = null
  readonly confirmation: RescheduleConfirmation

  constructor(private readonly shell: Shell) {
    super()
    this.ProcessID = shell.screenProcessId()
    this.confirmation = new RescheduleConfirmation(shell)
    const choice = new FlightChoice(shell, this.ProcessID)
    this.results = new RescheduleList(shell, this.ProcessID, {
      BookingButtonValue: 'Select',
      keep: () => {},
      OpenTrip: () => {},
      book: async (trips, criteria) => {
        const chosen = await choice.offered(trips, criteria)
        const review = this.review!
        if (chosen && choice.followEachOther(journeyWith(review.ticket, chosen)))
          await review.GetReschedulePenalty(chosen)
      },
    })
  }

  async start() {
    const { shell } = this
    markChoosing(shell.platform.local)
    shell.root.ModuleName = 'Reschedule Flight'
    this.selectCountry()
    const [, step, change] = /=([^&?]*)(?:&refno=([^&?]*))?/.exec(shell.screenParameter) ?? []
    if (step === '2') return this.confirmation.ConfirmReschedulePGBooking(change)
    if (step !== '1') return shell.LoadPage('home')
    try {
      await this.RescheduleSearch()
    } catch {
      // The airport table could not be loaded.
      await shell.dialogs.tell('Please Try Again')
      shell.reload()
    }
  }

  back() {
    this.fnBackFlight()
  }

  /** An address whose query begins with a currency wants that currency's country; any other keeps the present one. */
  private selectCountry() {
    const { root, Config, href } = this.shell
    const [currency] = new URL(href).searchParams.values()
    const country = Config.Country.find(({ CurrencyCode }) => CurrencyCode === currency)
    if (country && currency !== root.CountryCurrency) switchCountry(this.shell, country.CountryCode)
  }

  private async RescheduleSearch() {
    const { shell, results } = this
    const { local } = shell.platform
    const ticket = await readReschedule(local)
    // Nothing is changed again before it is known what became of an earlier change.
    const unanswered = unansweredChanges(shell).find(({ base }) => !ticket || base.BookRefNo === ticket.RefNo)
    if (unanswered) return shell.LoadPage(changePath(unanswered))
    if (!ticket) return shell.LoadPage('home')
    // Whoever has chosen them may have logged out since, and somebody else in.
    const isOthers = ticket.owner !== undefined && ticket.owner !== shell.root.UserInfo?.CustomerMobile
    if (isOthers) return shell.LoadPage('History')
    const run = rescheduleRun(markRaw(ticket), await loadAirports(), pricingOf(shell))
    this.review = new RescheduleReview(shell, this.ProcessID, ticket, run.criteria, this.confirmation)
    results.show(run)
    if (ticket.InstaReschedule) await this.review.InitPG()
  }

  /** Closes what stands over the flights, then leaves them. */
  private fnBackFlight() {
    const { review, results, shell } = this
    if (review?.open) review.open = false
    else if (!results.closeSheet()) shell.LoadPage('home')
  }
}
