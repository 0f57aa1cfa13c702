/*
 * Lists the operators of one chosen cost centre and lets the agent add or change them. The screen
 * itself holds little more than that choice; the list, its form and the sending are the work of
 * `EditedList`, which calls back into the rules given here. Those rules read `SelectedCostCenter`
 * when they run, so a load or a new operator goes by the choice of that moment.
 */
import { NO_COST_CENTRE } from '@/payment/payment_choice'
import { readTexts, sentBack, toGiven, type Given } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { EditedList } from './EditedList'
import { readStatus, type OfficeStatus } from './status'
import { newUser, personOf, type UserForm } from './user_form'

/**
 * The order matters to the search, which joins a row's values in turn: with the first name
 * directly before the last, a typed full name is found.
 */
const texts = ['Firstname', 'Lastname', 'SubRetailerId', 'Email'] as const

/** A user who works for one of the agent's cost centres. */
type Operator = Record<(typeof texts)[number], string> &
  Record<'OperatorId' | 'Mobilenumber', Given> & { Status: OfficeStatus }

/**
 * The form works with text, so a numeric mobile number is converted. A row whose status is
 * undefined opens as 1, and that is what an update sends unless the agent changes it.
 */
const formOf = (operator: Operator): UserForm => ({
  MobileNumber: String(operator.Mobilenumber),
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
      read: (row) => ({
        ...readTexts(row, texts),
        OperatorId: toGiven(row.OperatorId),
        Mobilenumber: toGiven(row.Mobilenumber),
        Status: readStatus(row.Status),
      }),
      form: (operator) => (operator ? formOf(operator) : newUser()),
      // A change goes by its `OperatorID` and needs no chosen cost centre. A new operator is
      // checked here as well as in `AddOperator`, because the choice can change while the form is
      // open.
      isReady: (_, operator) => Boolean(operator) || this.hasCostCentre(),
      create: (form) => ({
        action: 'RetailerAccount/CreateOperator',
        body: { SubRetailerID: this.SelectedCostCenter, UserID: form.MobileNumber, ...personOf(form) },
        done: 'User Created Successfully',
      }),
      update: (form, { OperatorId, Mobilenumber }) => ({
        action: 'RetailerAccount/UpdateOperator',
        body: {
          OperatorID: OperatorId,
          UserID: sentBack(form.MobileNumber, Mobilenumber),
          ...personOf(form),
          Status: form.SelectedStatus,
        },
        done: 'User Updated SuccessFully',
      }),
    })
  }

  /** Another cost centre was chosen. */
  ViewOperatorList() {
    // Cleared first, so that the rows of the previous cost centre do not stand under the new one
    // while the answer is awaited.
    this.OperatorList.clear()
    return this.OperatorList.load()
  }

  /** Opens the form for a new operator of the chosen cost centre. */
  AddOperator() {
    if (this.hasCostCentre()) this.OperatorList.add()
  }

  /** New users belong to a cost centre; false, after saying so, while none is chosen. */
  private hasCostCentre() {
    const isChosen = this.SelectedCostCenter !== NO_COST_CENTRE
    if (!isChosen) this.shell.dialogs.ShowError('Please Select SubCorporate')
    return isChosen
  }
}
