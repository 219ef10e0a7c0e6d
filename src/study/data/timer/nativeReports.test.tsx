/*
 * Checks that rounds studied from the phone's notification overnight are divided between the two
 * Tehran days. A page starts a round, and a `Phone` plays on from a copy of its timer, recording
 * events without telling the page. The clock then jumps forward, and the page receives state and
 * events together through `applyNativeTimerState`. The stored sessions show the minutes and rounds
 * of each day, and the second test also compares the queued events.
 */
import { deleteDB } from 'idb'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { tehranDayKey } from '../days/calendar'
import type { OutboxEvent } from '../records/outboxEvent'
import { defaultStudyPreferences } from '../records/preferences'
import type { TimerState } from '../records/timer'
import { controlClock, openTestWindow } from '../store/testWindow'
import { enterTimerPhase, isInCheckinWindow, iso, pausedTimer, rewardRounds, timerElapsedSeconds } from './timerEngine'

/**
 * The evening stretches last 10 or 30 minutes, so they end before midnight, by 23:38 at the
 * latest.
 */
const evening = Date.parse('2026-03-25T23:08:00+03:30')
const morning = Date.parse('2026-03-26T07:30:00+03:30')

// Import the modules once up front, so that the slow first import doesn't count against a test's timeout.
beforeAll(openTestWindow)
beforeEach(async () => {
  await deleteDB('orvane-study')
  localStorage.clear()
  controlClock(iso(evening))
})
afterEach(() => vi.useRealTimers())

/** Plays the Android app's timer, which the student works with in the notification. It knows of no days. */
class Phone {
  /**
   * Nothing is ever removed here, so each `read` hands over all events since the start, and
   * repeated delivery needs no extra setup.
   */
  private readonly events: OutboxEvent[] = []
  constructor(private state: TimerState) {}

  read = () => structuredClone({ state: this.state, events: this.events })

  pause(at: number, elapsed_seconds = timerElapsedSeconds(this.state, at)) {
    this.report('focus.pause', at, { elapsed_seconds })
    this.change(at, pausedTimer(this.state, elapsed_seconds, at))
  }

  /**
   * Expects a paused state, whose `elapsedSeconds` already holds all the minutes. Resuming within
   * the check-in window also counts as an answer, without a `focus.checkin` event.
   */
  resume(at: number) {
    const { durationSeconds, elapsedSeconds } = this.state
    this.report('focus.resume', at, { elapsed_seconds: elapsedSeconds })
    const endsAt = iso(at + 1000 * (durationSeconds - elapsedSeconds))
    const checkedBlocks = this.state.checkedBlocks + (isInCheckinWindow(this.state) ? 1 : 0)
    this.change(at, { ...this.state, status: 'running', checkedBlocks, segmentStartedAt: iso(at), endsAt })
  }

  confirm(at: number) {
    const block = this.state.checkedBlocks + 1
    this.report('focus.checkin', at, { block })
    this.change(at, { ...this.state, checkedBlocks: block })
  }

  end(at: number) {
    const elapsed_seconds = timerElapsedSeconds(this.state, at)
    const rounds = rewardRounds(this.state, elapsed_seconds)
    this.report('focus.complete', at, { elapsed_seconds, rounds, planned_seconds: this.state.durationSeconds })
    this.change(at, enterTimerPhase(this.state, 'focus', defaultStudyPreferences))
  }

  /**
   * Takes the session id from the current state, so it must run before `change`. The id is built
   * from type and time, so an event that comes again is recognisable, and a divided round can take
   * its resume event's id.
   */
  private report(type: string, at: number, payload: OutboxEvent['payload']) {
    const event = { id: `${type} ${at}`, device_id: 'phone', type, entity_id: this.state.sessionId! }
    this.events.push({ ...event, occurred_at: iso(at), payload: { ...payload, at: iso(at) }, createdAt: at })
  }

  /**
   * The page adopts a reported state only if its `updatedAt` is later than that of its own timer.
   */
  private change(at: number, state: TimerState) {
    this.state = { ...state, updatedAt: at }
  }
}

