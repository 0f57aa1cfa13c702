import type { RetailerBalance } from '@/account/account_state'
import type { Fetched } from '@/account/Fetched'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { walletBalance } from '../wallet_balance'
import type { DepositWay } from './deposit_forms'
import { InstantTopup } from './InstantTopup'
import { OfflineTopup } from './OfflineTopup'

type TopupTab = DepositWay | 'Instant'

/** Fills the agent's wallet: by a deposit that is reported here, or by a payment at once. */
export class TopupRequestCtrl extends Controller {
  selectedTab: TopupTab = 'Cheque'
  readonly balance: Fetched<RetailerBalance>
  readonly offline: OfflineTopup
  readonly instant: InstantTopup

  constructor(shell: Shell) {
    super()
    const processId = shell.screenProcessId()
    this.balance = walletBalance(shell, processId)
    this.offline = new OfflineTopup(shell, processId)
    this.instant = new InstantTopup(shell, processId, this.balance, () => (this.selectedTab = 'Instant'))
  }

  async start() {
    await Promise.all([this.balance.load(), this.offline.start(), this.instant.start()])
  }

  /** After a payment, which the form may have been left for. */
  another() {
    this.instant.order.close()
    this.Tabselected_TopupRequest('Instant')
  }

  /** Each form begins empty. */
  Tabselected_TopupRequest(tab: TopupTab) {
    this.selectedTab = tab
    this.offline.clear()
    this.instant.clear()
    if (tab === 'Instant') void this.instant.open()
    else this.offline.way = tab
  }
}
