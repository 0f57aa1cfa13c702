import { NO_COST_CENTRE } from '@/checkout/cost_centres'
import { readTexts } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { EditedList } from './EditedList'
import { readStatus, type OfficeStatus } from './status'
import { newUser, personOf, type UserForm } from './user_form'

const texts = ['OperatorId', 'Firstname', 'Lastname', 'SubRetailerId', 'Mobilenumber', 'Email'] as const

/** A user who works for one of the agent's cost centres. */
type Operator = Record<(typeof texts)[number], string> & { Status: OfficeStatus }

const formOf = (operator: Operator): UserForm => ({
  id: operator.OperatorId,
  MobileNumber: operator.Mobilenumber,
  FirstName: operator.Firstname,
  LastName: operator.Lastname,
  EmailID: operator.Email,
  SelectedStatus: operator.Status ?? 1,
})

/** The operators of the agent's cost centres. */
export class OperatorCtrl extends Controller {
  SelectedCostCenter = NO_COST_CENTRE
  readonly OperatorList: EditedList<Operator, UserForm>

  constructor(private readonly shell: Shell) {
    super()
    const processId = shell.screenProcessId()
    this.OperatorList = new EditedList(shell, processId, {
      ask: () =>
        shell.server.post(
          'RetailerAccount/ListofOperator',
          { SubRetailerID: this.SelectedCostCenter },
          { processId, bearer: true },
        ),
      read: (row) => ({ ...readTexts(row, texts), Status: readStatus(row.Status) }),
      form: (operator) => (operator ? formOf(operator) : newUser()),
      fault: (form) => (form.id ? undefined : this.fault),
      create: (form) => ({
        action: 'RetailerAccount/CreateOperator',
        body: { SubRetailerID: this.SelectedCostCenter, UserID: form.MobileNumber, ...personOf(form) },
        done: 'User Created Successfully',
      }),
      update: (form) => ({
        action: 'RetailerAccount/UpdateOperator',
        body: {
          OperatorID: form.id,
          UserID: form.MobileNumber,
          ...personOf(form),
          Status: form.SelectedStatus,
        },
        done: 'User Updated SuccessFully',
      }),
    })
  }

  /** Another cost centre was chosen. */
  ViewOperatorList() {
    this.OperatorList.clear()
    return this.OperatorList.load()
  }

  /** Opens the form for a new operator of the chosen cost centre. */
  AddOperator() {
    if (this.fault) this.shell.dialogs.ShowError(this.fault)
    else this.OperatorList.add()
  }

  /** Why nobody can be added. */
  private get fault() {
    return this.SelectedCostCenter === NO_COST_CENTRE ? 'Please Select SubCorporate' : undefined
  }
}
