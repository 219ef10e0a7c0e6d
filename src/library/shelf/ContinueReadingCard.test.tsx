/*
 * Checks that the day named on the card follows the clock while the card stays mounted.
 */
import { act, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { toBookRecord } from '../data/bookRecords'
import { makeBook } from '../data/testBooks'
import { ContinueReadingCard } from './ContinueReadingCard'

// Runs after a failed test too, so the faked clock can't leak into another one.
afterEach(() => vi.useRealTimers())

test('what was read in the evening is from yesterday after midnight, also on a card that stayed open', () => {
  vi.useFakeTimers({ now: new Date('2026-12-30T23:59') })
  const position = { page: 8, furthest: 8, resourceId: null, at: Date.parse('2026-12-30T19:00') }
  render(<ContinueReadingCard book={toBookRecord(makeBook({ id: 1 }))} position={position} onOpen={() => {}} />)
  screen.getByText(/امروز ۱۹:۰۰/)
  // A minute takes the clock from 23:59 to midnight, and `act` applies the updates this causes.
  act(() => vi.advanceTimersByTime(60_000))
  expect(screen.queryByText(/امروز/)).toBeNull()
  screen.getByText(/دیروز/)
})
