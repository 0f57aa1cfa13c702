/** A retailer account of the agency. */
export interface Retailer {
  RetailerID: string
  SubRetailerID: string
  OperatorID: string
}

interface WebSite {
  Name: string
  Address: string
}

interface BankAccount {
  BankName: string
  /** Address of the bank's logo; empty where there is none. */
  Logo: string
  AccountNumber: string
  IFSC: string
  Address: string
}

/** The operating company as the static pages show it. */
export interface CompanyDetails {
  CompanyName: string
  Email: string
  MobileNo: string
  Address: string
  Website: string
}

/**
 * What differs from one deployment to the next. One file below `deployments/` holds a whole record;
 * the environment variable DEPLOYMENT names the file at build time.
 */
export interface Deployment {
  /** As texts name it: "{agency}" in the list of words. */
  AgencyName: string
  /** Of the app: by it the booking server knows whether to ask for an update. */
  Appversion: string
  /** The products whose screens can be reached. */
  ProductMenu: Record<
    'Airline' | 'Hotel' | 'Bus' | 'Holidays' | 'VISA' | 'TravelInsurance' | 'TravelRequests',
    boolean
  >
  /** The providers that a hotel search asks, by inventory. */
  ThreadList: { B2C: Record<'Domestic' | 'International', Record<string, number[]>> }
  Api: string
  PGURL: string
  CallbackURL: string
  /** Host whose pages may report the result of a payment; that of `PGURL` when empty. */
  PaymentHost: string
  /** Payment type codes in the order in which their modes are offered; others are not. */
  PGMode: string[]
  /** The gateways' own checkouts. Modes of a gateway that lacks a setting here are not offered. */
  Checkouts: {
    HostedScript: string
    CardScript: string
    WebScript: string
    WebEnvironment: string
    /** The payment server's address for the web checkout's answer. */
    CallEasebuzzbackURL: string
  }
  PdfApi: string
  /** Where the airlines' logos lie; empty where there are none. */
  AirLineLog: string
  GetSettingsURL: string
  CompanyId: string
  /**
   * Default retailer of each country that may be chosen. India's is the home retailer; without it, the first of those in
   * the order of `config.ts`. A phone keeps that of the country that was chosen there, for up to a year: one that is
   * replaced has to take bookings as long.
   */
  Retailers: Record<string, Retailer>
  /**
   * Hosts of the partners that are told of the sales they bring, and the agency's accounts there. One without its host
   * is told nothing.
   */
  Partners: Record<
    'Wego' | 'WegoConversion' | 'Kayak' | 'KayakCode' | 'SkyscannerSource' | 'Affiliate' | 'AffiliateOffer',
    string
  >
  GoogleMetaRetailerID: string
  GoogleMetaSubRetailerID: string
  SuperUser: string
  SuperUserEmail: string
  AgentLoginUserName: string
  CompanyDetails: CompanyDetails
  BankAccounts: BankAccount[]
  /** Passphrase of the cipher shared with the booking server. */
  CipherKey: string
  /** The server keeps password digests in capital letters. */
  UpperCaseDigest: boolean
  /** Folder of the phone where the user finds documents. */
  DownloadFolder: string
  StorePage: string
  /** Where a booking's add-ons are sold: "/addON/val?" and the link's data follow. Empty for this client's own screen. */
  AddOnSite: string
  MapFrame: string
  /**
   * Hotels are shown on maps and looked for by place. `Tiles` holds "{x}", "{y}" and "{z}"; the address of a place is
   * put behind `Places`, which answers with a list of `lat`, `lon` and `display_name`. `Centre`: latitude and longitude.
   */
  Maps: { Tiles: string; Places: string; Centre: [number, number] }
  /** Without these sites there are no links to them. */
  HelpSite: string
  FeedbackSite: string
  /** Where travellers chat with the agency; without it no chat is offered. */
  ChatPage: string
  /** Where the pictures of the special fares lie, as "student.svg"; empty where there are none. */
  SpecialFarePictures: string
  /** Where the countries' flags lie, as "ae.svg"; empty where there are none. */
  FlagPictures: string
  /** The messenger's address and the number of the agency's visa experts there; without them no chat is offered. */
  VisaChat: { Address: string; Phone: string }
  /** Says how each airline wants names to be written; without it there is no link. */
  NameFormatPage: string
  /** Where travellers send the papers that a booking without a PAN of their own calls for. */
  DocumentsMail: string
  /** The agency's pages in social networks, and airlines' own sites: the home screen links to them. */
  SocialSites: WebSite[]
  AirlineSites: WebSite[]
  /** Scripts of the analytics and marketing services; none is loaded without an address. */
  TagManager: string
  MarketingScript: string
  MarketingWorker: string
  MarketingToken: string
  ShareLogo: string
}
