/*
 * Checks when an invoice's company is required, which of its fields are refused, and how saved
 * registrations and typed ones give way to each other.
 */
import { expect, test } from 'vitest'
import { GstEntry } from './GstEntry'

const saved = { GSTINHolderName: 'BLUE SKY', GSTINNumber: '33ABCDE1234F1Z5', GSTINAddress: '12 Harbour Road' }
const typed = {
  GSTEntryName: 'RED SEA',
  GSTEntryNumber: '07abcde1234f1z5',
  GSTEntryAddress: '4 Market Street',
}

// Each row spoils one field of a valid entry; the last changes nothing and shows that small
// letters in the number are accepted.
test.each([
  [{ GSTEntryName: ' ' }, 'Please Enter Valid GST Company Name'],
  [{ GSTEntryNumber: '' }, 'Please Enter Valid GST Number'],
  [{ GSTEntryNumber: '07ABCDE1234F1Z' }, 'Please Enter Valid GST Number'],
  [{ GSTEntryNumber: '38ABCDE1234F1Z5' }, 'Please Enter Valid GST Number'],
  [{ GSTEntryAddress: '' }, 'Please Enter Valid GST Address'],
  [{}, undefined],
])('with %o: %s', (change, text) => {
  const gst = Object.assign(new GstEntry(), typed, change)
  // Without GST applied even a spoilt entry has no fault.
  expect(gst.check()).toBeUndefined()
  gst.ApplyGST = true
  expect(gst.check()).toBe(text)
})

test('the first registration stands in the form until the traveller chooses otherwise', () => {
  const gst = new GstEntry()
  gst.GSTMandatory = true
  // Null leaves the list empty, so the next call still counts as the first and fills the form.
  // After that a list is known, and later calls leave the form alone even when it is empty.
  gst.takeRegistrations(null)
  gst.takeRegistrations([saved])
  expect(gst).toMatchObject({ SelectedGSTMode: 'GSTExist', GSTEntryName: 'BLUE SKY' })
  gst.ChangeGSTMode(1)
  gst.takeRegistrations([saved])
  expect(gst.GSTEntryName).toBe('')
  Object.assign(gst, typed)
  gst.takeRegistrations([saved, saved])
  expect(gst.details).toEqual({
    GST: true,
    GST_Number: '07ABCDE1234F1Z5',
    GST_HolderName: 'RED SEA',
    GST_Address: '4 Market Street',
  })
})

test('an invoice that only a fare wanted goes with that fare', () => {
  const gst = new GstEntry()
  // ApplyGST is only read here, so it falls back to false as soon as the fare no longer demands
  // it.
  const applied = [true, false].map((mandatory) => {
    gst.GSTMandatory = mandatory
    return gst.ApplyGST
  })
  expect(applied).toEqual([true, false])
})

test('a registration that was typed first is not replaced by a saved one', () => {
  const gst = Object.assign(new GstEntry(), typed)
  gst.takeRegistrations([saved])
  expect(gst).toMatchObject(typed)
})
