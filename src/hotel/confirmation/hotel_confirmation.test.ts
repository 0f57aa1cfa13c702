/*
 * Follows a paid room to what the confirmation screen shows and to what stays in storage. payRoom
 * pays by card or from an agent's wallet, and openConfirmation builds the screen and waits for its
 * start; opening it once more acts as a reload or a return. The name typed for the guest decides
 * how the agency answers. The tests compare the state of the order, the number of booking requests
 * and the record of the room, because a room must neither be booked twice nor get lost.
 */
import { expect, test, vi } from 'vitest'
import { LogoutCurrentUser } from '@/account/logout'
import { payBy } from '@/checkout/reservation_fixture'
import { openOrders } from '@/payment/find_orders'
import { ClearOldStorage } from '@/payment/flow_storage'
import { markChoosing } from '@/shell/page_flow'
import { writeUser } from '@/shell/user_record'
import { noAnswer } from '../../../standin/answers'
import { agent, settled, traveller, until } from '../../../standin/test_client'
import { readBlockedRoom } from '../booked_room'
import { chosenRoom, fillBooking, openRoomBooking, payRoom, type HotelClient } from '../hotel_fixture'
import { HotelConfirmationCtrl } from './HotelConfirmationCtrl'

const CARD = 'Credit Card'
const WALLET = 'the wallet'

async function openConfirmation({ shell }: HotelClient) {
  const screen = new HotelConfirmationCtrl(shell)
  // The state of the order is settled during start, so nothing can be compared before it has
  // ended.
  await screen.start()
  return screen
}

const asked = (client: HotelClient) => client.sent('HotelConfirmation/Booking').length

// One state is given for each opening of the screen, then the Status left in the record and the
// number of booking requests, 1 if not given. Status is 1 for a confirmed room, 2 for a pending or
// unanswered one, and stays '0' where nothing was settled. "Dropped" goes from 2 to 1 with a
// single request, since the second opening learns the result from the voucher.
test.each<[mode: string, name: string, states: string[], status: unknown, asked?: number]>([
  [CARD, 'Rao', ['confirmed', 'confirmed'], 1],
  [CARD, 'Later', ['pending', 'pending'], 2],
  [CARD, 'Manual', ['pending', 'pending'], 2],
  // The hotel has confirmed, but the answer is lost.
  [CARD, 'Dropped', ['unanswered', 'confirmed'], 1],
  // The bank has taken its money back: the room can be paid again.
  [CARD, 'Declined', ['unpaid', 'unpaid'], '0'],
  [WALLET, 'Rao', ['confirmed', 'confirmed'], 1],
  [WALLET, 'Dropped', ['unanswered', 'confirmed'], 1],
  // Without a session nothing has happened: it is asked for again.
  [WALLET, 'Turned', ['unanswered', 'unanswered'], '0', 2],
])('paid by %s for %s: %j', async (mode, name, states, status, times = 1) => {
  const client = await chosenRoom(mode === WALLET ? { signedIn: agent } : {})
  await payRoom(client, mode, name)
  for (const state of states) {
    const { order, room } = await openConfirmation(client)
    expect([order.state, room?.guests[0]?.lastName]).toEqual([state, name])
    // A guest logs in to look for the voucher.
    if (mode === CARD) client.signIn(traveller)
  }
  expect([asked(client), readBlockedRoom(client.shell.platform)!.Status]).toEqual([times, status])
  const [request] = client.sent('HotelConfirmation/Booking')
  expect(request).toMatchObject(
    mode === WALLET
      ? { Payment_Mode: 'PrePaid_Money', Payment_Gateway: '', Payment_Data: '' }
      : {
          Payment_Mode: 'Payment_Gateway',
          Payment_Gateway: { PaymentType: CARD },
          Payment_Data: expect.stringContaining('pay_1'),
        },
  )
})

test.each([
  ['Astray', 'confirmed', 2],
  // The staff are at it.
  ['Manual', 'unanswered', 1],
])('%s: a request without an answer is repeated only if it was not heard', async (name, state, times) => {
  const client = await chosenRoom({
    actions: {
      'HotelConfirmation/Booking': async (call, usual) => {
        // The agency handles the first request as usual and only its answer is dropped. From the
        // second request on, the answer gets through.
        const answer = await usual(call)
        return asked(client) > 1 ? answer : noAnswer()
      },
    },
  })
  await payRoom(client, CARD, name)
  const { order } = await openConfirmation(client)
  vi.setSystemTime(Date.now() + 5 * 60_000)
  // For "Astray" the voucher shows a room that is merely held, so the request is sent again and
  // makes two. "Manual" does not show that, so it stays unanswered with one.
  await order.confirm()
  expect([order.state, asked(client)]).toEqual([state, times])
})

