import { askSubRetailers } from '@/checkout/cost_centres'
import { firstColumn, readTexts } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { EditedList } from './EditedList'
import { readStatus, type OfficeStatus } from './status'
import { newUser, personOf, type UserForm } from './user_form'

const texts = ['SubRetailerID', 'Companyname', 'FirstName', 'Lastname', 'Mobileno', 'Email'] as const

/** A part of the agent's company. While it is active, bookings offer it as a cost centre. */
type SubCorporate = Record<(typeof texts)[number], string> & { Status: OfficeStatus }
type SubCorporateForm = UserForm & { CompanyName: string }

const formOf = (row: SubCorporate): SubCorporateForm => ({
  id: row.SubRetailerID,
  MobileNumber: row.Mobileno,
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
      read: (row) => ({ ...readTexts(row, texts), Status: readStatus(row.Status) }),
      form: (row) => (row ? formOf(row) : { ...newUser(), CompanyName: '' }),
      create: (form) => ({
        action: 'RetailerAccount/CreateSubRetailer',
        body: { MobileNumber: form.MobileNumber, ...personOf(form), CompanyName: form.CompanyName },
        reasonIn: firstColumn,
        done: 'Sub Corporate Created Successfully',
      }),
      update: (form) => ({
        action: 'RetailerAccount/UpdateSubRetailer',
        body: {
          CompanyName: form.CompanyName,
          SubRetailerID: form.id,
          UserID: form.MobileNumber,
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
