/*
 * Follows GetFlightChangeRule through its sources in turn: the lists that came with the fare, the
 * server's penalties, and the airline's own text where that is switched on. The helper ask builds
 * a question, starts it and hands back the recorded calls beside the pending policy, so a test can
 * check both the outcome and what was sent for it.
 */
import { expect, test } from 'vitest'
import { testClient } from '../../../standin/test_client'
import type { Fare, Penalty } from '../search/flight_records'
import { GetFlightChangeRule, type PolicyQuestion } from './change_rules'

const penalty = { Value: '100' } as Penalty

/**
 * The airline travels only as the start of the fare id, as in "AI-1". Both lists are empty unless
 * given, and the defaults, a journey abroad with API_Id 3, meet the conditions for rule texts, so
 * ruleTexts alone switches them on.
 */
function ask(airline: string, parts: Partial<PolicyQuestion> = {}, { lists = {}, ruleTexts = false } = {}) {
  const { agency, shell } = testClient()
  shell.Config.EnableFareruleAPICall = ruleTexts
  const detail = { CancellationCharges: [], RescheduleCharges: [], ...lists }
  // The fare's key differs from the flight's on purpose: a request with "CARD" in it would show
  // that fareKeys had passed over the offer's own key.
  const fare = { Fare_Id: `${airline}-1`, Flight_Key: 'OFFER', FareDetails: [detail] } as unknown as Fare
  const question: PolicyQuestion = {
    fare,
    flight: { Flight_Key: 'CARD', API_Id: 3 },
    searchKey: 'SEARCH',
    travelType: 'INTERNATIONAL',
    processId: 'P1',
    ...parts,
  }
  return { calls: agency.calls, policy: GetFlightChangeRule(shell, question) }
}

test('penalties that came with the fare need no question, and one empty list is no reason for one', async () => {
  const { calls, policy } = ask('AI', {}, { lists: { CancellationCharges: [penalty] } })
  expect(await policy).toMatchObject({ kind: 'penalties', lists: { CancellationCharges: [penalty] } })
  expect(calls).toEqual([])
})

test('a fare without them is asked about by the keys of its own offer', async () => {
  const { calls, policy } = ask('AI')
  expect(await policy).toMatchObject({ kind: 'penalties' })
  expect(calls[0]!.header.ProcessId).toBe('P1')
  // Compared as entries, so the order of the keys counts too; the first entry of the body is left
  // out.
  expect(Object.entries(calls[0]!.body).slice(1)).toEqual([
    ['SearchKey', 'SEARCH'],
    ['FlightKey', 'OFFER'],
    ['FareId', 'AI-1'],
  ])
})

test.each(['QR', 'EY', 'GF'])('%s gives no penalties: they are unknown', async (airline) =>
  expect(await ask(airline).policy).toEqual({ kind: 'unknown' }),
)

test('where it is switched on, the airline’s own text stands in for penalties that say nothing', async () => {
  const abroad = ask('AI', {}, { ruleTexts: true })
  expect(await abroad.policy).toMatchObject({ kind: 'rules', remarks: 'Fare rules of the airline' })
  // The second call, since the text is asked for only after the penalties have come back without a
  // usable value.
  expect(abroad.calls[1]!.body.FareRuleRequest).toEqual({
    Search_Key: 'SEARCH',
    Flight_Key: 'OFFER',
    Fare_Id: 'AI-1',
  })
  // A domestic journey has no rule texts to fall back on, so the policy is unknown. The "UK" fare
  // gets penalties that do say something, and the switch then changes nothing.
  expect(await ask('AI', { travelType: 'DOMESTIC' }, { ruleTexts: true }).policy).toEqual({ kind: 'unknown' })
  expect(await ask('UK', {}, { ruleTexts: true }).policy).toMatchObject({ kind: 'penalties' })
})
