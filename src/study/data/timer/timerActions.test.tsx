import { deleteDB } from 'idb'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { sum } from '@/core/sum'
import { testTask } from '../../planner/testTasks'
import { sessionSecondsOnDay } from '../days/today'
import type { OutboxEvent } from '../records/outboxEvent'
import { taskToDraft } from '../records/taskDraft'
import { controlClock, installLocks, openTestWindow, passTime, showToast } from '../store/testWindow'

type Page = Awaited<ReturnType<typeof openTestWindow>>

// Import the modules once up front, so that the slow first import doesn't count against a test's timeout.
beforeAll(openTestWindow)
beforeEach(async () => {
  await deleteDB('orvane-study')
  localStorage.clear()
  showToast.mockClear()
  controlClock('2026-03-25T08:00:00Z')
})
afterEach(() => vi.useRealTimers())

async function openPage() {
  const page = await openTestWindow()
  await page.hydrating
  return page
}

const focusEvents = async (page: Page) => (await page.readOutbox(500)).filter(event => event.type.startsWith('focus.'))

const types = (events: OutboxEvent[]) => events.map(event => event.type)

/** Lets the minutes pass and ticks each page's timer once a minute, as its engine would. */
async function live(minutes: number, ...pages: Page[]) {
  const start = Date.now()
  for (let minute = 1; minute <= minutes; minute++) {
    vi.setSystemTime(start + 60_000 * minute)
    for (const page of pages) page.tickTimer()
    await passTime(0.25)
  }
  vi.setSystemTime(start + 60_000 * minutes)
}

test('a round paused in one window stays paused, whatever another one remembers', async () => {
  const [here, there] = [await openPage(), await openPage()]
  await here.startTimer()
  there.read().replaceOffline((await there.loadOfflineState())!)
  expect(there.read().timer.status).toBe('running')

  await live(10, here, there)
  await here.pauseTimer()
  await live(20, here, there)
  expect(here.read().timer).toMatchObject({ status: 'paused', elapsedSeconds: 600 })
  expect((await here.loadOfflineState())?.timer).toEqual(here.read().timer)
  expect(types(await focusEvents(here))).toEqual(['focus.start', 'focus.pause'])
})

test('a round that ends in two windows at once is booked once', async () => {
  const [here, there] = [await openPage(), await openPage()]
  await here.startTimer()
  await there.startTimer()
  expect(there.read().timer.sessionId).toBe(here.read().timer.sessionId)

  await live(24, here, there)
  vi.setSystemTime(Date.now() + 60_000)
  here.tickTimer()
  there.tickTimer()
  await Promise.all([here.endRound(), there.endRound()])
  await live(1, here, there)

  expect(types(await focusEvents(here))).toEqual(['focus.start', 'focus.complete'])
  const { sessions, timer } = (await here.loadOfflineState())!
  expect(sessions).toMatchObject([{ elapsedSeconds: 1500, rounds: 1, isFullPomodoro: true }])
  expect(timer).toMatchObject({ phase: 'short', status: 'idle', completedFocuses: 1 })
})

test('a pause tapped while the round is being ended does not bring it back', async () => {
  const page = await openPage()
  await page.startTimer()
  await live(5, page)
  await Promise.all([page.endRound(), page.pauseTimer()])
  expect(page.read().timer).toMatchObject({ phase: 'short', status: 'idle' })
  expect(types(await focusEvents(page))).toEqual(['focus.start', 'focus.complete'])
})

test('a pause in one window does not bring back the round that another one ends', async () => {
  const removeLocks = installLocks()
  const [here, there] = [await openPage(), await openPage()]
  await here.startTimer()
  await live(5, here, there)
  await Promise.all([there.endRound(), here.pauseTimer()])
  expect((await here.loadOfflineState())?.timer).toMatchObject({ phase: 'short', status: 'idle' })
  expect(types(await focusEvents(here))).toEqual(['focus.start', 'focus.complete'])
  removeLocks()
})

