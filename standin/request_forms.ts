/**
 * What a strict server takes: the fields of each action, then those of the records in them, by the name that a record has
 * there (behind that of what it stands in, where they differ). Text has no mark, "#" is a number, "!" true or false, "[]"
 * a list, "{}" a record and "*" anything; "?" may be left out. Of several rows with one name the first counts whose
 * fields with "=" have that value. "-Header": none is sent along.
 */
const rows = `
Account/ChangePassword: MobileNumber PlainPassCode NewPassword OTP ChangePasswordFlag B2BFlag* OldPassword?
Account/CouponSignup: EmailId
Account/CreateCorporate: CompanyName Title FirstName LastName Gender Email Mobile Address Pincode LandMark
  Pancard GSTNo Remark
Account/CreateCustomer: Title FirstName LastName CustomerMobile EmailID CustomerTitle? CustomerNameHind?
  CustomerLNameHind? CustomerMobileHind? EmailIDHind? Captcha? Compare?
Account/DUserinfo: EncryptedStr
Account/ForgotPassword: MobileNumber B2BFlag#
Account/GenerateOTP: MobileNumber OTPOption TemplateID
Account/GetDocRequirements: -Header Country Category Entries Type Period
Account/GetOcrImageDetails: -Header Base64Image ActionFlag Mime_type
Account/GetPincode: Pincode
Account/GetTickerMessage: PromoName?
Account/GetTouristAttractions: -Header latitude# longitude# ResultCount#
Account/UpdateCustomer: CustomerMobile B2BFlag* RetailerId? SubRetailerId? OperatorId? CheckerMaker*? Title?
  FirstName? LastName? DOB? EmailID? Address? State? StateCode? City? CityCode? Pincode? CountryCode? GSTINNumber?
  GSTINHolderName? GSTINHolderAddress? GSTDetails[]? ProductDetails[]?
Account/Userinfo: grant_type EncryptedStr
BusBooking/Blocking: Payment_Mode JI_SubRetailerID BlockingRequest{}
BusBooking/Blocking BlockingRequest: Customer_Mobile Passenger_Mobile SendSMS! Passenger_Email SendEmail!
  PAX_Details[] Bus_Key SeatMap_Key Search_Key Boarding_Id Dropping_Id GST! GSTIN? Remarks Deal_Key DealCode
  DealValue*
BusBooking/Blocking PAX_Details: PAX_Id# Title PAX_Name Gender Age* DOB Id_Type? Id_Number? Seat_Number
  Ladies_Seat*
BusConfirmation/Ticketing: BookingRequest{} Payment_Mode Payment_Gateway* Payment_Data?
BusHistory/BusQueue: Productid Fromdate Todate Status
BusHistory/Cancellation: Booking_RefNo BusTicketstoCancel[] CancellationCharge_Key
BusHistory/CancellationCharge: Booking_RefNo CancelTicket_Details[]
BusHistory/History: Month Year Type FromDate ToDate CustomerMobile
BusHistory/Ticket: Booking_RefNo
BusSearch/Search: FromCity ToCity TravelDate
BusSearch/SeatMap: BusKey BoardingID DroppingID
FlightBooking/BlockTicket: Booking_RefNo Ticketing_Type Payment_Mode Payment_Gateway* Payment_Data
FlightBooking/Blocking: Ticketing_Type# Payment_Mode JI_SubRetailerID NetAmount# BlockingRequest{} B2BFlag*
FlightBooking/Cancellation: lobjTicketCancelRequest{}
FlightBooking/Cancellation AirTicketCancelDetails: PassengerId# FlightId SegmentId#
FlightBooking/CancellationPenalty: lobjTicketCancelPenaltyRequest{}
FlightBooking/CancellationPenalty AirTicketCancelDetails: Selected! PassengerId# FlightId SegmentId# Amount#
  TicketNumber PassengerName
FlightBooking/ConfirmCancellation: airTicketCancellationConfirmationRequest{}
FlightBooking/FetchInsurancePlan: Travel_Type Class_of_Travel Booking_Type
FlightBooking/FetchVASPlan: AirlineCode AirlineBillerID* ProductClass BookingType ClassOfTravel TravelDate
  IsPostVAS!
FlightBooking/GetSSR: Search_Key AirSSRRequestDetails[]
FlightBooking/InsurancetempBooking: lobjTempBookingRequest{}
FlightBooking/MetaDetail: Request_Id Flight_id[] URLType* MetaURL
FlightBooking/RePrice: ProcessID Trips[] Search_Key Customer_Mobile GST_Input!? Customer_Email? B2BFlag*
  MetaAPIBooking!? AirSearchRequest{}?
FlightBooking/RefundStatus: lobjTicketRefundRequest{}
FlightBooking/RepriceBundle: ProcessID Trips[] Search_Key Customer_Mobile GST_Input! Customer_Email B2BFlag*
  AirSearchRequest{}
FlightBooking/SeatMap: SeatMapRequest{}
FlightBooking/Uncompress: InputData SearchKey DiscountRequest{}
FlightConfirmation/Booking: Booking_RefNo Ticketing_Type# Payment_Mode? Payment_Gateway*? Payment_Data?
FlightConfirmation/CreateInsurance: Booking_RefNo Payment_Mode Payment_Gateway* Payment_Data
FlightConfirmation/S2SSkyscannerPixel: -Header skyscanner_redirectid tracking_source_id event_type events[]
FlightHistory/AddPostSSR: AddPostSSRRequest{} Payment_Mode PaymentGatewayFee# Amount# Payment_Gateway{}
  CheckSum? Payment_Data?
FlightHistory/AirTicketRescheduleConfirmation: lobjAirTicketRescheudleConfirmationRequest{} Payment_Mode
  PaymentGatewayFee# Amount# Booking_RefNo Payment_Gateway{}? Payment_Data?
FlightHistory/AirTicketRescheduleInsertTrack: lobjAirTicketInsertRescheduleTrackRequest{}
FlightHistory/AirTicketReschedulePenalty: lobjAirTicketRescheduleGetPenalty{}
FlightHistory/AirTicketRescheduleSearch: lobjAirTicketReschedule{}
FlightHistory/FareRule: FareRuleRequest{}
FlightHistory/FeeUpdation: Booking_RefNo MarkupTable[] ProductID#
FlightHistory/GeneratePostVasLink: -Header lstrRequst
FlightHistory/GetDData: -Header lstrRequst
FlightHistory/GetPostSSR: Airline_PNR Booking_RefNo
FlightHistory/GroupBooking: -Header lstrRequst
FlightHistory/History: Month Year Type FromDate ToDate CustomerMobile
FlightHistory/InsuranceHistory: Month Year Type FromDate ToDate CustomerMobile
FlightHistory/InsuranceRequery: Booking_RefNo
FlightHistory/PostSSRTrack: AirPostSSRInitiateRequest{} Payment_Mode PaymentGatewayFee* Amount# Payment_Data?
FlightHistory/Ticket: Booking_RefNo FlightId TicketOption# AirlinePNR Fare_Option#?
FlightHistory/VasRequres: -Header lstrRequst
FlightHistory/VasTempBooking: -Header lstrRequst
FlightHistory/VasTicketing: -Header lstrRequst
FlightSearch/AirWebCheckIn: RefNo Airline_PNR WebCheckInDetail[]
FlightSearch/AirWebCheckInConfirm: AirWebCheckInRequest_Key AirWebCheckInResponse_Key
FlightSearch/AirlineChangrRule: SearchKey FlightKey FareId
FlightSearch/AirlineMessage: LowFareRequest[] SearchKey
FlightSearch/GetCity: -Header
FlightSearch/LowFareDatePicker: Origin Destination TravelDate Type* DoubleMonth?
FlightSearch/PushLowFare: Origin Destination TravelDate AirlineCode Amount#
FlightSearch/Search: ThreadIndex# Adult_Count# Child_Count# Infant_Count# Class_Of_Travel Excluded_Airline[]
  Filtered_Airline[] Host_Search!? Booking_Type Travel_Type Resident_of_India# InventoryType# TripInfo[]
  SrCitizen_Search!? StudentFare_Search!? DoctorOrNurse_Search!? IsGoogleMeta!?
Holiday/CTPackageEnquiry: ProcessID SessionId B2CFlag! RetailerId DistributorId PackageId PackageName Origin
  Destination TourType TravelDate Name MobileNumber Email NoofNights FlightBooked? FlexiblewithDates? NoofAdults
  NoofChild Child1Age? Child2Age? Child1Bed!? Child2Bed!? Comments?
Holiday/GetPackageCity: -Header CityID#
Holiday/GetPackageDetailsInfo: -Header PackageID
Holiday/GetPackageInfo: -Header
HolidayHistory/GetHilidayHtml: PackageID
HotelBooking/HotelBlocking: BlockingRequest{} PaymentDetail[] Gross_Amount* Payment_Mode JI_SubRetailerID
HotelBooking/HotelBlocking BlockingRequest: Header{} Search_Key Hotel_Key RateplanId# RoomTypeID GrossAmount#
  SendSMS! Customer_Mobile SendEmail! Customer_Name Customer_Address Customer_City Customer_State
  Customer_Country Customer_PostalCode Passenger_Mobile Passenger_Email GSTIN? GST! GSTINHolderAddress
  GSTINHolderName Remarks PAX_Details[] RetailerName RetailerAddress RetailerMobile RetailerEmail
  RetailerCommission# CouponCode TransactionType PriceChangeFlag#? CostCenterId
HotelBooking/HotelBlocking PAX_Details: RoomNo# Passengertyp Firstname lastName Title
HotelConfirmation/Booking: Booking_RefNo Search_Key Payment_Mode Payment_Gateway* Payment_Data
HotelHistory/Cancellation: lobjHotelCancellationRequest{}
HotelHistory/History: Month Year Type FromDate ToDate CustomerMobile
HotelHistory/Ticket: Booking_RefNo
HotelSearch/GetMoreHotels: LowerBound# ResultParPage# SortingKey SortingOrder! FilterString ActionType
HotelSearch/HotelCancellationPolicy: lobjCancellationPolicyRequest{}
HotelSearch/HotelDetails: HotelKey SearchKey
HotelSearch/Search: Origin CheckInDate CheckOutDate HotelRoomDetails[] RoomCount# TravelType ProviderId#
  ThreadId# ResultPerPage# FilterParam From{} RoomArray[] NoofNight#
HotelSearch/Search originalObject: CityId# CityName CountryCode OrderId# PopCity StateId# StateName Type
InsuranceBooking/Blocking: TempBookingRequest{}
InsuranceBooking/GetPincode: Pincode*
InsuranceCalculate/CoverageDetails: CoverageDetails{}
InsuranceConfirmation/Booking: Booking_RefNo Payment_Mode Payment_Data Payment_Gateway* CreateProposalRequest{}
InsuranceConfirmation/GeneratePolicy: InsuranceRequeryRequest{}
InsurancePremium/PremiumDetails: PremiumDetails{}
Payment/CreatePaymentRequest: Hash
Payment/GetPaymentLinkInfo: -Header refNo MobileNo
Payment/InitPG: BillerID*? SupplierID*? SubBillerCode*?
Payment/Initiate: PaymentData BillerID# SupplierID# SubBillerCode InsuranceAmt#? VASAmt#? TravelType? RetailerId
  SubRetailerId
Payment/RazorOrder: Order_ID Payment_ID Signature_ID TravelType? PaymentTypeCode
Payment/UpdatePaymentResponse: PaymentData Payment_Gateway{} Booking_RefNo
RetailerAccount/AccountStatement: FromDate ToDate Month# Year# DateFlag#
RetailerAccount/Balance:
RetailerAccount/CreateOperator: SubRetailerID UserID FirstName LastName Email
RetailerAccount/CreateRetailerMarkup: ProductID BillerID SubBillerCode* FareType FareValue MinValue MaxValue
  InventoryType
RetailerAccount/CreateSubRetailer: MobileNumber FirstName LastName Email CompanyName
RetailerAccount/CreateTopupRequest: PaymentMode=CHEQUE RetailerType BankConfirmationNumber BankName AccountNumber
  BranchName DateofTransaction Amount PayableAt DepositedBank DepositedAccountNumber DepositedBranch SubPaymentMode
  Remarks Username
RetailerAccount/CreateTopupRequest: PaymentMode=NETTRANSFER RetailerType BankConfirmationNumber BankName
  AccountNumber DateofTransaction Amount PayableAt DepositedBank DepositedAccountNumber SubPaymentMode Remarks
  Username
RetailerAccount/CreateTopupRequest: PaymentMode=CASH RetailerType BankConfirmationNumber AccountNumber
  DateofTransaction Amount DepositedBank DepositedAccountNumber DepositedBranch SubPaymentMode Remarks Username
RetailerAccount/CreateTopupRequest: PaymentMode=OTHERS RetailerType DateofTransaction Amount Remarks Username
RetailerAccount/GetBankList: -Header
RetailerAccount/GetBillers: ProductID
RetailerAccount/GetDepositedBankList: -Header
RetailerAccount/GetInventory: ProductID
RetailerAccount/GetRetailerMarkup: StatusID#
RetailerAccount/GetSubBillers: BillerID ProductID Inventory
RetailerAccount/InstantTopupRequest: RequestType# Amount# TransactionID BankConfirmationNo Remarks Payment_Data
  Payment_Gateway{} GatewayCharges#
RetailerAccount/ListofOperator: SubRetailerID
RetailerAccount/SIGNZYPANVerification: -Header number
RetailerAccount/UpdateOperator: OperatorID# UserID FirstName LastName Email Status#
RetailerAccount/UpdateRetailerMarkup: RmkID# RetailerId ProductId BillerId SubBillerCode* FareType FareValue*
  MinValue* MaxValue* Status#
RetailerAccount/UpdateSubRetailer: CompanyName SubRetailerID UserID FirstName LastName Email Status#
Trading/AddHotelTravelRequest: AirlineDealCodes[] Allowed_SSR[]? Booking_Buget Budget_type DeviationType
  DeviationValue EmployedDetail[] TravelDetails[] ProjectCode CostCenter BookingPolicy TravelDeskDetails[] TripRequest_Id
Trading/AddHotelTravelRequest TravelDetails: City cityArray{} CheckInDate CheckOutDate CheckInTime Refundable!
  SupplierId RoomType Prefered_HotelName No_Of_Rooms# No_Of_Guests# Star_Rating# CheckInTimeArray GuestDetails[]
Trading/AddPassengerDetails: -Header Pax_Flag#=3 Productid#=2 CustomerMobile PaxTitle PaxFirstName PaxLastName
  PaxGender PaxDOB PaxNationality PaxPassport_Number PaxPassport_Expiry Paxpassport_Issu PassengerId#
Trading/AddPassengerDetails: -Header Pax_Flag#=3 Productid# CustomerMobile PaxTitle PaxFirstName PaxLastName
  PaxGender PaxDOB PaxNationality PaxPassport_Number PaxPassport_Expiry? Paxpassport_Issu PassengerId# PassType
Trading/AddPassengerDetails: -Header Productid#=1 CustomerMobile PassengerDetails[] Pax_Flag# PassengerId#
  FRequentFlyerDetail[]
Trading/AddPassengerDetails: -Header Productid# CustomerMobile PassengerDetails[] Pax_Flag# PassengerId#
Trading/AddPassengerDetails PassengerDetails: PaxTitle PaxFirstName PaxLastName PaxGender PaxDOB PaxNationality
  PaxPassport_Number PaxPassport_Expiry Paxpassport_Issu PassType
Trading/AddTravelRequest: AirlineDealCodes[] Allowed_SSR[] Booking_Buget Budget_type DeviationType
  DeviationValue EmployedDetail[] TravelDetails[] ProjectCode CostCenter BookingPolicy TravelDeskDetails[]
  TripRequest_Id
Trading/AddTravelRequest TravelDetails: AirlineFilter Class_of_Travel Destination Origin Refundable! SupplierId
  TravelDate AirFilterArray[] Allowed_SSR[] RestrictTravelTime! TravelFromHour TravelToHour TravelFromHourArray
  TravelToHourArray
Trading/CalculateGatewayCharges: FlightObject{}
Trading/DefenceTrack: DefenceCategory DefenceId
Trading/FeedBack: CustomerName? Mobileno? Emailid? pnr? origin? destination? type? feedback?
Trading/GetCity: -Header
Trading/GetInvoiceDetails: Booking_RefNo Invoice_Number Type Product? Session_Id Process_Id Request_Id
Trading/GetPGDiscountDetails: TravelType AirlineCode ProductClass FromPaymentMode ToPyamentMode Amount#
Trading/GetPassengerDetails: -Header Productid# CustomerMobile
Trading/GetPromoCode: ProductId BillerId? Travel_Type? Class_Of_Travel? Booking_Type*? No_Of_Adult*?
  No_Of_Child*? No_Of_Infant*? No_Of_Rooms*? No_Of_Nights*? StarCategory? Operator_Code? Travel_Date? Amount#?
  AdultFare#? ChildFare#? InfantFare#? PromoCode? AirlineCode? ClassCode*?
Trading/GetStateData: -Header
Trading/GetVisaDetails: CategoryID# DestinationCounrtyCode TypeID#
Trading/InsertRequestCallback: RCMobileNumber RCName? PassportIssuingCountry DestinationCounrtyCode PurposeVisaType
Trading/LowFareData: Origin Destination TravelDate Type DoubleMonth
Trading/Shareicket: TicketRefNo? ProductID# Subject? Type? Email? MobileNo? SMSFlag? whatsappNumber? Content?
Trading/VisaTempBooking: SubBillerId# Supplierid# BillerId# APIID# NoofPax# CountryName PurposeofVisit#
  PassportIssuingCountry VisaType VisaProcessType VisaPriority# VisaValidityPeriod# VisaStayPeriod#
  Tentativedeptdate Tentativereturndate BiometricRequired! CategoryID# SubCategoryID# CustomerMobile ProductId
  CostCenterId ProjectId# PromoCode PassengerDetails[]
Trading/VisaTempBooking PassengerDetails: PassengerNo# PassportBackURL ApplicantName DOB Email Gender LastName
  Mobile PassportExpiredDate PassportFrontURL PassportIssuedPlace PassportIssuedate PassportNo DynamicDetails{}?
  DoucmentDetails[] VisaFeeDetail{}

AddPostSSRRequest: Airline_PNR Booking_RefNo BookingSSRDetails[]
AirLowFareRequestDetails: Flight_Key InventoryType#
AirPostSSRInitiateRequest: Airline_PNR Booking_RefNo BookingSSRDetails[]
AirRepriceRequests: Flight_Key Fare_Id
AirSSRRequestDetails: Flight_Key Flight_Numbers ProductClass Total_Amount#
AirSearchRequest: ThreadIndex# Adult_Count# Child_Count# Infant_Count# Class_Of_Travel Excluded_Airline[]
  Filtered_Airline[] Host_Search!? Booking_Type Travel_Type Resident_of_India# InventoryType# TripInfo[]
AirTicketRescheduleDetails: PassengerId# FlightId SegmentId# RescheduleDate
AirlineDealCodes: Airline_Code Deal_Code Airline_Name
BlockingRequest: BookingFlightDetails[] BookingRemark Customer_Mobile GST!? GST_Number GST_HolderName GST_Address
  Passenger_Email PAX_Mobile_CountryCode Passenger_Mobile PAX_Details[] CostCenterId# ProjectId#
  Booked_By_Operator_Id# BookingAlertIds MissedSavingReason* CorporateStatus!? whatsappNumber?
BookingFlightDetails: Deal_Key? Flight_Key Search_Key BookingSSRDetails[]? BookingVASDetails[]?
BookingRequest: Booking_RefNo Customer_Mobile PaymentDetails[]
BookingSSRDetails: Pax_Id# Pax_Type*? SSR_Key Total_Amount#? SeatIden?
BookingVASDetails: Pax_Id# Flight_Id? VAS_Key Fields[]
BusTicketstoCancel: Transport_PNR Seat_Number Ticket_Number
CancelTicket_Details: Transport_PNR Seat_Number Ticket_Number
ChildDetailList: pintChildCount? childDetails[]?
CommunicationAddress: Address1 Address2 CityID DistrictID StateID Country Pincode* MobileNo* Email
CourseDetail: courseDuration*? noOfSems*?
CoverageDetails: Customer_Mobile? DOB? Family_CoverageType? Immigration_Visa_Holder? Indian_Citizen
  Max_Cover_SingleTrip_days*? OCI_Number? Overseas_Citizen? Passport_Issuing_Country?
  Permanent_Residence_Country? PreExistingMedicalConditions[]? Residing_In_India? SeniorCitizenPlan?
  SportsActivities[]? Student_Is_AddonCover? Travel_End_Date? Travel_Start_Date? Traveller_Type Trip_Type*
  UniversityDetail{} CourseDetail{}
CustomerDetails: Salutation FirstName LastName Gender DOB Occupation
DiscountRequest: TravelType AirlineCode ProductClass FromPaymentMode? ToPaymentMode Amount# DiscountAmount#
DoctorDetails: isDoctorDetails!? name? address{}?
DoctorDetails address: address1 address2 cityID districtID? stateID areaID country pincode* mobileNo*?
DoucmentDetails: PassengerNo# DocType DocName DocURL Courier#
EmployedDetail, TravelDeskDetails: EmployeeId MobileNumber EmailId FirstName LastName Gender DOB Nationality
  Passport_Number Passport_Expiry Passport_Issuing_Country FrequentFlyer_Numbers[] passenger_Type
Excluded_Airline: Airline_Code
FRequentFlyerDetail: AirlineCode FFNumber
FareRuleRequest: Search_Key Flight_Key Fare_Id
Fields: DisplayOrderNo* Name Value*
Filtered_Airline: Airline_Code
FlightObject: GatewayName? PaymentTypeCode? PaymentType? GatewayID? PaymentTypeMessage? isRedirect*? BookingAmount#?
  SelectedFares[]? RoundTripFares[]? FlightCount#? Adult_Count#? Child_Count#? Infant_Count#? PaxCount#?
  OngoingBookingAmount#? ReturnBookingAmount#? TransType? Channel? BookingType? Flights[]? DealCode?
  ActualInsurancePremium#? VASAmount#? PGSSRDetails[]? paymentSSRDetails[]? RescheduledDate?
FrequentFlyerDetails: AirLine_Code FrequentFlyerNumber
FrequentFlyer_Numbers: Airline_Code FF_Number Airline_Name
From: Flag# image originalObject{} title
GSTDetails: GSTINHolderName GSTINNumber GSTINHolderAddress
GuestDetails: Rooms# Adult_Count# Child_Count# No_Of_Adult# No_of_Child# Child1_Age# Child2_Age# ch1! ch2!
  Child_Age?
Header, Account/CustomerLogout, Account/Logout, RetailerAccount/GetBankData, RetailerAccount/ListofSubRetailer,
  Trading/GetSearchBanner, Trading/GetSettings, Trading/GetVisaSearchDetails: -Header SessionId ProcessId RequestId
  Appversion ChannelId AppKey CompanyId DeviceId IMEINumber IPAddress RetailerId SubRetailerId OperatorId
  MobileNumber CustomerMobileNumber Customer_GST Mobile_App! CheckerMaker*? MobileISDCode ProductID#?
HomeBurglaryAddress: isSameAsCommAddr!? address{}?
HomeBurglaryAddress address: address1 address2 cityID districtID? stateID areaID country pincode* mobileNo*
HotelRoomDetails: Adult_Count# Child_Count# Child1_Age# Child2_Age#?
InsuranceRequeryRequest: Booking_RefNo
InsuredDetail: isUnderMedication=true relationshipWithProposer passportNumber nameofNominee relationshipWithNominee
  preExistingIllness sufferingSince salutation foreName lastName gender dateofBirth occupation mobileNo* email
InsuredDetail: isUnderMedication=false relationshipWithProposer passportNumber nameofNominee relationshipWithNominee
  preExistingIllness? sufferingSince? salutation foreName lastName gender dateofBirth occupation mobileNo* email
LowFareRequest: Fare_Id Flight_Key AirLowFareRequestDetails[]?
MarkupTable: MarkupAmount# Supplier_RefNo
PAX_Details: Title? First_Name? Last_Name? Gender DOB? Age? Nationality? Passport_Issuing_Country? Passport_Number?
  Passport_Expiry? Pancard_Number? PANVerified!? DefenceServiceId? Student_Id? IdProof_Number?
  DefenceExpiryDate? DefenceIssueDate? Pax_type? Pax_Type? Pax_Id# Pan_Type? FrequentFlyerDetails[]?
PGSSRDetails: PaymentSSRDetails[]
PaymentDetail: Currency_Code Payment_Amount* Gateway_Charges#
PaymentDetails: Currency_Code Payment_Amount# Gateway_Charges#
Payment_Gateway: GatewayID GatewayName PaymentType PaymentTypeCode PaymentTypeMessage? isRedirect*?
  ChargesConversion? GatewayCharges? GatewayChargesMin? GatewayChargesMax?
PermanentAddress: address1 address2 cityID districtID stateID country pincode*
PremiumDetails: CoverageDetailsReq_Key PlanName
ProductDetails: ProductId ProductName Status
RoomArray: Rooms# Adult_Count# Child_Count# Child1_Age# Child2_Age# ch1! ch2!
SeatMapRequest: Flight_Keys[] Search_Key PAX_Details[]
SponsorDetails: sponsorName? isSponserAddressSameasCommAddress!? sponserAddress{}?
SpouseDetails: firstName? dOB? passportNo? relationshipwithInsured? nomineeName? nomineeRelationship?
TempBookingRequest: Customer_Mobile GST!? Passenger_Email? CoverageDetailsReq_Key Premium_Key PlanName
  CustomerDetails{} CommunicationAddress{} PermanentAddress{} InsuredDetail{} SpouseDetails{} ChildDetailList{}
  HomeBurglaryAddress{} SponsorDetails{} DoctorDetails{} Remark?
TripInfo: Origin Destination TravelDate Trip_Id# OriginID? DestinationID?
Trips: Fare_Id Flight_Key Flight_Numbers? ProductClass? Total_Amount#? AirLowFareRequestDetails[]?
UniversityDetail: universityName?
VisaFeeDetail: PassengerNo# TotalAmount# FastrackFee# ServiceFee# VisaFee#
WebCheckInDetail: PassengerId# Flight_Id Segment_Ids[]
airTicketCancellationConfirmationRequest: RefNo Airline_PNR AirTicketCancellationRequest_Key
  AirTicketCancellationResponse_Key
childDetails: childName childRelation dOB passportNo nomineeName nomineeRelationship
lobjAirTicketInsertRescheduleTrackRequest: RescheduleRemarks RescheduleContactNo
  AirTicketReschedulePenaltyResponse_Key PaymentMode#
lobjAirTicketReschedule: RefNo Airline_PNR ReqRemarks? AirTicketRescheduleDetails[] InstaReschedule! OkToReschedule!
lobjAirTicketRescheduleGetPenalty: AirRepriceRequests[] AirTicketRescheduleResponse_Key ForceOfflineReschedule!
  AirlinePNR
lobjAirTicketRescheudleConfirmationRequest: ProcessNo AirTicketReschedulePenaltyResponse_Key
lobjCancellationPolicyRequest: Hotel_Key Search_Key RateplanID# RoomTypeID
lobjHotelCancellationRequest: Booking_RefNo
lobjTempBookingRequest: AirlineRef_No Customer_Mobile InsuranceBookingPathPlanRequest_Key PaxCount# Remark
  bookingpathplan_key[]
lobjTicketCancelPenaltyRequest: RefNo Airline_PNR AirTicketCancelDetails[]
lobjTicketCancelRequest: RefNo Airline_PNR ReqRemarks AirTicketCancelDetails[] InstaCancellation! OkToSplit!
  CancelCode
lobjTicketRefundRequest: RefNo
paymentSSRDetails: Pax_Id# SSR_Key Total_Amount# SeatIden
sponserAddress: address1 pincode* mobileNo* CityId CountryID
`

