import { QueryClient } from '@tanstack/react-query'
import { IDBFactory } from 'fake-indexeddb'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { storedKeys } from '@/core/storage/localStore'
import { fakeServer, openPage, sessionOf } from '@/core/testPage'
import { testTask } from '../../planner/testTasks'
import { todayFocus } from '../days/today'
import type { OutboxEvent } from '../records/outboxEvent'
import { bootstrapSchema } from '../records/replies'
import { taskToDraft } from '../records/taskDraft'
import type { TimerState } from '../records/timer'
import { controlClock, fillDevice, fillDeviceUp, passTime } from '../store/testWindow'
// Compiled here, so that the first test does not wait for it.
import './studyEngine'

// The server in these tests takes every event and protects nothing. Each test says what the other device did to it.

let stop = () => {}

beforeEach(() => {
  localStorage.clear()
  vi.stubGlobal('indexedDB', new IDBFactory())
  controlClock('2026-03-25T08:00:00Z')
})
afterEach(async () => {
  stop()
  // Otherwise the last page's flush would end in the next test.
  await live(1)
  vi.useRealTimers()
})

/** Lets seconds pass, in steps small enough for a whole sync to run between two ticks. */
const live = (seconds: number) => passTime(seconds, 1 / 16)

const sessionOfRound = (id: string | null, more: object = {}) => ({
  ...{ id, status: 'running', planned_seconds: 1500, elapsed_seconds: 0, started_at: '2026-03-25T08:00:00.000Z' },
  ...more,
})
const stopwatch = { mode: 'stopwatch', planned_seconds: 14400 }

function openServer() {
  const server = {
    record: {} as Record<string, unknown>,
    taken: [] as OutboxEvent[],
    isReachable: true,
    /** It takes the events, but its answers never arrive. */
    isMute: false,
    /** It was begun on another device, and stays open whatever arrives of earlier ones. */
    laterRound: null as object | null,
  }
  const answer = () => ({ preferences: {}, today: {}, server_time: new Date().toISOString(), ...server.record })
  fakeServer(({ path, body }) => {
    if (!server.isReachable) return undefined
    const events = path.endsWith('/sync') ? (body as { events: OutboxEvent[] }).events : []
    const fresh = events.filter(({ id }) => !server.taken.some(known => known.id === id))
    server.taken.push(...fresh)
    for (const { type, entity_id, payload, occurred_at } of fresh) {
      if (type === 'task.upsert') server.record.tasks = [{ ...payload, id: entity_id, client_updated_at: occurred_at }]
      if (type === 'timer.snapshot') server.record.timer_snapshot = payload
      if (type === 'preferences.update') server.record.preferences = payload
      if (type === 'avatar.update') server.record.preferences = { avatar: payload }
      if (type === 'focus.start') server.record.active_session = sessionOfRound(entity_id, payload)
      if (type === 'focus.complete') server.record.active_session = null
      if (type === 'focus.pause' || type === 'focus.resume') {
        const status = type === 'focus.pause' ? 'paused' : 'running'
        server.record.active_session &&= { ...server.record.active_session, ...payload, status }
      }
    }
    if (server.laterRound) server.record.active_session = server.laterRound
    if (server.isMute) return undefined
    return { body: { ...answer(), acked_event_ids: events.map(({ id }) => id) } }
  })
  const focusEvents = () =>
    server.taken
      .filter(({ type }) => type.startsWith('focus.'))
      .map(event => [event.type, event.payload.elapsed_seconds])
  return Object.assign(server, { answer, focusEvents })
}

/** Loads the app on this device. Let the last page's flush end first, since only a real reload would cut it off. */
async function openDevice() {
  stop()
  const core = await openPage()
  await core.claimAccountOwner(sessionOf('student'))
  const [engine, merge, timer, finish, native, actions, database, store] = await Promise.all([
    import('./studyEngine'),
    import('./merge'),
    import('../timer/timerActions'),
    import('../timer/finishPhase'),
    import('../timer/nativeReports'),
    import('../store/studyActions'),
    import('../device/studyDatabase'),
    import('../store/studyStore'),
  ])
  const client = new QueryClient()
  stop = engine.startStudyEngine(client)
  await live(1)
  const hear = async () => {
    void engine.syncStudyNow(client)
    await live(1)
  }
  const read = store.useStudyStore.getState
  const { shownTimer } = store
  return { ...core, ...merge, ...timer, ...finish, ...native, ...actions, ...database, shownTimer, hear, read }
}