test('a page closed before midnight books each day its minutes', async () => {
  vi.setSystemTime('2026-03-25T23:50:00+03:30')
  const evening = await openPage()
  await evening.savePreferences({ ...evening.read().preferences, auto_start_breaks: true })
  await evening.startTimer()

  vi.setSystemTime('2026-03-26T09:00:00+03:30')
  const morning = await openPage()
  await live(1, morning)
  const end = new Date('2026-03-26T00:15:00+03:30').toISOString()
  const [session] = morning.read().sessions
  expect(session?.completedAt).toBe(end)
  expect(['2026-03-25', '2026-03-26'].map(day => sessionSecondsOnDay(session!, day))).toEqual([600, 900])
  expect((await focusEvents(morning)).at(-1)).toMatchObject({ occurred_at: end, payload: { at: end } })
  // The break would have ended in the night, so it is not started automatically.
  expect(morning.read().timer).toMatchObject({ phase: 'short', status: 'idle' })
})

type Act = (page: Page) => Promise<unknown>
const stopwatch: Act = async page => {
  await page.setTimerMode('stopwatch')
  await page.startTimer()
}
const pausedRound: Act = async page => {
  await page.startTimer()
  await live(15, page)
  await page.pauseTimer()
}
const end: Act = page => page.endRound()

test.each<[string, Act, Act, Record<string, number>]>([
  ['paused', pausedRound, end, { '2026-03-25': 900 }],
  [
    'paused and lengthened in the settings',
    pausedRound,
    async page => {
      await page.savePreferences({ ...page.read().preferences, focus_minutes: 30 })
      await page.endRound()
    },
    { '2026-03-25': 900 },
  ],
  [
    'laid aside',
    stopwatch,
    async page => {
      await live(1, page)
      await page.endRound()
    },
    { '2026-03-25': 3000 },
  ],
  ['laid aside, and ended before it has stopped itself,', stopwatch, end, { '2026-03-25': 3000 }],
  [
    'paused, and continued in the morning,',
    pausedRound,
    async page => {
      await page.startTimer()
      await live(5, page)
      await page.pauseTimer()
      await live(5, page)
      await page.endRound()
    },
    { '2026-03-25': 900, '2026-03-26': 300 },
  ],
  [
    'laid aside, and continued in the morning,',
    stopwatch,
    async page => {
      await live(1, page)
      await page.startTimer()
      expect(showToast).toHaveBeenCalledWith('۵۰ دقیقه تمرکز ثبت شد')
      await live(20, page)
      await page.endRound()
    },
    { '2026-03-25': 3000, '2026-03-26': 1200 },
  ],
])('a round %s counts for the days on which it was studied', async (_, inTheEvening, inTheMorning, days) => {
  vi.setSystemTime('2026-03-25T21:00:00+03:30')
  await inTheEvening(await openPage())
  vi.setSystemTime('2026-03-26T07:30:00+03:30')
  const morning = await openPage()
  await inTheMorning(morning)
  const { sessions } = morning.read()
  const secondsOn = (day: string) => sum(sessions.map(session => sessionSecondsOnDay(session, day)))
  expect(Object.fromEntries(Object.keys(days).map(day => [day, secondsOn(day)]))).toEqual(days)
  const ends = (await focusEvents(morning)).filter(({ type }) => type === 'focus.complete')
  expect(ends.map(event => event.occurred_at)).toEqual(sessions.map(session => session.completedAt))
})

test.each([
  ['was not begun', 25],
  ['would have followed a round that ran out while the app was closed', 1],
])('a break that %s is over on the next day', async (_, minutes) => {
  vi.setSystemTime('2026-03-25T22:00:00+03:30')
  const evening = await openPage()
  await evening.startTimer()
  await live(minutes, evening)
  const { sessionId, updatedAt } = evening.read().timer

  vi.setSystemTime('2026-03-26T08:00:00+03:30')
  const morning = await openPage()
  await live(1, morning)
  expect(morning.read().timer).toMatchObject({ phase: 'focus', status: 'idle', completedFocuses: 1 })
  // An older reply of the server must not bring back the round.
  expect(morning.read().timer.finalizedSessionId).toBe(sessionId)
  // What another device has changed since the evening is newer.
  if (minutes === 25) expect(morning.read().timer.updatedAt).toBe(updatedAt + 1)
})

