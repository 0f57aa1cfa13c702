/**
 * Builds the tables in `src/refdata/tables` from raw data: `npx tsx scripts/build_refdata.ts FOLDER`. The
 * folder holds the files named in `src/refdata/tables/NOTICE.md`.
 */
import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import {
  ALSO_CALLED,
  CITIES,
  CLOSED,
  DOMESTIC_AIRLINES,
  LOW_COST,
  MODELS,
  NAMES,
  NO_NATION,
  POPULAR,
  WELL_KNOWN,
} from './refdata_choices.ts'

type Row = Record<string, string>

const folder = process.argv[2]
if (!folder) throw new Error('Name the folder with the raw data')
const read = (name: string, separator = ',') => parse(readFileSync(join(folder, name), 'utf8'), separator)

function write(name: string, rows: string[][]) {
  if (rows.flat().some((field) => /[\t\n]/.test(field))) throw new Error(`A tab within a field of ${name}`)
  const file = new URL(`../src/refdata/tables/${name}.txt`, import.meta.url)
  writeFileSync(file, rows.map((row) => `${row.join('\t')}\n`).join(''))
  console.log(`${name}: ${rows.length} rows`)
}

/** Group, country and currency in one; code, city, its other names, the airport's name. Likeliest first. */
function airports(): string[][] {
  const currencies = new Map(read('countries.csv', '^').map((row) => [row.iso_2char_code, row.ccy_code]))
  const areas = read('metropolitan_areas.csv')
  const areaCity = new Map(areas.map((row) => [row['Airport Code'], row['City Name']!]))
  const known = new Map<string, string[]>()
  const add = (code: string, country: string, city: string, name: string) => {
    const away = WELL_KNOWN.includes(code) ? 'G' : 'I'
    const group = POPULAR.includes(code) ? 'P' : country === 'IN' ? 'H' : away
    const head = group + country + (currencies.get(country) ?? '')
    known.set(code, [head, code, cityName(city), ALSO_CALLED[code] ?? '', name])
  }
  for (const row of areas) add(row['City Code']!, row.Country!, row['City Name']!, 'All airports')
  for (const row of read('airports.csv')) {
    const code = row.iata!
    if (CLOSED.includes(code)) continue
    const name = properName(NAMES[code] ?? row.name!)
    add(code, row.country!, CITIES[code] ?? areaCity.get(code) ?? (rawCity(row) || placeOf(name)), name)
  }
  const order = [...POPULAR, ...WELL_KNOWN]
  const missing = order.filter((code) => !known.has(code))
  if (missing.length) throw new Error(`Not in the raw data: ${missing.join(' ')}`)
  const rank = ([head, code]: string[]) => ['PHGI'.indexOf(head![0]!), order.indexOf(code!)] as const
  return [...known.values()].sort((a, b) => {
    const [group, place] = rank(a)
    const [otherGroup, otherPlace] = rank(b)
    if (group !== otherGroup || place !== otherPlace) return group - otherGroup || place - otherPlace
    // Home airports by city; the others by country, backwards, then by code.
    return group === 1 ? compare(a[2]!, b[2]!) : compare(b[0]!, a[0]!) || compare(a[1]!, b[1]!)
  })
}

/** Airlines that no longer fly stay: old bookings name them. */
function airlines(): string[][] {
  const domestic = new Set(DOMESTIC_AIRLINES.map(([code]) => code))
  const abroad = new Map(DOMESTIC_AIRLINES.filter((row) => row[3]).map(([code, , name]) => [code, name]))
  const rows = read('airlines.csv', '^')
    .filter((row) => isAirline(row) && !row.validity_to)
    .sort((a, b) => compare(a.validity_from!, b.validity_from!))
  // A code that was given on belongs to the airline that has it now.
  for (const row of rows)
    if (!domestic.has(row['2char_code']!)) abroad.set(row['2char_code']!, row.name!.trim())
  return [
    ...DOMESTIC_AIRLINES.map(([code, kind, name]) => [code, kind, 'D', name]),
    ...[...abroad]
      .sort(([a], [b]) => compare(a, b))
      .map(([code, name]) => [code, LOW_COST.includes(code) ? 'LCC' : 'FSC', 'I', name]),
  ]
}

