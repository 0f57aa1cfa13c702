/*
 * Tests hotel search and booking through the shell's server calls, against the agency of the test
 * client. The first test follows one search across both providers and then pages, sorts and
 * filters it. The second takes a room from the search through a price change, payment and listing
 * to its cancellation. Both rely on the process id 'search1', which ties later calls to the search
 * before them.
 */
import { expect, test } from 'vitest'
import type { Shell } from '@/shell/shell'
import { agent, testClient } from '../test_client'
import { cities } from './cities'

/**
 * Month first: two nights from 10 February 2027. Three guests in one room are one more than the
 * two that its price covers, so the plans include an extra charge.
 */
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
  // The calls must not run side by side: the first answer is expected to hold one provider's
  // hotels only, the second those of both.
  const first = await ask(2)
  return { first, last: await ask(9) }
}

test('each provider adds to what a search has found; pages come sorted either way', async () => {
  const { shell } = testClient({ strict: false })
  const { first, last } = await searchHotels(shell)
  expect(first.FilterData.TotalResponseCount).toBeLessThan(250)
  // Panaji has 250 hotels, of which an answer brings 100 at most.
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
  // Rows 150 to 249 are the end of the list. That the page starts with the highest price shows
  // that LowerBound counts from the cheapest even when the order is descending.
  const dearest = prices(await page(150, false))
  expect(dearest[0]).toBe(last.FilterData.MaxRate)
  expect(dearest).toEqual(dearest.toSorted((one, other) => other - one))
  const pools = await page(0, true, '4^5$0^1^2^3^4^5$$3$Baga$$')
  // The loop below would pass on an empty list, so there must be something to look at.
  expect(pools.HotelDetails.length).toBeGreaterThan(2)
  for (const { Address, HotelFacilities } of pools.HotelDetails)
    expect([Address.endsWith('Baga'), HotelFacilities.some((one: any) => one.FacilityId === 3)]).toEqual([
      true,
      true,
    ])
})

test('a room that became dearer is debited less its deal, listed, and given up at no cost', async () => {
  const { shell, agency } = testClient({ signedIn: agent, strict: false })
  const { last } = await searchHotels(shell)
  // Hotels that tell their plans later come with an empty HotelRatePlanDetails, and there would be
  // no plan to choose.
  const hotel = last.HotelDetails.find((one: any) => !one.GetRatePlanCallMandatory)
  const post = (action: string, body: object) =>
    shell.server.post<any>(action, body, { processId: 'search1', bearer: true })
  const { data: details } = await post('HotelSearch/HotelDetails', {
    HotelKey: hotel.Hotel_Key,
    SearchKey: last.Search_Key,
  })
  // The second plan is the ordinary room with breakfast. It exists for every hotel, since only
  // better rooms are left out at random, and its id 1011 does not end in 0, so money can come back
  // for it.
  const plan = hotel.HotelRatePlanDetails[1]
  const block = (Gross_Amount: number | string, PriceChangeFlag?: number) =>
    post('HotelBooking/HotelBlocking', {
      Gross_Amount,
      JI_SubRetailerID: '99',
      BlockingRequest: {
        Search_Key: last.Search_Key,
        Hotel_Key: details.Filler1,
        CouponCode: 'STAYMORE',
        PriceChangeFlag,
        RateplanId: plan.RateplanId,
        RoomTypeID: plan.RoomTypeID,
        Customer_Name: 'Asha Dearer',
        PAX_Details: [
          { RoomNo: 1, Passengertyp: 'Adult 1', Title: 'Ms', Firstname: 'Asha', lastName: 'Dearer' },
        ],
      },
    })
  // The guest's name adds 640.5 to the price, so the amount from the search no longer fits.
  const changed = await block(plan.Total_Amount)
  expect(changed).toMatchObject({ kind: 'refused', status: '33' })
  const total = (changed.data as any).Data.Filler1
  const { Booking_RefNo } = (await block(total, 1)).data
  const before = agency.world.balance('AGIN00042')
  const confirmed = await post('HotelConfirmation/Booking', { Booking_RefNo, Payment_Mode: 'PrePaid_Money' })
  expect(confirmed.data.Supplier_Refno).toMatch(/^HC/)
  // The total is text, but the subtraction comes first and makes it a number: 50000 - '3640.50' +
  // 400 is 46759.5. The 400 are the deal of STAYMORE.
  expect(agency.world.balance('AGIN00042')).toBeCloseTo(before - total + 400)

  // The period has to hold the agency's present day, when the booking is made; the stay itself
  // lies after it.
  const listed = async (Type: string) => {
    const { data } = await post('HotelHistory/History', {
      Type,
      FromDate: '07/10/2026',
      ToDate: '01/10/2027',
    })
    return data.HotelAvailableBookings.map((one: any) => one.Booking_RefNo)
  }
  expect(await listed('BOOKING_DATE_LIVE')).toContain(Booking_RefNo)
  const { data } = await post('HotelHistory/Cancellation', {
    lobjHotelCancellationRequest: { Booking_RefNo },
  })
  expect(data).toMatchObject({ Response_Header: { Status_Id: '11' }, CancellationPenalty: 0 })
  expect(agency.world.balance('AGIN00042')).toBeCloseTo(before)
  expect(await listed('BOOKING_DATE_CANCELLED')).toContain(Booking_RefNo)
})
