// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { testClient } from '../../standin/test_client'
import { keepEarlyEvents, marketingEvents, startEventServices } from './events'

test('the marketing service hears what was told before its script had come, in its order', () => {
  const { shell } = testClient()
  const tell = marketingEvents({ seen: (_shell, what: string) => [['track', 'seen', what]] })
  keepEarlyEvents(shell)
  tell(shell, 'seen', 'the results')
  startEventServices(shell)
  tell(shell, 'seen', 'a flight')

  const heard: unknown[] = []
  Object.assign(window, { wigzo: (...call: unknown[]) => heard.push(call.at(-1)) })
  document.querySelector(`script[src="${shell.Config.MarketingScript}"]`)!.dispatchEvent(new Event('load'))
  tell(shell, 'seen', 'its price')
  expect(heard).toEqual(['the results', 'a flight', 'its price'])
})
