import { expect, test } from 'vitest'
import type { Shell } from '@/shell/shell'
import { testClient } from '../test_client'
import { cities } from './cities'

const stay = {
  CheckInDate: '02/10/2027',
  CheckOutDate: '02/12/2027',
  HotelRoomDetails: [{ Adult_Count: 2, Child_Count: 1 }],
  TravelType: '0',
}

/** Both providers asked, one after the other. */
async function searchHotels(shell: Shell, name = 'Panaji') {
  const originalObject = cities.find((city) => city.name === name)!.entry
  const ask = async (ProviderId: number) =>
    (
      await shell.server.post<any>(
        'HotelSearch/Search',
        { ...stay, From: { originalObject }, ProviderId },
        { processId: 'search1' },
      )
    ).data
  const first = await ask(2)
  return { first, last: await ask(9) }
}

test('each provider adds to what a search has found; pages come sorted either way', async () => {
  const { shell } = testClient()
  const { first, last } = await searchHotels(shell)
  expect(first.FilterData.TotalResponseCount).toBeLessThan(250)
  expect([last.HotelDetails.length, last.FilterData.TotalResponseCount]).toEqual([100, 250])

  const page = async (LowerBound: number, SortingOrder: boolean, choice = '0^1^2^3^4^5$0^1^2^3^4^5$$$$$') => {
    const request = { LowerBound, ResultParPage: 100, SortingKey: 'price', SortingOrder }
    const { data } = await shell.server.post<any>(
      'HotelSearch/GetMoreHotels',
      { ...request, FilterString: `0$9999999$${choice}` },
      { processId: 'search1' },
    )
    return data
  }
  const prices = ({ HotelDetails }: { HotelDetails: { Total_Amount: number }[] }) =>
    HotelDetails.map(({ Total_Amount }) => Total_Amount)
  expect((await page(200, true)).HotelDetails).toHaveLength(50)
  const dearest = prices(await page(150, false))
  expect(dearest[0]).toBe(last.FilterData.MaxRate)
  expect(dearest).toEqual(dearest.toSorted((one, other) => other - one))
  const pools = await page(0, true, '4^5$0^1^2^3^4^5$$3$Baga$$')
  expect(pools.HotelDetails.length).toBeGreaterThan(2)
  for (const { Address, HotelFacilities } of pools.HotelDetails)
    expect([Address.endsWith('Baga'), HotelFacilities.some((one: any) => one.FacilityId === 3)]).toEqual([
      true,
      true,
    ])
})
