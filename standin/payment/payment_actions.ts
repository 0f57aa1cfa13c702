/*
 * Answers the requests that a payment goes through, from the list of modes and their charges to
 * the confirmation. An order is decoded and kept under an id when the payment begins. Later
 * requests bring that id back, and `collect` then turns the order into a payment on its booking.
 * Bookings, orders, charges and counters are held in the shared `world`, so an answer can depend
 * on what was asked before. Which trouble occurs is chosen by the customer's mail name or by the
 * first letters of a link's reference.
 */
import { deployment } from '@deployment'
import type { PGInfo } from '@/payment/payment_modes'
import { encodeRecord } from '@/payment/base64_record'
import { encrypt } from '@/platform/cipher'
import type { Action, Actions, Call } from '../agency'
import { noAnswer, refused, success, supplierFailure } from '../answers'
import { amountDue, type World } from '../world'
import panelScript from './checkout_panel.js?raw'
import hostedScript from './hosted.js?raw'
import { findDeals } from './deals'
import { page, paymentPage } from './pages'
import { readOrder, resultOf, returnTo, totalOf, troubleOf, type PaymentOrder } from './payment_order'
import webScript from './web.js?raw'

/**
 * The id joins gateway and type code because one gateway can offer several modes: `HARBOUR-NB` and
 * `HARBOUR-cheque` stay apart.
 */
const mode = (
  GatewayName: string,
  PaymentTypeCode: string,
  PaymentType: string,
  isRedirect = false,
  PaymentTypeMessage = '',
): PGInfo => ({
  GatewayID: `${GatewayName}-${PaymentTypeCode}`,
  GatewayName,
  PaymentType,
  PaymentTypeCode,
  PaymentTypeMessage,
  isRedirect,
})

/**
 * The codes are matched elsewhere: `credit`, `DC` and `MW` have a rate, and `cardless_emi` is
 * refused one. The first entry is also the mode of the orders that `Payment/CreatePaymentRequest`
 * makes.
 */
const modes = [
  mode('HARBOUR', 'NB', 'Net Banking', true),
  mode('RAZORPAY_NEW_KWZD', 'upi', 'UPI', false, 'No extra cost'),
  mode('RAZORPAY_NEW_KWZD', 'credit', 'Credit Card'),
  mode('PAYUMONEY', 'DC', 'Debit Card'),
  mode('EASEBUZZ', 'MW', 'Wallets'),
  mode('snapmint', 'cardless_emi', 'Cardless EMI'),
  mode('HARBOUR', 'cheque', 'Cheque', true),
]

/** Part of the amount that a mode costs. The server refuses to price pay-later. */
const rates: Record<string, number> = { credit: 0.018, DC: 0.009, MW: 0.012 }

/** The first letters of a payment link's reference bring out what can go wrong (standin/README.md). */
const isNamed = (refNo: string, name: string) => refNo.startsWith(name)
/**
 * `linked` writes these in lower case into the customer's mail address, where `troubleOf` finds
 * them again once the payment begins.
 */
const orderTroubles = ['LOST', 'FAIL', 'WAIT', 'DENY']

