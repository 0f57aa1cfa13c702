import { reactive } from 'vue'
import type { CompanyDetails, Retailer } from './deployment'
import type { Config, Language } from './config'
import type { GstDetails, UserRecord } from './user_record'

export interface Product {
  ProductID: string
  ProductName: string
  AccessFlag: string
}

export interface TickerRow {
  ProductId: string
  MType: number
  Message: string
}

export interface BannerRow {
  Productid: string
  Status: number
  PromoName: string
  ImagePath: string
  Tittle: string
}

/** The state that the shell shares with every screen. Built anew at every start. */
export function createRoot(Config: Config) {
  return reactive({
    Config,

    /** The pre-loader stands over the screen: `shell.hold` keeps it there. */
    ShowPreLoader: false,
    /** The next page is on its way. */
    isLeaving: false,
    /** It has been, perhaps in vain: what this one says of an order may be out of date, as after its payment. */
    wasLeft: false,
    /** A payment is under way on this screen; "received" once the money is given and only being checked. */
    paying: '' as '' | 'begun' | 'received',
    AlertShown: false,
    /** Title and second line of the header. */
    ModuleName: '',
    ModuleDetail: '',
    menuOpen: false,
    /** "Know Your Refund" lies over the screen. */
    refundOpen: false,
    /** The booking that it is about, where that is known. */
    refundOf: null as { RefNo: string; MobileNumber: string } | null,
    /** The dialog "Top Offers" lies over the screen. */
    TopOffers: false,
    /** Stands in place of the screen: an order of another login, which leads to it. */
    othersOrder: null as { readonly state: string | null; login(): void } | null,
    /** A tap on the title changes the search of the open screen. */
    OpenModifySearch: null as (() => void) | null,

    UserInfo: null as UserRecord | null,
    /** GST details that an agent or a guest gave on this page; a customer's stand in the profile. */
    GSTInfo: null as GstDetails | null,
    /** Whose account requests are made on while a partner's booking is open. */
    actingRetailer: null as Omit<Retailer, 'OperatorID'> | null,
    DefenceFlag: Config.B2CDefence,
    Product: undefined as Product[] | undefined,

    SelectedCountry: 'IN',
    SelectedCountryImg: '',
    CountryCurrency: '',
    CurrencySymbol: '₹',
    SelectLag_id: undefined as string | undefined,
    SelectedLanguage: '',
    LanguageData: [] as Language[],
    MobileCode: '91',
    DisableCountry: false,

    /** The agency's own; the built-in table stands until it has come. */
    CountryList: undefined as { CountryCode: string; CountryName: string }[] | undefined,
    /** From the settings call. */
    CompanyDetails: undefined as CompanyDetails | undefined,
    TickerMessage: [] as TickerRow[],
    BannerData: [] as BannerRow[],
  })
}

export type Root = ReturnType<typeof createRoot>
