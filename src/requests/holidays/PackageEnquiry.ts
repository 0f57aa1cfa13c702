/*
 * Holds the enquiry form, checks it and builds the request body from it. Optional fields start as
 * undefined and reach the body that way, so an untouched field differs from one that was answered
 * with no. HolidaysEnquiryController calls check() before request(), which does no checking
 * itself.
 */
import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import { mobileMessage, validityMessage } from '@/components/field_rules'
import { serverDate } from '@/shell/dates'
import { newId } from '@/shell/request_header'
import type { Shell } from '@/shell/shell'

/**
 * undefined has to pass through: turning it into "no" would send an answer that nobody gave.
 */
const yesOrNo = (ticked: boolean | undefined) => (ticked === undefined ? undefined : ticked ? 'yes' : 'no')

/** What the agency's staff have to know before they make an offer. What nobody touched is not sent. */
export class PackageEnquiry extends CheckedForm {
  Origin = ''
  Destination = ''
  /** "1" within the country, "2" abroad. */
  TourType = '1'
  /** "DD/MM/YYYY" */
  TravelDate = ''
  NoofNights = '3'
  NoofAdults = '1'
  NoofChild = '0'
  Child1Age?: string = undefined
  Child2Age?: string = undefined
  Child1Bed?: boolean = undefined
  Child2Bed?: boolean = undefined
  FlightBooked?: boolean = undefined
  FlexiblewithDates?: boolean = undefined
  Name = ''
  MobileNumber = ''
  Email = ''
  Comments?: string = undefined

  constructor(private readonly shell: Shell) {
    super()
  }

  /** Ages are asked for up to two children; a larger family is asked on the telephone. */
  get askedChildren(): (1 | 2)[] {
    if (this.NoofChild === '1') return [1]
    return this.NoofChild === '2' ? [1, 2] : []
  }

  displayChildAge(count: string) {
    // The count must be set first, because askedChildren reads it.
    this.NoofChild = count
    // Only an unset age becomes "1". After "1" and a chosen age of "7", a count of "2" keeps the
    // "7" and sets Child2Age to "1". A lower count clears nothing.
    for (const child of this.askedChildren) this[`Child${child}Age`] ??= '1'
  }

  protected findFaults() {
    const { MobileNumber, Email } = this
    // An empty number or address gets its own text, and only a filled one goes to the format
    // rules.
    return faultsOf({
      Origin: !this.Origin.trim() && 'Please Enter Origin',
      Destination: !this.Destination.trim() && 'Please Enter Destination',
      TravelDate: !this.TravelDate && 'Please Select Travel Date',
      Name: !this.Name.trim() && 'Please Enter Name',
      MobileNumber: MobileNumber
        ? mobileMessage(MobileNumber, this.shell.root.MobileCode)
        : 'Please Enter Mobile Number',
      Email: Email ? validityMessage(Email, 'mail') : 'Please Enter Email Address',
    })
  }

  /** The enquiry as the agency's server reads it, in this order. */
  request(PackageId: string, PackageName: string) {
    // Each call makes new ids, so a repeated enquiry carries different ones. The flight answers go
    // as "yes" or "no", the beds as booleans.
    return {
      ProcessID: newId(),
      SessionId: newId(),
      B2CFlag: true,
      RetailerId: '',
      DistributorId: '',
      PackageId,
      PackageName,
      Origin: this.Origin,
      Destination: this.Destination,
      TourType: this.TourType,
      TravelDate: serverDate(this.TravelDate),
      Name: this.Name,
      MobileNumber: this.MobileNumber,
      Email: this.Email,
      NoofNights: this.NoofNights,
      FlightBooked: yesOrNo(this.FlightBooked),
      FlexiblewithDates: yesOrNo(this.FlexiblewithDates),
      NoofAdults: this.NoofAdults,
      NoofChild: this.NoofChild,
      Child1Age: this.Child1Age,
      Child2Age: this.Child2Age,
      Child1Bed: this.Child1Bed,
      Child2Bed: this.Child2Bed,
      Comments: this.Comments,
    }
  }
}
