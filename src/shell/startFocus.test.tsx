/*
 * Checks which timers a tap on a book's focus button may change, using the study store and the
 * timer storage together. `pressWith` sets up a timer, runs `startBookFocus` on one fixed book and
 * sums up the result as phase, status and book. The last two tests look at what that summary can't
 * show: a timer that is replaced halfway through the call, and the page state that is set next to
 * the timer.
 */
import { beforeEach, expect, test } from 'vitest'
import type { BookRecord } from '@/core/nav/bookRecord'
import { tehranDayKey } from '@/study/data/days/calendar'
import { storeTimer } from '@/study/data/device/studyDatabase'
import { createIdleTimer, type TimerState } from '@/study/data/records/timer'
import { hydrateStudyStore } from '@/study/data/store/studyActions'
import { useStudyStore } from '@/study/data/store/studyStore'
import { focusWorkDayStore, freeStudyStore } from '@/study/shared/studyPageState'
import { startBookFocus } from './startFocus'

/**
 * The cast allows a partial record. `entityId` has to be there, because without it
 * `startBookFocus` skips setting the timer's target.
 */
const physics = { id: 'physics', entityId: 2, title: 'فیزیک' } as BookRecord

async function pressWith(change: Partial<TimerState>) {
  // Each case names only what differs from an idle timer. `updatedAt` comes last, so a case can't
  // override it.
  const timer = { ...createIdleTimer(), ...change, updatedAt: Date.now() }
  useStudyStore.setState({ timer })
  await storeTimer(timer)
  await startBookFocus(physics)
  const { phase, status, bookRef } = useStudyStore.getState().timer
  return `${phase} ${status} ${bookRef}`
}

beforeEach(() => hydrateStudyStore())

test.each<[string, Partial<TimerState>, string]>([
  ['in the break after a finished round', { phase: 'short', durationSeconds: 300 }, 'focus running physics'],
  ['with its own round paused', { status: 'paused', bookRef: 'physics', sessionId: 's' }, 'focus running physics'],
  ["with another book's round paused", { status: 'paused', bookRef: 'bio', sessionId: 's' }, 'focus paused bio'],
  ['in a paused break', { status: 'paused', phase: 'short', bookRef: 'physics' }, 'short paused physics'],
])('a focus round on a book, %s', async (_, timer, after) => {
  expect(await pressWith(timer)).toBe(after)
})

test("another book's round that comes from another device right after the tap stays paused", async () => {
  useStudyStore.setState({ timer: createIdleTimer() })
  // The promise isn't awaited yet. The call has seen an idle timer and stopped at its first
  // `await`, so the timer set below is what it finds on its second look.
  const start = startBookFocus(physics)
  const timer: TimerState = { ...createIdleTimer(), status: 'paused', bookRef: 'bio', sessionId: 's' }
  useStudyStore.setState({ timer })
  await start
  expect(useStudyStore.getState().timer).toMatchObject({ status: 'paused', bookRef: 'bio' })
})

test("a book chosen from its page is today's choice", async () => {
  // Both values start out as the opposite of what is expected, so the test can't pass unless the
  // tap changes them.
  focusWorkDayStore.setState({ day: '2020-01-01' })
  freeStudyStore.setState({ free: true })
  await pressWith({})
  expect([focusWorkDayStore.getState().day, freeStudyStore.getState().free]).toEqual([tehranDayKey(), false])
})
