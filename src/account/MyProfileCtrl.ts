import { toList } from '@/shell/outside_values'
import { Controller, Latest } from '@/shell/screen'
import { isAnswered } from '@/shell/server_client'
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
  CitySource: City[] = []
  /** The city list could not be had: that says nothing about the city. */
  cityLost = false
  private stateTyped = ''
  private readonly cities = new Latest()

  constructor(private readonly shell: Shell) {
    super()
  }

  get UserInfo() {
    return this.shell.root.UserInfo
  }

  get matchingStates() {
    return this.StateName.filter((entry) => entry.State.toLowerCase().includes(this.stateTyped))
  }

  async start() {
    if (!this.UserInfo) OpenLoginModel(this.shell, 'MyProfile')
    await signedIn(this.shell)
    this.readStored()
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
    // Nobody needs them before the fields are open.
    else if (!this.IsEdit || outcome.kind !== 'noAnswer') this.shell.tellAnswer(outcome)
  }

  findStates(typed: string) {
    this.stateTyped = typed.trim().toLowerCase()
  }

  chooseState(state: State | null) {
    if (state?.StateCode !== this.From?.StateCode) this.From1 = null
    this.From = state
  }

  /** Fills the city list for the typed text. Only the last question's answer counts. */
  async findCities(typed: string) {
    const query = new URLSearchParams({ StateCode: this.From?.StateCode ?? '', CityName: typed })
    const outcome = await this.cities.of(this.shell.server.get<City[]>(`Trading/GetCity?${query}`))
    if (!outcome) return
    this.CitySource = outcome.kind === 'success' ? toList(outcome.data) : []
    this.cityLost = !isAnswered(outcome)
  }

  private readStored() {
    const { State, StateCode, City, CityCode } = this.UserInfo ?? {}
    this.UpdUserInfo = { ...this.UserInfo }
    this.From = State ? { State, StateCode: StateCode ?? '' } : null
    this.From1 = City ? { Cityname: City, CityCode: CityCode ?? '' } : null
  }
}
