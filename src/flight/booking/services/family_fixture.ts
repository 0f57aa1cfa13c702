/*
 * Builds a booking screen for tests: flights are chosen, the booking controller is started, and
 * each passenger form gets a name. The caller receives the client's own fields beside the screen,
 * its services and their choice. The helpers work on these same objects, so what a test changes
 * through one is seen through the others.
 */
import type { AgencyOptions } from '../../../../standin/agency'
import { settled } from '../../../../standin/test_client'
import type { SearchCriteria } from '../../search_form/search_criteria'
import { SEAT } from '../../services/ServiceChoice'
import { chosenFlights, leg } from '../booking_fixture'
import { FlightBookingCtrl } from '../FlightBookingCtrl'

/** For tests: the booking screen of two adults, a child and an infant who fly there and back. */
export async function family(
  to = 'BOM',
  stated: Partial<SearchCriteria> = {},
  actions: AgencyOptions['actions'] = {},
) {
  const client = await chosenFlights(
    {
      adults: 2,
      children: 1,
      infants: 1,
      tripType: 'ROUNDTRIP',
      returnDate: '20/02/2027',
      legs: [leg('DEL', to)],
      ...stated,
    },
    { actions },
  )
  const opened = new FlightBookingCtrl(client.shell)
  void opened.start()
  await settled()
  const screen = opened.steps!
  screen.repricing.fareAlert.close(true)
  for (const { passenger, name } of screen.booking.travellers.PassengerDetail)
    Object.assign(passenger, { Title: 'Ms', First_Name: name, Last_Name: 'Rao' })
  const { services } = screen.booking
  const { choice } = services
  return {
    ...client,
    screen,
    services,
    choice,
    openSeats: () => services.ShowSSR(services.tabs.find(({ SSR_TypeName }) => SSR_TypeName === SEAT)!),
    /** What is told, and whether the booking may go on. */
    checkMandatory: async () => {
      // Not awaited at once: when a service is missing, the check waits for its message to be
      // closed, which happens only below. With nothing missing and no message, the result is
      // [undefined, true].
      const checked = services.CheckMandatorySSR()
      await settled()
      const [message] = client.shell.dialogs.messages
      message?.close()
      return [message?.text, await checked]
    },
    typeOf: (name: string) => choice.types.find(({ SSR_TypeName }) => SSR_TypeName === name)!.SSR_Type,
  }
}
