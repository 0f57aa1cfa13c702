import { CheckedForm, type Fault } from '@/components/CheckedForm'
import { CL } from '@/localisation/localisation'
import { screenDate } from '@/shell/dates'
import type { Shell } from '@/shell/shell'
import { calendarOf, pickDate, setDate, type DateField } from '../calendar/travel_dates'
import { readDefenceTrack } from './defence_details'
import { formVariants, type FormName, type FormVariant } from './form_variants'
import { readRecentSearches, type RecentSearch } from './recent_searches'
import type { City, SearchCriteria, TripType } from './search_criteria'
import {
  addDiscountAbroad,
  addLeg,
  chooseCity,
  criteriaOf,
  draftOf,
  draftFaults,
  MultiCityValidation,
  mendDraft,
  newDraft,
  removeReturn,
  searchFromToday,
  swapCities,
  switchTripType,
  type DraftField,
  type SearchDraft,
  type SearchSoFar,
} from './search_draft'
import { specialFareNames, specialFares, type SpecialFare } from './special_fares'

const NO_CACHE_QUESTION =
  'SELECTING NO CACHE OPTION REQUIRES DIRECT COMMUNICATION WITH HOST AND MAY FURTHER DELAY YOUR RESPONSE TIME.DO YOU WANT TO CONTINUE WITH NO CACHE ?'

type CitySide = 'from' | 'to'

/** The form in which a flight search is stated, for every screen that holds one. */
export class SearchFormCtrl extends CheckedForm<Fault<DraftField>> {
  readonly variant: FormVariant
  draft: SearchDraft
  RecentAirSearchList: RecentSearch[]
  /** What stands over the form: one choice at a time. */
  sheet: '' | 'city' | 'date' | 'travellers' | 'defence' = ''
  /** The fields for which the city picker and the calendar were last opened. */
  cityField = { leg: 0, side: 'from' as CitySide }
  dateField: DateField = 0

  constructor(
    private readonly shell: Shell,
    name: FormName,
    /** Takes a search that is complete; none where the form is part of another one. */
    private readonly onSearch: (criteria: SearchCriteria) => void = () => {},
    start?: SearchSoFar,
  ) {
    super()
    this.variant = formVariants[name]
    this.draft = start
      ? draftOf(start)
      : (shell.typed.take(`search ${name}`, () => this.draft) ?? newDraft(this.day()))
    // What is missing of a search that came from elsewhere shows at once.
    if (start) this.showFaults()
    this.RecentAirSearchList = this.variant.recentSearches
      ? readRecentSearches(shell.platform.local, this.day(-1))
      : []
  }

  /** A form may be open over midnight, or hold what was searched before. */
  followToday() {
    this.draft = searchFromToday(this.draft, this.day())
  }

  /** Hands the search on, or says what is missing. */
  Search() {
    this.followToday()
    if (this.check()) return
    const detailsMissing = this.draft.defence && !readDefenceTrack(this.shell)
    if (detailsMissing && this.variant.asksDefenceDetails) this.sheet = 'defence'
    else this.onSearch(criteriaOf(this.draft))
  }

  protected findFaults() {
    return draftFaults(this.draft, this.day(), this.variant.sameCity)
  }

  /** The defence details are there. */
  DefenceContinue() {
    this.sheet = ''
    this.Search()
  }

  RBL_BookingType(type: TripType) {
    const { draft, variant } = this
    this.failedChecks = 0
    if (variant.keepsOnward) draft.returnDate ||= draft.legs[0]!.date
    switchTripType(draft, type, this.day(), this.day(variant.nights))
  }

  /** The round-trip discount makes a round trip a special one. */
  toggleRoundTripDiscount() {
    this.RBL_BookingType(this.draft.tripType === 'ROUNDTRIP' ? 'SPECIALROUNDTRIP' : 'ROUNDTRIP')
  }

  OpenAirCities(side: CitySide, leg = 0) {
    this.cityField = { leg, side }
    this.sheet = 'city'
  }

  /** Takes the city, and goes on to the destination while that is missing. */
  CitySelected(city: City) {
    const { leg, side } = this.cityField
    chooseCity(this.draft, leg, side, city)
    if (this.variant.discountAbroad) addDiscountAbroad(this.draft)
    if (side === 'from' && !this.draft.legs[leg]?.to) this.OpenAirCities('to', leg)
    else this.sheet = ''
  }

  RouteReplace() {
    swapCities(this.draft)
  }

  /** Adds a leg to the last one, once that is complete, and asks where it leads. */
  AddAnotherCity() {
    const { legs } = this.draft
    const last = legs.length - 1
    if (MultiCityValidation(legs[last]!, last, this.day()).length) return this.showFaults()
    this.failedChecks = 0
    addLeg(this.draft)
    this.OpenAirCities('to', last + 1)
  }

  RemoveAddCity() {
    if (this.draft.legs.length > 2) this.draft.legs.pop()
  }

  OpenAirDates(field: DateField) {
    this.dateField = field
    this.sheet = 'date'
  }

  /** What the calendar is opened with. */
  get calendar() {
    const [onward, back] = this.variant.dateTitles
    const title =
      this.draft.tripType === 'MULTICITY' ? 'Select Date' : this.dateField === 'return' ? back : onward
    return { title: CL(title), variant: this.variant.calendar, ...calendarOf(this.draft, this.dateField) }
  }

  SetDate(day: string) {
    const write = this.variant.datesMakeTripType ? pickDate : setDate
    write(this.draft, this.dateField, day)
    if (this.variant.discountAbroad) addDiscountAbroad(this.draft)
  }

  ClearReturnDate() {
    removeReturn(this.draft)
  }

  async toggleSpecialFare(fare: SpecialFare) {
    const { draft, variant } = this
    const on = !draft[fare]
    if (variant.exclusiveFares) {
      for (const name of specialFareNames) draft[name] = false
      if (fare !== 'defence') draft.children = draft.infants = 0
    }
    draft[fare] = on
    if (on && variant.explainedFares.includes(fare)) await this.ShowDefenceMsg(fare)
  }

  /** Says who may use a special fare; whoever may not goes without. */
  private async ShowDefenceMsg(fare: SpecialFare) {
    const { title, conditions, warning = '' } = specialFares[fare]
    const text = `${CL(conditions)} <b>${CL(warning)}</b>`
    const { SpecialFarePictures: place } = this.shell.Config
    const picture = place && `${place}${fare}.svg`
    const agreed = await this.shell.dialogs.ask({ title, text, formatted: true, kind: 'searchFare', picture })
    if (!agreed) for (const name of specialFareNames) this.draft[name] = false
  }

  async toggleNoCache() {
    this.draft.noCache = !this.draft.noCache
    if (this.draft.noCache) this.draft.noCache = await this.shell.dialogs.ask({ text: NO_CACHE_QUESTION })
  }

  /** Fills the form from a remembered search; days that have passed become today. */
  BindRecentSearch(search: RecentSearch) {
    this.draft = draftOf({ ...this.draft, ...search })
    mendDraft(this.draft, this.day())
  }

  /** "DD/MM/YYYY" of today or so many days later. */
  private day(later = 0) {
    const day = new Date(this.shell.platform.now())
    day.setDate(day.getDate() + later)
    return screenDate(day)
  }
}

/** For `v-bind`: opens and closes one of the sheets over the form. */
export const sheetOf = (form: SearchFormCtrl, name: SearchFormCtrl['sheet']) => ({
  modelValue: form.sheet === name,
  'onUpdate:modelValue': (open: boolean) => {
    if (!open && form.sheet === name) form.sheet = ''
  },
})
