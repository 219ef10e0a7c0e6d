import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { useNavStack } from '@/core/nav/navStack'
import { writeStored } from '@/core/storage/localStore'
import { writeMyExamsCache } from '@/exams/data/myExamsCache'
import { testExam, testSection } from '@/exams/testExams'
import { tap } from '@/ui/activity/testTap'
import { ScreenActiveContext } from '@/ui/env/screenActive'
import { markSplashDone } from '@/ui/env/splashDone'
import { SheetHost } from '@/ui/sheet/SheetHost'
import { addDays, tehranDayKey } from '../data/days/calendar'
import { bootstrapSchema } from '../data/records/replies'
import { taskToDraft } from '../data/records/taskDraft'
import type { StudyTask, TaskMetric } from '../data/records/tasks'
import { inTurn } from '../data/store/changeQueue'
import {
  changeTask,
  deleteRoutine,
  deleteTask,
  hydrateStudyStore,
  saveRoutine,
  saveTask,
} from '../data/store/studyActions'
import { useStudyStore } from '../data/store/studyStore'
import { holdStudyDatabase } from '../data/store/testWindow'
import { studyBootstrapQuery } from '../data/sync/bootstrapQuery'
import { setTimerTarget } from '../data/timer/timerActions'
import { setStudyView, studyViewStore } from '../shared/studyPageState'
import { openingForm, routineDraft } from './editor/editorForm'
import { findNextTask } from './nextTask'
import { PlannerView } from './PlannerView'
import { AfterRoundPrompt } from './sheets/AfterRoundPrompt'
import { testRoutine, testTask } from './testTasks'

vi.mock('@/core/flags/useFeatureFlag', () => ({ useFeatureFlag: () => true }))

const today = tehranDayKey()
const stored = () => useStudyStore.getState().tasks
const written = () => act(() => inTurn(async () => {}))
const press = async (name: string | RegExp) =>
  fireEvent.click(await screen.findByRole('button', { name }, { timeout: 10_000 }))
const typeTitle = (value: string) => fireEvent.change(screen.getByLabelText('عنوان کار'), { target: { value } })
const pages = (done: number, target = 10): TaskMetric[] => [{ kind: 'pages', target, done, label: '' }]

const finish = (id: string) =>
  act(() => changeTask(stored().find(task => task.id === id)!, () => ({ isCompleted: true })))

/** Every record becomes a new object, as it does when a sync's reply arrives. */
const receiveSync = () => act(() => useStudyStore.setState({ tasks: structuredClone(stored()) }))

/** The server answers with the student's study record. */
function receiveRecord(client: QueryClient, fields: object) {
  const { preferences } = useStudyStore.getState()
  const today = { focus_seconds: 0, completed_pomodoros: 0, completed_tasks: 0, task_count: 0 }
  const record = { preferences, tasks: [], today, server_time: new Date().toISOString(), ...fields }
  return act(async () => client.setQueryData(studyBootstrapQuery.queryKey, bootstrapSchema.parse(record)))
}

beforeAll(hydrateStudyStore)
beforeEach(async () => {
  // The server never answers in these tests, so there is no catalogue either.
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  localStorage.clear()
  for (const { id } of stored()) await deleteTask(id)
})

async function openPlanner(fields: Partial<StudyTask> = {}) {
  await saveTask(taskToDraft(testTask('task', { due_date: today, ...fields })))
  return showPlanner()
}

function showPlanner() {
  const onAskCounsel = vi.fn()
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const screenWith = (isActive: boolean) => (
    <QueryClientProvider client={client}>
      <SheetHost>
        <ScreenActiveContext value={isActive}>
          <PlannerView
            busy={false}
            onChoose={() => {}}
            onAskCounsel={onAskCounsel}
            onOpenCounsel={() => {}}
            onAskSection={() => {}}
          />
        </ScreenActiveContext>
        <AfterRoundPrompt />
      </SheetHost>
    </QueryClientProvider>
  )
  const view = render(screenWith(true))
  const setActive = (isActive: boolean) => view.rerender(screenWith(isActive))
  return { ...view, client, onAskCounsel, setActive }
}

async function openEditor(fields: Partial<StudyTask> = {}) {
  await openPlanner(fields)
  await press('ویرایش task')
  await screen.findByLabelText('عنوان کار', {}, { timeout: 10_000 })
}

