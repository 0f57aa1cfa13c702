import { expect, test } from 'vitest'
import { createConfig } from '@/shell/config'
import { offeredModes, type PGInfo } from './payment_modes'

const mode = (PaymentTypeCode: string, GatewayName = 'Server', isRedirect = true): PGInfo => ({
  GatewayID: '1',
  GatewayName,
  PaymentType: PaymentTypeCode,
  PaymentTypeCode,
  isRedirect,
})

function offered(modes: PGInfo[], checkouts = {}) {
  const config = createConfig()
  const Checkouts = { ...config.Checkouts, ...checkouts }
  const settings = { ...config, Checkouts, PGMode: ['credit', 'CC', 'upi', 'credit'] }
  return offeredModes(modes, settings).map(({ PaymentTypeCode }) => PaymentTypeCode)
}

test('modes come in the order of the list, each once, whatever their letter case', () => {
  expect(offered([mode('UPI'), mode('cheque'), mode('cc'), mode('Credit')])).toEqual(['Credit', 'cc', 'UPI'])
})

test('a checkout that this deployment cannot open is not offered', () => {
  const modes = [mode('credit', 'EASEBUZZ', false), mode('CC', 'Unheard-of', false), mode('upi', 'EASEBUZZ')]
  expect(offered(modes)).toEqual(['credit', 'upi'])
  expect(offered(modes, { WebEnvironment: '' })).toEqual(['upi'])
  expect(offered(modes, { CallEasebuzzbackURL: '' })).toEqual(['upi'])
})
