import { expect, test } from 'vitest'
import { outcomeOf, returnedResult } from './payment_outcome'
import { encodeRecord } from './base64_record'

test.each([
  [
    { Status: 1, StatusDesc: 'SUCCESS', PayUResponse: { id: 7 } },
    { kind: 'paid', data: '{"id":7}' },
  ],
  [
    { Status: '1', StatusDesc: '' },
    { kind: 'paid', data: '' },
  ],
  [
    { Status: 2, StatusDesc: 'FAILED' },
    { kind: 'unpaid', text: '' },
  ],
  [
    { Status: 0, StatusDesc: 'Card expired' },
    // Who knows whether it took the money.
    { kind: 'unknown', text: 'Card expired' },
  ],
  [
    { Status: 2, StatusDesc: 'PENDING' },
    { kind: 'pending', text: '' },
  ],
  [{ StatusDesc: 'SUCCESS' }, { kind: 'unknown' }],
  ['paid', { kind: 'unknown' }],
])('the result %j means %j', (result, outcome) => {
  const address = `https://app.example/#Visa/refno=a?PAYMENTDATA=${encodeRecord(JSON.stringify(result))}`
  expect(outcomeOf(JSON.parse(returnedResult(address)))).toMatchObject(outcome)
})
