import { expect, test } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { linkRenewalDelayMs } from './links'

const now = Date.parse('2026-12-26T12:00:00Z')

test.each([
  ['2026-12-26T14:00:00Z', 115],
  ['2026-12-26T12:03:00Z', 1],
  ['2026-12-25T12:00:00Z', 1],
  ['2027-03-26T12:00:00Z', 24 * 60],
  ['soon', 60],
])('links that end at %s are renewed after %i minutes', (expiresAt, minutes) => {
  expect(linkRenewalDelayMs(expiresAt, now)).toBe(minutes * minuteMs)
})
