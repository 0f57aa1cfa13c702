/*
 * Turns an application into the body of the booking request, with nested details, answers,
 * documents and fee for each traveller. One passenger number, counted from 1 in list order, ties
 * these parts together. VisaPayment compares the body as JSON text with that of its last booking
 * to see whether anything has changed. It must therefore depend on the application alone: a time
 * or a random id in it would make an unchanged application look new and have it booked again.
 */
import { serverDate } from '@/shell/dates'
import { fareRowOf, travellerFare } from '../visa_fares'
import type { VisaApplication } from './VisaApplication'
import type { VisaTraveller } from './VisaTraveller'

/** The application as "Trading/VisaTempBooking" takes it. */
export function VisaTempBookingRequest(application: VisaApplication) {
  const { visa, dates, contact, travellers } = application
  return {
    SubBillerId: 0,
    Supplierid: 0,
    BillerId: 0,
    APIID: 0,
    NoofPax: travellers.length,
    CountryName: visa.CountryDetail[0]?.CountryCode,
    PurposeofVisit: visa.SubCategoryID,
    PassportIssuingCountry: visa.CompanyCountry,
    VisaType: visa.VisaName,
    VisaProcessType: visa.VisaName,
    VisaPriority: visa.DaysRequired,
    VisaValidityPeriod: visa.VisaDuration,
    VisaStayPeriod: visa.StayDuration,
    Tentativedeptdate: serverDate(dates.Tentativedeparturedate),
    Tentativereturndate: serverDate(dates.Tentativearrivaldate),
    BiometricRequired: true,
    CategoryID: visa.CategoryID,
    SubCategoryID: visa.SubCategoryID,
    CustomerMobile: contact.PaxMobileNumber,
    ProductId: '9',
    CostCenterId: '',
    ProjectId: 1,
    PromoCode: '',
    PassengerDetails: travellers.map((traveller, index) =>
      VisaPassengerDetail(application, traveller, index + 1),
    ),
  }
}

function VisaPassengerDetail(application: VisaApplication, traveller: VisaTraveller, PassengerNo: number) {
  // PassportIssuedate may still be empty here, since travellerFaults doesn't ask for it; a missing
  // picture is sent as empty text.
  const { details, uploads } = traveller
  return {
    PassengerNo,
    PassportBackURL: uploads.back?.url ?? '',
    ApplicantName: details.ApplicantName,
    DOB: serverDate(details.DOB),
    Email: application.contact.EmailID,
    Gender: details.Gender,
    LastName: details.LastName,
    Mobile: application.contact.PaxMobileNumber,
    PassportExpiredDate: serverDate(details.PassportExpiredDate),
    PassportFrontURL: uploads.front?.url ?? '',
    PassportIssuedPlace: details.PassportIssuedPlace,
    PassportIssuedate: serverDate(details.PassportIssuedate),
    PassportNo: details.PassportNo,
    DynamicDetails: dynamicDetails(application, traveller, PassengerNo),
    DoucmentDetails: documents(application, traveller, PassengerNo),
    VisaFeeDetail: visaFee(application, traveller, PassengerNo),
  }
}

/** The answers of the first two sections, those without a control among them. */
function dynamicDetails(
  { fields }: VisaApplication,
  { answers, uploads }: VisaTraveller,
  PassengerNo: number,
) {
  // Fields without a control stay in and are sent with an empty answer unless one is kept under
  // their key. With no questions at all the result is undefined, which JSON leaves out.
  const questions = fields.filter(({ section }) => section !== 3)
  if (!questions.length) return undefined
  const answerOf = ({ key, control }: (typeof questions)[number]) => {
    if (control === 'upload') return uploads[key]?.url ?? ''
    const answer = answers[key] ?? ''
    // Dates go out in the server's form. In other answers each double quote is escaped, so 5"
    // becomes 5&quot;.
    return control === 'date' ? serverDate(answer) : answer.replaceAll('"', '&quot;')
  }
  // The answers lie beside PassengerNo under their own keys, so a question's key must not be
  // PassengerNo, or its answer would replace the number.
  return { PassengerNo, ...Object.fromEntries(questions.map((field) => [field.key, answerOf(field)])) }
}

function documents(application: VisaApplication, { uploads }: VisaTraveller, PassengerNo: number) {
  // Each document field of section 3 gets an entry, even when no file was added; its address is
  // then empty.
  return application.fieldsOf(3).map(({ key, title }) => ({
    PassengerNo,
    DocType: uploads[key]?.file.name.split('.')[1] ?? '',
    DocName: title,
    DocURL: uploads[key]?.url ?? '',
    Courier: 1,
  }))
}

function visaFee({ visa }: VisaApplication, { Paxtype }: VisaTraveller, PassengerNo: number) {
  // The total and its parts come from the one fare row for this traveller's type. Without such a
  // row no fee object is built.
  const row = fareRowOf(visa.FareDetails, Paxtype)
  return (
    row && {
      PassengerNo,
      TotalAmount: travellerFare(row),
      FastrackFee: row.Fastrackfee,
      ServiceFee: row.ServiceFee,
      VisaFee: row.Visafee,
    }
  )
}
