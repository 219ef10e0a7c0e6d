/*
 * Renders the two sheets that write tasks and lets the second write fail, to check that a retry
 * stores what is left and nothing twice. Both tests share `store`, which records the titles that
 * got through, and `onClose`, which must be called once at the end. The reset before each test
 * makes the failure happen again in the next one.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { ExamAddToPlanSheet } from '../add/ExamAddToPlanSheet'
import { testExam, testSection } from '../testExams'
import { ExamPlanSheet } from './ExamPlanSheet'
import { buildExamPlan, type ExamPlanDraft } from './examPlan'

const section = testSection('زیست', { ranges: [{ from: 1, to: 12 }] })
const sitting = testExam('a', [{ sections: [section] }]).sittings[0]!
const plan = buildExamPlan([section], new Map(), sitting)

const stored: string[] = []
/** The second task can't be stored at first. */
const store = vi.fn(async ({ title }: ExamPlanDraft) => {
  // The running call is already in `mock.calls`, so this fails exactly the second call after each
  // reset, and the retry gets through.
  if (store.mock.calls.length === 2) throw new Error('full')
  stored.push(title)
})
const onClose = vi.fn()
beforeEach(() => {
  document.body.innerHTML = '<div id="device-screen"></div>'
  // `store` pushes into this same array, so it is emptied in place.
  stored.length = 0
  // This clears the recorded calls but keeps the implementation of `store`. Without it the count
  // would run on and no write in the second test would fail.
  vi.clearAllMocks()
})

const press = (name: RegExp) => fireEvent.click(screen.getByRole('button', { name }))

test('after a failed write the plan can be written again', async () => {
  const sheet = (missing: typeof plan) => (
    <ExamPlanSheet
      {...{
        open: true,
        mode: 'new',
        sitting,
        scheduled: [],
        counsel: null,
        onClose,
        onAdd: store,
        onReplan: store as never,
      }}
      plan={missing}
      replan={missing}
    />
  )
  const { rerender } = render(sheet(plan))
  press(/همه رو بنویس تو برنامه \(۳ کار\)/)
  await waitFor(() => expect(store).toHaveBeenCalledTimes(2))
  // The planner has the first piece now, so the plan holds only the rest.
  const piece = { id: 'task', date: null, pageFrom: 1, pageTo: 6, rounds: 1, done: false }
  rerender(sheet(buildExamPlan([section], new Map([[section.id, [piece]]]), sitting)))
  // `press` throws until a button with the new label exists, so `waitFor` repeats it until the
  // click can happen.
  await waitFor(() => press(/همه رو بنویس تو برنامه \(۲ کار\)/))
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce())
  // Three different titles and three entries in total together prove that no task was stored
  // twice.
  expect(new Set(stored).size).toBe(3)
  expect(stored).toHaveLength(3)
})

test('after a failed write only the rest of the days is added', async () => {
  const callbacks = { onClose, onAdd: store, onMove: vi.fn(), onRemove: vi.fn() }
  render(<ExamAddToPlanSheet open section={section} sitting={sitting} planned={[]} counsel={null} {...callbacks} />)
  press(/^۳ روز$/)
  press(/این ۳ روز رو به برنامه‌م اضافه کن/)
  await waitFor(() => press(/این ۲ روز رو به برنامه‌م اضافه کن/))
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce())
  // The 12 pages over 3 days give 4 a day. The order shows that the retry starts with the day that
  // failed.
  expect(stored).toEqual(['۱ تا ۴', '۵ تا ۸', '۹ تا ۱۲'].map(pages => `زیست: ص ${pages} (${sitting.title})`))
})
