/*
 * Lists, creates and changes the markup rules held in the world, and serves the inventories,
 * billers and operators that a rule can name. Each action passes through one wrapper that waits
 * and turns other callers away with an empty list. Changes go through a shared step where certain
 * values bring out a failure. Rules are stored with bare codes and get their names when listed.
 */
import { demoWallet } from '../account/accounts'
import type { Action, Actions, Call } from '../agency'
import { noAnswer, refused, success } from '../answers'
import type { World } from '../world'
import { billers, inventories, productNames, type MarkupRow } from './markups'

/** The agents' markup rules, and what they are made from. */
export default function markupActions(world: World): Actions {
  const { markups } = world
  const forAgent =
    (answer: (call: Call) => ReturnType<Action>): Action =>
    async (call) => {
      // Other retailers get success with an empty list even when they create or change a rule, and
      // nothing is stored for them.
      await world.pause(400)
      return call.header.RetailerId === demoWallet.retailer ? answer(call) : success([])
    }

  /** Keeps what was sent, unless a value brings out a failure. */
  const save = ({ FareType, FareValue }: Call['body'], keep: () => void) => {
    // The values are compared as text. "404" is refused before anything is kept, while "504" is
    // kept first and then gets no answer, so the rule is there when the list is next read.
    if (FareType === 'FIXED' && FareValue === '404')
      return refused('This markup is too high for the operator')
    keep()
    return FareType === 'FIXED' && FareValue === '504' ? noAnswer() : success(null)
  }
  const amounts = ({ FareType, FareValue, MinValue, MaxValue }: Call['body']) => ({
    FareType,
    Value: Number(FareValue),
    Min: Number(MinValue),
    Max: Number(MaxValue),
  })

  // In the listing, StatusID 2 takes in every rule; other values are compared strictly with
  // Status, so the text "1" finds none.
  return {
    'RetailerAccount/GetInventory': forAgent(() => success(inventories)),
    'RetailerAccount/GetBillers': forAgent(({ body }) =>
      success(billers.filter(({ product }) => product === String(body.ProductID))),
    ),
    'RetailerAccount/GetSubBillers': forAgent(({ body }) => {
      // An unknown biller gives an empty list, not a refusal.
      const operators = billers.find(({ BillerId }) => BillerId === Number(body.BillerID))?.operators ?? {}
      return success(
        Object.entries(operators).map(([SubBillerCode, SubBillerName]) => ({ SubBillerCode, SubBillerName })),
      )
    }),
    'RetailerAccount/GetRetailerMarkup': forAgent(({ body }) =>
      success(markups.filter(({ Status }) => body.StatusID === 2 || Status === body.StatusID).map(listed)),
    ),
    'RetailerAccount/CreateRetailerMarkup': forAgent(({ body }) =>
      save(body, () => {
        // The number follows from the length, so with three rules the next is 504. This stays
        // unique as long as rules are not removed.
        markups.push({
          RmkID: 500 + markups.length + 1,
          Productid: Number(body.ProductID),
          InventoryType: body.InventoryType,
          Billerid: Number(body.BillerID),
          SubBillerCode: body.SubBillerCode,
          ...amounts(body),
          Status: 1,
        })
      }),
    ),
    'RetailerAccount/UpdateRetailerMarkup': forAgent(({ body }) => {
      const known = markups.find(({ RmkID }) => RmkID === body.RmkID)
      if (!known) return refused('This rule is not known')
      return save(body, () => {
        // The stored row is changed in place; its RmkID and InventoryType stay. The ids are read
        // as ProductId and BillerId here, but as ProductID and BillerID on creation.
        Object.assign(known, {
          Productid: Number(body.ProductId),
          Billerid: Number(body.BillerId),
          SubBillerCode: body.SubBillerCode,
          ...amounts(body),
          Status: body.Status,
        })
      })
    }),
  }
}

function listed(row: MarkupRow) {
  // An operator code of 0 or an empty one is looked up as 1: rule 502 has 0 and is listed with
  // "All airlines".
  const biller = billers.find(({ BillerId }) => BillerId === row.Billerid)
  return {
    ...row,
    ProductName: productNames[row.Productid],
    BillerName: biller?.BillerName,
    SubBillerName: biller?.operators[row.SubBillerCode || 1],
  }
}
