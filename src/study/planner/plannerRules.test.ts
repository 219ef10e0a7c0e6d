/*
 * Checks how the planner turns tasks, routines, focus rounds and exams into agendas, reports,
 * timelines and suggestions, without drawing a screen. Dates are offsets from one fixed day. The
 * study log is shared by the tests of its group, and the exams and their tags by the later tests
 * on exams and overdue tasks, so changing one of those records can shift the expected values of
 * several tests.
 */
import { describe, expect, test } from 'vitest'
import type { BookRecord } from '@/core/nav/bookRecord'
import { testExam, testSection } from '@/exams/testExams'
import { catalogBookSchema } from '@/library/data/libraryRecords'
import { addDays, dayAgenda, routineTaskId, weekDaysOf } from '../data/days/calendar'
import type { StudyTask } from '../data/records/tasks'
import type { FocusSession } from '../data/records/timer'
import { createAgendas } from './data/agendas'
import { createStudyLog } from './data/studyLog'
import { isHeavyDay, spillTasks } from './day/dayFigures'
import { buildDayReport, dayReportText } from './day/dayReport'
import { examLinkCandidates } from './editor/fields/examLinkCandidates'
import { openingTime } from './editor/time/startTimes'
import { examPlanRequest } from './exams/examCounsel'
import { createExamTags } from './exams/examTags'
import { planOverdueSpread } from './overdue/overdueSpread'
import { dayPlanSummary, formatClockMinutes } from './plannerTime'
import { planStartSuggestions } from './planSuggestions'
import { findSubject } from './subjectColors'
import { splitTaskTitle } from './task/taskTexts'
import { testRoutine, testTask } from './testTasks'
import { buildTimeline } from './timeline/buildTimeline'
import { neglectedBooks, wasStudiedElsewhere, weekFigures } from './week/weekFigures'

/**
 * A Monday, the third day of a week that starts on Saturday. The week's figures below rely on it:
 * day(-2) is the first day of this week, and day(-8) lies in the week before.
 */
const today = '2027-02-08'
const day = (offset: number) => addDays(today, offset)

test('the cached agendas are those of the calendar, also for an occurrence that was moved or skipped', () => {
  const routines = [testRoutine('words')]
  // The id keeps the day for which the routine made the occurrence, while due_date says where it
  // stands now. So the moved one has the id of day(1) but is due on day(2).
  const occurrence = (offset: number) => ({ id: routineTaskId('words', day(offset)), routine_id: 'words' })
  const tasks = [
    testTask('moved', { ...occurrence(1), due_date: day(2) }),
    testTask('skipped', { ...occurrence(3), due_date: day(3), is_skipped: true }),
    testTask('late', { due_date: day(-1) }),
    testTask('any time'),
  ]
  const agendaOf = createAgendas(tasks, routines, today)
  for (let offset = -2; offset < 5; offset++) {
    expect(agendaOf(day(offset))).toEqual(dayAgenda(day(offset), tasks, routines, today))
  }
})

