/**
 * Keeps `src/localisation/words.tsv` complete: `npx tsx scripts/words.ts` appends a row for every text that the
 * client shows and the list lacks, and drops those that it no longer shows. With `--check` it fails when a row is lacking,
 * and says what each language lacks: that shows English until somebody translates it.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { shownTexts } from './shown_texts.ts'
import { readWords, writeWords } from './word_list.ts'

const list = readWords()
const known = new Set(list.rows.map(([english]) => english!))
if (known.size < list.rows.length) throw new Error('A text stands twice in the list of words')
const unfit = list.rows.flat().find((text) => text !== text.trim() || text.includes('*'))
if (unfit) throw new Error(`Neither "*" nor blanks around a text: "${unfit}"`)

/** "Confirmed" is how the agency's server says it of a hotel's stay: the client shows that word and has it nowhere. */
const shown = new Set<string>(['Confirmed'])
for (const name of readdirSync('src', { recursive: true, encoding: 'utf8' }).sort()) {
  if (!/\.(ts|vue)$/.test(name) || /\.(test|d)\.ts$|_fixture\.ts$|sample_/.test(name)) continue
  for (const text of shownTexts(name, readFileSync(`src/${name}`, 'utf8'))) {
    const english = text.replaceAll('*', '').trim()
    if (english) shown.add(english)
  }
}
const missing = [...shown].filter((english) => !known.has(english))

if (process.argv.includes('--check')) {
  for (const [column, table] of list.tables.entries()) {
    if (!column) continue
    const open = list.rows.filter((row) => shown.has(row[0]!) && !row[column]).map(([english]) => english!)
    const named = open.slice(0, 3).map((english) => JSON.stringify(english.slice(0, 40)))
    console.log(
      `${table}: ${open.length ? `${open.length} texts lack a translation: ${named.join(', ')} …` : 'complete'}`,
    )
  }
  if (missing.length) {
    console.error(`Not in the list of words (npx tsx scripts/words.ts adds them):\n${missing.join('\n')}`)
    process.exitCode = 1
  }
} else {
  const kept = list.rows.filter(([english]) => shown.has(english!))
  writeWords({ ...list, rows: [...kept, ...missing.map((english) => [english])] })
  console.log(`${missing.length} texts added, ${list.rows.length - kept.length} dropped`)
}
