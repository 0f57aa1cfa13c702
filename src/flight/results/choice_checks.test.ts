/*
 * Runs CheckChangeTerminal over short journeys: the helper turns each terminal string into a
 * segment between LHR and LHR or LGW, and each row says whether a change is reported.
 */
import { expect, test } from 'vitest'
import { sampleSegment } from '../search/sample_flights'
import { CheckChangeTerminal } from './choice_checks'

/** Each flight's terminals, "T1 T2"; a "<" before them marks the way back, a "!" behind them another airport. */
const segments = (flights: string[]) =>
  flights.map((flight) => {
    // Only the first mark is cut off, so a flight can carry one of them. "T1 " leaves the arrival
    // terminal empty, which the check takes as unknown.
    const [Origin_Terminal = '', Destination_Terminal = ''] = flight.replace(/[<!]/, '').split(' ')
    return sampleSegment({
      Origin: 'LHR',
      Origin_Terminal,
      Destination: flight.endsWith('!') ? 'LGW' : 'LHR',
      Destination_Terminal,
      Return_Flight: flight.startsWith('<'),
    })
  })

// The four flights give false by their number alone, though T2 to T1 differs at each stop.
test.each<[string, string[], boolean]>([
  ['one flight', ['T1 T2'], false],
  ['another terminal', ['T1 T2', 'T1 T2'], true],
  ['the same terminal', ['T1 T2', 'T2 T2'], false],
  ['a terminal of the same name at another airport', ['T1 T2!', 'T2 T2'], true],
  ['an unknown terminal', ['T1 ', 'T2 T2'], false],
  ['a change at the second stop only', ['T1 T2', 'T2 T2', 'T3 T1'], true],
  ['an unknown terminal after a change', ['T1 T2', 'T3 ', 'T3 T1'], true],
  ['two direct ways of a round trip', ['T1 T2', '<T1 T1'], false],
  ['a change on the way back', ['T1 T2', '<T1 T2', '<T1 T1'], true],
  ['four flights', ['T1 T2', 'T1 T2', 'T1 T2', 'T1 T2'], false],
])('%s', (_, flights, changes) => expect(CheckChangeTerminal(segments(flights))).toBe(changes))
