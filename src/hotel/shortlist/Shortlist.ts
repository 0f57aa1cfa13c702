import { markRaw } from 'vue'
import { readRecord, writeRecord } from '@/platform/storage'
import { pdfRequest, savePdf } from '@/shell/documents'
import { toNumber } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { SendSMS, Sendmail } from '@/tickets/ticket_sharing'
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
}

/** What is sent of hotels that nobody has booked yet. */
const sharedText = (Content: string) => ({ BookRefNo: '', ProductID: 3, Content })

/**
 * Hotels that are set aside to be sent to somebody. An agent may add to their prices; what is sent shows the sum, never what
 * was added. It holds until the next search.
 */
export class Shortlist extends Controller {
  hotels: readonly Hotel[] = []
  open = false
  form: 'mail' | 'sms' | null = null
  /** Added to every price, and to single ones, by the hotel's id. */
  Mail_Markup = ''
  AddMarkup: Record<string, string> = {}

  To_Mail = ''
  Subject_Mail = ''
  SMSMobileNumber = ''

  /** Names of the chosen places, and those that the map service has found. */
  FilterHotelLocation: readonly string[] = []
  private found: Record<string, Place> = {}
  private stay: HotelStay | null = null
  private ProcessId = ''

  constructor(private readonly shell: Shell) {
    super()
  }

  /** Another search has begun, or the last one is on show again: then its hotels are there again, too. */
  begin(stay: HotelStay, ProcessId: string) {
    const kept = readRecord<KeptShortlist>(this.shell.platform.run, KEY)
    this.stay = stay
    this.ProcessId = ProcessId
    this.hotels = markRaw(kept?.ProcessId === ProcessId ? kept.hotels : [])
    this.FilterHotelLocation = []
    this.found = {}
    this.AddMarkup = {}
    this.open = false
  }

  has({ HotelId }: Hotel) {
    return this.hotels.some((hotel) => hotel.HotelId === HotelId)
  }

  toggle(hotel: Hotel) {
    const others = this.hotels.filter(({ HotelId }) => HotelId !== hotel.HotelId)
    this.hotels = markRaw(others.length < this.hotels.length ? others : [...this.hotels, hotel])
    const kept: KeptShortlist = { ProcessId: this.ProcessId, hotels: this.hotels }
    writeRecord(this.shell.platform.run, KEY, kept)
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

  /** Opens the mail's form, with what is known of it. */
  writeMail() {
    const { UserInfo } = this.shell.root
    const { CheckInDate, CheckOutDate, city } = this.stay!
    this.To_Mail = UserInfo?.EmailID ?? ''
    this.Subject_Mail = `${cityName(city)} , ${CheckInDate} - ${CheckOutDate}`
    this.form = 'mail'
  }

  /** Short messages have room for one hotel. */
  private get onlyOffer(): OfferedHotel | null {
    const [offer] = this.offers
    if (this.hotels.length === 1) return offer!
    this.shell.dialogs.ShowError('Please Select Any One Hotel')
    return null
  }

  writeSms() {
    if (!this.onlyOffer) return
    this.SMSMobileNumber ||= this.shell.root.UserInfo?.CustomerMobile ?? ''
    this.form = 'sms'
  }

  openMessenger() {
    const offer = this.onlyOffer
    if (!offer) return
    const { platform, Config } = this.shell
    platform.phone.openWindow(`${Config.VisaChat.Address}/send?text=${encodeURIComponent(offerText(offer))}`)
  }

  fnSendMail() {
    return this.send('Email Sent Successfully !', () =>
      Sendmail(this.shell, sharedText(this.document), this.To_Mail, this.Subject_Mail),
    )
  }

  fnSendSMS() {
    return this.send('SMS Sent Successfully !', () =>
      SendSMS(this.shell, sharedText(offerText(this.offers[0]!)), this.SMSMobileNumber),
    )
  }

  private send(done: string, task: () => Promise<boolean>) {
    return this.doOnce(async () => {
      if (!(await task())) return
      this.form = null
      void this.shell.dialogs.tell(done)
    })
  }

  fnSelectedHotelDownload() {
    const request = pdfRequest(cityName(this.stay!.city), this.document, { FootCenterText: '[page]' })
    return this.doOnce(() => savePdf(this.shell, request))
  }

  private get offers(): OfferedHotel[] {
    const { stay } = this
    const [rooms, nights] = [stay!.rooms.length, nightsOf(stay!)]
    return this.hotels.map((hotel) => ({ hotel, price: this.priceOf(hotel), rooms, nights }))
  }

  private get document() {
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
