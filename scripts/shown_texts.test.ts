/*
 * Runs shownTexts on one made-up component that mixes captions with literals that merely name
 * something, and compares the whole list, so a text too many fails as much as a lacking one.
 */
import { expect, test } from 'vitest'
import { shownTexts } from './shown_texts'

test('finds what a screen shows, wherever it is translated', () => {
  const screen = `
    <script setup lang="ts">
    import { x } from 'Somewhere'
    const KEY = 'Banner'
    const WARNING = 'Mind the gap'
    const titles = [{ title: 'HOTEL', type: 'ONEWAY' }, 'HOTEL DETAILS', 'FARE RULES']
    const rules = { 'AC Sleeper': (type) => hasBerths(type) }
    const points = ['{agency} terms of use', '1. Take your passport', '2 stars']
    const captions: Record<'Adult' | 'child', string> = { 'Key One': 'First Class' }
    if (kind === 'Compared') shell.dialogs.ask({ text: 'Are you sure?', ok: 'Yes' })
    shell.server.post('Account/Logout', { 'Content-Type': 'DATA_SHEET' })
    throw new Error('For developers')
    </script>
    <template>
      <p v-if="kind !== 'Hidden'" :title="CL('lower case')">{{ CL(one ? 'One' : "It's two") }} Plain</p>
      <PageSheet id="TopSheet" title="Read more" />
      <b v-for="row in rows" @click="open('door'); close()">{{ CL(row.name) }}</b>
    </template>`
  // The order counts: script first, then template. "Banner" is left out as a constant of one word,
  // "Key One" as a key without a function, "Plain" because text written straight into the template
  // is not collected. "lower case" is found only because CL receives it.
  expect(shownTexts('Screen.vue', screen)).toEqual([
    'Mind the gap',
    'HOTEL',
    'HOTEL DETAILS',
    'FARE RULES',
    'AC Sleeper',
    '{agency} terms of use',
    '1. Take your passport',
    '2 stars',
    'First Class',
    'Are you sure?',
    'Yes',
    'lower case',
    'One',
    "It's two",
    'Read more',
  ])
})
