/*
 * Computes the visa offer for a destination and purpose instead of storing one for each. The
 * position of the country in visaCountries sets ids, price and processing days, so reordering that
 * list changes them all. `visasFor` returns tables that belong together by SubCategoryID: visas,
 * fares, an add-on and form fields, with questions and answers beside them.
 */
import { visaCountries } from '@/visa/visa_countries'
import type { VisaFieldDefinition } from '@/visa/visa_fields'

/** Why somebody travels. */
export const purposes = [
  { CategoryID: 1, CategoryName: 'Tourist Visa', TypeID: 3 },
  { CategoryID: 2, CategoryName: 'Business Visa', TypeID: 4 },
]

export const passportCountries = [
  { CountryCode: 'IN', Countryname: 'INDIA' },
  { CountryCode: 'LK', Countryname: 'SRI LANKA' },
  { CountryCode: 'NP', Countryname: 'NEPAL' },
]

/**
 * All six are plain numbers, so the compiler does not notice two that are swapped; the labels give
 * the order that `fare` unpacks.
 */
type Fees = [visa: number, centre: number, fast: number, transfer: number, other: number, service: number]

const fare = (SubCategoryID: number, PaxType: string, fees: Fees) => {
  const [Visafee, Centerfee, Fastrackfee, Transferfee, OthersFee, ServiceFee] = fees
  const amounts = { Visafee, Centerfee, Fastrackfee, Transferfee, OthersFee, ServiceFee }
  return { SubCategoryID, PaxType, ...amounts, CurrencyCode: 'INR' }
}

/**
 * Options in FieldValue are code-label pairs parted by $, and a FieldName may carry a hint after a
 * | sign. Type comes both as text and as number in the forms below, so a reader has to accept
 * either.
 */
const field = (
  SubCategoryID: number,
  Type: string | number,
  Fieldoption: string,
  FieldName: string,
  FieldValue = '',
  FieldTypeDesc = 'Text',
): VisaFieldDefinition => ({ SubCategoryID, Type, Fieldoption, FieldTypeDesc, FieldName, FieldValue })

/** Every kind of question, and a document or two. */
const fullForm = (id: number) => [
  field(id, '1', 'TextBox', "Father's Name"),
  field(id, 1, 'RadioButton', 'Married', 'Yes-Yes$No-No'),
  field(
    id,
    '2',
    'DropdownList',
    'Occupation',
    'EMP-Employed$SELF-Self employed$STU-Student$NONE-Not working',
  ),
  field(id, '2', 'TextBox', 'Date of your last journey abroad', '', 'Datetime'),
  field(id, 2, 'CheckBox', 'I have never been refused a visa', 'Yes-Yes'),
  field(id, '3', 'FileUpload', 'Photograph|White background, taken within the last six months'),
  field(id, 3, 'FileUpload', 'Return Ticket|Both ways, with all names'),
]

/** The offer for a destination: two visas for Indian passports and one for those of Sri Lanka. */
export function visasFor(DestinationCountry: string, CategoryID: number) {
  const place = visaCountries.findIndex(({ CountryCode }) => CountryCode === DestinationCountry)
  const name = visaCountries[place]?.Countryname ?? ''
  // Leaves room for the three ids of each purpose: place 2 with category 1 gives 310 and so 311,
  // 312 and 313, category 2 gives 321 to 323. A category of 10 or more would run into the next
  // country's ids.
  const first = 100 * (place + 1) + 10 * CategoryID
  const [single, long, other] = [first + 1, first + 2, first + 3] as [number, number, number]
  const visa = (SubCategoryID: number, VisaName: string, days: number, CompanyCountry = 'IN') => ({
    SubCategoryID,
    CategoryID,
    VisaName,
    SubcategoryName: 'Single Entry',
    DaysRequired: 4 + place,
    VisaDuration: days * 2,
    StayDuration: days,
    CompanyCountry,
    DestinationCountry,
  })
  // An unknown destination has place -1 and still gets an offer, at 1750 and with an empty name.
  // Place 2 costs 2800, so its single visa comes to 2800 + 200.5 + 499 = 3499.5.
  const price = 2100 + 350 * place
  // The long visa has a fare for each age group, the other two have one for ALL; a reader must
  // cope with both. Its form has one field, while the others have the full form.
  return {
    Table: [
      visa(single, '30 Days E-Visa', 30),
      visa(long, '60 Days E-Visa', 60),
      visa(other, '30 Days E-Visa', 30, 'LK'),
    ],
    Table1: [
      fare(single, 'ALL', [price, 0, 0, 0, 200.5, 499]),
      fare(long, 'ADT', [price * 2, 150, 0, 75.25, 200, 499]),
      fare(long, 'CHD', [price, 150, 0, 75.25, 200, 399]),
      fare(long, 'INF', [450, 0, 0, 0, 0, 199]),
      fare(other, 'ALL', [price, 0, 0, 0, 200, 499]),
    ],
    Table2: [{ SubCategoryID: single, AddonName: 'Courier' }],
    Table3: [...fullForm(single), field(long, '1', 'TextBox', "Mother's Name"), ...fullForm(other)],
    Table4: [
      {
        Question: `How long must my passport be valid for ${name}?`,
        Answer: 'At least six months from the day on which you enter the country.',
      },
      {
        Question: 'Can I change my travel dates later?',
        Answer: 'Yes, as long as you travel while the visa is valid.',
      },
    ],
  }
}

/**
 * The same list goes out for every destination, since the action that sends it reads nothing from
 * its request.
 */
export const requirements = [
  { icon: '', category: 'Passport', details: ['Valid for six months, with two empty pages'] },
  { icon: '', category: 'Photograph', details: ['35 × 45 mm on a white background'] },
  { icon: '', category: 'Bank Statement', details: ['Of the last three months'] },
]
