/*
 * Answers with an agent's account statement and the bank accounts for deposits. A statement is
 * built from the world's wallet entries: each gets its facts, from the entry itself or from its
 * booking, and the balance after it. The period is chosen from the finished rows, which are then
 * sent in two shapes, one for display and one for a file.
 */
import dayjs from 'dayjs'
import { SERVER_DATE } from '@/shell/dates'
import type { Actions, Call } from '../agency'
import { allBookings } from '../all_bookings'
import { noAnswer, refused, success } from '../answers'
import { productNames, type Product, type World } from '../world'
import { bankAccounts } from './bank_accounts'
import type { EntryFacts, WalletEntry } from './wallet_past'

/** How many entries the mini statement has. */
const MINI = 20

/** The numbers of the products whose tickets can be opened. */
const productIds: Partial<Record<Product, number>> = { flight: 1, bus: 2, hotel: 3 }

/** The account of an agent: its entries, and where money can be paid in. */
export default function walletActions(world: World): Actions {
  const factsOf = ({ reference, about }: WalletEntry): EntryFacts => {
    const booking = world.bookings.find(reference)
    // Facts stored with the entry win; an entry with neither facts nor a booking is shown as a
    // plain wallet movement.
    if (about || !booking) return about ?? { ProductId: 0, Productname: 'Wallet', Description: '' }
    // Asking for the flight gives access to its segments. Where there is none, the empty lists
    // make the description fall back to the product's name.
    const { flights = [], pnrs = [] } = world.bookings.find(reference, 'flight')?.booked ?? {}
    // A connection shows its two ends: DEL-BOM followed by BOM-GOI becomes "DEL-GOI". Each flight
    // needs at least one segment.
    const cities = flights.map(({ Segments }) => `${Segments[0]!.Origin}-${Segments.at(-1)!.Destination}`)
    return {
      ProductId: productIds[booking.product] ?? 0,
      Productname: productNames[booking.product],
      Description: cities.join(', ') || productNames[booking.product],
      PassengerName: booking.owner.name,
      CustomerMobileno: booking.owner.mobile,
      SupplierTransactionID: pnrs.join(' '),
      AirlineCode: flights[0]?.Airline_Code,
    }
  }

  /** Every entry with the balance after it, the newest first. */
  const statementOf = ({ header }: Call) => {
    // This must come before the entries are read, since older bookings are paid and refunded as
    // they are entered.
    allBookings(world)
    const user = [...world.accounts.values()].find(({ user }) => user.RetailerId === header.RetailerId)?.user
    let balance = 0
    // The balance runs in stored order, so entries must stand oldest first, and the reversal has
    // to follow the sum. Filtering makes a new array, so the world's own order is kept.
    return world.walletEntries
      .filter(({ retailer }) => retailer === header.RetailerId)
      .map((entry) => {
        // Rounding at every step keeps fractions from piling up: 0.1 + 0.2 becomes 0.3.
        balance = Math.round((balance + entry.amount) * 100) / 100
        return { entry, row: rowOf(entry, factsOf(entry), balance, user?.FirstName ?? '') }
      })
      .reverse()
  }

  return {
    'RetailerAccount/GetBankData': async () => {
      await world.pause(500)
      return success({ Table1: bankAccounts })
    },
    'RetailerAccount/AccountStatement': async (call) => {
      const { DateFlag, FromDate, ToDate, Month, Year } = call.body
      await world.pause(700)
      // The end is moved to the close of its day, so entries of the last day are included.
      const [from, to] = [dayjs(FromDate, SERVER_DATE), dayjs(ToDate, SERVER_DATE).endOf('day')]
      // A range that begins on the 13th gets no answer, and one on the 14th a timed-out session.
      if (DateFlag === 2 && from.date() === 13) return noAnswer()
      if (DateFlag === 2 && from.date() === 14) return refused('Your session has timed out', '100')
      const entries = statementOf(call)
      // DateFlag 1 takes the newest entries, 3 a calendar month with Month counted from 1, and
      // other values the range. Balances were worked out over the whole account before, so a short
      // period still shows the right ones.
      const found =
        DateFlag === 1
          ? entries.slice(0, MINI)
          : entries.filter(({ entry: { at } }) =>
              DateFlag === 3
                ? at.getMonth() + 1 === Month && at.getFullYear() === Year
                : at >= from.toDate() && at <= to.toDate(),
            )
      // Both lists are JSON text inside the JSON answer, so the caller has to parse them
      // separately.
      return success({
        Filler1: JSON.stringify(found.map(({ row }) => row)),
        Filler2: JSON.stringify(found.map(({ row }) => downloadOf(row))),
      })
    },
  }
}

const rowOf = (entry: WalletEntry, facts: EntryFacts, RemainingAmount: number, Username: string) => {
  // The sign moves into Type: an entry of -1500 becomes Amount 1500 with "DR", while zero counts
  // as "CR".
  const Amount = Math.abs(entry.amount)
  return {
    TransactionId: entry.reference,
    Username,
    SupplierTransactionID: '',
    AirlineCode: '',
    PassengerName: '',
    CustomerMobileno: '',
    UserRemarks: '',
    ...facts,
    Datetime: dayjs(entry.at).format('DD/MM/YYYY HH:mm'),
    // The price is debited whole.
    GrossAmount: Amount,
    Markup: 0,
    Commission: 0,
    TDS: 0,
    SGST: 0,
    CGST: 0,
    IGST: 0,
    Penality: 0,
    PromoAmount: 0,
    Type: entry.amount < 0 ? 'DR' : 'CR',
    Amount,
    RemainingAmount,
  }
}

/** The same for a file, with other names. */
const downloadOf = (row: ReturnType<typeof rowOf>) => ({
  ReferenceNo: row.TransactionId,
  Date: row.Datetime,
  Product: row.Productname,
  Description: row.Description,
  Passenger: row.PassengerName || null,
  Type: row.Type,
  Amount: row.Amount,
  Balance: row.RemainingAmount,
  Remarks: row.UserRemarks,
})