test("a routine's form keeps what another device has changed since it was opened", async () => {
  const form = openingForm({ routine: testRoutine('words') }, today)
  const { id } = await saveRoutine(routineDraft(form, 127, today))
  showPlanner()
  await press(/روتین فعال/)
  await press(/words/)
  await screen.findByLabelText('عنوان کار', {}, { timeout: 10_000 })
  await act(() => saveRoutine({ ...routineDraft({ ...form, title: 'verbs' }, 127, today), id }))
  await press('دور بیشتر')
  await press('ذخیره')
  await waitFor(() =>
    expect(useStudyStore.getState().routines).toMatchObject([{ title: 'verbs', estimated_pomodoros: 2 }]),
  )
  await act(() => deleteRoutine(id))
})

test('an autosave keeps the book without a catalogue, and what a round has logged meanwhile', async () => {
  const place = { book_id: 4, book_ref: 'bio', book_label: 'زیست', topic_id: 't1', topic_label: 'حواس' }
  await openEditor({ ...place, metrics: pages(0) })
  typeTitle('typed')
  await act(() => changeTask(stored()[0]!, () => ({ metrics: pages(12), startTime: '08:00' })))
  receiveSync()
  await press('صفحه بیشتر')
  await waitFor(() => expect(stored()[0]).toMatchObject({ title: 'typed', metrics: pages(12, 11) }), { timeout: 5000 })
  expect(stored()[0]).toMatchObject({ ...place, start_time: '08:00' })
})

test.each([
  { button: 'بستن', tasks: [{ title: 'typed', is_skipped: false }] },
  { button: 'بایگانی', tasks: [{ title: 'typed', is_skipped: true }] },
  { button: 'انجامش دادم', tasks: [{ title: 'typed', is_completed: true }] },
  { button: 'حذف کار', tasks: [] },
])('on a slow database, an edit just before “$button” neither gets lost nor undoes it', async ({ button, tasks }) => {
  await openEditor()
  const release = await holdStudyDatabase()
  typeTitle('typed')
  await press(button)
  await act(() => new Promise(resolve => setTimeout(resolve, 900)))
  await release()
  await written()
  expect(stored()).toMatchObject(tasks)
})

test('a goal that another device has added survives an edit of the other goals', async () => {
  await openEditor({ metrics: pages(0) })
  const tests: TaskMetric = { kind: 'tests', target: 20, done: 7, label: '' }
  await act(() => changeTask(stored()[0]!, () => ({ metrics: [...pages(0), tests] })))
  await press('صفحه بیشتر')
  await press('بستن')
  await written()
  expect(stored()[0]!.metrics).toEqual([...pages(0, 11), tests])
})

test('the editor stays when a round starts elsewhere, and closes when its task is deleted there', async () => {
  await openEditor()
  setStudyView('plan')
  const { timer } = useStudyStore.getState()
  act(() => useStudyStore.setState({ timer: { ...timer, status: 'running' } }))
  act(() => useStudyStore.setState({ timer }))
  expect(studyViewStore.getState().view).toBe('plan')
  await act(() => deleteTask('task'))
  await waitFor(() => expect(screen.queryByLabelText('عنوان کار')).toBeNull(), { timeout: 5000 })
})

test('the plan stays under her thumb when a round starts elsewhere, and gives way to her own', () => {
  markSplashDone()
  setStudyView('plan')
  showPlanner()
  const { timer, syncCount } = useStudyStore.getState()
  act(() => useStudyStore.setState({ timer: { ...timer, status: 'running' }, syncCount: syncCount + 1 }))
  act(() => useStudyStore.setState({ timer }))
  expect(studyViewStore.getState().view).toBe('plan')
  act(() => useStudyStore.setState({ timer: { ...timer, status: 'running' } }))
  act(() => useStudyStore.setState({ timer }))
  expect(studyViewStore.getState().view).toBe('timer')
})

test('a title that is too short is not saved, but the rest of the edit is', async () => {
  await openEditor()
  typeTitle('x')
  await press('دور بیشتر')
  await press('بستن')
  await written()
  expect(stored()).toMatchObject([{ title: 'task', estimated_pomodoros: 2 }])
})