/** The device misses these minutes altogether, and then has a few ticks. */
async function sleep(minutes: number) {
  vi.setSystemTime(Date.now() + 60_000 * minutes)
  await live(3)
}

/** By then a device that has woken without a network acts alone. */
const untilItActsAlone = () => live(8)

async function startAndGoOffline(mode: TimerState['mode']) {
  const server = openServer()
  const device = await openDevice()
  await device.setTimerMode(mode)
  await device.startTimer()
  await live(1)
  server.isReachable = false
  return { server, device }
}

const start = ['focus.start', undefined]

test.each([
  { role: 'began', wakesAfter: 0 },
  { role: 'began', wakesAfter: 6 },
  { role: 'only saw', wakesAfter: 0 },
])('a round that was paused elsewhere is not booked by a device that sleeps: %o', async ({ role, wakesAfter }) => {
  const server = openServer()
  if (role === 'only saw') server.record.active_session = sessionOfRound('round')
  const device = await openDevice()
  await device.startTimer()
  await live(1)
  server.record.active_session = sessionOfRound(device.read().timer.sessionId, {
    status: 'paused',
    elapsed_seconds: 600,
  })
  server.isReachable = !wakesAfter
  await sleep(60)
  await live(wakesAfter)
  server.isReachable = true
  await live(3)
  expect(device.read()).toMatchObject({ timer: { status: 'paused', elapsedSeconds: 600 }, sessions: [] })
})

test.each(['pomodoro', 'stopwatch'] as const)(
  'a %s that was paused elsewhere gains no minutes on a device that wakes long before its network',
  async mode => {
    const { server, device } = await startAndGoOffline(mode)
    const paused = sessionOfRound(device.read().timer.sessionId, { mode, status: 'paused', elapsed_seconds: 600 })
    await sleep(60)
    await untilItActsAlone()
    expect(device.read().timer.status).not.toBe('running')
    server.record.active_session = paused
    server.isReachable = true
    await device.hear()
    expect(server.focusEvents()).toEqual([start])
    expect(device.read()).toMatchObject({ timer: { status: 'paused', elapsedSeconds: 600 }, sessions: [] })
  },
)

test.each([
  { where: 'it stands at an old pause', pauseAfter: 10, elsewhere: { status: 'paused', elapsed_seconds: 2400 } },
  { where: 'it has missed a check-in', pauseAfter: 0, elsewhere: { checked_blocks: 1, elapsed_seconds: 5400 } },
])('minutes studied elsewhere count, although a device without a network ends the round where $where', async round => {
  const { pauseAfter, elsewhere } = round
  const server = openServer()
  const device = await openDevice()
  await device.setTimerMode('stopwatch')
  await device.startTimer()
  await live(1)
  if (pauseAfter) {
    await sleep(pauseAfter)
    await device.pauseTimer()
    await live(1)
  }
  server.isReachable = false
  await sleep(90 - pauseAfter)
  await untilItActsAlone()
  await device.endRound()
  const { sessionId } = device.read().sessions.map(({ id }) => ({ sessionId: id }))[0]!
  server.record.active_session = sessionOfRound(sessionId, { ...stopwatch, ...elsewhere })
  server.isReachable = true
  await device.hear()
  const seconds = expect.closeTo(elsewhere.elapsed_seconds, -1)
  expect(server.focusEvents().at(-1)).toEqual(['focus.complete', seconds])
  expect(device.read().sessions).toMatchObject([{ elapsedSeconds: seconds }])
})

