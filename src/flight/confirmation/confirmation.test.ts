import { describe, expect, test } from 'vitest'
import { agent, until } from '../../../standin/test_client'
import { chosenFlights, payBooking, payByCard, type Client } from '../booking/booking_fixture'
import { FlightConfirmationCtrl } from './FlightConfirmationCtrl'

/** Books and pays, as far as the address of the confirmation. */
async function payFlights(client: Client, lastName: string, mode = 'Credit Card') {
  const { address, shell } = client
  await payBooking(client, mode, lastName)
  if (mode === 'Credit Card') await payByCard(client)
  await until(() => expect(address.opened).toEqual(['#FlightConfirmation/refno=p1']))
  address.opened.length = 0
  shell.root.ShowPreLoader = false
}

/** The client starts afresh at the confirmation. */
async function openConfirmation({ shell }: Client) {
  const screen = new FlightConfirmationCtrl(shell)
  await screen.start()
  return screen
}

describe.each(['Credit Card', 'the wallet'])('paid by %s', (mode) => {
  test.each([
    ['Rao', 'confirmed', 'full'],
    ['Manual', 'confirmed', 'manual'],
    ['Offline', 'pending', 'open'],
    ['Later', 'pending', undefined],
    ['Turned', 'pending', undefined],
    ['Dropped', 'pending', undefined],
  ])('%s: %s, asked for once', async (lastName, state, kind) => {
    const client = await chosenFlights({}, mode === 'the wallet' ? { signedIn: agent } : {})
    await payFlights(client, lastName, mode)
    for (let opened = 0; opened < 2; opened++) {
      const { order, ticketing } = await openConfirmation(client)
      expect([order.state, ticketing.result?.kind]).toEqual([state, kind])
    }
    expect(client.sent('FlightConfirmation/Booking')).toHaveLength(1)
  })
})
