/*
 * Runs the study actions in one or two simulated windows that share one database and compares what
 * a window's store shows with what the database and the outbox hold. `openTestWindow` gives a
 * window with its own store, and a test waits for `hydrating` before it acts, unless it is about a
 * window that can't load yet. `read` returns the store, while `loadOfflineState` and `readOutbox`
 * return what was written, so a test can tell a change that is only on screen from one that is
 * stored. Where waiting matters, the database is held and the clock is moved by hand.
 */
import { deleteDB } from 'idb'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { controlClock, holdStudyDatabase, openTestWindow, passTime } from './testWindow'

const noBook = { bookId: null, bookRef: null, bookLabel: null, topicId: null, topicLabel: null }
const draft = { ...noBook, title: 'مرور', priority: 'med' as const, estimatedPomodoros: 1 }
const routineDraft = {
  ...{ ...noBook, title: 'لغت', weekdays: 127, startDate: '2026-03-01', endDate: null, startTime: null },
  ...{ remindBeforeMinutes: null, estimatedPomodoros: 1, metrics: [], isActive: true },
}
/**
 * The result depends on the draft passed in, so a tick that was based on an outdated record would
 * show up as a wrong value.
 */
const tick = (task: { isCompleted?: boolean }) => ({ isCompleted: !task.isCompleted })

// Import the modules once up front, so that the slow first import doesn't count against a test's timeout.
beforeAll(openTestWindow)
// The windows of a test share this database, so tasks and events left by the test before would
// falsify the counts below.
beforeEach(() => deleteDB('orvane-study'))
afterEach(() => vi.useRealTimers())

test('a hundred quick edits keep all that the screen has confirmed', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const task = await page.saveTask(draft)
  // The edits start without waiting for each other: the 50 even indexes add a task and the 50 odd
  // ones toggle the first task.
  const edits = Array.from({ length: 100 }, (_, index) =>
    index % 2 ? page.changeTask(task, tick) : page.saveTask({ ...draft, title: `کار ${index}` }),
  )
  // The edits run in turn, so once number 60 has resolved, the store holds at least 32 tasks: the
  // first one and those of the even indexes 0 to 60.
  await edits[60]
  const confirmed = page.read().tasks

  // Act as if the page were killed here: the next page has nothing but the database.
  const next = await openTestWindow()
  await next.hydrating
  for (const shown of confirmed) expect(next.read().tasks.map(other => other.id)).toContain(shown.id)

  await Promise.all(edits)
  const { tasks, pendingCount } = (await next.loadOfflineState())!
  // One task from the start and 50 added ones make 51. The events are one for that first save, 50
  // for the added tasks and 50 for the ticks, 101 in total.
  expect([tasks.length, pendingCount]).toEqual([51, 101])
  // Each of the fifty taps toggles the result of the one before, and the events are queued in that order.
  const sent = (await next.readOutbox(200)).filter(event => event.entity_id === task.id)
  // The first save sends false, and the 50 ticks then alternate from true, so the last value, at
  // index 50, is false again.
  expect(sent.map(event => event.payload.is_completed)).toEqual(
    Array.from({ length: 51 }, (_, index) => index % 2 === 1),
  )
})

test('tasks that are added again keep what was done to them in another window', async () => {
  const [page, other] = [await openTestWindow(), await openTestWindow()]
  await Promise.all([page.hydrating, other.hydrating])
  const plan = [
    { ...draft, id: 'first' },
    { ...draft, id: 'second' },
  ]
  await other.addTasks(plan.slice(0, 1))
  await other.changeTask(other.read().tasks[0]!, tick)
  // The store of `page` doesn't know the first task yet. `addTasks` reads it from the database
  // before it filters the plan, so only the second is written, and the events stay at three: add,
  // tick, add.
  await page.addTasks(plan)
  const { tasks, pendingCount } = (await page.loadOfflineState())!
  expect(tasks).toMatchObject([{ id: 'first', is_completed: true }, { id: 'second' }])
  expect(pendingCount).toBe(3)
})

test('a save without a change sends nothing, because it would undo what another device has changed', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const [task, routine] = [await page.saveTask(draft), await page.saveRoutine(routineDraft)]
  // Builds a new object at each call. `savePreferences` compares by identity and lets it through,
  // so it is the comparison by content in `putPreferences` that has to stop the second save.
  const colours = () => ({ ...page.read().preferences, subject_colors: { bio: '#111111' } })
  await page.savePreferences(colours())
  const sent = await page.readOutbox()

  await page.changeTask(task, () => ({ title: task.title }))
  await page.saveRoutine({ ...routineDraft, id: routine.id })
  await page.savePreferences(colours())
  expect(await page.readOutbox()).toEqual(sent)
})