describe('what was studied', () => {
  // The end is given in Tehran time, and the start follows from the length. A 50-minute round that
  // ends at 00:20 began at 23:30, so 30 of its minutes belong to the day before.
  const round = (bookId: number | null, minutes: number, end: string) =>
    ({ bookId, elapsedSeconds: 60 * minutes, completedAt: new Date(`${end}+03:30`).toISOString() }) as FocusSession
  const log = createStudyLog(
    [round(4, 50, `${today}T00:20`), round(null, 70, `${today}T10:00`), round(9, 5, `${today}T11:00`)],
    [
      { date: day(-8), focus_seconds: 6000, lit: true },
      { date: day(-2), focus_seconds: 540, lit: false },
      { date: today, focus_seconds: 1200, lit: true },
    ],
  )

  test('minutes that only the server knows were studied elsewhere, but a few of them are a matter of rounding', () => {
    // Today the device has 95 minutes against the server's 20, and on day(-2) it lacks only 9. For
    // day(-8) it has no round at all, while the server knows 100 minutes.
    expect([today, day(-2), day(-8)].map(day => wasStudiedElsewhere(log, [day]))).toEqual([false, false, true])
  })

  test('only a book that could be read is called neglected', () => {
    const statuses = { 1: 'ready', 2: 'preparing', 3: 'updating', 4: 'ready' }
    const books = Object.entries(statuses).map(([id, status]) =>
      catalogBookSchema.parse({ id: Number(id), label: id, status }),
    )
    const rounds = [round(4, 25, `${today}T10:00`)]
    const neglected = neglectedBooks(['4', '3', '2', '1'], books, rounds, weekDaysOf(today)[0]!)
    // Book 4 was read this week, and 2 and 3 are not ready, which leaves 1.
    expect(neglected.map(({ id }) => id)).toEqual([1])
  })

  test('a round over midnight counts on both days, and the server adds only what the device lacks', () => {
    const figures = weekFigures(weekDaysOf(today), { log, roundMinutes: 25, agendaOf: () => [], today })
    const onSaturday = weekFigures(weekDaysOf(today), { log, roundMinutes: 25, agendaOf: () => [], today: day(-2) })
    // Saturday has only the server's 9 minutes, Sunday the 30 before midnight, and today 20 + 70 +
    // 5 = 95, to which the server's 20 add nothing.
    expect(figures.days.map(({ studied }) => studied)).toEqual([9, 30, 95, 0, 0, 0, 0])
    // The 9 minutes don't make a study day. The change leaves today out: 9 + 30 = 39 against 100
    // in the week before gives -61. On a Saturday no day of the week is over yet, hence the null
    // below.
    expect(figures).toMatchObject({ studyDays: 2, change: -61, scale: 95 })
    expect(onSaturday.change).toBe(null)
  })

  test('the shared report names free study and unknown books, and adds up the goals', () => {
    const tests = (done: number) => [{ kind: 'tests' as const, target: 20, done, label: '' }]
    const tasks = [
      testTask('a', { book_id: 4, book_label: 'زیست', metrics: tests(20), is_completed: true }),
      testTask('b', { metrics: tests(5) }),
    ]
    // The label lookup finds nothing here, so زیست comes from the task of book 4, and book 9 gets
    // the general word for a book. The goals add up to 20 + 5 of 20 + 20.
    expect(
      dayReportText(buildDayReport(today, tasks, { log, bookLabel: () => null }), today, 'سارا').split('\n'),
    ).toEqual([
      'گزارش کار امروز، سارا',
      'مطالعه: ۱ ساعت و ۳۵ دقیقه',
      '- مطالعهٔ آزاد: ۱ ساعت و ۱۰ دقیقه',
      '- زیست: ۲۰ دقیقه',
      '- کتاب: ۵ دقیقه',
      'تست: ۲۵ از ۴۰',
      'کارهای برنامه: ۱ از ۲',
      'با ولمور',
    ])
    const onOtherDevice = buildDayReport(day(-2), [], { log, bookLabel: () => null })
    expect(dayReportText(onOtherDevice, today, '')).toContain('مطالعه: ۹ دقیقه')
  })
})

// A task is written as its start and its number of half-hour rounds.
test.each([
  { tasks: '08:00x2 11:30x1', now: 600, rows: '08:00 missed, now, gap 10:00, 11:30 next' },
  { tasks: '08:00x2 09:59x1', now: 490, rows: '08:00 active, 09:59 next' },
  { tasks: '08:00x4 08:30x1 10:30x1', now: null, rows: '08:00 next, 08:30 next, 10:30 next' },
  { tasks: '11:00x1 08:00x4 08:30x1', now: null, rows: '08:00 next, 08:30 next, gap 10:00, 11:00 next' },
  { tasks: '08:00x1 23:50x2 24:00x1', now: 1440, rows: '08:00 missed, 23:50 missed' },
  { tasks: '08:00x1', now: 510, rows: '08:00 missed, now' },
])('the timeline of $tasks at minute $now', ({ tasks, now, rows }) => {
  const timed = tasks
    .split(' ')
    .map(text => testTask(text, { start_time: text.slice(0, 5), estimated_pomodoros: Number(text.at(-1)) }))
  // Free time is measured from the latest end so far: 08:00x4 lasts until 10:00, so 10:30 is too
  // close for a gap, although 08:30x1 ended at 09:00. A full hour is a gap, 59 minutes are not. A
  // task that ends at the current minute is already missed, and one at 24:00 is left out, as that
  // is no time of day.
  const drawn = buildTimeline(timed, 30, now).map(entry => {
    if (entry.kind === 'task') return `${formatClockMinutes(entry.start)} ${entry.state}`
    return entry.kind === 'gap' ? `gap ${formatClockMinutes(entry.from)}` : 'now'
  })
  expect(drawn.join(', ')).toBe(rows)
})

test('a heavy day gives away its newest tasks, but none with a time or of a routine', () => {
  expect([150, 170].map(open => isHeavyDay(open, 120))).toEqual([false, true])
  const fields = [{}, {}, {}, { start_time: '08:00' }, { routine_id: 'words' }, { is_completed: true }]
  const tasks = fields.map((more, index) => testTask(`${index}`, { ...more, client_updated_at: `2027-01-1${index}` }))
  // One task of 25 minutes doesn't cover the 30 that are asked for, so a second one goes too.
  expect(spillTasks(tasks, 30, 25).map(({ id }) => id)).toEqual(['2', '1'])
})

