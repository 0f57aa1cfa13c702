import { watch } from 'vue'
import { readRooms, roomsText, roomTotals } from '@/components/rooms'
import { flowId } from '@/shell/address'
import { isEarlier, screenDate } from '@/shell/dates'
import { markChoosing } from '@/shell/page_flow'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import {
  takeResultsWish,
  writeHotelRecord,
  type Hotel,
  type HotelBooking,
  type HotelFare,
} from '../hotel_records'
import { Shortlist } from '../shortlist/Shortlist'
import { loadHotel, loadPolicy, type OpenHotel } from './hotel_details'
import { GetPolicyMaxFare } from './hotel_policy'
import {
  cityName,
  copyStay,
  moveStay,
  newStay,
  nightsOf,
  nightsText,
  stayFromToday,
  type HotelStay,
} from './hotel_stay'
import { HotelResults } from './HotelResults'
import { readRecentStays } from './recent_hotel_searches'

/** The hotels from the search form to the chosen room. */
export class HotelSearchCtrl extends Controller {
  /** The search as it is being stated. */
  draft: HotelStay
  ResSearch: HotelStay[] = []
  /** The results stand in place of the form, or under it while the search is changed. */
  MasterResultView = false
  SearchBox = true
  MapListView = false
  /** The hotel that was opened last; it stays to be seen while its page slides away. */
  opened: OpenHotel | null = null
  RoomDetailsView = false
  /** The rules for one of its rooms, as markup. */
  CancellationPolicy = ''

  /** Ends when nobody waits for the hotel or the rules any more that are being asked for. */
  private asking = new AbortController()

  readonly results: HotelResults
  readonly shortlist: Shortlist

  constructor(private readonly shell: Shell) {
    super()
    this.draft = shell.typed.take('hotel', () => this.draft) ?? newStay(this.today())
    this.results = new HotelResults(shell, () => this.ShowSearchview())
    this.shortlist = new Shortlist(shell)
  }

  start() {
    const { local, cookies } = this.shell.platform
    this.shortlist.start()
    // Its own way back closes the page while the rules are asked for.
    watch(
      () => this.RoomDetailsView,
      (isOpen) => isOpen || this.asking.abort(),
    )
    this.ResSearch = readRecentStays(cookies, this.today())
    const searched = flowId(this.shell.href)
    const isWanted = takeResultsWish(local) || searched
    const stay = isWanted && this.results.BindResultsFromSessionStorage(searched)
    if (stay) this.showResults(stay)
  }

  stop() {
    this.results.stop()
  }

  back() {
    if (this.busy) this.asking.abort()
    else if (this.MasterResultView) this.ShowSearchview()
    else this.shell.LoadPage('home')
  }

  /** The form alone, with the search that it stated last. */
  ShowSearchview() {
    const { root, platform } = this.shell
    this.results.stop()
    this.leaveHotel()
    platform.address.replace('#HotelSearch')
    this.shell.searchAgain = undefined
    this.MasterResultView = this.shortlist.open = false
    this.SearchBox = true
    this.ResSearch = readRecentStays(platform.cookies, this.today())
    root.ModuleName = 'HOTEL'
    root.ModuleDetail = ''
    root.OpenModifySearch = null
  }

  /** What is still being asked about a hotel is not wanted any more, and none is open. */
  private leaveHotel() {
    this.asking.abort()
    this.RoomDetailsView = false
    this.CancellationPolicy = ''
  }

  /** Fills the form from a remembered search. */
  PreviousSearch(stay: HotelStay) {
    this.draft = copyStay(stay)
  }

  InitSearch() {
    this.MapListView = false
    this.search(copyStay(this.draft))
  }

  /** A form may be open over midnight, or hold what was searched before. */
  followToday() {
    this.draft = stayFromToday(this.draft, this.today())
  }

  /** Results may be open over midnight, too: nobody checks in on a day that has passed. */
  leavePastDay() {
    const { stay } = this.results
    if (this.MasterResultView && stay && isEarlier(stay.CheckInDate, this.today())) this.ShowSearchview()
  }

  private search(stated: HotelStay) {
    const stay = stayFromToday(stated, this.today())
    void this.results.HotelThreadSearch(stay)
    this.showResults(stay)
  }

  private showResults(stay: HotelStay) {
    const { root } = this.shell
    this.leaveHotel()
    this.draft = copyStay(stay)
    this.shortlist.begin(stay, this.results.request!.Header.ProcessId)
    this.MasterResultView = true
    this.SearchBox = false
    root.ModuleName = cityName(stay.city)
    root.ModuleDetail = `${nightsText(nightsOf(stay))}, ${roomsText(stay.rooms)}`
    root.OpenModifySearch = () => void this.ShowHideSearch()
    this.shell.searchAgain = () => this.search(stay)
  }

  /** Opens the form over the results. */
  async ShowHideSearch() {
    if (!(await this.shell.dialogs.ask({ text: 'Are you sure want to Modify Search Input ?' }))) return
    this.draft = copyStay(this.results.stay!)
    this.SearchBox = true
  }

  /** The same stay a day earlier or later; nothing before today. */
  dayAway(direction: 'increase' | 'decrease') {
    return moveStay(this.results.stay!, direction, this.today())
  }

  NextPrevDaySearch(direction: 'increase' | 'decrease') {
    const moved = this.dayAway(direction)
    if (moved) this.search(moved)
  }

  /** From the list to the map and back; either begins with all hotels. */
  ChangeView() {
    this.MapListView = !this.MapListView
    this.results.ResetAll()
  }

  fnHotelDetails(hotel: Hotel) {
    return this.doOnce(async () => {
      const { page, request } = this.results
      const { signal } = (this.asking = new AbortController())
      const opened = await loadHotel(this.shell, hotel, page.Search_Key, request!, signal)
      if (!opened) return
      this.opened = opened
      this.RoomDetailsView = true
      const begun = { Hotel_Key: opened.Hotel_Key, NoofNights: opened.request.NoofNight }
      writeHotelRecord(this.shell.platform, begun)
    })
  }

  HotelCancellationPolicy(fare: HotelFare) {
    return this.doOnce(async () => {
      const { signal } = (this.asking = new AbortController())
      this.CancellationPolicy = (await loadPolicy(this.shell, this.opened!, fare, signal)) ?? ''
    })
  }

  /** Takes a room to the booking. */
  SelectHotel(fare: HotelFare) {
    const { shell } = this
    const { hotel, Hotel_Key, Search_Key, request, fares } = this.opened!
    const { local, run } = shell.platform
    const isKept = writeHotelRecord(shell.platform, {
      Hotel_Key,
      NoofNights: request.NoofNight,
      Search_Key,
      Filler1: hotel.Filler1,
      Rooms_Count: request.RoomCount,
      TotalAdult: [roomTotals(readRooms(request.RoomArray))],
      SearchRequest: request,
      SearchDetails: { ...hotel, HotelRatePlanDetails: [...fares] },
      HotelFare: fare,
      PolicyDetails: GetPolicyMaxFare(run, request.From.originalObject),
      OperatorID: shell.isAgent ? (shell.root.UserInfo?.OperatorId ?? '') : '',
    } satisfies HotelBooking)
    if (!isKept) return void shell.dialogs.tellNoRoom('booking')
    markChoosing(local)
    shell.LoadPage('HotelBooking')
  }

  private today() {
    return screenDate(this.shell.platform.now())
  }
}
