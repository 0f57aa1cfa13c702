// @vitest-environment jsdom
import { Quasar } from 'quasar'
import { createApp, h, nextTick, reactive } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import { CL } from '@/localisation/localisation'
import { shellKey } from '@/shell/shell'
import { noAnswer, refused, success, type Answer } from '../../../standin/answers'
import { settled, testClient, until } from '../../../standin/test_client'
import FareCalendar from './FareCalendar.vue'
import type { CalendarOpening } from './calendar_variants'

/**
 * Does nothing until showCalendar replaces it with the unmounting of its app, so each test leaves
 * the shared document without the previous calendar.
 */
let close = () => {}
afterEach(() => close())

/** A calendar whose fare requests are answered by the test, in the order it likes. */
function showCalendar() {
  // One resolver per request, in the order the requests came in; the index given to answer() picks
  // the request, so a test can answer a later one first.
  const answers: ((answer: Answer | Response) => void)[] = []
  const client = testClient({
    now: () => new Date(2027, 0, 20, 15),
    actions: {
      'FlightSearch/LowFareDatePicker': () =>
        new Promise<Answer | Response>((resolve) => answers.push(resolve)),
    },
  })
  // Plays the parent of the calendar: what the component emits for modelValue is written back
  // here, so a test can both open it and see that it has closed itself.
  const state = reactive({ modelValue: false, title: '' } as CalendarOpening & { modelValue: boolean })
  const onPick = vi.fn()
  const app = createApp(() =>
    h(FareCalendar, { ...state, onPick, 'onUpdate:modelValue': (open) => (state.modelValue = open) }),
  )
  app.use(Quasar).provide(shellKey, client.shell)
  app.config.globalProperties.CL = CL
  app.mount(document.createElement('div'))
  close = () => app.unmount()

  const open = async (opening: CalendarOpening) => {
    Object.assign(state, opening, { modelValue: true })
    // The app is mounted on an element outside the document, so the calendar is looked for in the
    // body, where its dialog is drawn.
    await until(() => expect(document.body.textContent).toContain(opening.title))
  }
  const answer = async (index: number, given: Answer | Response) => {
    // The request may go out some time after the opening, so its resolver is waited for before it
    // is used.
    await until(() => expect(answers[index]).toBeDefined())
    answers[index]!(given)
    await settled()
  }
  const days = () => [...document.querySelectorAll<HTMLButtonElement>('section button')]
  const fares = () => [...document.querySelectorAll('.fare')].map((fare) => fare.textContent)
  return { ...client, state, onPick, open, answer, days, fares }
}

const question = (Type: number) => ({ Origin: 'DEL', Destination: 'BOM', TravelDate: '05/02/2027', Type })
/** The server's text for the first day of a month, "2!2027". */
const fare = (amount: string, month = '02!2027') =>
  success({ Filler1: `1|0|28|MONDAY1|x$${amount}$@|!${month}!0~`, Filler2: '0' })

test('an answer counts only for the opening that asked', async () => {
  const { open, state, answer, fares } = showCalendar()
  await open({ title: 'Onward', question: question(0) })
  state.modelValue = false
  // Lets the closing reach the component. Without this, false and true would fall into the same
  // update and the calendar would see no second opening.
  await nextTick()
  await open({ title: 'Back', question: question(1) })

  await answer(1, fare('900'))
  expect(fares()).toEqual(['₹ 900'])
  // Request 0 belongs to the opening that was closed; its 845.75 arrives last and must not replace
  // the 900 already shown.
  await answer(0, fare('845.75'))
  expect(fares()).toEqual(['₹ 900'])
  expect(state.modelValue).toBe(true)
})

test.each([
  ['refused', refused('No fares', '3')],
  ['an ended session', refused('Session expired', '101')],
  ['no answer', noAnswer()],
])('without fares (%s) every day can be picked all the same, and nothing is said', async (_, failure) => {
  const { shell, open, answer, fares, days, state, onPick } = showCalendar()
  await open({ title: 'Onward', question: question(0) })
  await answer(0, failure)
  expect([fares(), shell.dialogs.messages, document.querySelector('[role=progressbar]')]).toEqual([
    [],
    [],
    null,
  ])

  // The buttons count from 1 January, so index 18 is the 19th, which is past and must not be
  // picked; index 19 is today, the 20th, and is accepted although it has no fare.
  days()[18]!.click()
  expect(onPick).not.toHaveBeenCalled()
  days()[19]!.click()
  expect(onPick.mock.calls).toEqual([['20/01/2027']])
  expect(state.modelValue).toBe(false)
})

test('a search form asks for thirteen months', async () => {
  const { agency, open } = showCalendar()
  await open({ title: 'Year', question: question(0) })
  await until(() => expect(agency.calls).toHaveLength(1))
  const { Header: _, ...body } = agency.calls[0]!.body
  // The months run from that of the clock, January 2027, not from the February of the travel date,
  // and end with the same month a year later.
  const months =
    '1~2027,2~2027,3~2027,4~2027,5~2027,6~2027,7~2027,8~2027,9~2027,10~2027,11~2027,12~2027,1~2028'
  expect(body).toEqual({ ...question(0), DoubleMonth: months })
})

test('the offer screen asks for the month on show, and draws no other', async () => {
  const { agency, open, answer, fares } = showCalendar()
  await open({ title: 'Month', question: question(0), selected: '05/12/2027', variant: 'offer' })
  // Moving on from December sends a second request while the first is still open. January's 900 is
  // answered first and drawn; December's 845 comes afterwards and must not appear, since its month
  // is no longer on show.
  document.querySelector<HTMLElement>('[aria-label="Next month"]')!.click()
  await answer(1, fare('900', '1!2028'))
  await answer(0, fare('845', '12!2027'))
  expect(fares()).toEqual(['₹900'])
  expect(agency.calls.map(({ body }) => body.DoubleMonth)).toEqual(['12~2027', '1~2028'])
})
