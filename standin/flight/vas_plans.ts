/** A picture as wide as a phone, where the agency would have one made. */
const picture = (title: string, claim: string, colour: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 360 96"><rect width="360" height="96" fill="${colour}"/><g fill="#fff" font-family="sans-serif"><text x="20" y="44" font-size="20" font-weight="700">${title}</text><text x="20" y="70" font-size="14">${claim}</text></g></svg>`,
  )}`

/**
 * Builds one form field. The defaults describe an optional text field, and more is spread last so
 * that it overrides them: the mobile number becomes a mandatory int of length 10. For fields with
 * choices, Val holds code-label pairs joined by $, as in 'W-Window$A-Aisle'.
 */
const field = (No: number, Name: string, Option: string, more: object = {}) => ({
  No,
  Name,
  Option,
  Type: 'varchar',
  TypeDesc: '',
  Length: 0,
  Mandatory: false,
  Val: '',
  ...more,
})

/**
 * Kept apart because the list below offers it twice, the second time with its own VAS_Key and a
 * Gross of 59. Id is the same in both, so tell them apart by VAS_Key. The copy is shallow: both
 * share one Fields array, and a change to it shows in each. EnableDefaultSelection is text, so
 * 'False' would count as true in a plain condition.
 */
const alerts = {
  VAS_Key: 'VAS-QP',
  Id: 'QP',
  Desc: 'QUILLPOST ALERTS',
  Gross: 49,
  SType: 1,
  MobileVASImage: picture('Quillpost Alerts', 'Gate changes and delays on your phone', '#0b6b4f'),
  EnableDefaultSelection: 'False',
  Fields: [
    field(1, 'Send flight alerts to one more person', 'CheckBox'),
    field(2, 'MOBILE NUMBER', 'TextBox', { Type: 'int', TypeDesc: 'Mobile', Length: 10, Mandatory: true }),
    field(3, 'EMAIL ID', 'TextBox', { TypeDesc: 'Email', Length: 60, Mandatory: true }),
  ],
}

/** Value-added services: one for the booking, one for each traveller, one for each traveller on each flight. */
export const vasPlans = [
  alerts,
  {
    VAS_Key: 'VAS-BG',
    Id: 'BG',
    Desc: 'BAGGAGE TRACING',
    Gross: 95,
    SType: '2',
    MobileVASImage: picture('Lost Baggage Tracing', 'Found within 96 hours, or money back', '#7a3b00'),
    EnableDefaultSelection: 'True',
    Fields: [
      field(1, 'Have my baggage traced', 'CheckBox'),
      field(2, 'Baggage', 'DropdownList', { Val: '1-Cabin bag$2-Suitcase$3-Sports equipment' }),
    ],
  },
  {
    VAS_Key: 'VAS-WC',
    Id: 'WC',
    Desc: 'WEB CHECK-IN',
    Gross: 50,
    SType: 3,
    MobileVASImage: picture('Web Check-in', 'We check you in and send the boarding pass', '#4a2a8a'),
    EnableDefaultSelection: 'False',
    Fields: [
      field(1, 'Check me in on every flight', 'CheckBox'),
      field(2, 'Seat', 'RadioButton', { Val: 'W-Window$A-Aisle' }),
      field(3, 'Photo of your ID', 'FileUpload'),
    ],
  },
  // Two suppliers sell the same.
  { ...alerts, VAS_Key: 'VAS-QP2', Gross: 59 },
]
