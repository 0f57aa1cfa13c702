import type { HotelCity } from '@/refdata/hotel_cities'
import type { Action, Actions } from '../agency'
import { noAnswer, refused, success } from '../answers'
import type { World } from '../world'

const cities: HotelCity[] = [
  ['Chennai, Tamil Nadu, India', 'IN'],
  ['Coimbatore, Tamil Nadu, India', 'IN'],
  ['Bengaluru, Karnataka, India', 'IN'],
  ['Mumbai, Maharashtra, India', 'IN'],
  ['New Delhi, Delhi, India', 'IN'],
  ['Hyderabad, Telangana, India', 'IN'],
  ['Kolkata, West Bengal, India', 'IN'],
  ['Panaji, Goa, India', 'IN'],
  ['Singapore, Singapore', 'SG'],
  ['Dubai, Dubai, United Arab Emirates', 'AE'],
  ['London, England, United Kingdom', 'GB'],
].map(([CityName = '', CountryCode = ''], index) => ({
  CityId: 50045 + index,
  CityName,
  CountryCode,
  OrderId: index + 1,
  PopCity: '0',
  StateId: 78 + index,
  StateName: CityName.split(', ')[1]!.toUpperCase(),
  Type: CountryCode === 'IN' ? 'H' : 'I',
}))

/** The travel requests of companies, and the cities that have hotels. */
export default function travelActions(world: World): Actions {
  const takeRequest: Action = async ({ body }) => {
    await world.pause(900)
    const trouble = String(body.ProjectCode).toLowerCase()
    if (trouble === 'expired' && world.count('expired travel request') === 1) return refused('', '100')
    if (trouble === 'refused')
      return refused('Failed', '0', {
        Response_Header: { Error_InnerException: 'This project has no travel budget left.' },
      })
    const BookingRefNo = `TR${1000 + world.count('travel request')}`
    return trouble === 'silent' ? noAnswer() : success({ BookingRefNo })
  }
  return {
    'Trading/AddTravelRequest': takeRequest,
    'Trading/AddHotelTravelRequest': takeRequest,

    'HotelSearch/GetHotelCityByName': async ({ url }) => {
      await world.pause(300)
      const typed = url.searchParams.get('CityName')?.toLowerCase() ?? ''
      if (typed === 'nowhere') return noAnswer()
      return success(cities.filter(({ CityName }) => CityName.toLowerCase().startsWith(typed)))
    },
  }
}
