/*
 * Plays the insurer from quote to policy document. A coverage request is stored under a key,
 * priced for a plan, turned into a booking, paid and issued, and each step checks what the one
 * before has left. Coverages and bookings live in the world, so they last from one call to the
 * next. Some last names make a step fail or stay silent, before or after its work is done.
 */
import { textToBase64 } from '@/platform/base64'
import { bookingMobile, mayOpen } from '../account/callers'
import type { Actions } from '../agency'
import { noAnswer, refused, success, supplierFailure } from '../answers'
import { makePdf } from '../shell/make_pdf'
import { FROM_WALLET, type World } from '../world'
import { areasOf } from './pincodes'
import { GONE_PLAN, planDetails, premiumOf, type Coverage } from './policies'

const failure = (Error_Desc: string, Error_InnerException = '') => ({
  Error_Code: '0071',
  Error_Desc,
  Error_InnerException,
})
const failed = (text: string) => supplierFailure(failure(text))

/** Travel insurance on its own. The proposer's last name brings out what goes wrong (see the README). */
export default function insuranceActions(world: World): Actions {
  const { coverages } = world
  return {
    'InsuranceCalculate/CoverageDetails': async ({ body }) => {
      await world.pause(1200)
      const coverage: Coverage & { Max_Cover_SingleTrip_days?: unknown } = body.CoverageDetails
      // Counted by traveller type, so only the first request for this type fails and a second one
      // goes through.
      const isFirst = world.count(`coverage of ${coverage.Traveller_Type}`) === 1
      if (String(coverage.Traveller_Type) === '2837' && isFirst)
        return supplierFailure(failure('The insurer is closed for maintenance', 'HTTP 503'))
      // A missing length becomes NaN, which equals neither number below, so the request goes on.
      const days = Number(coverage.Max_Cover_SingleTrip_days)
      if (days === 404) return refused('No insurer covers a journey of that length.')
      if (days === 405) return noAnswer()
      // The number follows from how many are stored: the first is CV1. That stays unique only
      // while no coverage is removed.
      const CoverageDetailsReq_Key = `CV${coverages.size + 1}`
      coverages.set(CoverageDetailsReq_Key, coverage)
      return success({ CoverageDetailsReq_Key, PlanDetails: planDetails })
    },

    'InsurancePremium/PremiumDetails': async ({ body }) => {
      await world.pause(900)
      // The premium's key is made of the coverage key and the plan, as in "PR-CV1-Explorer Plus".
      // Nothing is stored for it; the proposal builds it again and compares.
      const { CoverageDetailsReq_Key, PlanName } = body.PremiumDetails
      const coverage = coverages.get(CoverageDetailsReq_Key)
      if (!coverage) return failed('This quote has run out. Please calculate it again.')
      if (PlanName === GONE_PLAN) return failed('This plan is not sold any more.')
      return success({
        Premium_Key: `PR-${CoverageDetailsReq_Key}-${PlanName}`,
        PremiumDetail: premiumOf(coverage, PlanName),
      })
    },

    'InsuranceBooking/GetPincode': async ({ body }) => {
      await world.pause(600)
      const areas = areasOf(String(body.Pincode))
      return areas.length ? success(areas) : refused('This pin code is not known.', '2', [])
    },

    'InsuranceBooking/Blocking': async ({ body, header }) => {
      await world.pause(1500)
      const { CustomerDetails, CommunicationAddress, ...request } = body.TempBookingRequest
      const { FirstName, LastName } = CustomerDetails
      const name = String(LastName).toLowerCase()
      // Counted by name and process, so a repeat in the same process succeeds while a new process
      // meets the trouble afresh.
      const isFirst = world.count(`proposal of ${name} ${header.ProcessId}`) === 1
      // Silent before a booking exists, so trying again makes the first one. With "unheard" below
      // the booking is already there.
      if (name === 'mislaid' && isFirst) return noAnswer()
      if (name === 'refused' && isFirst) return failed('The insurer is busy. Please try again.')
      const { CoverageDetailsReq_Key, Premium_Key, PlanName } = request
      const coverage = coverages.get(CoverageDetailsReq_Key)
      if (!coverage || Premium_Key !== `PR-${CoverageDetailsReq_Key}-${PlanName}`)
        return failed('This premium has run out. Please choose your plan again.')
      // Worked out again from the stored coverage; an amount sent by the client plays no part.
      const amount = premiumOf(coverage, PlanName).Gross_PremiumValue
      // The empty number marks a policy not issued yet, and GeneratePolicy refuses on it.
      const { reference } = world.bookings.add({
        product: 'insurance',
        owner: {
          retailer: header.RetailerId ?? '',
          subRetailer: header.SubRetailerId ?? '',
          name: `${FirstName} ${LastName}`,
          email: CommunicationAddress.Email,
          mobile: bookingMobile(world, header, request.Customer_Mobile),
        },
        amount,
        booked: {
          plan: PlanName,
          holder: `${FirstName} ${LastName}`,
          premium: amount,
          number: '',
          invoice: '',
        },
      })
      // The proposal is there, but nobody hears of it.
      if (name === 'unheard' && isFirst) return noAnswer()
      return success({ Booking_RefNo: reference })
    },

    'InsuranceConfirmation/Booking': async ({ body }) => {
      await world.pause(2000)
      const booking = world.bookings.find(body.Booking_RefNo, 'insurance')
      if (!booking) return failed('This proposal is not known.')
      const { reference, amount, booked } = booking
      // Stands before the payment, so a repeated call for an issued policy takes no more money.
      if (booking.state === 'ticketed') return failed('This policy has been issued already.')
      // The last word of the holder's name: "Asha Raman" gives "raman".
      const name = booked.holder.split(' ').at(-1)!.toLowerCase()
      // Turned down once for each booking and before any payment, so the next try can still pay
      // and succeed.
      if (name === 'turned' && world.count(`turned ${reference}`) === 1) return refused('', '100')
      const payment = { id: reference, amount, charge: 0, mode: FROM_WALLET }
      // Only the wallet is charged here. With another mode the booking must have been paid before
      // this call, or the next check stops it.
      if (body.Payment_Mode === FROM_WALLET && !world.pay(reference, payment))
        return failed('There is too little money in your wallet.')
      if (booking.state !== 'paid') return failed('This proposal is not paid.')
      // The money has been taken by now, but the state stays "paid" and no number is given.
      if (name === 'manual') return failed('The insurer looks at your proposal first.')
      booking.state = 'ticketed'
      // The invoice leaves out the first two characters of the reference: "AB123" gives POLAB123
      // and INV123.
      Object.assign(booked, { number: `POL${reference}`, invoice: `INV${reference.slice(2)}` })
      // The policy is issued, but nobody hears of it.
      if (name === 'dropped') return noAnswer()
      return success({ Policy_Number: booked.number, Invoice_Number: booked.invoice })
    },

    'InsuranceConfirmation/GeneratePolicy': async (call) => {
      await world.pause(1200)
      const booking = world.bookings.find(call.body.InsuranceRequeryRequest.Booking_RefNo, 'insurance')
      // An unknown booking, one without a number and a caller who may not open it all get the same
      // answer.
      if (!booking?.booked.number || !mayOpen(world, call, booking)) return failed('There is no policy yet.')
      const { holder, plan, number, premium } = booking.booked
      const lines = [
        'Travel insurance',
        holder,
        `Policy ${number}`,
        plan,
        `Premium INR ${premium.toFixed(2)}`,
      ]
      const HtmlString = textToBase64(lines.map((line) => `<p>${line}</p>`).join(''))
      const document = makePdf({ HtmlString })
      // The client wants the bare base64, so the data address is cut after its first comma.
      return success({ Filler1: document.slice(document.indexOf(',') + 1) })
    },
  }
}
