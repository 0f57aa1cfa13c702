import { toList, toNumber, toText } from '@/shell/outside_values'
import { Controller, Latest } from '@/shell/screen'
import { isAnswered } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'

/** Milliseconds. Nobody who wants to pay waits longer for a deal. */
const FOUND_WITHIN = 30_000

/** A deal as the agency sends it; products have further fields. */
export interface DealRow {
  DealCode: string
  DealValue?: number | string
  DealKey?: string
  DealRamark?: string
}

/** A deal as it is shown and taken off. */
export interface PromoDeal<Row extends DealRow = DealRow> {
  DealCode: string
  /** 0 for a code that only saves the fee of the payment. */
  value: number
  /** What the booking claims for it. On a round trip each flight may have a deal of its own. */
  deals: readonly Row[]
  /** Not in the list, but taken when it is typed. */
  hidden?: boolean
}

/**
 * Deals and promo codes: typed, listed, applied and removed. What a deal does to an amount is the product's business.
 * So is where deals come from; as it stands here, the agency is asked for those of what is being bought, and the first
 * one counts until another is chosen.
 */
export class Deals<Row extends DealRow = DealRow> extends Controller {
  /** Codes are taken in any letter case, and shown in capitals. */
  readonly anyCase: boolean = false
  /** The agency is being asked for a typed code. */
  searching = false
  /** The agency did not say whether there are any: they are worth another question. */
  unanswered = false
  private DealData: readonly PromoDeal<Row>[] = []
  private typed: string | null = null
  /** A code of those on offer, or a deal that only the agency knew. */
  private choice: { code: string } | PromoDeal<Row> | 'own' | 'none' = 'own'
  /** What something is being ordered with. */
  private ordering: { deal: PromoDeal<Row> | null } | null = null
  /** Each choice has its number: answers to earlier questions count for nothing. */
  private readonly latest = new Latest()

  constructor(protected readonly shell: Shell) {
    super()
  }

  /** All that can be taken for what is being bought. */
  protected get offered(): readonly PromoDeal<Row>[] {
    return this.DealData
  }

  /** Taken off until somebody chooses. */
  protected get own(): PromoDeal<Row> | null {
    return this.offered[0] ?? null
  }

  /** Stands in the open field until somebody types. */
  protected get suggested(): string {
    return ''
  }

  /** Why a deal can't be taken now, if it can't. */
  protected refusal(_deal: PromoDeal<Row>): string | undefined {
    return undefined
  }

  protected match(typed: string): PromoDeal<Row> | undefined {
    return this.offered.find(({ DealCode }) => DealCode === typed)
  }

  /** The deal of a code that is not on offer, or why there is none: an empty text when that has been said. */
  protected async lookUp(typed: string): Promise<PromoDeal<Row> | string> {
    return typed ? 'Please Enter Valid Promo Code' : 'Please Enter Promo Code'
  }

  /** Somebody has chosen. */
  protected changed() {}

  /** What is taken off now. */
  get applied(): PromoDeal<Row> | null {
    if (this.ordering) return this.ordering.deal
    const deal = this.chosen
    return deal && !this.refusal(deal) ? deal : null
  }

  /** Nobody has chosen yet. */
  get isOwn() {
    return this.choice === 'own'
  }

  private get chosen(): PromoDeal<Row> | null | undefined {
    const { choice } = this
    if (choice === 'none') return null
    if (choice === 'own') return this.own
    return 'code' in choice ? this.offered.find(({ DealCode }) => DealCode === choice.code) : choice
  }

  /** Those to choose from, each code once. */
  get listed(): readonly PromoDeal<Row>[] {
    return this.offered.filter(
      ({ DealCode, hidden }, index, all) =>
        !hidden && all.findIndex((deal) => deal.DealCode === DealCode) === index,
    )
  }

  /** The code in the open field. */
  get Promoinput(): string {
    return this.typed ?? this.suggested
  }
  set Promoinput(text: string | null) {
    this.typed = text ?? ''
  }

  /** What is taken off stays while something is ordered with it, whatever deals come meanwhile. */
  async keepWhile<T>(order: () => Promise<T>): Promise<T> {
    this.ordering = { deal: this.applied }
    try {
      return await order()
    } finally {
      this.ordering = null
    }
  }

  /** Asks for the deals of what is being bought. Nobody is told when there are none: only this screen has asked. */
  async GeneratePromoCode(DealCodeRequest: object) {
    this.unanswered = false
    const answer = await this.GetPromoCode(DealCodeRequest)
    this.unanswered = !isAnswered(answer)
    if (this.unanswered) return
    const found = answer.kind === 'success' ? answer.data?.DealDetails : null
    this.DealData = toList(found).map((row) => ({
      DealCode: toText(row.DealCode),
      value: toNumber(row.DealValue),
      deals: [row],
    }))
  }

  /** "Apply" */
  async ApplyDeal() {
    const { Promoinput: typed } = this
    const known = this.match(typed)
    if (known) return this.SelectPromoCode(known)
    this.searching = true
    const found = await this.latest.of(this.lookUp(typed))
    // Another choice has been made since.
    if (found === undefined) return
    this.searching = false
    if (typeof found === 'string') this.shell.dialogs.ShowError(found)
    else this.choose(found, found)
  }

  /** A deal of the list. */
  SelectPromoCode(deal: PromoDeal<Row>) {
    this.choose({ code: deal.DealCode }, deal)
  }

  ClosePromoCode() {
    this.choose('none')
  }

  /** Something else is being bought, which brings its own deal. Gives the one that had been chosen before. */
  reset(): PromoDeal<Row> | null {
    const chosen = typeof this.choice === 'object' ? this.applied : null
    this.forget()
    this.typed = null
    this.choice = 'own'
    return chosen
  }

  private choose(choice: Deals<Row>['choice'], deal?: PromoDeal<Row>) {
    this.forget()
    const refusal = deal && this.refusal(deal)
    if (refusal) return this.shell.dialogs.ShowError(refusal)
    this.typed = ''
    this.choice = choice
    this.changed()
  }

  /** What the agency is being asked for is of no use any more. */
  private forget() {
    this.latest.drop()
    this.searching = false
  }

  protected GetPromoCode(DealCodeRequest: object) {
    return this.shell.server.post<{ DealDetails?: Row[] } | null>('Trading/GetPromoCode', DealCodeRequest, {
      within: FOUND_WITHIN,
    })
  }
}
