/** The parts of an address. The last five are chosen from what belongs to the pin code. */
export type AddressPart = 'Address' | 'Address2' | 'Pincode' | ChosenPart
/**
 * These parts hold a Place or null in an Address, while the other three are plain strings. AreaRow
 * is keyed by this type too, so a part added here has to be supplied by readAreas and by nowhere
 * before the code compiles again. The texts are partial and need not follow.
 */
export type ChosenPart = 'Area' | 'District' | 'City' | 'State' | 'Country'

/** What is said while a required part is missing, and of a pin code that cannot be looked up. */
export type AddressTexts = Partial<Record<AddressPart, string>> & Record<'noPincode' | 'shortPincode', string>

/**
 * A part without a text in its group is not asked for by itself: the sponsor has none for
 * Address2, Area, District and State, and burglary and doctor have none for District. The two pin
 * code texts are required in every group. The check with satisfies keeps the literal keys, which
 * AddressName is made of; a plain Record annotation would widen them to string.
 */
export const addressTexts = {
  communication: {
    Address: 'Please Enter Customer / Proposer Address',
    Address2: 'Please Enter Customer / Proposer Address2',
    Pincode: 'Please Enter Customer / Proposer Pincode',
    Area: 'Please Enter Customer / Proposer Area',
    District: 'Please Enter Customer / Proposer District',
    City: 'Please Enter Customer / Proposer City',
    State: 'Please Enter Customer / Proposer State',
    Country: 'Please Enter Customer / Proposer Country',
    noPincode: 'Please Enter Pincode',
    shortPincode: 'Please Enter Valid 6 Digit Pincode',
  },
  permanent: {
    Address: 'Please Enter Customer / Proposer Permanent Address',
    Address2: 'Please Enter Customer / Proposer Permanent Address2',
    Pincode: 'Please Enter Customer / Proposer Permanent Pincode',
    Area: 'Please Enter Customer / Proposer Permanent Area',
    District: 'Please Enter Customer / Proposer Permanent District',
    City: 'Please Enter Customer / Proposer Permanent  City',
    State: 'Please Enter Customer / Proposer Permanent State',
    Country: 'Please Enter Customer / Proposer Permanent Country',
    noPincode: 'Please Enter Permanent Address Pincode',
    shortPincode: 'Please Enter Valid 6 Digit Permanent Address Pincode',
  },
  sponsor: {
    Address: 'Please Enter Sponser Address',
    Pincode: 'Please Enter Sponser Pincode',
    City: 'Please Select City',
    Country: 'Please Select Country',
    noPincode: 'Please Enter Sponser Address Pincode',
    shortPincode: 'Please Enter Valid 6 Digit Sponser Address Pincode',
  },
  burglary: {
    Address: 'Please Enter Home Burglary Address',
    Address2: 'Please Enter Home Burglary Address2',
    Pincode: 'Please Enter Home Burglary Pincode',
    Area: 'Please Select Home Burglary Area',
    City: 'Please Select Home Burglary City',
    State: 'Please Select Home Burglary State',
    Country: 'Please Select Home Burglary Country',
    noPincode: 'Please Enter Home Burglary Address Pincode',
    shortPincode: 'Please Enter Valid 6 Digit Home Burglary Address Pincode',
  },
  doctor: {
    Address: 'Please Enter Doctor Address',
    Address2: 'Please Enter Doctor Address2',
    Pincode: 'Please Enter Doctor Pincode',
    Area: 'Please Select Doctor Area',
    City: 'Please Select Doctor City',
    State: 'Please Select Doctor State',
    Country: 'Please Select Doctor Country',
    noPincode: 'Please Enter Doctor Address Pincode',
    shortPincode: 'Please Enter Valid 6 Digit Doctor Address Pincode',
  },
} satisfies Record<string, AddressTexts>

/**
 * Entries keeps one address under each of these names, so a group added to the texts makes
 * blankEntries fail to compile until it has a blank address for it.
 */
export type AddressName = keyof typeof addressTexts
