import { parseJson, writeRecord } from '@/platform/storage'
import { toList } from '@/shell/outside_values'
import { Controller, Latest } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { TravelType } from '../search_form/search_criteria'

/** A row of the agency's promotions. The offer screen reads the texts of the stored rows. */
export interface PromotionRow {
  /** "1" a banner among the flights, "2" a coupon. */
  SearchFlag: string
  /** 13 domestic, 14 international, 0 both. */
  BillerID: number
  ImagePath: string
  PromoCode: string
  PromoShortDesc: string
  PromoName: string
}

interface Coupon {
  Promocode: string
  PromoDesc: string
  Image: string
  PromoName: string
}

/** Where the offer screen finds the promotions. */
export const BANNER_KEY = 'Banner'

/** The promotions of a search: banners between the flights and coupons above them. */
export class ResultBanners extends Controller {
  /** Pictures by the position of the flight that they stand above. */
  BannerImageArray: { Image: string; BannerIndex: number }[] = []
  CouponArray: Coupon[] = []
  private readonly latest = new Latest()

  constructor(private readonly shell: Shell) {
    super()
  }

  async GetSearchBanner(travelType: TravelType, processId: string) {
    this.BannerImageArray = []
    this.CouponArray = []
    const outcome = await this.latest.of(
      this.shell.server.post<string>(
        'Trading/GetSearchBanner',
        {},
        { processId, header: 'bare', gzip: true },
      ),
    )
    if (outcome?.kind !== 'success') return
    const rows = toList(parseJson<{ Table1?: PromotionRow[] }>(outcome.data)?.Table1)
    writeRecord(this.shell.platform.local, BANNER_KEY, rows)
    this.BannerImageArray = bannersOf(rows, travelType)
    this.CouponArray = couponsOf(rows, travelType)
  }

  /** The picture above the flight at a position of the list. */
  BindBannerImage(position: number) {
    return this.BannerImageArray.find(({ BannerIndex }) => BannerIndex === position)?.Image
  }

  /** A picture that can't be loaded leaves no gap. */
  removeBanner(position: number) {
    this.BannerImageArray = this.BannerImageArray.filter(({ BannerIndex }) => BannerIndex !== position)
  }
}

const billerOf = (travelType: TravelType) => (travelType === 'DOMESTIC' ? 13 : 14)

/** The gaps between banners grow down the list. One for both kinds of trip keeps its place abroad, unseen. */
export function bannersOf(rows: PromotionRow[], travelType: TravelType) {
  const biller = billerOf(travelType)
  return rows
    .filter(({ SearchFlag, BillerID }) => SearchFlag === '1' && (BillerID === biller || BillerID === 0))
    .map(({ ImagePath, BillerID }, index) => ({
      Image: ImagePath,
      BannerIndex: (index + 2) * (index + 3) - 3,
      shown: travelType === 'DOMESTIC' || BillerID === biller,
    }))
    .filter(({ shown }) => shown)
    .map(({ Image, BannerIndex }) => ({ Image, BannerIndex }))
}

/** The strip has room for five; the agency's rows from the fourteenth on are shown whatever comes before. */
export const couponsOf = (rows: PromotionRow[], travelType: TravelType): Coupon[] =>
  rows
    .filter(
      ({ SearchFlag, BillerID }) =>
        SearchFlag === '2' &&
        (BillerID === billerOf(travelType) || (BillerID === 0 && travelType === 'DOMESTIC')),
    )
    .map(({ PromoCode, PromoShortDesc, ImagePath, PromoName }) => ({
      Promocode: PromoCode,
      PromoDesc: PromoShortDesc,
      Image: ImagePath,
      PromoName,
    }))
    .filter((_, index) => index < 5 || index >= 13)
