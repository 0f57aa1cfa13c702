/*
 * Describes, for each way of paying money in, which fields the form shows and which names its
 * report carries. The form edits one flat deposit, created by emptyDeposit, whatever the way.
 * depositReport then adds the values that the form doesn't hold, and picks from the whole only
 * what the way's own list names. Fields and report are separate lists, so a field added to one
 * must be added to the other as well.
 */
import type { FieldType } from '@/components/field_rules'
import { serverDate } from '@/shell/dates'

/** How an agent has paid money in. */
export type DepositWay = 'Cheque' | 'Nettransfer' | 'Cash' | 'Other'

/** What is filled in, by the names that the agency has for it. */
export const emptyDeposit = () => ({
  BankConfirmationNumber: '',
  BankName: '',
  AccountNumber: '',
  BranchName: '',
  Amount: '',
  PayableAt: '',
  /** The agency's account: the bank's name, "~" and the number. */
  Deposited: '',
  DepositedBranch: '',
  SubPaymentMode: '1',
  Remarks: '',
})
/**
 * Taken from the empty deposit, so a key added there is at once a possible field name and, except
 * for Deposited, a possible name in a report.
 */
type Deposit = ReturnType<typeof emptyDeposit>

export interface DepositField {
  /**
   * The day is the one field outside the deposit, because it is kept for each way and outlasts the
   * emptying of the form.
   */
  name: keyof Deposit | 'DateofTransaction'
  caption: string
  /** What is said of it while it is empty. */
  missing?: string
  type?: FieldType
  maxlen?: number
  /** A choice of few, by their ids. */
  options?: Record<string, string>
}

/**
 * One entry holds both sides of a way, what the agent sees and what the agency receives. Their
 * orders differ: the cheque form shows the deposited bank third, while its report names the
 * agent's own bank first.
 */
interface DepositForm {
  caption: string
  /** In the order of the screen. */
  fields: DepositField[]
  PaymentMode: string
  /** What its report says, in the agency's order. */
  report: (keyof OfflineTopupRequest)[]
}

/** The report of a deposit. Each way has some of its fields. */
type OfflineTopupRequest = Omit<Deposit, 'Deposited'> &
  Record<
    | 'RetailerType'
    | 'DateofTransaction'
    | 'DepositedBank'
    | 'DepositedAccountNumber'
    | 'PaymentMode'
    | 'Username',
    string
  >

/**
 * Takes no options, so the fields with a choice of few are written out as objects below. A field
 * without a missing text has nothing to say when it is empty, as with the days.
 */
const field = (
  name: DepositField['name'],
  caption: string,
  missing?: string,
  type?: FieldType,
  maxlen?: number,
): DepositField => ({ name, caption, missing, type, maxlen })

/**
 * Shared by cheque and net transfer. The value travels under the name PayableAt, although the
 * screen calls it the account holder's name.
 */
const holder = field('PayableAt', 'Acc Holder Name', 'Please fill out the field', 'char')

/**
 * The Record type makes the compiler demand a form for each way. Deposited appears among the
 * fields but in no report, where DepositedBank and DepositedAccountNumber take its place.
 * RetailerType, PaymentMode and Username are the reverse: reported, but never typed in.
 */