test.each([
  ['over night', 630, { phase: 'focus', status: 'idle', completedFocuses: 0 }],
  ['for a while', 30, { phase: 'short', status: 'running' }],
])('the break after a round that was paused %s begins by itself only if it is still due', async (_, minutes, timer) => {
  vi.setSystemTime('2026-03-25T21:00:00+03:30')
  const evening = await openPage()
  await evening.savePreferences({ ...evening.read().preferences, auto_start_breaks: true })
  await pausedRound(evening)
  vi.setSystemTime(Date.now() + 60_000 * minutes)
  const page = await openPage()
  await page.endRound()
  await live(1, page)
  expect(page.read().timer).toMatchObject(timer)
})

test('a break keeps its time at midnight, and all evening before', async () => {
  vi.setSystemTime('2026-03-25T21:00:00+03:30')
  const page = await openPage()
  await page.startTimer()
  await live(25, page)
  vi.setSystemTime('2026-03-25T23:58:00+03:30')
  await live(1, page)
  expect(page.read().timer.phase).toBe('short')
  await page.setTimerPhase('long')
  await live(10, page)
  expect(page.read().timer.phase).toBe('long')
  await live(10, page)
  expect(page.read().timer.phase).toBe('focus')
})

test('a round keeps its minutes when the clock is set back while the app is closed', async () => {
  const closed = await openPage()
  await closed.startTimer()
  await live(10, closed)
  vi.setSystemTime(Date.now() - 3_600_000)
  const page = await openPage()
  await live(14, page)
  expect(page.read().timer.status).toBe('running')
  await live(3, page)
  expect(page.read().sessions).toMatchObject([{ elapsedSeconds: 1500, rounds: 1 }])
})

test('a round keeps its minutes when the clock of the device is set back', async () => {
  const [here, there] = [await openPage(), await openPage()]
  await here.startTimer()
  there.read().replaceOffline((await there.loadOfflineState())!)
  await live(10, here, there)
  vi.setSystemTime(Date.now() - 3_600_000)
  await live(14, here, there)
  expect(here.read().timer.status).toBe('running')
  await live(3, here, there)
  expect(here.read().sessions).toMatchObject([{ elapsedSeconds: 1500, rounds: 1 }])
  expect(types(await focusEvents(here))).toEqual(['focus.start', 'focus.complete'])
})

test('a pause right after the clock was set back keeps the minutes', async () => {
  const page = await openPage()
  await page.startTimer()
  await live(10, page)
  vi.setSystemTime(Date.now() - 3_600_000)
  await page.pauseTimer()
  expect(page.read().timer).toMatchObject({ status: 'paused', elapsedSeconds: 600 })
})

test.each([
  ['left alone', 56],
  ['on a page that was closed over night', 600],
])('a stopwatch %s stops at the check-in that nobody answered', async (_, minutes) => {
  const page = await openPage()
  await page.setTimerMode('stopwatch')
  await page.startTimer()
  if (minutes < 60) await live(minutes, page)
  else {
    vi.setSystemTime(Date.now() + 60_000 * minutes)
    await live(1, page)
  }
  expect(page.read().timer).toMatchObject({ status: 'paused', checkinMissed: true, elapsedSeconds: 3000 })

  await page.startTimer()
  expect(page.read().timer).toMatchObject({ status: 'running', checkedBlocks: 1, checkinMissed: false })
  await live(30, page)
  await page.endRound()
  expect(page.read().sessions).toMatchObject([{ elapsedSeconds: 4800, rounds: 3 }])
  expect(showToast).not.toHaveBeenCalled()
})

test('the server hears of every step of a round', async () => {
  const page = await openPage()
  await page.startTimer()
  const { sessionId } = page.read().timer
  await live(5, page)
  await page.pauseTimer()
  await live(5, page)
  await page.startTimer()
  await live(5.5, page)
  await page.endRound()

  const events = await focusEvents(page)
  expect(new Set(events.map(event => event.entity_id))).toEqual(new Set([sessionId]))
  const at = (minutes: number) =>
    expect.stringMatching(new RegExp(`^2026-03-25T08:${String(minutes).padStart(2, '0')}`))
  expect(events.map(event => [event.type, event.payload])).toEqual([
    [
      'focus.start',
      {
        task_id: null,
        book_id: null,
        topic_id: null,
        mode: 'pomodoro',
        planned_seconds: 1500,
        started_at: at(0),
        ends_at: at(25),
      },
    ],
    ['focus.pause', { elapsed_seconds: 300, at: at(5) }],
    ['focus.resume', { elapsed_seconds: 300, at: at(10), ends_at: at(30) }],
    ['focus.complete', { elapsed_seconds: 630, at: at(15) }],
  ])
  expect(page.read().timer).toMatchObject({ phase: 'short', completedFocuses: 0 })
  expect(showToast).toHaveBeenCalledWith('۱۰ دقیقه تمرکز ثبت شد', {
    description: 'آفرین فقط برای دور کامل ۲۵ دقیقه‌ای',
  })
})