/** The agency's payment server, the gateways behind it, and the booking server's side of a payment. */
export default function paymentActions(world: World): Actions {
  const { bookings, orders } = world
  // Ids count up from the number of orders kept, `order_1`, `order_2` and so on, so they stay
  // unique only while no order is removed.
  const keep = (order: PaymentOrder) => {
    const id = `order_${orders.size + 1}`
    orders.set(id, order)
    return id
  }
  /** The money is there: the booking is paid, whatever becomes of the client. */
  const collect = (id: string) => {
    // The id must be that of a kept order, since taking fields from undefined throws. Price and
    // charge are passed on separately, and as numbers, because `BookingAmount` may be text.
    const { TransactionPNR, BookingAmount, GatewayCharges, PGInfo } = orders.get(id)!.Paymentdata
    const mode = PGInfo.GatewayName
    world.pay(TransactionPNR.toUpperCase(), {
      id,
      amount: Number(BookingAmount),
      charge: Number(GatewayCharges),
      mode,
    })
  }
  /** The booking that a payment link asks money for; any other reference belongs to a made-up one. */
  const linked = (reference: string) => {
    // The reference must be in capitals, as the names are compared by case. `FAIL7` gives a
    // customer whose mail name is `fail`, and a reference without such a beginning gives `meera`.
    // This matters only when no booking is found and one is added.
    const trouble = orderTroubles.find((name) => isNamed(reference, name))
    const email = `${trouble?.toLowerCase() ?? 'meera'}@brellavon.example`
    const owner = { retailer: '', subRetailer: '', name: 'Meera Krishnan', email, mobile: '' }
    return (
      bookings.find(reference) ??
      bookings.add({ product: 'link', reference, owner, amount: 4820.5, booked: null })
    )
  }
  // `returnTo` resolves the order's return address against this, so it has to be a complete
  // address even when the browser sends no referrer.
  const client = ({ request }: Call) => request.headers.get('Referer') ?? 'http://localhost/'
  // Status 303 makes the browser fetch the address with GET, even after a posted form. Whatever is
  // not paid goes back as failed, a cancelled payment too.
  const back = (call: Call, order: PaymentOrder, isPaid: boolean) =>
    new Response(null, {
      status: 303,
      headers: { Location: returnTo(client(call), resultOf(order, isPaid ? 'paid' : 'failed')) },
    })
  // The panel's script goes in front of the content, so a client loads both with one file. Both
  // checkouts call `window.openCheckoutPanel`.
  const script =
    (content: string): Action =>
    () =>
      new Response(panelScript + content, { headers: { 'Content-Type': 'text/javascript' } })

  return {
    'Payment/InitPG': async () => {
      await world.pause(400)
      const offer = { AvailablePGmodes: modes, Fees: [], Details: { PAYUMONEY: {}, RAZORPAY: {} }, Logo: '' }
      // The list is encrypted as JSON text, so a reader has to decrypt it with the matching key
      // before parsing it.
      return success(encrypt(JSON.stringify(offer), deployment.CipherKey))
    },

    'Trading/CalculateGatewayCharges': async ({ body, header }) => {
      await world.pause(500)
      const input = body.FlightObject
      const code = input.PaymentTypeCode
      // The session's earlier charge goes before the mode is looked at, so a refused mode does not
      // leave the charge of the last one standing.
      world.charges.delete(header.SessionId ?? '')
      if (code === 'cardless_emi') return refused('No charge is known for this mode')
      // A booking amount of zero or none falls back to the sum of both journeys. With `credit`,
      // 4820.5 costs 86.769, rounded to 86.77; journeys of 2000 and 1000 cost 54. Without any
      // amount `credit` costs 99 and `upi`, which has no rate, nothing.
      const amount =
        Number(input.BookingAmount ?? 0) ||
        Number(input.OngoingBookingAmount ?? 0) + Number(input.ReturnBookingAmount ?? 0)
      // Products that name no amount pay one charge for all.
      const GatewayCharges = amount
        ? Math.round(amount * (rates[code] ?? 0) * 100) / 100
        : rates[code]
          ? 99
          : 0
      world.charges.set(header.SessionId ?? '', GatewayCharges)
      return success({
        GatewayCharges,
        PaymentKey: `key-${input.GatewayName}-${code}`,
        PaymentTypeMessage: code === 'NB' ? 'Some banks confirm net banking payments with a delay.' : '',
      })
    },

    'Trading/GetPGDiscountDetails': ({ body }) =>
      success(body.FromPaymentMode === 'credit' ? [{ ToPaymentMode: 'upi', DisAmount: 150 }] : []),

    'Trading/GetPromoCode': async ({ body }) => {
      await world.pause(900)
      // An amount below the product's least also finds nothing: product 2 at 250 is under 300 and
      // ends in the refusal, even if the code exists.
      const found = findDeals(body)
      return found.length ? success({ DealDetails: found }) : refused('Unknown promo code')
    },

    'Payment/Initiate': async ({ body }) => {
      await world.pause(600)
      const order = readOrder(body.PaymentData)
      const { Paymentdata } = order
      // `wait` and `deny` end here, before the order gets an id. `lost` and `fail` go on and take
      // effect in `Payment/RazorOrder`.
      const trouble = troubleOf(order)
      if (trouble === 'wait') return supplierFailure(null, 'Your earlier payment is still with your bank.')
      if (trouble === 'deny') return refused('This payment mode is closed for maintenance.')
      const id = keep(order)
      const isPayLater = Paymentdata.PGInfo.GatewayName === 'snapmint'
      // A copy with the total in both amounts, for example 4820.5 and 86.77 as 4907.27. The kept
      // order is not changed, so `collect` still finds price and charge apart.
      const HashRequest = {
        ...Paymentdata,
        PaymentKey: 'key_standin',
        PaymentHash: id,
        PostURL: isPayLater ? `/agency/pg/PayLater?order=${id}` : id,
        BookingAmount: totalOf(order),
        GrossAmount: totalOf(order),
        BookingInfo: `Booking ${Paymentdata.TransactionPNR}`,
        UDF5: Paymentdata.PGInfo.PaymentTypeCode,
        PaymentTypeDesc: Paymentdata.PGInfo.PaymentType,
      }
      return success({ Filler1: JSON.stringify({ HashRequest }) })
    },

    'Payment/RazorOrder': async ({ body }) => {
      await world.pause(800)
      const order = orders.get(body.Order_ID)
      // The signature must be the order's id behind `signed_`, so `order_1` needs
      // `signed_order_1`.
      if (!order || body.Signature_ID !== `signed_${body.Order_ID}`) return refused('Unknown payment')
      const trouble = troubleOf(order)
      // The first two tries for a payment id time out and the third goes through. Nothing is
      // collected on a lost try, as this returns before that.
      if (trouble === 'lost' && world.count(body.Payment_ID) <= 2) return new Response('', { status: 504 })
      if (trouble !== 'fail') collect(body.Order_ID)
      const { ModuleID, TransactionType } = order.Paymentdata
      // A declined payment is also a successful answer; only the fillers tell it apart, with `0`
      // in the third and the reason in the fifth.
      return success({
        Filler1: String(ModuleID),
        Filler2: String(TransactionType ?? ''),
        Filler3: trouble === 'fail' ? '0' : '1',
        Filler4: JSON.stringify({ id: body.Payment_ID, status: trouble === 'fail' ? 'failed' : 'captured' }),
        Filler5: trouble === 'fail' ? 'Your bank declined the payment' : 'SUCCESS',
      })
    },

    'Payment/GetPaymentLinkInfo': async ({ body }) => {
      await world.pause(500)
      const refNo = String(body.refNo).toUpperCase()
      // Stands before `linked`, so that a link without an answer adds no booking.
      if (isNamed(refNo, 'GONE')) return noAnswer()
      const booking = linked(refNo)
      // Until such a booking is ticketed the full amount is quoted, so a payment that has come in
      // but is not yet confirmed does not change the answer.
      const isHeldUp = (isNamed(refNo, 'BUSY') || isNamed(refNo, 'LATE')) && booking.state !== 'ticketed'
      const Amount = isHeldUp ? booking.amount : amountDue(booking)
      if (isNamed(refNo, 'NONE') || Amount <= 0) return refused('No such payment')
      // It is asked about when the screen opens, and again before the money is taken.
      const isPaying = world.count(`due ${refNo}`) > 1
      // `Amount` was read before this, so the answer still names the old price: 4820.5 is told
      // while the booking already costs 4920.5. Each further request adds another 100.
      if (isPaying && isNamed(refNo, 'MORE')) booking.amount += 100
      // The other payment arrives just after the amount was read, so the client is still told to
      // pay it and learns of the twin only from `Payment/UpdatePaymentResponse`.
      if (isPaying && isNamed(refNo, 'TWIN'))
        world.pay(refNo, { id: 'elsewhere', amount: Amount, charge: 0, mode: '' })
      const { name, email } = booking.owner
      return success({ Table: [{ Amount, CusName: name, Email: email, Refno: refNo }] })
    },

    'Payment/UpdatePaymentResponse': async ({ body }) => {
      await world.pause(500)
      const refNo = String(body.Booking_RefNo).toUpperCase()
      const booking = linked(refNo)
      if (isNamed(refNo, 'TWIN')) return refused('This reference has been paid already')
      // `BUSY` is refused each time and `LATE` only the first time. The counter moves for `LATE`
      // alone, because the check before it stops the others.
      if (isNamed(refNo, 'BUSY') || (isNamed(refNo, 'LATE') && world.count(refNo) === 1))
        return refused('The reference is in use')
      // A payment must have been recorded on the booking first; this request alone does not make
      // it ticketed.
      if (!booking.payments.length) return refused('No payment has come in')
      booking.state = 'ticketed'
      return success(null)
    },

    'Payment/CreatePaymentRequest': async ({ body, header }) => {
      await world.pause(500)
      if (!body.Hash) return refused('This payment link is not valid.')
      // The order is not kept yet. It travels to the client as encoded text and gets its id when
      // that text reaches `pg/Payment/Initiate`. The channel is set after the client's header is
      // spread, so it replaces the client's own and the page leads back to an address.
      const order: PaymentOrder = {
        Paymentdata: {
          CustomerMobile: '',
          CustomerName: '',
          CustomerEmail: '',
          ModuleID: 1,
          PGInfo: modes[0]!,
          TransactionPNR: body.Hash,
          BookingAmount: 1500,
          GatewayCharges: 0,
          ReturnURL: '#home',
          CurrencyCode: 'INR',
        },
        Header: { ...(header as PaymentOrder['Header']), ChannelId: '5' },
      }
      return success({ PostURL: deployment.PGURL, PAYMENTINFO: encodeRecord(JSON.stringify(order)) })
    },

    'pg/Payment/Initiate': (call) => {
      // Each opening of this page keeps the order anew, under another id.
      const order = readOrder(call.body.PAYMENTINFO)
      // Only the phone app shows this page in a window of its own.
      return paymentPage(keep(order), order, order.Header.ChannelId === '4' ? undefined : client(call))
    },
    'pg/PayLater': (call) => {
      const id = call.url.searchParams.get('order') ?? ''
      // Here the order was kept by `Payment/Initiate`, so its id is used again and no second order
      // arises.
      const order = orders.get(id)
      return order ? paymentPage(id, order, client(call)) : page('<p>This payment is not known.</p>')
    },
    'pg/Collected': ({ url }) => {
      // The Pay buttons wait for this answer before they go on, so the payment is recorded before
      // the client hears of it. They do not read the empty body.
      collect(url.searchParams.get('order')!)
      return new Response()
    },
    'pg/Confirmation/GetWebCheckoutResponse': (call) => {
      const { txnid, status } = call.body
      const order = orders.get(txnid)
      if (!order) return page('<p>This payment is not known.</p>')
      // Only `success` collects the money. The web checkout's other words, such as `dropped`, lead
      // back as failed.
      if (status === 'success') collect(txnid)
      return back(call, order, status === 'success')
    },
    'gateways/hosted.js': script(hostedScript),
    'gateways/web.js': script(webScript),
  }
}
