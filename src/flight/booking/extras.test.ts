/*
 * Checks how optional services and travel insurance enter the price of a flight booking, and what
 * happens when the insurance fails after the flights are booked. Both tests start from
 * insuredFamily, which selects a service and two insurance plans and returns the amounts that the
 * expected totals are built from. The contact details are left out at first, so a test has to call
 * tellContact to reach the payment step.
 */
import { describe, expect, test } from 'vitest'
import { agent, until } from '../../../standin/test_client'
import { chosenFlights, openBooking } from './booking_fixture'

/** A family of four flies there and back at home, insured, and with a service that asks for a contact. */
async function insuredFamily(lastName?: string) {
  const client = await chosenFlights(
    { adults: 2, children: 1, infants: 1, tripType: 'ROUNDTRIP', returnDate: '20/02/2027' },
    { signedIn: agent },
  )
  // The last name steers the insurer's answer in these tests: "Unsure" succeeds at the second
  // attempt, "Uninsured" not at all.
  const screen = await openBooking(client, lastName)
  const { booking } = screen
  const { vas, insurance } = booking
  const planOf = (name: string) => vas.VASResponse.find(({ Desc }) => Desc.startsWith(name))!
  // Has to be taken before any insurance is selected, or the premium would be counted as part of
  // the flights.
  const flights = booking.amounts.payable - vas.VASAmount
  screen.show('addOns')
  vas.SelectedVAS(planOf('QUILLPOST'))
  for (const code of ['PLAN3', 'PLAN1'])
    insurance.SelectedInsurance(insurance.InsurancePlan.find(({ CategoryCode }) => CategoryCode === code)!)
  // Both plans are charged for all four travellers, the infant included: 238 * 4 = 952.
  const premium = (159 + 79) * 4
  const tellContact = () => {
    const [, mobile, mail] = planOf('QUILLPOST').Fields
    mobile!.Val = '9840022222'
    mail!.Val = 'ravi@example.com'
    screen.proceedToPayment()
  }
  return { ...client, screen, vas, booking, planOf, flights, premium, tellContact }
}

test('a refused service stays refused, and none goes without its details', async () => {
  const { screen, vas, booking, planOf, flights, premium, tellContact } = await insuredFamily()
  // This service is selected without the test having picked it, so the next call takes it out.
  // What remains is the 49 of the QUILLPOST service.
  const tracing = planOf('BAGGAGE')
  expect(vas.isSelected(tracing)).toBe(true)
  vas.SelectedVAS(tracing)
  expect(booking.amounts.payable).toBeCloseTo(flights + 49 + premium)

  screen.show('travellers')
  // Submitting the travellers again must not bring the refused service back.
  await screen.BindPassDetils()
  expect(vas.isSelected(tracing)).toBe(false)
  screen.proceedToPayment()
  expect(screen.step).toBe('addOns')
  expect(vas.faults[0]!.text).toBe('Please Enter MOBILE NUMBER - QUILLPOST ALERTS')

  tellContact()
  expect(screen.step).toBe('payment')
  expect(booking.amounts.payable).toBeCloseTo(flights + 49 + premium)
})

describe('the insurance is booked after the flights', () => {
  test.each([
    ['at once', 'Rao', [], true],
    ['at the second attempt', 'Unsure', ['Try again'], true],
    ['not at all', 'Uninsured', ['Try again', 'Continue without insurance'], false],
  ])('%s', async (_, lastName, answers, isInsured) => {
    const { screen, booking, vas, flights, premium, agency, shell, address, sent, tellContact } =
      await insuredFamily(lastName)
    tellContact()
    booking.payment.ChangePrepaid()
    await screen.review.BookTicketconfirmation()
    void screen.review.BookTicket(1)
    for (const answer of answers) {
      await until(() => expect(shell.dialogs.questions).toHaveLength(1))
      const [question] = shell.dialogs.questions
      // Confirms when the wanted label is that of the OK button, and declines otherwise.
      question!.answer(question!.ok === answer)
    }
    await until(() => expect(address.opened).toHaveLength(1))
    const [booked] = agency.world.bookings.ofOwner('flight', {})
    const { BookingDetails, PaymentDetails } = booking.record
    // Without insurance the booking still completes, but carries no insurance reference and a
    // premium of 0.
    expect(BookingDetails!.InsBooking_RefNo).toBe(isInsured ? booked!.booked.insurance : undefined)
    expect(PaymentDetails).toMatchObject({
      TotalAmount: booked!.amount,
      ActualInsurancePremium: isInsured ? premium : 0,
    })
    expect(booking.amounts.payable).toBeCloseTo(flights + vas.VASAmount + (isInsured ? premium : 0))
    // Trying the insurance again must not block the flights a second time.
    expect(sent('FlightBooking/Blocking')).toHaveLength(1)
    // The request names the reference of the flight booking, which is why the flights have to come
    // first.
    expect(sent('FlightBooking/InsurancetempBooking')[0]).toMatchObject({
      lobjTempBookingRequest: {
        AirlineRef_No: booked!.reference,
        PaxCount: 4,
        bookingpathplan_key: ['PLAN3-ROUNDTRIP', 'PLAN1-ROUNDTRIP'],
      },
    })
  })
})
