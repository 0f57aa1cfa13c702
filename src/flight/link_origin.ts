import type { Root } from '@/shell/root'

/** What the record of a booking keeps of the link that the traveller came by. */
export interface LinkOrigin {
  MetaSearchFlag: 1
  /** On whose account it is made. */
  MetaSearchRetailer_Id: string
  MetaSearchSubRetailer_Id: string
  /** The partner as the server knows it (`MetaURLType`). */
  Meta_URLType: string | number
  /** Wego's id of the traveller's click, or Kayak's; empty for all others. */
  wego_click_id: string
  skyscanner_click_id: string
  /** Where Wego and Kayak want to be told of a sale; empty for all others. */
  WegoIMGStr: string
  /** A flight-search engine's link: there are no deals on such a booking. */
  IsGoogleMeta: boolean
  /** Some partners send their travellers for one flight only. */
  ShowChangeFlight: boolean
}

/** From now on requests are made on the account on which the link's booking is, whoever is signed in. */
export function actForPartner(
  root: Root,
  { MetaSearchFlag, MetaSearchRetailer_Id = '', MetaSearchSubRetailer_Id = '' }: Partial<LinkOrigin>,
) {
  if (MetaSearchFlag !== 1) return
  const retailer = { RetailerID: MetaSearchRetailer_Id, SubRetailerID: MetaSearchSubRetailer_Id }
  root.actingRetailer = retailer
  Object.assign(root.Config.B2CRetailer, retailer)
}
