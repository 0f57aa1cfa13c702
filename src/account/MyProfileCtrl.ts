/*
 * Shows and edits the profile of the signed-in user. start() opens the login if nobody is signed
 * in, waits for a user, fills the form from the stored record, lays unfinished edits over it and
 * then fetches the states. Edits live in UpdUserInfo, with the chosen state and city held apart as
 * From and From1; UpdateUser joins them again for saving, while cancelEdit reads the stored record
 * anew.
 */
import { findByName, type Found } from '@/components/find_entries'
import { askForCities } from '@/refdata/city_lookup'
import { toList } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { UserRecord } from '@/shell/user_record'
import { OpenLoginModel, signedIn } from './account_dialogs'
import { UpdateUserInfo, ValidateGSTNumber } from './save_user'

export interface State {
  State: string
  StateCode: string
}

export interface City {
  Cityname: string
  CityCode: string
}

/** The signed-in user's name and postal details, seen and edited. */
export class MyProfileCtrl extends Controller {
  /** The fields are locked and the edit control is offered. */
  IsEdit = true
  UpdUserInfo: UserRecord = {}
  /** The chosen state and city; untouched they keep the stored ones. */
  From: State | null = null
  From1: City | null = null
  StateName: State[] = []
  /** What was being edited before a change of language. */
  private readonly typed: object | undefined

  constructor(private readonly shell: Shell) {
    super()
    this.typed = shell.typed.take('profile', () => {
      const { IsEdit, UpdUserInfo, From, From1 } = this
      // Nothing is kept while the fields are locked, so the next start shows the stored record
      // alone.
      return IsEdit ? undefined : { IsEdit, UpdUserInfo, From, From1 }
    })
  }

  get UserInfo() {
    return this.shell.root.UserInfo
  }

  async start() {
    if (!this.UserInfo) OpenLoginModel(this.shell, 'MyProfile')
    await signedIn(this.shell)
    this.readStored()
    // Must follow readStored(), which would overwrite the restored edits. With nothing kept, typed
    // is undefined and Object.assign changes nothing.
    Object.assign(this, this.typed)
    await this.GetState()
  }

  enableEdit() {
    this.readStored()
    this.IsEdit = false
    if (!this.StateName.length) void this.GetState()
  }

  cancelEdit() {
    this.readStored()
    this.IsEdit = true
  }

  async UpdateUser() {
    const { From, From1 } = this
    if (!ValidateGSTNumber(this.shell, this.UpdUserInfo)) return
    // A successful save locks the fields again; a failed one leaves IsEdit false, and editing goes
    // on.
    this.IsEdit = await UpdateUserInfo(this.shell, {
      ...this.UpdUserInfo,
      State: From?.State ?? '',
      StateCode: From?.StateCode ?? '',
      City: From1?.Cityname ?? '',
      CityCode: From1?.CityCode ?? '',
    })
  }

  async GetState() {
    const outcome = await this.shell.server.post<State[]>('Trading/GetStateData', {}, { header: 'none' })
    if (outcome.kind === 'success') this.StateName = toList(outcome.data)
    // Their sheet says so itself, and offers to try again.
    else if (outcome.kind !== 'noAnswer') this.shell.tellAnswer(outcome)
  }

  chooseState(state: State) {
    // A city belongs to its state, so another state clears it; choosing the same state again keeps
    // it.
    if (state.StateCode !== this.From?.StateCode) this.From1 = null
    this.From = state
  }

  async findStates(text: string): Promise<Found<State>[] | undefined> {
    if (!this.StateName.length) await this.GetState()
    // Undefined means the states could not be had, while a list without entries means that nothing
    // matched. As long as StateName is empty, each search asks for it again.
    return this.StateName.length ? findByName(this.StateName, 'State', text) : undefined
  }

  /** The cities of the chosen state. */
  async findCities(text: string, pause: () => Promise<boolean>): Promise<Found<City>[] | undefined> {
    // When pause() gives false, the search ends here with an empty list and sends no request.
    if (!(await pause())) return []
    const query = new URLSearchParams({ StateCode: this.From?.StateCode ?? '', CityName: text })
    const found = await askForCities<City>(this.shell, `Trading/GetCity?${query}`)
    return found?.map((city) => ({ entry: city, name: city.Cityname }))
  }

  private readStored() {
    const { State, StateCode, City, CityCode } = this.UserInfo ?? {}
    // A shallow copy, so that typing doesn't change the shared user record before it is saved.
    this.UpdUserInfo = { ...this.UserInfo }
    this.From = State ? { State, StateCode: StateCode ?? '' } : null
    this.From1 = City ? { Cityname: City, CityCode: CityCode ?? '' } : null
  }
}
