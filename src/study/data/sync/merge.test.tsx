import { deleteDB } from 'idb'
import { beforeAll, beforeEach, describe, expect, test } from 'vitest'
import { defaultAvatar } from '@/avatar/data/avatar'
import { dayMs } from '@/core/time/durations'
import { readKeptHistory } from '../days/keptHistory'
import { bootstrapSchema, syncResultSchema } from '../records/replies'
import type { StudyTask } from '../records/tasks'
import { createIdleTimer, type TimerState } from '../records/timer'
import { openTestWindow } from '../store/testWindow'
import { mergeTimer } from './mergeTimer'

const noBook = { bookId: null, bookRef: null, bookLabel: null, topicId: null, topicLabel: null }
const taskDraft = { ...noBook, title: 'مرور', priority: 'med' as const, estimatedPomodoros: 1 }
const routineDraft = {
  ...noBook,
  title: 'لغت',
  weekdays: 127,
  startDate: '2026-03-01',
  endDate: null,
  startTime: null,
  remindBeforeMinutes: null,
  estimatedPomodoros: 1,
  metrics: [],
  isActive: true,
}
const serverTime = '2026-03-25T08:00:00.000Z'
const empty = { preferences: {}, today: {}, server_time: serverTime }

// The modules are read once, so that no test waits for it.
beforeAll(openTestWindow)
beforeEach(() => deleteDB('orvane-study'))

test('the server’s record replaces the local one but for what it has not heard of', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const save = (id: string) => page.saveTask({ ...taskDraft, id })
  const known = [await save('kept'), await save('edited'), await save('deleted'), await save('gone')]
  const routines = [await page.saveRoutine(routineDraft), await page.saveRoutine({ ...routineDraft, title: 'شعر' })]
  const sent = await page.readOutbox()

  // While the server answers, the student goes on.
  await page.saveTask({ ...taskDraft, id: 'edited', title: 'مرور دوباره' })
  await page.deleteTask('deleted')
  await page.deleteRoutine(routines[0]!.id)
  await save('new')

  const answered = known.slice(0, 3).map((task): StudyTask => ({ ...task, book_label: 'فیزیک' }))
  const reply = syncResultSchema.parse({
    ...empty,
    tasks: answered,
    routines,
    acked_event_ids: sent.map(event => event.id),
  })
  const merged = (await page.applySyncResult(reply))!
  expect(Object.fromEntries(merged.tasks.map(task => [task.id, [task.title, task.book_label]]))).toEqual({
    kept: ['مرور', 'فیزیک'],
    edited: ['مرور دوباره', 'فیزیک'],
    new: ['مرور', null],
  })
  expect(merged.routines).toEqual([routines[1]])
  expect(merged.pendingCount).toBe(4)
})

const laterBy = (ms: number) => new Date(Date.parse(serverTime) + ms).toISOString()

test.each([
  ['overwritten by a device that did not know it is sent again', 0, -60_000, true],
  ['still on its way to the server while another device changed the task is sent again', 20_000, 10_000, true],
  ['taken back on another device stays so, although something else has changed with it', 0, 60_000, false],
])('a tick that was %s', async (_, takenMs, elsewhereMs, isKept) => {
  const page = await openTestWindow()
  await page.hydrating
  const open = await page.saveTask(taskDraft)
  await page.applyBootstrap(bootstrapSchema.parse(empty))
  await page.changeTask(open, () => ({ isCompleted: true }))
  const acked_event_ids = (await page.readOutbox()).map(event => event.id)
  const tasks = page.read().tasks
  const taken = { ...empty, server_time: laterBy(takenMs) }
  expect(await page.applySyncResult(syncResultSchema.parse({ ...taken, tasks, acked_event_ids }))).toMatchObject({
    tasks: [{ is_completed: true }],
    pendingCount: 0,
  })
  const elsewhere = { estimated_pomodoros: 2, client_updated_at: laterBy(elsewhereMs) }
  // The student may have closed the app right after the tap.
  const later = await openTestWindow()
  const merged = await later.applyBootstrap(bootstrapSchema.parse({ ...taken, tasks: [{ ...open, ...elsewhere }] }))
  expect(merged).toMatchObject({
    tasks: [{ estimated_pomodoros: 2, is_completed: isKept }],
    pendingCount: isKept ? 1 : 0,
  })
})

