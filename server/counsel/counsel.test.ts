import { beforeEach, expect, test } from 'vitest'
import { addDays, weekdayIndex } from '@/study/data/days/calendar'
import { parseCounselPlan } from '@/zerivu/counsel/counselPlan'
import { parseCounselWidgets } from '@/zerivu/counsel/counselWidgets'
import { reportCheckText } from '@/zerivu/counsel/widgets/reportCheck'
import { areas } from '../areas'
import { tehranDay } from '../core/clock'
import { type ApiServer, createApiServer } from '../core/server'
import type { Account } from '../core/state'
import { rememberedValues } from '../memory/memoryProfile'
import { answerAsCounsellor } from './answerAsCounsellor'
import { sampleReportCheck } from './reportCard'

let server: ApiServer
let student: Account

beforeEach(() => {
  server = createApiServer({ dataFile: null }, areas)
  student = server.accounts.byMobile('09120000001')!
})

const ask = (question: string) =>
  answerAsCounsellor(server, student, { question, hasPhoto: false, cards: ['plan', 'widgets'] })
const partOf = (question: string, kind: string) => ask(question).after?.find(part => part.kind === kind)?.data

const remember = (dimension: string, ...values: string[]) => {
  student.memory.traits = [
    ...student.memory.traits.filter(trait => trait.dimension !== dimension),
    { dimension, values, source: 'card' },
  ]
}

test('a plan is asked for first when the hours are unknown, with what the memory knows filled in', () => {
  student.memory.traits = [{ dimension: 'goal.focus', values: ['konkur'], source: 'card' }]
  const [form] = parseCounselWidgets(partOf('برنامهٔ این هفته‌ام رو بچین', 'widgets'))
  const known = expect.objectContaining({ dimension: 'goal.focus', values: ['konkur'], need: true })
  expect(form).toMatchObject({ type: 'intake', questions: expect.arrayContaining([known]) })
})

test('a plan holds unread lessons of the own books, on the own days, within the own hours', () => {
  remember('habit.daily_hours', 'h2')
  remember('habit.study_days', 'sat', 'mon', 'wed')
  remember('habit.focus_span', 'm50')
  const plan = parseCounselPlan(partOf('برنامهٔ این هفته‌ام رو بچین', 'plan'))!
  expect(plan.days.length).toBeGreaterThan(0)
  for (const { date, items } of plan.days) {
    expect([0, 2, 4]).toContain(weekdayIndex(date))
    expect(items.reduce((sum, { minutes }) => sum + minutes, 0)).toBeLessThanOrEqual(100)
    for (const { bookId } of items) expect(bookId).not.toBeNull()
  }
})

test('a new plan takes the place of real tasks of the same books on its days, each once', () => {
  remember('habit.daily_hours', 'h6')
  const ownTask = () => Object.values(student.study.tasks).find(task => !task.is_completed && task.book_id !== null)!
  student.study.tasks['next month'] = { ...ownTask(), due_date: addDays(tehranDay(server.clock.now()), 30) }
  const plan = parseCounselPlan(partOf('برنامه‌ام رو با وضعیت الانِ «برنامه» از نو بچین.', 'plan'))!
  const replaced = plan.days.flatMap(({ items }) => items.flatMap(({ replaces }) => replaces.map(({ id }) => id)))
  expect(replaced.length).toBeGreaterThan(0)
  expect(new Set(replaced).size).toBe(replaced.length)
  expect(replaced).not.toContain('next month')
  for (const id of replaced) expect(student.study.tasks[id]).toMatchObject({ is_completed: false })
})

test('a lesson that already stands in the planner is not planned again', () => {
  const titles = () =>
    parseCounselPlan(partOf('برنامهٔ این هفته‌ام رو بچین', 'plan'))!.days.flatMap(({ items }) =>
      items.map(one => one.title),
    )
  const title = titles()[0]!
  const [id, task] = Object.entries(student.study.tasks).find(
    ([, { is_completed, due_date }]) => !is_completed && due_date,
  )!
  student.study.tasks[id] = { ...task, title, due_date: tehranDay(server.clock.now()), routine_id: null }
  expect(titles()).not.toContain(title)
})

test('the answers about a report card come back as what is remembered of it', () => {
  const [form] = parseCounselWidgets({ items: [sampleReportCheck] })
  if (form?.type !== 'report-check') throw new Error('The form must be readable')
  const text = reportCheckText(form, { physics: ['time'], chemistry: ['unread', 'careless'] })
  expect(partOf(text, 'reportMemory')).toMatchObject({ strong: ['زیست‌شناسی'], weak: ['فیزیک', 'شیمی', 'ریاضی'] })
  expect(rememberedValues(student, 'subject.weak')).toEqual(['physics', 'chemistry', 'maths'])
})
