/*
 * Sells add-ons to a flight that is already booked. The first two requests make and read the data
 * of a link, which are plain text written as hex; the other three carry encrypted JSON that is
 * opened by one shared helper. An order is stored as a booking of its own that points to its
 * flight, and it must be paid before ticketing marks it. The email given with the order decides
 * which irregular answer follows.
 */
import { decrypt } from '@/platform/cipher'
import { deployment } from '@deployment'
import type { Actions, Call } from '../agency'
import { noAnswer, refused, success } from '../answers'
import { amountDue, type Booking, type World } from '../world'
import { vasPlans } from './vas_plans'

/** Add-ons bought after the booking. A link's data are opaque to the client; the README names what goes wrong. */
export default function addOnActions(world: World): Actions {
  const { bookings } = world
  const ordersOf = (reference: string): Booking<'addOn'>[] =>
    bookings
      .ofOwner('addOn', {})
      .filter((order) => order.reference === reference || order.booked.flight === reference)
      .reverse()

  return {
    async 'FlightHistory/GeneratePostVasLink'({ body }: Call) {
      await world.pause(500)
      return success({ refNo: linkData(`${body.lstrRequst}|all`) })
    },

    async 'FlightHistory/GetDData'({ body }: Call) {
      await world.pause(500)
      // '41427c616c6c' becomes 'AB|all', and the part after the bar is returned along with the
      // reference. Decoding stops at the first character that is not hex, so a broken link usually
      // ends as text that the pattern refuses.
      const refNo = Buffer.from(String(body.lstrRequst), 'hex').toString()
      return /^\w+(\||$)/.test(refNo) ? success({ refNo }) : refused('This link is not valid.')
    },

    async 'FlightHistory/VasRequres'({ body }: Call) {
      await world.pause(500)
      // The reference may be that of the flight or of a single order. An order with two plans
      // gives two rows with the same VasRefno.
      const rows = ordersOf(decipher(body).RefNo).flatMap(({ reference, state, booked }) =>
        booked.plans.map((SubBillerCode) => ({
          RefNo: booked.flight,
          VasRefno: reference,
          Status: state === 'ticketed' ? 4 : 1,
          SubBillerCode,
        })),
      )
      return success({ Table1: rows, Table3: [] })
    },

    async 'FlightHistory/VasTempBooking'({ body }: Call) {
      await world.pause(900)
      const request = decipher(body)
      const flight = bookings.find(request.RefNo, 'flight')
      if (!flight) return refused('This booking is not known.')
      if (request.Email.startsWith('refused')) return refused('These add-ons are sold out.')
      // A key sent twice counts once, and a key that matches no plan is dropped. The stored Ids
      // follow the order of vasPlans, not that of the request.
      const keys = new Set(request.BookingVASDetails.map(({ VAS_Key }: { VAS_Key: string }) => VAS_Key))
      const order = bookings.add({
        product: 'addOn',
        owner: { ...flight.owner, email: request.Email },
        amount: request.NetAmount,
        booked: {
          flight: flight.reference,
          plans: vasPlans.filter(({ VAS_Key }) => keys.has(VAS_Key)).map(({ Id }) => Id),
        },
      })
      return success({ VASRefNo: order.reference })
    },

    async 'FlightHistory/VasTicketing'({ body }: Call) {
      await world.pause(1200)
      const references: string[] = decipher(body).VasRefnofield
      const orders = references.map((reference) => bookings.find(reference, 'addOn'))
      // All orders are checked before one is changed, so a single unpaid or unknown one leaves the
      // others as they were.
      if (orders.some((order) => !order || amountDue(order) > 0))
        return refused('These add-ons are not paid.')
      const { email } = orders[0]!.owner
      if (email.startsWith('later')) return refused('The supplier is closed.')
      for (const order of orders) order!.state = 'ticketed'
      // The orders are ticketed by now, so only the answer is lost, and a repeat with the same
      // references succeeds.
      return email.startsWith('dropped') && world.count(`add-ons ${references}`) === 1
        ? noAnswer()
        : success(null)
    },
  }
}

export const linkData = (text: string) => Buffer.from(text).toString('hex')

/**
 * Throws when the decrypted text is not JSON, so a handler gets no further with it.
 */
const decipher = ({ lstrRequst }: Call['body']) =>
  JSON.parse(decrypt(lstrRequst, deployment.CipherKey)) as Record<string, any>