test('a write that another page is in the way of is kept until it gets through', async () => {
  const page = await openTestWindow()
  await page.hydrating
  controlClock('2026-03-25T08:00:00Z')
  const release = await holdStudyDatabase()

  const saving = page.saveTask(draft)
  await passTime(1.5)
  const task = await saving
  // The save has resolved and the task is on screen although the database is still held.
  expect(page.read().tasks).toEqual([task])

  await passTime(3)
  expect(page.studyWriteStatus.busy()).toBe(true)
  // Once the queue knows that the database is busy, a save resolves at once.
  await page.saveTask({ ...draft, title: 'دومی' })
  expect(page.read()).toMatchObject({ storageAvailable: true, pendingCount: 2 })

  await release()
  await passTime(15)
  expect(page.studyWriteStatus.pending()).toBe(false)
  expect((await page.loadOfflineState())?.tasks).toHaveLength(2)
})

test('a setting changed before the stored ones have been read leaves the others alone', async () => {
  const first = await openTestWindow()
  await first.hydrating
  await first.savePreferences({ ...first.read().preferences, focus_minutes: 50, subject_colors: { ریاضی: '#fff' } })

  controlClock('2026-03-25T08:00:00Z')
  const release = await holdStudyDatabase()
  const page = await openTestWindow()
  await passTime(4)
  expect(page.read()).toMatchObject({ hydrated: false, storageBusy: true })
  // `savePreferences` takes the difference at the call, against the defaults that the store still
  // holds. The default `focus_minutes` is therefore not part of the change and can't replace the
  // stored 50.
  const saving = Promise.all([
    page.setTimerMode('countdown'),
    page.savePreferences({ ...page.read().preferences, alert_vibrate: false }),
  ])
  await release()
  await passTime(15)
  await saving

  const changed = {
    focus_minutes: 50,
    subject_colors: { ریاضی: '#fff' },
    timer_mode: 'countdown',
    alert_vibrate: false,
  }
  expect(page.read().preferences).toMatchObject(changed)
  expect((await page.loadOfflineState())?.preferences).toMatchObject(changed)
  // 2700 seconds are 45 minutes. The stored `focus_minutes` of 50 would give 3000, so it must not
  // set the length of a countdown.
  expect(page.read().timer).toMatchObject({ mode: 'countdown', durationSeconds: 2700 })
})

test('a tick in one window keeps what was just written in another', async () => {
  const [here, there] = [await openTestWindow(), await openTestWindow()]
  await Promise.all([here.hydrating, there.hydrating])
  const task = await here.saveTask(draft)
  there.read().replaceOffline((await there.loadOfflineState())!)
  await here.saveTask({ ...draft, id: task.id, title: 'مرور فصل سه' })
  // The store of `there` still has the old title. The tick keeps the new one because `changeTask`
  // reads the stored task again before it builds the draft.
  await there.changeTask(there.read().tasks[0]!, tick)
  expect((await here.loadOfflineState())?.tasks).toMatchObject([{ title: 'مرور فصل سه', is_completed: true }])
})

test('after the clock was set back a change still comes later than the one before it', async () => {
  controlClock('2026-03-25T08:00:00Z')
  const page = await openTestWindow()
  await page.hydrating
  const task = await page.saveTask(draft)
  const routine = await page.saveRoutine(routineDraft)
  await page.setPresenceEnabled(false)
  vi.setSystemTime('2026-03-25T07:00:00Z')
  await page.changeTask(task, tick)
  await page.deleteTask(task.id)
  await page.saveRoutine({ ...routineDraft, id: routine.id, isActive: false })
  await page.deleteRoutine(routine.id)
  await page.setPresenceEnabled(true)

  const events = (await page.readOutbox()).filter(event => event.type !== 'timer.snapshot')
  for (const id of [task.id, routine.id, 'study-preferences']) {
    const times = events.filter(event => event.entity_id === id).map(event => event.occurred_at)
    expect(times.length).toBeGreaterThan(1)
    // The set drops equal times and the sort puts the rest in order, so the lists match only if
    // each time is later than the one before.
    expect(times).toEqual([...new Set(times)].sort())
  }
})

