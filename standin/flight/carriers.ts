/** An airline of the stand-in: where it is at home, where its flights connect, how far it goes. */
export interface Carrier {
  /**
   * What a flight's Airline_Code is compared with, for instance when seats are priced.
   */
  code: string
  name: string
  home: string
  /**
   * Airport codes, at least one for each airline in the table.
   */
  hubs: string[]
  /** Part of the traffic within its home country. */
  share: number
  /** Longest flight in kilometres. */
  reach: number
  /** Price level; 1 is the cheapest large airline. */
  price: number
  /** Sells cabins beyond economy. */
  fullService: boolean
  /** The supplier behind it; 18 marks special fares. */
  api: number
}

/**
 * One line of the table below, read by position, so its order has to match the destructuring in
 * `carriers`. Hubs are one text with single spaces between the codes; `api` comes last because it
 * may be left out.
 */
type Row = [
  code: string,
  name: string,
  home: string,
  hubs: string,
  share: number,
  reach: number,
  price: number,
  api?: number,
]

/**
 * A share of 0 means no traffic within the home country.
 */
const rows: Row[] = [
  ['6E', 'IndiGo', 'IN', 'DEL BOM BLR HYD MAA CCU', 0.45, 5200, 1, 2],
  ['AI', 'Air India', 'IN', 'DEL BOM', 0.2, 14000, 1.14],
  ['SG', 'SpiceJet', 'IN', 'DEL HYD', 0.1, 4000, 0.96, 5],
  ['UK', 'Vistara', 'IN', 'DEL BOM', 0.11, 7000, 1.18, 3],
  ['QP', 'Akasa Air', 'IN', 'BOM BLR', 0.08, 3000, 0.94, 18],
  ['IX', 'Air India Express', 'IN', 'COK DEL BLR', 0.07, 4000, 0.93],
  ['EK', 'Emirates', 'AE', 'DXB', 0.1, 14500, 1.2],
  ['FZ', 'flydubai', 'AE', 'DXB', 0, 5000, 1.02],
  ['EY', 'Etihad Airways', 'AE', 'AUH', 0, 14500, 1.12],
  ['G9', 'Air Arabia', 'AE', 'SHJ', 0, 4500, 0.94],
  ['QR', 'Qatar Airways', 'QA', 'DOH', 0, 14500, 1.22],
  ['WY', 'Oman Air', 'OM', 'MCT', 0, 7500, 1.03],
  ['GF', 'Gulf Air', 'BH', 'BAH', 0, 7000, 0.98],
  ['KU', 'Kuwait Airways', 'KW', 'KWI', 0, 11000, 0.97],
  ['SV', 'Saudia', 'SA', 'JED RUH', 0.3, 11000, 1],
  ['SQ', 'Singapore Airlines', 'SG', 'SIN', 0, 15500, 1.2],
  ['TR', 'Scoot', 'SG', 'SIN', 0, 8000, 0.92],
  ['MH', 'Malaysia Airlines', 'MY', 'KUL', 0.3, 11000, 1.02],
  ['AK', 'AirAsia', 'MY', 'KUL', 0.4, 4500, 0.88],
  ['TG', 'Thai Airways', 'TH', 'BKK', 0.4, 10000, 1.08],
  ['UL', 'SriLankan Airlines', 'LK', 'CMB', 0, 9000, 0.96],
  ['CX', 'Cathay Pacific', 'HK', 'HKG', 0, 14000, 1.14],
  ['GA', 'Garuda Indonesia', 'ID', 'CGK DPS', 0.4, 7000, 1.05],
  ['PR', 'Philippine Airlines', 'PH', 'MNL', 0, 12000, 1.02],
  ['BA', 'British Airways', 'GB', 'LHR', 0.4, 14000, 1.18],
  ['LH', 'Lufthansa', 'DE', 'FRA', 0, 13000, 1.16],
  ['AF', 'Air France', 'FR', 'CDG', 0, 13000, 1.13],
  ['KL', 'KLM', 'NL', 'AMS', 0, 13000, 1.12],
  ['LX', 'SWISS', 'CH', 'ZRH', 0, 12000, 1.2],
  ['TK', 'Turkish Airlines', 'TR', 'IST', 0, 13000, 1.06],
]

/**
 * Whoever is not listed here counts as full service. A new low-cost airline has to be added to
 * both lists, or its ordinary seats from row 4 on would be free.
 */
const lowCost = new Set(['6E', 'SG', 'QP', 'IX', 'FZ', 'G9', 'TR', 'AK'])

/**
 * A row without `api` gets 1. From the first row come six hubs, supplier 2 and no full service;
 * from the second two hubs, supplier 1 and full service.
 */
export const carriers: Carrier[] = rows.map(([code, name, home, hubs, share, reach, price, api = 1]) => ({
  code,
  name,
  home,
  hubs: hubs.split(' '),
  share,
  reach,
  price,
  fullService: !lowCost.has(code),
  api,
}))
