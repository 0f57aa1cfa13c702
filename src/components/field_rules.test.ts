/*
 * Checks the rules of text fields in the order in which an entry meets them: what is filtered out
 * of it, when it is refused as a whole, and what is said of the text that remains. Each row calls
 * one function directly, without a form or a component, so a new rule needs only a new row.
 */
import { expect, test } from 'vitest'
import {
  filterText,
  GSTValidation,
  refusalOf,
  validityMessage,
  type FieldLimits,
  type FieldType,
} from './field_rules'

// With 91 and ten digits, "919840000001" has twelve and loses its code, while "9198400000" has
// just ten and keeps them all. The eleven of "91984000015" stay too: one more digit may still show
// that 91 was the code.
test.each<[FieldType, string, string, FieldLimits?]>([
  ['numbers', '12a4567', '124567', { maxlen: 6 }],
  ['numbers', '12345678', '123456', { maxlen: 6 }],
  ['mobile', '+91 98765 43210', '9876543210', { maxlen: 10, diallingCode: '91' }],
  ['mobile', '91 98400 00001', '9840000001', { maxlen: 10, diallingCode: '91' }],
  ['mobile', '09840000001', '9840000001', { maxlen: 10, diallingCode: '91' }],
  ['mobile', '9198400000', '9198400000', { maxlen: 10, diallingCode: '91' }],
  ['mobile', '91984000015', '91984000015', { maxlen: 10, diallingCode: '91' }],
  ['mobile', '+65 8123 4567', '', { maxlen: 10, diallingCode: '91' }],
  ['mobile', '+65 8123 4567', '81234567', { maxlen: 50, diallingCode: '65' }],
  ['mobile', '+९१ ९८७६५ ४३२१०', '9876543210', { maxlen: 10, diallingCode: '91' }],
  ['numbers', '٦۰௦०١٩', '600019', { maxlen: 6 }],
  ['decimal', '٤٩٫٥٠', '49.50'],
  ['char', 'Mary Ann3', 'Mary Ann'],
  ['decimal', '12.345.6', '12.34'],
  ['numchar', 'A-12 b', 'A12b'],
  ['pwdcharspecial', ' abc d', 'abc'],
  ['text', 'Straße 5', 'Straße 5'],
])('a %s field makes "%s" into "%s"', (type, typed, kept, limits) =>
  expect(filterText(typed, type, limits)).toBe(kept),
)

// Only what filtering would turn into something else is refused. The comma of "1,250" and the 3 of
// "Mary-Ann3" are left to the filter.
test.each<[FieldType, string, string]>([
  ['whole', '49.', 'Whole numbers only'],
  ['whole', '٤٩٫٥٠', 'Whole numbers only'],
  ['whole', '1,250', ''],
  ['char', 'आशा', 'Please use English letters, A to Z'],
  ['char', 'José', 'Please use English letters, A to Z'],
  ['char', 'Mary-Ann3', ''],
  ['text', 'ஆஷா', ''],
])('a %s field that refuses "%s" says "%s"', (type, typed, reason) =>
  expect(refusalOf(typed, type)).toBe(reason),
)

// The first digit is judged before the length, and only for 91, which also holds where no code is
// given. With 65, eight digits pass and five are too few.
test.each<[FieldType, string, string, FieldLimits?]>([
  ['char', '  ', 'Please fill out the field'],
  ['mobile', '5123456789', 'Mobile number must start with number 6 or above'],
  ['mobile', '987654', 'Please provide an valid Mobile number.'],
  ['mobile', '9876543210', ''],
  ['mobile', '51234567', '', { diallingCode: '65' }],
  ['mobile', '51234', 'Please provide an valid Mobile number.', { diallingCode: '65' }],
  ['mail', 'first.last-x@mail.example.in', ''],
  ['mail', 'first+trip@example.com', ''],
  ['mail', 'me@[10.0.0.1]', ''],
  ['mail', 'me@example', 'Please provide an valid email address.'],
  ['numchar', '12345678901234', 'Minumum of 15 charecters should be provided.', { minlen: 15, maxlen: 15 }],
  ['numchar', '123456789012345', '', { minlen: 15, maxlen: 15 }],
])('a %s field with "%s" says "%s"', (type, text, message, limits) =>
  expect(validityMessage(text, type, limits)).toBe(message),
)

// 00 and 38 lie just outside the range 01 to 37, and the last number lacks its fifteenth
// character. Small letters count as capitals.
test.each([
  ['33abcde1234f1z5', true],
  ['00ABCDE1234F1Z5', false],
  ['38ABCDE1234F1Z5', false],
  ['33ABCDE1234F1Z', false],
])('GST number %s: %s', (number, valid) => expect(GSTValidation(number)).toBe(valid))
