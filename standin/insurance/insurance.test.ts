/*
 * Follows one policy from quote to document through the same server calls a client makes. Each
 * step hands on keys from the one before: coverage, premium, proposal, payment, policy.
 */
import { expect, test } from 'vitest'
import { agent, testClient } from '../test_client'

test('a policy costs what its quote told, and comes as a document', async () => {
  const { shell, agency } = testClient({ signedIn: agent, strict: false })
  const post = async (action: string, body: object) =>
    (await shell.server.post<any>(action, body, { processId: 'quote1', bearer: true })).data
  // Asks for the coverage first, because the premium needs its key. The plan is the second in the
  // list, and the request is returned too, since the proposal repeats it.
  const quote = async (Trip_Type: string | number) => {
    const coverage = { Trip_Type, Traveller_Type: '2817', Travel_Start_Date: '02/01/2027' }
    const { CoverageDetailsReq_Key, PlanDetails } = await post('InsuranceCalculate/CoverageDetails', {
      CoverageDetails: { ...coverage, Travel_End_Date: '02/14/2027' },
    })
    const { PlanName } = PlanDetails[1]
    const PremiumDetails = { CoverageDetailsReq_Key, PlanName }
    return { PremiumDetails, ...(await post('InsurancePremium/PremiumDetails', { PremiumDetails })) }
  }
  // The trip type is sent once as text and once as a number; the first bears one tax, the second
  // three.
  expect((await quote('2820')).PremiumDetail.PremiumTaxDetails).toHaveLength(1)
  const { PremiumDetails, Premium_Key, PremiumDetail } = await quote(2)
  expect(PremiumDetail.PremiumTaxDetails).toHaveLength(3)

  const { Booking_RefNo } = await post('InsuranceBooking/Blocking', {
    TempBookingRequest: {
      ...PremiumDetails,
      Premium_Key,
      CustomerDetails: { FirstName: 'Asha', LastName: 'Raman' },
      CommunicationAddress: { Email: 'asha@example.com' },
    },
  })
  // Read after the proposal, so the difference shows what the payment alone takes.
  const before = agency.world.balance('AGIN00042')
  await post('InsuranceConfirmation/Booking', { Booking_RefNo, Payment_Mode: 'PrePaid_Money' })
  expect(agency.world.balance('AGIN00042')).toBeCloseTo(before - PremiumDetail.Gross_PremiumValue)
  const { Filler1 } = await post('InsuranceConfirmation/GeneratePolicy', {
    InsuranceRequeryRequest: { Booking_RefNo },
  })
  // Decoded, the text must begin as a PDF and hold a policy number; [^] also matches line breaks.
  expect(atob(Filler1)).toMatch(/^%PDF[^]*POL/)
})
