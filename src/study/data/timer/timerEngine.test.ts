import { describe, expect, test } from 'vitest'
import { defaultFocusRules, defaultStudyPreferences, type TimerMode } from '../records/preferences'
import { createIdleTimer, type TimerState, timerBlocks } from '../records/timer'
import {
  enterTimerPhase,
  isInCheckinWindow,
  nextCheckin,
  nextTimerPhase,
  normalizeTimer,
  rewardRounds,
  switchTimerMode,
  timerElapsedSeconds,
  timerRemainingSeconds,
} from './timerEngine'

const start = Date.parse('2026-03-25T08:00:00.000Z')
const at = (seconds: number) => start + 1000 * seconds
const iso = (seconds: number) => new Date(at(seconds)).toISOString()

function timer(mode: TimerMode, fields: Partial<TimerState> = {}): TimerState {
  const idle = switchTimerMode(createIdleTimer(), mode, defaultStudyPreferences)
  return { ...idle, ...timerBlocks(defaultFocusRules), ...fields }
}

const running = (mode: TimerMode, fields: Partial<TimerState> = {}) => {
  const idle = timer(mode, fields)
  const endsAt = iso(idle.durationSeconds - idle.elapsedSeconds)
  return { ...idle, status: 'running' as const, segmentStartedAt: iso(0), endsAt }
}

test.each<[string, TimerMode, Partial<TimerState>, number, number]>([
  ['a stopwatch before the first check-in', 'stopwatch', {}, 2400, 1],
  ['a stopwatch within the grace of a check-in', 'stopwatch', {}, 3100, 2],
  ['a stopwatch past an unanswered check-in', 'stopwatch', {}, 3400, 2],
  ['a stopwatch with one check-in confirmed', 'stopwatch', { checkedBlocks: 1 }, 4400, 2],
  ['a countdown of 45 minutes', 'countdown', { durationSeconds: 2700 }, 2700, 1],
  ['a countdown of 90 minutes', 'countdown', { durationSeconds: 5400 }, 5400, 3],
  ['a countdown shorter than a block', 'countdown', { durationSeconds: 900 }, 900, 1],
  ['a countdown one second short', 'countdown', { durationSeconds: 5400 }, 5399, 0],
  ['a pomodoro', 'pomodoro', {}, 1500, 1],
  ['a pomodoro one second short', 'pomodoro', {}, 1499, 0],
  ['a break', 'pomodoro', { phase: 'short', durationSeconds: 300 }, 300, 0],
])('rounds earned by %s', (_, mode, fields, elapsed, rounds) => {
  expect(rewardRounds(timer(mode, fields), elapsed)).toBe(rounds)
})

test('time is what lies between the stored instants', () => {
  const resumed = running('pomodoro', { elapsedSeconds: 600 })
  expect([timerElapsedSeconds(resumed, at(90.9)), timerRemainingSeconds(resumed, at(90.9))]).toEqual([690, 810])
  // The first line checks a clock that was set back, and the second a page opened long after the end.
  expect([timerElapsedSeconds(resumed, at(-60)), timerRemainingSeconds(resumed, at(-6000))]).toEqual([600, 1500])
  expect([timerElapsedSeconds(resumed, at(9000)), timerRemainingSeconds(resumed, at(9000))]).toEqual([1500, 0])
})

describe('stopwatch check-ins', () => {
  test('fall due every fifty minutes up to the cap', () => {
    const stopwatch = running('stopwatch', { elapsedSeconds: 600 })
    expect(nextCheckin(stopwatch)).toEqual({ block: 1, boundary: 3000, dueAt: at(2400), deadline: at(2700) })
    expect(nextCheckin({ ...stopwatch, checkedBlocks: 3 })?.boundary).toBe(12000)
    expect(nextCheckin({ ...stopwatch, checkedBlocks: 4 })).toBeNull()
    expect(nextCheckin({ ...stopwatch, status: 'paused' })).toBeNull()
    expect(nextCheckin(running('countdown'))).toBeNull()
  })

  test.each([
    [2999, false],
    [3000, true],
    [3300, true],
    [3301, false],
  ])('going on from %i seconds confirms one: %s', (elapsedSeconds, confirms) => {
    expect(isInCheckinWindow(timer('stopwatch', { elapsedSeconds }))).toBe(confirms)
  })
})

test('every fourth complete focus is followed by a long break, which keeps the round', () => {
  const focus = timer('pomodoro', { sessionId: 'round', completedFocuses: 2 })
  expect(nextTimerPhase(focus, defaultStudyPreferences)).toBe('short')
  expect(nextTimerPhase({ ...focus, completedFocuses: 3 }, defaultStudyPreferences)).toBe('long')
  const rest = enterTimerPhase(focus, 'long', defaultStudyPreferences)
  expect(rest).toMatchObject({ sessionId: 'round', durationSeconds: 900, status: 'idle' })
  expect(nextTimerPhase(rest, defaultStudyPreferences)).toBe('focus')
  expect(enterTimerPhase(rest, 'focus', defaultStudyPreferences).sessionId).toBeNull()
})

test('a damaged or foreign record becomes a timer that works', () => {
  expect(normalizeTimer({ mode: 'sand', checkedBlocks: -2, checkinMissed: 1 })).toMatchObject({
    id: 'timer',
    mode: 'pomodoro',
    status: 'idle',
    checkedBlocks: 0,
    checkinMissed: true,
    blockSeconds: 1500,
    checkinGraceSeconds: 300,
    // The record's age is unknown, so any other record must win over it.
    updatedAt: 0,
  })
  expect(normalizeTimer({ mode: 'stopwatch', durationSeconds: 600 }).durationSeconds).toBe(14400)
})

test('a pause made by a window that still runs an earlier version has its own time', () => {
  const pausedAt = (elapsedSeconds: number) =>
    normalizeTimer({
      ...{ mode: 'stopwatch', status: 'paused', startedAt: iso(0) },
      ...{ elapsedSeconds, pausedAt: at(1800), updatedAt: at(12_000) },
    }).pausedAt
  expect([1800, 3600].map(pausedAt)).toEqual([at(1800), at(12_000)])
})
