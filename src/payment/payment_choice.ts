import { markRaw } from 'vue'
import type { RequestHeader } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import { isUndecided, type Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { loadCheckout } from './gateways/gateway_scripts'
import { gatewayOf, hasCheckout, offeredModes, type PGInfo } from './payment_modes'

/** Whose fares are paid for. */
export interface Biller {
  BillerID: string | number
  SupplierID: string | number
  SubBillerCode: string | number
}

/**
 * What the charge of a mode is asked for: the amount, or the record that prices this product. Paying costs nothing more
 * where it gives nothing.
 */
export type ToPay = (mode: PGInfo) => number | object | undefined

/** Milliseconds. Nobody waits longer for the modes on offer, or for the charge of one. */
const ANSWERED_WITHIN = 30_000

/** The cost centre that stands for none. */
export const NO_COST_CENTRE = '99'

type Retailer = Pick<RequestHeader, 'RetailerId' | 'SubRetailerId'>

interface ModesAnswer {
  AvailablePGmodes?: PGInfo[]
  Fees?: unknown
  Logo?: string
}

interface ChargeAnswer {
  GatewayCharges?: number | string
  PaymentKey?: string
  PaymentTypeMessage?: string
}

/**
 * What a screen that takes a payment owns between "chosen" and "paid": the modes on offer, the chosen one with its
 * charge and key, and on whose account an agent books. The charge follows what is to be
 * paid: `follow` asks again once that has changed, `settle` lets nobody pay before it is known.
 */
export class PaymentChoice extends Controller {
  AvailablePGMode: PGInfo[] = []
  PGCharges: unknown = null
  loading = false

  PaymentMode: '' | 'Payment_Gateway' | 'PrePaid_Money' = ''
  PG_Mode: PGInfo | null = null
  SelectedCostCenter = NO_COST_CENTRE
  Gateway_Charges = 0
  PaymentKey = ''
  PaymentTypeMessage = ''
  /** The charge of the chosen mode has been asked for and is not known yet. */
  pricing = false
  /** How often a payment was to begin without a mode. */
  missing = 0
  /** What came in place of an answer about it. */
  private lost: Outcome | null = null

  biller?: Biller
  /** Ids of an existing booking's retailer, which replace the user's own in the requests. */
  private retailer?: Retailer
  private logo = ''
  /** Each choice has its number: answers to earlier ones count for nothing. */
  private run = 0
  private priced: Promise<void> = Promise.resolve()
  private pricedFor = ''
  /** Ends the question about the charge of a mode that is not wanted any more. */
  private asking = new AbortController()

  constructor(
    private readonly shell: Shell,
    private readonly toPay: ToPay = () => undefined,
  ) {
    super()
  }

  /** The one mode that can be paid with, where the product binds the payment to one. */
  get onlyMode(): PGInfo | undefined {
    return undefined
  }

  /** What the charge depends on now. */
  get basis(): string {
    const mode = this.onlyMode ?? this.PG_Mode
    return mode ? basisOf(mode, this.chargeRequest(mode)) : ''
  }

  /** Nobody has told it. */
  get chargeLost(): boolean {
    return this.lost !== null
  }

  /** The charge is that of what is to be paid now. */
  get isPriced(): boolean {
    return !this.pricing && !this.chargeLost && this.pricedFor === this.basis
  }

  get PaymentBiller() {
    const { BillerID = 0, SupplierID = 0, SubBillerCode = 0 } = this.biller ?? {}
    return [BillerID, SupplierID, SubBillerCode].join('$')
  }

  /** Asks for the modes on offer, for an existing booking with both ids of its retailer. */
  async InitPG(retailer = this.retailer): Promise<Outcome> {
    this.retailer = retailer?.RetailerId && retailer.SubRetailerId ? retailer : undefined
    this.loading = true
    try {
      const answer = await this.shell.server.post<ModesAnswer | string>(
        'Payment/InitPG',
        { ...this.biller },
        { headerFields: this.retailer, within: ANSWERED_WITHIN },
      )
      if (answer.kind !== 'success') return answer
      const offer = await this.read(answer.data)
      this.PGCharges = offer.Fees
      this.logo = offer.Logo ?? ''
      this.AvailablePGMode = offeredModes(offer.AvailablePGmodes ?? [], this.shell.Config)
      return answer
    } finally {
      // What reads them may still have to be loaded: until then nobody is told that there are none.
      this.loading = false
    }
  }

  /** The user asks for the modes once more, and learns that only a login brings them. */
  async tryAgain() {
    const answer = await this.InitPG()
    this.shell.tellMissingLogin(answer)
  }

  /** Chooses a gateway's mode and asks for its charge. */
  async ChangePGMode(mode: PGInfo) {
    this.choose('Payment_Gateway', mode)
    if (hasCheckout(mode))
      loadCheckout(this.shell.Config, gatewayOf(mode.GatewayName), this.logo).catch(() => {
        // Loaded again when the payment starts.
      })
    const FlightObject = this.chargeRequest(mode)
    this.pricedFor = basisOf(mode, FlightObject)
    if (!FlightObject) return
    this.priced = this.CalculateGateWayCharges(FlightObject)
    await this.priced
  }

  /** Chooses the agent's wallet, which costs nothing. */
  ChangePrepaid() {
    this.choose('PrePaid_Money', null)
  }

  /** Asks for the charge again if something else is to be paid now, or if no answer came; ends once it is known. */
  async follow() {
    const mode = this.onlyMode ?? this.PG_Mode
    if (mode && (this.chargeLost || this.pricedFor !== this.basis)) await this.ChangePGMode(mode)
    while (this.pricing) await this.priced
  }

  /** Whether a mode is chosen; asks for one otherwise. */
  isChosen(): boolean {
    if (this.PaymentMode) return true
    this.missing++
    this.shell.dialogs.ShowError('Please Select Payment Mode')
    return false
  }

  /** Whether the payment can begin: a mode is chosen and its charge is known. Says so when it can't. */
  async settle(): Promise<boolean> {
    await this.follow()
    if (!this.isChosen()) return false
    if (this.lost)
      this.shell.tellAnswer(this.lost, 'The fee for this payment mode could not be found. Please try again.')
    return !this.lost
  }

  private chargeRequest(mode: PGInfo): object | undefined {
    const toPay = this.toPay(mode)
    return typeof toPay === 'number' ? { ...mode, BookingAmount: toPay } : toPay
  }

  private choose(PaymentMode: PaymentChoice['PaymentMode'], mode: PGInfo | null) {
    this.run++
    this.asking.abort()
    this.asking = new AbortController()
    this.PaymentMode = PaymentMode
    this.PG_Mode = mode
    this.pricedFor = ''
    this.Gateway_Charges = 0
    this.PaymentKey = ''
    this.PaymentTypeMessage = ''
    this.pricing = false
    this.lost = null
  }

  /** A refused charge is no charge, unless a login is wanted first. */
  private async CalculateGateWayCharges(FlightObject: object) {
    const { run } = this
    this.pricing = true
    const answer = await this.shell.server.post<ChargeAnswer>(
      'Trading/CalculateGatewayCharges',
      { FlightObject },
      { headerFields: this.retailer, signal: this.asking.signal, within: ANSWERED_WITHIN },
    )
    if (run !== this.run) return
    this.pricing = false
    this.lost = isUndecided(answer) ? markRaw(answer) : null
    if (answer.kind !== 'success') return
    this.Gateway_Charges = Number(answer.data?.GatewayCharges) || 0
    this.PaymentKey = answer.data?.PaymentKey ?? ''
    this.PaymentTypeMessage = answer.data?.PaymentTypeMessage ?? ''
  }

  /** The server sends the record as it is, or as a cipher text. */
  private async read(data: ModesAnswer | string): Promise<ModesAnswer> {
    if (typeof data !== 'string') return data ?? {}
    const { Data_Code } = await import('@/shell/ciphering')
    return Data_Code<ModesAnswer>(this.shell, data) ?? {}
  }
}

/** Flights get other keys whenever they are priced, and cost the same. */
const basisOf = (mode: PGInfo, request: object | undefined) =>
  JSON.stringify([mode, request], (name, value) => (name === 'Flights' ? undefined : value))
