import { onItsAccount, paidWith } from '@/checkout/confirm_call'
import type { PaidPayment } from '@/checkout/ordered_product'
import { toList, toText } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import { isLoginMissing } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { isWebAddress } from '@/platform/web_address'
import type { FlightTicketing } from './FlightTicketing'

interface Policy {
  Policy_Number: string
  Policy_Download_URL: string
}

/** What the agency answers to the request for a policy. */
interface PolicyAnswer {
  PolicyDetails?: Policy[] | null
  Error_Desc?: string
  Error_InnerException?: string
}

/** The travel insurance that was chosen and paid with a flight: its policy is issued once the flight is booked. */
export class LinkedInsurance extends Controller {
  waiting = false
  /** The session had ended before the policy was asked for: a login brings it. */
  loginMissing = false
  private order: PaidPayment | null = null

  constructor(
    private readonly shell: Shell,
    private readonly ticketing: FlightTicketing,
  ) {
    super()
  }

  /** Nothing without an insurance. */
  get state(): 'waiting' | 'issued' | 'pending' | null {
    const { InsuranceSuccess } = this.ticketing.booking!.BookingDetails
    if (!InsuranceSuccess) return null
    if (this.waiting) return 'waiting'
    return InsuranceSuccess === 1 ? 'issued' : 'pending'
  }

  get Booking_RefNo() {
    return this.ticketing.booking!.BookingDetails.InsBooking_RefNo
  }

  /** Each with the address of its document, where that can be opened. */
  get policies(): { number: string; address?: string }[] {
    const { InsuranceSuccess, InsurancePoicyDetails } = this.ticketing.booking!.BookingDetails
    if (InsuranceSuccess !== 1) return []
    return toList(InsurancePoicyDetails as Policy[]).map(({ Policy_Number, Policy_Download_URL }) => ({
      number: toText(Policy_Number),
      address: isWebAddress(Policy_Download_URL) ? Policy_Download_URL : undefined,
    }))
  }

  /** Why the policy is pending, and more about it, in the insurer's words. */
  get reason(): string[] {
    const answer = this.ticketing.booking!.BookingDetails.InsurancePoicyDetails as {
      StatusDesc?: string
      Data?: PolicyAnswer
    }
    const { Error_Desc, Error_InnerException } = answer?.Data ?? {}
    return [toText(Error_Desc) || toText(answer?.StatusDesc), toText(Error_InnerException)].filter(Boolean)
  }

  /** Asks for the policy once. Until it is issued it counts as pending, whatever happens to the client. */
  async AirlineInsuranceProposal(order: PaidPayment) {
    const { shell, ticketing } = this
    const { booking } = ticketing
    const { InsBooking_RefNo: Booking_RefNo } = booking!.BookingDetails
    if (!Booking_RefNo || !shell.Config.EnableTravelInsurance || booking!.Travel_Type !== 'DOMESTIC') return
    const request = { Booking_RefNo, ...paidWith(order) }
    this.order = order
    this.waiting = true
    ticketing.keep({ InsuranceSuccess: 2 })
    const answer = await shell.server.post<PolicyAnswer | null>(
      'FlightConfirmation/CreateInsurance',
      request,
      onItsAccount(shell, order),
    )
    this.waiting = false
    this.loginMissing = isLoginMissing(answer)
    if (answer.kind === 'success')
      ticketing.keep({ InsuranceSuccess: 1, InsurancePoicyDetails: answer.data?.PolicyDetails })
    else
      ticketing.keep({
        InsurancePoicyDetails: { Status: '2', StatusDesc: answer.text, Data: answer.data },
      })
  }

  /** Somebody has logged in. */
  again() {
    if (this.loginMissing) void this.AirlineInsuranceProposal(this.order!)
  }
}
