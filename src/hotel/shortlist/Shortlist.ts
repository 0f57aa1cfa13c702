import { markRaw, watch } from 'vue'
import { readRecord, writeRecord } from '@/platform/storage'
import { pdfRequest } from '@/shell/documents'
import { toNumber } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'
import { OfferSender } from '@/tickets/OfferSender'
import type { Hotel } from '../hotel_records'
import { cityName, nightsOf, type HotelStay } from '../search/hotel_stay'
import { findPlace, GetDistance, type Place } from './places'
import { offerDocument, offerText, type OfferedHotel } from './shortlist_texts'

/** Places from which distances are told at once. */
export const MOST_PLACES = 3

const KEY = 'HotelShortlist'

interface KeptShortlist {
  /** Of the search that found them. */
  ProcessId: string
  hotels: readonly Hotel[]
  Mail_Markup: string
  AddMarkup: Record<string, string>
}

/**
 * Hotels that are set aside to be sent to somebody. An agent may add to their prices; what is sent shows the sum, never what
 * was added. It holds until the next search.
 */
export class Shortlist extends OfferSender {
  hotels: readonly Hotel[] = []
  open = false
  /** Added to every price, and to single ones, by the hotel's id. */
  Mail_Markup = ''
  AddMarkup: Record<string, string> = {}

  /** Names of the chosen places, and those that the map service has found. */
  FilterHotelLocation: readonly string[] = []
  private found: Record<string, Place> = {}
  private stay: HotelStay | null = null
  private ProcessId = ''

  constructor(shell: Shell) {
    super(shell, 3)
  }

  /** From then on everything is kept for whoever comes back to it. */
  start() {
    watch(
      (): KeptShortlist => {
        const { ProcessId, hotels, Mail_Markup, AddMarkup } = this
        return { ProcessId, hotels, Mail_Markup, AddMarkup: { ...AddMarkup } }
      },
      (kept) => writeRecord(this.shell.platform.run, KEY, kept),
    )
  }

  /** Another search has begun, or the last one is on show again: then its hotels are there again, too. */
  begin(stay: HotelStay, ProcessId: string) {
    const last = readRecord<KeptShortlist>(this.shell.platform.run, KEY)
    const kept = last?.ProcessId === ProcessId ? last : null
    this.stay = stay
    this.ProcessId = ProcessId
    this.hotels = markRaw(kept?.hotels ?? [])
    this.FilterHotelLocation = []
    this.found = {}
    this.Mail_Markup = kept?.Mail_Markup ?? this.Mail_Markup
    this.AddMarkup = kept?.AddMarkup ?? {}
    this.open = false
  }

  has({ HotelId }: Hotel) {
    return this.hotels.some((hotel) => hotel.HotelId === HotelId)
  }

  toggle(hotel: Hotel) {
    const others = this.hotels.filter(({ HotelId }) => HotelId !== hotel.HotelId)
    this.hotels = markRaw(others.length < this.hotels.length ? others : [...this.hotels, hotel])
  }

  /** Takes a whole page, or gives it back when all of it is there. */
  ChkbxHeart_Select(page: readonly Hotel[]) {
    const missing = page.filter((hotel) => !this.has(hotel))
    for (const hotel of missing.length ? missing : page) this.toggle(hotel)
  }

  priceOf({ HotelId, Total_Amount }: Hotel) {
    return Total_Amount + toNumber(this.Mail_Markup) + toNumber(this.AddMarkup[HotelId])
  }

  /** Asks where a place lies, and how far the hotels are from it. */
  async FilterByDistance(name: string) {
    const { shell, stay } = this
    if (this.FilterHotelLocation.includes(name)) return this.dropPlace(name)
    if (this.FilterHotelLocation.length === MOST_PLACES) return
    this.FilterHotelLocation = [...this.FilterHotelLocation, name]
    if (this.found[name]) return
    const place = await findPlace(shell, `${name}, ${stay!.city.CityName}`)
    if (this.stay !== stay) return
    if (place) return void (this.found[name] = place)
    this.dropPlace(name)
    shell.dialogs.ShowError(`Failed: ${name}`)
  }

  private dropPlace(name: string) {
    this.FilterHotelLocation = this.FilterHotelLocation.filter((one) => one !== name)
  }

  distancesOf(hotel: Hotel) {
    return GetDistance(
      hotel,
      this.FilterHotelLocation.flatMap((name) => this.found[name] ?? []),
    )
  }

  protected get subject() {
    const { CheckInDate, CheckOutDate, city } = this.stay!
    return `${cityName(city)} , ${CheckInDate} - ${CheckOutDate}`
  }

  protected takeMessage() {
    const [offer] = this.offers
    if (this.hotels.length === 1) return offerText(offer!)
    this.shell.dialogs.ShowError('Please Select Any One Hotel')
    return null
  }

  protected get pdf() {
    return pdfRequest(cityName(this.stay!.city), this.document, { FootCenterText: '[page]' })
  }

  private get offers(): OfferedHotel[] {
    const { stay } = this
    const [rooms, nights] = [stay!.rooms.length, nightsOf(stay!)]
    return this.hotels.map((hotel) => ({ hotel, price: this.priceOf(hotel), rooms, nights }))
  }

  protected get document() {
    const { root, Config, isAgent } = this.shell
    const { UserInfo } = root
    const company = root.CompanyDetails ?? Config.CompanyDetails
    const sender =
      isAgent && UserInfo
        ? {
            name: [UserInfo.FirstName, UserInfo.LastName].filter(Boolean).join(' '),
            address: [UserInfo.Address, UserInfo.City, UserInfo.Pincode].filter(Boolean).join(', '),
            mobile: UserInfo.CustomerMobile ?? '',
            mail: UserInfo.EmailID ?? '',
          }
        : {
            name: company.CompanyName,
            address: company.Address,
            mobile: company.MobileNo,
            mail: company.Email,
          }
    return offerDocument(this.offers, sender, Config.ShareLogo)
  }
}
