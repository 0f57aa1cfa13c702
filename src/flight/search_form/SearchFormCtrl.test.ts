/*
 * Drives the form controller by calling its methods as a screen would, then checks the draft, the
 * open sheet, the faults and the searches handed on. Each test opens its own form on a test shell.
 */
import { expect, test, vi } from 'vitest'
import { testClient } from '../../../standin/test_client'
import { writeDefenceTrack } from './defence_details'
import type { FormName } from './form_variants'
import type { City } from './search_criteria'
import { SearchFormCtrl } from './SearchFormCtrl'

const city = (code: string): City => ({ Name: `CITY ${code} (${code})`, Value: code, Type: 'H' })

function openForm(name: FormName = 'home') {
  const { shell } = testClient()
  const onSearch = vi.fn()
  const form = new SearchFormCtrl(shell, name, onSearch)
  // The picker has to be opened first, because CitySelected writes to whichever field was opened
  // last.
  const choose = (leg: number, side: 'from' | 'to', code: string) => {
    form.OpenAirCities(side, leg)
    form.CitySelected(city(code))
  }
  // A missing city leaves its side blank, so a leg without a destination reads "GOI-".
  const route = () => form.draft.legs.map(({ from, to }) => [from?.Value, to?.Value].join('-'))
  return { shell, form, onSearch, choose, route }
}

test('the picker goes on to the destination while that is missing', () => {
  const { form, route } = openForm()
  form.OpenAirCities('from')
  form.CitySelected(city('DEL'))
  expect([form.sheet, form.cityField.side]).toEqual(['city', 'to'])
  form.CitySelected(city('BOM'))
  expect(form.sheet).toBe('')
  form.RouteReplace()
  expect(route()).toEqual(['BOM-DEL'])
})

test('a leg starts where the one before it ends, also when it is added again', () => {
  const { form, choose, route } = openForm()
  form.RBL_BookingType('MULTICITY')
  choose(0, 'from', 'DEL')
  choose(0, 'to', 'BOM')
  form.AddAnotherCity()
  // The field counts legs from zero, so "to 1" is the second leg. Its origin is not at fault, as
  // it was taken over from the first leg's destination.
  expect(form.faults).toEqual([{ field: 'to 1', text: 'Please Enter Trip1 Destination' }])
  choose(1, 'to', 'GOI')
  form.AddAnotherCity()
  expect([form.sheet, form.cityField]).toEqual(['city', { leg: 2, side: 'to' }])
  form.CitySelected(city('MAA'))
  form.RemoveAddCity()
  form.AddAnotherCity()
  // Only the origin returns with the leg that is added again; the removed destination MAA is
  // forgotten.
  expect(route()).toEqual(['DEL-BOM', 'BOM-GOI', 'GOI-'])
  form.RemoveAddCity()
  form.RemoveAddCity()
  // Two legs are the least a multi-city trip keeps: the first removal goes from three to two, the
  // second does nothing.
  expect(route()).toHaveLength(2)
})

test('a defence search asks for the details once, then goes on', () => {
  const { shell, form, choose, onSearch } = openForm()
  choose(0, 'from', 'DEL')
  choose(0, 'to', 'BOM')
  form.draft.defence = true
  form.Search()
  expect(form.sheet).toBe('defence')
  expect(onSearch).not.toHaveBeenCalled()
  writeDefenceTrack(shell, { Category: 'Indian Navy', ServiceNumber: 'N12' })
  form.DefenceContinue()
  form.Search()
  // One search comes from DefenceContinue and one from the plain Search after it, which finds the
  // details stored and no longer stops.
  expect(onSearch).toHaveBeenCalledTimes(2)
})

test('a special fare takes the place of another one and of children, and goes when it is declined', async () => {
  const { shell, form } = openForm()
  Object.assign(form.draft, { senior: true, adults: 2, children: 1, infants: 1 })
  // The promise is not awaited yet, since it settles only once the question is answered. The draft
  // has already changed by then and can be checked in between.
  const ticked = form.toggleSpecialFare('student')
  expect(form.draft).toMatchObject({ student: true, senior: false, children: 0, infants: 0 })
  shell.dialogs.questions[0]!.answer(false)
  await ticked
  expect(form.draft.student).toBe(false)
})

test('in the box over the results special fares are plain ticks', async () => {
  const { shell, form } = openForm('results')
  Object.assign(form.draft, { senior: true, children: 1 })
  // No question is asked in this variant, so awaiting at once cannot hang.
  await form.toggleSpecialFare('student')
  expect(form.draft).toMatchObject({ student: true, senior: true, children: 1 })
  expect(shell.dialogs.questions).toEqual([])
})
