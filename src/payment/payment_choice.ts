import type { RequestHeader } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { loadCheckout } from './gateways/gateway_scripts'
import { gatewayOf, hasCheckout, offeredModes, type PGInfo } from './payment_modes'

/** Whose fares are paid for. */
export interface Biller {
  BillerID: string | number
  SupplierID: string | number
  SubBillerCode: string | number
}

/** A discount for changing to another payment mode. */
export interface PGDiscount {
  ToPaymentMode?: string
  DisAmount?: number
}

/** One deal of a promo code; the booking screens read its value and key fields. */
export interface Deal {
  DealCode: string
  [field: string]: unknown
}

/** Nobody who wants to pay waits longer for an offer to save. */
export const OFFER_PATIENCE = 5000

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
 * charge and key, the discount for another mode and the deals of a promo code.
 */
export class PaymentChoice extends Controller {
  AvailablePGMode: PGInfo[] = []
  PGCharges: unknown = null
  loading = false

  PaymentMode: '' | 'Payment_Gateway' | 'PrePaid_Money' = ''
  PG_Mode: PGInfo | null = null
  Gateway_Charges = 0
  PaymentKey = ''
  PaymentTypeMessage = ''
  /** The charge of the chosen mode has been asked for and is not known yet. */
  pricing = false
  /** No answer came about it. */
  chargeLost = false

  PGDiscountDetails: PGDiscount = {}
  DealData: Deal[] = []

  biller?: Biller
  /** Ids of an existing booking's retailer, which replace the user's own in the requests. */
  private retailer?: Retailer
  private logo = ''
  /** Each choice has its number: answers to earlier ones count for nothing. */
  private run = 0
  private priced: Promise<void> = Promise.resolve()
  /** The same for promo codes. */
  private promoRun = 0

  constructor(private readonly shell: Shell) {
    super()
  }

  get PaymentBiller() {
    const { BillerID = 0, SupplierID = 0, SubBillerCode = 0 } = this.biller ?? {}
    return [BillerID, SupplierID, SubBillerCode].join('$')
  }

  /** Asks for the modes on offer, for an existing booking with both ids of its retailer. */
  async InitPG(retailer = this.retailer) {
    this.retailer = retailer?.RetailerId && retailer.SubRetailerId ? retailer : undefined
    this.loading = true
    const answer = await this.shell.server.post<ModesAnswer | string>(
      'Payment/InitPG',
      { ...this.biller },
      { headerFields: this.retailer },
    )
    this.loading = false
    if (answer.kind !== 'success') return
    const offer = await this.read(answer.data)
    this.PGCharges = offer.Fees
    this.logo = offer.Logo ?? ''
    this.AvailablePGMode = offeredModes(offer.AvailablePGmodes ?? [], this.shell.Config)
  }

  /**
   * Chooses a gateway's mode and asks for its charge: `toPay` is the flight screens' charge input, or the amount.
   * Without it the mode has no charge.
   */
  async ChangePGMode(mode: PGInfo, toPay?: object | number) {
    this.choose('Payment_Gateway', mode)
    if (hasCheckout(mode))
      loadCheckout(this.shell.Config, gatewayOf(mode.GatewayName), this.logo).catch(() => {
        // Loaded again when the payment starts.
      })
    if (toPay === undefined) return
    const FlightObject = typeof toPay === 'number' ? { ...mode, BookingAmount: toPay } : toPay
    this.priced = this.CalculateGateWayCharges(FlightObject)
    await this.priced
  }

  /** Chooses the agent's wallet, which costs nothing. */
  ChangePrepaid() {
    this.choose('PrePaid_Money', null)
  }

  /** True once the charge of the chosen mode is known; false when no answer came. */
  async charged(): Promise<boolean> {
    while (this.pricing) await this.priced
    return !this.chargeLost
  }

  /** The same, after saying so when it is not known. */
  async isCharged(): Promise<boolean> {
    const isKnown = await this.charged()
    if (!isKnown)
      void this.shell.dialogs.tell('The fee for this payment mode could not be found. Please try again.')
    return isKnown
  }

  /** Asks what another payment mode would save; `flight` is the first trip with its chosen fare. */
  async GetPGDiscount(
    flight: { Airline_Code: string; ProductClass: string },
    TravelType: string,
    FromPaymentMode: string,
    Amount: number,
  ) {
    const { run } = this
    this.PGDiscountDetails = {}
    const answer = await this.shell.server.post<PGDiscount[]>(
      'Trading/GetPGDiscountDetails',
      {
        TravelType,
        AirlineCode: flight.Airline_Code,
        ProductClass: flight.ProductClass,
        FromPaymentMode,
        ToPyamentMode: '',
        Amount,
      },
      { within: OFFER_PATIENCE },
    )
    if (run === this.run && answer.kind === 'success') this.PGDiscountDetails = answer.data?.[0] ?? {}
  }

  /** Asks for the deals of a typed promo code. */
  async GetPromoCode(DealCodeRequest: object) {
    const run = ++this.promoRun
    this.DealData = []
    const answer = await this.shell.server.post<{ DealDetails?: Deal[] }>(
      'Trading/GetPromoCode',
      DealCodeRequest,
    )
    if (run !== this.promoRun) return
    if (answer.kind === 'success') this.DealData = answer.data?.DealDetails ?? []
    else this.shell.tellAnswer(answer, answer.kind === 'noAnswer' ? '' : 'Please Enter Valid Promo')
  }

  private choose(PaymentMode: PaymentChoice['PaymentMode'], mode: PGInfo | null) {
    this.run++
    this.PaymentMode = PaymentMode
    this.PG_Mode = mode
    this.Gateway_Charges = 0
    this.PaymentKey = ''
    this.PaymentTypeMessage = ''
    this.PGDiscountDetails = {}
    this.pricing = false
    this.chargeLost = false
  }

  /** A refused charge is no charge. */
  private async CalculateGateWayCharges(FlightObject: object) {
    const { run } = this
    this.pricing = true
    const answer = await this.shell.server.post<ChargeAnswer>(
      'Trading/CalculateGatewayCharges',
      { FlightObject },
      { headerFields: this.retailer },
    )
    if (run !== this.run) return
    this.pricing = false
    this.chargeLost = answer.kind === 'noAnswer'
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