test('rounds that were studied are no longer open, and a task without any left is not pushed to the next day', () => {
  const rounds = (estimated_pomodoros: number, completed_pomodoros: number) => ({
    estimated_pomodoros,
    completed_pomodoros,
  })
  const tasks = [
    testTask('half', rounds(2, 1)),
    testTask('over', rounds(1, 2)),
    testTask('done', { is_completed: true }),
  ]
  const items = tasks.map(task => ({ task, virtual: false, overdue: false }))
  // Planned time counts each task in full, 50 + 25 + 25. Of the open time only one round of the
  // first task remains: the second was studied for longer than planned, which gives 0 and not -25.
  expect(dayPlanSummary(items, 25)).toEqual({ planned: 100, open: 25, done: 1, total: 3 })
  expect(spillTasks(tasks, 60, 25).map(({ id }) => id)).toEqual(['half'])
})

const exams = [
  testExam('a', [
    { day: day(-5), days_left: -5, sections: [testSection('a-old', { book_id: 4, ranges: [{ from: 1, to: 9 }] })] },
    {
      day: day(2),
      day_end: day(3),
      days_left: 2,
      sections: [testSection('a-chem'), testSection('a-bio', { book_id: 4 })],
    },
    { day: day(16), days_left: 16, sections: [testSection('a-later')] },
  ]),
  testExam('b', [
    { day: day(3), days_left: 3, sections: [testSection('b-bio', { book_id: 4, ranges: [{ from: 9, to: 20 }] })] },
  ]),
]
const tags = createExamTags(exams, today)

test('a task is tagged by its section, its links and the pages that it shares with a coming sitting', () => {
  const programsOf = (fields: Partial<StudyTask>) => tags.tagsOfTask(testTask('t', fields)).map(tag => tag.programId)
  // Two links to the same exam give one tag, and a link to an unknown section is ignored.
  expect(programsOf({ exam_section_id: 'b-bio', exam_links: ['a-bio', 'a-chem', 'gone'] })).toEqual(['b', 'a'])
  // Page 9 is shared with b-bio, whose range starts there. The pages of a-old fit too, but that
  // sitting is over.
  expect(programsOf({ book_id: 4, page_from: 5, page_to: 9 })).toEqual(['b'])
  expect(programsOf({ book_id: 4, page_from: 5 })).toEqual([])
  expect([1, 2, 3, 4].map(offset => tags.tagsOfDay(day(offset)).length)).toEqual([0, 1, 2, 0])
})

test('a task can be linked to the first sitting after its day, with its own book first', () => {
  const offered = (due: string) => examLinkCandidates(exams, 4, due).map(exam => exam.sections.map(({ id }) => id))
  expect(offered(today)).toEqual([['a-bio', 'a-chem'], ['b-bio']])
  // Exam a's sitting began on day(2), so its next one is offered. That of b falls on the task's
  // own day and is still offered.
  expect(offered(day(3))).toEqual([['a-later'], ['b-bio']])
})

test('the request for a plan names the goal and the other exams', () => {
  const [exam, other] = [
    { ...exams[0]!, target_percent: 70 },
    { ...exams[1]!, next_id: 'b-1' },
  ]
  expect(examPlanRequest(exam, exam.sittings[1]!, [exam, other])).toBe(
    'برای «مرحلهٔ 2» (۲۱ بهمن) برنامه بچین؛ هدفم ۷۰٪ه؛ آزمون‌های دیگه‌م (b (۲۲ بهمن)) رو هم با هم در نظر بگیر.',
  )
})

// Each task takes 50 minutes. The exam on day(2) leaves only today and tomorrow for three of them,
// so one day gets two despite the lack of room. At 23:30 none fits into today, and all three go to
// tomorrow. Letting go drops the task that is 8 days late, but not the one at exactly 7, nor the
// exam tasks, which are later still.
test.each([
  { letGo: false, days: { 'exam 1': 0, 'exam 2': 1, shared: 0, old: 2, week: 3 }, dropped: [] },
  { letGo: true, days: { 'exam 1': 0, 'exam 2': 1, shared: 0, week: 2 }, dropped: ['old'] },
  { minute: 1410, letGo: true, days: { 'exam 1': 1, 'exam 2': 1, shared: 1, week: 2 }, dropped: ['old'] },
])('at minute $minute overdue tasks are spread around the routines, exam tasks first and in time', example => {
  const late = (title: string, daysAgo: number, fields: Partial<StudyTask> = {}) =>
    testTask(title, { due_date: day(-daysAgo), estimated_pomodoros: 2, ...fields })
  const tasks = [
    ...[late('week', 7), late('old', 8)],
    ...[1, 2].map(n => late(`exam ${n}`, 10 * n, { exam_section_id: 'a-bio' })),
    // It was planned for a later exam, but the first one needs its pages too.
    late('shared', 30, { exam_section_id: 'a-later', exam_links: ['a-bio'] }),
  ]
  // The routine takes 50 of each day's 120 minutes, so a day has room for one task.
  const agendaOf = createAgendas(tasks, [testRoutine('words', { estimated_pomodoros: 2 })], today)
  const data = { agendaOf, today, roundMinutes: 25, capacity: null }
  const plan = planOverdueSpread(data, tags.deadlineOf, example.letGo, example.minute ?? 600)
  expect(Object.fromEntries(plan.moves.map(move => [move.task.id, move.day]))).toEqual(
    Object.fromEntries(Object.entries(example.days).map(([title, offset]) => [title, day(offset)])),
  )
  expect(plan.dropped.map(({ id }) => id)).toEqual(example.dropped)
})

