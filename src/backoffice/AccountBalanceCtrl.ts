/*
 * Holds two independent fetches for one screen: the agent's balance and the bank accounts to pay
 * into. The constructor builds both with the same process id, and `start` loads them side by side,
 * so neither waits for the other.
 */
import type { RetailerBalance } from '@/account/account_state'
import { Fetched } from '@/account/Fetched'
import { readTexts, toList } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { walletBalance } from './wallet_balance'

const texts = ['BankName', 'AccountNumber', 'BranchName', 'IFSCCode', 'AccountType'] as const

/** An account into which the agent pays. */
type BankAccountDetail = Record<(typeof texts)[number], string>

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
      read: (data) => {
        // `data` may be null and `Table1` may be missing; the fallback to an empty object keeps
        // the destructuring from throwing, and `toList` then gets undefined.
        const { Table1 } = (data ?? {}) as { Table1?: Partial<BankAccountDetail>[] }
        return toList(Table1).map((row) => readTexts(row, texts))
      },
    })
  }

  async start() {
    await Promise.all([this.AccountBalance.load(), this.BankDetails.load()])
  }
}
