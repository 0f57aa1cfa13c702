import { mkdtemp, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { json as readJson } from 'node:stream/consumers'
import { gzipSync } from 'node:zlib'
import { chromium, type Page } from '@playwright/test'
import dayjs from 'dayjs'
import { build, preview, type Plugin } from 'vite'
import { createFlightBooking } from '../src/flight/flight_booking'
import { airSearchRequest, type AirSearchRequest } from '../src/flight/search/air_search_request'
import { readFlight } from '../src/flight/search/read_flight'
import { sampleCriteria } from '../src/flight/search/sample_flights'
import { writeResultsQuery } from '../src/flight/search_form/results_query'
import { success } from '../standin/answers'
import { searchAnswer } from '../standin/flight/search_answer'
import { findChromium } from './find_chromium'

/**
 * Prints how long a traveller waits for the client, beside what the plan of the house allows: the production
 * build in a real browser. The best of several tries counts: the others tell of the machine.
 */
const TRIES = 12
/** A cheap phone's processor takes so many times as long as this one. */
const SLOWED = 4
const FLIGHTS = 300

/** A thread's answer. Every other thread finds the same flights, so that six of them make 600 cards. */
function busyAnswer(question: AirSearchRequest, fares: number): string {
  const { ThreadIndex, InventoryType } = question
  const found = searchAnswer({ ...question, InventoryType: 0 }, '', new Date())
  const Flights = found.TripDetails[0]!.Flights.slice(0, FLIGHTS).map((flight, index) => ({
    ...flight,
    InventoryType,
    Flight_Numbers: `${flight.Flight_Numbers}-${index * 2 + (ThreadIndex % 2)}`,
    Fares: Array.from({ length: fares }, (_, row) => {
      const { FareDetails, ...fare } = flight.Fares[row % flight.Fares.length]!
      const Total_Amount = FareDetails[0]!.Total_Amount + ((row * 37 + ThreadIndex * 11) % 400)
      const Fare_Id = `${ThreadIndex}.${index}.${row}`
      return { ...fare, Fare_Id, FareDetails: [{ ...FareDetails[0]!, Total_Amount }] }
    }),
  }))
  return JSON.stringify(success({ Filler2: JSON.stringify({ ...found, TripDetails: [{ Flights }] }) }))
}

/** Answers searches in place of the stand-in, which takes its time: at once, then a thread every half second. */
let fares = 2
const answers = new Map<string, string>()
const quickAgency: Plugin = {
  name: 'quick-agency',
  enforce: 'pre',
  configurePreviewServer: ({ middlewares }) => {
    middlewares.use(async (request, response, next) => {
      if (!request.url?.endsWith('/FlightSearch/Search')) return next()
      const question = (await readJson(request)) as AirSearchRequest
      const key = `${question.ThreadIndex} ${fares}`
      if (!answers.has(key)) answers.set(key, busyAnswer(question, fares))
      setTimeout(() => response.end(answers.get(key)), question.ThreadIndex * 500)
    })
  },
}

const dist = await mkdtemp(join(tmpdir(), 'bench-'))
await build({ mode: 'test', build: { outDir: dist, emptyOutDir: true }, logLevel: 'error' })
const server = await preview({ build: { outDir: dist }, plugins: [quickAgency], logLevel: 'error' })
const client = server.resolvedUrls!.local[0]!
const date = dayjs().add(30, 'day').format('DD/MM/YYYY')
const search = sampleCriteria({ legs: [{ ...sampleCriteria().legs[0], date }], defence: true })
const results = `${client}#flights/${writeResultsQuery(search)}`
const browser = await chromium.launch({ executablePath: findChromium() })

/** A phone that runs a script, given as text, before each start of the client. */
async function openPhone(script: string) {
  const page = await browser.newPage({
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
  })
  const defence = JSON.stringify({ Category: 'Indian Navy', ServiceNumber: '1' })
  await page.addInitScript(`sessionStorage.DefenceTrack = '${defence}'; ${script}`)
  return page
}

/**
 * Opens a screen from another one, as the client does: each change starts it anew. Gives what the phone's script
 * reports: looking into the page from outside would keep its processor busy meanwhile.
 */
async function changePage<T>(page: Page, address: string): Promise<T> {
  await page.goto(`${client}#aboutus`)
  await page.getByRole('heading', { name: 'ABOUT US', exact: true }).waitFor()
  await page.waitForTimeout(1000)
  const report = page.waitForEvent('console', (message) => message.text().startsWith('measured'))
  await page.goto(address)
  return JSON.parse((await report).text().slice('measured'.length)) as T
}

/** What the phone holds when a flight has been chosen on the results. */
function chosenFlight(ProcessID: string) {
  const retail = airSearchRequest(search, { ThreadIndex: 0, InventoryType: 0, airlines: [''] })
  const { Search_Key, TripDetails } = searchAnswer(retail, ProcessID, new Date())
  const flight = readFlight(TripDetails[0]!.Flights[0]!)!
  const trip = { ...flight, TripIndex: 0, Pushed: true, Search_Key, SelectedFare: flight.Fares[0]! } as const
  const booking = createFlightBooking(ProcessID, search, [trip], { byCode: () => undefined }, '₹')
  return { PreviousCtrl: 'search', [`FO_${ProcessID}`]: JSON.stringify(booking) }
}

/**
 * Milliseconds from a page change until an element is drawn and until a search leaves, and the kilobytes of script that
 * it took. `stored` lies on the phone.
 */
async function pageChange(address: string, element: string, stored = {}) {
  const page = await openPhone(`
    Object.assign(localStorage, ${JSON.stringify(stored)})
    const look = () => {
      if (!document.querySelector('${element}')) return requestAnimationFrame(look)
      setTimeout(() => console.debug('measured' + performance.now()))
    }
    look()`)
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWED })
  const times: number[] = []
  const searches: number[] = []
  let scripts: string[] = []
  for (let attempt = 0; attempt < TRIES; attempt++) {
    times.push(await changePage<number>(page, address))
    searches.push(
      await page.evaluate(() => {
        const calls = performance.getEntriesByType('resource')
        return calls.find(({ name }) => name.endsWith('/FlightSearch/Search'))?.startTime ?? 0
      }),
    )
    scripts = await page.evaluate(() =>
      performance.getEntriesByType('resource').flatMap(({ name }) => /assets\/.*\.js$/.exec(name) ?? []),
    )
  }
  await page.close()
  const sizes = scripts.map(async (script) => gzipSync(await readFile(join(dist, script))).length)
  const script = sumOf(await Promise.all(sizes)) / 1024
  return { time: Math.min(...times), searches: Math.min(...searches), script }
}

