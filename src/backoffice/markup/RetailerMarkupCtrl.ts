/*
 * Lists the agent's markup rules by status and lets them be added and changed through a
 * `MarkupForm`. `start` fetches the inventory types and the rules together. After a saved form the
 * status filter is set back before `EditedList` fetches again, so that the rule just sent is not
 * filtered out of the new list.
 */
import type { Fetched } from '@/account/Fetched'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { fetchedChoices, type Choice } from '../choices'
import { EditedList } from '../EditedList'
import { NOT_CHOSEN, readRule, type MarkupRule } from './markup_rules'
import { MarkupForm } from './MarkupForm'

const ALL = 2

/** What the agent earns on top of the fares, rule by rule. */
export class RetailerMarkupCtrl extends Controller {
  /** Which rules are listed: 1 the active ones, 0 the others. */
  MarkupStatus = ALL
  readonly MarkupList: EditedList<MarkupRule, MarkupForm>
  readonly InventoryList: Fetched<readonly Choice[]>

  constructor(shell: Shell) {
    super()
    const processId = shell.screenProcessId()
    const ask = (action: string, choices: object) =>
      shell.server.post(`RetailerAccount/${action}`, choices, { processId, bearer: true })
    // Asked with `NOT_CHOSEN` as the product, so this list does not depend on the form and is
    // fetched once at the start.
    this.InventoryList = fetchedChoices(
      shell,
      () => ask('GetInventory', { ProductID: NOT_CHOSEN }),
      ({ InventoryTypeId, InventoryTypeName }) => ({ value: InventoryTypeId, label: InventoryTypeName }),
    )
    this.MarkupList = new EditedList(shell, processId, {
      ask: () => ask('GetRetailerMarkup', { StatusID: this.MarkupStatus }),
      read: readRule,
      // Runs at every opening, so nothing carries over from the form before, and once without a
      // rule while `EditedList` is being built. Only an existing rule has choices whose lists can
      // be fetched at once; the form is returned without waiting for them.
      form: (rule) => {
        const form = new MarkupForm(shell, processId, rule)
        if (rule) void form.load()
        return form
      },
      // `check` leaves its faults on the form, where the screen can show them, so nothing is told
      // here.
      isReady: (form) => !form.check(),
      create: (form) => ({
        action: 'RetailerAccount/CreateRetailerMarkup',
        body: {
          ProductID: form.Product,
          BillerID: form.BillerId,
          ...form.markup,
          InventoryType: form.Inventory,
        },
        done: 'Retailer Markup Created ',
      }),
      update: (form, { RmkID }) => ({
        action: 'RetailerAccount/UpdateRetailerMarkup',
        body: {
          RmkID,
          RetailerId: '',
          ProductId: form.Product,
          BillerId: form.BillerId,
          ...form.markup,
          Status: form.SelectedStatus,
        },
        done: 'MarkUp Updated Successfully',
      }),
      // Whatever was listed before, the rule is among them.
      saved: () => (this.MarkupStatus = ALL),
    })
  }

  async start() {
    await Promise.all([this.InventoryList.load(), this.MarkupList.load()])
  }

  ViewRetailerMarkupByStatus(status: number) {
    this.MarkupStatus = status
    this.MarkupList.clear()
    return this.MarkupList.load()
  }
}
