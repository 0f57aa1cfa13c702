/*
 * Describes each address of the client in one row: the template it opens, who has it, and what the
 * header and the side menu show for it. The table is plain data, built without a configuration;
 * conditions that depend on one are kept as a product key or as a function to be called later.
 * `screenTitle` reads the same rows and compares only the first piece of the path, so 'flights'
 * finds '/flights/:MetaSearch?' and gives 'FLIGHT'. It expects its name in lower case: 'BusSearch'
 * finds nothing and gives an empty title, as does a row without a title.
 */
import { maySignUp, type Config } from './config'

/**
 * The entry is set row by row and does not follow from the product. '/History' has no product and
 * still lights 'flight', while the VISA and TravelInsurance rows have a product but no entry,
 * since there is no value for them here.
 */
export type ProductEntry = 'flight' | 'hotel' | 'bus' | 'holiday'

/**
 * The type of `path` demands a leading slash, and `screenTitle` relies on it: '/flights' splits
 * into '' and 'flights', so the piece at index 1 exists, and for '/' it is the empty string. A
 * template is no key, because several rows may share one: 'Home' serves '/' under the title
 * 'FLIGHT' and '/home' under 'DASHBOARD'. A question mark after a parameter makes it optional, so
 * a single row covers the address with and without it.
 */
interface Screen {
  /** Its address; letter case counts, unless `anyCase` says otherwise. */
  path: `/${string}`
  /**
   * Either true or left out. It lets a single row answer to '/addon' and '/addON' alike, where
   * otherwise each spelling would need its own. The title does not depend on it, since
   * `screenTitle` lowers the path of every row before it compares.
   */
  anyCase?: true
  /** Its file in `Templates/App/`. Without that file the address is not available yet. */
  template: string
  /** The product whose switch adds it; every client has the others. */
  product?: keyof Config['ProductMenu']
  /** Whether this agency has it otherwise. */
  isOffered?: (config: Config) => boolean
  /** What the header says at first. */
  title?: string
  /** The product's entry in the side menu that it lights. */
  menu?: ProductEntry
  /** Part of the agents' back office: nobody else opens it, and it asks the agency for nothing before. */
  agentsOnly?: true
}

