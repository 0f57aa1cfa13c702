/*
 * Checks how ticked services are priced, sent and validated. Raw rows go through `readPlans`
 * first, as `VasChoice` compares `SType` strictly with numbers and works on parsed fields. Each
 * test then ticks every plan, fills in details directly on the parsed fields and reads the price,
 * the request or the first message.
 */
import { expect, test } from 'vitest'
import { readPlans } from './read_plans'
import { VasChoice } from './VasChoice'

/**
 * Stands first in every plan, so a test's own fields begin at index 1.
 */
const tick = { No: 1, Name: 'Yes', Option: 'CheckBox' }
const plan = (SType: number | string, Fields: object[] = [], more = {}) => ({
  VAS_Key: `K${SType}`,
  Id: `I${SType}`,
  Desc: 'CARE',
  Gross: '50.00',
  SType,
  Fields: [tick, ...Fields],
  ...more,
})
const couple = [
  { Pax_Id: 1, name: 'Adult 1' },
  { Pax_Id: 2, name: 'Child 1' },
]

function choiceOf(rows: object[], flights = ['A', 'B'], sent?: 'caption' | 'code') {
  const choice = new VasChoice(() => ({ travellers: couple, flights }), sent)
  choice.VASResponse = readPlans(rows as never)
  // `SelectedVAS` toggles, so a single call on a new choice ticks the plan.
  for (const one of choice.VASResponse) choice.SelectedVAS(one)
  return choice
}

test.each<[what: string, SType: number | string, flights: string[], price: number, items: unknown[]]>([
  ['once a booking', 1, ['A', 'B'], 50, [[0, undefined]]],
  [
    'for each traveller',
    '2',
    ['A', 'B'],
    100,
    [
      [1, 'A'],
      [2, 'A'],
    ],
  ],
  [
    'for each traveller on each flight',
    3,
    ['A', 'B'],
    200,
    [
      [1, 'A'],
      [2, 'A'],
      [1, 'B'],
      [2, 'B'],
    ],
  ],
])('a service that is charged %s', (_, SType, flights, price, items) => {
  const choice = choiceOf([plan(SType)], flights)
  // The price is the gross times the units that are sent: two travellers on two flights make 4 ×
  // 50 = 200.
  expect(choice.VASAmount).toBe(price)
  // Flights are the outer loop, so everybody on A comes before anybody on B.
  expect(choice.PushVASKey().map(({ Pax_Id, Flight_Id }) => [Pax_Id, Flight_Id])).toEqual(items)
  choice.SelectedVAS(choice.VASResponse[0]!)
  expect([choice.VASAmount, choice.PushVASKey()]).toEqual([0, []])
})

test.each([
  ['caption', 'Coffee', 'Left'],
  ['code', '2', '1'],
] as const)('each list has its own choices, and each traveller’s %s is sent', (sent, coffee, left) => {
  const list = (No: number, Val: string) => ({ No, Name: 'Which', Option: 'DropdownList', Val })
  const plans = [plan(2, [list(2, '1-Tea$2-Coffee')]), plan(1, [list(2, '1-Left$2-Right')])]
  const choice = choiceOf(plans, undefined, sent)
  const [each, all] = choice.VASResponse.map(({ Fields }) => Fields[1]!)
  expect([each!, all!].map(({ choices }) => choices.map(({ caption }) => caption))).toEqual([
    ['Tea', 'Coffee'],
    ['Left', 'Right'],
  ])
  // `chosen` goes by `Pax_Id`: 2 is the child, while 0 stands for the one choice made for all in a
  // service of type 1. The adult picks nothing and is sent an empty value.
  each!.chosen[2] = each!.choices[1]!
  all!.chosen[0] = all!.choices[0]!
  const ticked = { DisplayOrderNo: 1, Name: 'Yes', Value: true }
  // Where travellers are served singly, the first field beside the tick is sent with '2' as a text
  // and its `Option` as the name; a service of type 1 keeps the field's own number and name.
  expect(choice.PushVASKey().map(({ Fields }) => Fields)).toEqual([
    [ticked, { DisplayOrderNo: '2', Name: 'DropdownList', Value: '' }],
    [ticked, { DisplayOrderNo: '2', Name: 'DropdownList', Value: coffee }],
    [ticked, { DisplayOrderNo: 2, Name: 'Which', Value: left }],
  ])
})

test('nothing that a traveller fills in is left out', () => {
  const file = { No: 4, Name: 'ID', Option: 'FileUpload' }
  const text = (No: number, Name: string, Val: string) => ({ No, Name, Option: 'TextBox', Val })
  const choice = choiceOf([plan(2, [text(2, 'Phone', '98400'), text(3, 'Mail', 'a@b.com'), file])])
  // Uploads are kept by field id, apart from the fields. Index 3 is the file, after the tick and
  // two texts.
  choice.uploads[choice.VASResponse[0]!.Fields[3]!.id] = { file: new File([], 'id'), url: 'data:,1' }
  expect(choice.PushVASKey()[0]!.Fields).toEqual([
    { DisplayOrderNo: 1, Name: 'Yes', Value: true },
    { DisplayOrderNo: '2', Name: 'TextBox', Value: '98400' },
    { DisplayOrderNo: 3, Name: 'Mail', Value: 'a@b.com' },
    { DisplayOrderNo: 4, Name: 'ID', Value: 'data:,1' },
  ])
})

// The rule on first digits applies only to ten digits under code 91: '98400' is too short and
// falls through to the general check. A field with no type is not checked, even when it is
// mandatory and empty.
test.each([
  ['Mobile', '', 'Please Enter Contact - CARE'],
  ['Mobile', '98400', 'Please Enter Valid Contact - CARE'],
  ['Mobile', '5840011111', 'Please Enter Contact starting with 9/8/7/6 - CARE'],
  ['Mobile', '9840011111', undefined],
  ['Email', '', 'Please Enter Contact - CARE'],
  ['Email', 'asha.example.com', 'Please Enter Valid Contact - CARE'],
  ['Email', 'asha@example.com', undefined],
  ['', '', undefined],
  ['Mobile', '5840011', undefined, '65'],
])('a mandatory field for "%s" that holds "%s"', (TypeDesc, Val, message, code = '91') => {
  const field = { No: 2, Name: 'Contact', Option: 'TextBox', TypeDesc, Val, Mandatory: true }
  const choice = choiceOf([plan(1, [field])])
  // Set after the plan is ticked, which works because `check` reads the code from the same field
  // object.
  choice.VASResponse[0]!.Fields[1]!.code = code
  expect(choice.check()).toBe(message)
  expect(choiceOf([plan(1, [{ ...field, Mandatory: false }])]).check()).toBeUndefined()
})

test('odd rows take nothing from the others', () => {
  // The second plan of type 1 has a new key but the same `Id` and is dropped, as are the null row
  // and type 7. Missing fields do not cost a plan its place.
  const rows = [null, plan(1), plan(1, [], { VAS_Key: 'twice' }), plan(7), plan(2, [], { Fields: null })]
  expect(readPlans(rows as never).map(({ VAS_Key }) => VAS_Key)).toEqual(['K1', 'K2'])
})