test.each([false, true])(
  'an old pause that is resumed keeps what was studied elsewhere since; ended: %s',
  async isEnded => {
    const server = openServer()
    const device = await openDevice()
    await device.setTimerMode('stopwatch')
    await device.startTimer()
    await sleep(10)
    await device.pauseTimer()
    await live(1)
    const { sessionId } = device.read().timer
    server.isReachable = false
    await sleep(30)
    await device.startTimer()
    server.record.active_session = sessionOfRound(sessionId, { ...stopwatch, status: 'paused', elapsed_seconds: 2400 })
    server.record.timer_snapshot = undefined
    if (isEnded) await device.endRound()
    server.isReachable = true
    await device.hear()
    const seconds = expect.closeTo(2400, -1)
    expect(server.focusEvents().at(-1)).toEqual([isEnded ? 'focus.complete' : 'focus.resume', seconds])
    if (isEnded) expect(device.read().sessions).toMatchObject([{ elapsedSeconds: seconds }])
    else expect(device.read().timer).toMatchObject({ status: 'running', elapsedSeconds: seconds })
  },
)

test('an answer to a check-in that comes hours too late goes on from there', async () => {
  const { device } = await startAndGoOffline('stopwatch')
  await sleep(90)
  const answering = device.confirmCheckin()
  await untilItActsAlone()
  await answering
  expect(device.read().timer).toMatchObject({ status: 'running', elapsedSeconds: 3000, checkedBlocks: 1 })
})

test.each([
  ['began', [{ elapsedSeconds: 1500 }]],
  ['resumed', [{ elapsedSeconds: 1500 }]],
  ['only saw', []],
])('without the server, a round ends by itself only where it is at home: the device %s it', async (role, sessions) => {
  const server = openServer()
  if (role !== 'began') {
    const status = role === 'resumed' ? 'paused' : 'running'
    server.record.active_session = sessionOfRound('round', { status, ends_at: '2026-03-25T08:25:00.000Z' })
  }
  await (await openDevice()).startTimer()
  await live(1)
  server.isReachable = false
  const device = await openDevice()
  await sleep(36)
  await untilItActsAlone()
  expect(device.read().sessions).toMatchObject(sessions)

  server.isReachable = true
  window.dispatchEvent(new Event('online'))
  await live(3)
  expect(server.focusEvents().filter(([type]) => type === 'focus.complete')).toEqual([['focus.complete', 1500]])
})

test('a device that only sees a round run out leaves the other one some minutes to be heard', async () => {
  const server = openServer()
  server.record.active_session = sessionOfRound('round')
  const device = await openDevice()
  await sleep(26)
  expect(device.read()).toMatchObject({ timer: { status: 'running' }, sessions: [] })

  // The phone had paused the round without a network.
  const ends_at = new Date(Date.now() + 240_000).toISOString()
  const timer_snapshot = { sessionId: 'round', status: 'running', updatedAt: Date.now() }
  server.record = { active_session: sessionOfRound('round', { elapsed_seconds: 1260, ends_at }), timer_snapshot }
  await device.hear()
  expect(device.read().timer).toMatchObject({ status: 'running', elapsedSeconds: 1260 })

  // This time nothing more is heard of it.
  await sleep(15)
  const completedAt = expect.stringMatching(ends_at.slice(0, 16))
  expect(device.read().sessions).toMatchObject([{ elapsedSeconds: 1500, completedAt }])
})

test('the pause button ends a round that has run out on a device that only saw it and has no network', async () => {
  const server = openServer()
  server.record.active_session = sessionOfRound('round')
  const device = await openDevice()
  server.isReachable = false
  await sleep(26)
  await device.pauseTimer()
  expect(device.shownTimer(device.read()).status).toBe('paused')
  await untilItActsAlone()
  await live(3)
  expect(device.read()).toMatchObject({ timer: { phase: 'short' }, sessions: [{ elapsedSeconds: 1500 }] })
})

test("a round that a slow clock dated too early is dated again by the server's clock, once", async () => {
  const server = openServer()
  const device = await openDevice()
  await device.startTimer()
  await live(1)
  const early = sessionOfRound(device.read().timer.sessionId, { elapsed_seconds: 1200 })
  const server_time = new Date(Date.now() + 1_200_000).toISOString()
  Object.assign(server.record, { active_session: early, server_time })
  await device.hear()
  expect(server.taken.findLast(({ type }) => type === 'focus.resume')).toMatchObject({
    occurred_at: server_time,
    payload: { elapsed_seconds: 1, at: server_time },
  })

  server.record.active_session = { ...early, checked_blocks: 0, book_label: 'زیست' }
  await device.hear()
  expect(server.focusEvents()).toEqual([start, ['focus.resume', 1]])
})

