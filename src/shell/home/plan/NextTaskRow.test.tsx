/*
 * Renders the row over a study store whose single task can't be the next one, and checks the title
 * shown instead. The cases tell a day whose tasks are done from a day with nothing planned.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render } from '@testing-library/react'
import { beforeAll, expect, test, vi } from 'vitest'
import { addDays, tehranDayKey } from '@/study/data/days/calendar'
import type { StudyTask } from '@/study/data/records/tasks'
import { useStudyStore } from '@/study/data/store/studyStore'
import { testTask } from '@/study/planner/testTasks'
import { NextTaskRow } from './NextTaskRow'

/**
 * Reckoned from the current date, so that the cases mean today and yesterday whenever the test
 * runs.
 */
const today = tehranDayKey()
const done = { is_completed: true, completed_at: new Date().toISOString() }

// A request that never settles can't bring in server data during the test. The void drops the
// return value, since Vitest runs a function returned from beforeAll as a cleanup.
beforeAll(() => void vi.stubGlobal('fetch', () => new Promise(() => {})))

// A task completed now counts for today even without a due date, but not if it was due yesterday.
test.each<[string, Partial<StudyTask>]>([
  ['امروز: همه انجام شد', { ...done, due_date: today }],
  ['امروز: همه انجام شد', { ...done, due_date: null }],
  ['هنوز برای امروز چیزی نچیدی', { ...done, due_date: addDays(today, -1) }],
])('without a next task, home says %s: %o', (title, task) => {
  // What can't be stored isn't waited for.
  useStudyStore.setState({ hydrated: true, storageAvailable: false, tasks: [testTask('task', task)] })
  const { container } = render(
    <QueryClientProvider client={new QueryClient()}>
      <NextTaskRow onOpenPlanner={() => {}} />
    </QueryClientProvider>,
  )
  expect(container.textContent).toContain(title)
})
