import { ages } from './ages'
import { fullName, newPassenger, titleFor, type Passenger, type PassengerForm } from './passenger'
import type { SavedTraveller } from './saved_traveller'

/** A form that a saved traveller filled stops being his once another name is typed into it. */
const holderOf = ({ passenger }: PassengerForm) =>
  passenger.saved?.name === fullName(passenger) ? passenger.saved.Passengerid : undefined

const holds = (form: PassengerForm, { Passengerid }: SavedTraveller) => holderOf(form) === Passengerid

export const isPlaced = (forms: readonly PassengerForm[], traveller: SavedTraveller) =>
  forms.some((form) => holds(form, traveller))

/**
 * Puts the chosen travellers into the forms of their type, in their order, and empties the forms of those who were
 * chosen before. Whoever was typed by hand stays while there is another place.
 */
export function placeTravellers(
  forms: PassengerForm[],
  chosen: readonly SavedTraveller[],
  country: string,
  onwardAirline: string | undefined,
) {
  const typed = forms.filter((form) => fullName(form.passenger) && holderOf(form) === undefined)
  const free = forms.filter((form) => !typed.includes(form))
  const places = [...free, ...typed].slice(0, chosen.length).sort((one, other) => one.Pax_Id - other.Pax_Id)
  // What has been added to a chosen traveller's form since goes where he goes.
  const travellers = chosen.map(
    (traveller) =>
      forms.find((form) => holds(form, traveller))?.passenger ??
      passengerOf(traveller, country, onwardAirline),
  )
  for (const form of free) if (form.passenger.saved) form.passenger = newPassenger(form.Pax_type, country)
  places.forEach((form, index) => (form.passenger = travellers[index]!))
}

/** A saved traveller as a form takes him. Of adults' frequent-flyer numbers only the onward airline's are taken. */
function passengerOf(
  { Passengerid, Pax_type, passenger }: SavedTraveller,
  country: string,
  onwardAirline?: string,
): Passenger {
  const empty = newPassenger(Pax_type, country)
  return {
    ...passenger,
    Title: titleFor(Pax_type, passenger.Title),
    Age: ages[Pax_type].includes(passenger.Age) ? passenger.Age : empty.Age,
    Nationality: passenger.Nationality || country,
    Passport_Issuing_Country: passenger.Passport_Issuing_Country || country,
    FrequentFlyerDetails: passenger.FrequentFlyerDetails.filter(
      ({ AirLine_Code }) => Pax_type !== 'ADT' || AirLine_Code === onwardAirline,
    ),
    saved: { Passengerid, name: fullName(passenger) },
  }
}
