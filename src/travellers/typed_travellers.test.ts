/*
 * Checks that typed travellers come back for their own booking only, by keeping one set of forms
 * in a memory store and filling newly opened ones from it. The forms share one shell, so the order
 * of opening, filling and changing the country matters.
 */
import { expect, test } from 'vitest'
import { memoryStore } from '@/platform/storage'
import { testClient } from '../../standin/test_client'
import { ContactDetails } from './ContactDetails'
import { GstEntry } from './GstEntry'
import { PassengerForms } from './PassengerForms'
import { keepTyped, takeTyped, typedTravellers } from './typed_travellers'

test('another booking begins with empty forms, and another country without the number', () => {
  const run = memoryStore()
  const { shell } = testClient()
  const journey = { adults: 1, children: 0, infants: 0, international: false, referenceDate: '15/06/2025' }
  const open = () => ({
    contact: new ContactDetails(shell),
    travellers: new PassengerForms(shell, journey),
    gst: new GstEntry(),
  })
  const first = open()
  first.travellers.PassengerDetail[0]!.passenger.First_Name = 'Asha'
  first.contact.PaxMobileNumber = '9840011111'
  Object.assign(first.gst, { ApplyGST: true, GSTEntryName: 'Brellavon Traders' })
  keepTyped(run, typedTravellers('one', first))
  // Both sets have one traveller, as the kept one had, so it is the booking's name and not the
  // count that leaves the second empty.
  const [again, other] = [open(), open()]
  takeTyped(run, 'one', again)
  takeTyped(run, 'other', other)
  const names = [again, other].map(({ travellers }) => travellers.PassengerDetail[0]!.passenger.First_Name)
  expect(names).toEqual(['Asha', ''])
  expect([again, other].map(({ gst }) => gst.details.GST_HolderName)).toEqual(['Brellavon Traders', ''])
  // Changed only after the first refill, so that one keeps its number.
  shell.root.MobileCode = '65'
  const abroad = open()
  takeTyped(run, 'one', abroad)
  expect([again, abroad].map(({ contact }) => contact.PaxMobileNumber)).toEqual(['9840011111', ''])
})
