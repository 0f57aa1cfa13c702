/*
 * Serves the bank lists for deposits, takes deposit reports and begins instant top-ups. A report
 * is answered but not stored, and its remarks choose the outcome. An instant top-up is entered
 * among the world's bookings, and its reference goes back as the transaction id for the payment.
 * Certain amounts bring out a failure instead.
 */
import type { Actions } from '../agency'
import { noAnswer, refused, success } from '../answers'
import type { World } from '../world'
import { bankAccounts } from './bank_accounts'

/**
 * Bankid is the position plus one, so reordering this list changes the ids.
 */
const banks = ['Harbour Bank', 'Coromandel Co-operative Bank', 'Bank of the Eastern Ghats']

/** Money for the agents' wallets: reported deposits, and payments that are about to begin. */
export default function topupActions(world: World): Actions {
  return {
    'RetailerAccount/GetBankList': async () => {
      await world.pause(400)
      return success(banks.map((BankName, index) => ({ Bankid: index + 1, BankName })))
    },
    'RetailerAccount/GetDepositedBankList': async () => {
      await world.pause(600)
      return success(
        bankAccounts.map(({ BankName, AccountNumber }) => ({ AccountNumber, Bankname: BankName })),
      )
    },

    // The agency's staff look at it later.
    'RetailerAccount/CreateTopupRequest': async ({ body }) => {
      await world.pause(700)
      // The envelope reports success for "0" and "2" as well; callers must read Column1 to learn
      // the outcome.
      const result = (Column1: string) => success([{ Column1 }])
      // Upper and lower case are alike, and missing remarks end in the default, an accepted
      // report.
      switch (String(body.Remarks).toLowerCase()) {
        case 'refused':
          return refused('This deposit has been reported already')
        case 'late':
          return refused('Your session has timed out', '100')
        case 'silent':
          return noAnswer()
        case 'failed':
          return result('0')
        case 'odd':
          return result('2')
        default:
          return result('1')
      }
    },

    'RetailerAccount/InstantTopupRequest': async ({ body, header }) => {
      await world.pause(500)
      const amount = Number(body.Amount)
      // Both amounts return before a booking is added, so no reference is left behind, not even
      // when the answer fails to come.
      if (amount === 404) return refused('Your wallet takes no top-ups today')
      if (amount === 504) return noAnswer()
      const { RetailerId: retailer = '', SubRetailerId: subRetailer = '', CustomerMobileNumber } = header
      const owner = { retailer, subRetailer, name: '', email: '', mobile: CustomerMobileNumber ?? '' }
      // There is nothing to book behind a top-up, hence null. Name and e-mail stay empty because
      // the header supplies just the ids and the mobile number.
      const { reference } = world.bookings.add({ product: 'topUp', owner, amount, booked: null })
      return success([{ TransactionID: reference }])
    },
  }
}
