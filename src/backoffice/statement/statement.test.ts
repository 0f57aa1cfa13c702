/*
 * These tests exercise the statement's pure functions on fixed input, and the controller through a
 * test client whose server answers can be replaced per action. openStatement awaits the screen's
 * start, so each controller test begins with the first request for the latest entries already
 * answered. From there a test changes the kind or the search text, fetches again, and checks what
 * is shown, sent, told or saved.
 */
import { expect, test } from 'vitest'
import { ticketLoaders } from '@/product_tickets'
import { noAnswer, success } from '../../../standin/answers'
import { agent, testClient, until, type TestClientOptions } from '../../../standin/test_client'
import { FROM_WALLET } from '../../../standin/world'
import { statementColumns } from './statement_columns'
import { ConvertToCSV, statementTable } from './statement_files'
import { createPeriod, endDateFor, statementLimits, statementRequest } from './statement_request'
import { readStatement } from './statement_rows'
import { StatementController } from './StatementController'

const ACTION = 'RetailerAccount/AccountStatement'

/**
 * The options are spread after the agent, so a test can replace the signed-in user as well as the
 * server's answers.
 */
async function openStatement(options: TestClientOptions = {}) {
  const client = testClient({ signedIn: agent, ...options })
  const screen = new StatementController(client.shell, ticketLoaders)
  await screen.start()
  return { ...client, screen }
}

/**
 * Both fillers are JSON texts inside the answer, because readStatement parses each one by itself.
 * Unless a test gives other rows for the file, it gets those of the screen.
 */
const answerWith = (rows: unknown, download: unknown = rows) =>
  success({ Filler1: JSON.stringify(rows), Filler2: JSON.stringify(download) })

const shown = (screen: StatementController) => screen.found.map(({ TransactionId }) => TransactionId)

// Kinds and flags cross over: kind 2 is sent as flag 3 and kind 3 as flag 2. The month row takes
// its values from createPeriod(new Date()), so it expects a clock that stands in January 2027.
test.each([
  [1, { FromDate: '', ToDate: '', Month: 0, Year: 0, DateFlag: 1 }],
  [2, { FromDate: '', ToDate: '', Month: 1, Year: 2027, DateFlag: 3 }],
  [3, { FromDate: '12/28/2026', ToDate: '01/05/2027', Month: 0, Year: 0, DateFlag: 2 }],
] as const)('a statement of kind %i asks for its own period only', (kind, request) => {
  // Month, year and both days are all filled in, so the zeros and empty texts expected above come
  // from the kind and not from missing input.
  const period = { ...createPeriod(new Date()), StartDate: '28/12/2026', EndDate: '05/01/2027' }
  expect(statementRequest(kind, period)).toEqual(request)
})

test('a range lies within half a year back and a month ahead, and never ends before it starts', () => {
  // Six months before 10 January 2027 is 10 July 2026, and two more days back is 8 July.
  expect(statementLimits(new Date('2027-01-10T12:00:00'))).toEqual({
    first: '08/07/2026',
    last: '10/02/2027',
  })
  const period = { ...createPeriod(new Date()), StartDate: '05/01/2027' }
  // As texts, "31/12/2026" would sort after "05/01/2027", so this pair also shows that the days
  // are compared as dates.
  expect(endDateFor({ ...period, EndDate: '31/12/2026' })).toBe('05/01/2027')
  expect(endDateFor({ ...period, EndDate: '06/01/2027' })).toBe('06/01/2027')
  // An end that has not been picked stays empty instead of taking over the start.
  expect(endDateFor(period)).toBe('')
})

// An apostrophe goes before a text that begins like a formula, unless the whole text is an amount:
// "-1,234.50" gets only the quotes that its comma needs. "+1 bag, paid" needs both, with the
// apostrophe inside the quotes. A phone number with its plus passes as an amount and stays as it
// is.
test.each([
  ['BV1', 'BV1'],
  [null, 'null'],
  ['', ''],
  [-12.5, '-12.5'],
  ['-1,234.50', '"-1,234.50"'],
  ['Counter 2, cash', '"Counter 2, cash"'],
  ['a "b"\nc', '"a ""b""\nc"'],
  ['=SUM(A1)', "'=SUM(A1)"],
  ['@home', "'@home"],
  ['+1 bag, paid', `"'+1 bag, paid"`],
  ['+919840000002', '+919840000002'],
])('%j stays in its cell of the file', (value, cell) => {
  expect(ConvertToCSV([{ First: value, Second: 1 }])).toBe(`First,Second\r\n${cell},1\r\n`)
})

test('the spreadsheet has the chosen columns, with amounts that can be added up', () => {
  // Type "DR" puts the amount under Debit and leaves Credit empty. The unreadable Markup becomes
  // undefined, which doesn't show here because that column isn't among the usual ones.
  const entry = { TransactionId: 'BV1', Type: 'DR', Amount: '2,500.5', RemainingAmount: 100, Markup: 'odd' }
  const { Content } = readStatement({ Filler1: JSON.stringify([entry]), Filler2: '[]' })!
  expect(statementTable(Content, statementColumns())).toEqual([
    [
      'S.No',
      'Reference No.',
      'Product Name',
      'Description',
      'Date Time',
      'Net Amount Debited',
      'Credit',
      'Balance (INR)',
    ],
    [1, 'BV1', '', '', '', 2500.5, '', 100],
  ])
  // Without a first record there are no names, but the heading line still gets its line end.
  expect(ConvertToCSV([])).toBe('\r\n')
})

