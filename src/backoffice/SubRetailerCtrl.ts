/*
 * Lists the agent's sub-corporates and lets them be added and changed. `start` loads the list, and
 * `EditedList` does the searching, the form and the sending by the rules given here. Those rules
 * translate between three sets of names: the fields of a row, those of the form, and those that
 * the create and update actions expect.
 */
import { askSubRetailers } from '@/checkout/cost_centres'
import { firstColumn, readTexts, sentBack, toGiven, type Given } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { EditedList } from './EditedList'
import { readStatus, type OfficeStatus } from './status'
import { newUser, personOf, type UserForm } from './user_form'

/**
 * The spelling must match the fields of the answer exactly, mixed capitals included; the row type
 * takes its text fields from this list.
 */
const texts = ['Companyname', 'FirstName', 'Lastname', 'Email'] as const

/** A part of the agent's company. While it is active, bookings offer it as a cost centre. */
type SubCorporate = Record<(typeof texts)[number], string> &
  Record<'SubRetailerID' | 'Mobileno', Given> & { Status: OfficeStatus }
type SubCorporateForm = UserForm & { CompanyName: string }

/**
 * Turns a row into what the form edits. The mobile number may have come as a number, so it is made
 * text; a status that is undefined is shown as 1.
 */
const formOf = (row: SubCorporate): SubCorporateForm => ({
  MobileNumber: String(row.Mobileno),
  CompanyName: row.Companyname,
  FirstName: row.FirstName,
  LastName: row.Lastname,
  EmailID: row.Email,
  SelectedStatus: row.Status ?? 1,
})

/** All sub-corporates of the agent, active or not. */
export class SubRetailerCtrl extends Controller {
  readonly SubRetailerList: EditedList<SubCorporate, SubCorporateForm>

  constructor(shell: Shell) {
    super()
    const processId = shell.screenProcessId()
    this.SubRetailerList = new EditedList(shell, processId, {
      ask: () => askSubRetailers(shell, { processId, bearer: true }),
      read: (row) => ({
        ...readTexts(row, texts),
        SubRetailerID: toGiven(row.SubRetailerID),
        Mobileno: toGiven(row.Mobileno),
        Status: readStatus(row.Status),
      }),
      // `newUser` knows nothing of a company name, so the empty one is added here; a changed row
      // brings its own.
      form: (row) => (row ? formOf(row) : { ...newUser(), CompanyName: '' }),
      create: (form) => ({
        action: 'RetailerAccount/CreateSubRetailer',
        body: { MobileNumber: form.MobileNumber, ...personOf(form), CompanyName: form.CompanyName },
        reasonIn: firstColumn,
        done: 'Sub Corporate Created Successfully',
      }),
      // The mobile number goes out as `UserID` here but as `MobileNumber` on creation, and the
      // status is sent with a change but not with a new entry.
      update: (form, { SubRetailerID, Mobileno }) => ({
        action: 'RetailerAccount/UpdateSubRetailer',
        body: {
          CompanyName: form.CompanyName,
          SubRetailerID,
          UserID: sentBack(form.MobileNumber, Mobileno),
          ...personOf(form),
          Status: form.SelectedStatus,
        },
        done: 'Sub Corporate Updated SuccessFully',
      }),
    })
  }

  start() {
    return this.SubRetailerList.load()
  }
}