test('a tick whose answer comes after a newer response is sent again too if it was overwritten', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const open = await page.saveTask(taskDraft)
  const outboxIds = async () => (await page.readOutbox()).map(event => event.id)
  const answer = (ms: number, tasks: StudyTask[], acked_event_ids: string[]) =>
    page.applySyncResult(syncResultSchema.parse({ ...empty, server_time: laterBy(ms), tasks, acked_event_ids }))
  await answer(0, [open], await outboxIds())
  await page.changeTask(open, () => ({ isCompleted: true }))
  const tick = await outboxIds()
  const { tasks } = page.read()
  await answer(9000, tasks, [])
  await answer(8000, tasks, tick)
  expect(await outboxIds()).toEqual([])
  const elsewhere = { ...open, estimated_pomodoros: 2, client_updated_at: laterBy(7000) }
  expect(await answer(9500, [elsewhere], [])).toMatchObject({
    tasks: [{ estimated_pomodoros: 2, is_completed: true }],
    pendingCount: 1,
  })
})

test('a date that was chosen twice is sent again too, when a newer reply has come before its answer', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const outboxIds = async () => (await page.readOutbox()).map(event => event.id)
  const answer = async (ms: number, tasks: StudyTask[], acked_event_ids: string[]) => {
    const reply = { ...empty, server_time: laterBy(ms), tasks, acked_event_ids }
    const merged = (await page.applySyncResult(syncResultSchema.parse(reply)))!
    page.read().replaceOffline(merged)
    return merged.tasks[0]
  }
  const task = await page.saveTask({ ...taskDraft, dueDate: null })
  await answer(0, [{ ...task, client_updated_at: serverTime }], await outboxIds())
  for (const dueDate of ['2026-03-27', '2026-03-28']) await page.changeTask(task, () => ({ dueDate }))
  const sent = await outboxIds()
  const { tasks } = page.read()
  await answer(9000, tasks, [])
  // The server may acknowledge events in any order.
  await answer(8000, tasks, sent.toReversed())
  const elsewhere = { ...task, title: 'مرور دوباره', client_updated_at: laterBy(7000) }
  expect(await answer(9500, [elsewhere], [])).toMatchObject({ title: 'مرور دوباره', due_date: '2026-03-28' })
  // It is queued once, however often the server is heard meanwhile.
  const { length } = await outboxIds()
  await answer(9600, [elsewhere], [])
  expect(await outboxIds()).toHaveLength(length)
})

test('a colour is sent again if it was overwritten by a device that chose another one', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const hear = (ms: number, preferences: object, acked_event_ids: string[] = []) =>
    page.applySyncResult(syncResultSchema.parse({ ...empty, server_time: laterBy(ms), preferences, acked_event_ids }))
  await hear(0, {})
  await page.savePreferences({ ...page.read().preferences, subject_colors: { bio: '#111111' } })
  const acked = (await page.readOutbox()).map(event => event.id)
  await hear(9000, { subject_colors: { bio: '#111111' }, updated_at: laterBy(1000) }, acked)
  const merged = await hear(9500, { subject_colors: { chem: '#222222' }, updated_at: laterBy(2000) })
  expect(merged?.preferences?.subject_colors).toEqual({ bio: '#111111', chem: '#222222' })
  expect((await page.readOutbox()).at(0)?.payload.subject_colors).toEqual({ bio: '#111111', chem: '#222222' })
})

test('a tick that is taken back here while it is on its way stays taken back', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const open = await page.saveTask(taskDraft)
  await page.applyBootstrap(bootstrapSchema.parse(empty))
  const ticked = { ...open, is_completed: true, client_updated_at: laterBy(1000) }
  await page.changeTask(open, () => ({ isCompleted: true }))
  const first = (await page.readOutbox()).map(event => event.id)
  await page.changeTask(open, () => ({ isCompleted: false }))
  const taken = { ...empty, server_time: laterBy(9000), tasks: [ticked], acked_event_ids: first }
  await page.applySyncResult(syncResultSchema.parse(taken))
  const [untick] = await page.readOutbox()
  const undone = { ...open, client_updated_at: laterBy(2000) }
  const merged = await page.applySyncResult(
    syncResultSchema.parse({ ...empty, server_time: laterBy(9500), tasks: [undone], acked_event_ids: [untick!.id] }),
  )
  expect(merged).toMatchObject({ tasks: [{ is_completed: false }], pendingCount: 0 })
})