/** Codes that begin with 1 or "*" belong to reservation systems and alliances; some rows are freight or rail. */
const isAirline = (row: Row) =>
  /^[02-9A-Z][0-9A-Z]$/.test(row['2char_code']!) &&
  row.name &&
  !['C', 'CT', 'F', 'G', 'R'].includes(row.type!)

/** IATA code, ICAO code, model. Buses and trains are no aircraft. */
function aircraft(): string[][] {
  return read('aircraft.csv', '^')
    .filter((row) => !`${row.manufacturer} ${row.model}`.includes('Surface Equipment'))
    .map(({ iata_code, icao_code, manufacturer, model }) => {
      const maker = manufacturer!.split(' / ')[0]!.replace('Antonow', 'Antonov')
      const type = (MODELS[iata_code!] ?? model!).trim().replace(/ (pax|Passenger)$/, '')
      const named = type.toLowerCase().startsWith(maker.toLowerCase())
      return [
        iata_code!,
        /^[A-Z]\w{1,3}$/.test(icao_code!) ? icao_code! : '',
        named ? type : `${maker} ${type}`.trim(),
      ]
    })
}

/** Code and name, by name. The forces of the United States travel on papers of their own. */
function countries(): string[][] {
  const nations = read('countries.csv', '^').filter((row) => !NO_NATION.includes(row.iso_2char_code!))
  const rows = nations.map((row) => [row.iso_2char_code!, plain(row.name!).trim()])
  return [...rows.sort((a, b) => compare(a[1]!, b[1]!)), ['USAF', 'US Armed Forces']]
}

/** The city of an airport row, without the place of the airfield, the island or the region. */
function rawCity({ city, country }: Row): string {
  const [first] = city!.replace(/\(.*?\)/g, '').split(',')
  return country === 'FR' ? first!.split('/')[0]! : first!
}

/** What an airport without a city is named after: "Kolhapur Airport". */
const placeOf = (name: string) =>
  name
    .replace(/\(.*?\)/g, '')
    .replace(
      /\s+(International|Intl|Regional|Municipal|Domestic|Airport|Air|Airfield|Army|Naval|Aerodrome|Airstrip)\b.*/,
      '',
    )

const cityName = (city: string) =>
  plain(city)
    .replace(/\s*\/\s*/g, '-')
    .replace(/^-|-$|[^\w\s.'-]/g, '')
    .replace(/\s+/g, ' ')
    .trim()
    .toUpperCase()

const properName = (name: string) =>
  plain(name)
    .replace(/\s*\/\s*/g, ' / ')
    .replace(/\s+/g, ' ')
    .replace(/Airport Airport$/, 'Airport')
    .trim()

/** Each letter that no accent explains, followed by how it is written plainly. */
const LETTERS = "łl ŁL øo ØO đd ĐD ðd ÐD þth ÞTh æae ßss ıi ’' ´' –- °".split(' ')

/** Without accents, as airlines write names and most people type them. */
function plain(text: string): string {
  return text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[^ -~]/g, (letter) => {
      const entry = LETTERS.find(([first]) => first === letter)
      if (!entry) throw new Error(`How is "${letter}" written plainly?`)
      return entry.slice(1)
    })
}

function compare(a: string, b: string) {
  return a < b ? -1 : a > b ? 1 : 0
}

/** Rows by the names of the first line; a field in double quotes may hold the separator. */
function parse(text: string, separator: string): Row[] {
  const field = new RegExp(`(?:"((?:[^"]|"")*)"|([^\\${separator}]*))(?:\\${separator}|$)`, 'g')
  const [head, ...lines] = text
    .trimEnd()
    .split(/\r?\n/)
    .map((line) =>
      [...line.matchAll(field)].map(([, quoted, bare]) => quoted?.replaceAll('""', '"') ?? bare ?? ''),
    )
  return lines.map((fields) => Object.fromEntries(head!.map((name, column) => [name, fields[column] ?? ''])))
}

write('airports', airports())
write('airlines', airlines())
write('aircraft', aircraft())
write('countries', countries())
