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
  /** The booking server: the name of an action follows, so it ends in "/". */
  Api: string
  /** The payment server's page to which payments are posted, in a window over the client. */
  PGURL: string
  /** Where the card checkout of a web site brings its answer: the payment's id follows. An app does without. */
  CallbackURL: string
  /** Host whose pages may report the result of a payment; that of `PGURL` when empty. */
  PaymentHost: string
  /** Payment type codes in the order in which their modes are offered; others are not. */
  PGMode: string[]
  /** The gateways' own checkouts, by the addresses of their scripts. Modes of one that lacks a setting are not offered. */
  Checkouts: {
    HostedScript: string
    /** For a web site: an app opens the phone's own card checkout. */
    CardScript: string
    WebScript: string
    /** The web checkout's name for its live or its test system. */
    WebEnvironment: string
    /** The payment server's address for the web checkout's answer. */
    CallEasebuzzbackURL: string
  }
  /** The service that makes PDFs of tickets and offers. */
  PdfApi: string
  /** Where the airlines' logos lie, as "6E.svg"; empty where there are none. */
  AirLineLog: string
  /** Home page of the agency's web site, which always begins in the home country. An app does without. */
  GetSettingsURL: string
  /** The agency's number at the booking server, which every request carries. */
  CompanyId: string
  /**
   * Default retailer of each country that may be chosen. The first one's country is the agency's own: there a new client
   * begins, in that country's language. A phone keeps the retailer of the country that was chosen on it for up to a year:
   * one that is replaced has to take bookings as long.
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
  /** The retailer on whose account whoever comes by a flight-search engine's link books. */
  GoogleMetaRetailerID: string
  GoogleMetaSubRetailerID: string
  /**
   * The agency's own mobile number and mail address: flights are priced under them for guests who have not typed theirs
   * yet. The bookings of a user with that number are many, and listed only when asked for.
   */
  SuperUser: string
  SuperUserEmail: string
  /** Mobile number that logs in as an agent's, whichever login it is typed into; empty for none. */
  AgentLoginUserName: string
  CompanyDetails: CompanyDetails
  BankAccounts: BankAccount[]
  /** Passphrase of the cipher shared with the booking server. */
  CipherKey: string
  /** The server keeps password digests in capital letters. */
  UpperCaseDigest: boolean
  /** Folder of the phone where the user finds documents. */
  DownloadFolder: string
  /** The app's page in the phone's store, which opens for an update. */
  StorePage: string
  /** Where a booking's add-ons are sold: "/addON/val?" and the link's data follow. Empty for this client's own screen. */
  AddOnSite: string
  /** A page that shows where the agency is, for "Contact Us"; without it there is no map. */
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
  /**
   * The messenger's address, through which hotels and buses are sent, too, and the number of the agency's visa experts
   * there. Without the address neither is offered, without the number no chat.
   */
  VisaChat: { Address: string; Phone: string }
  /** Says how each airline wants names to be written; without it there is no link. */
  NameFormatPage: string
  /** Where travellers send the papers that a booking without a PAN of their own calls for. */
  DocumentsMail: string
  /** The agency's pages in social networks, and airlines' own sites: the home screen links to them. */
  SocialSites: WebSite[]
  AirlineSites: WebSite[]
  /**
   * Scripts of the analytics and marketing services, and the worker of their push messages with its token; none is loaded
   * without an address.
   */
  TagManager: string
  MarketingScript: string
  MarketingWorker: string
  MarketingToken: string
  /** The agency's logo by its whole address, for hotels that are sent and for the card checkout. */
  ShareLogo: string
}
