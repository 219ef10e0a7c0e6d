import { beforeEach, expect, test } from 'vitest'
import { dayMs } from '@/core/time/durations'
import { addDays, weekdayIndex } from '@/study/data/days/calendar'
import { parseCounselPlan } from '@/zerivu/counsel/counselPlan'
import { parseCounselWidgets } from '@/zerivu/counsel/counselWidgets'
import { reportCheckText } from '@/zerivu/counsel/widgets/reportCheck'
import { areas } from '../areas'
import { tehranDay } from '../core/clock'
import { type ApiServer, createApiServer } from '../core/server'
import type { Account } from '../core/state'
import { myExamsAnswer } from '../exams/examAnswers'
import { rememberedValues } from '../memory/memoryProfile'
import { answerAsCounsellor } from './answerAsCounsellor'
import { sampleReportCheck } from './reportCard'

let server: ApiServer
let student: Account

beforeEach(() => {
  server = createApiServer({ dataFile: null }, areas)
  student = server.accounts.byMobile('09120000001')!
})

const ask = (question: string, earlier: string[]) =>
  answerAsCounsellor(server, student, { question, earlier, hasPhoto: false, cards: ['plan', 'widgets'] })
const partOf = (question: string, kind: string, ...earlier: string[]) =>
  ask(question, earlier).after?.find(part => part.kind === kind)?.data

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

test('a plan for an exam holds all that is missing for it, and whoever carries it out is never behind', () => {
  remember('habit.daily_hours', 'h1')
  remember('habit.study_days', 'thu', 'fri')
  // One of its books is not on the shelf, and one of its subjects has no book.
  student.library.shelf = ['bio-11', 'math-11', 'psych-11']
  student.exams.followed = [
    { program_id: 'rahnavard-11', picks: { more: ['زمین‌شناسی', 'زبان انگلیسی'] }, target_percent: null },
  ]
  const myExam = () => myExamsAnswer(server, student).exams[0]!
  const [sitting] = myExam().sittings
  expect(sitting!.percent).toBeLessThan(100)

  const followUp = 'جواب‌هام رو دادم؛ حالا با همین‌ها برنامه‌ام رو بچین.'
  const wish = `برای آزمون ${sitting!.title} یه برنامهٔ روزبه‌روز برام بچین`
  const { days } = parseCounselPlan(partOf(followUp, 'plan', wish, 'استرس دارم'))!
  const template = Object.values(student.study.tasks)[0]!
  const tasks = days.flatMap(({ date, items }) =>
    items.map(item => ({
      ...{ ...template, title: item.title, due_date: date, is_completed: false, routine_id: null },
      ...{ book_id: item.bookId, exam_section_id: item.examSectionId, page_from: item.pageFrom, page_to: item.pageTo },
    })),
  )
  student.study.tasks = Object.fromEntries(tasks.map((task, index) => [`task ${index}`, task]))

  const paces = Array.from({ length: sitting!.days_left! }, () => {
    const { pace } = myExam()
    const today = tehranDay(server.clock.now())
    for (const task of Object.values(student.study.tasks)) if (task.due_date === today) task.is_completed = true
    server.clock.set(server.clock.now() + dayMs)
    return pace
  })
  expect(paces).not.toContain('behind')
  expect(myExam().sittings[0]).toMatchObject({ days_left: 0, percent: 100 })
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
