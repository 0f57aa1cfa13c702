/*
 * Serves the holiday screens from the fixed lists in './holidays': the home tables, the packages
 * of a city, one package in detail and its itinerary as a page. Details and page both look a
 * package up by its id and build on detailsOf, so their days agree. Enquiries are not checked
 * against the packages; the ending of the name decides their answer.
 */
import type { Actions } from '../agency'
import { noAnswer, refused, success } from '../answers'
import type { World } from '../world'
import { categories, cities, detailsOf, homeRow, packages } from './holidays'

/**
 * Compares ids as text, so 501 and '501' find the same package. A missing id becomes 'undefined'
 * and finds none.
 */
const packageOf = (id: unknown) => packages.find(({ PackageID }) => String(PackageID) === String(id))

/** Holiday packages, and the enquiries that the agency's staff answer by telephone. */
export default function holidayActions(world: World): Actions {
  return {
    'Holiday/GetPackageInfo': async () => {
      await world.pause(600)
      // Table2 holds each third package, counted from the first: 501, 504 and 507 of the nine.
      return success({
        Table: [{ MenuId: 1, MenuName: 'Holidays' }],
        Table1: categories,
        Table2: packages.filter((_, index) => index % 3 === 0).map(homeRow),
        Table3: packages.map((pack) => ({
          ...homeRow(pack),
          NoOfNights: undefined,
          Domestic: pack.TypeId === 1 ? 1 : 0,
        })),
        Table4: packages.map((pack) => ({ ...homeRow(pack), Description: pack.ShortDescription })),
        Table5: packages,
        Table6: cities,
      })
    },

    'Holiday/GetPackageCity': async ({ body }) => {
      await world.pause(500)
      // Cityid is a number, so the posted id is converted first: '12' gives Manali. An unknown id
      // leaves the name undefined, which matches no package and ends in the refusal, as does Leh,
      // a listed city without packages.
      const name = cities.find(({ Cityid }) => Cityid === Number(body.CityID))?.CityName
      if (name === 'Port Blair') return noAnswer()
      const found = packages.filter(({ city }) => city === name)
      return found.length ? success({ Table: found }) : refused('No package found')
    },

    'Holiday/GetPackageDetailsInfo': async ({ body }) => {
      await world.pause(600)
      const found = packageOf(body.PackageID)
      if (!found) return refused('This package is not known.')
      const isLost = found.city === 'Jaipur' && world.count('details of Jaipur') === 1
      return isLost ? noAnswer() : success(detailsOf(found))
    },

    'Holiday/CTPackageEnquiry': async ({ body }) => {
      await world.pause(900)
      const name = String(body.Name)
      if (name.endsWith('Refused')) return refused('This package is fully booked on your day.')
      if (name.endsWith('Expired') && world.count('expired holiday enquiry') === 1) return refused('', '100')
      // The number is taken before the silent case is told apart, so an unanswered enquiry uses
      // one up, while a refused one does not. A count of 1 gives HOL7101.
      const BookingRefNo = `HOL${7100 + world.count('holiday enquiry')}`
      return name.endsWith('Silent') ? noAnswer() : success({ BookingRefNo })
    },

    'HolidayHistory/GetHilidayHtml': async ({ body }) => {
      await world.pause(500)
      const found = packageOf(body.PackageID)
      if (!found) return refused('This package is not known.')
      const days = detailsOf(found).Table3.map(
        ({ Title, ItineraryDesc }) => `<h2>${Title}</h2><p>${ItineraryDesc}</p>`,
      )
      const PackageHtml = `<!doctype html><html><body><h1>${found.PackageName}</h1>${days.join('')}</body></html>`
      return success({ PackageID: found.PackageID, PackageHtml })
    },
  }
}
