import { expect, test } from 'vitest'
import { toMyExamList } from '@/exams/data/examRecords'
import { nextExamSitting } from '@/exams/followedExams'
import { planTasks } from '../../e2e/support/planTasks'
import { newMobile, openTestApi } from '../testClient'

test('a followed exam is covered by finished tasks, each page once, and by marks', async () => {
  const api = openTestApi()
  const student = api.client()
  await student.signIn(newMobile)
  const call = async (...request: Parameters<typeof student.call>) =>
    toMyExamList((await student.call(...request)).body)
  const readSections = async () => nextExamSitting((await call('GET', 'exams/mine')).exams[0])!.sections

  const { programs } = (await student.call('GET', 'exams/programs')).body
  for (const { id } of programs) await call('PUT', 'exams/mine', { program_id: id, keep_others: true })
  const [first, second] = await readSections()
  const from = first!.ranges[0]!.from
  const piece = (page_to: number, is_completed: boolean) => ({
    ...{ title: 'زیست', exam_section_id: first!.id },
    ...{ page_from: from, page_to, is_completed },
  })
  const study = planTasks([piece(from, true), piece(from + 1, true), piece(from + 2, false)])
  await api.control('PATCH', `accounts/${newMobile}`, { study })
  await call('POST', 'exams/marks', { section_id: second!.id })
  expect((await readSections()).map(({ covered }) => covered)).toEqual([2, second!.pages, 0])

  expect((await student.call('POST', 'exams/marks', { section_id: 'unknown' })).status).toBe(404)
  expect((await call('DELETE', `exams/mine/${programs[0].id}`)).exams).toMatchObject([{ program: programs[1] }])
  await api.close()
})
