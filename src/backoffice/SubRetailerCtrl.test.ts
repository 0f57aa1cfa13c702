/*
 * Follows one sub-corporate through a refused creation, a second try and an update, and compares
 * what was sent with what the list then shows. The steps build on each other: the update works on
 * the row that the second try created.
 */
import { expect, test } from 'vitest'
import { agent, testClient } from '../../standin/test_client'
import { SubRetailerCtrl } from './SubRetailerCtrl'

test('a sub-corporate is added and changed, each with the names that its action wants', async () => {
  const { shell, sent, told } = testClient({ signedIn: agent })
  const screen = new SubRetailerCtrl(shell)
  await screen.start()
  const list = screen.SubRetailerList
  // Inactive ones too.
  expect(list.rows.map(({ Status }) => Status)).toEqual([1, 1, 0])

  list.add()
  const person = { FirstName: 'Lila', LastName: 'Sen' }
  Object.assign(list.form, { ...person, MobileNumber: '9840010001', CompanyName: 'Pier Office' })
  await list.send()
  // The reason stands in a row of this answer.
  expect([list.open, ...told()]).toEqual([true, 'This mobile number is already registered'])
  list.form.MobileNumber = '9840010009'
  await list.send()
  // Index 1 is the second try; the refused request was sent too and stands at index 0 with the
  // other number.
  expect(sent('RetailerAccount/CreateSubRetailer')[1]).toMatchObject({
    MobileNumber: '9840010009',
    FirstName: 'Lila',
    Email: '',
    CompanyName: 'Pier Office',
  })

  list.edit(list.rows.at(-1)!)
  list.form.SelectedStatus = 0
  await list.send()
  expect(sent('RetailerAccount/UpdateSubRetailer')).toMatchObject([
    { SubRetailerID: 'AGIN0004204', UserID: '9840010009', CompanyName: 'Pier Office', Status: 0 },
  ])
  expect(list.rows.at(-1)).toMatchObject({ Companyname: 'Pier Office', Status: 0 })
})
