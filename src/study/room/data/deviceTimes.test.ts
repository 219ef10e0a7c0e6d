import { expect, it } from 'vitest'
import { toDeviceTimes } from './deviceTimes'

const serverTime = '2026-01-01T10:00:00.000Z'
const midnight = '2026-01-02T20:30:00.000Z'
const answer = {
  server_time: serverTime,
  starts_at: midnight,
  items: [{ ends_at: '2026-01-01T10:20:00Z', book_id: 3 }],
}
const at = (seconds: number) => Date.parse(serverTime) + 1000 * seconds

it('moves the times of an answer onto a clock that is an hour ahead, and steadily so', () => {
  const moved = {
    server_time: '2026-01-01T11:00:00.000Z',
    // It names a day, which is the same on every clock.
    starts_at: midnight,
    items: [{ ends_at: '2026-01-01T11:20:00.000Z', book_id: 3 }],
  }
  expect(toDeviceTimes(answer, at(3600))).toEqual(moved)
  // This answer took longer, which is no change of the clock.
  expect(toDeviceTimes(answer, at(3603))).toEqual(moved)
  expect(toDeviceTimes(answer, at(2))).toBe(answer)
})

it('leaves answers without a time alone', () => {
  expect(toDeviceTimes(null)).toBeNull()
  expect(toDeviceTimes({ hidden_count: 2 })).toEqual({ hidden_count: 2 })
})
