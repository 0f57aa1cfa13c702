import { copyOf, fullName, genderOf, titleFor, type Passenger, type TravellerForm } from './passenger'
import type { SavedTraveller } from './saved_traveller'

/** A form that a saved traveller filled stops being his once another name is typed into it. */
const holderOf = ({ passenger }: TravellerForm) =>
  passenger.saved && fullName(passenger.saved.passenger) === fullName(passenger)
    ? passenger.saved.Passengerid
    : undefined

const formOf = (forms: readonly TravellerForm[], { Passengerid }: SavedTraveller) =>
  forms.find((form) => holderOf(form) === Passengerid)

export const isPlaced = (forms: readonly TravellerForm[], traveller: SavedTraveller) =>
  formOf(forms, traveller) !== undefined

const fits = ({ types, forWomen }: TravellerForm, { Pax_type, passenger }: SavedTraveller) =>
  types.includes(Pax_type) && !(forWomen && genderOf(passenger.Title) === 'Male')

/**
 * Puts the chosen travellers into the forms that fit them, in their order, and empties the forms of those who were
 * chosen before. Whoever was typed by hand stays while there is another place. Changes nothing, and says so, when
 * somebody finds none.
 */
export function SelectPassenger(
  forms: readonly TravellerForm[],
  chosen: readonly SavedTraveller[],
  onwardAirline?: string,
): boolean {
  const typed = forms.filter((form) => fullName(form.passenger) && holderOf(form) === undefined)
  const free = forms.filter((form) => !typed.includes(form))
  const places = takePlaces([...free, ...typed], chosen)
  if (!places) return false
  // What has been added to a chosen traveller's form since goes where he goes.
  const passengers = places.map(([form, traveller]) => {
    const { passenger } = formOf(forms, traveller) ?? {}
    return [form, passenger ?? passengerOf(traveller, form, onwardAirline)] as const
  })
  for (const form of free) if (form.passenger.saved) form.passenger = copyOf(form.empty)
  for (const [form, passenger] of passengers) form.passenger = passenger
  return true
}

/** The first free form for everybody. Those whom few forms fit, such as men among women's seats, come first. */
function takePlaces(forms: readonly TravellerForm[], travellers: readonly SavedTraveller[]) {
  const free = [...forms]
  const choices = (traveller: SavedTraveller) => forms.filter((form) => fits(form, traveller)).length
  const places: [TravellerForm, SavedTraveller][] = []
  for (const traveller of travellers.toSorted((one, other) => choices(one) - choices(other))) {
    const index = free.findIndex((form) => fits(form, traveller))
    if (index < 0) return undefined
    places.push([free.splice(index, 1)[0]!, traveller])
  }
  return places
}

/**
 * Takes over what has been changed in the list since it filled the forms; what was added to a form by hand stays. Whoever
 * is no longer in the list counts as typed.
 */
export function renewPlaces(
  forms: readonly TravellerForm[],
  travellers: readonly SavedTraveller[],
  onwardAirline?: string,
) {
  for (const form of forms) {
    const { passenger } = form
    const { saved } = passenger
    if (!saved || holderOf(form) === undefined) continue
    const traveller = travellers.find(({ Passengerid }) => Passengerid === saved.Passengerid)
    const now = traveller && passengerOf(traveller, form, onwardAirline)
    const changed = Object.entries(now ?? {}).filter(
      ([field, value]) => JSON.stringify(value) !== JSON.stringify(saved.passenger[field as keyof Passenger]),
    )
    form.passenger = { ...passenger, ...Object.fromEntries(changed), saved: now?.saved }
  }
}

/** A saved traveller as a form takes him. Of adults' frequent-flyer numbers only the onward airline's are taken. */
function passengerOf(
  { Passengerid, Pax_type, passenger }: SavedTraveller,
  { titles, ages, empty }: TravellerForm,
  onwardAirline?: string,
): Passenger {
  const filled = {
    ...passenger,
    Title: titleFor(titles, passenger.Title),
    Age: !ages || ages.includes(passenger.Age) ? passenger.Age : empty.Age,
    Nationality: passenger.Nationality || empty.Nationality,
    Passport_Issuing_Country: passenger.Passport_Issuing_Country || empty.Passport_Issuing_Country,
    FrequentFlyerDetails: passenger.FrequentFlyerDetails.filter(
      ({ AirLine_Code }) => Pax_type !== 'ADT' || AirLine_Code === onwardAirline,
    ),
  }
  return { ...copyOf(filled), saved: { Passengerid, passenger: filled } }
}
