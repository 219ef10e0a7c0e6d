/*
 * Tests the planner's edits together with the store, the database and the timer: how long a spare
 * copy lives, that spreading a backlog is one change, and what becomes of a ticked task's round.
 * Each test opens its own window and waits for hydration before it saves anything.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { taskToDraft } from '../../data/records/taskDraft'
import { controlClock, holdStudyDatabase, openTestWindow, passTime } from '../../data/store/testWindow'
import { testTask } from '../testTasks'

afterEach(() => vi.useRealTimers())

test('an edit has its spare copy for as long as another page keeps it out of the database', async () => {
  const page = await openTestWindow()
  const [{ setTaskTime }, { readSpareTask }] = await Promise.all([import('./taskEdits'), import('./spareTasks')])
  await page.hydrating
  const task = await page.saveTask(taskToDraft(testTask('task')))
  controlClock('2027-02-08T08:00:00Z')
  const release = await holdStudyDatabase()

  const edit = setTaskTime(task, '08:00')
  await passTime(4)
  // The edit resolves although its write is still blocked, so a resolved edit is no proof that the
  // database has it.
  await edit
  expect(readSpareTask('task')).toMatchObject({ start_time: '08:00' })

  await release()
  await passTime(15)
  expect(readSpareTask('task')).toBeNull()
  expect((await page.loadOfflineState())?.tasks).toMatchObject([{ start_time: '08:00' }])
})

test('a backlog is spread in a single change, into which no sync can come', async () => {
  const page = await openTestWindow()
  const [{ applyOverdueSpread }, { useStudyStore }] = await Promise.all([
    import('../overdue/overdueSpread'),
    import('../../data/store/studyStore'),
  ])
  await page.hydrating
  // Two of the three tasks get a new day and the third is dropped, so the change mixes moves with
  // a skip.
  const backlog = ['a', 'b', 'c'].map(id => testTask(id, { due_date: '2027-01-01' }))
  await page.addTasks(backlog.map(task => ({ ...taskToDraft(task), id: task.id })))
  const changed = vi.fn()
  // Compares the task lists by reference, so updates to other parts of the store don't count.
  useStudyStore.subscribe(({ tasks }, before) => tasks !== before.tasks && changed())

  const days = ['2027-02-08', '2027-02-09']
  const moves = days.map((day, index) => ({ task: backlog[index]!, day, minutes: 25 }))
  await applyOverdueSpread({ moves, dropped: backlog.slice(2), capacity: 120 })
  expect(changed).toHaveBeenCalledOnce()
  // The dropped task keeps its old date and is only marked as skipped.
  expect(await Promise.all(backlog.map(({ id }) => page.loadStoredTask(id)))).toMatchObject([
    { id: 'a', due_date: days[0], is_skipped: false },
    { id: 'b', due_date: days[1], is_skipped: false },
    { id: 'c', due_date: '2027-01-01', is_skipped: true },
  ])
})

type Page = Awaited<ReturnType<typeof openTestWindow>>

// The last value tells whether the finished session is expected to name the task.
test.each<[string, (page: Page) => Promise<unknown>, boolean]>([
  ['the student ends it', page => page.endRound(), true],
  ['she resets it', page => page.resetTimer(), false],
  [
    'Android ends it while the page sleeps',
    page => {
      // The native state is one step newer than the app's own and brings no events, so the timer
      // goes idle without a round being booked.
      const { timer } = page.read()
      const [phase, status] = ['short', 'idle'] as const
      return page.applyNativeTimerState({
        state: { ...timer, phase, status, updatedAt: timer.updatedAt + 1 },
        events: [],
      })
    },
    false,
  ],
])(
  'a task ticked during its round stays with the round, and leaves the timer when %s',
  async (title, end, isBooked) => {
    const page = await openTestWindow()
    const { setTaskDone } = await import('./taskEdits')
    await page.hydrating
    const task = await page.saveTask(taskToDraft(testTask(title)))
    await page.setTimerPhase('focus')
    await page.setTimerTarget(task.id)
    await page.startTimer()
    // Read before the round ends, since the session is looked up by this id afterwards.
    const { sessionId } = page.read().timer
    await setTaskDone(task, true)
    // Ticking a task also asks the timer to leave it, but a running round has to keep it until its
    // end.
    expect(page.read().timer.taskId).toBe(task.id)
    await end(page)
    expect(page.read().timer).toMatchObject({ status: 'idle', taskId: null })
    // Only a round that the student ends herself is booked on the task.
    expect(page.read().sessions.find(({ id }) => id === sessionId)?.taskId).toBe(isBooked ? task.id : undefined)
  },
)
