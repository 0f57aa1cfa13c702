/*
 * Pins which promotion rows become banners or coupons, and at which list positions, for domestic
 * and international searches.
 */
import { expect, test } from 'vitest'
import { bannersOf, couponsOf, type PromotionRow } from './ResultBanners'

const rows = (SearchFlag: string, ...billers: number[]) =>
  billers.map((BillerID, index) => ({ SearchFlag, BillerID, ImagePath: `${index}` }) as PromotionRow)
const positions = (banners: { BannerIndex: number }[]) => banners.map(({ BannerIndex }) => BannerIndex)

test('banners stand ever further apart', () => {
  // The coupon row and the row for 14 drop out before positions are counted, leaving indexes 0 to
  // 4.
  const five = bannersOf([...rows('2', 13), ...rows('1', 13, 0, 14, 13, 13, 13)], 'DOMESTIC')
  expect(positions(five)).toEqual([3, 9, 17, 27, 39])
})

// The row for 0 uses up index 0, position 3, before it is hidden; the next gets 3 * 4 - 3 = 9.
test('abroad, a banner for every kind of trip leaves its place empty', () =>
  expect(bannersOf(rows('1', 0, 14), 'INTERNATIONAL')).toEqual([{ Image: '1', BannerIndex: 9 }]))

test('of twenty coupons the sixth to the thirteenth are left out', () => {
  const coupons = couponsOf(rows('2', ...Array<number>(20).fill(13)), 'DOMESTIC')
  expect(coupons.map(({ Image }) => Number(Image) + 1)).toEqual([1, 2, 3, 4, 5, 14, 15, 16, 17, 18, 19, 20])
  expect(couponsOf(rows('2', 0, 13), 'INTERNATIONAL')).toEqual([])
})