test('a countdown that ran out offers five more minutes as a new round', async () => {
  const page = await openPage()
  await page.setTimerMode('countdown')
  await page.startTimer()
  await live(46, page)
  expect(page.read().sessions).toHaveLength(1)
  const [title, options] = showToast.mock.calls[0]!
  expect(title).toBe('تایمر تموم شد')
  options!.action!.onClick()
  await passTime(0.25)
  expect(page.read().timer).toMatchObject({ status: 'running', durationSeconds: 300 })
  expect(page.read().timer.sessionId).not.toBe(page.read().sessions[0]!.id)
})

test('what the native timer finished is stored once, and only then may it forget', async () => {
  const page = await openPage()
  await page.startTimer()
  const { timer } = page.read()
  const complete = (id: string, sessionId: string): OutboxEvent => ({
    id,
    device_id: 'device',
    type: 'focus.complete',
    entity_id: sessionId,
    occurred_at: '2026-03-25T08:25:00.000Z',
    payload: { elapsed_seconds: 1500, rounds: 1, planned_seconds: 1500, at: '2026-03-25T08:25:00.000Z' },
    createdAt: Date.now(),
  })
  await live(26, page)
  expect(page.read().sessions).toHaveLength(1)

  // The page has already finished the first round itself. The second one ended while the page was asleep.
  const snapshot = { state: timer, events: [complete('a', timer.sessionId!), complete('b', 'asleep')] }
  expect(await page.applyNativeTimerState(snapshot)).toEqual(['a', 'b'])
  // If the acknowledgement is lost, the native timer sends the same events again.
  expect(await page.applyNativeTimerState(snapshot)).toEqual(['a', 'b'])
  expect(page.read().timer.phase).toBe('short')
  const completed = (await focusEvents(page)).filter(event => event.type === 'focus.complete')
  expect(completed.map(event => event.entity_id).sort()).toEqual([timer.sessionId, 'asleep'].sort())
  expect(page.read().sessions.map(session => session.id)).toEqual([timer.sessionId, 'asleep'])
})

test('after the last planned round of a task the student is asked if it is done, also without a network', async () => {
  const page = await openPage()
  const task = testTask('task', { estimated_pomodoros: 3 })
  const { id } = await page.saveTask(taskToDraft(task))
  await page.setTimerTarget(id)
  async function study(end: (sessionId: string) => Promise<unknown>) {
    await page.setTimerPhase('focus')
    await page.startTimer()
    await end(page.read().timer.sessionId!)
    await page.resetTimer()
    return page.read().metricPrompt
  }
  expect(await study(() => live(26, page))).toBeNull()
  expect(await study(() => live(26, page))).toBeNull()
  const asked = { taskId: id, isLastRound: true }
  expect(await study(() => live(26, page))).toEqual(asked)
  const reloaded = await openPage()
  expect(reloaded.read().metricPrompt).toMatchObject(asked)

  // The web view of the Android app slept through the end of another round.
  page.closeTaskQuestion()
  expect((await openPage()).read().metricPrompt).toBeNull()
  const asleep = (sessionId: string) => {
    const at = new Date(Date.now() + 1_500_000).toISOString()
    const payload = { elapsed_seconds: 1500, rounds: 1, planned_seconds: 1500, at }
    const event = { id: 'end', device_id: 'device', type: 'focus.complete' as const, entity_id: sessionId }
    return page.applyNativeTimerState({
      state: null,
      events: [{ ...event, occurred_at: at, payload, createdAt: Date.now() }],
    })
  }
  expect(await study(asleep)).toEqual(asked)
})