export const depositForms: Record<DepositWay, DepositForm> = {
  Cheque: {
    caption: 'Cheque',
    fields: [
      field('BankConfirmationNumber', 'Cheque Number', 'Please enter Cheque Number.', 'numbers'),
      field('DateofTransaction', 'Cheque Date of Transaction'),
      field('Deposited', 'Deposited Bank', 'Please select Cheque Deposited Bank'),
      field('DepositedBranch', 'Deposited Branch', 'Please enter Cheque Deposited Branch', 'char'),
      field('BankName', 'Bank Name', 'Please Select Cheque Bank Name'),
      field('BranchName', 'Cheque Branch Name', 'Please enter Cheque Branch Name', 'char'),
      holder,
      field('AccountNumber', 'Account Number', 'Please enter Cheque Account Number', 'numbers', 20),
      field('Amount', 'Amount (Rs.)', 'Please enter Cheque Amount', 'decimal', 9),
      field('Remarks', 'Remarks', 'Please enter Cheque Remarks', 'remark'),
    ],
    PaymentMode: 'CHEQUE',
    report: [
      'RetailerType',
      'BankConfirmationNumber',
      'BankName',
      'AccountNumber',
      'BranchName',
      'DateofTransaction',
      'Amount',
      'PayableAt',
      'DepositedBank',
      'DepositedAccountNumber',
      'DepositedBranch',
      'PaymentMode',
      'Remarks',
      'Username',
      'SubPaymentMode',
    ],
  },
  Nettransfer: {
    caption: 'Net Transfer',
    fields: [
      field('BankConfirmationNumber', 'Net Transfer ID', 'Please enter Net Transfer ID', 'numchar'),
      field('DateofTransaction', 'Net Transfer Date of Transaction'),
      field('BankName', 'Bank Name', 'Please select Net Transfer Bank Name'),
      field('Deposited', 'Deposited Bank', 'Please select Net Transfer Deposited Bank'),
      holder,
      field('AccountNumber', 'Account Number', 'Please enter Net Transfer Account Number', 'numbers', 20),
      field('Amount', 'Amount (Rs.)', 'Please enter Net Transfer Amount', 'decimal', 9),
      { name: 'SubPaymentMode', caption: 'Deposited Through', options: { 1: 'ATM', 2: 'Agent Portal' } },
      field('Remarks', 'Remarks', 'Please enter Net Transfer Remarks', 'remark'),
    ],
    PaymentMode: 'NETTRANSFER',
    report: [
      'RetailerType',
      'BankConfirmationNumber',
      'BankName',
      'AccountNumber',
      'DateofTransaction',
      'Amount',
      'PayableAt',
      'DepositedBank',
      'DepositedAccountNumber',
      'SubPaymentMode',
      'PaymentMode',
      'Remarks',
      'Username',
    ],
  },
  Cash: {
    caption: 'Cash',
    fields: [
      field('BankConfirmationNumber', 'Transaction Number', 'Please enter Cash Transaction ID', 'numchar'),
      field('DateofTransaction', 'Cash Date of Transaction'),
      field('Deposited', 'Deposited Bank', 'Please select Cash Deposited Mode'),
      field('DepositedBranch', 'Deposited Branch', 'Please enter Cash Deposit Branch', 'char'),
      {
        name: 'SubPaymentMode',
        caption: 'Deposited Mode',
        options: { 1: 'ATM', 2: 'Counter', 3: 'Dropped in Box' },
      },
      field('AccountNumber', 'Account Number', 'Please enter Cash Account Number', 'numbers', 20),
      field('Amount', 'Amount (Rs.)', 'Please enter Cash Amount', 'decimal', 9),
      field('Remarks', 'Remarks', 'Please enter Cash Remarks', 'remark'),
    ],
    PaymentMode: 'CASH',
    report: [
      'RetailerType',
      'BankConfirmationNumber',
      'AccountNumber',
      'DateofTransaction',
      'Amount',
      'SubPaymentMode',
      'DepositedBank',
      'DepositedAccountNumber',
      'DepositedBranch',
      'PaymentMode',
      'Remarks',
      'Username',
    ],
  },
  Other: {
    caption: 'Other',
    fields: [
      field('DateofTransaction', 'Other Date of Transaction'),
      field('Amount', 'Amount (Rs.)', 'Please enter Other Amount', 'decimal', 9),
      field('Remarks', 'Remarks', 'Please enter Other Remarks', 'remark'),
    ],
    PaymentMode: 'OTHERS',
    report: ['RetailerType', 'DateofTransaction', 'Amount', 'PaymentMode', 'Remarks', 'Username'],
  },
}

/** The report of a deposit, made on a day "DD/MM/YYYY" by the named user. */
export function depositReport(way: DepositWay, deposit: Deposit, day: string, Username: string) {
  // Both come from the same entry, so the mode that is sent can't differ from the list that picks
  // the fields.
  const { PaymentMode, report } = depositForms[way]
  // The group in the pattern keeps the rest of the text as the second piece, so only the first "~"
  // separates: "Bank~12~3" gives "Bank" and "12~3". An empty choice gives one empty piece, and the
  // number falls back to its default.
  const [DepositedBank = '', DepositedAccountNumber = ''] = deposit.Deposited.split(/~(.*)/)
  // The deposit is spread first so that the entries below win; SubPaymentMode is in both, and for
  // a cheque the empty text must replace the "1" that the form starts with.
  const all: OfflineTopupRequest = {
    ...deposit,
    RetailerType: 'R',
    DateofTransaction: serverDate(day),
    DepositedBank,
    DepositedAccountNumber,
    // A cheque is paid in in one way only.
    SubPaymentMode: way === 'Cheque' ? '' : deposit.SubPaymentMode,
    PaymentMode,
    Username,
  }
  // The list decides both what is sent and in which order. Whatever a way doesn't name is dropped
  // here, such as Deposited itself, or a bank name left over when the way is Cash.
  return Object.fromEntries(report.map((name) => [name, all[name]]))
}
