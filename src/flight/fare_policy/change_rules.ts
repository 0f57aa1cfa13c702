import type { Shell } from '@/shell/shell'
import type { Fare, Flight } from '../search/flight_records'
import type { TravelType } from '../search_form/search_criteria'
import type { PenaltyLists } from './penalty_tables'

/** A fare whose policy is wanted, within the search that found it. */
export interface PolicyQuestion {
  fare: Fare & { Flight_Key?: string }
  flight: Pick<Flight, 'API_Id' | 'Flight_Key'>
  searchKey: string
  travelType: TravelType
  /** The screen's process id; the shell's own without it. */
  processId?: string
}

export type FarePolicy =
  | { kind: 'penalties'; lists: PenaltyLists }
  /** The airline's own words, one text for each direction that it names. */
  | { kind: 'rules'; remarks: string; texts: string[] }
  | { kind: 'unknown' }

const unknown: FarePolicy = { kind: 'unknown' }

/** A fare's penalties: those that came with it, or else what the agency's server finds out from the airline. */
export async function GetFlightChangeRule(shell: Shell, question: PolicyQuestion): Promise<FarePolicy> {
  const [known] = question.fare.FareDetails
  if (!known?.CancellationCharges || !known.RescheduleCharges) return unknown
  if (known.CancellationCharges.length || known.RescheduleCharges.length)
    return { kind: 'penalties', lists: known }

  const { searchKey, processId } = question
  const { Flight_Key, Fare_Id } = fareKeys(question)
  const outcome = await shell.server.post<PenaltyLists | null>(
    'FlightSearch/AirlineChangrRule',
    { SearchKey: searchKey, FlightKey: Flight_Key, FareId: Fare_Id },
    { processId },
  )
  const lists = outcome.kind === 'success' ? (outcome.data ?? {}) : {}
  if (shell.Config.EnableFareruleAPICall && !namesPenalties(lists))
    return hasRuleTexts(question) ? FareRules(shell, question) : unknown
  return lists.CancellationCharges?.length || lists.RescheduleCharges?.length
    ? { kind: 'penalties', lists }
    : unknown
}

/** Both lists, each with something better than "N/A" in its first row. */
const namesPenalties = ({ CancellationCharges, RescheduleCharges }: PenaltyLists) =>
  [CancellationCharges, RescheduleCharges].every((list) => list?.length && list[0]!.Value !== 'N/A')

/** The suppliers that hand out their rules as text, for journeys abroad. */
const hasRuleTexts = ({ travelType, flight }: PolicyQuestion) =>
  travelType === 'INTERNATIONAL' && (flight.API_Id === 119 || flight.API_Id === 3)

/** The airline's fare rules as it writes them. */
export async function FareRules(shell: Shell, question: PolicyQuestion): Promise<FarePolicy> {
  const outcome = await shell.server.post<{ RuleRemarks: string; FareRules: { FareRuleDesc: string }[] }>(
    'FlightHistory/FareRule',
    { FareRuleRequest: { Search_Key: question.searchKey, ...fareKeys(question) } },
    { processId: question.processId },
  )
  if (outcome.kind === 'noAnswer') void shell.dialogs.tell('Something went wrong.. Pls Try again')
  if (outcome.kind !== 'success' || !outcome.data?.FareRules?.length) return unknown
  const { RuleRemarks, FareRules: rules } = outcome.data
  return { kind: 'rules', remarks: RuleRemarks, texts: rules.map(({ FareRuleDesc }) => FareRuleDesc) }
}

/** What names a fare: its id is one only within its flight. A fare of another offer has a key of its own. */
export const fareKeys = ({ fare, flight }: PolicyQuestion) => ({
  Flight_Key: fare.Flight_Key ?? flight.Flight_Key,
  Fare_Id: fare.Fare_Id,
})
