import { markRaw } from 'vue'
import { uniqueBy } from '@/shell/lists'
import { hundredths } from '@/shell/money'
import { Controller } from '@/shell/screen'
import { paxTypeNumbers } from '@/travellers/passenger_fields'
import type { Service } from './read_services'
import { SeatChoice } from './SeatChoice'
import { SSROptionFilter } from './service_options'
import { wayText, type FlightSegment, type ServiceJourney, type ServiceTraveller } from './service_journey'

/** The kind whose services stand in the seat map. */
export const SEAT = 'SEAT'

interface ChosenService extends Service {
  Pax_Id: number
}

/** What one traveller may take of one kind on one segment, and what it is now. */
export interface ServiceOffer {
  id: string
  /** "DELHI - DUBAI": the part of the journey that it is for. */
  way: string
  traveller: ServiceTraveller
  segment: FlightSegment
  options: Service[]
  chosen?: ChosenService
}

/**
 * Special services and seats for travellers on their flights, whether these are being booked or have been: what is
 * on offer and what is chosen. Everything that it costs follows from that.
 */
export class ServiceChoice extends Controller {
  SSRDetails: readonly Service[] = []
  SelectedSSR: readonly ChosenService[] = []
  readonly seats: SeatChoice

  constructor(
    private readonly journey: () => ServiceJourney,
    refusesSeat?: ConstructorParameters<typeof SeatChoice>[1],
  ) {
    super()
    this.seats = new SeatChoice(journey, refusesSeat)
  }

  /** Takes a new offer. What is still sold as it was chosen stays chosen; gives what is gone. */
  takeServices(SSRDetails: Service[]): ChosenService[] {
    const before = this.SelectedSSR
    const again = before.map((chosen) => SSRDetails.find((service) => isSameService(service, chosen)))
    this.SSRDetails = markRaw(SSRDetails)
    this.SelectedSSR = before.flatMap((chosen, index) =>
      again[index] ? { ...again[index], Pax_Id: chosen.Pax_Id } : [],
    )
    return before.filter((_, index) => !again[index])
  }

  /** One service of each kind on offer. */
  get types() {
    return uniqueBy(this.SSRDetails, 'SSR_Type')
  }

  /** Everywhere that a kind of service is to be had, segment by segment. */
  offersOf(SSR_Type: number): ServiceOffer[] {
    const { tripType, segments, travellers, anyLeg } = this.journey()
    return segments.flatMap((segment) =>
      travellers.flatMap((traveller) => {
        const options = SSROptionFilter(this.SSRDetails, {
          passengerType: paxTypeNumbers[traveller.Pax_type],
          serviceType: SSR_Type,
          tripType,
          segment,
          segments,
          anyLeg,
        })
        if (!options.length) return []
        return {
          id: offerId(SSR_Type, segment, traveller),
          way: wayText(segment, segments, !options[0]!.Segment_Wise),
          traveller,
          segment,
          options,
          chosen: this.SelectedSSR.find(
            (service) =>
              service.Pax_Id === traveller.Pax_Id && options.some((one) => isSameService(one, service)),
          ),
        }
      }),
    )
  }

  /** Whoever could still choose a service of the kind, and where. */
  openOffers({ SSR_Type, SSR_TypeName }: Service): Pick<ServiceOffer, 'traveller' | 'segment'>[] {
    if (SSR_TypeName === SEAT && this.seats.cabins.length) return this.seats.openPlaces
    return this.offersOf(SSR_Type).filter(({ chosen }) => !chosen)
  }

  /** Takes one of the options, or none. */
  SSRChange({ traveller, chosen }: ServiceOffer, service: Service | null) {
    this.SelectedSSR = this.SelectedSSR.filter((one) => one !== chosen).concat(
      service ? { ...service, Pax_Id: traveller.Pax_Id } : [],
    )
  }

  /** Removes everything that was chosen. */
  SSRDelete() {
    this.SelectedSSR = []
    this.seats.SelectedSeats = []
  }

  get AddONFound() {
    return this.SelectedSSR.length + this.seats.SelectedSeats.length > 0
  }

  get AddOn_Fees() {
    return hundredths(sumOf(this.SelectedSSR) + this.seats.TotalSeatAmount)
  }

  /** What each kind of service costs. */
  get SSRFareList() {
    return uniqueBy(this.SSRDetails, 'SSR_TypeName').map(({ SSR_TypeName }) => ({
      SSRTYPE_NAME: SSR_TypeName,
      Amount:
        SSR_TypeName === SEAT
          ? this.seats.TotalSeatAmount
          : sumOf(this.SelectedSSR.filter((service) => service.SSR_TypeName === SSR_TypeName)),
    }))
  }
}

export const offerId = (SSR_Type: number, segment: FlightSegment, { Pax_Id }: ServiceTraveller) =>
  [SSR_Type, segment.Flight_Index, segment.Leg_Index, segment.Segment_Id, Pax_Id].join('.')

const sumOf = (services: readonly Service[]) =>
  hundredths(services.reduce((sum, { Total_Amount }) => sum + Total_Amount, 0))

/** Its key changes with every offer. */
const whatItIs = [
  'SSR_Type',
  'SSR_TypeDesc',
  'Total_Amount',
  'ApplicablePaxTypes',
  'Flight_Index',
  'Leg_Index',
  'Segment_Id',
] as const
const isSameService = (one: Service, other: Service) =>
  whatItIs.every((field) => String(one[field]) === String(other[field]))
