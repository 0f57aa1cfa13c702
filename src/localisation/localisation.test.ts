// @vitest-environment jsdom
import { createApp, defineComponent, h, nextTick, ref } from 'vue'
import { afterEach, expect, test } from 'vitest'
import { memoryStore } from '@/platform/storage'
import { CL, dateCL, fnChangeLanguage, fnChangeLanguageByWord, fnSetLanguage } from './localisation'

// The language in force is module state shared by the tests. '1' has no row in the language table,
// which means English; words already loaded stay loaded.
afterEach(() => fnChangeLanguage('1'))

test('what is on the screen follows a change of language, late content too', async () => {
  const late = ref(false)
  const Screen = defineComponent(() => () => h('p', [CL('Yes'), late.value ? ` ${CL('No')}` : '']))
  const page = document.createElement('div')
  createApp(Screen).mount(page)
  expect(page.textContent).toBe('Yes')

  await fnChangeLanguage(8)
  // The table is swapped by now, but Vue renders again only on the next tick.
  await nextTick()
  expect(page.textContent).toBe('हाँ')
  late.value = true
  await nextTick()
  expect(page.textContent).toBe('हाँ नहीं')
  expect(document.documentElement.lang).toBe('hi')
})

test('values stand where the text names them, and dates have the names of the language', async () => {
  expect(CL('{count} more flights', { count: 3 })).toBe('3 more flights')
  expect(CL('{count} more flights')).toBe('{count} more flights')
  await fnChangeLanguage(8)
  // Weekday and month are swapped as words; the date itself is never parsed.
  expect(dateCL('Mon, 05 Jan 2027')).toBe('सोम, 05 जन 2027')
})

test('Arabic reads from the right whatever it begins with, and leaves the direction of a value alone', async () => {
  await fnChangeLanguage(7)
  expect(CL('Yes')).toBe('\u200Fنعم')
  expect(CL('Search {what}', { what: 'DEL' })).toMatch(/^\u200F.*\u2068DEL\u2069$/)
})

// The lookup drops stars and outer spaces but minds capitals. A hit gets one star back at its end;
// a miss returns the text untouched.
test.each([
  ['First Name', 'पहला नाम'],
  ['First Name*', 'पहला नाम*'],
  [' * First Name ', 'पहला नाम*'],
  ['first name', 'first name'],
  ['Nobody translated this *', 'Nobody translated this *'],
  ['', ''],
])('"%s" is "%s" in Hindi', async (english, hindi) => {
  await fnChangeLanguage('8')
  expect(CL(english)).toBe(hindi)
  // Works only because the line above has loaded Hindi: this function never loads words itself.
  expect(fnChangeLanguageByWord(english, 8)).toBe(hindi)
  expect(fnChangeLanguageByWord(english, '1')).toBe(english)
})

test('of two choices the later one counts', async () => {
  const local = memoryStore()
  // All three calls start before any is awaited. Tamil's words arrive when '1' is already wanted,
  // so they are not put into force.
  await Promise.all([fnSetLanguage(local, 9), fnSetLanguage(local, 8), fnChangeLanguage(1)])
  expect(CL('Yes')).toBe('Yes')
  // Only fnSetLanguage writes to the store, so the last call leaves '8' there.
  expect(local.read('SelectedLanguage')).toBe('8')
})