test.each([
  ['ahead, just after a response', -dayMs, false],
  ['ahead, without a network', -dayMs, true],
  ['slow', dayMs, false],
])('a change is dated by what its device has heard, although the clock is %s', async (_, serverMs, isOffline) => {
  const page = await openTestWindow()
  await page.hydrating
  const open = await page.saveTask(taskDraft)
  const heardAt = Date.now() + serverMs
  const answer = (at: number) => {
    const server_time = new Date(at).toISOString()
    return bootstrapSchema.parse({ ...empty, tasks: [{ ...open, client_updated_at: serverTime }], server_time })
  }
  page.read().replaceOffline((await page.applyBootstrap(answer(heardAt), isOffline ? 0 : Date.now()))!)
  await page.changeTask(open, () => ({ isCompleted: true }))
  if (isOffline) await page.applyBootstrap(answer(heardAt + 5000))
  const { occurred_at } = (await page.readOutbox()).at(-1)!
  expect(Date.parse(occurred_at) - heardAt).toBeGreaterThan(0)
  expect(Date.parse(occurred_at) - heardAt).toBeLessThan(6000)
  await page.deleteTask(open.id)
  const deletion = (await page.readOutbox()).at(-1)!
  expect(Date.parse(deletion.occurred_at) - Date.parse(occurred_at)).toBeGreaterThan(0)
})

test('a tick that the server refuses, because another device was later, is laid over that version', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const open = await page.saveTask(taskDraft)
  await page.changeTask(open, () => ({ isCompleted: true }))
  const acked_event_ids = (await page.readOutbox()).map(event => event.id)
  const elsewhere = { estimated_pomodoros: 2, client_updated_at: new Date(Date.now() + 1000).toISOString() }
  const reply = { ...empty, tasks: [{ ...open, ...elsewhere }], acked_event_ids }
  expect(await page.applySyncResult(syncResultSchema.parse(reply))).toMatchObject({
    tasks: [{ estimated_pomodoros: 2, is_completed: true }],
    pendingCount: 1,
  })
})

test('what a window remembers of its last merge is still what the device holds', async () => {
  const [here, there] = [await openTestWindow(), await openTestWindow()]
  await Promise.all([here.hydrating, there.hydrating])
  const inOrder = (tasks: StudyTask[]) => tasks.toSorted((a, b) => (a.id < b.id ? -1 : 1))
  const record = (titles: Record<string, string>) =>
    Object.entries(titles).map(([id, title]) => ({ ...known[0]!, id, title }))
  const known = [await here.saveTask({ ...taskDraft, id: 'a' })]

  /** The server takes every event, and answers these tasks. */
  async function sync(page: typeof here, titles: Record<string, string>) {
    const acked_event_ids = (await page.readOutbox()).map(event => event.id)
    const merged = await page.applySyncResult(
      syncResultSchema.parse({ ...empty, tasks: record(titles), acked_event_ids }),
    )
    const stored = await (await openTestWindow()).loadOfflineState()
    expect(inOrder(merged!.tasks)).toEqual(inOrder(stored!.tasks))
    expect(merged!.sessions).toEqual(stored!.sessions)
    expect(Object.fromEntries(merged!.tasks.map(task => [task.id, task.title]))).toEqual(titles)
  }

  await sync(here, { a: 'یک', b: 'دو', c: 'سه' })
  // Another window changes, adds and deletes, and the server does not accept all of it.
  await there.saveTask({ ...taskDraft, id: 'a', title: 'دیگر' })
  await there.saveTask({ ...taskDraft, id: 'd' })
  await there.deleteTask('b')
  await there.startTimer()
  await there.endRound()
  await sync(here, { a: 'یک', b: 'دو', c: 'سه' })
  await sync(there, { a: 'پنج', c: 'سه' })
  await there.saveTask({ ...taskDraft, id: 'c', title: 'نو' })
  await sync(here, { a: 'پنج', c: 'نو' })
})

test('a round counts as known to the server once its event is acknowledged', async () => {
  const page = await openTestWindow()
  await page.hydrating
  await page.startTimer()
  await page.endRound()
  const events = await page.readOutbox()
  const open = {
    id: events[0]!.entity_id,
    status: 'running',
    planned_seconds: 1500,
    elapsed_seconds: 0,
    started_at: '',
  }
  const reply = (ids: string[], active_session: object | null = null) =>
    syncResultSchema.parse({ ...empty, active_session, acked_event_ids: ids })
  const [start, ...rest] = events.map(event => event.id)
  expect((await page.applySyncResult(reply([start!], open)))?.pendingCount).toBe(rest.length)
  expect((await page.loadOfflineState())?.sessions).toMatchObject([{ synced: false }])
  expect(await page.applySyncResult(reply(rest))).toMatchObject({ sessions: [{ synced: true }], pendingCount: 0 })
})

test('the whole history is kept for a start without a network', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const days = Array.from({ length: 400 }, (_, index) => ({ date: `day ${index}`, focus_seconds: 60, lit: true }))
  await page.applySyncResult(syncResultSchema.parse({ ...empty, days, ever_focused: true }))
  expect(readKeptHistory()).toEqual({ days, everFocused: true })
})

