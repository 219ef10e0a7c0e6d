/*
 * Tests how plans enter the planner's store: a suggested plan that replaces older tasks, an exam
 * that is planned anew, and pages that two exam sittings share. Tasks go in through the real store
 * actions, and the assertions read the same store back. That store is shared by the tests, so it
 * is hydrated once and emptied before each of them.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { sittingPlans } from '@/exams/detail/sittingView'
import { buildExamPlan, reviewTaskTitle } from '@/exams/plan/examPlan'
import { replaceablePieces } from '@/exams/plan/scheduledPieces'
import { testExam, testSection } from '@/exams/testExams'
import { taskToDraft } from '../../data/records/taskDraft'
import type { StudyTask } from '../../data/records/tasks'
import { deleteTask, hydrateStudyStore, saveTask } from '../../data/store/studyActions'
import { useStudyStore } from '../../data/store/studyStore'
import { plannedPieces, replanExam } from '../exams/examTasks'
import { testTask } from '../testTasks'
import { addPlanTasks } from './planTasks'

const stored = () => useStudyStore.getState().tasks
const store = (title: string, fields: Partial<StudyTask> = {}) => saveTask(taskToDraft(testTask(title, fields)))

beforeAll(hydrateStudyStore)
beforeEach(async () => {
  // A fetch that never settles keeps replies from a server out of the store while a test runs.
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  for (const { id } of stored()) await deleteTask(id)
})

/**
 * Each entry meets a limit of the draft: 0.4 rounds become 1 and 30 become 24, the blank title is
 * dropped, and a book label without a book id is cleared.
 */
const plan = [
  { title: ' زیست ', rounds: 0.4, date: '2027-02-08', startTime: '07:30' },
  { title: ' ', rounds: 1, date: '2027-02-08' },
  { title: 'شیمی', rounds: 30, date: '2027-02-08', bookLabel: 'بی‌شناسه' },
]

test('a plan replaces open tasks only after its own are stored, and applying it again adds nothing', async () => {
  await store('open')
  await store('done', { is_completed: true })
  await store('occurrence', { routine_id: 'words' })
  const counts: number[] = []
  const stopCounting = useStudyStore.subscribe(({ tasks }) => counts.push(tasks.length))
  // Covers a repeated id, a finished task that must stay, a routine's occurrence that is skipped
  // instead of deleted, and an id that the store doesn't have.
  const replaced = ['open', 'open', 'done', 'occurrence', 'unknown']
  expect(await addPlanTasks('message', plan, replaced)).toBe(2)
  stopCounting()
  // Three tasks grow to five in one step, and deleting the open one leaves four. Removing first
  // would have shown a count of two. Skipping the occurrence doesn't change the count.
  expect([...new Set(counts)].filter(count => count !== 3)).toEqual([5, 4])

  // The result counts the plan's tasks that are in the planner, not the newly added ones, so it is
  // 2 again.
  expect(await addPlanTasks('message', plan, replaced)).toBe(2)
  expect(stored()).toMatchObject([
    { id: 'done', is_skipped: false },
    { title: 'زیست', estimated_pomodoros: 1, start_time: '07:30', remind_before_minutes: 5 },
    { title: 'شیمی', estimated_pomodoros: 24, remind_before_minutes: null, book_label: null },
    { id: 'occurrence', is_skipped: true },
  ])
})

test('planning an exam anew leaves the review task of another exam with the same title', async () => {
  const sections = [testSection('bio', { ranges: [{ from: 1, to: 6 }] })]
  const exams = [testExam('a', [{ day: '2027-02-12', sections }]), testExam('b', [{ day: '2027-02-20' }])]
  const sitting = exams[0]!.sittings[0]!
  const title = reviewTaskTitle(sitting)
  // Both reviews have the same title and are due the day before their own exam, so only the date
  // tells them apart.
  await store(title, { id: 'own review', due_date: '2027-02-11' })
  await store(title, { id: 'other review', due_date: '2027-02-19' })
  await store('old piece', { exam_section_id: 'bio' })

  const { days } = buildExamPlan(sections, new Map(), sitting, Date.parse('2027-02-08T12:00Z'))
  const drafts = days.flatMap(day => day.drafts)
  // Only the old piece is named for replacement. The sitting's own review has to be found without
  // its id.
  await replanExam(sitting, ['old piece'], drafts, exams)
  expect(stored().filter(task => task.title === title)).toMatchObject([
    { id: 'other review' },
    { id: expect.not.stringContaining('own'), due_date: '2027-02-11' },
  ])
  expect(plannedPieces(stored()).get('bio')).toMatchObject([{ pageFrom: 1, pageTo: 6, done: false }])
})

test('pages that are planned for another exam are not offered again, and a new plan leaves them there', async () => {
  const exam = testExam(
    'a',
    ['near', 'far'].map(id => ({ sections: [testSection(id, { ranges: [{ from: 1, to: 6 }] })] })),
  )
  const pages1To6 = { page_from: 1, page_to: 6, due_date: '2027-02-14' }
  // The task belongs to the far section and is merely linked to the near one, and its pages cover
  // the whole range of both.
  await store('shared', { exam_section_id: 'far', exam_links: ['near'], ...pages1To6 })
  const plans = exam.sittings.map(sitting => sittingPlans(sitting, plannedPieces(stored())))
  const pages = plans.map(({ plan, replan, scheduled }) => [
    plan.pages,
    replan.pages,
    replaceablePieces(scheduled).length,
  ])
  // Neither sitting has pages left to plan. Only the far one, which owns the task, may replace it,
  // so planning anew frees its 6 pages, while the near one gets 0 and has no piece to replace.
  expect(pages).toEqual([
    [0, 0, 0],
    [0, 6, 1],
  ])
  // Read on that day, they would come too late for an earlier exam.
  const early = { ...exam.sittings[0]!, day: '2027-02-12' }
  expect(sittingPlans(early, plannedPieces(stored())).plan.pages).toBe(6)
})