/**
 * One field of a form, read from one word of the table. `kind` keeps the table's mark as it
 * stands, and `recordFault` compares it with what `kindOf` returns, so both must write the marks
 * alike; an empty kind means text. `Amount#?` becomes the name Amount, the kind "#", `mayLack`
 * true and no value. `PaymentMode=CASH` becomes the name PaymentMode, an empty kind, `mayLack`
 * false and the value CASH.
 */
interface Field {
  name: string
  kind: string
  mayLack: boolean
  /** The only value that it has in this form. */
  value?: string
}

/**
 * Added to an action's form unless its row begins with `-Header`. Its content is held against the
 * row whose names begin with Header. The constant has to stand above the loop, which runs while
 * the module loads and would otherwise reach it before it has a value.
 */
const HEADER: Field = { name: 'Header', kind: '{}', mayLack: false }

/** What each action and record may look like. */
const forms = new Map<string, Field[][]>()
// A row ends only at a line break with something other than white space behind it, so an indented
// line carries on the row above, and the blank line before the records is part of a break. A
// continuation without its indentation would become a row of its own, and its fields would be
// lacking in the form above. `trim` takes the breaks off both ends of the text, so that no empty
// row comes first.
for (const row of rows.trim().split(/\n+(?=\S)/)) {
  // The names stand before the colon and the fields behind it; anything behind a second colon
  // would be dropped. `RetailerAccount/Balance:` has an empty list, which leaves the Header as
  // that action's one field.
  const [names = '', list = ''] = row.split(':')
  // Each match is one word of the list: the name, the signs of its kind, a question mark and the
  // value behind "=". All but the name may be absent, but their order is fixed. `Pax_Flag#=3`
  // gives Pax_Flag, "#" and 3, and `Host_Search!?` gives Host_Search, "!" and "?". Written as
  // `Amount?#`, a number would be read as text that may be left out. The hyphen is allowed in
  // names so that `-Header` comes through whole.
  const fields = Array.from(list.matchAll(/([-\w]+)([^\w\s?=]*)(\??)=?(\w*)/g), readField)
  // The mark counts only in the first place. Further on in the list it would be read as an
  // ordinary field of that name, which no request could do without.
  const sendsNone = fields[0]?.name === '-Header'
  // Names are parted by a comma and white space, which may be a line break with its indentation.
  // The row of the Header uses this: actions such as `Account/Logout` send the Header's fields
  // directly as their body, and so share one list with the record.
  for (const name of names.split(/,\s+/)) {
    // An action is a path with a slash and no space. `BusBooking/Blocking` is one.
    // `BusBooking/Blocking PAX_Details` has a space and means a record within that action, and
    // `PAX_Details` has no slash. Only a whole body can have a Header, so records must not count
    // as actions here.
    const isAction = /^\S+\/\S+$/.test(name)
    // The mark itself has to go, or `recordFault` would demand a field called `-Header`. As the
    // form then has no Header, a body that brings one along is refused as having an unexpected
    // field.
    const form = sendsNone ? fields.slice(1) : isAction ? [HEADER, ...fields] : fields
    // Rows of one name are kept in the order of the table, because the first that fits is taken.
    // `Trading/AddPassengerDetails` has four: Pax_Flag 3 with Productid 2, Pax_Flag 3 alone,
    // Productid 1 alone, and one without fixed values. A body with Pax_Flag 3 and Productid 1 thus
    // gets the second form and not the third. A row without fixed values fits any body, so it must
    // come last among its namesakes.
    forms.set(name, [...(forms.get(name) ?? []), form])
  }
}

