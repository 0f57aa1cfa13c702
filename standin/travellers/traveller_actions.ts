/*
 * Lists, saves and deletes travellers, and answers PAN checks from a fixed table. The traveller
 * actions first get their list through `own`, which ties the token to a mobile number, and then
 * change that list in place, so the next listing shows the change. Certain first names and PANs
 * bring about a refusal or a lost answer on purpose. The PAN check uses neither the token nor the
 * saved lists.
 */
import { AirlineTable } from '@/refdata/airlines'
import airlineRows from '@/refdata/tables/airlines.txt?raw'
import { FormatDate } from '@/shell/dates'
import { accountOf } from '../account/callers'
import type { Actions, Call } from '../agency'
import { Answer, json, noAnswer, refused, success, unauthorised } from '../answers'
import type { World } from '../world'
import nameFormat from './name_format.html?raw'
import { NO_CONNECTION, NO_LONGER_VALID, panHolders, SERVICE_DOWN } from './pan_holders'
import { ageOf, typeOf, type SavedRow } from './saved_travellers'

const airlines = new AirlineTable(airlineRows)

/** Travellers whom users have saved, and the holders of PANs. */
export default function travellerActions(world: World): Actions {
  const { travellers } = world

  /** The travellers of whoever the token names. Nobody sees another's, but agents see those of their customers. */
  const own = (call: Call): SavedRow[] | undefined => {
    const account = accountOf(world, call)
    const mobile = String(call.body.CustomerMobile)
    // Undefined means that the caller may not see this list, which the actions answer as
    // unauthorised; an empty list is a normal result and must not be confused with it.
    if (!account || (!account.user.RetailerId && mobile !== account.user.CustomerMobile)) return undefined
    if (!travellers.has(mobile)) travellers.set(mobile, [])
    // This is the stored array itself, so whatever the callers push, splice or replace stays in
    // the world without being written back.
    return travellers.get(mobile)
  }

  return {
    'help/NameFormat': () => new Response(nameFormat, { headers: { 'Content-Type': 'text/html' } }),
    'Trading/GetPassengerDetails': async (call) => {
      await world.pause(500)
      const rows = own(call)
      if (!rows) return unauthorised()
      if (!rows.length) return success({ Table: [], Table1: [] }, 'No saved passengers found')
      // The numbers are taken out of the rows and sent as a second table, joined to the first by
      // Passengerid. Somebody with two numbers has two rows there, somebody with none has no row.
      return success({
        Table: rows.map(({ numbers: _numbers, type, ...row }) => {
          const Age = row.Dob ? ageOf(row.Dob, world.now()) : 0
          // Without a birth date Age is 0, from which `typeOf` would make everybody an Infant, so
          // the stored type decides instead.
          const PassengerType = row.Dob ? typeOf(Age) : (type ?? 'Adult')
          return { ...row, Age, PassengerType, Customermobile: call.body.CustomerMobile }
        }),
        Table1: rows.flatMap(({ Passengerid, numbers }) =>
          numbers.map((number) => ({ Passengerid, ...number })),
        ),
      })
    },
    'Trading/AddPassengerDetails': async (call) => {
      await world.pause(500)
      const rows = own(call)
      if (!rows) return unauthorised()
      const { body } = call
      // For an id that is not in this list the index is -1: a delete then removes nothing but
      // still reports success, and a save becomes an addition.
      const index = rows.findIndex(({ Passengerid }) => Passengerid === body.PassengerId)
      const done = (text: string) => success({ Table: [{ Column1: 1 }], Table1: [{ Column1: text }] })
      // Stands before anything reads PassengerDetails, so a delete may come without them.
      if (body.Pax_Flag === 3) {
        if (index >= 0) rows.splice(index, 1)
        return done('Passenger deleted')
      }
      const names: string[] = body.PassengerDetails.map(({ PaxFirstName }: { PaxFirstName: string }) =>
        PaxFirstName.toUpperCase(),
      )
      // Both special names are tested before any row is touched, so nothing has been saved when
      // the answer is lost or refused. The whole first name must match, in upper or lower case.
      if (names.includes('SILENT')) return noAnswer()
      if (names.includes('REFUSED'))
        return success({
          Table: [{ Column1: 0 }],
          Table1: [{ Column1: 'A passenger with this passport number is saved already.' }],
        })
      // Buses and hotels may save several at once. They know no frequent-flyer numbers: those stay as they are.
      const known = rows[index]?.numbers ?? []
      for (const details of body.PassengerDetails) {
        // An edit keeps its id. A new row gets 600 plus a running count, so the first is 601,
        // clear of the demo family's 501 to 505. An empty FRequentFlyerDetail clears the numbers;
        // the known ones stay only if the field is null or absent.
        const row: SavedRow = {
          Passengerid: index >= 0 ? body.PassengerId : 600 + world.count('traveller'),
          Title: details.PaxTitle,
          Firstname: details.PaxFirstName,
          Lastname: details.PaxLastName,
          Gender: details.PaxGender,
          Dob: FormatDate(details.PaxDOB, 'MM/DD/YYYY', 'DD/MM/YYYY'),
          Nationality: details.PaxNationality,
          Passportno: details.PaxPassport_Number,
          Passportexpiry: FormatDate(details.PaxPassport_Expiry, 'MM/DD/YYYY', 'DD/MM/YYYY') || null,
          Passportissuedby: details.Paxpassport_Issu,
          type: String(details.PassType).startsWith('C') ? 'Child' : 'Adult',
          numbers: (body.FRequentFlyerDetail ?? known).map(
            (number: { AirlineCode: string; FFNumber: string }) => ({
              AirlineCode: number.AirlineCode,
              AirlinesName: airlines.name(number.AirlineCode),
              FFNumber: number.FFNumber,
            }),
          ),
        }
        if (index >= 0) rows[index] = row
        else rows.push(row)
      }
      return done('Passenger saved')
    },

    'RetailerAccount/SIGNZYPANVerification': async ({ body }) => {
      await world.pause(900)
      // The table's keys and the special numbers are in capitals, so input in small letters has to
      // be raised first.
      const number = String(body.number).toUpperCase()
      if (number === NO_CONNECTION) return noAnswer()
      // The service's JSON in the answer's JSON, and that in a JSON text once more.
      const answer = ({ Status, StatusDesc, Data }: Answer) =>
        json(JSON.stringify({ Status, StatusDesc, Data }))
      // Must come before the look-up below: this number is not in the table and would otherwise be
      // answered as not found.
      if (number === SERVICE_DOWN) return answer(refused('PAN verification is not available at the moment.'))
      const holder = panHolders[number]
      if (!holder && number !== NO_LONGER_VALID) return answer(refused('Failed', '0', 'Record Not Found'))
      const [firstName, middleName, lastName] = holder ?? ['NOBODY', null, null]
      const result = holder
        ? { panStatus: 'VALID', panStatusCode: 'E', firstName, middleName, lastName }
        : { panStatus: 'DELETED', panStatusCode: 'D', firstName, middleName, lastName }
      // A deleted PAN is a successful answer too; panStatus and panStatusCode tell it from a valid
      // one.
      return answer(success(JSON.stringify({ result })))
    },
  }
}