/** Milliseconds that the six answers of a search take from the moment each is read until its flights stand. */
async function merging() {
  const page = await openPhone(`
    const took = []
    const { parse } = JSON
    JSON.parse = (text) => {
      const record = parse(text)
      const start = performance.now()
      if (record?.TripDetails)
        setTimeout(() => {
          document.body.offsetHeight
          if (took.push(performance.now() - start) === 6) console.debug('measured' + JSON.stringify(took))
        })
      return record
    }`)
  const tries: number[][] = []
  for (let attempt = 0; attempt < TRIES; attempt++) {
    tries.push(await changePage<number[]>(page, results))
  }
  const best = tries[0]!.map((_, thread) => Math.min(...tries.map((took) => took[thread]!)))
  return { page, time: sumOf(best) }
}

/** Milliseconds from a tap until its effect is drawn; two buttons are tapped in turn. */
async function tapping(page: Page, ...names: string[]) {
  const times: number[] = []
  for (let attempt = 0; attempt < TRIES; attempt++) {
    await page.waitForTimeout(500)
    const button = page.getByRole('button', { name: names[attempt % names.length], exact: true })
    const drawn = button.evaluate(
      (element: HTMLElement) =>
        new Promise<number>((resolve) => {
          const start = performance.now()
          element.click()
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - start)))
        }),
    )
    times.push(await drawn)
  }
  return Math.min(...times)
}

