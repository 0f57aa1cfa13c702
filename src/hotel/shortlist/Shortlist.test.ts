/*
 * Runs the shortlist through an opened search with recorded requests, messages, windows and files.
 * The first test follows one list through mail, SMS, messenger and PDF, so its steps depend on
 * each other: the indexes into what was sent and told count from the start of the test. The second
 * covers the places that distances are measured from.
 */
import { expect, test } from 'vitest'
import { agent } from '../../../standin/test_client'
import { openSearch } from '../hotel_fixture'

test('a shortlist is sent with the prices to pay, and never says what was added to them', async () => {
  const { screen, results, search, sent, told, phone } = openSearch({ signedIn: agent })
  await search('Udaipur')
  const { shortlist } = screen
  const [one, other] = results.page.hotels as [
    (typeof results.page.hotels)[0],
    (typeof results.page.hotels)[0],
  ]
  shortlist.toggle(one)
  shortlist.toggle(other)
  shortlist.Mail_Markup = '100'
  // The general 100 applies to both hotels and this 23 only to the first, hence 123 and 100 below.
  shortlist.AddMarkup[one.HotelId] = '23'
  shortlist.writeMail()
  await shortlist.fnSendMail()
  const { Content, Email } = sent('Trading/Shareicket')[0]!
  expect(Email).toBe(agent.user.EmailID)
  const amount = (value: number) => value.toLocaleString('en-US', { minimumFractionDigits: 2 })
  expect(Content).toContain(`₹ ${amount(one.Total_Amount + 123)}`)
  expect(Content).toContain(`₹ ${amount(other.Total_Amount + 100)}`)
  // Searches the whole document in either case, so even a style class with that word would fail.
  expect(Content).not.toMatch(/markup/i)

  // Two hotels are still chosen, so this is refused and sends nothing; the SMS after the toggle is
  // request 1.
  shortlist.writeSms()
  expect(told()).toEqual(['Email Sent Successfully !', 'Please Select Any One Hotel'])
  shortlist.toggle(other)
  shortlist.writeSms()
  shortlist.SMSMobileNumber = '9840000009'
  await shortlist.fnSendSMS()
  expect(sent('Trading/Shareicket')[1]).toMatchObject({
    MobileNo: '9840000009',
    Content: expect.stringContaining(`Fare : Rs${(one.Total_Amount + 123).toFixed(2)}, 1 Room / 1 Night`),
  })
  shortlist.openMessenger()
  expect(new URL(phone.windows[0]!.address).searchParams.get('text')).toContain(one.HotelName)
  await shortlist.saveOffers()
  expect([...phone.files.keys()]).toEqual(['Download/Udaipur.pdf'])
  // A search with another process id starts with an empty list.
  await search('Jaipur')
  expect(shortlist.hotels).toEqual([])
})

test('distances are told from three places at most, and none from one that the map does not know', async () => {
  const { screen, results, search, told } = openSearch()
  await search('Udaipur')
  const { shortlist } = screen
  // A hotel without a position gets no distances at all.
  const hotel = results.page.hotels.find(({ Latitude }) => Latitude !== null)!
  await shortlist.FilterByDistance('Airport Road')
  expect([shortlist.FilterHotelLocation, told()]).toEqual([[], ['Failed: Airport Road']])
  // Elsewhere comes fourth and is turned away before the map is asked.
  for (const place of ['City Palace', 'Lake Pichola', 'Fateh Sagar', 'Elsewhere'])
    await shortlist.FilterByDistance(place)
  const distances = shortlist.distancesOf(hotel).map(({ Kilometers }) => Kilometers)
  expect(distances).toHaveLength(3)
  // toSorted copies; sorting in place would compare the list with itself.
  expect(distances).toEqual(distances.toSorted((one, other) => one - other))
})
