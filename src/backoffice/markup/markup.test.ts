import { expect, test } from 'vitest'
import { agent, testClient, until, type TestClientOptions } from '../../../standin/test_client'
import { RetailerMarkupCtrl } from './RetailerMarkupCtrl'

async function openMarkups(actions: TestClientOptions['actions'] = {}) {
  const client = testClient({ signedIn: agent, actions })
  const screen = new RetailerMarkupCtrl(client.shell)
  await screen.start()
  return { ...client, screen, list: screen.MarkupList }
}

/** Chooses a supplier, all of its operators or one, and a fixed amount. */
async function fill({ list }: Awaited<ReturnType<typeof openMarkups>>, amount: string, operator = '1') {
  // Opening the form replaces `list.form`, so `add` has to come before `fill`; otherwise the
  // values land in a form that is thrown away.
  const { form } = list
  // The order is needed: choosing the product resets supplier and operator, and choosing the
  // supplier resets the operator, so the operator is set last.
  await form.GetBillerDetails('1')
  await form.GetSubBillerDetails('1')
  form.SubBillerCode = operator
  form.FareTypeListVisible('FIXED')
  form.FareValue = amount
}

test('a rule for every operator is refused, sent again, and found among all rules', async () => {
  const client = await openMarkups()
  const { screen, list, sent, told } = client
  // Narrows the list to status 0 first, so that the saved rule, which is active, would be missing
  // if the filter stayed.
  await screen.ViewRetailerMarkupByStatus(0)
  expect(list.rows).toHaveLength(1)
  list.add()
  await fill(client, '404')
  await list.send()
  expect([list.open, ...told()]).toEqual([true, 'This markup is too high for the operator'])

  // The operator is still chosen.
  list.form.FareValue = '150'
  await list.send()
  // The operator was chosen as '1' and is sent as 0. Both limits repeat the fixed amount, though
  // neither was filled in.
  expect(sent('RetailerAccount/CreateRetailerMarkup')[1]).toMatchObject({
    ProductID: '1',
    BillerID: '1',
    SubBillerCode: 0,
    FareType: 'FIXED',
    FareValue: '150',
    MinValue: '150',
    MaxValue: '150',
    InventoryType: '99',
  })
  expect([screen.MarkupStatus, list.rows.length]).toEqual([2, 4])

  list.edit(list.rows.at(-1)!)
  // Editing starts a fetch of the operators. Waiting for it makes sure that the rule's '0' is
  // matched against the fetched list and not against the entry copied from the rule.
  await until(() => expect(list.form.SubBillerList.state).toBe('loaded'))
  list.form.SelectedStatus = 0
  await list.send()
  // The amount was not touched, so it returns as the number 150 and not as text.
  expect(sent('RetailerAccount/UpdateRetailerMarkup')).toMatchObject([
    {
      RmkID: 504,
      RetailerId: '',
      ProductId: '1',
      BillerId: '1',
      SubBillerCode: 0,
      FareValue: 150,
      Status: 0,
    },
  ])
  expect(list.rows.at(-1)).toMatchObject({ SubBillerName: 'All airlines', Value: 150, Status: 0 })
})

test('a rule for one operator is made, and its amount is changed', async () => {
  const client = await openMarkups()
  const { list, told } = client
  list.add()
  await fill(client, '150', '6E')
  await list.send()
  list.edit(list.rows.at(-1)!)
  // Sent without waiting for the lists: the entries copied from the rule are enough to pass the
  // check.
  list.form.FareValue = '175'
  await list.send()
  expect(told()).toEqual(['Retailer Markup Created ', 'MarkUp Updated Successfully'])
  // `Max` has followed the amount to 175, although only `FareValue` was changed.
  expect(list.rows.at(-1)).toMatchObject({ SubBillerName: 'IndiGo', Value: 175, Max: 175 })
})

test('no rule is sent for an operator of another product or supplier', async () => {
  const client = await openMarkups()
  const { list, sent } = client
  const faults = async () => {
    await list.send()
    return list.form.faults.map(({ text }) => text)
  }
  list.add()
  await fill(client, '150')
  await list.form.GetBillerDetails('2')
  // The fixed amount of 150 is still there, as product 2 also has 'FIXED', so just the two reset
  // choices are at fault.
  expect(await faults()).toEqual(['Please Select Type', 'Please Select Operator'])
  await list.form.GetSubBillerDetails('11')
  expect(await faults()).toEqual(['Please Select Operator'])
  expect(sent('RetailerAccount/CreateRetailerMarkup')).toEqual([])
})

// The last case holds the borders: '0' is an amount that was entered, and a minimum equal to the
// maximum is accepted.
test.each([
  ['', '', '', ['Please Enter Fare Value', 'Please Enter Minimum Value', 'Please Enter Maximum Value']],
  ['4', '300', '200', ['Minimum Value Must be lesser than Maximum Value']],
  ['0', '200', '200', []],
])('a percentage of %j between %j and %j has faults: %j', async (FareValue, MinValue, MaxValue, faults) => {
  const client = await openMarkups()
  const { form } = client.list
  // Starts from a fixed amount, so that the change to 'GROSS' has something to empty.
  await fill(client, '150')
  form.FareTypeListVisible('GROSS')
  expect(form.FareValue).toBe('')
  Object.assign(form, { FareValue, MinValue, MaxValue })
  form.check()
  expect(form.faults.map(({ text }) => text)).toEqual(faults)
})
