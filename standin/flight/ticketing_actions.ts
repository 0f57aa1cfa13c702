/*
 * Turns a flight booking into tickets or a held reservation, and afterwards hands out its
 * insurance policies. Payment is settled first, then the surname picks the outcome, then PNRs and
 * the new state are written to the booking. A held booking comes through the same action a second
 * time, with Ticketing_Type 2, to be paid and ticketed. The insurance action relies on that state,
 * as it refuses while the booking is held.
 */
import type { Actions, Call } from '../agency'
import { noAnswer, refused, success, supplierFailure } from '../answers'
import { pick } from '../seeded'
import { amountDue, FROM_WALLET, type Booking, type World } from '../world'
import { policiesOf } from './insurance'

/**
 * Looked up by the first traveller's surname in lower case. Surnames without an entry get an empty
 * code and SUCCESS.
 */
const reasons = {
  partly: ['0041', 'The airline has not confirmed all of your flights yet.'],
  manual: ['0040', 'Your seats are confirmed. Our staff send you the tickets within an hour.'],
}

/** Paid bookings become tickets, and their insurance a policy. The first traveller's last name decides how (see the README). */
export default function ticketingActions(world: World): Actions {
  /** Takes what is due out of the agent's wallet. */
  const payFromWallet = (booking: Booking) =>
    world.pay(booking.reference, {
      id: booking.reference,
      amount: amountDue(booking),
      charge: 0,
      mode: FROM_WALLET,
    })
  const tooLittle = () => refused('There is too little money in your wallet.')

  return {
    async 'FlightConfirmation/Booking'({ body }: Call) {
      await world.pause(2500)
      const booking = world.bookings.find(body.Booking_RefNo, 'flight')
      if (!booking) return refused('This booking is not known.')
      const { booked, reference, state } = booking
      // What was held is ticketed from the list of bookings: only now the wallet pays.
      if (state === 'held' && String(body.Ticketing_Type) === '2') {
        // The wallet is left alone when nothing is due, so a booking held after payment is not
        // charged twice.
        if (amountDue(booking) > 0 && !payFromWallet(booking)) return tooLittle()
        booking.state = 'ticketed'
        return success({ Booking_RefNo: reference })
      }
      if (state === 'held' || state === 'ticketed') return refused('This booking has its tickets already.')
      const isFromWallet = body.Payment_Mode === FROM_WALLET
      // A hold by wallet skips payment for now. A hold with another payment mode must be paid
      // already, yet it still ends as held.
      const isPaidLater = isFromWallet && booked.hold
      if (isFromWallet && !isPaidLater && !payFromWallet(booking)) return tooLittle()
      // Reads booking.state afresh, not the copy taken above, because the wallet payment one line
      // earlier has to show here as 'paid'.
      if (!isPaidLater && booking.state !== 'paid') return refused('This booking is not paid.')
      const name = lastName(booking)
      // These two surnames leave before PNRs and state are written, but after a wallet payment has
      // been made.
      if (name === 'later') return refused('The airline is busy. <b>We write your tickets by hand.</b>', '99')
      if (name === 'turned') return refused('', '100')
      // For 'offline' the PNRs stay as they were. With 'partly' and two flights, the first gets a
      // PNR and the second an empty one, which the answer below turns into a Failure_Remark.
      if (name !== 'offline')
        booked.pnrs = booked.flights.map(({ Airline_Code }, index) =>
          name === 'partly' && index > 0 ? '' : pnrOf(reference, Airline_Code),
        )
      // Set before the 'dropped' exit, so that booking is finished although its caller hears
      // nothing. A second attempt is then refused as already ticketed.
      booking.state = booked.hold ? 'held' : 'ticketed'
      if (name === 'dropped') return noAnswer()
      const [Error_Code, Error_Desc] = reasons[name as keyof typeof reasons] ?? ['', 'SUCCESS']
      return success({
        Booking_RefNo: reference,
        Response_Header: { Error_Code, Error_Desc },
        AirlinePNRDetails: booked.flights.map((_, index) => ({
          Status_Id: booked.hold ? '33' : '4',
          AirlinePNRs: booked.pnrs[index] ? [{ Airline_PNR: booked.pnrs[index] }] : undefined,
          Failure_Remark: booked.pnrs[index] ? '' : 'The airline has not answered yet.',
        })),
      })
    },

    async 'FlightConfirmation/CreateInsurance'({ body }: Call) {
      await world.pause(2000)
      // Insurance and flights share a reference apart from the prefix: IN123 leads to BV123.
      const reference = String(body.Booking_RefNo)
      // The reference of the flights but for its first letters.
      const booking = world.bookings.find(reference.replace('IN', 'BV'), 'flight')
      // Also catches a missing booking, since undefined differs from any string.
      if (booking?.booked.insurance !== reference) return refused('This insurance is not known.')
      if (booking.state === 'held')
        return supplierFailure({ Error_Desc: 'The policy is issued with the tickets.' })
      if (lastName(booking) === 'checked')
        return supplierFailure({
          Error_Desc: 'The insurer checks your details first.',
          Error_InnerException: 'KYC pending',
        })
      return success({
        PolicyDetails: policiesOf(booking.booked).map(({ PolicyNo, PolicyURL }) => ({
          Policy_Number: PolicyNo,
          Policy_Download_URL: PolicyURL,
        })),
      })
    },
  }
}

/**
 * Lower case lets 'Partly' and 'PARTLY' choose the same outcome. The booking must have at least
 * one passenger.
 */
const lastName = ({ booked }: Booking<'flight'>) => booked.passengers[0]!.Last_Name.toLowerCase()

/**
 * I, O, 0 and 1 are left out, as they are easily mistaken for one another.
 */
const letters = [...'ABCDEFGHJKLMNPQRSTUVWXYZ23456789']

/** Six letters and digits, the same for all flights of an airline. */
const pnrOf = (reference: string, airline: string) =>
  [0, 1, 2, 3, 4, 5].map((place) => pick(letters, `${reference}${airline}${place}`)).join('')
