import { useState } from 'react'
import { BookPickerSheet } from '@/books/picker/BookPickerSheet'
import { toBookRecords } from '@/library/data/bookRecords'
import { useLibraryBooks } from '@/library/data/libraryQueries'
import { useTodayKey } from '@/study/data/days/today'
import { defaultFocusRules } from '@/study/data/records/preferences'
import type { StudyTask } from '@/study/data/records/tasks'
import { hydrateStudyStore } from '@/study/data/store/studyActions'
import { useStudyStore } from '@/study/data/store/studyStore'
import { startTimer } from '@/study/data/timer/timerActions'
import { FocusLockButton } from '@/study/timer/lock/FocusLockButton'
import { FocusLockController } from '@/study/timer/lock/FocusLockController'
import { FocusLockSheet } from '@/study/timer/lock/FocusLockSheet'
import { FocusLockToggle } from '@/study/timer/lock/FocusLockToggle'
import type { FocusLockView } from '@/study/timer/lock/useFocusLockView'
import { NotifyAskSheet } from '@/study/timer/notify/NotifyAskSheet'
import { EndRoundSwitchSheet } from '@/study/timer/pickers/EndRoundSwitchSheet'
import { TimerKindPicker } from '@/study/timer/pickers/TimerKindPicker'
import { TimerTaskPicker } from '@/study/timer/pickers/TimerTaskPicker'
import { useChooseTask } from '@/study/timer/pickers/useChooseTask'
import { TimerSettingsSheet } from '@/study/timer/settings/TimerSettingsSheet'
import { Button } from '@/ui/controls/Button'
import type { NotifyAskMoment } from '@/ui/device/notifyAsk'

void hydrateStudyStore()
useStudyStore.setState({ rules: { ...defaultFocusRules, lock_multiplier: 2, lock_full_percent: 80 } })

const plain: StudyTask = {
  id: 'plain',
  title: 'مرور لغت‌های درس سه',
  priority: 'med',
  estimated_pomodoros: 1,
  completed_pomodoros: 0,
  book_id: null,
  book_ref: null,
  book_label: null,
  topic_id: null,
  topic_label: null,
  is_completed: false,
  completed_at: null,
  client_updated_at: '',
  focus_seconds: 0,
  due_date: null,
  start_time: null,
  remind_before_minutes: null,
  routine_id: null,
  metrics: [],
  is_skipped: false,
  exam_section_id: null,
  page_from: null,
  page_to: null,
}

const tasksOf = (today: string): StudyTask[] => [
  { ...plain, due_date: today },
  {
    ...plain,
    id: 'long',
    title:
      'زیست‌شناسی: خوندن کامل گفتار دوم فصل گردش مواد در بدن، خلاصه‌نویسی شکل‌ها و حل همهٔ پرسش‌های آخر فصل با پاسخ تشریحی',
    estimated_pomodoros: 5,
    completed_pomodoros: 2,
    book_label: 'زیست‌شناسی (۱) پایهٔ دهم',
    topic_label: 'فصل ۴، گردش مواد در بدن، گفتار ۲: رگ‌ها و فشار خون',
    due_date: today,
    start_time: '23:40',
  },
  { ...plain, id: 'late', title: 'فیزیک: تمرین‌های حرکت', estimated_pomodoros: 2, due_date: '2020-01-01' },
]

const lockView: FocusLockView = {
  offered: true,
  times: 2,
  full: 80,
  on: false,
  waiting: false,
  wanted: false,
  settingOff: false,
  sessionId: null,
  live: true,
  share: 0,
  whole: false,
}
const lockViews: Record<string, FocusLockView> = {
  'lock-off': lockView,
  'lock-setting': { ...lockView, wanted: true, waiting: true, settingOff: true },
  'lock-on': { ...lockView, wanted: true, on: true, share: 0.34 },
  'lock-whole': { ...lockView, wanted: true, on: true, share: 0.86, whole: true },
}
const moments: NotifyAskMoment[] = ['focus', 'zerivu', 'round', 'quiz', 'challenge']

/** What the timer's student chooses and is asked, each sheet by its name. */
export default function TimerSheetsPage() {
  const [open, setOpen] = useState<string | null>(null)
  const { timer, preferences, rules } = useStudyStore()
  const books = toBookRecords(useLibraryBooks().books)
  const today = useTodayKey()
  const tasks = open === 'tasks-none' ? [] : tasksOf(today)
  const [recent] = books
  const choice = useChooseTask(() => {})
  const close = () => setOpen(null)
  const names = ['tasks', 'tasks-start', 'tasks-new-day', 'tasks-none', 'books', 'end', 'settings']

  return (
    <main className="mx-auto flex max-w-[480px] flex-col gap-5 p-4.5">
      <TimerKindPicker
        timer={timer}
        preferences={preferences}
        checkinMinutes={rules.checkin_minutes}
        onCustom={() => {}}
      />
      <div className="flex flex-wrap gap-2">
        {[...names, ...Object.keys(lockViews), ...moments].map(name => (
          <Button key={name} size="sm" variant="secondary" data-open={name} onClick={() => setOpen(name)}>
            {name}
          </Button>
        ))}
        <Button size="sm" data-start onClick={() => startTimer()}>
          شروع
        </Button>
      </div>
      <div className="flex items-center gap-4">
        <FocusLockToggle />
        <FocusLockButton glass="bg-black/40 backdrop-blur-md" />
        <FocusLockController />
      </div>

      <TimerTaskPicker
        open={open?.startsWith('tasks') ?? false}
        tasks={tasks}
        currentTaskId={timer.taskId}
        free={false}
        starting={open === 'tasks-start' || open === 'tasks-new-day'}
        newDay={open === 'tasks-new-day'}
        lastTitle="زیست‌شناسی: گفتار دوم فصل گردش مواد در بدن"
        recent={recent ? { book: recent, label: `ادامهٔ ${recent.shortTitle ?? recent.title}`, onPick: close } : null}
        onClose={close}
        onFree={() => choice.choose({}).then(close)}
        onBook={() => setOpen('books')}
        onTask={id => choice.choose({ taskId: id, task: tasks.find(task => task.id === id) }).then(close)}
        onNewTask={close}
        onOpenPlan={close}
      />
      <BookPickerSheet
        open={open === 'books'}
        books={books}
        currentBookId={books[1]?.id ?? null}
        title="مطالعه روی کتاب"
        onSelect={() => {}}
        onAddBook={close}
        onClose={close}
      />
      <EndRoundSwitchSheet
        open={open === 'end' || choice.pending !== null}
        busy={choice.busy}
        onConfirm={() => choice.confirm().then(close)}
        onCancel={() => {
          choice.cancel()
          close()
        }}
      />
      <TimerSettingsSheet open={open === 'settings'} preferences={preferences} onClose={close} />
      {Object.entries(lockViews).map(([name, view]) => (
        <FocusLockSheet key={name} open={open === name} view={view} onClose={close} />
      ))}
      {moments.map(moment => (
        <NotifyAskSheet key={moment} open={open === moment} moment={moment} onDone={close} />
      ))}
    </main>
  )
}
