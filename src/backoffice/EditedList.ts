import { Fetched } from '@/account/Fetched'
import { sendForm } from '@/account/send_form'
import { toList } from '@/shell/outside_values'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { searchRows } from './search_rows'

/** What the form is sent with. */
interface FormRequest {
  action: string
  body: object
  /** What the agent reads when it has arrived. */
  done: string
  /** Where this action's answer gives the reason for a refusal; without it the server's usual text counts. */
  reasonIn?: (data: unknown) => string | undefined
}

/** A row as it came: any field may be missing, or a number where a text belongs. */
export type RawRow<Row> = Partial<Record<keyof Row, unknown>>

/** What tells one list of the back office from the next. */
interface ListRules<Row extends object, Form extends object> {
  /** Asks the agency for the rows. */
  ask(): Promise<Outcome<unknown>>
  read(row: RawRow<Row>): Row
  /** The form that changes a row; without one an empty form. */
  form(row?: Row): Form
  /** False, after saying so, for what the fields' own checks let pass; without a row for a new one. */
  isReady?(form: Form, row?: Row): boolean
  create(form: Form): FormRequest
  update(form: Form, row: Row): FormRequest
  /** A form has arrived; the list is about to be fetched anew. */
  saved?(): void
}

/** A list of the back office that is searched while typing, with a form that adds to it and changes its rows. */
export class EditedList<Row extends object, Form extends object> extends Fetched<readonly Row[]> {
  SearchString = ''
  form: Form
  /** The row that the form changes; none while it adds one. */
  private edited?: Row
  /** The form stands over the list. */
  open = false
  private isOutdated = false

  constructor(
    shell: Shell,
    private readonly processId: string,
    private readonly rules: ListRules<Row, Form>,
  ) {
    super(shell, {
      ask: () => rules.ask(),
      read: (data) => toList(data as RawRow<Row>[] | null).map((row) => rules.read(row)),
    })
    this.form = rules.form()
  }

  get mode() {
    return this.edited ? 'update' : 'create'
  }

  get rows() {
    return this.value ?? []
  }

  get found() {
    return searchRows(this.rows, this.SearchString)
  }

  add() {
    this.show()
  }

  edit(row: Row) {
    this.show(row)
  }

  /** Sends the form. It closes once it has arrived and keeps its values otherwise. */
  async send() {
    const { shell, processId, rules, edited, form } = this
    if (rules.isReady?.(form, edited) === false) return
    const { action, body, done, reasonIn } = edited ? rules.update(form, edited) : rules.create(form)
    const answer = await sendForm(shell, action, body, { processId, bearer: true })
    this.isOutdated ||= !answer
    if (!answer) return
    if (answer.kind !== 'success') return shell.tellAnswer(answer, reasonIn?.(answer.data))
    this.open = this.isOutdated = false
    void shell.dialogs.tell(done)
    rules.saved?.()
    await this.load()
  }

  /** The form has been closed. Where a send got no answer, the list tells whether it has arrived. */
  async closed() {
    if (this.isOutdated) await this.load()
    this.isOutdated = false
  }

  private show(edited?: Row) {
    Object.assign(this, { edited, form: this.rules.form(edited), open: true })
  }
}
