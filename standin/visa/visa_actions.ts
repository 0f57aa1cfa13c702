/*
 * Answers the calls of a visa purchase, from the choice of destination through offers, documents
 * and passport reading to the booking. Offers come from `visasFor`; the booking takes its amount
 * from the fees in the request and is stored in `world.bookings`, whose reference goes back as the
 * PNR. Counters in the world make some calls fail the first time and succeed when repeated. Most
 * data is sent as JSON text inside the answer, so it has to be parsed once more.
 */
import { visaCountries } from '@/visa/visa_countries'
import type { Action, Actions } from '../agency'
import { noAnswer, refused, success } from '../answers'
import { picture } from '../drawing'
import type { World } from '../world'
import { drawFlag, drawSight } from './pictures'
import { passportCountries, purposes, requirements, visasFor } from './visas'

/** Base64 letters: a picture that takes less shows nothing. */
const EMPTY_PICTURE = 8000

/** Whose passports the pictures show, one after the other. */
const passports = [
  {
    given_names: 'ASHA',
    surname: 'RAMAN',
    date_of_birth: '14/03/1988',
    sex: 'F',
    passport_number: 'P4821903',
    date_of_issue: '02/06/2023',
    date_of_expiry: '01/06/2033',
    place_of_issue: 'CHENNAI',
  },
  {
    given_names: 'VIKRAM',
    surname: 'RAMAN',
    date_of_birth: '1985-11-05',
    sex: 'Male',
    passport_number: 'R7730164',
    date_of_expiry: '19 AUG 2031',
    place_of_issue: 'CHENNAI',
  },
]

export default function visaActions(world: World): Actions {
  /** A picture that is read again shows the same passport. */
  const passportsRead = new Map<string, object>()
  return {
    'Trading/GetVisaSearchDetails': async () => {
      await world.pause(500)
      const popular = ['AE', 'LK', 'VN'].map((code) => {
        // Each of the three codes must be in visaCountries, or taking the result apart throws. JP
        // below is added without a look-up and need not be there.
        const { CountryCode, Countryname } = visaCountries.find((country) => country.CountryCode === code)!
        return { CountryCode, CountryName: Countryname.toUpperCase() }
      })
      const Table3 = [...popular, { CountryCode: 'JP', CountryName: 'JAPAN' }]
      return success(
        JSON.stringify({ Table: visaCountries, Table1: passportCountries, Table2: purposes, Table3 }),
      )
    },

    'Trading/GetVisaDetails': async ({ body }) => {
      await world.pause(700)
      const code = body.DestinationCounrtyCode
      // The count is reached only for OM, so other destinations do not use up the failure: the
      // first request for OM gets no answer, later ones get the offer.
      if (code === 'OM' && world.count('visas for Oman') === 1) return noAnswer()
      if (code === 'UZ') return refused('No visas can be had for this destination right now.')
      return success(JSON.stringify(visasFor(code, Number(body.CategoryID))))
    },

    'Account/GetDocRequirements': async () => {
      await world.pause(900)
      const list = JSON.stringify({ requirements })
      // The JSON stands between code fences after a sentence of prose, so the reader has to cut it
      // out before parsing.
      return success({ Data: `Here is what you need:\n\`\`\`json\n${list}\n\`\`\`` })
    },

    'Account/GetTouristAttractions': async () => {
      await world.pause(900)
      const places = ['Old Town', 'Harbour', 'Hill Fort', 'Night Market'].map((text, index) => ({
        displayName: { text, Base64Imag: index === 2 ? null : drawSight(index) },
        websiteUri: 'https://sights.example',
      }))
      return success({ Data: JSON.stringify({ places }) })
    },

    'Trading/InsertRequestCallback': async ({ body }) => {
      await world.pause(500)
      // The count includes this call: a number's first request gives 1 and Status 11, its second
      // gives 2 and Status 12.
      const isKnown = world.count(`call back ${body.RCMobileNumber}`) > 1
      const row = isKnown
        ? { Status: '12', StatusDesc: 'We have your request already and will call you soon.' }
        : { Status: '11', StatusDesc: 'Success' }
      return success(JSON.stringify({ Table: [row] }))
    },

    'Account/GetOcrImageDetails': async ({ body }) => {
      await world.pause(1500)
      const picture = String(body.Base64Image)
      // Refused before the picture is noted, so an empty one does not use up a passport.
      if (picture.length < EMPTY_PICTURE) return refused('No passport was found')
      const place = passportsRead.size
      // The place is how many different pictures were read before. The first two get the passports
      // as listed; the third, at place 2, gets the first passport again with the number Z3100002,
      // so numbers do not repeat.
      const passport = passports[place] ?? { ...passports[place % 2], passport_number: `Z${3100000 + place}` }
      if (!passportsRead.has(picture)) passportsRead.set(picture, passport)
      return success({ Data: JSON.stringify(passportsRead.get(picture)) })
    },

    'Trading/VisaTempBooking': async ({ body, header }) => {
      await world.pause(1200)
      // The first passenger becomes the owner of the booking and chooses the special cases, so the
      // list must not be empty.
      const [first] = body.PassengerDetails
      const amount = body.PassengerDetails.reduce(
        (sum: number, { VisaFeeDetail }: typeof first) => sum + VisaFeeDetail.TotalAmount,
        0,
      )
      // Counted before the special cases, so that a failed attempt makes the next one with the
      // same last name succeed. Only "refused" fails every time. None of these cases leaves a
      // booking behind.
      const isFirst = world.count(`visa of ${first.LastName}`) === 1
      const trouble = String(first.LastName).toLowerCase()
      if (trouble === 'refused') return refused('This passport has an application already.')
      if (trouble === 'mislaid' && isFirst) return noAnswer()
      if (trouble === 'expired' && isFirst) return refused('', '100')
      if (trouble === 'nameless' && isFirst) return success(JSON.stringify({ Table1: [{ PNR: 'NULL' }] }))
      // Adding fractions can leave a tail, as 0.1 + 0.2 gives 0.30000000000000004; rounding to
      // hundredths stores 0.3.
      const { reference } = world.bookings.add({
        product: 'visa',
        owner: {
          retailer: header.RetailerId ?? '',
          subRetailer: header.SubRetailerId ?? '',
          name: `${first.ApplicantName} ${first.LastName}`,
          email: first.Email,
          mobile: body.CustomerMobile,
        },
        amount: Math.round(amount * 100) / 100,
        booked: body,
      })
      return success(JSON.stringify({ Table: [], Table1: [{ PNR: reference }] }))
    },

    ...Object.fromEntries(
      visaCountries.map(({ CountryCode }): [string, Action] => [
        `flags/${CountryCode.toLowerCase()}.svg`,
        () => picture(drawFlag(CountryCode)),
      ]),
    ),
  }
}