test.each([
  ['the device has seen them', 10, 0],
  ['only the server has', 0, 10],
])('a clock set back while the app is closed costs no minutes: %s', async (_, open, closed) => {
  const server = openServer()
  const device = await openDevice()
  await device.startTimer()
  await live(1)
  await sleep(open)
  stop()
  vi.setSystemTime(Date.now() + 60_000 * closed)
  // The server's clock is not set back.
  server.record.server_time = new Date().toISOString()
  server.record.active_session = sessionOfRound(device.read().timer.sessionId, { elapsed_seconds: 600 })
  vi.setSystemTime(Date.now() - 3_600_000)
  const { read } = await openDevice()
  await live(2)
  expect(read().timer).toMatchObject({ status: 'running', elapsedSeconds: expect.closeTo(600, -1) })
  expect(server.focusEvents()).toEqual([start])
})

test('a round ends at home although the server never answers', async () => {
  openServer()
  const device = await openDevice()
  await device.startTimer()
  await live(1)
  fakeServer(() => new Promise(() => {}))
  vi.setSystemTime(Date.now() + 1_499_000)
  await live(5)
  expect(device.read().sessions).toMatchObject([{ elapsedSeconds: 1500 }])
})

test('a round paused here in the evening and ended elsewhere in the morning counts for the evening', async () => {
  const server = openServer()
  const phone = await openDevice()
  await phone.startTimer()
  await live(600)
  await phone.pauseTimer()
  await live(1)
  const pausedAt = server.taken.find(({ type }) => type === 'focus.pause')?.occurred_at

  vi.stubGlobal('indexedDB', new IDBFactory())
  vi.setSystemTime(Date.now() + 12 * 3_600_000)
  const laptop = await openDevice()
  await laptop.endRound()
  await live(1)
  expect(laptop.read().sessions).toMatchObject([{ elapsedSeconds: expect.closeTo(600, -1), completedAt: pausedAt }])
  expect(server.taken.at(-2)).toMatchObject({ type: 'focus.complete', occurred_at: pausedAt })
})

const minutesAfter = (start: number, minutes: number) => new Date(start + 60_000 * minutes).toISOString()

test.each([
  ['after it, weeks later', 21 * 24 * 60, 1500],
  ['20 minutes into it', 20, 1200],
])(
  'a round begun offline on a device that then slept counts until the laptop began another one %s',
  async (_, minutes, seconds) => {
    const server = openServer()
    server.isReachable = false
    const device = await openDevice()
    const begunAt = Date.now()
    await device.startTimer()
    await live(1)
    stop()
    await sleep(minutes + 20)
    server.isReachable = true
    server.laterRound = sessionOfRound('laptop', { started_at: minutesAfter(begunAt, minutes) })
    const { read } = await openDevice()
    await live(15)
    expect(server.focusEvents()).toEqual([start, ['focus.complete', seconds]])
    const completedAt = expect.stringMatching(/^2026-03-25/)
    expect(read().sessions).toMatchObject([{ elapsedSeconds: seconds, completedAt }])
    expect(read().timer).toMatchObject({ sessionId: 'laptop', status: 'running' })
  },
)

test.each([
  { role: 'began offline', pausedAfter: 0, ends: [1200] },
  { role: 'began offline', pausedAfter: 10, ends: [expect.closeTo(600, -1)] },
  { role: 'began', pausedAfter: 0, ends: [1200] },
  { role: 'began', pausedAfter: 10, ends: [expect.closeTo(600, -1)] },
  { role: 'only saw', pausedAfter: 0, ends: [] },
])('a round that gives way to one begun elsewhere is booked once, by its own device: %o', async round => {
  const { role, pausedAfter, ends } = round
  const server = openServer()
  server.isReachable = role !== 'began offline'
  if (role === 'only saw') server.record.active_session = sessionOfRound('round')
  const device = await openDevice()
  const begunAt = Date.now()
  await device.startTimer()
  await live(1)
  server.isReachable = false
  await sleep(pausedAfter)
  if (pausedAfter) await device.pauseTimer()
  await sleep(22 - pausedAfter)
  server.laterRound = sessionOfRound('laptop', { started_at: minutesAfter(begunAt, 20), elapsed_seconds: 120 })
  server.isReachable = true
  await device.hear()
  await device.hear()
  expect(device.read()).toMatchObject({ timer: { sessionId: 'laptop', status: 'running' }, pendingCount: 0 })
  const completions = server.taken.filter(({ type }) => type === 'focus.complete')
  expect(completions.map(({ payload }) => payload.elapsed_seconds)).toEqual(ends)
  const endedAt = ends.map(() => begunAt + 60_000 * (pausedAfter || 20))
  expect(completions.map(({ occurred_at }) => Date.parse(occurred_at))).toEqual(
    endedAt.map(time => expect.closeTo(time, -5)),
  )
})

