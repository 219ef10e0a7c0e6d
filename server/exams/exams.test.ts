import { afterEach, beforeEach, expect, test } from 'vitest'
import { type CustomExam, type MyExam, toMyExamList } from '@/exams/data/examRecords'
import { examAddRoom, nextExamSitting } from '@/exams/followedExams'
import { planTasks } from '../../e2e/support/planTasks'
import { newMobile, openTestApi } from '../testClient'

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'

let api: ReturnType<typeof openTestApi>
let student: ReturnType<typeof api.client>
beforeEach(async () => {
  api = openTestApi()
  student = api.client()
  await student.signIn(newMobile)
})
afterEach(() => api.close())

const call = async (method: Method, path: string, body?: unknown) =>
  toMyExamList((await student.call(method, `exams/${path}`, body)).body).exams
const follow = (program_id: string, more = {}) => call('PUT', 'mine', { program_id, keep_others: true, ...more })
const sectionsOf = (exam: MyExam | undefined) => nextExamSitting(exam)!.sections
const coverage = (exam: MyExam | undefined) => sectionsOf(exam).map(({ covered }) => covered)

test('a budget is covered by tasks, by reading and by marks, each page once', async () => {
  const [biology, physics] = sectionsOf((await follow('sepidar-11'))[0])
  const from = biology!.ranges[0]!.from
  const piece = (page_to: number, is_completed: boolean) => ({
    ...{ title: 'زیست', exam_section_id: biology!.id },
    ...{ page_from: from, page_to, is_completed },
  })
  const study = planTasks([piece(from, true), piece(from + 1, true), piece(from + 2, false)])
  await api.control('PATCH', `accounts/${newMobile}`, { study })
  expect(coverage((await call('GET', 'mine'))[0])).toEqual([2, 0, 0, 0])

  // The first printed page is the file's fifth. One of these pages is covered already, and one is before the budget.
  const pages = { [from + 3]: 1, [from + 5]: 1, [from + 6]: 1 }
  const payload = { book_ref: 'bio-11', volume: 'bio-11-pdf', pages, rounds: {} }
  const event = { ...{ id: 'e', device_id: 'phone', entity_id: 'reading:bio-11' }, type: 'reading.progress', payload }
  await student.call('POST', 'study/sync', { events: [{ ...event, occurred_at: new Date().toISOString() }] })
  expect(coverage((await call('GET', 'mine'))[0])).toEqual([3, 0, 0, 0])

  expect(coverage((await call('POST', 'marks', { section_id: physics!.id }))[0])).toEqual([3, physics!.pages, 0, 0])
  expect((await student.call('POST', 'exams/marks', { section_id: 'unknown' })).status).toBe(404)
})

test('a choice that was not made counts as its first option, and the limit holds', async () => {
  const subjects = (exams: MyExam[]) => sectionsOf(exams[0]).map(({ subject }) => subject)
  expect(subjects(await follow('rahnavard-11'))).toEqual(['زیست', 'ریاضی', 'زمین‌شناسی'])
  const picks = { more: ['زبان انگلیسی'] }
  expect(subjects(await follow('rahnavard-11', { picks }))).toEqual(['زیست', 'ریاضی', 'زبان انگلیسی'])

  await follow('sepidar-11')
  expect(await follow('kavan-12')).toHaveLength(3)
  const refused = await student.call('PUT', 'exams/mine', { program_id: 'sepidar-12', keep_others: true })
  expect(refused.status).toBe(409)
  expect(await call('DELETE', 'mine/rahnavard-11')).toHaveLength(2)
})

test.each([
  ['in spring', '2027-04-10', '۱۴۰۵–۱۴۰۶'],
  ['on the last day of summer', '2027-09-22', '۱۴۰۵–۱۴۰۶'],
  ['with Mehr', '2027-09-23', '۱۴۰۶–۱۴۰۷'],
])('the school year of a programme is told %s', async (_name, day, year) => {
  await api.control('POST', 'clock', { now: `${day}T12:00:00+03:30` })
  await student.signIn(newMobile)
  expect((await follow('sepidar-11'))[0]!.program.title).toContain(year)
})

test('an exam that is over takes no place from another', async () => {
  const add = async (day: string) => {
    const { status, body } = await student.call('POST', 'exams/custom', { title: 'زیست', sittings: [{ day }] })
    if (status !== 200) return status
    const { exams, max, maxCustom } = toMyExamList(body)
    return examAddRoom(exams, max, maxCustom).own
  }
  const answers = []
  for (const day of ['2020-01-01', '2099-01-01', '2099-01-02', '2099-01-03', '2099-01-04']) answers.push(await add(day))
  expect(answers).toEqual([true, true, true, false, 409])
})

test('changing an own exam keeps the ids by which the planner knows its sections', async () => {
  const sections = [{ subject: '', book_id: 1101, units: ['فصل ۲'] }, { subject: 'انشا' }]
  const [exam] = await call('POST', 'custom', { title: 'زیست', sittings: [{ day: '2099-01-01', sections }] })
  const path = `custom/${exam!.program.id}`
  const stored: CustomExam = (await student.call('GET', `exams/${path}`)).body
  const [sitting] = stored.sittings
  const changed = { ...stored, sittings: [{ ...sitting!, sections: sitting!.sections.slice(0, 1) }] }
  const [after] = await call('PUT', path, changed)
  expect(sectionsOf(after)).toEqual(sectionsOf(exam).slice(0, 1))
  expect(sectionsOf(after)).toMatchObject([{ book_ref: 'bio-11', pages: 14, ranges: [{ from: 18, to: 31 }] }])
  expect(await call('DELETE', path)).toEqual([])
})

test('chapters are counted through the volumes of a book, and a task covers pages of one volume', async () => {
  const sections = [{ subject: 'فیزیک', book_id: 1102, units: ['فصل ۱', 'فصل ۴'] }]
  const [exam] = await call('POST', 'custom', { title: 'فیزیک', sittings: [{ day: '2099-01-01', sections }] })
  const [section] = sectionsOf(exam)
  expect(section).toMatchObject({ pages: 23, topic_ids: ['phys-11-1-c1', 'phys-11-2-c1'] })

  // Both chapters have the pages 2 to 4.
  const scope = { book_id: 1102, page_from: 2, page_to: 4, is_completed: true }
  const lesson = { ...scope, title: 'فیزیک یازدهم: قطب‌ها تنها نمی‌مانند' }
  const piece = { ...scope, title: 'فیزیک: ص ۲ تا ۴', exam_section_id: section!.id }
  for (const [tasks, covered] of [
    [[{ ...scope, title: 'فیزیک: ص ۲ تا ۴', exam_section_id: 'of another exam' }], 0],
    [[lesson], 3],
    [[piece], 3],
    [[lesson, piece], 3],
    [[piece, piece], 6],
  ] as const) {
    await api.control('PATCH', `accounts/${newMobile}`, { study: planTasks([...tasks]) })
    expect(coverage((await call('GET', 'mine'))[0])).toEqual([covered])
  }
})

test.each([{ day: 'فردا' }, { day: '2099-02-30' }, { day: '2099-01-01', day_end: 'x' }])(
  'an exam on %j is refused, and the others are still answered',
  async sitting => {
    const exam = { title: 'زیست', sittings: [sitting] }
    expect((await student.call('POST', 'exams/custom', exam)).status).toBe(422)
    expect((await student.call('GET', 'exams/mine')).status).toBe(200)
  },
)