test.each([
  { meanwhile: 'nothing', change: async () => {}, tasks: [{ is_completed: true }] },
  {
    meanwhile: 'it is finished elsewhere',
    change: () => changeTask(stored()[0]!, () => ({ isCompleted: true })),
    tasks: [{ is_completed: true }],
  },
  { meanwhile: 'it is deleted', change: () => deleteTask('task'), tasks: [] },
])('a tick is written when its card leaves early, while $meanwhile happens', async ({ change, tasks }) => {
  const { unmount } = await openPlanner()
  await press('انجام شد')
  void change()
  unmount()
  await written()
  expect(stored()).toMatchObject(tasks)
})

test('what is counted after a round survives a sync, and is added once', async () => {
  await openPlanner({ metrics: pages(12, 20) })
  act(() => useStudyStore.setState({ metricPrompt: { taskId: 'task' } }))
  await press('+۱۰')
  receiveSync()
  screen.getByText('هدف ۲۰ صفحه کامل شد')
  const save = screen.getByRole('button', { name: 'ثبت' })
  fireEvent.click(save)
  fireEvent.click(save)
  await written()
  expect(stored()[0]!.metrics).toEqual(pages(22, 20))
  expect(useStudyStore.getState().metricPrompt).toBeNull()
})

test('what is asked after a round waits for the study tab, and until the student is done with the tutor and her words', async () => {
  await saveTask(taskToDraft(testTask('task', { due_date: today })))
  const client = new QueryClient()
  const screenWith = (isActive: boolean) => (
    <QueryClientProvider client={client}>
      <SheetHost>
        <textarea defaultValue="سلام" />
        <ScreenActiveContext value={isActive}>
          <AfterRoundPrompt />
        </ScreenActiveContext>
      </SheetHost>
    </QueryClientProvider>
  )
  const { rerender } = render(screenWith(false))
  const staysAway = async () => {
    await act(() => new Promise(resolve => setTimeout(resolve, 1200)))
    expect(screen.queryByRole('dialog')).toBeNull()
  }
  act(() => useStudyStore.setState({ metricPrompt: { taskId: 'task', isLastRound: true } }))
  await staysAway()
  act(() => useNavStack.getState().openAi(null))
  rerender(screenWith(true))
  await staysAway()
  const field = screen.getByRole('textbox')
  field.focus()
  act(() => useNavStack.getState().setTab('study'))
  await staysAway()
  field.blur()
  await press('بعداً')
})

test('after its last round a task is ticked with one tap, or together with its figures', async () => {
  await openPlanner()
  const ask = () => act(() => useStudyStore.setState({ metricPrompt: { taskId: 'task', isLastRound: true } }))
  ask()
  await press('بعداً')
  expect(stored()).toMatchObject([{ is_completed: false }])
  await act(() => setTimerTarget('task'))
  ask()
  await press('تموم شد')
  await written()
  expect(stored()).toMatchObject([{ is_completed: true }])
  // The timer doesn't go on with what is done.
  await waitFor(() => expect(useStudyStore.getState().timer.taskId).toBeNull())

  await act(() => changeTask(stored()[0]!, () => ({ metrics: pages(0), isCompleted: false })))
  ask()
  await press('+۱۰')
  fireEvent.click(screen.getByRole('switch', { name: 'این کار تموم شد' }))
  fireEvent.click(screen.getByRole('button', { name: 'ثبت' }))
  await written()
  expect(stored()).toMatchObject([{ is_completed: true, metrics: pages(10) }])
})

test('the plan offers the same next task as home: the one that the timer is set to, or else what is overdue', async () => {
  await saveTask(taskToDraft(testTask('late', { due_date: addDays(today, -1) })))
  await saveTask(taskToDraft(testTask('timed', { due_date: today, start_time: '08:00' })))
  await saveTask(taskToDraft(testTask('chosen', { due_date: today })))
  showPlanner()
  for (const [target, next] of [
    [null, 'late'],
    ['late', 'late'],
    ['chosen', 'chosen'],
  ] as const) {
    await act(() => setTimerTarget(target))
    expect(findNextTask(stored(), [], today, target)?.task.title).toBe(next)
    expect((await screen.findByRole('button', { name: /کار بعدی/ })).textContent).toContain(next)
  }
  await act(() => setTimerTarget(null))
})

