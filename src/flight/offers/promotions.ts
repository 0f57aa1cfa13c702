/** One of the agency's promotions, as server and results screen hand it over. */
export interface Promotion {
  PromoName: string
  /** "1" for flights; text or number. */
  Productid: string | number
  /** 1 while it runs; text or number. */
  Status: string | number
  PromoShortDesc: string
  ImagePath: string
  BookingPeriod?: string | null
  TravelPeriod?: string | null
  PromoCode?: string | null
  /** Formatted texts. */
  Abouttheoffer?: string | null
  Terms?: string | null
}

/**
 * What an offer screen shows the first of: the promotions of that name among those that came with the last search, or,
 * before any search, whatever flight promotions the server answers.
 */
export const findPromotions = (
  stored: readonly Promotion[] | null,
  answered: readonly Promotion[],
  name: string,
): Promotion[] =>
  stored
    ? stored.filter(({ PromoName }) => PromoName === name)
    : answered.filter(({ Productid, Status }) => String(Productid) === '1' && String(Status) === '1')

/** Whether there is something to read, not just dashes or blanks. */
export const ShowHideBox = (text: string | null | undefined) => /[a-z\d]/i.test(text ?? '')
