/*
 * Pins down how an address is cut into screen name, remainder, parameters and partner. The helpers
 * read the same text by different rules: "refno" follows "/", so the lookup by "?" and "&" misses
 * it while the plain text search finds it.
 */
import { describe, expect, test } from 'vitest'
import {
  addressParameter,
  flowId,
  GetParameterByName,
  GetURLParameter,
  MetaURLType,
  screenName,
  screenParameter,
} from './address'

const APP = 'https://localhost/index.html#'

// The remainder needs a "/" directly after the name: the one in "ab/c" stands behind "?" and
// doesn't count.
test.each([
  ['', '', ''],
  ['/home', 'home', ''],
  ['TopupRequest?PAYMENTDATA=ab/c', 'topuprequest', ''],
  ['flights/origin=DEL&originName=new%20delhi', 'flights', 'origin=DEL&originName=new%20delhi'],
  [
    '/FlightConfirmation/refno=ab12?PAYMENTDATA=eyJhIjoxfQ==',
    'flightconfirmation',
    'refno=ab12?PAYMENTDATA=eyJhIjoxfQ==',
  ],
])('"%s" opens "%s" with "%s"', (path, name, parameter) => {
  expect(screenName(APP + path)).toBe(name)
  expect(screenParameter(APP + path)).toBe(parameter)
})

describe('parameters', () => {
  const address = `${APP}/FlightBooking/refno=ab12?utm_source=JetCost&PAYMENTDATA=aGk%3D&Empty`
  test('are found by name only, and keep their letters where these matter', () => {
    expect(GetURLParameter(address, 'utm_source')).toBe('jetcost')
    // A name with capitals can't occur in the lower-cased address, so the answer is null.
    expect(GetURLParameter(address, 'PAYMENTDATA')).toBeNull()
    expect(addressParameter(address, 'PAYMENTDATA')).toBe('aGk=')
    expect(addressParameter(address, 'Empty')).toBe('')
    expect(addressParameter(address, 'refno')).toBeNull()
  })
  test('the process id ends where the next part begins', () => {
    expect(flowId(address)).toBe('ab12')
    expect(flowId(`${APP}/home`)).toBeNull()
    expect(GetParameterByName(`${APP}/x/refno=AB12&x=1`, 'refno')).toBe('AB12&x=1')
    expect(GetParameterByName(`${APP}/home`, 'refno')).toBe(`${APP}/home`)
  })
})

// A known `utm_source` wins over the marks, hence "4" and not 0. All three texts of a flight link
// give 6; without "flightnumber" the default 3 remains.
test.each([
  ['?utm_source=Travolic&skyscanner_redirectid=1', '4'],
  ['?skyscanner_redirectid=1', 0],
  ['?Adult=1&FlightNumber=AI101&Slice=1', 6],
  ['?Adult=1&Slice=1', 3],
])('"%s" comes from partner %j', (query, type) =>
  expect(MetaURLType(`${APP}/FlightBooking/${query}`)).toBe(type),
)