test('the latest entries are asked for once, and saved as a spreadsheet', async () => {
  const { screen, sent, phone } = await openStatement()
  expect(sent(ACTION)).toMatchObject([{ DateFlag: 1 }])
  screen.SearchText = ' demo'
  expect(shown(screen)).toEqual(['DEMO28', 'DEMO26', 'DEMO29'])
  await screen.OpenTicket(screen.found[0]!)
  expect(screen.tickets.booking).toMatchObject({
    BookRefNo: 'DEMO28',
    tickets: [{ amount: screen.found[0]!.Amount }],
  })
  // The kind is still 1, so the file is built from the entries and the selected columns, not from
  // the download rows.
  await screen.exportToExcel()
  expect([...phone.files.keys()]).toEqual(['Download/AccountStatement.xls'])
})

test('what the wallet paid for stands in the statement, with the balance after it', async () => {
  const { screen, agency } = await openStatement()
  const { RetailerId: retailer = '', SubRetailerId: subRetailer = '' } = agent.user
  const owner = { retailer, subRetailer, name: 'Ms Asha Raman', email: '', mobile: '' }
  const { reference } = agency.world.bookings.add({ product: 'visa', owner, amount: 350.75, booked: {} })
  agency.world.pay(reference, { id: reference, amount: 350.75, charge: 0, mode: FROM_WALLET })
  // The payment was made in the agency's world, outside the screen, so both the balance and the
  // entries must be fetched again.
  await screen.start()
  expect(screen.found[0]).toMatchObject({
    TransactionId: reference,
    CustomerName: 'Ms Asha Raman',
    Type: 'DR',
    Amount: 350.75,
    RemainingAmount: 248_000,
  })
  expect(screen.AccountBalance.value!.EffectiveBalance).toBe(248_000)
})

test('a month of many entries shows a thousand, and its file has them all', async () => {
  // One row more than readStatement keeps for the screen.
  const rows = Array.from({ length: 1001 }, (_, index) => ({ TransactionId: `BV${index}` }))
  const { screen, phone } = await openStatement({ actions: { [ACTION]: () => answerWith(rows) } })
  // Choosing a month only clears the old entries; nothing is asked for until FetchStatement is
  // called.
  screen.StatementTypeChange(2)
  expect(screen.AccountStatement.state).toBe('unasked')
  await screen.FetchStatement()
  expect(screen.found).toHaveLength(1000)
  await screen.exportToExcel()
  // 10 January 2027, a Sunday.
  const file = phone.files.get('Download/filename_0_0.csv')!
  // The heading and 1001 records make 1002 lines, and the line end after the last one adds an
  // empty piece to the split.
  expect((await file.text()).split('\r\n')).toHaveLength(1003)
  // The bytes are compared because text() drops a leading byte order mark while decoding.
  expect([...new Uint8Array(await file.slice(0, 3).arrayBuffer())]).toEqual([0xef, 0xbb, 0xbf])
})

test('only the answer to the last question is shown', async () => {
  const answers: ((reference: string) => void)[] = []
  const { screen } = await openStatement({
    actions: {
      // The latest entries are answered at once so that openStatement can finish; each later
      // question waits until the test calls its resolver.
      [ACTION]: ({ body }) =>
        body.DateFlag === 1
          ? answerWith([])
          : new Promise((resolve) =>
              answers.push((TransactionId) => resolve(answerWith([{ TransactionId }]))),
            ),
    },
  })
  screen.StatementTypeChange(2)
  const months = [screen.FetchStatement(), screen.FetchStatement()]
  await until(() => expect(answers).toHaveLength(2))
  // The newer question is answered first, so the older answer arrives last and must not replace
  // it.
  answers[1]!('NEW')
  await months[1]
  answers[0]!('OLD')
  await months[0]
  expect(shown(screen)).toEqual(['NEW'])

  const late = screen.FetchStatement()
  await until(() => expect(answers).toHaveLength(3))
  // The change clears the statement while a question is still open, and kind 3 asks for nothing by
  // itself, so the state must stay "unasked" when the late answer comes.
  screen.StatementTypeChange(3)
  answers[2]!('LATE')
  await late
  expect([screen.AccountStatement.state, ...shown(screen)]).toEqual(['unasked'])
})

test.each([
  ['an answer that cannot be read', () => success({ Filler1: '[', Filler2: '[]' })],
  ['no answer', () => noAnswer()],
])('%s is no empty statement', async (_, answer) => {
  const { screen } = await openStatement({ actions: { [ACTION]: answer } })
  expect([screen.AccountStatement.state, screen.AccountStatement.reason]).toEqual([
    'failed',
    'Please Try Again',
  ])
})

test('a range without its days asks for them', async () => {
  const { screen, sent, told } = await openStatement()
  screen.StatementTypeChange(3)
  void screen.FetchStatement()
  screen.period.StartDate = '05/01/2027'
  void screen.FetchStatement()
  expect(told()).toEqual(['Please Enter From date', 'Please Enter To date'])
  // The one request is that of the start; a period with a fault never reaches the server.
  expect(sent(ACTION)).toHaveLength(1)
})