/** Every screen of the client. */
export const screens: Screen[] = [
  { path: '/HotelSearch', template: 'HotelSearch', product: 'Hotel', title: 'HOTEL', menu: 'hotel' },
  { path: '/HotelSearchNew', template: 'HotelSearchNew', product: 'Hotel' },
  { path: '/HotelBooking', template: 'HotelBooking', product: 'Hotel', title: 'HOTEL', menu: 'hotel' },
  {
    path: '/HotelConfirmation',
    template: 'HotelConfirmation',
    product: 'Hotel',
    title: 'HOTEL',
    menu: 'hotel',
  },
  { path: '/HotelHistory', template: 'HotelHistory', product: 'Hotel', title: 'HOTEL', menu: 'hotel' },

  { path: '/', template: 'Home', title: 'FLIGHT' },
  { path: '/home', template: 'Home', title: 'DASHBOARD' },
  // "Know Your Refund" lies over it.
  { path: '/refund=kyr', anyCase: true, template: 'Home', product: 'Airline', title: 'DASHBOARD' },
  { path: '/BlogSearch', template: 'BlogSearch', product: 'Airline' },
  {
    path: '/flights/:MetaSearch?',
    template: 'FlightSearch',
    product: 'Airline',
    title: 'FLIGHT',
    menu: 'flight',
  },
  { path: '/FlightSearchNew', template: 'FlightSearchNew', product: 'Airline' },
  {
    path: '/FlightBooking/:MetaSearch?',
    template: 'FlightBooking',
    product: 'Airline',
    title: 'FLIGHT',
    menu: 'flight',
  },
  {
    path: '/FlightConfirmation/:MetaSearch?',
    template: 'FlightConfirmation',
    product: 'Airline',
    title: 'FLIGHT',
    menu: 'flight',
  },
  { path: '/paymentfailure', template: 'FlightConfirmation', product: 'Airline', title: 'FLIGHT' },

  { path: '/BusSearch', template: 'BusSearch', product: 'Bus', title: 'BUS', menu: 'bus' },
  { path: '/BusBooking', template: 'BusBooking', product: 'Bus', title: 'BUS', menu: 'bus' },
  { path: '/BusConfirmation', template: 'BusConfirmation', product: 'Bus', title: 'BUS', menu: 'bus' },
  { path: '/BusHistory', template: 'BusHistory', product: 'Bus', title: 'BUS', menu: 'bus' },

  { path: '/visa/:MetaSearch?', template: 'VisaSearch', product: 'VISA', title: 'VISA' },
  { path: '/VisaBooking/:MetaSearch?', template: 'VisaBooking', product: 'VISA', title: 'VISA' },
  { path: '/VisaConfirmation/:MetaSearch?', template: 'VisaConfirmation', product: 'VISA', title: 'VISA' },

  { path: '/InsuranceSearch', template: 'InsuranceSearch', product: 'TravelInsurance', title: 'INSURANCE' },
  { path: '/InsurancePremium', template: 'InsurancePremium', product: 'TravelInsurance', title: 'INSURANCE' },
  { path: '/InsuranceBooking', template: 'InsuranceBooking', product: 'TravelInsurance', title: 'INSURANCE' },
  {
    path: '/InsuranceConfirmation',
    template: 'InsuranceConfirmation',
    product: 'TravelInsurance',
    title: 'INSURANCE',
  },

  { path: '/Package', template: 'Packages', product: 'Holidays', title: 'HOLIDAYS', menu: 'holiday' },
  { path: '/Listing', template: 'Listing', product: 'Holidays', title: 'HOLIDAYS', menu: 'holiday' },
  { path: '/Enquiry', template: 'HolidayEnquiry', product: 'Holidays', title: 'HOLIDAYS', menu: 'holiday' },

  {
    path: '/TravelRequest',
    template: 'TravelRequest',
    product: 'TravelRequests',
    title: 'TRAVEL REQUEST',
    agentsOnly: true,
  },
  {
    path: '/HotelTravelRequest',
    template: 'HotelTravelRequest',
    product: 'TravelRequests',
    title: 'HOTEL REQUEST',
    agentsOnly: true,
  },

  { path: '/RetailerMarkup', template: 'RetailerMarkup', title: 'MARK-UP', agentsOnly: true },
  { path: '/TopupRequest', template: 'TopupRequest', title: 'TOPUP', agentsOnly: true },
  { path: '/AccountBalance', template: 'AccountBalance', title: 'ACCOUNT BALANCE', agentsOnly: true },
  { path: '/Statement', template: 'Statement', title: 'ACCOUNT STATEMENT', agentsOnly: true },
  { path: '/History', template: 'RetailerHistory', title: 'HISTORY', menu: 'flight' },
  { path: '/FlightHistory', template: 'RetailerHistory', title: 'HISTORY', menu: 'flight' },
  { path: '/SubRetailer', template: 'SubRetailer', title: 'SUBCORPORATE', agentsOnly: true },
  { path: '/Operator', template: 'Operator', title: 'USER CREATION', agentsOnly: true },
  { path: '/MyProfile', template: 'MyProfile', title: 'MY PROFILE' },
  { path: '/Payment', template: 'Payment' },
  { path: '/PrivacyPolicy', template: 'PrivacyPolicy', title: 'PRIVACY POLICY' },
  { path: '/Terms', template: 'TermsConditions', title: 'TERMS OF USE' },
  { path: '/aboutus', template: 'About', title: 'ABOUT US' },
  { path: '/BookingandRefundPolicy', template: 'Cancellationpolicy', title: 'BOOKING & REFUND POLICY' },
  { path: '/Bankdetails', template: 'Bankdetails', title: 'BANK DETAILS' },
  { path: '/PaymentSecurity', template: 'PaymentSecurity', title: 'PAYMENT SECURITY' },
  { path: '/Contact', template: 'Contact', title: 'CONTACT US' },
  { path: '/Offers/:Promo?', template: 'Offers', product: 'Airline', title: 'OFFERS' },
  { path: '/Disclaimer', template: 'Disclaimer', title: 'DISCLAIMER' },
  { path: '/FeedBack', template: 'FeedBack', title: 'FEEDBACK' },
  { path: '/Introduction', template: 'Introduction' },
  { path: '/CookiePolicy', template: 'CookiesPolicy', title: 'COOKIE POLICY' },
  {
    path: '/PaymentCollection/:PaymentLinkInfo?',
    template: 'PaymentCollection',
    title: 'PAYMENT COLLECTION',
  },
  { path: '/GroupBooking', template: 'GroupBooking', product: 'Airline', title: 'REQUEST GROUP BOOKING' },
  { path: '/addon/:MetaSearch?', anyCase: true, template: 'AddOn', product: 'Airline' },
  { path: '/GetIP', template: 'GetIP' },
  {
    path: '/CorporateSignup',
    template: 'CorporateSignup',
    title: 'CORPORATE SIGNUP',
    // The row names no product, so this function alone carries its condition. It is a function
    // because the table is built when the module loads, before there is a configuration to ask;
    // whoever reads the table has to call it with the current one.
    isOffered: (config) => maySignUp(config, 'agent'),
  },
  { path: '/WidgetSearch', template: 'WidgetSearch' },
  { path: '/DeactivateAccount', template: 'DeactivateAccount', title: 'DEACTIVATE ACCOUNT' },
  { path: '/oops', template: 'oops' },
]

/** The header's title at an address whose first piece, in lower case, is the name. */
export const screenTitle = (name: string) =>
  screens.find(({ path }) => path.split('/')[1]!.toLowerCase() === name)?.title ?? ''
