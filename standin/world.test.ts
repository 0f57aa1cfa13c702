/*
 * Checks how payments, wallet and bookings work together. The first two tests drive a `World`
 * directly, while the last goes through a signed-in client and reads the ticket that comes back.
 */
import { expect, test } from 'vitest'
import { demoWallet } from './account/accounts'
import { allBookings } from './all_bookings'
import { testClient, traveller } from './test_client'
import { amountDue, FROM_WALLET, World, type Owner, type Payment } from './world'

const owner: Owner = {
  retailer: demoWallet.retailer,
  subRetailer: '',
  name: 'Asha',
  email: '',
  mobile: '9840000001',
}

test('a booking is paid once, and an agent’s is not listed for the traveller whose number it has', () => {
  const world = new World()
  const booking = world.bookings.add({ product: 'link', owner, amount: 1000.1, booked: null })
  const payment = { id: 'order_1', amount: 600.05, charge: 12, mode: 'upi' }
  expect(world.pay(booking.reference, payment)).toBe(true)
  // Reporting the same id again succeeds but adds nothing: 1000.10 less 600.05 leaves 400.05,
  // where a second entry would leave nothing due. The charge of 12 does not lower what is due.
  expect(world.pay(booking.reference, payment)).toBe(true)
  expect([amountDue(booking), booking.state]).toEqual([400.05, 'blocked'])
  world.pay(booking.reference, { ...payment, id: 'order_2', amount: 400.05 })
  expect([amountDue(booking), booking.state]).toEqual([0, 'paid'])

  const second = world.bookings.add({ product: 'link', owner, amount: 1, booked: null })
  expect(world.bookings.ofOwner('link', { retailer: owner.retailer })).toEqual([second, booking])
  // The owner's retailer is the demo agent's, which shuts the booking out of any search by mobile
  // number.
  expect(world.bookings.ofOwner('link', { mobile: owner.mobile })).toEqual([])
  expect(world.bookings.find(booking.reference, 'topUp')).toBeUndefined()
})

test('a wallet takes top-ups and pays for bookings as far as it reaches', () => {
  let now = new Date('2027-01-10')
  const world = new World({ now: () => now })
  // The balance at the start has the older bookings, however late somebody asks for them.
  now = new Date('2027-01-14')
  // Runs with the clock four days past the start, so the older bookings must be entered as of
  // before it and leave the balance as it was.
  allBookings(world)
  const add = (product: 'link' | 'topUp', amount: number) =>
    world.bookings.add({ product, owner, amount, booked: null }).reference
  const pay = (reference: string, amount: number, mode: string) =>
    world.pay(reference, { id: `${reference}${mode}`, amount, charge: 0, mode })
  const dear = add('link', demoWallet.amount + 500)
  // The wallet is 500 short. A refused payment is not noted, so the same id can be used again
  // after the top-up, and then counts as new.
  expect(pay(dear, demoWallet.amount + 500, FROM_WALLET)).toBe(false)
  pay(add('topUp', 500), 500, 'upi')
  expect(pay(dear, demoWallet.amount + 500, FROM_WALLET)).toBe(true)
  // Zero also proves that the starting balance was exactly demoWallet.amount, with the older
  // bookings already in it.
  expect(world.balance(demoWallet.retailer)).toBe(0)
})

test.each([
  ['STAY11', 'HotelHistory/Ticket'],
  ['RIDE11', 'BusHistory/Ticket'],
])('the ticket of %s tells all that was paid, with the fee', async (Booking_RefNo, action) => {
  const { shell, agency } = testClient({ signedIn: traveller })
  const { data } = await shell.server.post<{ TicketCopy: string }>(
    action,
    { Booking_RefNo },
    { bearer: true },
  )
  const [{ amount, charge }] = agency.world.bookings.find(Booking_RefNo)!.payments as [Payment]
  // With a charge of 0 the next check would pass even if the ticket left the fee out.
  expect(charge).toBeGreaterThan(0)
  expect((data as { TicketCopy: string }).TicketCopy).toContain((amount + charge).toFixed(2))
})
