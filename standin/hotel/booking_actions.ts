/*
 * Answers the requests by which a hotel room is blocked, confirmed, listed, shown and cancelled.
 * Blocking checks the price against an offer found in an earlier search and adds a booking to
 * world.bookings. Confirmation finds that booking by its reference, has it paid and sets its state
 * to 'ticketed', which cancellation then requires. The history requests read through knownStays
 * instead and first check who is asking. Special outcomes hang on the first guest's last name, but
 * for cancellation on the hotel's city.
 */
import { accountOf, bookingMobile, mayOpen, ownerOf } from '../account/callers'
import type { Actions, Call } from '../agency'
import { Answer, noAnswer, refused, success, supplierFailure, unauthorised } from '../answers'
import { dealValue } from '../payment/deals'
import { FROM_WALLET, type World } from '../world'
import {
  historyEntry,
  isOver,
  knownStays,
  penaltyFor,
  supplierReference,
  voucherPage,
  voucherRecord,
} from './booked_hotel'
import { bookingKeyOf, findOffer, isTooLate, type BookedHotel } from './offers'

/**
 * In milliseconds; it stretches the last day of a listed period to its end.
 */
const DAY = 86_400_000

/**
 * Refusals carry this header, and so do successful confirmations, where an empty text means that
 * there is nothing to tell.
 */
const reason = (Error_Desc: string) => ({ Response_Header: { Error_Desc, Request_Id: 'HB3305' } })

/** How much more a room costs by now, at first and after a change has been accepted. */
const dearer: Record<string, [first: number, then: number]> = {
  dearer: [640.5, 640.5],
  cheaper: [-410, -410],
  twice: [640.5, 900],
}

