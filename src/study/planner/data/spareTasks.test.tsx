/*
 * Tests that edits survive a page that dies before its database write, by way of the spare copies
 * in local storage. Each test leaves such a copy behind, lets saveSpareTasks lay it over the
 * stored tasks, and then reads the database instead of the screen's state. The cases differ in
 * what happened to the task in between.
 */
import { deleteDB } from 'idb'
import { beforeEach, expect, test, vi } from 'vitest'
import { syncResultSchema } from '../../data/records/replies'
import { taskToDraft } from '../../data/records/taskDraft'
import { openTestWindow } from '../../data/store/testWindow'
import { testTask } from '../testTasks'

// Spare copies and tasks live in two different storages, and a leftover in either would leak into
// the next test.
beforeEach(async () => {
  localStorage.clear()
  await deleteDB('orvane-study')
})

// The number places the other device's edit before or after this page's, in milliseconds. Both
// orders give the same result, because one edit changed the title and the other the date. With
// null the reply has no task at all, which stands for a deletion.
test.each([
  ['before it', -60_000, [['زیست ۲', '2027-02-13']]],
  ['after it', 60_000, [['زیست ۲', '2027-02-13']]],
  ['by deleting the task', null, []],
])('a new title outlives a killed page beside what another device has changed %s', async (_, laterMs, expected) => {
  const page = await openTestWindow()
  const { keepSpareTask, saveSpareTasks } = await import('./spareTasks')
  await page.hydrating
  const task = await page.saveTask({ ...taskToDraft(testTask('task')), title: 'زیست', dueDate: '2027-02-08' })
  // The reply acknowledges every waiting event, so no unsent change of this page speaks for the
  // task when the reply is applied.
  const acked_event_ids = (await page.readOutbox()).map(({ id }) => id)
  const laterBy = (ms: number) => new Date(Date.parse(task.client_updated_at) + ms).toISOString()
  // The page was killed before the database had the title.
  keepSpareTask({ ...task, title: 'زیست ۲', client_updated_at: laterBy(100_000) }, task)

  // The title was edited 100 seconds after the task was saved, so the date changes at 40 or 160
  // seconds.
  const elsewhere = { ...task, due_date: '2027-02-13', client_updated_at: laterBy(100_000 + (laterMs ?? 0)) }
  const reply = { preferences: {}, today: {}, server_time: laterBy(200_000), tasks: laterMs ? [elsewhere] : [] }
  page.read().replaceOffline((await page.applySyncResult(syncResultSchema.parse({ ...reply, acked_event_ids })))!)
  await saveSpareTasks()
  expect((await page.loadOfflineState())!.tasks.map(({ title, due_date }) => [title, due_date])).toEqual(expected)
})

test('a copy of the earlier version, which does not say what was edited, is saved whole', async () => {
  const page = await openTestWindow()
  const { saveSpareTasks } = await import('./spareTasks')
  await page.hydrating
  const task = await page.saveTask(taskToDraft(testTask('task')))
  // One second newer than the stored task. Without a record of the earlier state, a copy is used
  // only if it is the later one.
  const client_updated_at = new Date(Date.parse(task.client_updated_at) + 1000).toISOString()
  localStorage.setItem('study.spare-task.task', JSON.stringify({ ...task, title: 'زیست ۲', client_updated_at }))
  await saveSpareTasks()
  expect(await page.loadStoredTask('task')).toMatchObject({ title: 'زیست ۲' })
  expect(localStorage.getItem('study.spare-task.task')).toBeNull()
})

test('a tick that was taken back stays so, although the killed page has stored only the tick', async () => {
  const page = await openTestWindow()
  const { editTask } = await import('./taskEdits')
  await page.hydrating
  const task = await page.saveTask(taskToDraft(testTask('task')))
  const put = IDBObjectStore.prototype.put
  // Lets the tick reach the database but fails the write that takes it back, as if the page had
  // died between the two.
  const writing = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore, value) {
    if (value.is_completed === false) throw new Error('The page is gone')
    return put.call(this, value)
  })
  // The second edit starts while the first one's copy is still there. Its copy must therefore
  // count the tick as the earlier value: compared with the unticked original, nothing would seem
  // changed, and the stored tick would win.
  await Promise.all([editTask(task, () => ({ isCompleted: true })), editTask(task, () => ({ isCompleted: false }))])
  writing.mockRestore()
  expect(await page.loadStoredTask('task')).toMatchObject({ is_completed: true })

  const later = await openTestWindow()
  const { saveSpareTasks } = await import('./spareTasks')
  await later.hydrating
  await saveSpareTasks()
  expect(await later.loadStoredTask('task')).toMatchObject({ is_completed: false })
})
