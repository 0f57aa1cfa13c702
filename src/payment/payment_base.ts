import type { RequestHeader } from '@/shell/request_header'
import type { Shell } from '@/shell/shell'
import type { PaymentChoice } from './payment_choice'
import { paymentFlows, returnAddress, type FlowName, type PaymentFlow } from './payment_flows'
import { noGateway, type PGInfo } from './payment_modes'

/** Everything that the payment road needs to start a payment, and to start it again. */
export interface PaymentBase {
  Header: RequestHeader
  CustomerMobile: string
  CustomerName: string
  CustomerEmail: string
  ModuleID: number
  TransactionType?: number
  BookRefNo: string
  /** Without the gateway's charge. */
  TotalAmount: number | string
  Gateway_Charges: number
  /** Of the amounts, whatever country is selected when the payment is tried again. */
  CurrencyCode: string
  CountryCode: string
  /** `noGateway` when the agent's wallet pays, or when nothing is due. */
  PGInfo: PGInfo
  PostURL: string
  ReturnURL: string
  PaymentKey?: string
  /** Biller, supplier and sub-biller joined by "$". */
  PaymentBiller: string
  SSRFlag?: string
  TravelType?: string
  ActualInsurancePremium?: number
  VASAmount?: number
}

/** On whose account an order's requests are made, whoever uses the client by now. */
export function accountFields({ Header }: Pick<PaymentBase, 'Header'>): Partial<RequestHeader> {
  const { RetailerId, SubRetailerId, OperatorId, MobileNumber, CustomerMobileNumber, Customer_GST } = Header
  return { RetailerId, SubRetailerId, OperatorId, MobileNumber, CustomerMobileNumber, Customer_GST }
}

/** A gateway takes the money; else the agent's wallet pays, or nothing is due. */
export const isAtGateway = ({ PGInfo }: Pick<PaymentBase, 'PGInfo'>) =>
  Boolean(PGInfo.GatewayID || PGInfo.PaymentTypeCode)

const isDue = ({ TotalAmount }: PaymentBase) => Number(TotalAmount) !== 0

/** The agent's wallet pays. The agency takes the money when it confirms the order. */
export const isFromWallet = (base: PaymentBase) => !isAtGateway(base) && isDue(base)

/** A gateway takes money for it: where nothing is due, none does. */
export const isChargedAtGateway = (base: PaymentBase) => isAtGateway(base) && isDue(base)

type Given = 'Header' | 'CustomerMobile' | 'CustomerName' | 'CustomerEmail' | 'BookRefNo' | 'TotalAmount'

/**
 * The payment start record of any flow, once the charge of the chosen mode is known; without a choice nothing is due.
 * What only some flows carry stands in `details`.
 */
export async function createPaymentBase(
  shell: Shell,
  flowName: FlowName,
  choice: PaymentChoice | null,
  details: Pick<PaymentBase, Given> & Partial<Omit<PaymentBase, 'CountryCode'>>,
): Promise<PaymentBase> {
  await choice?.follow()
  if (choice && !choice.PG_Mode && choice.PaymentMode !== 'PrePaid_Money')
    throw new Error('No payment mode has been chosen')
  const flow: PaymentFlow = paymentFlows[flowName]
  const { root, Config } = shell
  const CurrencyCode = details.CurrencyCode || (flow.inRupees ? 'INR' : root.CountryCurrency)
  const home = Config.Country.find((country) => country.CurrencyCode === CurrencyCode)
  const isSelected = CurrencyCode === root.CountryCurrency || !home
  return {
    ModuleID: flow.ModuleID,
    TransactionType: flow.TransactionType,
    PGInfo: choice?.PG_Mode ?? noGateway,
    Gateway_Charges: choice?.Gateway_Charges ?? 0,
    PaymentKey: choice?.PaymentKey || undefined,
    PaymentBiller: choice?.PaymentBiller ?? '0$0$0',
    PostURL: shell.Config.PGURL,
    ReturnURL: returnAddress(shell, flow, details.Header.ProcessId),
    ...details,
    CurrencyCode,
    CountryCode: isSelected ? root.SelectedCountry : home.CountryCode,
  }
}
