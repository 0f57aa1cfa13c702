/*
 * Edits a copy of the GST details and writes it back to one of two places, chosen by isCustomer:
 * the user's record through UpdateUserInfo, or root.GSTInfo. The same choice decides where the
 * form is filled from, and the dialog closes only after the details have been validated and
 * stored.
 */
import { gstNumber } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { GstDetails } from '@/shell/user_record'
import { closeAccountDialog } from './account_state'
import { UpdateUserInfo, ValidateGSTNumber } from './save_user'

/** GST details for an invoice: a customer's stay with the account, an agent's or a guest's with the page. */
export class GstDetailsCtrl extends Controller {
  Details: GstDetails

  constructor(private readonly shell: Shell) {
    super()
    // For a guest or an agent the bracket is falsy, so GSTInfo is read; if that is missing too,
    // name and address start as ''.
    const known = (this.isCustomer && shell.root.UserInfo) || shell.root.GSTInfo
    this.Details = {
      GSTINNumber: gstNumber(known?.GSTINNumber),
      GSTINHolderName: known?.GSTINHolderName ?? '',
      GSTINHolderAddress: known?.GSTINHolderAddress ?? '',
    }
  }

  async UpdateGSTInfo() {
    const { shell } = this
    const Details = { ...this.Details, GSTINNumber: this.Details.GSTINNumber.toUpperCase() }
    if (!ValidateGSTNumber(shell, Details)) return
    if (this.isCustomer) {
      // A save that fails leaves the dialog open with the entries still in it.
      if (!(await UpdateUserInfo(shell, { ...shell.root.UserInfo, ...Details }))) return
    } else shell.root.GSTInfo = Details
    closeAccountDialog(shell)
  }

  private get isCustomer() {
    const { root, isAgent } = this.shell
    return Boolean(root.UserInfo) && !isAgent
  }
}
