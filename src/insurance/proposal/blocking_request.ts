/*
 * Turns a quoted purchase and what was filled in for it into one request object, changing neither.
 * The quote alone decides, through insuredParts, which of spouse, children, home, sponsor and
 * doctor are described, so entries left from another plan do not go along. Dates pass through
 * serverDate, and chosen places shrink to their codes. Nothing is validated here: a place that is
 * still null simply becomes an undefined code, so the checks of the form have to come first.
 */
import { serverDate } from '@/shell/dates'
import type { InsuranceCoverage } from '../insurance_record'
import { isCopyOf, type Address } from './address'
import type { Entries } from './entries'
import { childCount, insuredParts } from './insured_parts'

/** The proposal as the insurer wants it. Its parts spell their fields each in their own way. */
export function tempBookingRequest(purchase: InsuranceCoverage, entries: Entries) {
  // An empty Email or Remark becomes undefined further down, and JSON leaves undefined fields out.
  const { CoverageDetailsList, PremiumDetailsList, Email } = purchase
  // A plan must have been chosen by now: without PremiumDetailsList this line throws. The check
  // given to proposalDrafts looks at the same field.
  const { Premium_Key, PremiumDetail } = PremiumDetailsList!
  // CustomerCreation is the person who buys, InsurerCreation the person who is insured. They may
  // differ, so the two must not be mixed up below.
  const { CustomerCreation: proposer, InsurerCreation: insured, addresses } = entries
  const { communication, permanent } = addresses
  const parts = insuredParts(purchase)
  // The isCopy mark alone is not enough, because either address may have been edited after the
  // copying. The content is compared when the request is built, and the address itself is sent
  // whether or not it is a copy.
  const isCopied = (address: Address) => isCopyOf(address, communication)
  // The answer is held as text, and 'false' is a truthy string, so it has to be compared. Illness
  // and duration are sent only after a yes, even if they are still filled in from an earlier one.
  const isUnderMedication = insured.isUnderMedication === 'true'
  // The spelling of the keys differs from section to section, as in Address1 and address1 or
  // CityID and CityId, and must stay as it is. The children are cut to childCount: a plan for two
  // with pintChildCount '1' gives min(2, 1) = 1, so one child is sent and the count is '1'.
  return {
    Customer_Mobile: entries.contact.CustomerMobileNumber,
    Passenger_Email: Email || undefined,
    CoverageDetailsReq_Key: CoverageDetailsList.CoverageDetailsReq_Key,
    Premium_Key,
    PlanName: PremiumDetail.PlanName,
    CustomerDetails: {
      Salutation: proposer.Salutation,
      FirstName: proposer.FirstName,
      LastName: proposer.LastName,
      Gender: proposer.Gender,
      DOB: serverDate(proposer.DOB),
      Occupation: proposer.Occupation,
    },
    CommunicationAddress: {
      Address1: communication.Address,
      Address2: communication.Address2,
      CityID: communication.City?.id,
      DistrictID: communication.District?.id,
      StateID: communication.State?.id,
      Country: communication.Country?.id,
      Pincode: communication.Pincode,
      MobileNo: proposer.CustomerMobileNumber,
      Email: proposer.EmailID,
    },
    PermanentAddress: postalAddress(permanent),
    InsuredDetail: {
      relationshipWithProposer: insured.ProposerRelationship,
      passportNumber: insured.Passport,
      nameofNominee: insured.nameofNominee,
      relationshipWithNominee: insured.NomineeRelationship,
      isUnderMedication: insured.isUnderMedication,
      preExistingIllness: isUnderMedication ? insured.preExistingIllness : undefined,
      sufferingSince: isUnderMedication ? insured.sufferingSince : undefined,
      salutation: insured.Salutation,
      foreName: insured.FirstName,
      lastName: insured.LastName,
      gender: insured.Gender,
      dateofBirth: serverDate(insured.DOB),
      occupation: insured.Occupation,
      mobileNo: insured.CustomerMobileNumber,
      email: insured.EmailID,
    },
    SpouseDetails: parts.spouse
      ? {
          firstName: insured.SpouseFirstName,
          dOB: serverDate(insured.SpouseDOB),
          passportNo: insured.SpousePassport,
          relationshipwithInsured: insured.InsuredRelationship,
          nomineeName: insured.nameofSpouseNominee,
          nomineeRelationship: insured.SpouseNomineeRelationship,
        }
      : parts.isFamily
        ? { dOB: '' }
        : {},
    ChildDetailList: parts.children
      ? {
          pintChildCount: String(childCount(parts, entries)),
          childDetails: entries.ChildCreation.slice(0, childCount(parts, entries)).map((child) => ({
            childName: child.childName,
            childRelation: child.childRelation,
            dOB: serverDate(child.ChildDOB),
            passportNo: child.childPassport,
            nomineeName: child.childNominee,
            nomineeRelationship: child.ChildNomineeRelationship,
          })),
        }
      : {},
    HomeBurglaryAddress: parts.home
      ? {
          isSameAsCommAddr: isCopied(addresses.burglary),
          address: {
            ...postalAddress(addresses.burglary),
            areaID: addresses.burglary.Area?.id,
            mobileNo: entries.BurglaryCreation.CustomerMobileNumber,
          },
        }
      : {},
    SponsorDetails: parts.sponsor
      ? {
          sponsorName: entries.SponserCreation.Name,
          isSponserAddressSameasCommAddress: isCopied(addresses.sponsor),
          sponserAddress: {
            address1: addresses.sponsor.Address,
            pincode: addresses.sponsor.Pincode,
            mobileNo: entries.SponserCreation.CustomerMobileNumber,
            CityId: addresses.sponsor.City?.id,
            CountryID: addresses.sponsor.Country?.id,
          },
        }
      : {},
    DoctorDetails: parts.doctor
      ? {
          isDoctorDetails: isCopied(addresses.doctor),
          name: entries.DoctorCreation.Name,
          address: {
            ...postalAddress(addresses.doctor),
            areaID: addresses.doctor.Area?.id,
            mobileNo: entries.DoctorCreation.CustomerMobileNumber,
          },
        }
      : {},
    Remark: entries.Remarks || undefined,
  }
}

/**
 * Serves the permanent, burglary and doctor addresses, of which the last two add areaID and
 * mobileNo themselves. The communication and sponsor addresses are written out above because their
 * keys are spelled differently.
 */
const postalAddress = (address: Address) => ({
  address1: address.Address,
  address2: address.Address2,
  cityID: address.City?.id,
  districtID: address.District?.id,
  stateID: address.State?.id,
  country: address.Country?.id,
  pincode: address.Pincode,
})