test('a room is confirmed after another hotel was opened and after a logout', async () => {
  const client = await chosenRoom({ signedIn: agent })
  await payRoom(client, WALLET)
  // The shared choice now names another hotel, and the logout removes it altogether, so the room
  // shown at the end has to come from its own order.
  client.local.write('HotelDetailsObject', '{"Hotel_Key":"H1-B"}')
  await LogoutCurrentUser(client.shell, false)
  // Whoever paid finds it again after the login.
  expect(client.local.read('HotelDetailsObject')).toBeNull()
  writeUser(client.local, agent.user)
  client.shell.readUser()
  const { order, room } = await openConfirmation(client)
  expect([order.state, room?.HotelName]).toEqual(['confirmed', expect.any(String)])
})

test('once it is left, a result is not shown again, and nothing private stays', async () => {
  const client = await chosenRoom()
  await payRoom(client, CARD)
  const screen = await openConfirmation(client)
  await screen.OpenTicket()
  expect(screen.tickets.booking?.tickets[0]).toMatchObject({ reference: expect.stringMatching(/^HC/) })
  await screen.tickets.save()
  expect([...client.phone.files.keys()]).toEqual([expect.stringMatching(/^Download\/\w+\.pdf$/)])
  // Emptied so that the comparison below sees only what is opened from here on.
  client.address.opened.length = 0
  screen.BookAnother()
  const again = await openConfirmation(client)
  // One address comes from BookAnother and the other from the new screen, which finds no order to
  // show.
  expect([again.order.state, client.address.opened]).toEqual([null, ['#HotelSearch', '#HotelSearch']])
  const { run } = client.shell.platform
  const isPrivate = (key: string) => /^(HotelDetailsObject|TypedTravellers)/.test(key)
  expect([...client.local.keys(), ...run.keys()].filter(isPrivate)).toEqual([])
})

test('whoever finds a paid room from home sees its hotel after a reload, too', async () => {
  const client = await chosenRoom()
  await payRoom(client, CARD)
  // Removes the record of the room but not its order. The first opening writes the record back
  // from the order, and the second depends on that, since the order gives up the room when it
  // ends.
  ClearOldStorage(client.shell.platform)
  const first = await openConfirmation(client)
  const again = await openConfirmation(client)
  expect([first.order.state, again.order.state]).toEqual(['confirmed', 'confirmed'])
  expect(again.room?.HotelName).toBe(first.room!.HotelName)
})

test('what the wallet cannot pay for is still held, and can be paid in another way', async () => {
  const client = await chosenRoom({ signedIn: agent })
  await payRoom(client, WALLET)
  // Set only after payRoom, so the room is already held and it is the confirmation that meets the
  // empty wallet.
  client.agency.world.pay = () => false
  const { order } = await openConfirmation(client)
  expect(order).toMatchObject({
    state: 'unpaid',
    payment: { outcome: { text: 'There is too little money in your wallet.' } },
  })
  await order.chooseAgain()
  // Home clears what was left behind, and leads back to what is still to be paid.
  client.local.remove('HotelDetailsObject')
  await openConfirmation(client)
  // The first address comes from chooseAgain, the second from the confirmation screen, which leads
  // back to the room that is still to be paid.
  expect(client.address.opened).toEqual(['#HotelBooking', '#HotelBooking'])
  const again = openRoomBooking(client)
  expect([again.step, openOrders(client.shell).length]).toEqual(['payment', 1])
  await settled()
  await until(() => expect(again.booking!.payment.AvailablePGMode).not.toHaveLength(0))
})

test('a room that is held for somebody else is not offered for payment to whoever logs in next', async () => {
  const client = await chosenRoom({ signedIn: agent })
  await payRoom(client, WALLET, 'Rao')
  client.agency.world.pay = () => false
  await (await openConfirmation(client)).order.chooseAgain()
  writeUser(client.local, traveller.user)
  client.shell.readUser()
  // The hold is the agent's. The traveller must get no order along with the room, and therefore
  // begins at the contact.
  expect(openRoomBooking(client)).toMatchObject({ step: 'contact', booking: { ordered: null } })
})

test('whoever books the same room again is shown the first booking', async () => {
  const client = await chosenRoom()
  const { local, shell, address } = client
  // Kept here because the finished booking removes it from storage; written back below, it chooses
  // the very same room again.
  const chosen = local.read('HotelDetailsObject')!
  await payRoom(client, CARD)
  const first = await openConfirmation(client)
  first.BookAnother()

  local.write('HotelDetailsObject', chosen)
  markChoosing(local)
  const screen = openRoomBooking(client)
  await fillBooking(screen)
  const { paid } = await payBy(screen, CARD)
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  // A no to booking the room again leads to the first result, and the single blocking shows that
  // the hotel was not asked a second time.
  shell.dialogs.questions[0]!.answer(false)
  await paid
  expect([address.opened.at(-1), client.sent('HotelBooking/HotelBlocking').length]).toEqual([
    '#HotelConfirmation',
    1,
  ])
  expect((await openConfirmation(client)).order.state).toBe('confirmed')
})
