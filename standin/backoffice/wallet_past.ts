/*
 * Makes up the past of the demo agent's wallet. It walks day by day through the last 300 days,
 * entering flight payments from seeds and a deposit whenever the running balance gets low. The
 * entries are then put in order of time, and an opening entry is placed before them, worked out
 * backwards so that the sum is the wallet's present amount.
 */
import { demoWallet } from '../account/accounts'
import { pick, seeded } from '../seeded'

/** What came into an agent's wallet or went out of it. */
export interface WalletEntry {
  retailer: string
  reference: string
  /**
   * Positive for money coming in, negative for money going out.
   */
  amount: number
  at: Date
  /** For what the agency has no booking of any more. */
  about?: EntryFacts
}

export interface EntryFacts {
  ProductId: number
  Productname: string
  Description: string
  PassengerName?: string
  CustomerMobileno?: string
  SupplierTransactionID?: string
  AirlineCode?: string
  UserRemarks?: string
}

const DAY = 86_400_000
const cents = (amount: number) => Math.round(amount * 100) / 100

const routes = ['DEL-BOM', 'MAA-BLR', 'BOM-GOI', 'HYD-DEL', 'CCU-MAA', 'BLR-COK', 'DEL-DXB', 'BOM-SIN']
const passengers = ['Asha Raman', 'Vikram Rao', 'Nila Menon', 'Joseph Mathew', 'Farah Khan', 'Dev Pillai']
const airlines = ['6E', 'AI', 'SG', 'QP']
/** Among them what a spreadsheet would misread. */
const remarks = ['', '', '', 'Counter 2, paid in cash', '=refund due', '+1 bag\nasked for at the desk']

/** The demo agent's account up to now: a busy last month, and a line or two a day before. It ends at the balance. */
export function pastEntries(now: Date): WalletEntry[] {
  // In January the month becomes -1, which Date turns into December of the year before.
  const lastMonth = new Date(now.getFullYear(), now.getMonth() - 1, 1)
  const thisMonth = new Date(now.getFullYear(), now.getMonth(), 1)
  const entries: WalletEntry[] = []
  // This balance just decides when deposits are due; the opening entry is calculated separately
  // below.
  let balance = 300_000
  const enter = (at: Date, amount: number, reference: string, about: EntryFacts) => {
    balance += amount
    entries.push({ retailer: demoWallet.retailer, reference, amount: cents(amount), at, about })
  }
  const topUp = (at: Date) =>
    enter(at, 250_000, 'NIL', { ProductId: 0, Productname: 'Top-up', Description: 'Deposit received' })

  for (let day = new Date(now.getTime() - 300 * DAY); day < now; day = new Date(day.getTime() + DAY)) {
    const busy = day >= lastMonth && day < thisMonth
    for (let index = 0; index < (busy ? 40 : 2); index++) {
      // Later payments of a day lie minutes earlier, so entries are not added in order of time.
      const at = new Date(day.getTime() - index * 60_000)
      // The count grows with each entry, so every payment has a seed of its own.
      const seed = `${entries.length}`
      if (balance < 60_000) topUp(at)
      // A seeded value of 0.5 gives a payment of 1500 + 4500 = 6000. The reference is formed
      // before the entry is added, so the first is "BV100000"; a deposit uses up a number too.
      enter(at, -cents(1_500 + seeded(seed) * 9_000), `BV${100_000 + entries.length}`, flight(seed))
    }
  }
  // The running balance of a statement needs this order. Sorting is stable, so a deposit stays
  // ahead of the payment made at the same moment.
  entries.sort((one, other) => one.at.getTime() - other.at.getTime())

  const about = { ProductId: 0, Productname: 'Wallet', Description: 'Balance brought forward' }
  // With a wallet of 100 and entries that sum to -40, the opening is 140. Its date, 301 days back,
  // lies before all other entries.
  const opening = cents(demoWallet.amount - entries.reduce((sum, { amount }) => sum + amount, 0))
  const at = new Date(now.getTime() - 301 * DAY)
  return [{ retailer: demoWallet.retailer, reference: 'NIL', amount: opening, at, about }, ...entries]
}

/**
 * A different letter after the seed gives each field its own draw, so that route, passenger and
 * airline do not vary in step.
 */
const flight = (seed: string): EntryFacts => ({
  ProductId: 1,
  Productname: 'Flight',
  Description: pick(routes, `${seed}r`),
  PassengerName: pick(passengers, `${seed}p`),
  CustomerMobileno: '9840000010',
  SupplierTransactionID: `P${Math.floor(seeded(`${seed}s`) * 90_000 + 10_000)}`,
  AirlineCode: pick(airlines, `${seed}a`),
  UserRemarks: pick(remarks, `${seed}u`),
})
