/*
 * Checks how maximumFare picks among the rules: one that names the city beats one for its state or
 * country, which beats the one for all others. Chennai and Dubai belong to different markets, in
 * which different kinds of rows count.
 */
import { expect, test } from 'vitest'
import { cities } from '../../../standin/hotel/cities'
import { maximumFare } from './hotel_policy'

const row = (Cityflag: string, GroupId: string, CityList: string, Fare: number) => ({
  Cityflag,
  GroupId,
  CityList,
  Fare,
})
const cityNamed = (name: string) => cities.find((city) => city.name === name)!.entry
const chennai = cityNamed('Chennai')
const dubai = cityNamed('Dubai')
const id = String(chennai.CityId)
const others = row('1', '1', '', 1000)

// Within one rank the later row holds: state with 5 and country with 6 both rank 2, so Dubai gets
// 6. A row of kind 1 counts only for home cities, which leaves Dubai with 0.
test.each([
  [
    'its own rule, whatever follows',
    chennai,
    [row('1', '2', `7,${id}`, 3000), row('3', '2', id, 2000), others],
    3000,
  ],
  ['that of its state', chennai, [row('3', '2', id, 2000), others], 2000],
  [
    'that for all others, the last of two',
    chennai,
    [others, row('1', '2', '7', 3000), row('1', '1', '', 1200)],
    1200,
  ],
  ['none of another market', dubai, [others], 0],
  [
    'the later one of state and country',
    dubai,
    [row('5', '', `${dubai.StateId}`, 5), row('2', '', 'AE', 6)],
    6,
  ],
  ['the foreign one for all others', dubai, [row('2', '', 'GB', 6), row('4', '4', '', 7)], 7],
  ['none', chennai, [], 0],
])('a city has %s', (_, city, rows, fare) => expect(maximumFare(rows, city)).toBe(fare))
