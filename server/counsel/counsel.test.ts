import { beforeEach, expect, test } from 'vitest'
import { dayMs, hourMs, minuteMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import { blankCustomSection } from '@/exams/customExam'
import { sittingPlans } from '@/exams/detail/sittingView'
import { formatExamDay } from '@/exams/examDay'
import { addDays, weekdayIndex } from '@/study/data/days/calendar'
import { taskFromDraft } from '@/study/data/records/taskDraft'
import { suggestedTaskDraft } from '@/study/planner/data/planTasks'
import { plannedPieces } from '@/study/planner/exams/examTasks'
import { parseCounselPlan } from '@/zerivu/counsel/counselPlan'
import { parseCounselWidgets } from '@/zerivu/counsel/counselWidgets'
import { reportCheckText } from '@/zerivu/counsel/widgets/reportCheck'
import { areas } from '../areas'
import { tehranDay } from '../core/clock'
import { type ApiServer, createApiServer } from '../core/server'
import type { Account } from '../core/state'
import { myExamsAnswer } from '../exams/examAnswers'
import { rememberedValues } from '../memory/memoryProfile'
import { gradeIdOf, majorIdOf } from '../onboarding/catalog'
import type { ReadBook } from '../reading/state'
import { studyRecord } from '../study/studyRecord'
import { answerAsCounsellor } from './answerAsCounsellor'
import { sampleReportCheck } from './reportCard'

let server: ApiServer
let student: Account

beforeEach(() => {
  server = createApiServer({ dataFile: null }, areas)
  // What fits into today depends on the hour.
  server.clock.set(startOfTehranDay(Date.now()) + 12 * hourMs)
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

/** Puts a plan into the planner, as the app does. */
function pour(data: unknown) {
  const { days } = parseCounselPlan(data)!
  const { tasks } = student.study
  const items = days.flatMap(({ date, items }) => items.map(item => ({ ...item, date })))
  for (const { minutes, start, replaces, ...item } of items) {
    const draft = suggestedTaskDraft({ ...item, rounds: minutes / 25, startTime: start })
    const id = `task ${Object.keys(tasks).length}`
    tasks[id] = { ...taskFromDraft(id, draft, undefined, server.clock.now()), completed_at: null }
    for (const replaced of replaces) tasks[replaced.id]!.is_skipped = true
  }
}

/** Returns how many pages each exam's page offers to plan. */
const offered = () =>
  myExamsAnswer(server, student).exams.map(({ sittings: [shown] }) => {
    return sittingPlans(shown!, plannedPieces(studyRecord(server, student).tasks)).plan.pages
  })

test('a plan is asked for first when the hours are unknown, with what the memory knows filled in', () => {
  student.memory.traits = [{ dimension: 'goal.focus', values: ['konkur'], source: 'card' }]
  const [form] = parseCounselWidgets(partOf('برنامهٔ این هفته‌ام رو بچین', 'widgets'))
  const known = expect.objectContaining({ dimension: 'goal.focus', values: ['konkur'], need: true })
  expect(form).toMatchObject({ type: 'intake', questions: expect.arrayContaining([known]) })
})

test.each([
  ['a sixth-grader', 6, null, ['علوم', 'مطالعات اجتماعی'], ['آمادگی کنکور', 'فیزیک', 'تاریخ']],
  ['humanities', 11, 'ensani', ['آمادگی کنکور', 'تاریخ', 'جغرافیا'], ['فیزیک', 'شیمی', 'زیست‌شناسی']],
  ['sciences', 11, 'tajrobi', ['آمادگی کنکور', 'فیزیک', 'زیست‌شناسی'], ['علوم', 'تاریخ']],
] as const)('the form has the subjects and goals of %s', (_, grade, major, offered, others) => {
  Object.assign(student.profile, { grade_id: gradeIdOf(grade), major_id: major && majorIdOf(major) })
  // What was true before a change of grade or major is asked again.
  student.memory.traits = [{ dimension: 'subject.weak', values: ['physics', 'history', 'science'], source: 'card' }]
  const [form] = parseCounselWidgets(partOf('برنامهٔ این هفته‌ام رو بچین', 'widgets'))
  if (form?.type !== 'intake') throw new Error('The form must be readable')
  const labels = form.questions.flatMap(({ options }) => options.map(({ label }) => label))
  expect(labels).toEqual(expect.arrayContaining([...offered]))
  for (const label of others) expect(labels).not.toContain(label)
  expect(form.questions.find(({ dimension }) => dimension === 'subject.weak')!.values).toHaveLength(1)
})

test.each([
  ['morning', 'h2', 'no class', '07:00'],
  ['night', 'h2', 'no class', '20:00'],
  ['night', 'h6', 'no class', '18:10'],
  ['night', 'h6', '20:00', '18:00'],
])('a plan by the hour for the %s, with %s and a class at %s, begins at %s', (time, hours, classTime, start) => {
  remember('habit.daily_hours', hours)
  remember('habit.plan_style', 'hourly')
  remember('habit.free_time', time)
  student.study = { ...student.study, tasks: {}, routines: {} }
  if (classTime !== 'no class') {
    const date = addDays(tehranDay(server.clock.now()), 1)
    const draft = suggestedTaskDraft({ title: 'کلاس زبان', date, rounds: 2, startTime: classTime })
    student.study.tasks.class = { ...taskFromDraft('class', draft, undefined, 0), completed_at: null }
  }
  student.exams = { followed: [], marks: [], own: [] }
  const [, tomorrow] = parseCounselPlan(partOf('برنامهٔ این هفته‌ام رو بچین', 'plan'))!.days
  expect(tomorrow!.items[0]!.start).toBe(start)
  expect(tomorrow!.items.at(-1)!.start).not.toBeNull()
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
  student.study.tasks = {}
  pour(partOf(followUp, 'plan', wish, 'استرس دارم'))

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

test('the plan for an exam leaves out no page that lessons of the planner have, and takes no hour twice', () => {
  remember('habit.daily_hours', 'h4')
  remember('habit.plan_style', 'hourly')
  student.library.shelf = ['phys-11', 'bio-11']
  // The exam's page offers to plan what was read as well.
  const volumes = { 'phys-11-1-pdf': { 5: [1, 0], 6: [1, 0] } } satisfies ReadBook['volumes']
  student.reading.books = { 'phys-11': { volumes, rounds: {}, position: null } }
  student.study.tasks = {}
  // Both chapters have the pages 1 to 11.
  const section = { ...blankCustomSection(), id: 'physics', book_id: 1102, units: ['فصل ۱', 'فصل ۴'] }
  const sitting = {
    id: 'sitting',
    title: 'نوبت اول',
    day: addDays(tehranDay(server.clock.now()), 25),
    sections: [section],
  }
  const exam = { id: 'own', title: 'فیزیک', kind: 'school', target_percent: null } as const
  student.exams = { followed: [], marks: [], own: [{ ...exam, sittings: [{ ...sitting, format: 'test' }] }] }

  pour(partOf('برنامهٔ این هفته‌ام رو بچین', 'plan'))
  expect(offered()).toEqual([23])
  const lesson = Object.values(student.study.tasks).find(task => task.book_id === 1102)!
  student.study.tasks.exercises = { ...lesson, title: 'حل تمرین', start_time: null }
  pour(partOf('برای «نوبت اول» برنامه بچین', 'plan'))
  expect(offered()).toEqual([0])
  expect(lesson.is_skipped).toBe(true)
  expect(student.study.tasks.exercises.is_skipped).toBe(false)
  const starts = Object.values(student.study.tasks).flatMap(({ due_date, start_time, is_skipped }) =>
    start_time && !is_skipped ? `${due_date} ${start_time}` : [],
  )
  expect(new Set(starts).size).toBe(starts.length)
})

/** An own exam in so many days, on these pages of the biology book. */
function ownExam(title: string, inDays: number, from: number, to: number) {
  const day = addDays(tehranDay(server.clock.now()), inDays)
  const sections = [{ ...blankCustomSection(), id: title, book_id: 1101, ranges: [{ from, to }] }]
  const sittings = [{ id: title, title, day, format: 'test' as const, sections }]
  return { id: title, title, kind: 'school' as const, target_percent: null, sittings }
}

test('of two exams on the same day, the plan is for the one whose title is asked for', () => {
  remember('habit.daily_hours', 'h2')
  const own = ['فیزیک', 'زیست'].map(title => ownExam(title, 5, 1, 9))
  student.exams = { followed: [], marks: [], own }
  for (const { title, sittings } of own) {
    const wish = `برای «${title}» (${formatExamDay(sittings[0]!.day)}) برنامه بچین.`
    expect(parseCounselPlan(partOf(wish, 'plan'))?.title).toContain(title)
  }
})

test('pages that two exams share are planned once, for the one asked for and in time for the first', () => {
  remember('habit.daily_hours', 'h2')
  student.study.tasks = {}
  student.reading.books = {}
  const [near, far] = [ownExam('میان‌ترم', 4, 1, 17), ownExam('نوبت اول', 12, 10, 31)]
  student.exams = { followed: [], marks: [], own: [near, far] }
  // The second plan finds the first one in the planner.
  for (const [asked, other] of [
    [far, near],
    [near, far],
  ] as const) {
    pour(partOf(`برای «${asked.title}» برنامه بچین`, 'plan'))
    const pages = Object.values(student.study.tasks)
      .filter(task => task.exam_section_id && !task.is_skipped)
      .flatMap(({ page_from, page_to, ...task }) =>
        Array.from({ length: page_to! - page_from! + 1 }, (_, index) => ({ ...task, page: page_from! + index })),
      )
      .sort((a, b) => a.page - b.page)
    expect(pages.map(({ page }) => page)).toEqual(Array.from({ length: 31 }, (_, index) => index + 1))
    for (const task of pages.slice(9, 17)) {
      expect(task).toMatchObject({ exam_section_id: asked.id, exam_links: [other.id] })
      expect(task.due_date! < near.sittings[0]!.day).toBe(true)
    }
  }
})

test('a plan for the nearer exam leaves the second pass for the later one', () => {
  remember('habit.daily_hours', 'h2')
  student.study.tasks = {}
  student.reading.books = {}
  student.exams = { followed: [], marks: [], own: [ownExam('میان‌ترم', 5, 1, 17), ownExam('نوبت', 12, 10, 31)] }
  pour(partOf('برای «نوبت» برنامه بچین', 'plan'))
  const first = Object.values(student.study.tasks).find(({ page_from }) => page_from === 10)!
  const inTenDays = addDays(tehranDay(server.clock.now()), 10)
  student.study.tasks.second = { ...first, title: 'دور دوم', due_date: inTenDays }
  const plan = parseCounselPlan(partOf('برای «میان‌ترم» برنامه بچین', 'plan'))!
  const replaced = plan.days.flatMap(({ items }) => items.flatMap(({ replaces }) => replaces.map(({ title }) => title)))
  expect(replaced).toContain(first.title)
  expect(replaced).not.toContain('دور دوم')
})

test.each([
  ['one is too far away for it', 5, 25, [0, 1, 2, 3, 4, 5, 6], ['نوبت', 'میان‌ترم']],
  ['one comes before the next study day', 2, 7, [6], ['نوبت']],
])('a week planned anew takes no page from two exams, also if %s', (_, near, far, studyDays, asked) => {
  const today = weekdayIndex(tehranDay(server.clock.now()))
  const weekdays = ['sat', 'sun', 'mon', 'tue', 'wed', 'thu', 'fri']
  remember('habit.daily_hours', 'h2')
  remember('habit.study_days', ...studyDays.map(inDays => weekdays[(today + inDays) % 7]!))
  student.study.tasks = {}
  student.reading.books = {}
  student.exams = { followed: [], marks: [], own: [ownExam('میان‌ترم', near, 1, 12), ownExam('نوبت', far, 10, 31)] }
  for (const title of asked) pour(partOf(`برای «${title}» برنامه بچین`, 'plan'))
  const before = offered()
  pour(partOf('برنامه‌ام رو با وضعیت الانِ «برنامه» از نو بچین.', 'plan'))
  expect(offered()).toEqual(before)
})

const anew = 'برنامه‌ام رو با وضعیت الانِ «برنامه» از نو بچین.'

/** The student reads a page of the biology book in the reader. The book's first page is the file's fifth. */
const readPage = (page: number) => {
  const volumes = { 'bio-11-pdf': { [page + 4]: [1, 0] } } satisfies ReadBook['volumes']
  student.reading.books = { 'bio-11': { volumes, rounds: {}, position: null } }
}

const shortenFirstExam = () => {
  student.exams.own[0]!.sittings[0]!.sections[0]!.ranges = [{ from: 7, to: 12 }]
}

test.each([
  ['today has no time for all that she has missed', 'نوبت', 1, 'برنامهٔ امروز رو بچین.'],
  ['tomorrow has no time for it', 'نوبت', 2, 'برنامهٔ فردا رو بچین.'],
  ['tomorrow is too late for the first one', 'میان‌ترم', 4, 'برنامهٔ فردا رو بچین.'],
  ['she has read it meanwhile', 'نوبت', 0, anew, () => readPage(20)],
  ['the first one has become shorter', 'میان‌ترم', 2, 'برای «میان‌ترم» برنامه بچین', shortenFirstExam],
])('a new plan takes no page from two exams, also if %s', (_, asked, missedDays, wish, meanwhile?: () => void) => {
  remember('habit.daily_hours', 'h2')
  student.library.shelf = ['bio-11']
  student.study.tasks = {}
  student.reading.books = {}
  student.exams = { followed: [], marks: [], own: [ownExam('میان‌ترم', 5, 7, 35), ownExam('نوبت', 18, 16, 32)] }
  pour(partOf(`برای «${asked}» برنامه بچین`, 'plan'))
  server.clock.set(server.clock.now() + missedDays * dayMs)
  meanwhile?.()
  const before = offered()
  pour(partOf(wish, 'plan'))
  expect(offered()).toEqual(before)
})

test('a plan made anew after she has named fewer hours keeps to them', () => {
  student.study = { ...student.study, tasks: {}, routines: {} }
  student.exams = { followed: [], marks: [], own: [ownExam('نوبت', 25, 1, 80)] }
  for (const hours of ['h4', 'h1']) {
    remember('habit.daily_hours', hours)
    pour(partOf(anew, 'plan'))
  }
  const open = Object.values(student.study.tasks).filter(task => !task.is_skipped)
  expect(open.reduce((rounds, task) => rounds + task.estimated_pomodoros, 0)).toBe(7 * 2)
})

test.each([
  [22 * 60 + 30, 50],
  [23 * 60 + 50, 0],
])('a plan that is asked for at minute %i of the day has %i minutes for today', (minute, minutes) => {
  remember('habit.daily_hours', 'h4')
  student.study = { ...student.study, tasks: {}, routines: {} }
  student.exams = { followed: [], marks: [], own: [ownExam('نوبت', 6, 1, 60)] }
  server.clock.set(startOfTehranDay(server.clock.now()) + minute * minuteMs)
  const today = tehranDay(server.clock.now())
  const { days } = parseCounselPlan(partOf('برای «نوبت» برنامه بچین.', 'plan'))!
  const items = days.flatMap(({ date, items }) => (date === today ? items : []))
  expect(items.reduce((sum, item) => sum + item.minutes, 0)).toBe(minutes)
})

test('a plan written anew takes the place of what plans have put into its days, each once, and of none of her own tasks', () => {
  remember('habit.daily_hours', 'h2')
  const { tasks } = student.study
  const own = Object.keys(tasks)
  pour(partOf('برنامهٔ این هفته‌ام رو بچین', 'plan'))
  const planned = Object.keys(tasks).filter(id => !own.includes(id))
  tasks['next month'] = { ...tasks[planned[0]!]!, due_date: addDays(tehranDay(server.clock.now()), 30) }
  const counted = planned.at(-1)!
  tasks[counted]!.metrics = [{ kind: 'tests', target: 20, done: 7, label: '' }]
  const plan = parseCounselPlan(partOf(anew, 'plan'))!
  const replaced = plan.days.flatMap(({ items }) => items.flatMap(({ replaces }) => replaces.map(({ id }) => id)))
  expect(replaced.length).toBeGreaterThan(0)
  expect(new Set(replaced).size).toBe(replaced.length)
  expect(planned.filter(id => id !== counted)).toEqual(expect.arrayContaining(replaced))
})

test('a plan that is written anew at once leaves the work on its days', () => {
  const workOf = (data: unknown) =>
    parseCounselPlan(data)!.days.map(({ date, items }) => [date, items.map(({ title }) => title)])
  const plan = partOf('برنامهٔ این هفته‌ام رو بچین', 'plan')
  pour(plan)
  expect(workOf(partOf(anew, 'plan'))).toEqual(workOf(plan))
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

test('a lesson that the student has ticked is not planned again', () => {
  student.study.tasks = {}
  const titles = () => Object.values(student.study.tasks).map(({ title }) => title)
  pour(partOf('برنامهٔ این هفته‌ام رو بچین', 'plan'))
  for (const task of Object.values(student.study.tasks)) task.is_completed = true
  server.clock.set(server.clock.now() + 7 * dayMs)
  pour(partOf('برنامهٔ این هفته‌ام رو بچین', 'plan'))
  expect(new Set(titles()).size).toBe(titles().length)
})

test('the answers about a report card come back as what is remembered of it', () => {
  const [form] = parseCounselWidgets({ items: [sampleReportCheck] })
  if (form?.type !== 'report-check') throw new Error('The form must be readable')
  const text = reportCheckText(form, { physics: ['time'], chemistry: ['unread', 'careless'] })
  expect(partOf(text, 'reportMemory')).toMatchObject({ strong: ['زیست‌شناسی'], weak: ['فیزیک', 'شیمی', 'ریاضی'] })
  expect(rememberedValues(student, 'subject.weak')).toEqual(['physics', 'chemistry', 'maths'])
})
