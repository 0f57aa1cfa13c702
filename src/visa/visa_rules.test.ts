/*
 * These tests pin the visa form's rules with small literal inputs: prices, travel dates, form
 * fields, passport readings and document requirements. Each calls the imported functions directly
 * and compares plain return values, so no test depends on another's state or order. The tables
 * pair an input with its expected outcome, and their first columns complete the test's title.
 */
import { describe, expect, test } from 'vitest'
import { mergeReading, noDetails, passportDetails } from './application/passport_reading'
import { readRequirements } from './search/travel_guide'
import { travelAdvice } from './travel_advice'
import { countedTypes, FareDetails, type FareRow } from './visa_fares'
import { readFields, type VisaFieldDefinition } from './visa_fields'

/**
 * Centerfee and Transferfee are 0.1 and 0.2 because their floating-point sum is not exactly 0.3,
 * which exposes a total that was never rounded.
 */
const row = (PaxType: string, fee: number, ServiceFee = 0): FareRow => ({
  PaxType,
  Visafee: fee,
  Centerfee: 0.1,
  Fastrackfee: 0,
  Transferfee: 0.2,
  OthersFee: 0,
  ServiceFee,
  CurrencyCode: 'INR',
})

// A lone row prices every traveller whatever its PaxType: 100 + 0.1 + 0.2 + 10 is 110.3, twice
// 220.6. With an ALL row, the adult and the infant cost 100.3 each and the child 50.3, giving
// 250.9. Several rows without ADT or ALL leave an adult without a total.
test.each([
  ['the only row is for everybody', [row('CHD', 100, 10)], ['ADT', 'ADT'], 220.6, []],
  [
    'everybody has a row',
    [row('ADT', 100), row('CHD', 50), row('INF', 5)],
    ['ADT', 'CHD'],
    150.6,
    ['ADT', 'CHD', 'INF'],
  ],
  [
    'a row for all stands in for the others',
    [row('ALL', 100), row('CHD', 50)],
    ['ADT', 'CHD', 'INF'],
    250.9,
    ['ADT', 'CHD', 'INF'],
  ],
  ['an adult has no price', [row('CHD', 50), row('INF', 5)], ['ADT'], undefined, ['CHD', 'INF']],
] as const)('the price adds up in whole hundredths where %s', (_, rows, travellers, total, counted) => {
  expect(FareDetails(rows, travellers)?.Traveller_Total_Amount).toBe(total)
  // The types depend on the rows alone, not on who travels; a lone row gives none.
  expect(countedTypes(rows)).toEqual(counted)
})

describe('travel dates on 10/03/2025 for a visa that takes 7 days, is valid for 30 and lets stay for 14', () => {
  const visa = { DaysRequired: 7, VisaDuration: 30, StayDuration: 14 }
  // Day counts are added to a date without counting that date itself: 10/03 plus 7 gives 17/03,
  // and a stay from 20/03 plus 14 ends on 03/04. A missing return date leaves 17/03 undecided,
  // while 16/03 already fails.
  test.each([
    ['', '', undefined, ''],
    ['16/03/2025', '', false, 'too close'],
    ['17/03/2025', '', undefined, ''],
    ['20/03/2025', '03/04/2025', true, 'before 17/03/2025.'],
    ['20/03/2025', '04/04/2025', false, 'return by 03/04/2025'],
    // The stay begins with the journey, not when the visa is ready.
    ['02/04/2025', '05/04/2025', true, 'Great!'],
    ['20/03/2025', '20/04/2025', false, 'Valid Period by 19/04/2025'],
    ['17/04/2025', '', true, 'Valid Period by 16/04/2025'],
  ])('from %s to %s', (departure, arrival, fits, text) => {
    const advice = travelAdvice(visa, { today: '10/03/2025', departure, arrival })
    expect(advice?.fits).toBe(fits)
    // An empty expected text matches any string, so those rows check only the verdict.
    expect(advice?.text ?? '').toContain(text)
  })
})

test('questions are counted through both sections, and those that cannot be shown have no control', () => {
  const define = (Type: string | number, Fieldoption: string, more = {}): VisaFieldDefinition => ({
    SubCategoryID: 1,
    Type,
    Fieldoption,
    FieldName: 'Name|Note',
    ...more,
  })
  // Types arrive as strings or numbers and out of order; the result lists type 1, then 2, then 3.
  const fields = readFields([
    define('3', 'TextBox'),
    define(2, 'DropdownList', { FieldValue: 'A-One-x$B' }),
    ...Array.from({ length: 10 }, () => define('1', 'TextBox')),
    define('1', 'TextBox', { FieldTypeDesc: 'Datetime' }),
    define('2', 'Slider'),
    define('2', 'RadioButton', { FieldValue: null }),
    define(3, 'FileUpload'),
  ])
  // Eleven type 1 questions take VI001 to VI011, so the dropdown, second in the input, becomes
  // VI012. Documents have their own count.
  expect(fields.slice(9).map(({ key, control }) => [key, control])).toEqual([
    ['VI010', 'text'],
    ['VI011', 'date'],
    ['VI012', 'list'],
    ['VI013', null],
    ['VI014', null],
    ['document 1', null],
    ['document 2', 'upload'],
  ])
  // Options are split at the dollar sign and their parts at the dash; a lone part serves as both
  // value and label. Only documents split the title at the bar.
  expect(fields[11]).toMatchObject({
    title: 'Name|Note',
    options: [
      { value: 'A', label: 'One' },
      { value: 'B', label: 'B' },
    ],
  })
  expect(fields.at(-1)).toMatchObject({ title: 'Name', description: 'Note' })
})

test.each([
  ['14/03/1988', 'F', '14/03/1988', 'F'],
  ['1988-03-14T00:00:00', 'male', '14/03/1988', 'M'],
  ['14 MAR 1988', 'X', '14/03/1988', ''],
  ['March 1988', null, '', ''],
])('a passport that says %s and %s is understood as %s and %s', (date_of_birth, sex, DOB, Gender) => {
  expect(passportDetails({ date_of_birth, sex })).toMatchObject({ DOB, Gender, PassportNo: '' })
})

test('a passport that is read again leaves what was corrected', () => {
  const known = { ...noDetails(), PassportNo: 'P1', ApplicantName: 'Asha' }
  const reading = { ...noDetails(), PassportNo: 'P1', ApplicantName: 'A5ha', LastName: 'Raman' }
  // The passport number matches, so the known name wins and the reading only adds the surname.
  expect(mergeReading(known, reading)).toMatchObject({ ApplicantName: 'Asha', LastName: 'Raman' })
})

test('document requirements stand in a fenced block of a text', () => {
  const list = '{"requirements":[null,{"category":"Passport","details":["Valid"]}]}'
  const passport = { icon: '', category: 'Passport', details: ['Valid'] }
  // The null entry is dropped and the absent icon becomes an empty string.
  expect(readRequirements(`Sure!\n\`\`\`json\n${list}\n\`\`\``)).toEqual([passport])
  expect(readRequirements('Sorry')).toEqual([])
})
