/*
 * Holds the form in which an agent reports a deposit, and sends it to the agency. The chosen way
 * decides which fields from deposit_forms are shown and checked, while one deposit object holds
 * the values for all ways and the dates are kept apart. start fetches the bank lists, against
 * which the choices are checked before anything is sent.
 */
import type { Fetched } from '@/account/Fetched'
import { sendForm } from '@/account/send_form'
import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import { firstColumn } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'
import { fetchedChoices, type Choice } from '../choices'
import {
  depositForms,
  depositReport,
  emptyDeposit,
  type DepositField,
  type DepositWay,
} from './deposit_forms'

const results: Record<string, string> = {
  1: 'Topup Request created and sent for the Approvel Process',
  0: 'Updation Failed',
}

/** Reports money that the agent has paid in already, for the agency's staff to check. */
export class OfflineTopup extends CheckedForm {
  way: DepositWay = 'Cheque'
  deposit = emptyDeposit()
  /** The day of each way's deposit, "DD/MM/YYYY"; it may be left out. */
  dates: Record<DepositWay, string> = { Cheque: '', Nettransfer: '', Cash: '', Other: '' }
  /** The fields that are chosen from a list. */
  readonly lists: Partial<Record<DepositField['name'], Fetched<readonly Choice[]>>>

  constructor(
    private readonly shell: Shell,
    private readonly processId: string,
  ) {
    super()
    // Gives a function, so nothing is posted until the list is loaded.
    const ask = (action: string) => () =>
      shell.server.post(`RetailerAccount/${action}`, {}, { header: 'none', bearer: true })
    this.lists = {
      BankName: fetchedChoices(shell, ask('GetBankList'), ({ Bankid, BankName }) => ({
        value: Bankid,
        label: BankName,
      })),
      Deposited: fetchedChoices(shell, ask('GetDepositedBankList'), ({ Bankname, AccountNumber }) => {
        // depositReport splits this value at its first "~", so the separator must be the same in
        // both places.
        const account = `${Bankname}~${AccountNumber}`
        return { value: account, label: account }
      }),
    }
  }

  /** Fetches the lists that are not there yet. */
  async start() {
    // A list that failed is asked for again on each call, and clear calls this too; loaded lists
    // are left alone.
    await Promise.all(Object.values(this.lists).map((list) => list.state !== 'loaded' && list.load()))
  }

  get fields() {
    return depositForms[this.way].fields
  }

  /** Empties the form; the day stays. */
  clear() {
    this.deposit = emptyDeposit()
    this.failedChecks = 0
    void this.start()
  }

  async SubmitTopup() {
    if (this.check()) return
    const { shell, processId, way, deposit, dates } = this
    const answer = await sendForm(
      shell,
      'RetailerAccount/CreateTopupRequest',
      depositReport(way, deposit, dates[way], shell.root.UserInfo?.FirstName ?? ''),
      { processId, bearer: true },
    )
    if (!answer) return
    if (answer.kind !== 'success') return shell.tellAnswer(answer)
    // An answer without a first column, or with a code other than 1 or 0, finds no text and counts
    // as an error. The form then keeps what was typed.
    const text = results[firstColumn(answer.data) ?? '']
    if (!text) return shell.dialogs.ShowError('Internal Server Error.')
    this.clear()
    void shell.dialogs.tell(text)
  }

  protected findFaults() {
    // Only the fields of the current way are checked, so values that another way would need don't
    // block the report.
    return faultsOf(
      Object.fromEntries(this.fields.map((field) => [field.name, this.isMissing(field) && field.missing])),
    )
  }

  private isMissing({ name }: DepositField) {
    // The day may be left out, and it is kept in dates, not in the deposit.
    if (name === 'DateofTransaction') return false
    const value = this.deposit[name]
    const list = this.lists[name]
    // A choice must be in its loaded list, so while the list is not there the field counts as
    // missing.
    if (list) return !list.value?.some((entry) => entry.value === value)
    // "0" and "abc" both fail as amounts, since neither 0 nor NaN is greater than 0.
    return name === 'Amount' ? !(Number(value) > 0) : !value.trim()
  }
}