async function begin(mode: 'pomodoro' | 'stopwatch') {
  const page = await openTestWindow()
  await page.hydrating
  await page.setTimerMode(mode)
  await page.startTimer()
  return { page, phone: new Phone(page.read().timer) }
}

const roundsOf = ({ read }: Awaited<ReturnType<typeof openTestWindow>>) =>
  read().sessions.map(({ completedAt, elapsedSeconds, rounds }) => [
    tehranDayKey(Date.parse(completedAt)),
    elapsedSeconds / 60,
    rounds,
  ])

test.each<[string, 'pomodoro' | 'stopwatch', (phone: Phone) => void, unknown[][]]>([
  [
    'a pomodoro that becomes whole in the morning',
    'pomodoro',
    phone => {
      phone.pause(evening + 10 * minuteMs)
      phone.resume(morning)
      phone.end(morning + 15 * minuteMs)
    },
    [
      ['2026-03-25', 10, 0],
      ['2026-03-26', 15, 1],
    ],
  ],
  [
    'a pomodoro that is only ended in the morning',
    'pomodoro',
    phone => {
      phone.pause(evening + 10 * minuteMs)
      phone.end(morning)
    },
    [['2026-03-25', 10, 0]],
  ],
  [
    'a stopwatch whose check-ins are answered',
    'stopwatch',
    phone => {
      phone.pause(evening + 30 * minuteMs)
      phone.resume(morning)
      phone.confirm(morning + 21 * minuteMs)
      // By now the count is 30 + 60 = 90 minutes. The ten-minute pause adds nothing, and the last
      // 30 minutes bring the morning to 90.
      phone.pause(morning + 60 * minuteMs)
      phone.resume(morning + 70 * minuteMs)
      phone.confirm(morning + 81 * minuteMs)
      phone.end(morning + 100 * minuteMs)
    },
    [
      ['2026-03-25', 30, 1],
      ['2026-03-26', 90, 3],
    ],
  ],
])('%s gives each day its minutes and its rounds', async (_, mode, study, rounds) => {
  const { page, phone } = await begin(mode)
  study(phone)
  vi.setSystemTime(morning + 180 * minuteMs)
  await page.applyNativeTimerState(phone.read())
  expect(roundsOf(page)).toEqual(rounds)
  expect(page.read().timer.status).toBe('idle')
})

test('a round that the app takes over in the morning goes on as in the notification, also if its events come twice', async () => {
  const { page, phone } = await begin('pomodoro')
  phone.pause(evening + 10 * minuteMs)
  phone.resume(morning)
  vi.setSystemTime(morning + 5 * minuteMs)
  await page.applyNativeTimerState(phone.read())
  const { timer } = page.read()
  // The new round is planned for the 25 - 10 = 15 minutes that were left, counted from the resume.
  expect(timer).toMatchObject({ status: 'running', endsAt: iso(morning + 15 * minuteMs) })

  // The page was closed before the phone could hear of that.
  const later = await openTestWindow()
  await later.hydrating
  await later.applyNativeTimerState(phone.read())
  expect(later.read().timer).toEqual(timer)
  // The phone still counts 25 minutes on the old session, from which the page must take the
  // evening's 10 again.
  phone.end(morning + 15 * minuteMs)
  await later.applyNativeTimerState(phone.read())
  expect(roundsOf(later)).toEqual([
    ['2026-03-25', 10, 0],
    ['2026-03-26', 15, 1],
  ])
  const sent = (await later.readOutbox(100)).filter(({ type }) => type.startsWith('focus.'))
  // The phone sent no end for the evening, so the page adds that `focus.complete` itself. The
  // resume is queued as the second `focus.start`, and only once, although it was delivered three
  // times.
  expect(sent.map(({ type, entity_id }) => [type, entity_id === timer.sessionId])).toEqual([
    ['focus.start', false],
    ['focus.pause', false],
    ['focus.complete', false],
    ['focus.start', true],
    ['focus.complete', true],
  ])
})