test('a round books nothing after a pause elsewhere, although its device never heard that the start had arrived', async () => {
  const server = openServer()
  const device = await openDevice()
  server.isMute = true
  await device.startTimer()
  await live(1)
  const id = device.read().timer.sessionId
  expect(server.record.active_session).toMatchObject({ id })
  server.record.active_session = sessionOfRound(id, { status: 'paused', elapsed_seconds: 600 })
  server.isMute = false
  await sleep(60)
  expect(device.read()).toMatchObject({ timer: { status: 'paused', elapsedSeconds: 600 }, sessions: [] })
})

test('a pause for a missed check-in is not sent if the student confirmed it elsewhere', async () => {
  const { server, device } = await startAndGoOffline('stopwatch')
  await sleep(90)
  await untilItActsAlone()
  expect(device.read().timer).toMatchObject({ status: 'paused', elapsedSeconds: 3000 })

  const confirmed = { ...stopwatch, checked_blocks: 1, elapsed_seconds: 5400 }
  server.record.active_session = sessionOfRound(device.read().timer.sessionId, confirmed)
  server.isReachable = true
  await device.hear()
  expect(server.focusEvents()).toEqual([start])
  expect(device.read()).toMatchObject({ timer: { status: 'running', elapsedSeconds: 5400 }, pendingCount: 0 })
})

test('minutes after a check-in that was confirmed elsewhere count, although the student ends the round at once', async () => {
  const server = openServer()
  const device = await openDevice()
  await device.setTimerMode('stopwatch')
  await device.startTimer()
  await live(1)
  const confirmed = { ...stopwatch, checked_blocks: 1, elapsed_seconds: 4200 }
  server.record.active_session = sessionOfRound(device.read().timer.sessionId, confirmed)

  vi.setSystemTime(Date.now() + 70 * 60_000)
  document.dispatchEvent(new Event('visibilitychange'))
  const ending = device.endRound()
  expect(device.shownTimer(device.read()).status).toBe('paused')
  await live(1)
  await ending
  expect(device.read().sessions).toMatchObject([{ elapsedSeconds: expect.closeTo(4200, -1) }])
})

test.each([{ failedWrites: 0 }, { failedWrites: 1 }])(
  'a check-in confirmed offline holds against the pause of a device that could not know of it: %o',
  async ({ failedWrites }) => {
    const { server, device } = await startAndGoOffline('stopwatch')
    await sleep(51)
    await device.confirmCheckin()
    await sleep(39)

    const { sessionId } = device.read().timer
    const missed = { ...stopwatch, status: 'paused', elapsed_seconds: 3000 }
    server.record.active_session = sessionOfRound(sessionId, missed)
    server.record.timer_snapshot = { sessionId, status: 'paused', elapsedSeconds: 3000, checkinMissed: true }
    server.isReachable = true
    const { put } = IDBObjectStore.prototype
    let failures = failedWrites
    const writing = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
      this: IDBObjectStore,
      ...values
    ) {
      if (values[0].type === 'focus.resume' && failures-- > 0) throw new DOMException('The connection is lost')
      return put.apply(this, values)
    })
    await device.hear()
    writing.mockRestore()
    if (failedWrites) expect(failures).toBeLessThan(0)
    expect(device.read().timer.status).toBe('running')
    expect(server.record.active_session).toMatchObject({ status: 'running', elapsed_seconds: expect.closeTo(5405, -1) })
  },
)

