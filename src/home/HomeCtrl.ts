import { watch } from 'vue'
import { clearDrafts } from '@/checkout/drafts'
import { LoadOffers, openResults } from '@/flight/search_form/open_results'
import type { SearchCriteria } from '@/flight/search_form/search_criteria'
import { openOrders, showOrder } from '@/payment/find_orders'
import { ClearOldStorage } from '@/payment/flow_storage'
import type { Order } from '@/payment/orders'
import { Exit } from '@/shell/back_key'
import { leaveResult } from '@/shell/page_flow'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'

const MAIL = /^[^\s@]+@[^\s@]+\.[^\s@.]{2,}$/

interface SignupAnswer {
  Table1?: { Column1?: string }[]
}

/** The first screen, where a search begins; it also stands behind the search page of the agency's blog. */
export class HomeCtrl extends Controller {
  readonly ProcessID: string
  newsemail = ''
  /** What was ordered and left: to be paid, or paid without its outcome being told. */
  openOrders: Order[] = []

  constructor(private readonly shell: Shell) {
    super()
    this.ProcessID = shell.screenProcessId()
  }

  start() {
    const { platform, Config, root } = this.shell
    // A booking has just shown its result: nothing of it may lie under the next one.
    if (leaveResult(platform.local)) return this.shell.LoadPage('home')
    if (!Config.ProductMenu.Airline) root.ModuleName = 'DASHBOARD'
    ClearOldStorage(platform)
    clearDrafts(platform)
    watch(
      () => root.UserInfo,
      () => (this.openOrders = openOrders(this.shell)),
      { immediate: true },
    )
  }

  back() {
    if (this.shell.isHome) this.fnBackFlight()
    else this.shell.LoadPage('home')
  }

  fnBackFlight() {
    void Exit(this.shell)
  }

  Search(criteria: SearchCriteria, isBlogSearch = false) {
    openResults(this.shell, criteria, isBlogSearch ? 'blog' : 'home')
  }

  openOrder(order: Order) {
    showOrder(this.shell, order)
  }

  openOfferModal() {
    this.shell.root.TopOffers = true
  }

  LoadOffers(PromoName: string) {
    LoadOffers(this.shell, PromoName)
  }

  async newsletter() {
    const { shell } = this
    if (!MAIL.test(this.newsemail)) return void shell.dialogs.tell('Please enter the valid email address')
    const outcome = await this.doOnce(() =>
      shell.server.post<SignupAnswer>(
        'Account/CouponSignup',
        { EmailId: this.newsemail },
        { processId: this.ProcessID },
      ),
    )
    if (!outcome) return
    const said = (outcome.data as SignupAnswer | null)?.Table1?.[0]?.Column1
    if (outcome.kind !== 'success')
      return shell.tellAnswer(outcome, said || 'Oh No !! Something went wrong . Please try after sometime')
    this.newsemail = ''
    void shell.tellOutcome(outcome, said)
  }
}
