/*
 * Drives the bus search screen from outside and checks what it shows, what it tells the traveller
 * and what it sends. Each test gets a client and a screen with buses already on show from
 * foundBuses, then calls the controller as taps would. The client records requests, dialogs and
 * opened addresses. Where a reload matters, a second controller is started on the same shell, so
 * the two share only what was stored through it.
 */
import { expect, test } from 'vitest'
import { settled, traveller } from '../../../standin/test_client'
import { foundBuses, type BusClient } from '../bus_fixture'
import { BusSearchCtrl } from './BusSearchCtrl'

/**
 * A reload in small: the new controller knows nothing of the old one, and start has to rebuild
 * results and choice from what the shell kept.
 */
async function restart({ shell }: BusClient) {
  const screen = new BusSearchCtrl(shell)
  await screen.start()
  return screen
}
/**
 * Looks in Trips, so a filter set earlier could hide the bus; the results must be on show.
 */
const busOf = (screen: BusSearchCtrl, operator: string) =>
  screen.results!.Trips.find(({ Operator_Name }) => Operator_Name === operator)!

test('of two searches only the last one is shown, in whatever order the answers come', async () => {
  // Does nothing until the request for 21 February is held back; from then on it lets that answer
  // go.
  let first = () => {}
  const { client, screen } = await foundBuses({
    actions: {
      'BusSearch/Search': async (call, usual) => {
        if (call.body.TravelDate === '02/21/2027') await new Promise<void>((resolve) => (first = resolve))
        return usual(call)
      },
    },
  })
  expect(client.sent('BusSearch/Search')[0]).toMatchObject({
    FromCity: '102',
    ToCity: '3',
    TravelDate: '02/20/2027',
  })
  // Not awaited, because its answer is held. The next search goes through BusSearch, since
  // changeDate does nothing while results are waiting.
  void screen.changeDate('increase')
  await settled()
  screen.draft = { ...screen.draft, date: '25/02/2027' }
  await screen.BusSearch()
  const { Search_Key } = screen.results!.found.value!
  // The late answer belongs to a BusResults that show has already replaced, so the list must keep
  // the key and the day of the 25th.
  first()
  await settled()
  expect(screen.results!.found.value!.Search_Key).toBe(Search_Key)
  expect(screen.results!.AvailableBuses[0]!.TravelDate).toBe('25/02/2027')
})

// An answer without buses leads back to the form with a message, so there are no results and hence
// no reason. A failed search keeps its results with the reason in them, and no dialog opens.
test.each([
  ['Nagpur', null, 'Oh No !! Bus Not Found . Please try after sometime'],
  ['Mysore', 'Please Try Again', undefined],
  ['Kollam', 'The bus system is closed for maintenance', undefined],
  ['Leh', 'The road is closed in winter.', undefined],
  ['Surat', 'Please Try Again', undefined],
])('no buses to %s: %s', async (Name, reason, told) => {
  const { client, screen } = await foundBuses()
  const { default: text } = await import('../../../public/Content/Source/BusCity?raw')
  const city = (JSON.parse(text).list as { Name: string; Value: string }[]).find((one) => one.Name === Name)!
  screen.citySelected('to', city)
  await screen.BusSearch()
  expect([screen.results?.found.reason ?? null, client.told()[0]]).toEqual([reason, told])
})

