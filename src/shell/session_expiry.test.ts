/*
 * Lets a session of 15 minutes run out on a fake clock and checks where each answer to the
 * question leads.
 */
import { expect, test, vi } from 'vitest'
import { testClient } from '../../standin/test_client'
import { countSession } from './session_expiry'

test.each([
  ['a screen with a search finds fresh results', true, 'Search again', ['#flights/origin=DEL']],
  ['a screen without one stays', false, 'Stay here', []],
  ['either leads home', true, 'Go to home', ['#home']],
])('when the session is over, %s', async (_, hasSearch, answer, opened) => {
  vi.useFakeTimers()
  // The fake timers replace Date too, so the countdown's clock and its interval move together.
  const { shell, address } = testClient({ now: () => new Date() })
  countSession(shell, 15, hasSearch ? () => shell.LoadPage('flights/origin=DEL') : undefined)
  // Stops at 899,999 ms, just short of the end; the check at 900,000 ms asks.
  vi.advanceTimersByTime(15 * 60_000 - 1)
  expect(shell.dialogs.questions).toEqual([])
  vi.advanceTimersByTime(1000)
  vi.useRealTimers()
  const [question] = shell.dialogs.questions
  expect([question!.ok, question!.cancel]).toContain(answer)
  question!.answer(answer === question!.ok)
  await question!.answered
  expect(address.opened).toEqual(opened)
})
