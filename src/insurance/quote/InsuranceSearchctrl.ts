import { markChoosing } from '@/shell/page_flow'
import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import {
  emptyPurchase,
  processOf,
  readPurchase,
  writePurchase,
  type CoverageAnswer,
  type InsuranceCoverage,
} from '../insurance_record'
import { askInsurer } from '../insurance_server'
import { travellersOn, travellerTypes, tripsOf, tripTypes } from '../insurance_types'
import { giveUpOrder, openProposal, proposalDrafts, type ProposalDraft } from '../proposal/proposal_draft'
import { coverageDetails, namesOf } from './quote'

/** A student's university and course are asked for later. */
const ANY_COURSE = { universityName: 'TEST', courseDuration: 1, noOfSems: 1 }

/** Where somebody goes or who travels: one tap on either brings the plans for it. */
export class InsuranceSearchctrl extends Controller {
  private readonly ProcessID = newId()
  TripTypeList = tripTypes
  TravellerTypeList = travellerTypes.map(({ id, name }) => ({ id, name }))

  /** Proposals that are not finished yet. */
  drafts: ProposalDraft[] = []
  /** The quote that was just left, with something filled in. */
  private left: InsuranceCoverage | null = null

  constructor(private readonly shell: Shell) {
    super()
  }

  start() {
    const { shell } = this
    this.drafts = proposalDrafts.read(shell)
    const left = readPurchase(shell)
    if (left?.Quote && !this.drafts.some(({ id }) => id === processOf(left))) this.left = left
    emptyPurchase(shell)
  }

  get leftQuote() {
    return this.left && namesOf(this.left.Quote!)
  }

  continueQuote() {
    if (writePurchase(this.shell, this.left!)) this.shell.LoadPage('InsurancePremium')
  }

  continueDraft({ id }: ProposalDraft) {
    openProposal(this.shell, id)
  }

  forgetDraft({ id, purchase }: ProposalDraft) {
    giveUpOrder(this.shell, purchase)
    proposalDrafts.remove(this.shell, (draft) => draft.id === id)
    this.drafts = proposalDrafts.read(this.shell)
  }

  /** A trip type was picked (`option` 0), or else a traveller type: the first that goes with it completes the pair. */
  async GetCoveragePremium(type: number, option: number) {
    if (option === 0) {
      const travellers = travellersOn(type)
      this.TravellerTypeList = travellers.map(({ id, name, shortName }) => ({ id, name: shortName ?? name }))
      await this.GetCoverageDetails(travellers[0]!.id, type)
    } else {
      this.TripTypeList = tripsOf(String(type))
      await this.GetCoverageDetails(String(type), this.TripTypeList[0]!.id)
    }
  }

  private async GetCoverageDetails(traveller: string, trip: number) {
    await this.doOnce(async () => {
      const { shell, ProcessID } = this
      const asked = { Indian_Citizen: 'true', Traveller_Type: traveller, Trip_Type: String(trip) }
      const CoverageDetails = coverageDetails(asked, ANY_COURSE)
      const CoverageDetailsList = await askInsurer<CoverageAnswer>(
        shell,
        'InsuranceCalculate/CoverageDetails',
        { CoverageDetails },
        ProcessID,
      )
      if (!CoverageDetailsList) return
      const CoverageDetailsRequest = { Header: shell.GetHeader(ProcessID), CoverageDetails }
      if (!writePurchase(shell, { CoverageDetailsRequest, CoverageDetailsList }))
        return void shell.dialogs.tellNoRoom()
      // A payment that was given up elsewhere has nothing to do with this purchase.
      markChoosing(shell.platform.local)
      shell.LoadPage('InsurancePremium')
    })
  }
}