test('an archived task that keeps its place is neither offered next nor brought to today with the others', async () => {
  const days = { late: addDays(today, -2), later: addDays(today, -1), due: today }
  for (const [id, due_date] of Object.entries(days)) await saveTask(taskToDraft(testTask(id, { due_date })))
  showPlanner()
  await press(/^۲ کار عقب‌افتاده/)
  fireEvent.click(screen.getAllByRole('button', { name: 'بایگانی' })[0]!)
  await written()
  expect(screen.getByRole('button', { name: /^کار بعدی/ }).textContent).toContain('later')
  fireEvent.click(screen.getByRole('button', { name: 'بیارشون امروز' }))
  await written()
  const dayOf = (id: string) => stored().find(task => task.id === id)!.due_date
  expect([dayOf('late'), dayOf('later')]).toEqual([days.late, today])
})

test('as long as she looks at a day its tasks keep their places and new ones come at once, and then all is in order', async () => {
  for (const id of ['first', 'second', 'third']) await saveTask(taskToDraft(testTask(id, { due_date: today })))
  const { setActive } = showPlanner()
  const names = () => screen.getAllByRole('article').map(card => card.getAttribute('aria-label'))
  for (const id of ['third', 'first']) await finish(id)
  await act(() => saveTask(taskToDraft(testTask('new', { due_date: today }))))
  expect(names()).toEqual(['first', 'second', 'new', 'third'])
  setActive(false)
  setActive(true)
  expect(names()).toEqual(['second', 'new', 'third', 'first'])
})

test('a tap that was on its way when another device moved the plan marks no other task', async () => {
  // Each button stands below the one before.
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockImplementation(function (this: HTMLElement) {
    return { top: [...document.querySelectorAll('button')].indexOf(this as HTMLButtonElement) } as DOMRect
  })
  const times = { first: '08:00', second: '09:00', third: '10:00' }
  for (const [id, start_time] of Object.entries(times)) {
    await saveTask(taskToDraft(testTask(id, { due_date: today, start_time })))
  }
  showPlanner()
  const tick = (name: string) => {
    const card = screen.getByRole('article', { name })
    tap(card.querySelector('button')!)
    return card.querySelector('button')!.getAttribute('aria-label')
  }
  const { replaceOffline, ...state } = useStudyStore.getState()
  act(() => replaceOffline({ ...state, tasks: stored().filter(({ id }) => id !== 'second') }))
  expect([tick('first'), tick('third')]).toEqual(['باز کردن دوباره', 'انجام شد'])
  await act(() => new Promise(resolve => setTimeout(resolve, 800)))
  expect(tick('third')).toBe('باز کردن دوباره')
  vi.restoreAllMocks()
})

test('nothing comes or goes above the overdue tasks while she goes through them', async () => {
  writeMyExamsCache({ exams: [testExam('سپیدار', [{ sections: [testSection('bio')] }])], max: 3, maxCustom: 0 })
  const late = ['1', '2', '3', '4', '5', '6']
  for (const id of late) {
    await saveTask(taskToDraft(testTask(id, { due_date: addDays(today, -1), exam_section_id: 'bio' })))
  }
  showPlanner()
  await press(/^۶ کار عقب‌افتاده/)
  const block = screen.getByRole('button', { name: /کار عقب‌افتاده/ }).closest('section')!
  const readAbove = () => {
    const parts = [...block.parentElement!.children]
    return parts.slice(0, parts.indexOf(block)).map(part => part.textContent)
  }
  const above = readAbove()
  expect(above).toHaveLength(1)
  fireEvent.click(screen.getAllByText('بیار برای امروز')[0]!)
  await written()
  screen.getByRole('heading', { name: /^امروز:/ })
  for (const id of late.slice(1)) await finish(id)
  expect(readAbove()).toEqual(above)
  expect(block.querySelectorAll('article')).toHaveLength(6)
})

test('on a new device the day is not called empty before the server has answered and its tasks are stored', async () => {
  await saveTask(taskToDraft(testTask('task', { due_date: today })))
  const { tasks } = useStudyStore.getState()
  const hold = (tasks: StudyTask[]) => act(() => useStudyStore.setState({ tasks, pendingCount: 0 }))
  hold([])
  const { client } = showPlanner()
  const emptyToday = () => screen.queryByRole('heading', { name: 'امروز چی می‌خونی؟' })
  expect(emptyToday()).toBeNull()
  await receiveRecord(client, { tasks: [] })
  await waitFor(() => expect(emptyToday()).not.toBeNull())
  await receiveRecord(client, { tasks })
  await waitFor(() => expect(emptyToday()).toBeNull())
  // Another window deletes the task again, and this one is offline.
  hold(tasks)
  hold([])
  expect(emptyToday()).not.toBeNull()
})

