/*
 * Exercises the PAN rules of a booking through real passenger forms: verifying a number, copying
 * it to everybody and switching the kind of PAN. The forms and their PanEntry share the same
 * passengers, so a test changes a name or number and reads the effect from check(), numberOf or
 * the request. Verifications are kept by kind of PAN, number and name, so a change to one of these
 * undoes them.
 */
import { expect, test } from 'vitest'
import { testClient } from '../../standin/test_client'
import { PassengerForms } from './PassengerForms'

/**
 * The country has to be set before the forms are built, because PanEntry picks Personal or
 * Foreigner in its constructor.
 */
function panForms(country = 'IN') {
  const client = testClient()
  client.shell.root.SelectedCountry = country
  const forms = new PassengerForms(client.shell, {
    adults: 2,
    children: 1,
    infants: 0,
    international: true,
    referenceDate: '15/06/2030',
  })
  // Without this flag Pancard_Number is not among a form's fields, and isAsked is false for
  // everybody.
  forms.BuildPassengerDetails([[0, 1].map((Pax_type) => ({ Pax_type, PanCard_No: true }))])
  const names = ['Asha', 'Vikram', 'Nila']
  forms.PassengerDetail.forEach(({ passenger }, index) =>
    Object.assign(passenger, { Title: 'Ms', First_Name: names[index], Last_Name: 'Raman' }),
  )
  const [first, second, child] = forms.PassengerDetail
  const verify = (number: string, form = first!) => {
    form.passenger.Pancard_Number = number
    return forms.pan.VerifyPANSignzy(form)
  }
  return { ...client, forms, pan: forms.pan, first: first!, second: second!, child: child!, verify }
}

test('a verified PAN is verified with its name only, and may stand for everybody', async () => {
  const { forms, pan, first, second, child, verify, sent } = panForms()
  expect(forms.check()).toBe('Please Enter Pax Adult 1 PanCardNo')
  await verify('abcpr1234a')
  expect(sent('RetailerAccount/SIGNZYPANVerification')).toEqual([{ number: 'abcpr1234a' }])
  expect(pan.PANVerified(first)).toBe(true)
  expect(forms.check()).toBe('Please Enter Pax Adult 2 PanCardNo')

  expect(pan.copyOffered).toBe(true)
  pan.copyToAll = true
  expect([second, child].map((form) => pan.numberOf(form))).toEqual(['abcpr1234a', 'abcpr1234a'])
  expect(forms.check()).toBeUndefined()
  expect(forms.PushPassengerDetails()[2]).toMatchObject({ Pancard_Number: 'abcpr1234a', PANVerified: true })

  // The new name gives another key, under which nothing is verified. So copied turns false
  // although copyToAll is still ticked, and the second adult is back to an empty PAN.
  first.passenger.First_Name = 'Usha'
  expect(forms.check()).toBe('Please Verify Pax Adult 1 PanCard Number')
  expect(pan.numberOf(second)).toBe('')
})

test.each([
  ['ABCPR1234V', 'PAN Card Verification failed for Adult1', 'Meena', 'Iyer'],
  ['ABCPZ9999Z', 'PAN Card Verification failed for Adult1', 'Asha', 'Raman'],
  ['ABCPX0000X', 'PAN Card Verification failed for Adult1', 'Asha', 'Raman'],
])('the PAN %s is refused: %s', async (number, text, First_Name, Last_Name) => {
  const { pan, first, verify, told } = panForms()
  Object.assign(first.passenger, { First_Name, Last_Name })
  await verify(number)
  expect(told()).toEqual([text])
  // A refusal empties the field, whereas a missing answer leaves the number in it.
  expect([first.passenger.Pancard_Number, pan.PANVerified(first)]).toEqual(['', false])
})

test.each([
  ['ABCPN0000N', 'PAN verification is not available at the moment.'],
  ['ABCPL0000L', 'Please Try Again'],
])('without an answer about %s the PAN stays to be asked again', async (number, text) => {
  const { pan, first, verify, told } = panForms()
  await verify(number)
  expect(told()).toEqual([text])
  expect(first.passenger.Pancard_Number).toBe(number)
  // The awaited mark is deleted before the answer is judged; left in place, it would make
  // VerifyPANSignzy return early for this PAN and name.
  expect(pan.isAwaited(first)).toBe(false)
})

test('an answer counts for the PAN that it was asked about', async () => {
  const { pan, first, verify, told } = panForms()
  // Not awaited: the call runs up to its request at once, which sets the mark, and the number is
  // then replaced while this answer is still on its way.
  const late = verify('ABCPZ9999Z')
  expect(pan.isAwaited(first)).toBe(true)
  await Promise.all([verify('ABCPR1234A'), late])
  // The late refusal finds another key in the form and is dropped; otherwise it would empty the
  // field that now holds ABCPR1234A.
  expect(told()).toEqual([])
  expect(pan.PANVerified(first)).toBe(true)
})

test.each([
  ['', 'Raman', 'ABCPR1234A', 'Please Enter Pax Adult 1 First Name'],
  ['Asha', '', 'ABCPR1234A', 'Please Enter Pax Adult 1 Last Name'],
  ['Asha', 'Raman', 'ABCPR12345', 'Please Enter Valid Pax Adult 1 PAN Number (e.g: ABCDG1569D)'],
])('nothing is asked for "%s" "%s" with %s', async (First_Name, Last_Name, number, text) => {
  const { shell, first, verify, sent } = panForms()
  Object.assign(first.passenger, { First_Name, Last_Name })
  await verify(number)
  expect(shell.dialogs.notices[0]?.text).toBe(text)
  expect(sent('RetailerAccount/SIGNZYPANVerification')).toEqual([])
})

test('a company’s PAN stands for all adults, and cancelling leads back to their own', async () => {
  const { shell, forms, pan, first, second, child, verify } = panForms()
  child.passenger.Pancard_Number = 'ABCPN1234N'
  await verify('ABCPR1234A')
  pan.copyToAll = true
  pan.ApplyCorporate(true)
  expect(pan).toMatchObject({ Pan_Type: 'Corporate/Business', documentsOpen: true })
  expect(first.passenger.Pancard_Number).toBe('')
  pan.closeDocuments(true)
  // Agreeing without the acknowledgement leaves the dialog open.
  expect(pan.documentsOpen).toBe(true)
  pan.acknowledged = true
  pan.closeDocuments(true)
  expect(pan.documentsOpen).toBe(false)

  await verify('ABCPR1234A')
  expect(shell.dialogs.notices[0]?.text).toBe('Please Enter Valid Pan Number')
  await verify('ABCCB1234D')
  // With a company's PAN, copied is false despite the tick in copyToAll, so the child keeps the
  // number typed above. A child's PAN needs the right form but no verification.
  expect([pan.isAsked(second), pan.numberOf(child), forms.check()]).toEqual([false, 'ABCPN1234N', undefined])

  pan.ApplyCorporate(true)
  pan.closeDocuments(false)
  expect(pan).toMatchObject({ Pan_Type: 'Personal', documentsOpen: false })
})

test('outside India travellers count as foreign nationals, whose adults need no PAN', () => {
  const { forms, pan, child } = panForms('AE')
  // Foreign nationality spares the adults; isAsked stays true for the child.
  child.passenger.Pancard_Number = 'ABCPN1234N'
  expect(pan).toMatchObject({ Pan_Type: 'Foreigner', documentsOpen: false })
  expect(forms.check()).toBeUndefined()
})
