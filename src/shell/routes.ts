/*
 * Turns one table of addresses into the list of routes that a configuration allows. The rows are
 * written in groups by product, `group` makes `ScreenRoute` objects of them, and `activeRoutes`
 * keeps those whose switch is on together with those that name no product. Filtering leaves the
 * order as it is, which the rule of the first match depends on. `menuEntries` stands apart: it is
 * keyed by address and knows nothing of the switches, so a new address has to be entered there as
 * well if it should light the menu.
 */
import type { Config } from './config'

/**
 * Taken from the keys of the configuration, so that a group under a name without a switch does not
 * compile.
 */
type Product = keyof Config['ProductMenu']

/** One screen address: the template that it opens, and the product whose switch adds it. */
interface ScreenRoute {
  /**
   * A piece with a colon stands for whatever the address holds there. '/flights/:MetaSearch' needs
   * that piece, which is why the bare '/flights' has a row of its own.
   */
  path: string
  template: string
  product?: Product
}

/**
 * Puts one product on many pairs: group('Bus', [['/BusSearch', 'BusSearch']]) gives [{ path:
 * '/BusSearch', template: 'BusSearch', product: 'Bus' }]. Rows grouped under undefined pass
 * `activeRoutes` whatever the switches say.
 */
const group = (product: Product | undefined, rows: [path: string, template: string][]): ScreenRoute[] =>
  rows.map(([path, template]) => ({ path, template, product }))

/** Every address of the client. The first match wins; letter case counts. */
const screenRoutes: ScreenRoute[] = [
  ...group('Hotel', [
    ['/HotelSearch', 'HotelSearch'],
    ['/HotelSearchNew', 'HotelSearchNew'],
    ['/HotelBooking', 'HotelBooking'],
    ['/HotelConfirmation', 'HotelConfirmation'],
    ['/HotelHistory', 'HotelHistory'],
  ]),
  ...group('Airline', [
    ['/', 'Home'],
    ['/home', 'Home'],
    ['/BlogSearch', 'BlogSearch'],
    ['/flights', 'FlightSearch'],
    ['/flights/:MetaSearch', 'FlightSearch'],
    ['/FlightSearchNew', 'FlightSearchNew'],
    ['/FlightBooking', 'FlightBooking'],
    ['/FlightBooking/:MetaSearch', 'FlightBooking'],
    ['/FlightConfirmation', 'FlightConfirmation'],
    ['/FlightConfirmation/:MetaSearch', 'FlightConfirmation'],
    ['/paymentfailure', 'FlightConfirmation'],
  ]),
  ...group('Bus', [
    ['/BusSearch', 'BusSearch'],
    ['/BusBooking', 'BusBooking'],
    ['/BusConfirmation', 'BusConfirmation'],
    ['/BusHistory', 'BusHistory'],
  ]),
  ...group('VISA', [
    ['/visa', 'VisaSearch'],
    ['/visa/:MetaSearch', 'VisaSearch'],
    ['/VisaBooking', 'VisaBooking'],
    ['/VisaBooking/:MetaSearch', 'VisaBooking'],
    ['/VisaConfirmation', 'VisaConfirmation'],
    ['/VisaConfirmation/:MetaSearch', 'VisaConfirmation'],
  ]),
  ...group('Holidays', [
    ['/Package', 'Packages'],
    ['/Listing', 'Listing'],
    ['/Enquiry', 'HolidayEnquiry'],
  ]),
  ...group(undefined, [
    ['/RetailerMarkup', 'RetailerMarkup'],
    ['/TopupRequest', 'TopupRequest'],
    ['/AccountBalance', 'AccountBalance'],
    ['/Statement', 'Statement'],
    ['/History', 'RetailerHistory'],
    ['/SubRetailer', 'SubRetailer'],
    ['/Operator', 'Operator'],
    ['/MyProfile', 'MyProfile'],
    ['/Payment', 'Payment'],
    ['/PrivacyPolicy', 'PrivacyPolicy'],
    ['/Terms', 'TermsConditions'],
    ['/aboutus', 'About'],
    ['/BookingandRefundPolicy', 'Cancellationpolicy'],
    ['/Bankdetails', 'Bankdetails'],
    ['/PaymentSecurity', 'PaymentSecurity'],
    ['/Contact', 'Contact'],
    ['/Offers', 'Offers'],
    ['/Offers/:Promo', 'Offers'],
    ['/Disclaimer', 'Disclaimer'],
    ['/FeedBack', 'FeedBack'],
    ['/TravelRequest', 'TravelRequest'],
    ['/HotelTravelRequest', 'HotelTravelRequest'],
    ['/Introduction', 'Introduction'],
    ['/CookiePolicy', 'CookiesPolicy'],
    ['/PaymentCollection', 'PaymentCollection'],
    ['/GroupBooking', 'GroupBooking'],
    ['/addon', 'AddOn'],
    ['/addON', 'AddOn'],
    ['/addon/:MetaSearch', 'AddOn'],
    ['/addON/:MetaSearch', 'AddOn'],
    ['/GetIP', 'GetIP'],
    ['/PaymentCollection/:PaymentLinkInfo', 'PaymentCollection'],
    ['/CorporateSignup', 'CorporateSignup'],
    ['/WidgetSearch', 'WidgetSearch'],
    ['/DeactivateAccount', 'DeactivateAccount'],
    ['/oops', 'oops'],
  ]),
]

/**
 * What `menuEntries` can give. An address without an entry, such as '/visa', gives undefined, so
 * readers have to expect that no product is lit.
 */
export type ProductEntry = 'flight' | 'hotel' | 'bus' | 'holiday'

/** The product's entry in the menu that a screen lights. */
export const menuEntries: Record<string, ProductEntry | undefined> = {
  '/flights': 'flight',
  '/FlightBooking': 'flight',
  '/FlightConfirmation': 'flight',
  '/History': 'flight',
  '/HotelSearch': 'hotel',
  '/HotelBooking': 'hotel',
  '/HotelConfirmation': 'hotel',
  '/HotelHistory': 'hotel',
  '/BusSearch': 'bus',
  '/BusBooking': 'bus',
  '/BusConfirmation': 'bus',
  '/BusHistory': 'bus',
  '/Package': 'holiday',
  '/Listing': 'holiday',
  '/Enquiry': 'holiday',
}

/** The routes of the products that are switched on. */
export const activeRoutes = (switches: Config['ProductMenu']) =>
  screenRoutes.filter((route) => !route.product || switches[route.product])