test('a check-in that was confirmed by resuming is not missed on the device that takes the round over', async () => {
  const server = openServer()
  server.record = {
    active_session: sessionOfRound('round', { ...stopwatch, elapsed_seconds: 4000 }),
    timer_snapshot: { sessionId: 'round', status: 'running', checkedBlocks: 1 },
  }
  const device = await openDevice()
  await live(3)
  expect(device.read().timer).toMatchObject({ status: 'running', checkedBlocks: 1 })
})

test.each<[string, Partial<TimerState>, Partial<TimerState>]>([
  [
    'an older snapshot of the break',
    { phase: 'short', updatedAt: Date.parse('2026-03-25T07:59:00Z') },
    { phase: 'short' },
  ],
  [
    'the snapshot of a break of yesterday',
    { phase: 'short', updatedAt: Date.parse('2026-03-24T18:00:00Z') },
    { phase: 'focus' },
  ],
  ['a newer snapshot of the round', { status: 'paused', updatedAt: 9e12 }, { phase: 'focus' }],
])('a round that the server has closed is over, also beside %s', async (_, snapshot, expected) => {
  const server = openServer()
  server.record.active_session = sessionOfRound('round')
  const device = await openDevice()
  server.record = { timer_snapshot: { sessionId: 'round', ...snapshot } }
  await device.hear()
  expect(device.read().timer).toMatchObject({ status: 'idle', ...expected })
})

test('ending a round that is already stored still stores the idle timer', async () => {
  openServer().isReachable = false
  const device = await openDevice()
  await device.startTimer()
  const running = device.read().timer
  await device.endRound()
  await device.storeTimer({ ...running, updatedAt: Date.now() + 5000 })
  await device.endRound()
  expect(await device.loadOfflineState()).toMatchObject({ timer: { status: 'idle' }, sessions: { length: 1 } })
})

test('a round that was reset elsewhere does not stay in the figures', async () => {
  const { server, device } = await startAndGoOffline('pomodoro')
  await sleep(26)
  await untilItActsAlone()
  server.record = { days: [{ date: '2026-03-25', focus_seconds: 0 }] }
  server.isReachable = true
  await device.hear()
  expect((await device.loadOfflineState())?.sessions).toMatchObject([{ elapsedSeconds: 0, rounds: 0 }])
})

test.each([
  { isStartKnown: true, isTaken: true },
  { isStartKnown: true, isTaken: false },
  { isStartKnown: false, isTaken: true },
  { isStartKnown: false, isTaken: false },
])('an unacknowledged round counts once: %o', async ({ isStartKnown, isTaken }) => {
  const server = openServer()
  const device = await openDevice()
  server.isReachable = isStartKnown
  await device.startTimer()
  await live(1)
  server.isReachable = false
  await sleep(26)
  await untilItActsAlone()
  if (isTaken) server.record = { today: { focus_seconds: 1500 }, timer_snapshot: device.read().timer }
  const record = bootstrapSchema.parse(server.answer())
  const { sessions } = (await device.applyBootstrap(record))!
  expect(todayFocus(sessions, record.today, '2026-03-25').focus_seconds).toBe(1500)
})

test("settings changed on a new device are laid over the account's", async () => {
  const server = openServer()
  const preferences = {
    focus_minutes: 50,
    countdown_minutes: 30,
    presence_enabled: false,
    subject_colors: { a: '#111' },
  }
  Object.assign(server, { record: { preferences }, isReachable: false })
  const first = await openDevice()
  await first.setTimerMode('countdown')
  await first.savePreferences({ ...first.read().preferences, subject_colors: { b: '#222' } })
  await live(0.5)
  server.isReachable = true
  const device = await openDevice()
  await live(1)

  const expected = { ...preferences, timer_mode: 'countdown', subject_colors: { a: '#111', b: '#222' } }
  expect(server.record.preferences).toMatchObject(expected)
  expect(device.read()).toMatchObject({ preferences: expected, timer: { durationSeconds: 1800 }, pendingCount: 0 })
})

