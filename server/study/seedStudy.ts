import { randomUUID } from 'node:crypto'
import { avatarForGender } from '@/avatar/data/avatar'
import { dayMs, hourMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import type { TaskMetric } from '@/study/data/records/tasks'
import { triedMobile } from '../auth/students'
import { tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { focusRules, roundReward } from './focusRules'
import type { KeptRoutine, KeptTask, Round } from './state'

const books = { biology: 1101, physics: 1102, maths: 1103, chemistry: 1104, persian: 1001 }
const bookIds = Object.values(books)

/** Days from today, title, book, and what differs from a plain task. */
const tasks: [inDays: number, title: string, book: number | null, more?: Partial<KeptTask>][] = [
  [-6, 'فصل یک زیست، مرور شکل‌ها', books.biology, { is_completed: true }],
  [-4, 'تمرین‌های جریان الکتریکی', books.physics, { is_completed: true, estimated_pomodoros: 2 }],
  [-2, 'خلاصهٔ فصل دو شیمی', books.chemistry, { is_completed: true }],
  [-1, 'گزارش کار آزمایشگاه', null, { priority: 'high' }],
  [0, 'فصل دو زیست: حواس', books.biology, { is_completed: true }],
  [0, 'تست مثلثات', books.maths, { metrics: [{ kind: 'tests', target: 20, done: 5, label: '' }], priority: 'high' }],
  [0, 'شعر حفظی فارسی', books.persian, { start_time: '20:30', remind_before_minutes: 10 }],
  [1, 'میدان مغناطیسی، درس اول', books.physics, { estimated_pomodoros: 2, start_time: '17:00' }],
  [1, 'مرور واکنش‌ها', books.chemistry],
  [3, 'آزمون زیست کلاس', books.biology, { priority: 'high', estimated_pomodoros: 3 }],
]

const saturdayToWednesday = 31
const everyDay = 127
const routines: [title: string, book: number | null, weekdays: number, startTime: string, metrics: TaskMetric[]][] = [
  ['تست ریاضی', books.maths, saturdayToWednesday, '18:00', [{ kind: 'tests', target: 15, done: 0, label: '' }]],
  ['مرور روز', null, everyDay, '21:30', []],
]

/** Gives the tried student the rounds and lessons for which the ledger rewarded her, and a plan for the week. */
export function seedStudy(server: ApiServer) {
  const student = server.accounts.byMobile(triedMobile)
  if (!student) return
  student.study.preferences.avatar = {
    ...avatarForGender('girl'),
    hair: 'ponytail',
    outfitColor: 6,
    // What she has bought.
    lamp: true,
    mug: true,
    plant: 'cactus',
    widgets: { clock: 'clock' },
  }
  seedRounds(student)
  seedPlan(student, server.clock.now())
}

function seedRounds({ economy, study }: Account) {
  const earned = Object.values(economy.entries).filter(({ currency }) => currency === 'afarin')
  for (const [index, { rule, at }] of earned.entries()) {
    const bookId = bookIds[index % bookIds.length]!
    if (rule === 'read_goftar') study.lessons[`${bookId}:${index}`] = at
    const mode = (['pomodoro', 'countdown', 'stopwatch'] as const).find(mode => roundReward[mode] === rule)
    if (!mode) continue
    const blockSeconds = 60 * focusRules.block_minutes
    study.rounds[randomUUID()] = finishedRound(mode, bookId, at, blockSeconds, 1)
    // Before it she began another and stopped early.
    const shortSeconds = 60 * (6 + ((index * 7) % 13))
    study.rounds[randomUUID()] = finishedRound(mode, bookId, at - 1000 * (blockSeconds + 300), shortSeconds, 0)
  }
}

const finishedRound = (mode: Round['mode'], bookId: number, at: number, seconds: number, rounds: number): Round => ({
  status: 'completed',
  mode,
  task_id: null,
  book_id: bookId,
  topic_id: null,
  planned_seconds: 60 * focusRules.block_minutes,
  elapsed_seconds: seconds,
  started_at: at - 1000 * seconds,
  segment_started_at: null,
  completed_at: at,
  checked_blocks: 0,
  rounds,
})

function seedPlan({ study }: Account, now: number) {
  const today = startOfTehranDay(now)
  for (const [index, [inDays, title, book_id, more]] of tasks.entries()) {
    const id = randomUUID()
    const midnight = today + inDays * dayMs
    study.tasks[id] = { ...plainTask, title, book_id, due_date: tehranDay(midnight), completed_at: null, ...more }
    study.changed[id] = Math.min(now, midnight + 15 * hourMs) - 1000 * (tasks.length - index)
    if (more?.is_completed) study.tasks[id].completed_at = study.changed[id]
  }
  for (const [title, book_id, weekdays, start_time, metrics] of routines) {
    const id = randomUUID()
    const start_date = tehranDay(now - 21 * dayMs)
    study.routines[id] = { ...plainRoutine, title, book_id, weekdays, start_date, start_time, metrics }
    study.changed[id] = now - 21 * dayMs
  }
}

const plainTask = {
  priority: 'med',
  estimated_pomodoros: 1,
  topic_id: null,
  is_completed: false,
  start_time: null,
  remind_before_minutes: null,
  routine_id: null,
  metrics: [],
  is_skipped: false,
  exam_section_id: null,
  exam_links: [],
  page_from: null,
  page_to: null,
} satisfies Partial<KeptTask>

const plainRoutine = {
  topic_id: null,
  end_date: null,
  remind_before_minutes: null,
  estimated_pomodoros: 1,
  is_active: true,
} satisfies Partial<KeptRoutine>