/**
 * Skips the first entry of the match, which is the whole word, and names the groups behind it. As
 * a function declaration it is ready before the loop above runs, which a constant in this place
 * would not be.
 */
function readField([, name = '', kind = '', mark, value]: RegExpMatchArray): Field {
  // A group that found nothing holds an empty text. For the mark that means false. The value has
  // to become undefined, since `recordFault` takes anything else as a demand and would compare the
  // field with it, so that hardly any record would fit.
  return { name, kind, mayLack: Boolean(mark), value: value || undefined }
}

/**
 * Gives a value the mark that the table has for its kind: 12 gives "#", while "12" gives the empty
 * mark of text. Lists are recognised first because `typeof` calls them objects too. For the same
 * reason null gives "{}", which differs from "#" and "!" and so makes `recordFault` refuse null
 * for a number or a flag.
 */
const kindOf = (value: unknown) =>
  Array.isArray(value)
    ? '[]'
    : (({ number: '#', boolean: '!', object: '{}' } as Record<string, string>)[typeof value] ?? '')

/** What a strict server would not take of a request: a wrong kind of value, a field that lacks or is another request's. */
export function requestFault(action: string, body: Record<string, unknown>): string | undefined {
  // An action without a row gives undefined, which is also the answer for a request without fault.
  // A new action is therefore not checked at all until the table has a row for it.
  const own = forms.get(action)
  // The action is the first owner, so a row such as `HotelBooking/HotelBlocking PAX_Details` is
  // found for that record at any depth of the body.
  return own && recordFault(body, own, [action])
}

