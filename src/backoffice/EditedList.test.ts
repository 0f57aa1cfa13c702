import { expect, test } from 'vitest'
import { accountOf } from '@/account/account_state'
import { noAnswer, refused, success } from '../../standin/answers'
import { agent, testClient, until, type TestClientOptions } from '../../standin/test_client'
import { OperatorCtrl } from './OperatorCtrl'

const HEAD_OFFICE = 'AGIN0004201'

async function openOperators(actions: TestClientOptions['actions'] = {}) {
  const client = testClient({ signedIn: agent, actions })
  const screen = new OperatorCtrl(client.shell)
  // The cost centre has to be set before the list is asked for, as the request reads it at that
  // moment.
  screen.SelectedCostCenter = HEAD_OFFICE
  await screen.ViewOperatorList()
  const list = screen.OperatorList
  const fill = (FirstName: string) =>
    Object.assign(list.form, { MobileNumber: '9840099999', FirstName, LastName: 'Das' })
  return { ...client, screen, list, fill }
}

test('an operator is added, found while typing, changed and put out of force', async () => {
  const { screen, list, fill, sent, told } = await openOperators()
  screen.AddOperator()
  fill('Mona')
  await list.send()
  expect(list.open).toBe(false)
  expect(sent('RetailerAccount/CreateOperator')).toMatchObject([
    { SubRetailerID: HEAD_OFFICE, UserID: '9840099999', FirstName: 'Mona', LastName: 'Das', Email: '' },
  ])

  // The stray blanks and the lower case are deliberate: the search trims, folds case and turns
  // many blanks into one, and 'mona das' then matches across the neighbouring first and last name.
  list.SearchString = ' mona  das'
  expect(list.found).toHaveLength(1)
  list.edit(list.found[0]!)
  list.form.SelectedStatus = 0
  await list.send()
  expect(sent('RetailerAccount/UpdateOperator')).toMatchObject([
    { OperatorID: 1004, UserID: '9840099999', Status: 0 },
  ])
  // The search text is still in place after the send, so `found` is worked out again from the
  // freshly loaded rows.
  expect(list.found).toMatchObject([{ Firstname: 'Mona', Status: 0 }])
  expect(told()).toEqual(['User Created Successfully', 'User Updated SuccessFully'])
})

test('nobody is added without a cost centre, also when it was taken back meanwhile', async () => {
  const { screen, list, sent, told } = await openOperators()
  screen.AddOperator()
  // The form was opened while a cost centre was chosen; '99' takes that choice back. `send`
  // therefore has to check again, and the single message shows that opening the form raised none.
  screen.SelectedCostCenter = '99'
  await list.send()
  expect(told()).toEqual(['Please Select SubCorporate'])
  expect(sent('RetailerAccount/CreateOperator')).toEqual([])
})

test('a refused form keeps what was typed, and says why', async () => {
  const { screen, list, fill, told } = await openOperators({
    'RetailerAccount/CreateOperator': () => refused('Not allowed'),
  })
  screen.AddOperator()
  fill('Mona')
  await list.send()
  expect([list.open, list.form.FirstName, ...told()]).toEqual([true, 'Mona', 'Not allowed'])
})

test('after a send without an answer the list tells whether it has arrived', async () => {
  const { screen, list, fill, told } = await openOperators()
  screen.AddOperator()
  fill('Silent')
  await list.send()
  expect([list.open, list.form.FirstName]).toEqual([true, 'Silent'])
  expect(told()).toEqual([expect.stringContaining('do not know whether this has reached us')])
  // The lost answer has marked the list as outdated, and closing the form is what fetches it anew.
  await list.closed()
  expect(list.rows.map(({ Firstname }) => Firstname)).toContain('Silent')
})

test('the list is that of the cost centre chosen last, and one odd row takes no others with it', async () => {
  // Keeps a way to answer each waiting request, so that the test decides in which order they
  // finish. The head office is answered at once with null, which counts as an empty list.
  const answers: ((rows: object[]) => void)[] = []
  const { screen, list } = await openOperators({
    'RetailerAccount/ListofOperator': ({ body }) =>
      body.SubRetailerID === HEAD_OFFICE
        ? success(null)
        : new Promise((resolve) => answers.push((rows) => resolve(success(rows)))),
  })
  const loads = ['02', '03'].map((SelectedCostCenter) => {
    Object.assign(screen, { SelectedCostCenter })
    return screen.ViewOperatorList()
  })
  // Both requests must be under way before one is answered; index 0 belongs to '02' and index 1 to
  // '03'.
  await until(() => expect(answers).toHaveLength(2))
  // The later request is answered first, and 'Old' arriving afterwards must not replace its rows.
  // The null row is dropped, the empty one is kept with blank texts, and the status '1' becomes
  // the number 1.
  answers[1]!([null!, {}, { OperatorId: 7, Firstname: 'New', Status: '1' }])
  answers[0]!([{ Firstname: 'Old' }])
  await Promise.all(loads)
  expect(list.rows.map(({ OperatorId, Firstname, Status }) => [OperatorId, Firstname, Status])).toEqual([
    ['', '', undefined],
    [7, 'New', 1],
  ])
})

test('a list that cannot be had says why, and the next try brings it', async () => {
  let calls = 0
  // `calls++` gives 0 for the first call, which gets no answer, and 1 for the second, which gets
  // the usual one.
  const { list } = await openOperators({
    'RetailerAccount/ListofOperator': (call, usual) => (calls++ ? usual(call) : noAnswer()),
  })
  expect([list.state, list.reason]).toEqual(['failed', 'Please Try Again'])
  await list.load()
  expect([list.state, list.rows.length]).toEqual(['loaded', 3])
})

test.each(['100', '4'])('a session that has timed out (%s) leads to the login and back', async (status) => {
  const { list, shell } = await openOperators({ 'RetailerAccount/ListofOperator': () => refused('', status) })
  expect([list.state, list.reason]).toEqual(['failed', 'Your session has expired'])
  list.retry()
  expect(accountOf(shell).dialog).toMatchObject({ name: 'login', kind: 'agent' })
})