test('on a new device that has never heard the server, a plan is still said to come, also after the first task here', async () => {
  let answer = new Response(null, { status: 503 })
  vi.stubGlobal('fetch', async () => answer.clone())
  showPlanner()
  const isAwaited = () => screen.queryByRole('heading', { name: 'برنامه‌ات هنوز نرسیده' }) !== null
  await waitFor(() => expect(isAwaited()).toBe(true))
  await act(() => saveTask(taskToDraft(testTask('task', { due_date: addDays(today, 1) }))))
  expect(isAwaited()).toBe(true)
  const { preferences } = useStudyStore.getState()
  const counts = { focus_seconds: 0, completed_pomodoros: 0, completed_tasks: 0, task_count: 0 }
  answer = Response.json({ preferences, tasks: [], today: counts, server_time: new Date().toISOString() })
  fireEvent.click(screen.getAllByRole('button', { name: 'دوباره' }).at(-1)!)
  await waitFor(() => expect(isAwaited()).toBe(false))
})

test("the day is not called empty while another window keeps this device's tasks from being read", async () => {
  const { tasks } = useStudyStore.getState()
  act(() => useStudyStore.setState({ tasks: [], hydrated: false, storageBusy: true }))
  writeStored('study.history', { days: [], everFocused: true })
  showPlanner()
  const emptyToday = () => screen.queryByRole('heading', { name: 'امروز چی می‌خونی؟' })
  expect(emptyToday()).toBeNull()
  act(() => useStudyStore.setState({ tasks, hydrated: true, storageBusy: false }))
  expect(emptyToday()).not.toBeNull()
})

test.each([false, true])(
  'an exam task that was not read leads to the counsellor, overdue tasks open: %s',
  async isOpen => {
    const exam = testExam('سپیدار', [{ days_left: 4, sections: [testSection('bio')] }])
    writeMyExamsCache({ exams: [exam], max: 3, maxCustom: 0 })
    const { onAskCounsel } = await openPlanner({ exam_section_id: 'bio', due_date: addDays(today, -3) })
    if (isOpen) await press(/^۱ کار عقب‌افتاده/)
    await press('task: نخوندم')
    await press('مشاور برنامه رو از نو بچینه، ۱۰ ولمور')
    expect(onAskCounsel).toHaveBeenCalledExactlyOnceWith(
      'از برنامهٔ آزمون سپیدار عقبم؛ این‌ها مونده: «task». برای روزهای باقی‌مونده تا آزمون بعدی از نو برنامه بچین.',
    )
    // Ticked among the overdue ones below, it must not move them.
    await finish('task')
    const offers = screen.queryAllByRole<HTMLButtonElement>('button', { name: /^مشاور/ })
    expect(offers.map(({ disabled }) => disabled)).toEqual(isOpen ? [true] : [])
  },
)

test('a day stays too full while she ticks and brings overdue tasks to it, and no longer once she has moved enough', async () => {
  for (const id of ['1', '2', '3', '4'])
    await saveTask(taskToDraft(testTask(id, { due_date: today, estimated_pomodoros: 3 })))
  for (const [id, estimated_pomodoros] of [['short', 1] as const, ['long', 4] as const])
    await saveTask(taskToDraft(testTask(id, { due_date: addDays(today, -1), estimated_pomodoros })))
  const { client } = showPlanner()
  const days = [-3, -2, -1, 0].map(ago => ({ date: addDays(today, ago), focus_seconds: 7200 }))
  await receiveRecord(client, { days })
  const warning = () => screen.queryByText(/^برنامه سنگینه/)
  await waitFor(() => expect(warning()).not.toBeNull())
  for (const id of ['1', '2']) await finish(id)
  // Another device has deleted a task.
  const tasks = stored().filter(({ id }) => id !== '3')
  act(() => useStudyStore.setState(({ syncCount }) => ({ tasks, syncCount: syncCount + 1 })))
  expect(warning()).not.toBeNull()
  await press(/^۲ کار عقب‌افتاده/)
  for (const card of screen.getAllByText('بیار برای امروز')) {
    fireEvent.click(card)
    await written()
    expect(warning()).not.toBeNull()
  }
  await press(/کار به فردا$/)
  await waitFor(() => expect(warning()).toBeNull())
})