// Times go to the nearest five minutes, 10:58 up to 11:00 and 10:57 down to 10:55. But 23:58
// becomes 23:55, since rounding up would leave the day.
test.each([
  ['10:58', 11, 0],
  ['10:57', 10, 55],
  ['23:58', 23, 55],
  [null, 0, 0],
])('at 23:40 the time picker opens %s as %i:%i', (time, hour, minute) => {
  expect(openingTime(time, new Date(2027, 1, 8, 23, 40))).toEqual({ hour, minute })
})

// The first title is cut at its colon, and the later comma stays in the rest. A title is left
// whole if nothing follows the mark, if the colon belongs to a clock time, or if the head is too
// long, as with 29 letters.
test.each([
  ['فیزیک: فصل ۲، حرکت', { head: 'فیزیک', rest: 'فصل ۲، حرکت' }],
  ['زیست:', null],
  ['کلاس ساعت ۱۶:۳۰', null],
  [`${'ب'.repeat(29)}، بقیه`, null],
])('the title %s on a card', (title, parts) => {
  expect(splitTaskTitle(title)).toEqual(parts)
})

test('the title names the subject before the book does', () => {
  const subjects = [findSubject('فیزیک و شیمی', 'زیست'), findSubject('مرور', null, 'زیست ۲'), findSubject('مرور')]
  expect(subjects.map(subject => subject?.key)).toEqual(['chem', 'bio', undefined])
})

// دینامیک begins much like دینی but isn't religion, so its subject comes from the book. Digits,
// brackets and endings, as in ریاضیات۲ and شیمیمو, don't hide a subject.
test.each([
  ['دینامیک: قانون دوم', 'فیزیک یازدهم', 'physics'],
  ['املاح آب', 'شیمی یازدهم', 'chem'],
  ['زمینهٔ کار و منطقهٔ ما', null, undefined],
  ['دینی: درس ۲', null, 'religion'],
  ['(ریاضیات۲)', null, 'math'],
  ['زیست‌شناسی', null, 'bio'],
  ['جغرافیای ایران', null, 'social'],
  ['شیمیمو بخونم', null, 'chem'],
])('a subject counts only as a word of its own: %s', (title, book, key) => {
  expect(findSubject(title, book)?.key).toBe(key)
})

test.each([
  { shelf: ['phys', 'chem'], begun: 'history', suggested: ['chem', 'phys'] },
  { shelf: ['phys', 'chem'], begun: 'phys', suggested: ['phys'] },
  { shelf: ['bio'], begun: null, suggested: [] },
  { shelf: [], begun: null, suggested: ['history', 'chem'] },
  { shelf: ['coming', 'phys'], begun: 'coming', suggested: ['phys'] },
])('with $shelf on the shelf and $begun begun, an empty plan suggests $suggested', ({ shelf, begun, suggested }) => {
  const books = ['history', 'bio', 'chem', 'phys', 'coming'].map(id => {
    const status = id === 'coming' ? 'preparing' : 'ready'
    return { id, title: id, palette: ['a', 'b', 'c'], status } as const as unknown as BookRecord
  })
  const spotOf = ({ id }: BookRecord) => (id === begun ? { page: 3, volumeLabel: null, at: 1 } : null)
  const planned = [testTask('t', { book_ref: 'bio' })]
  // The order is the catalogue's, so chem comes before phys. A begun book that isn't on the shelf
  // is ignored, and a begun one that can be opened is suggested alone. A shelf with only bio,
  // which has an open task, gives nothing and doesn't fall back to the catalogue.
  expect(planStartSuggestions(planned, books, shelf, spotOf).map(({ bookRef }) => bookRef)).toEqual(suggested)
})
