import { useState } from 'react'
import { BookPickerSheet } from '@/books/picker/BookPickerSheet'
import { useContinueReading } from '@/books/store/positions'
import type { BookRecord } from '@/core/nav/bookRecord'
import { bookRefOf } from '@/library/data/bookRecords'
import type { CatalogBook } from '@/library/data/libraryRecords'
import { setLibraryTab } from '@/library/libraryTab'
import { dayAgenda } from '../data/days/calendar'
import { useTodayKey } from '../data/days/today'
import { useStudyStore } from '../data/store/studyStore'
import type { EditorRequest } from '../planner/editor/editorForm'
import { TaskEditorSheet } from '../planner/editor/lateEditor'
import { setFocusWorkDay, setStudyView } from '../shared/studyPageState'
import { TimerTaskPicker } from './pickers/TimerTaskPicker'
import type { TaskChoice, TaskChooser } from './pickers/useChooseTask'
import type { TimerTarget } from './useTimerTarget'

export interface PickerRequest {
  /** A choice starts the round. */
  starting: boolean
  /** The target is one of an earlier day. */
  newDay: boolean
}

interface TargetPickerProps {
  /** The picker is open while there is one. */
  request: PickerRequest | null
  target: TimerTarget
  books: BookRecord[]
  catalogue: readonly CatalogBook[]
  choice: TaskChooser
  onGoLibrary: () => void
  onClose: () => void
}

const newTaskForToday: EditorRequest = {}

/** The sheets in which the student says what the round is for. */
export function TargetPicker({ request, target, books, catalogue, choice, onGoLibrary, onClose }: TargetPickerProps) {
  const today = useTodayKey()
  const tasks = useStudyStore(state => state.tasks)
  const routines = useStudyStore(state => state.routines)
  const { taskId, bookRef } = useStudyStore(state => state.timer)
  const agenda = dayAgenda(today, tasks, routines, today).map(item => item.task)
  const recent = useContinueReading(books)?.book
  const [isBookOpen, setBookOpen] = useState(false)
  /** Whether the round starts with the task that is being written; null when none is. */
  const [editorStarts, setEditorStarts] = useState<boolean | null>(null)
  const starting = request?.starting ?? false

  function choose(selection: Pick<TaskChoice, 'taskId' | 'task' | 'book'>, start = starting) {
    onClose()
    setFocusWorkDay(today)
    void choice.choose({ ...selection, start, stay: true })
  }

  function chooseBook(book: BookRecord) {
    const known = entityOf(book)
    if (known) choose({ book: { id: known.id, ref: book.id, label: known.short_label || known.label } })
  }

  const entityOf = (book: BookRecord) => catalogue.find(known => bookRefOf(known) === book.id)

  return (
    <>
      <TimerTaskPicker
        open={request !== null}
        tasks={agenda}
        currentTaskId={taskId}
        free={target.kind === 'free'}
        starting={starting}
        newDay={request?.newDay}
        lastTitle={target.isStale ? target.title : null}
        recent={
          recent && entityOf(recent)
            ? {
                book: recent,
                label: `ادامهٔ ${recent.shortTitle ?? recent.title}`,
                onPick: () => chooseBook(recent),
              }
            : null
        }
        onClose={onClose}
        onFree={() => choose({})}
        onBook={() => setBookOpen(true)}
        onTask={id => choose({ taskId: id, task: agenda.find(task => task.id === id) })}
        onNewTask={() => {
          onClose()
          setEditorStarts(starting)
        }}
        onOpenPlan={() => {
          onClose()
          setStudyView('plan')
        }}
      />
      <BookPickerSheet
        open={isBookOpen}
        title="مطالعه روی کتاب"
        books={books}
        currentBookId={bookRef}
        onSelect={chooseBook}
        onAddBook={() => {
          setBookOpen(false)
          onClose()
          setLibraryTab('explore')
          onGoLibrary()
        }}
        onClose={() => setBookOpen(false)}
      />
      <TaskEditorSheet
        request={editorStarts === null ? null : newTaskForToday}
        onSaved={task => choose({ taskId: task.id, task }, editorStarts ?? false)}
        onClose={() => setEditorStarts(null)}
      />
    </>
  )
}
