/*
 * Follows one form for frequent-flyer numbers through faults, adding, a duplicate, removal and
 * finishing. The steps build on each other, as the entry keeps what was typed until a number is
 * added.
 */
import { expect, test } from 'vitest'
import { FrequentFlyerEntry } from './FrequentFlyerEntry'
import { newForms } from './passenger'

test('numbers are kept with their travellers, one for each airline', () => {
  const [adult, child, infant] = newForms({ adults: 1, children: 1, infants: 1 }, 'IN')
  const entry = new FrequentFlyerEntry([adult!, child!, infant!])
  expect(entry.flyers.map(({ name }) => name)).toEqual(['Adult 1', 'Child 1'])
  entry.AddNewFFN()
  expect(entry.faults.map(({ text }) => text)).toEqual([
    'Please Select Passenger',
    'Please Select Airline',
    'Please Enter FFN',
  ])
  const AI = { AirLine_Code: 'AI', FrequentFlyerNumber: 'AI1' }
  // The same airline and number may stand with two travellers, since duplicates are looked for
  // only within the chosen one.
  for (const Pax_Id of [1, 2]) {
    Object.assign(entry, AI, { Pax_Id })
    entry.AddNewFFN()
  }
  expect(child!.passenger.FrequentFlyerDetails).toEqual([AI])
  expect(entry).toMatchObject({ Pax_Id: null, AirLine_Code: '', faults: [] })

  Object.assign(entry, AI, { Pax_Id: 1 })
  entry.AddNewFFN()
  expect(entry.faults).toEqual([{ field: 'AirLine_Code', text: 'Details Already Exist' }])
  entry.removeFFN(entry.flyers[0]!, entry.flyers[0]!.passenger.FrequentFlyerDetails[0]!)
  // The refused duplicate is still in the form. With the old number removed it is valid, so finish
  // adds it; the next finish finds an empty form and has nothing to do.
  expect(entry.finish()).toBeUndefined()
  expect(adult!.passenger.FrequentFlyerDetails).toEqual([AI])
  expect(entry.finish()).toBeUndefined()
  Object.assign(entry, { Pax_Id: 1, FrequentFlyerNumber: 'EK1' })
  expect(entry.finish()).toBe('Please Select Airline')
})
