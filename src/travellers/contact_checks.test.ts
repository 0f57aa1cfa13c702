/*
 * Runs tables of typed values through the contact checks and compares the exact message, or
 * undefined where the value is accepted. Prefixed numbers go through a ContactDetails form
 * instead, whose check() rewrites the number in place, so that test reads the field afterwards.
 */
import { expect, test } from 'vitest'
import { testClient } from '../../standin/test_client'
import { EmailValidate, MobileNumberValidate, ticketMailFault } from './contact_checks'
import { ContactDetails } from './ContactDetails'

test.each([
  ['91', '', 'Please Enter Mobile Number'],
  ['91', '987654321', 'Please Enter valid Customer Mobile Number'],
  ['91', '5876543210', 'Please Enter Mobile Number starting with 9/8/7/6'],
  ['91', '9876543210', undefined],
  ['971', '501234567', undefined],
  ['971', '50123', 'Please Enter valid Customer Mobile Number'],
])('a mobile number +%s %s: %s', (diallingCode, number, text) =>
  expect(MobileNumberValidate(number, diallingCode)).toBe(text),
)

// At least eight digits must remain after a cut: 6581234567 loses its 65, but 65812345 would keep
// only six digits and so stays whole.
test.each([
  ['971', '0501234567', '501234567'],
  ['971', '971501234567', '501234567'],
  ['971', '009710501234567', '501234567'],
  ['65', '6581234567', '81234567'],
  ['65', '65812345', '65812345'],
  // Part of the number in Ivory Coast.
  ['225', '0701234567', '0701234567'],
])('a contact at +%s who types %s is reached at %s', (diallingCode, typed, number) => {
  const { shell } = testClient()
  shell.root.MobileCode = diallingCode
  const contact = new ContactDetails(shell)
  contact.PaxMobileNumber = typed
  contact.check()
  expect(contact.PaxMobileNumber).toBe(number)
})

test.each([
  ['', 'Please Enter Email id'],
  ['me@example', 'Please Enter Valid Email id'],
  ['me@example.info', undefined],
])('an e-mail address "%s": %s', (address, text) => expect(EmailValidate(address)).toBe(text))

test.each([
  ['', 'Please Enter Email'],
  ['me@example', 'Please Enter Valid Email id'],
  ['asha.rao7@gmail.com', undefined],
  ['asha..rao@gmail.com', 'Please Enter Valid Email'],
  ['Asha@gmail.com', 'Please Enter Valid Email'],
  ['abc@gmail.com', 'Please Enter Valid Email'],
  ['Asha@Gmail.com', undefined],
])('an address for tickets "%s": %s', (address, text) => expect(ticketMailFault(address)).toBe(text))
