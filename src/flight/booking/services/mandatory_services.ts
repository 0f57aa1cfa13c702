import { CL } from '@/localisation/localisation'
import type { Fault } from '@/components/CheckedForm'
import { toList } from '@/shell/outside_values'
import { captionOf } from '@/travellers/passenger'
import { paxTypeNumbers } from '@/travellers/passenger_fields'
import type { ChosenTrip } from '../../flight_booking'
import { offerId, type ServiceChoice } from '../../services/ServiceChoice'
import type { ServiceTraveller } from '../../services/service_journey'

/** A service that an airline insists on and that a traveller has not chosen yet. */
export interface MissingService extends Fault {
  SSR_Type: number
}

/** Whether the airline of a trip wants such travellers to choose a service of this type, or of any. */
const isMandatory = (
  { Required_PAX_Details }: ChosenTrip,
  { Pax_type }: ServiceTraveller,
  SSR_Type?: number,
) =>
  toList(Required_PAX_Details)
    .filter((row) => Number(row.Pax_type) === paxTypeNumbers[Pax_type])
    .flatMap(({ Mandatory_SSRs }) => toList(Mandatory_SSRs))
    .some((type) => SSR_Type === undefined || Number(type) === SSR_Type)

export const hasMandatoryServices = (trips: readonly ChosenTrip[], travellers: readonly ServiceTraveller[]) =>
  trips.some((trip) => travellers.some((traveller) => isMandatory(trip, traveller)))

/** What is still to be chosen, wherever the traveller has something to choose from. */
export const missingServices = (trips: readonly ChosenTrip[], choice: ServiceChoice): MissingService[] =>
  choice.types.flatMap((type) =>
    choice
      .openOffers(type)
      .filter(({ traveller, segment }) => isMandatory(trips[segment.Flight_Index]!, traveller, type.SSR_Type))
      .map(({ traveller, segment }) => ({
        SSR_Type: type.SSR_Type,
        field: offerId(type.SSR_Type, segment, traveller),
        text: CL('{service} selection Required for {name}', {
          service: type.SSR_TypeName,
          name: captionOf(traveller),
        }),
      })),
  )
