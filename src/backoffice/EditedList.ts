import { markRaw } from 'vue'
import { toList } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { sendOnce, tellFailure, type OfficeRequest } from './office_calls'
import { searchRows } from './search_rows'

/** What the form is sent with, and what the agent reads when it has arrived. */
export interface FormRequest extends OfficeRequest {
  done: string
}

/** A row as it came: any field may be missing, or a number where a text belongs. */
export type RawRow<Row> = Partial<Record<keyof Row, unknown>>

/** What tells one list of the back office from the next. */
export interface ListRules<Row extends object, Form extends object> {
  /** Asks the agency for the rows. */
  ask(): Promise<Outcome<unknown>>
  read(row: RawRow<Row>): Row
  /** The form that changes a row; without one an empty form. */
  form(row?: Row): Form
  /** What keeps the form from being sent, beyond what its fields check. */
  fault?(form: Form): string | undefined
  create(form: Form): FormRequest
  update(form: Form): FormRequest
}

/** A list of the back office that is searched while typing, with a form that adds to it and changes its rows. */
export class EditedList<Row extends object, Form extends object> extends Controller {
  state: 'unasked' | 'waiting' | 'listed' | 'failed' = 'unasked'
  rows: readonly Row[] = []
  /** Why there is no list. */
  reason = ''
  SearchString = ''
  form: Form
  mode: 'create' | 'update' = 'create'
  /** The form stands over the list. */
  open = false
  private run = 0

  constructor(
    private readonly shell: Shell,
    private readonly processId: string,
    private readonly rules: ListRules<Row, Form>,
  ) {
    super()
    this.form = rules.form()
  }

  /** Fetches the list anew; only the answer to the last call counts. */
  async load() {
    const run = ++this.run
    this.state = 'waiting'
    const answer = await this.rules.ask()
    if (run !== this.run) return
    if (answer.kind === 'success') {
      const rows = toList(answer.data as RawRow<Row>[] | null)
      this.rows = markRaw(rows.map((row) => this.rules.read(row)))
      this.state = 'listed'
      return
    }
    this.reason = answer.text || 'Please Try Again'
    this.state = 'failed'
    if (answer.kind === 'sessionEnded') tellFailure(this.shell, answer)
  }

  get found() {
    return searchRows(this.rows, this.SearchString)
  }

  add() {
    this.show('create', this.rules.form())
  }

  edit(row: Row) {
    this.show('update', this.rules.form(row))
  }

  /** Sends the form. It closes once it has arrived and keeps its values otherwise. */
  async send() {
    const { shell, rules, mode, form } = this
    const fault = rules.fault?.(form)
    if (fault) return shell.dialogs.ShowError(fault)
    const request = rules[mode](form)
    const answer = await sendOnce(shell, request, this.processId)
    if (answer?.kind === 'success') {
      this.open = false
      void shell.dialogs.tell(request.done)
    }
    // Without an answer the list tells whether it has arrived.
    if (answer?.kind === 'success' || answer?.kind === 'noAnswer') await this.load()
  }

  private show(mode: 'create' | 'update', form: Form) {
    Object.assign(this, { mode, form, open: true })
  }
}
