/*
 * Tests that the spare copy of an edited task outlasts the edit itself: while the database is
 * held, the edit already resolves but its write still waits. The copy may go only after the
 * release, once the new time is stored.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { taskToDraft } from '../../data/records/taskDraft'
import { controlClock, holdStudyDatabase, openTestWindow, passTime } from '../../data/store/testWindow'
import { testTask } from '../testTasks'

// Later tests need real timers again.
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
  await edit
  expect(readSpareTask('task')).toMatchObject({ start_time: '08:00' })

  await release()
  await passTime(15)
  expect(readSpareTask('task')).toBeNull()
  expect((await page.loadOfflineState())?.tasks).toMatchObject([{ start_time: '08:00' }])
})
