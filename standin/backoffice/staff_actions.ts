/*
 * Lists, creates and changes an agent's sub-corporates and their users, in two arrays that belong
 * to the world. A common wrapper delays each call and gives other retailers an empty success.
 * Creating and updating first check that the record is known or the number still free, then pass
 * through one saving step where special first names bring out failures. Stored rows are changed in
 * place, so the next listing shows the result.
 */
import type { Action, Actions, Call } from '../agency'
import { noAnswer, refused, success } from '../answers'
import type { World } from '../world'
import { demoWallet } from '../account/accounts'

const TIMED_OUT = 'Your session has timed out'
const KNOWN = 'This mobile number is already registered'

/** The sub-corporates of an agent, and the users who work for them. */
export default function staffActions(world: World): Actions {
  const { subRetailers, operators } = world
  /** Only the demo agent has any. */
  const forAgent =
    (answer: (call: Call) => ReturnType<Action>): Action =>
    async (call) => {
      await world.pause(400)
      return call.header.RetailerId === demoWallet.retailer ? answer(call) : success([])
    }

  /** Keeps what was sent, unless the first name brings out a failure. */
  const save = (
    { FirstName }: Call['body'],
    refuse: (text: string) => ReturnType<typeof refused>,
    keep: () => void,
  ) => {
    // "Refused" and "Late" return before anything is stored; "Late" has status "100" and ignores
    // the form of refusal passed in.
    if (FirstName === 'Refused') return refuse('This user cannot be registered. Please call us.')
    if (FirstName === 'Late') return refused(TIMED_OUT, '100')
    // Storing comes before the check for "Silent": the record exists although the caller hears
    // nothing. Creating it again with the same mobile number is then refused as already
    // registered.
    keep()
    return FirstName === 'Silent' ? noAnswer() : success([{ Column1: '1' }])
  }
  // Here the reason stands in the first row of the data and the description is empty. Creating a
  // sub-corporate refuses in this form, the other actions in the description.
  const inColumn = (text: string) => refused('', '0', [{ Column1: text }])

  return {
    'RetailerAccount/ListofSubRetailer': forAgent(() => success(subRetailers)),
    'RetailerAccount/CreateSubRetailer': forAgent(({ body }) => {
      if (subRetailers.some(({ Mobileno }) => Mobileno === body.MobileNumber)) return inColumn(KNOWN)
      return save(body, inColumn, () => {
        // The id is the agent's own with the next position added: after three sub-corporates the
        // suffix is "04". Nothing here removes entries, which keeps ids unique.
        subRetailers.push({
          SubRetailerID: `${demoWallet.retailer}${String(subRetailers.length + 1).padStart(2, '0')}`,
          Companyname: body.CompanyName,
          Status: '1',
          Mobileno: body.MobileNumber,
          FirstName: body.FirstName,
          Lastname: body.LastName,
          Email: body.Email,
        })
      })
    }),
    'RetailerAccount/UpdateSubRetailer': forAgent(({ body }) => {
      const known = subRetailers.find(({ SubRetailerID }) => SubRetailerID === body.SubRetailerID)
      if (!known) return refused('This sub-corporate is not known')
      return save(body, refused, () => {
        // The mobile number is not taken over. Status is turned into text, as new sub-corporates
        // have it.
        Object.assign(known, {
          Companyname: body.CompanyName,
          FirstName: body.FirstName,
          Lastname: body.LastName,
          Email: body.Email,
          Status: String(body.Status),
        })
      })
    }),

    'RetailerAccount/ListofOperator': forAgent(({ body }) =>
      success(operators.filter(({ SubRetailerId }) => SubRetailerId === body.SubRetailerID)),
    ),
    'RetailerAccount/CreateOperator': forAgent(({ body }) => {
      if (!subRetailers.some(({ SubRetailerID }) => SubRetailerID === body.SubRetailerID))
        return refused('This sub-corporate is not known')
      // The number must be free among the users of all sub-corporates, not just this one.
      if (operators.some(({ Mobilenumber }) => Mobilenumber === body.UserID)) return refused(KNOWN)
      return save(body, refused, () => {
        operators.push({
          OperatorId: operators.length + 1,
          Firstname: body.FirstName,
          Lastname: body.LastName,
          SubRetailerId: body.SubRetailerID,
          Mobilenumber: body.UserID,
          Email: body.Email,
          Status: 1,
        })
      })
    }),
    'RetailerAccount/UpdateOperator': forAgent(({ body }) => {
      // Compared strictly, so the id must arrive as a number; "4" as text finds nobody.
      const known = operators.find(({ OperatorId }) => OperatorId === body.OperatorID)
      if (!known) return refused('This user is not known')
      return save(body, refused, () => {
        Object.assign(known, {
          Firstname: body.FirstName,
          Lastname: body.LastName,
          Email: body.Email,
          Status: body.Status,
        })
      })
    }),
  }
}
