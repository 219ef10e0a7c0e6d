import { sum } from '@/core/sum'
import { agendaProgress, dayAgenda } from '@/study/data/days/calendar'
import type { StudyBootstrap, TodayStats } from '@/study/data/records/replies'
import type { StudyRoutine, StudyTask } from '@/study/data/records/tasks'
import type { ActiveSession } from '@/study/data/records/timer'
import { tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { bookNames } from './bookNames'
import { studyDays } from './days'
import { focusRulesOf } from './focusRules'
import type { Round } from './state'

const secondsOf = (rounds: Round[]) => sum(rounds.map(round => round.elapsed_seconds))
const roundsOf = (rounds: Round[]) => sum(rounds.map(round => round.rounds))

const finishedRounds = ({ study }: Account) =>
  Object.values(study.rounds).filter(({ status }) => status === 'completed')

/** All that the app keeps of a student's study, as every sync answers it. */
export function studyRecord(server: ApiServer, student: Account): StudyBootstrap {
  const now = server.clock.now()
  const { study } = student
  const tasks = tasksOf(server, student)
  const routines = routinesOf(server, student)
  const days = studyDays(student, now)
  return {
    timer_snapshot: study.timer,
    preferences: study.preferences,
    tasks,
    routines,
    active_session: activeSession(server, student),
    today: todayOf(student, days.at(-1)!, tasks, routines),
    days,
    ever_focused: days.some(({ focus_seconds }) => focus_seconds > 0),
    server_time: server.clock.iso(now),
    focus_rules: focusRulesOf(student),
  }
}

function tasksOf({ clock }: ApiServer, student: Account): StudyTask[] {
  const { tasks, changed } = student.study
  const rounds = new Map<string, Round[]>(Object.keys(tasks).map(id => [id, []]))
  for (const round of finishedRounds(student)) rounds.get(round.task_id ?? '')?.push(round)
  return Object.entries(tasks).map(([id, task]) => ({
    ...task,
    id,
    ...bookNames(task),
    completed_pomodoros: roundsOf(rounds.get(id)!),
    focus_seconds: secondsOf(rounds.get(id)!),
    completed_at: task.completed_at === null ? null : clock.iso(task.completed_at),
    client_updated_at: clock.iso(changed[id]),
  }))
}

function routinesOf({ clock }: ApiServer, { study }: Account): StudyRoutine[] {
  return Object.entries(study.routines).map(([id, routine]) => ({
    ...routine,
    id,
    ...bookNames(routine),
    client_updated_at: clock.iso(study.changed[id]),
  }))
}

function todayOf(
  student: Account,
  today: { date: string; focus_seconds: number },
  tasks: StudyTask[],
  routines: StudyRoutine[],
): TodayStats {
  const ofToday = finishedRounds(student).filter(round => tehranDay(round.completed_at!) === today.date)
  const { done, total } = agendaProgress(dayAgenda(today.date, tasks, routines, today.date))
  return {
    focus_seconds: today.focus_seconds,
    completed_pomodoros: roundsOf(ofToday),
    completed_tasks: done,
    task_count: total,
  }
}

/** The round that goes on, on whichever device. */
function activeSession({ clock }: ApiServer, { study }: Account): ActiveSession | null {
  const active = Object.entries(study.rounds).find(([, { status }]) => status === 'running' || status === 'paused')
  if (!active) return null
  const [id, { segment_started_at: since, started_at, is_assumed: _isAssumed, ...round }] = active
  const passedSeconds = since === null ? 0 : Math.max(0, Math.floor((clock.now() - since) / 1000))
  const isPlanned = since !== null && round.mode !== 'stopwatch'
  return {
    ...round,
    id,
    ...bookNames(round),
    elapsed_seconds: Math.min(round.elapsed_seconds + passedSeconds, round.planned_seconds),
    started_at: clock.iso(started_at),
    segment_started_at: since === null ? null : clock.iso(since),
    ends_at: isPlanned ? clock.iso(since + 1000 * (round.planned_seconds - round.elapsed_seconds)) : null,
    completed_at: null,
    is_full_pomodoro: false,
  }
}

/** What a student has done for one book. */
export function bookSummary({ clock }: ApiServer, student: Account, book: { id: number; ref: string }) {
  const rounds = finishedRounds(student).filter(round => round.book_id === book.id)
  const last = Math.max(...rounds.map(round => round.completed_at!))
  return {
    book_id: book.id,
    book_ref: book.ref,
    focus_seconds: secondsOf(rounds),
    completed_pomodoros: roundsOf(rounds),
    last_studied_at: rounds.length ? clock.iso(last) : null,
  }
}
