import { expect, test } from 'vitest'
import { FormatDate, getDayNameMonth } from './dates'

test.each([
  ['05/06/2023', 'MON 05 JUNE,2023'],
  ['1/9/2024', 'SUN 1 SEPT,2024'],
])('%s is written %s', (date, text) => expect(getDayNameMonth(date)).toBe(text))

test('a missing date stays empty in every pattern', () =>
  expect(FormatDate('', 'DD/MM/YYYY', 'dddd')).toBe(''))
