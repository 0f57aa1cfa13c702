import type { Config } from '@/shell/config'

/** A payment mode on offer. Products may add fields of their own, which travel with it. */
export interface PGInfo {
  GatewayID: string
  GatewayName: string
  PaymentType: string
  PaymentTypeCode: string
  PaymentTypeMessage?: string
  /** False for a gateway's checkout; anything else leads through the agency's payment server. */
  isRedirect?: boolean | number | string
}

/** In place of a gateway when the wallet pays. */
export const noGateway = {
  GatewayID: '',
  GatewayName: '',
  PaymentType: '',
  PaymentTypeCode: '',
  ChargesConversion: '',
  GatewayCharges: '',
  GatewayChargesMin: '0.00',
  GatewayChargesMax: '0.00',
}

export type Gateway = 'hosted' | 'card' | 'payLater' | 'web'

const gatewayNames: [part: RegExp, gateway: Gateway][] = [
  [/^payumoney$/i, 'hosted'],
  [/razorpay/i, 'card'],
  [/snapmint/i, 'payLater'],
  [/easebuzz/i, 'web'],
]

/** Whose checkout a mode opens. */
export const gatewayOf = (gatewayName: string | undefined) =>
  gatewayNames.find(([part]) => part.test(gatewayName ?? ''))?.[1]

/** Modes without a redirect open a gateway's checkout. */
export const hasCheckout = (mode: PGInfo) =>
  mode.isRedirect === false || mode.isRedirect === 0 || mode.isRedirect === ''

/** The modes to offer, in the order of the agency's list; those that this deployment cannot carry are left out. */
export function offeredModes(available: PGInfo[], { Checkouts, PGMode, ChannelId }: Config): PGInfo[] {
  const isReady: Record<Gateway, boolean> = {
    // The phone app has a checkout of its own.
    card: ChannelId === '4' || Boolean(Checkouts.CardScript),
    hosted: Boolean(Checkouts.HostedScript),
    web: Boolean(Checkouts.WebScript && Checkouts.WebEnvironment && Checkouts.CallEasebuzzbackURL),
    payLater: true,
  }
  const canPay = (mode: PGInfo) => {
    const gateway = gatewayOf(mode.GatewayName)
    return !hasCheckout(mode) || (gateway !== undefined && isReady[gateway])
  }
  const place = ({ PaymentTypeCode }: PGInfo) =>
    PGMode.findIndex((code) => code.toLowerCase() === PaymentTypeCode.toLowerCase())
  return available
    .filter((mode) => place(mode) >= 0 && canPay(mode))
    .sort((one, other) => place(one) - place(other))
    .map(({ GatewayID, GatewayName, PaymentType, PaymentTypeCode, PaymentTypeMessage, isRedirect }) => ({
      GatewayID,
      GatewayName,
      PaymentType,
      PaymentTypeCode,
      PaymentTypeMessage,
      isRedirect,
    }))
}
