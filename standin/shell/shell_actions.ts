/*
 * Makes the actions that the shell calls by path: settings, country list, bank drawings and two
 * scripts. The ticker and banner rows travel as one JSON text inside the settings, so the receiver
 * parses that field separately. No action here keeps state, so they may be called in any order.
 */
import { CountryTable } from '@/refdata/countries'
import countryRows from '@/refdata/tables/countries.txt?raw'
import type { Action, Actions } from '../agency'
import { refused, success } from '../answers'
import { picture, svg } from '../drawing'

const ticker = [
  { ProductId: '1', MType: 1, Message: 'Check in online from 48 hours before departure.' },
  { ProductId: '1', MType: 2, Message: 'Internal note' },
  { ProductId: '2', MType: 1, Message: 'Bus fares have changed.' },
]

/**
 * These rows go out unfiltered, the one with Status 0 too, so choosing among them is left to the
 * receiver.
 */
const banners = [
  {
    Productid: '1',
    Status: 1,
    PromoName: 'FIRSTFLY',
    ImagePath: '',
    Tittle: 'Flat ₹500 off your first flight',
  },
  { Productid: '1', Status: 1, PromoName: 'GULF10', ImagePath: '', Tittle: '10% off flights to the Gulf' },
  { Productid: '1', Status: 0, PromoName: 'OLD', ImagePath: '', Tittle: 'Ended' },
]

/** A bank's house in a colour of its own. */
const drawBank = (hue: number) =>
  svg(
    24,
    24,
    `<path fill="hsl(${hue} 60% 32%)" d="M12 2 2 7v2h20V7zM4 11h3v7H4zm6 0h4v7h-4zm7 0h3v7h-3zM2 20h20v2H2z"/>`,
  )

/**
 * Makes a new Response at every call, because the body of a Response can be read only once.
 */
const script =
  (content: string): Action =>
  () =>
    new Response(content, { headers: { 'Content-Type': 'text/javascript' } })

/** The settings, which every screen asks for at its start, and what else the shell needs. */
export default function shellActions(): Actions {
  // The bank hues lie 72 degrees apart, from 0 to 288; a sixth bank at this step would reach 360
  // and look like the first.
  return {
    'Trading/GetSettings': () =>
      success({
        Filler1: JSON.stringify({ Table: ticker, Table1: banners }),
        Filler4: '203.0.113.7',
        Filler5: '0',
        Filler6: '',
      }),
    ...Object.fromEntries(
      ['fhbk', 'dctb', 'cmdl', 'wgbk', 'gngc'].map((bank, index): [string, Action] => [
        `banks/${bank}.svg`,
        () => picture(drawBank(index * 72)),
      ]),
    ),
    'Trading/GetCountrylist': ({ body }) =>
      Object.keys(body).length ? refused('Unexpected request') : success(new CountryTable(countryRows).all),
    // What the client tells them stands in `dataLayer` and `wigzo.calls`.
    'events/tags.js': script('window.dataLayer ??= []'),
    'events/marketing.js': script(
      'window.wigzo = Object.assign((...call) => void wigzo.calls.push(call), { calls: [] })',
    ),
  }
}
