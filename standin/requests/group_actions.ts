/*
 * Answers a group enquiry by decrypting and parsing the posted text, then choosing the outcome
 * from the ending of the requestor's name. 'Refused', 'Expired' and 'Silent' lead to the special
 * answers, and other names get a numbered thank-you.
 */
import { deployment } from '@deployment'
import type { groupBookingRequest } from '@/flight/group_enquiry/group_request'
import { decrypt } from '@/platform/cipher'
import type { Actions } from '../agency'
import { noAnswer, refused, success } from '../answers'
import type { World } from '../world'

/** Enquiries for groups, which the agency's staff answer by telephone. */
export default function groupActions(world: World): Actions {
  return {
    'FlightHistory/GroupBooking': async ({ body }) => {
      await world.pause(900)
      const enquiry = JSON.parse(decrypt(body.lstrRequst, deployment.CipherKey)) as ReturnType<
        typeof groupBookingRequest
      >
      if (enquiry.RequestorName.endsWith('Refused'))
        return refused('We take no more requests for this day. Please choose another one.')
      // The count is asked only for names with this ending. Once it is no longer 1, the enquiry
      // goes on to the numbered success.
      if (enquiry.RequestorName.endsWith('Expired') && world.count('expired group enquiry') === 1)
        return refused('', '100')
      if (enquiry.RequestorName.endsWith('Silent')) return noAnswer()
      // Refused, expired and silent enquiries have returned by now and use up no number. A count
      // of 1 gives GRP4101.
      const number = 4100 + world.count('group enquiry')
      return success([
        { Column1: '1', Column2: `Thank you. Your request GRP${number} has reached our group desk.` },
      ])
    },
  }
}
