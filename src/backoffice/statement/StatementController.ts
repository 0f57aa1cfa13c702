import type { RetailerBalance } from '@/account/account_state'
import { Fetched } from '@/account/Fetched'
import { textToBase64 } from '@/platform/base64'
import { fnOpenLink, saveTable } from '@/shell/documents'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { TicketLoaders } from '@/tickets/booking_tickets'
import { TicketViewer } from '@/tickets/TicketViewer'
import { searchRows } from '../search_rows'
import { walletBalance } from '../wallet_balance'
import { statementColumns, type StatementColumn } from './statement_columns'
import { ConvertToCSV, statementTable } from './statement_files'
import {
  createPeriod,
  endDateFor,
  periodFault,
  statementRequest,
  type StatementKind,
  type StatementPeriod,
} from './statement_request'
import { readStatement, type Statement, type StatementRow } from './statement_rows'

/** The entries of the agent's account: the latest, those of a month, or those between two days. */
export class StatementController extends Controller {
  readonly AccountBalance: Fetched<RetailerBalance>
  readonly AccountStatement: Fetched<Statement>
  /** The dialog over the entries. */
  readonly tickets: TicketViewer
  StatementType_select: StatementKind = 1
  period: StatementPeriod
  SearchText = ''
  columns: StatementColumn[] = statementColumns()
  columnsOpen = false
  private readonly ProcessID: string

  constructor(
    private readonly shell: Shell,
    private readonly loaders: TicketLoaders,
  ) {
    super()
    const processId = shell.screenProcessId()
    this.ProcessID = processId
    this.tickets = new TicketViewer(shell)
    this.period = createPeriod(shell.platform.now())
    this.AccountBalance = walletBalance(shell, processId)
    this.AccountStatement = new Fetched(shell, {
      ask: () =>
        shell.server.post(
          'RetailerAccount/AccountStatement',
          statementRequest(this.StatementType_select, this.period),
          { processId, bearer: true },
        ),
      read: readStatement,
    })
  }

  async start() {
    await Promise.all([this.AccountBalance.load(), this.FetchStatement()])
  }

  /** The latest entries come by themselves; for the others the agent says first from when. */
  StatementTypeChange(kind: StatementKind) {
    this.StatementType_select = kind
    this.AccountStatement.clear()
    this.SearchText = ''
    if (kind === 1) void this.FetchStatement()
  }

  async FetchStatement() {
    const fault = periodFault(this.StatementType_select, this.period)
    if (fault) return this.shell.dialogs.tell(fault)
    // Never the entries of one period under another.
    this.AccountStatement.clear()
    await this.AccountStatement.load()
  }

  fnFromDatecng() {
    this.period.EndDate = endDateFor(this.period)
  }

  get found() {
    return searchRows(this.AccountStatement.value?.Content ?? [], this.SearchText)
  }

  get ALLColumn_select() {
    return this.columns.every(({ selected }) => selected)
  }

  /** Shows every column, or the usual ones. */
  SelectAllCheck(all: boolean) {
    this.columns = statementColumns(all)
  }

  /** Saves the latest entries as they are shown; a month or a range as the file that the agency gives with it. */
  exportToExcel() {
    const { shell, columns } = this
    const { Content, StatementDownloadModel } = this.AccountStatement.value!
    if (this.StatementType_select === 1)
      return saveTable(shell, 'AccountStatement', statementTable(Content, columns))
    const today = shell.platform.now()
    // The mark tells a spreadsheet that names may have any letters.
    const file = `data:text/csv;base64,${textToBase64(`\uFEFF${ConvertToCSV(StatementDownloadModel)}`)}`
    return fnOpenLink(shell, `filename_${today.getMonth()}_${today.getDay()}`, file, 'text/csv')
  }

  hasTicket({ ProductId, TransactionId }: StatementRow) {
    return ProductId in this.loaders && Boolean(TransactionId) && TransactionId !== 'NIL'
  }

  /** Opens the tickets of an entry, whatever was booked. */
  async OpenTicket({ ProductId, TransactionId }: StatementRow) {
    const { shell, ProcessID } = this
    const tickets = await this.loaders[ProductId]!(shell, TransactionId, ProcessID, () => {
      void this.FetchStatement()
    })
    if (tickets) this.tickets.show(tickets)
  }
}