/** Rooms are blocked, confirmed, listed and cancelled. The first guest's last name decides how (see the README). */
export default function hotelBookingActions(world: World): Actions {
  // Lower case lets "Dearer" choose the case 'dearer'. An empty guest list gives the text
  // 'undefined', which matches no case and so takes the ordinary path.
  const nameOf = ({ guests }: Pick<BookedHotel, 'guests'>) => String(guests[0]?.lastName).toLowerCase()

  return {
    'HotelBooking/HotelBlocking': async ({ body, header }) => {
      await world.pause(1500)
      const { BlockingRequest: request, Gross_Amount, JI_SubRetailerID } = body
      const guests: BookedHotel['guests'] = request.PAX_Details
      const name = nameOf({ guests })
      // Counted by last name and ProcessId, before any case is looked at. When the same process
      // asks again, the count has moved on and the request gets past 'mislaid', 'refused' and
      // 'unheard'.
      const isFirst = world.count(`room of ${name} ${header.ProcessId}`) === 1
      if (name === 'mislaid' && isFirst) return noAnswer()
      if (name === 'refused' && isFirst)
        return supplierFailure(reason('The hotel is busy. Please try again.'))
      if (name === 'gone') return refused('Failed', '0', reason('The last room was sold a moment ago.'))

      // findOffer takes either key of a hotel, but the check below insists on the booking key:
      // H50052000 finds the offer and is still refused, H50052000-B goes through. The plan must
      // match in both ids, compared strictly, so a RateplanId sent as text finds nothing.
      const offer = findOffer(world, request.Search_Key, request.Hotel_Key)
      const plan = offer?.plans.find(
        ({ RateplanId, RoomTypeID }) =>
          RateplanId === request.RateplanId && RoomTypeID === request.RoomTypeID,
      )
      if (!offer || !plan || request.Hotel_Key !== bookingKeyOf(offer.hotel))
        return supplierFailure(reason('This price has run out. Please search again.'))
      if (isTooLate(offer, world.now()))
        return supplierFailure(reason('The day of your arrival is over. Please search again.'))
      // For 'twice' and a plan of 3000, the first request is held against 3640.5. Once
      // PriceChangeFlag is set, 3900 is due, so a caller who accepted 3640.5 is told of a change
      // again and succeeds only with 3900. Other names add 0.
      const [first, then] = dearer[name] ?? [0, 0]
      const total = Math.round((plan.Total_Amount + (request.PriceChangeFlag ? then : first)) * 100) / 100
      if (name === 'unclear') return new Answer('33', 'Price changed', { Data: { Filler1: 'on request' } })
      // Filler1 goes out as text with two decimals and may come back like that: Number('3640.50')
      // equals 3640.5. The total is rounded to hundredths beforehand, or this exact comparison
      // could fail on a tiny remainder.
      if (Number(Gross_Amount) !== total)
        return new Answer('33', 'Price changed', { Data: { Filler1: total.toFixed(2), Filler2: 'INR' } })

      // The plan keeps the full price while amount is what remains to be paid after the deal: a
      // total of 3640.5 less a deal of 400 gives 3240.5. The supplier's reference stays empty
      // until confirmation.
      const { reference } = world.bookings.add({
        product: 'hotel',
        owner: {
          retailer: header.RetailerId ?? '',
          subRetailer: JI_SubRetailerID === '99' ? (header.SubRetailerId ?? '') : JI_SubRetailerID,
          name: request.Customer_Name,
          email: request.Passenger_Email,
          mobile: bookingMobile(world, header, request.Customer_Mobile),
        },
        amount: Math.round((total - dealValue('3', request.CouponCode)) * 100) / 100,
        booked: {
          hotel: offer.hotel,
          stay: offer.stay,
          plan: { ...plan, Total_Amount: total },
          guests,
          supplier: '',
        },
      })
      // The room is blocked, but nobody hears of it.
      if (name === 'unheard' && isFirst) return noAnswer()
      return success({ Booking_RefNo: reference, Response_Header: { Process_Id: header.ProcessId } })
    },

    'HotelConfirmation/Booking': async ({ body }) => {
      await world.pause(2500)
      const booking = world.bookings.find(body.Booking_RefNo, 'hotel')
      if (!booking) return refused('Failed', '0', reason('This booking is not known.'))
      const { reference, amount, booked } = booking
      // Stands before the payment, so a repeated confirmation cannot debit a room twice. After
      // 'dropped' the caller meets this refusal too, because the booking was made although no
      // answer came.
      if (booking.state === 'ticketed')
        return refused('Failed', '0', reason('This room is confirmed already.'))
      const name = nameOf(booked)
      // 'turned', 'astray' and 'declined' all leave before world.pay is called, so this request
      // takes nothing from the wallet for them.
      if (name === 'turned') return refused('', '100')
      // The first request gets lost on its way.
      if (name === 'astray' && world.count(`confirming ${reference}`) === 1) return noAnswer()
      if (name === 'declined') return refused('Failed', '3', reason('Your bank has taken the payment back.'))
      const payment = { id: reference, amount, charge: 0, mode: FROM_WALLET }
      // Only the wallet is debited here. With another Payment_Mode the booking must have been paid
      // beforehand, which the check of its state below makes sure of.
      if (body.Payment_Mode === FROM_WALLET && !world.pay(reference, payment))
        return refused('Failed', '3', reason('There is too little money in your wallet.'))
      if (booking.state !== 'paid') return refused('Failed', '0', reason('This booking is not paid.'))
      // Set before the 'manual' case returns, so that such a booking stays 'paid' and yet shows
      // that the agency was asked for it.
      booked.isAsked = true
      if (name === 'manual')
        return refused('Failed', '5', reason('Our staff confirm your room by telephone.'))
      booking.state = 'ticketed'
      // The booking counts as ticketed here although its supplier reference is still empty, so
      // code that reads booked.supplier must cope with ''.
      if (name === 'later')
        return success({
          Booking_RefNo: reference,
          Supplier_Refno: '',
          ...reason('The hotel answers later.'),
        })
      booked.supplier = supplierReference(reference)
      // The room is booked, but nobody hears of it.
      if (name === 'dropped') return noAnswer()
      return success({ Booking_RefNo: reference, Supplier_Refno: booked.supplier, ...reason('') })
    },

    'HotelHistory/History': async (call: Call) => {
      await world.pause(900)
      const account = accountOf(world, call)
      if (!account) return unauthorised()
      const { Type, FromDate, ToDate } = call.body
      // Both dates mean midnight, and the added day makes ToDate count in full: a booking made at
      // 18:00 on that day is still listed. A date that cannot be read becomes NaN, every
      // comparison with it fails, and the list is empty.
      const [from, to] = [new Date(FromDate).getTime(), new Date(ToDate).getTime() + DAY]
      // Each booking falls under one Type: cancelled ones under BOOKING_DATE_CANCELLED even when
      // the stay is over, finished ones under '', the rest under BOOKING_DATE_LIVE. Blocked ones
      // are left out. The period is held against the day of booking, not of arrival.
      const found = knownStays(world)
        .ofOwner('hotel', ownerOf(account))
        .filter(({ state, made }) => state !== 'blocked' && made.getTime() >= from && made.getTime() < to)
        .filter((booking) =>
          booking.state === 'cancelled'
            ? Type === 'BOOKING_DATE_CANCELLED'
            : isOver(booking, world.now())
              ? Type === ''
              : Type === 'BOOKING_DATE_LIVE',
        )
        .sort((one, other) => other.made.getTime() - one.made.getTime())
      // With nothing found the field is missing altogether, not an empty list.
      return success(found.length ? { HotelAvailableBookings: found.map(historyEntry) } : {})
    },

    'HotelHistory/Ticket': async (call) => {
      await world.pause(800)
      const booking = knownStays(world).find(call.body.Booking_RefNo, 'hotel')
      // An unknown reference and somebody else's booking get the same words, so the answer does
      // not tell whether the reference exists.
      if (!booking || !mayOpen(world, call, booking)) return refused('No booking has this reference.')
      return success({ TicketCopy: voucherPage(booking), lobjRequeryResponse: voucherRecord(booking) })
    },

    'HotelHistory/Cancellation': async (call) => {
      await world.pause(1500)
      const { Booking_RefNo } = call.body.lobjHotelCancellationRequest
      const booking = knownStays(world).find(Booking_RefNo, 'hotel')
      if (!booking || !mayOpen(world, call, booking))
        return refused('Failed', '0', reason('No booking has this reference.'))
      // A cancelled booking fails here as well, which keeps a second request from refunding it
      // again.
      if (booking.state !== 'ticketed')
        return refused('Failed', '0', reason('This booking cannot be cancelled.'))
      const { name } = booking.booked.hotel.city
      if (name === 'Kochi')
        return refused('Failed', '0', reason('The hotel takes cancellations by telephone.'))
      // This is a success without a cancellation: the state stays 'ticketed' and nothing is
      // refunded.
      if (name === 'Bengaluru')
        return success({
          Response_Header: { Status_Id: '22', Error_Desc: 'The hotel looks at your request.' },
        })
      // The penalty is worked out while the booking is still ticketed; then the state changes and
      // the rest goes back. An amount of 3240.5 with a penalty of 0 returns 3240.5. Udaipur leaves
      // only after all this, so asking again there is refused.
      const CancellationPenalty = penaltyFor(booking, world.now())
      booking.state = 'cancelled'
      world.refund(booking, booking.amount - CancellationPenalty)
      // The room is given up, but nobody hears of it.
      if (name === 'Udaipur') return noAnswer()
      return success({ Response_Header: { Status_Id: '11', Error_Desc: '' }, CancellationPenalty })
    },
  }
}
