import type { RetailerBalance } from '@/account/account_state'
import { toList, toText } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { Fetched } from './Fetched'
import { walletBalance } from './wallet_balance'

/** An account of the agency into which the agent pays. */
interface BankAccountDetail {
  BankName: string
  AccountNumber: string
  BranchName: string
  IFSCCode: string
  AccountType: string
}

const readAccount = (row: Partial<Record<keyof BankAccountDetail, unknown>>): BankAccountDetail => ({
  BankName: toText(row.BankName),
  AccountNumber: toText(row.AccountNumber),
  BranchName: toText(row.BranchName),
  IFSCCode: toText(row.IFSCCode),
  AccountType: toText(row.AccountType),
})

/** The agent's balance, and the bank accounts for filling it up. */
export class AccountBalanceCtrl extends Controller {
  readonly AccountBalance: Fetched<RetailerBalance>
  readonly BankDetails: Fetched<BankAccountDetail[]>

  constructor(shell: Shell) {
    super()
    const processId = shell.screenProcessId()
    this.AccountBalance = walletBalance(shell, processId)
    this.BankDetails = new Fetched(shell, {
      ask: () =>
        shell.server.post('RetailerAccount/GetBankData', {}, { header: 'bare', processId, bearer: true }),
      read: (data) => toList((data as { Table1?: [] } | null)?.Table1).map(readAccount),
    })
  }

  async start() {
    await Promise.all([this.AccountBalance.load(), this.BankDetails.load()])
  }
}
