import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { showToast } from '@/ui/toast/toast'
import { dayAgenda, everyDayMask, tehranDayKey } from '../../data/days/calendar'
import { hydrateStudyStore, saveRoutine, saveTask } from '../../data/store/studyActions'
import { useStudyStore } from '../../data/store/studyStore'
import { pauseTimer, resetTimer, setTimerPhase, setTimerTarget, startTimer } from '../../data/timer/timerActions'
import { freeStudyStore } from '../../shared/studyPageState'
import { TimerKindPicker } from './TimerKindPicker'
import { useChooseTask } from './useChooseTask'

vi.mock('@/ui/toast/toast', () => ({ showToast: vi.fn() }))

const read = useStudyStore.getState
const today = tehranDayKey()
const noBook = { bookId: null, bookRef: null, bookLabel: null, topicId: null, topicLabel: null }
const book = { id: 7, ref: 'bio', label: 'زیست' }

const newTask = (title: string) =>
  saveTask({ ...noBook, title, priority: 'med', estimatedPomodoros: 1, dueDate: today })

beforeAll(hydrateStudyStore)
beforeEach(resetTimer)

test('a routine’s task of the day is stored before its round starts, also when a break was next', async () => {
  await saveRoutine({
    ...noBook,
    title: 'لغت',
    estimatedPomodoros: 1,
    weekdays: everyDayMask,
    startDate: today,
    endDate: null,
    startTime: null,
    remindBeforeMinutes: null,
    metrics: [],
    isActive: true,
  })
  const [item] = dayAgenda(today, read().tasks, read().routines, today)
  expect(item?.virtual).toBe(true)
  await setTimerPhase('short')
  const onStarted = vi.fn()
  const { result } = renderHook(() => useChooseTask(onStarted))

  await act(() => result.current.choose({ taskId: item!.task.id, task: item!.task, start: true }))
  expect(read().tasks.map(task => task.id)).toContain(item!.task.id)
  expect(read().timer).toMatchObject({ status: 'running', phase: 'focus', taskId: item!.task.id })
  expect(onStarted).toHaveBeenCalledOnce()
})

test('a round on something else goes on until the student agrees to end it', async () => {
  const [one, other] = [await newTask('یک'), await newTask('دو')]
  await setTimerTarget(one.id)
  await startTimer()
  const { sessionId } = read().timer
  const { result } = renderHook(() => useChooseTask(() => {}))

  await act(() => result.current.choose({ taskId: other.id, start: true }))
  expect(result.current.pending?.taskId).toBe(other.id)
  act(() => result.current.cancel())
  expect([result.current.pending, read().timer.sessionId]).toEqual([null, sessionId])

  await act(() => result.current.choose({ taskId: other.id, start: true }))
  // Two taps, one change.
  await act(() => Promise.all([result.current.confirm(), result.current.confirm()]))
  expect(result.current).toMatchObject({ pending: null, busy: false })
  expect(read().sessions.filter(session => session.id === sessionId)).toHaveLength(1)
  expect(read().timer).toMatchObject({ status: 'running', taskId: other.id })
  expect(read().timer.sessionId).not.toBe(sessionId)
})

test.each([
  ['its own book resumes it', { book }, 'running', false],
  ['free study asks first', {}, 'paused', true],
])('with a paused round on a book, %s', async (_name, choice, status, asks) => {
  await setTimerTarget(null, book)
  await startTimer()
  await pauseTimer()
  const { result } = renderHook(() => useChooseTask(() => {}))
  await act(() => result.current.choose({ ...choice, start: true }))
  expect(read().timer).toMatchObject({ status, bookRef: 'bio' })
  expect(result.current.pending !== null).toBe(asks)
})

test('free study is remembered until something else is chosen', async () => {
  const { result } = renderHook(() => useChooseTask(() => {}))
  await act(() => result.current.choose({}))
  expect(freeStudyStore.getState().free).toBe(true)
  await act(() => result.current.choose({ book }))
  expect([freeStudyStore.getState().free, read().timer.bookRef]).toEqual([false, 'bio'])
})

function Picker() {
  const { timer, preferences } = useStudyStore()
  return <TimerKindPicker timer={timer} preferences={preferences} checkinMinutes={50} onCustom={() => {}} />
}

test('the kind of a running timer stays, and the student is told why', async () => {
  render(<Picker />)
  await act(() => startTimer())
  fireEvent.click(screen.getByRole('tab', { name: 'کرنومتر' }))
  expect(showToast).toHaveBeenLastCalledWith('تایمر روشنه', expect.objectContaining({ id: 'timer-phase-locked' }))
  expect(read().timer.mode).toBe('pomodoro')

  await act(() => resetTimer())
  fireEvent.click(screen.getByRole('tab', { name: 'کرنومتر' }))
  await waitFor(() => expect(read().timer.mode).toBe('stopwatch'))
})
