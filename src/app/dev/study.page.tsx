/*
 * Exercises the study data through plain controls: the timer, today's totals, and tasks that can
 * be made in bulk. The sections read the study store through hooks and change it by calling the
 * imported actions, so a result returns by way of the store and not from the press itself. The
 * page checks for a session and runs the sync hook once for the sections together.
 */
import { type ReactNode, useEffect, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { loadSession } from '@/core/session/session'
import { dayAgenda } from '@/study/data/days/calendar'
import { useStudyToday, useTodayKey } from '@/study/data/days/today'
import { saveTask, toggleTaskDone } from '@/study/data/store/studyActions'
import { useStudyStore } from '@/study/data/store/studyStore'
import { useStudySync } from '@/study/data/sync/studySync'
import { endRound, pauseTimer, resetTimer, startTimer } from '@/study/data/timer/timerActions'
import { timerElapsedSeconds } from '@/study/data/timer/timerEngine'
import { Button } from '@/ui/controls/Button'
import { Checkbox } from '@/ui/controls/Checkbox'

/** The study data without its screens: the timer, today's figures and tasks, and what the server lacks. */
export default function StudyPage() {
  // Starts as true so that the warning does not flash while the session is still loading.
  const [isSignedIn, setSignedIn] = useState(true)
  useEffect(() => {
    // A null session brings up the warning, but the sections below are rendered either way.
    loadSession().then(session => setSignedIn(session !== null))
  }, [])
  useStudySync()
  return (
    <main className="mx-auto flex max-w-[480px] flex-col gap-6 p-4.5">
      {!isSignedIn && <p className="text-danger">کسی وارد نشده؛ اول از صفحهٔ ورود وارد شو.</p>}
      <Timer />
      <Today />
      <Tasks />
    </main>
  )
}

/** Tests read the value by its name. */
function Figure({ name, label, children }: { name: string; label: string; children: string | number }) {
  // data-value keeps the raw value while the visible text has Persian digits: 12 stays 12 in the
  // attribute and reads ۱۲ on the page, so a reader of the attribute need not convert.
  return (
    <p className="flex justify-between text-[13px] text-mut">
      {label}
      <output data-figure={name} data-value={children} className="font-bold text-ink">
        {toPersianDigits(children)}
      </output>
    </p>
  )
}

const Buttons = ({ children }: { children: ReactNode }) => <div className="flex flex-wrap gap-2">{children}</div>

/**
 * The start button wraps its action in a function, which keeps the click event from arriving as an
 * argument.
 */
function Timer() {
  const timer = useStudyStore(state => state.timer)
  // Date.now is passed uncalled, so React calls it for the first render and not again on later
  // ones.
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    // Stores the clock reading instead of adding one second, so late or skipped ticks do not add
    // up to an error. The tick also causes the render that refreshes the elapsed figure.
    const ticking = setInterval(() => setNow(Date.now()), 1000)
    // Without this the interval would go on after the section is gone.
    return () => clearInterval(ticking)
  }, [])
  return (
    <section className="flex flex-col gap-3">
      <Figure name="phase" label="مرحله">
        {timer.phase}
      </Figure>
      <Figure name="status" label="وضعیت">
        {timer.status}
      </Figure>
      <Figure name="elapsed" label="ثانیه‌ها">
        {timerElapsedSeconds(timer, now)}
      </Figure>
      <Buttons>
        <Button size="sm" onClick={() => startTimer()}>
          شروع
        </Button>
        <Button size="sm" variant="secondary" onClick={pauseTimer}>
          مکث
        </Button>
        <Button size="sm" variant="secondary" onClick={endRound}>
          پایان دور
        </Button>
        <Button size="sm" variant="secondary" onClick={resetTimer}>
          از نو
        </Button>
      </Buttons>
    </section>
  )
}

function Today() {
  const { stats, pendingCount } = useStudyToday()
  // Tells whether the store reports its stored data as read; until then the figures beside it may
  // not yet reflect what this device holds.
  const hydrated = useStudyStore(state => state.hydrated)
  return (
    <section className="flex flex-col gap-3">
      <Figure name="stored" label="دادهٔ این دستگاه">
        {hydrated ? 'خوانده شد' : 'در راه'}
      </Figure>
      <Figure name="today" label="تمرکز امروز، ثانیه">
        {stats.focus_seconds}
      </Figure>
      <Figure name="rounds" label="دورهای امروز">
        {stats.completed_pomodoros}
      </Figure>
      <Figure name="pending" label="تغییرهای نفرستاده">
        {pendingCount}
      </Figure>
    </section>
  )
}

/**
 * The fields that the generated tasks have in common; the title and due date are added at the time
 * of saving.
 */
const plainTask = {
  priority: 'med',
  estimatedPomodoros: 1,
  bookId: null,
  bookRef: null,
  bookLabel: null,
  topicId: null,
  topicLabel: null,
} as const

/**
 * The first figure counts the whole task list, while the list below shows at most the first 20
 * entries of today's agenda. After adding 100 tasks the figure can therefore rise with no new row
 * visible.
 */
function Tasks() {
  const today = useTodayKey()
  const tasks = useStudyStore(state => state.tasks)
  const routines = useStudyStore(state => state.routines)
  const [confirmed, setConfirmed] = useState(0)

  // Saves one after another, waiting for each. If a save rejects, the loop ends there: a failure
  // at the third of 100 leaves the confirmed count raised by 2. Numbering starts at 1 on each
  // press, so titles repeat, and the rows are keyed by task id for that reason.
  async function addTasks(count: number) {
    for (let number = 1; number <= count; number++) {
      await saveTask({ ...plainTask, title: `کار ${toPersianDigits(number)}`, dueDate: today })
      // Needs the updater form, because the function keeps the confirmed value of the render in
      // which it was pressed; adding to that one would stop the count at one more than before.
      setConfirmed(before => before + 1)
    }
  }

  return (
    <section className="flex flex-col gap-3">
      <Figure name="tasks" label="همهٔ کارها">
        {tasks.length}
      </Figure>
      <Figure name="confirmed" label="کارهایی که این صفحه ساخت">
        {confirmed}
      </Figure>
      <Buttons>
        {[1, 100, 250].map(count => (
          <Button key={count} size="sm" variant="secondary" onClick={() => addTasks(count)}>
            {toPersianDigits(count)} کار
          </Button>
        ))}
      </Buttons>
      <ul className="flex flex-col gap-3">
        {dayAgenda(today, tasks, routines, today)
          .slice(0, 20)
          .map(({ task }) => (
            <li key={task.id} className="flex items-center gap-3 text-[14px] text-ink">
              <Checkbox checked={task.is_completed} label={task.title} onChange={() => toggleTaskDone(task)} />
              {task.title}
            </li>
          ))}
      </ul>
    </section>
  )
}
