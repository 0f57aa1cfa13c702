import { Fetched } from '@/account/Fetched'
import { toList, toText } from '@/shell/outside_values'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'

/** An entry of a list to choose from. */
export interface Choice {
  value: string
  label: string
}

type Row = Record<string, unknown>

/** A list of the agency's that a form chooses from: `entry` reads a row. */
export const fetchedChoices = (
  shell: Shell,
  ask: () => Promise<Outcome<unknown>>,
  entry: (row: Row) => Record<keyof Choice, unknown>,
) =>
  new Fetched<readonly Choice[]>(shell, {
    ask,
    read: (data) =>
      toList(data as Row[] | null)
        .map(entry)
        .map(({ value, label }) => ({ value: toText(value), label: toText(label) })),
  })