test('settings that were changed on two devices are kept from both', async () => {
  const server = openServer()
  const device = await openDevice()
  server.isReachable = false
  await device.savePreferences({ ...device.read().preferences, alert_vibrate: false })
  await live(0.5)
  server.record.preferences = { focus_minutes: 50, updated_at: new Date().toISOString() }
  server.isReachable = true
  await sleep(5)
  await device.hear()
  const expected = { alert_vibrate: false, focus_minutes: 50 }
  expect(server.record.preferences).toMatchObject(expected)
  expect(device.read()).toMatchObject({ preferences: expected, timer: { durationSeconds: 3000 }, pendingCount: 0 })
})

test('a setting that the server does not keep is sent four times, not for ever', async () => {
  const server = openServer()
  const device = await openDevice()
  // It dates the settings when they arrive, and doesn't know this one.
  const get = () => ({ updated_at: new Date(Date.now() + 1000 * server.taken.length).toISOString() })
  Object.defineProperty(server.record, 'preferences', { get, set: () => {}, enumerable: true })
  await device.savePreferences({ ...device.read().preferences, alert_vibrate: false })
  await live(20)
  expect(server.taken.filter(({ type }) => type === 'preferences.update')).toHaveLength(4)
  expect(device.read()).toMatchObject({ preferences: { alert_vibrate: true }, pendingCount: 0 })
})

test('a mode that another device has already put into the settings can still be chosen for the timer', async () => {
  const server = openServer()
  const device = await openDevice()
  server.isReachable = false
  await device.setTimerTarget(null)
  server.record.preferences = { timer_mode: 'stopwatch', updated_at: new Date().toISOString() }
  server.isReachable = true
  await device.hear()
  expect(device.read()).toMatchObject({ preferences: { timer_mode: 'stopwatch' }, timer: { mode: 'pomodoro' } })
  await device.setTimerMode('stopwatch')
  await live(1)
  expect([device.read().timer.mode, server.record.timer_snapshot]).toMatchObject(['stopwatch', { mode: 'stopwatch' }])
})

test('what two devices have changed in the look is worn together, also after a few seconds without a network', async () => {
  const server = openServer()
  const device = await openDevice()
  const { avatar } = device.read().preferences
  server.isReachable = false
  await device.saveStudyAvatar({ ...avatar, hair: 'curls', widgets: { shelf: 'fish' } })
  await live(2)
  const elsewhere = { glasses: 'round', window: true, background: 'forest' } as const
  server.record.preferences = { avatar: { ...avatar, ...elsewhere, widgets: { ceiling: 'lights' } } }
  const savedElsewhereAt = new Date().toISOString()
  server.isReachable = true
  await device.hear()
  await live(2)
  const expected = { ...avatar, ...elsewhere, hair: 'curls', widgets: { shelf: 'fish', ceiling: 'lights' } }
  expect(server.record.preferences).toEqual({ avatar: expected })
  // Of two looks the server keeps the later one.
  expect(server.taken.at(-1)!.occurred_at > savedElsewhereAt).toBe(true)
  expect(device.read()).toMatchObject({ preferences: { avatar: expected }, pendingCount: 0 })
})

test('the outbox keeps its order over a reload on a device whose clock is slow', async () => {
  const server = openServer()
  server.record.preferences = { updated_at: '2026-03-25T09:00:00.000Z' }
  const first = await openDevice()
  server.isReachable = false
  await first.setTimerMode('countdown')
  await first.startTimer()
  await live(0.5)
  const device = await openDevice()
  await sleep(46)
  server.isReachable = true
  await device.hear()
  expect(server.focusEvents()).toEqual([start, ['focus.complete', 2700]])
})

test.each([
  ['is still running', { elapsed_seconds: 1500 }, true],
  ['was paused elsewhere', { status: 'paused', elapsed_seconds: 600 }, false],
])("the native timer's end counts only if the server agrees: the round %s", async (_, session, isValid) => {
  const server = openServer()
  const device = await openDevice()
  await device.startTimer()
  await live(1)
  stop()
  const { sessionId, endsAt } = device.read().timer
  vi.setSystemTime(Date.now() + 3_600_000)
  server.record.active_session = sessionOfRound(sessionId, session)
  const payload = { elapsed_seconds: 1500 }
  const end = { id: 'n', device_id: '', type: 'focus.complete', entity_id: sessionId!, occurred_at: endsAt!, payload }
  const hearServer = async () => {
    device.read().replaceOffline((await device.applyBootstrap(bootstrapSchema.parse(server.answer())))!)
    return true
  }
  expect(await device.isNativeReportValid({ state: null, events: [{ ...end, createdAt: 0 }] }, hearServer)).toBe(
    isValid,
  )
})