/** Milliseconds from a search's first answer until its first card is drawn, on a slow phone that stays on the results. */
async function firstCard(path: string, search: string, fill: (page: Page) => Promise<void>) {
  const times: number[] = []
  for (;;) {
    const page = await openPhone('')
    await page.goto(`${client}#${path}`)
    await fill(page)
    const devtools = await page.context().newCDPSession(page)
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWED })
    const button = page.getByRole('button', { name: search, exact: true })
    const drawn = button.evaluate(async (element: HTMLElement) => {
      const { parse } = JSON
      let start = 0
      JSON.parse = (text: string) => {
        if (text.length > 10_000) start ||= performance.now()
        return parse(text)
      }
      element.click()
      while (!document.querySelector('article')) await new Promise(requestAnimationFrame)
      await new Promise((resolve) => setTimeout(resolve))
      return performance.now() - start
    })
    times.push(await drawn)
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
    if (times.length === 4) return { page, time: Math.min(...times) }
    await page.close()
  }
}

const sumOf = (numbers: number[]) => numbers.reduce((sum, number) => sum + number, 0)

const print = (what: string, measured: number, most: number, unit = 'ms') =>
  console.log(`${measured.toFixed(0).padStart(5)} ${unit} of ${most} ${unit}  ${what}`)

const home = await pageChange(`${client}#home`, 'button[type=submit]')
print('page change until home can be used', home.time, 500)
const found = await pageChange(results, 'article')
print('page change until the searches leave', found.searches, 250)
print('page change until the first flight is drawn', found.time, 700)
const booking = await pageChange(`${client}#FlightBooking/refno=p1`, 'main input', chosenFlight('p1'))
print('page change until the booking screen can be used', booking.time, 500)

fares = 10
const { page, time } = await merging()
print(`merging, ordering and drawing six answers of ${FLIGHTS} flights`, time, 100)
print('a filter tap on 600 cards', await tapping(page, 'Non-Stop'), 50)
await page.getByRole('button', { name: 'Sort' }).tap()
print('a sort tap on 600 cards', await tapping(page, 'Highest', 'Cheapest'), 50)
const hotels = await firstCard('HotelSearch', 'Search Hotel', async (page) => {
  await page.getByRole('button', { name: /^City/ }).click()
  await page.getByPlaceholder('Type City here').fill('Panaji')
  await page.getByRole('button', { name: 'Panaji, Goa, India' }).click()
  // Its sheet slides away.
  await page.waitForTimeout(500)
})
print('first hotel after the first answer', hotels.time, 700)
await hotels.page.getByRole('button', { name: 'Filter' }).click()
print('a filter tap on 250 hotels', await tapping(hotels.page, '4 Star'), 50)
const buses = await firstCard('BusSearch', 'Search Bus', async (page) => {
  await page.getByRole('button', { name: /^Departure/ }).click()
  await page.locator('.q-date__arrow').nth(1).click()
  // The next month slides in.
  await page.waitForTimeout(500)
  await page.locator('.q-date__calendar-item--in').getByText('20', { exact: true }).click()
  await page.waitForTimeout(500)
})
print('first bus after the first answer', buses.time, 700)
await buses.page
  .getByRole('button', { name: /^Southern Star.* A\/C Sleeper/ })
  .first()
  .click()
const seat = buses.page.getByRole('button', { name: /deck, \d/ }).first()
print(
  'a tap on a seat of two decks',
  await tapping(buses.page, (await seat.textContent())!.split(' rupees')[0] + ' rupees'),
  50,
)
print('script that home needs, compressed', home.script, 250, 'KB')

await browser.close()
await server.close()
await rm(dist, { recursive: true })