/** `owners`: the names of all that the record stands in, and its own. */
function recordFault(
  record: Record<string, unknown>,
  variants: Field[][],
  owners: string[],
): string | undefined {
  // Tells whether the record has all the fixed values of a form; a form without any fits every
  // record. They are compared as text because the table holds text, so Pax_Flag picks the same
  // form as 3 and as "3", and the check of its kind then refuses the text. An absent field is
  // compared as the text "undefined", which is none of the fixed values.
  const isMeant = (fields: Field[]) =>
    fields.every(({ name, value }) => value === undefined || String(record[name]) === value)
  // The form is chosen before its fields are checked, and the faults are then those of this form
  // alone. A top-up with the PaymentMode CASH may not have a BankName, although the form for
  // NETTRANSFER demands one.
  const fields = variants.find(isMeant)
  // Reached when all forms of the name have fixed values and none fits. A top-up with the
  // PaymentMode CARD ends here. So does an `InsuredDetail` without isUnderMedication, which is
  // therefore not reported as missing.
  if (!fields) return 'no form of it has such values'
  // Extra fields are looked for before missing ones, so a misspelt field is reported by the name
  // that was sent: `Email` instead of `EmailId` in `Account/CouponSignup` gives "Email is not
  // expected". Upper and lower case count. A key that is there with the value undefined counts
  // too, as `Object.keys` lists it.
  const unknown = Object.keys(record).find((name) => !fields.some((field) => field.name === name))
  if (unknown) return `${unknown} is not expected`
  // Goes through the fields in the order of the table, with an added Header before the rest, and
  // returns at the first fault. A request with several faults shows them one at a time, as each is
  // mended.
  for (const { name, kind, mayLack } of fields) {
    const value = record[name]
    // Missing means undefined; null is a value that was sent. The next step lets null pass except
    // for numbers and flags, which go on to the check of their kind. It puts a space in place of
    // the empty kind because every text includes the empty one, and without it a null text would
    // be treated like a null number.
    if (value === undefined && !mayLack) return `${name} is missing`
    // Only numbers and flags cannot be empty.
    if (value === undefined || (value === null && !'#!'.includes(kind || ' '))) continue
    // Nothing is converted: a field marked "#" refuses "500", and a text field refuses 500. The
    // mark "*" skips this comparison only. A record in such a field is still held against its form
    // below, as with `Payment_Gateway*` in `BusConfirmation/Ticketing`.
    if (kind !== '*' && kindOf(value) !== kind) return `${name} has the wrong kind of value`
    // Looks for a row under each owner's name, the outermost first, and then for one under the
    // plain name. In `BusBooking/Blocking` the passengers get the row `BusBooking/Blocking
    // PAX_Details`. In `FlightBooking/Blocking` no owner has such a row, so the plain
    // `PAX_Details` applies. If two owners had one, the outer would win.
    const inner = owners.map((owner) => forms.get(`${owner} ${name}`)).find(Boolean) ?? forms.get(name)
    // Makes a single record and a list of records alike: wrapping and then flattening by one level
    // turns a record into a list of one and leaves a list as it was. Entries of other kinds drop
    // out, so the texts in `Segment_Ids` are not checked.
    const records = [value].flat().filter((one): one is Record<string, unknown> => kindOf(one) === '{}')
    // Without a row for the field its content is not looked at. `cityArray{}` in a hotel request
    // has to be a record, but may hold any fields.
    for (const one of inner ? records : []) {
      // Goes one level down with the field's name added to the owners. That is how `address` gets
      // one form in `DoctorDetails` and another in `HomeBurglaryAddress`. The list is a new one
      // each time, so the name does not stay behind for the fields that follow.
      const fault = recordFault(one, inner!, [...owners, name])
      // The path to the fault is put together on the way back up, as each level sets its field's
      // name in front: "BlockingRequest: PAX_Details: Gender is missing". For a list it does not
      // tell which entry is meant.
      if (fault) return `${name}: ${fault}`
    }
  }
  // All fields have passed, with the records in them. One level up, undefined lets the loop go on
  // to the next record; at the top it means that the request is taken.
  return undefined
}