test('a reload finds the buses, the open bus and its seats again; back leads to the form', async () => {
  const { client, screen } = await foundBuses()
  await screen.LoadSeatMapApp(busOf(screen, 'Deccan Night Lines'))
  const choice = screen.choice!
  const free = choice.map!.decks.flatMap(({ seats }) => seats).filter((seat) => seat.free)
  // Seven taps on free seats: six are taken, the seventh only brings the message.
  for (const seat of free.slice(0, 7)) choice.changeSeatColor(seat)
  expect([choice.SelectedSeat.length, ...client.told()]).toEqual([
    6,
    'Only maximum 6 seats can be selected per booking',
  ])
  // The watcher set up in start runs after the change, not during it; without this wait the last
  // seats might not be stored yet.
  await settled()

  const again = await restart(client)
  // Still one request: the buses come from the kept answer.
  expect(client.sent('BusSearch/Search')).toHaveLength(1)
  expect(again.choice!.SelectedSeat.map(({ SeatNo }) => SeatNo)).toEqual(
    free.slice(0, 6).map(({ SeatNo }) => SeatNo),
  )
  // The first step back closes the bus, as it stands at its first step; the second leaves the
  // results and takes them out of the address, so the next restart finds none.
  again.back()
  again.back()
  expect([again.choice, again.results, again.draft.date]).toEqual([null, null, '20/02/2027'])
  expect((await restart(client)).results).toBeNull()
})

test('a search whose day has passed stands in the form after a reload, for today', async () => {
  let now = new Date('2027-02-10T10:00:00')
  const { client, screen } = await foundBuses({ now: () => now })
  // Swapped so that Bangalore in the form proves the kept search was used: a new search would
  // start from Chennai.
  screen.RouteReplace()
  await screen.BusSearch()
  await settled()
  // Ten minutes into the 21st the kept day is over, so start fills the form and moves the date to
  // today instead of searching.
  now = new Date('2027-02-21T00:10:00')
  const { results, draft } = await restart(client)
  expect([results, draft.from.Name, draft.date]).toEqual([null, 'Bangalore', '21/02/2027'])
})

test('a bus whose seats depend on its points shows those first, and a refused seat map leaves the list', async () => {
  const { client, screen } = await foundBuses()
  await screen.LoadSeatMapApp(busOf(screen, 'Highway Queen'))
  expect([screen.choice, ...client.told()]).toEqual([null, 'This operator shows no seats at the moment.'])

  await screen.LoadSeatMapApp(busOf(screen, 'Kaveri Roadways'))
  const choice = screen.choice!
  // The one seat map request is that of the refused bus before; this one waits for its points.
  expect([choice.step, client.sent('BusSearch/SeatMap').length]).toEqual(['points', 1])
  // One point alone sends nothing; the second calls proceed, which asks for the seats with both
  // IDs.
  void choice.getSelectedValue('Boarding', choice.points.boarding[0]!)
  await choice.getSelectedValue('Dropping', choice.points.dropping[1]!)
  expect([choice.step, client.sent('BusSearch/SeatMap')[1]]).toMatchObject([
    'seats',
    { BoardingID: 'B1', DroppingID: 'D2' },
  ])
  choice.changeSeatColor(choice.map!.decks[0]!.seats.find((seat) => seat.free)!)
  await choice.proceed()
  expect(client.address.opened).toEqual(['#BusBooking'])
})

test('buses that were set aside are sent in the order of the list, and in a short message one alone', async () => {
  const { client, screen } = await foundBuses({ signedIn: traveller })
  const { shortlist, Trips } = screen.results!
  shortlist.writeSms()
  // Set aside against the order of the list, second bus first.
  shortlist.toggle(Trips[1]!)
  shortlist.toggle(Trips[0]!)
  shortlist.openMessenger()
  expect([...client.told(), client.phone.windows.length]).toEqual([
    'Please Select Atleast One Bus',
    'Please Select Any One Bus',
    0,
  ])
  shortlist.writeMail()
  await shortlist.fnSendMail()
  // Takes the second bus out again, as a short message allows only one.
  shortlist.toggle(Trips[1]!)
  shortlist.writeSms()
  await shortlist.fnSendSMS()
  const [mail, message] = client.sent('Trading/Shareicket')
  expect(mail).toMatchObject({ ProductID: 2, Subject: 'Chennai-Bangalore Sat, 20 Feb 2027' })
  expect(mail!.Content.match(/<tr>/g)).toHaveLength(3)
  expect(message!.Content).toContain(`Bus Name :${Trips[0]!.Operator_Name} Chennai~Bangalore`)
  expect(message!.Content).toContain('Dt:20 Feb 2027 Time :')
})
