/*
 * Makes a form for each chosen seat, turns the completed forms into the passengers that the
 * blocking request and the order carry, and tells what is missing in them. Forms and seats are
 * matched by position alone, so neither list may be reordered or shortened by itself.
 */
import { faultsOf } from '@/components/CheckedForm'
import { CL } from '@/localisation/localisation'
import { genderOf, newForm, newPassenger, titles } from '@/travellers/passenger'
import type { PassengerFault } from '@/travellers/passenger_rules'
import { nameText } from '@/travellers/saved_traveller'
import { LADIES_ONLY } from '@/travellers/SavedTravellers'
import { TravellerForms } from '@/travellers/TravellerForms'
import type { BusPassenger, SelectedSeat } from '../bus_booking'

/** Who travels: somebody for each seat, in the order in which the seats were chosen. */
export class BusPassengers extends TravellerForms {
  constructor(private readonly seats: readonly SelectedSeat[]) {
    super(
      seats.map(({ SeatNo, LadiesSeat }, index) =>
        newForm({
          Pax_Id: index + 1,
          name: `Seat ${SeatNo}`,
          // Infants have no seat.
          types: ['ADT', 'CHD', ''],
          forWomen: LadiesSeat === 'true',
          titles: titles.ADT,
          longestName: 32,
          fields: ['Title', 'First_Name', 'Last_Name', 'Age'] as const,
          empty: { ...newPassenger('ADT', ''), Title: 'Mr' },
        }),
      ),
    )
  }

  PushPassengerDetails(): BusPassenger[] {
    // Pax_Id counts from 1 and `index` from 0: passenger 1 gets `seats[0]`.
    return this.PassengerDetail.map(({ Pax_Id, passenger }, index) => ({
      PAX_Id: Pax_Id,
      Title: passenger.Title,
      PAX_Name: `${nameText(passenger.First_Name)} ${nameText(passenger.Last_Name)}`,
      Gender: genderOf(passenger.Title),
      Age: passenger.Age,
      // Nobody is asked for it.
      DOB: '00/00/00',
      Seat_Number: this.seats[index]!.SeatNo,
      Ladies_Seat: this.seats[index]!.LadiesSeat,
    }))
  }

  protected findFaults(): PassengerFault[] {
    return this.PassengerDetail.flatMap(({ Pax_Id: pax, forWomen, passenger }) => {
      const { Title, First_Name, Last_Name, Age } = passenger
      // Concerns ladies' seats alone; `forWomen` is true just when LadiesSeat is the text 'true'.
      const isMan = forWomen && genderOf(Title) === 'Male'
      // A false entry stands for no fault. A missing title is told before the ladies' rule, which
      // needs a title to judge by. Age is tested as "not above 0", so that letters, which become
      // NaN, are caught as well as '' and '0'.
      return faultsOf({
        Title: Title ? isMan && LADIES_ONLY : CL('Please Enter Pax {pax} Title', { pax }),
        First_Name: !nameText(First_Name) && CL('Please Enter Vaild Pax {pax} First name', { pax }),
        Last_Name: !nameText(Last_Name) && CL('Please Enter Vaild Pax {pax} Last name', { pax }),
        Age: !(Number(Age) > 0) && CL('Please Enter Vaild Pax {pax} Age', { pax }),
      }).map((fault) => ({ ...fault, Pax_Id: pax }))
    })
  }
}