test('unsent settings and an unsent look win, each for itself', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const { avatar } = page.read().preferences
  await page.saveStudyAvatar({ ...avatar, skin: 4 })
  const reply = bootstrapSchema.parse({ ...empty, preferences: { focus_minutes: 40, avatar: { ...avatar, skin: 0 } } })
  expect((await page.applyBootstrap(reply))?.preferences).toMatchObject({ focus_minutes: 40, avatar: { skin: 4 } })

  await page.savePreferences({ ...page.read().preferences, focus_minutes: 50 })
  expect((await page.applyBootstrap(reply))?.preferences).toMatchObject({ focus_minutes: 50, avatar: { skin: 4 } })
})

test('an unsent look follows what another device puts into the room and takes away again', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const { avatar } = page.read().preferences
  await page.saveStudyAvatar({ ...avatar, widgets: { shelf: 'fish' } })
  for (const widgets of [{ ceiling: 'lights' }, {}]) {
    const reply = bootstrapSchema.parse({ ...empty, preferences: { avatar: { ...avatar, widgets } } })
    expect((await page.applyBootstrap(reply))?.preferences?.avatar.widgets).toEqual({ shelf: 'fish', ...widgets })
  }
})

test('a stored look that this version does not know leaves everything else readable', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const task = await page.saveTask(taskDraft)
  const newer = { ...page.read().preferences, focus_minutes: 40, avatar: { outfit: 'cape' } as never }
  const [event] = await page.readOutbox()
  await page.storePreferences(newer, event!)
  expect(await page.loadOfflineState()).toMatchObject({
    tasks: [task],
    preferences: { focus_minutes: 40, avatar: defaultAvatar },
  })
})

describe('the timer of a device whose clock is ten minutes fast', () => {
  const arrival = Date.parse(serverTime) + 600_000
  const iso = (seconds: number) => new Date(arrival + 1000 * seconds).toISOString()
  const round = {
    id: 'round',
    status: 'running',
    mode: 'stopwatch',
    planned_seconds: 14400,
    elapsed_seconds: 600,
    started_at: '2026-03-25T07:50:00.000Z',
  }
  const local = (fields: Partial<TimerState>): TimerState => ({
    ...createIdleTimer(),
    updatedAt: arrival - 5000,
    ...fields,
  })
  const merge = (timer: TimerState | null, session: object | null, snapshot?: Partial<TimerState>) =>
    mergeTimer(
      timer,
      bootstrapSchema.parse({ ...empty, active_session: session, timer_snapshot: snapshot ?? null }),
      arrival,
    )

  test('takes a round of another device over by its own clock', () => {
    const newer = { completedFocuses: 2, updatedAt: arrival }
    expect(merge(local({}), round, newer)).toMatchObject({
      sessionId: 'round',
      status: 'running',
      durationSeconds: 14400,
      elapsedSeconds: 600,
      segmentStartedAt: iso(0),
      endsAt: iso(13800),
      updatedAt: arrival,
      completedFocuses: 2,
    })
  })

  test.each([
    ['goes on there for ten more minutes', 600],
    ['ran out over night on a phone that sleeps', -36_000],
  ])('ends a round that %s when it ends there', (_, left) => {
    const ends_at = new Date(Date.parse(serverTime) + 1000 * left).toISOString()
    const elapsed_seconds = Math.min(1500, 1500 - left)
    const taken = merge(local({}), { ...round, mode: 'pomodoro', planned_seconds: 1500, elapsed_seconds, ends_at })
    expect(taken).toMatchObject({ elapsedSeconds: elapsed_seconds, endsAt: iso(left) })
  })

  test('keeps its own round beside the newer timer of a device whose clock is further ahead', () => {
    const ahead = { sessionId: null, status: 'idle' as const, updatedAt: arrival + 900_000 }
    const own = local({ sessionId: 'round', status: 'running' })
    expect(merge(own, round, ahead)).toBeNull()
    const changed = merge(own, round, { ...ahead, sessionId: 'round' })
    expect(merge(changed, round, { ...ahead, sessionId: 'round' })).toBeNull()
  })

  test.each<[string, Partial<TimerState>, object]>([
    ['its own round', { sessionId: 'round', status: 'running' }, round],
    ['the break after the round', { sessionId: 'round', status: 'running', phase: 'short' }, round],
    ['the next round when the last one is finished', { finalizedSessionId: 'round' }, round],
    ['an idle timer when the round is over elsewhere', {}, { ...round, status: 'cancelled' }],
  ])('keeps %s', (_, fields, session) => {
    expect(merge(local(fields), session)).toBeNull()
  })

  test('follows a pause made on another device', () => {
    const paused = merge(local({ sessionId: 'round', status: 'running' }), { ...round, status: 'paused' })
    expect(paused).toMatchObject({ status: 'paused', elapsedSeconds: 600, endsAt: null, segmentStartedAt: null })
  })
})
