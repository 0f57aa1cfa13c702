import { markChoosing } from '@/shell/page_flow'
import { BANNER_KEY } from '../results/ResultBanners'
import { openResults } from '../search_form/open_results'
import { unescaped } from '../search_form/results_query'
import { SearchFormCtrl } from '../search_form/SearchFormCtrl'
import { readRecord } from '@/platform/storage'
import { toList } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import { isAnswered } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { findPromotions, type Promotion } from './promotions'

/** One of the agency's offers, with a search for the flights that it is about. */
export class OffersCtrl extends Controller {
  readonly ProcessID: string
  /** Keeps what is filled in while its dialog closes and opens again. */
  readonly search: SearchFormCtrl
  searching = false
  state: 'loading' | 'unanswered' | 'answered' = 'loading'
  /** What was found; the screen shows the first. */
  PromoData: Promotion[] = []

  constructor(private readonly shell: Shell) {
    super()
    this.ProcessID = shell.screenProcessId()
    this.search = new SearchFormCtrl(shell, 'offers', (criteria) => openResults(shell, criteria, 'offers'))
  }

  start() {
    markChoosing(this.shell.platform.local)
    this.shell.root.OpenModifySearch = () => this.OpenModifySearch()
    return this.GetPromoDetails()
  }

  OpenModifySearch() {
    this.searching = true
  }

  /** Without an answer there is no offer to see; flights can be searched all the same. */
  async GetPromoDetails() {
    const { server, platform, screenParameter } = this.shell
    this.state = 'loading'
    const name = unescaped(screenParameter.split('?')[0]!)
    const answer = await server.post<{ Table1?: Promotion[] } | null>(
      'Account/GetTickerMessage',
      { PromoName: name || undefined },
      { processId: this.ProcessID, quiet: true },
    )
    this.shell.tellMissingLogin(answer)
    this.state = isAnswered(answer) ? 'answered' : 'unanswered'
    if (answer.kind !== 'success') return
    const stored = readRecord<Promotion[]>(platform.local, BANNER_KEY)
    this.PromoData = findPromotions(stored && toList(stored), toList(answer.data?.Table1), name)
  }
}