test.each([
  { fill: fillDevice, isReachable: true, when: 'the phone is online' },
  { fill: fillDevice, isReachable: false, when: 'there is room, also after the app was closed' },
  { fill: fillDeviceUp, isReachable: true, when: 'the phone is online, though it can read nothing' },
  { fill: fillDeviceUp, isReachable: false, when: 'there is room, though the phone could read nothing' },
])('an evening on a full phone reaches the server as soon as $when', async ({ fill, isReachable }) => {
  const server = openServer()
  const first = await openDevice()
  const task = await first.saveTask(taskToDraft(testTask('زیست')))
  await live(1)
  server.taken.length = 0
  const makeRoom = fill()
  server.isReachable = isReachable
  await first.startTimer()
  await live(1)
  await sleep(26)
  await untilItActsAlone()
  await first.changeTask(task, () => ({ isCompleted: true }))
  await live(1)
  const hasArrived = () => {
    expect(server.focusEvents()).toEqual([start, ['focus.complete', 1500]])
    expect(server.taken.findLast(({ type }) => type === 'task.upsert')?.payload).toMatchObject({ is_completed: true })
  }
  if (isReachable) hasArrived()

  const device = await openDevice()
  const expected = { tasks: [{ is_completed: true }], sessions: [{ elapsedSeconds: 1500 }], timer: { phase: 'short' } }
  expect(device.read()).toMatchObject(expected)
  makeRoom()
  await live(11)
  expect(storedKeys('study.spare-row.')).toEqual([])
  expect(await device.loadOfflineState()).toMatchObject(expected)
  server.isReachable = true
  await device.hear()
  hasArrived()
  expect(device.read().pendingCount).toBe(0)
})

test('what was unsent when nothing could be read any more outlives what the server sends meanwhile', async () => {
  const server = openServer()
  const first = await openDevice()
  const task = await first.saveTask(taskToDraft(testTask('زیست')))
  await live(1)
  server.isReachable = false
  await first.changeTask(task, () => ({ isCompleted: true }))
  await live(1)
  const makeRoom = fillDeviceUp()
  server.isReachable = true
  const device = await openDevice()
  await device.startTimer()
  await live(1)
  expect(device.read()).toMatchObject({ tasks: [{ is_completed: false }], timer: { status: 'running' } })
  makeRoom()
  await live(12)
  const expected = { tasks: [{ is_completed: true }], timer: { status: 'running' }, pendingCount: 0 }
  expect(device.read()).toMatchObject(expected)
  expect(await device.loadOfflineState()).toMatchObject(expected)
  expect(server.record.tasks).toMatchObject([{ is_completed: true }])
})

test('an open window goes on showing the tasks that its phone can no longer read', async () => {
  const server = openServer()
  const device = await openDevice()
  await device.saveTask(taskToDraft(testTask('زیست')))
  await live(1)
  server.isReachable = false
  onTestFinished(fillDeviceUp())
  await device.startTimer()
  document.dispatchEvent(new Event('visibilitychange'))
  await live(1)
  expect(device.read()).toMatchObject({ tasks: [{ title: 'زیست' }], timer: { status: 'running' } })
})

test.each([
  ['refuses writes', fillDevice],
  ['can not even be read', fillDeviceUp],
])('what a full phone that %s has kept aside stays out of a database that a sign-out empties', async (_, fill) => {
  openServer().isReachable = false
  const device = await openDevice()
  const makeRoom = fill()
  await device.startTimer()
  expect(await device.readOutbox()).not.toEqual([])
  makeRoom()
  // A part of the app that has to forget something is still being fetched.
  device.registerWipeHook(() => live(11))
  await device.wipeLocalData()
  expect(await device.readOutbox()).toEqual([])
})
