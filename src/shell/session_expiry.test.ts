import { expect, test, vi } from 'vitest'
import { memoryStore } from '@/platform/storage'
import { testClient } from '../../standin/test_client'
import { countSession } from './session_expiry'

const query = 'origin=DEL&destination=BOM'

test.each([
  ['the results search again', `flights/${query}`, true, [`#/flights/${query}`]],
  ['a booking returns to its search', 'FlightBooking/refno=ab12', true, [`#flights/${query}`]],
  ["a partner's booking stays", 'FlightBooking/x?flightid=1', true, []],
  ['or all lead home', `flights/${query}`, false, ['#home']],
])('when the session is over, %s', async (_, path, goOn, opened) => {
  vi.useFakeTimers()
  const local = memoryStore({ FO_ab12: JSON.stringify({ QueryString: query }) })
  const { shell, address } = testClient({
    href: `https://app.example/#/${path}`,
    local,
    now: () => new Date(),
  })
  countSession(shell, 15)
  vi.advanceTimersByTime(15 * 60_000 - 1)
  expect(shell.dialogs.questions).toEqual([])
  vi.advanceTimersByTime(1000)
  vi.useRealTimers()
  const [question] = shell.dialogs.questions
  question!.answer(goOn)
  await question!.answered
  expect(address.opened).toEqual(opened)
})