test('a task keeps what a form does not mention', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const timed = { ...draft, title: ' فصل دو ', dueDate: '2026-03-25', startTime: '08:00', remindBeforeMinutes: 10 }
  const task = await page.saveTask({ ...timed, topicId: 'no book', pageFrom: 3 })
  expect(task).toMatchObject({ title: 'فصل دو', topic_id: null, remind_before_minutes: 10 })

  await page.changeTask(task, tick)
  const [done] = page.read().tasks
  // A field that the draft leaves out, such as `dueDate`, keeps its stored value, whereas an
  // explicit null clears it. Without a start time the reminder goes too.
  const edited = await page.saveTask({ ...draft, id: task.id, startTime: null })
  expect(edited).toMatchObject({
    is_completed: true,
    completed_at: done!.completed_at,
    due_date: '2026-03-25',
    remind_before_minutes: null,
    page_from: 3,
  })
})

test('a deleted routine takes its coming days along, except for what is done or begun', async () => {
  controlClock('2026-03-25T08:00:00Z')
  const page = await openTestWindow()
  await page.hydrating
  const routine = await page.saveRoutine(routineDraft)
  const count = { kind: 'count' as const, target: 30, done: 5, label: 'لغت' }
  const save = (title: string, more: object) => page.saveTask({ ...draft, title, routineId: routine.id, ...more })
  await save('yesterday', { dueDate: '2026-03-24' })
  const today = await save('today', { dueDate: '2026-03-25' })
  // Skipping a task doesn't count as having begun it, so this one is deleted with the routine.
  await save('skipped', { dueDate: '2026-03-26', isSkipped: true })
  await save('done', { dueDate: '2026-03-26', isCompleted: true })
  await save('counted', { dueDate: '2026-03-27', metrics: [count] })
  await page.saveTask({ ...draft, title: 'another', dueDate: '2026-03-26' })

  await page.deleteRoutine(routine.id)
  // The task and its routine are both gone by now, so `changeTasks` drops the outdated record
  // instead of storing it again.
  await page.changeTask(today, tick)
  const stored = (await page.loadOfflineState())!
  expect(stored.routines).toEqual([])
  expect(stored.tasks.map(({ title }) => title).sort()).toEqual(['another', 'counted', 'done', 'yesterday'])
  expect(page.read().tasks).toHaveLength(4)
})

test('deleting the task of the timer frees the timer in the same write', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const task = await page.saveTask({ ...draft, bookId: 4, bookRef: 'b4', bookLabel: 'فیزیک' })
  await page.setTimerTarget(task.id)
  expect(page.read().timer).toMatchObject({ taskId: task.id, bookRef: 'b4' })
  await page.deleteTask(task.id)
  const stored = (await page.loadOfflineState())!
  expect(stored.tasks).toEqual([])
  expect(stored.timer).toMatchObject({ taskId: null, bookRef: null })
  expect(stored.timer).toEqual(page.read().timer)
})

test('a deletion that had to wait does not bring back an older timer', async () => {
  const page = await openTestWindow()
  await page.hydrating
  await page.setTimerPhase('short')
  const older = page.read().timer
  await page.startTimer()
  const [event] = await page.readOutbox()
  // Calls the database function directly with the timer from before the start, as a deletion that
  // was queued earlier would. The stored timer is newer and has to win.
  await page.removeTasks(['task'], [event!], older)
  expect((await page.loadOfflineState())?.timer?.status).toBe('running')
})

test('task actions that overlap run in order, each on the result of the one before', async () => {
  const page = await openTestWindow()
  await page.hydrating
  const [archived, deleted] = [await page.saveTask(draft), await page.saveTask(draft)]
  // Nothing is awaited between the calls, so the order of the list is the order of the turns. The
  // third call doesn't mention skipping and must keep the archived state, and the last must not
  // bring the deleted task back.
  await Promise.all([
    page.saveTask({ ...draft, id: archived.id, title: 'نو' }),
    page.archiveTask(archived),
    page.saveTask({ ...draft, id: archived.id, title: 'نو', priority: 'high' }),
    page.saveTask({ ...draft, id: deleted.id, title: 'نو' }),
    page.deleteTask(deleted.id),
    page.archiveTask(deleted),
  ])
  expect((await page.loadOfflineState())?.tasks).toMatchObject([{ title: 'نو', priority: 'high', is_skipped: true }])
})
