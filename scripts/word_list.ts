import { readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const FILE = fileURLToPath(new URL('../src/localisation/words.tsv', import.meta.url))
const MODULE = 'virtual:words/'

/** Every text of the client side by side in its twelve languages, English first; empty where not translated. */
interface WordList {
  /** The tables' names: "lobjEnglish", "lobjHindi" … */
  tables: string[]
  rows: string[][]
}

export function readWords(): WordList {
  const [tables, ...rows] = readFileSync(FILE, 'utf8')
    .trimEnd()
    .split('\n')
    .map((line) => line.split('\t'))
  return { tables: tables!, rows }
}

export function writeWords({ tables, rows }: WordList) {
  const line = (row: string[]) => tables.map((_, column) => row[column] ?? '').join('\t')
  writeFileSync(FILE, [tables, ...rows].map((row) => `${line(row)}\n`).join(''))
}

/** Gives the client one module a language: pairs of English and translated text. */
export function wordTables(): Plugin {
  return {
    name: 'word-tables',
    resolveId: (id) => (id.startsWith(MODULE) ? `\0${id}` : undefined),
    load(id) {
      if (!id.startsWith(`\0${MODULE}`)) return
      this.addWatchFile(FILE)
      const { tables, rows } = readWords()
      const table = id.slice(MODULE.length + 1)
      const column = tables.indexOf(table)
      if (column < 1) throw new Error(`No such word table: ${table}`)
      const pairs = rows.filter((row) => row[column]).map((row) => [row[0], row[column]])
      return `export default JSON.parse(${JSON.stringify(JSON.stringify(pairs))})`
    },
  }
}
