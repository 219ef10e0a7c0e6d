import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { ApiError } from '@/core/api/apiError'
import { apiFetch } from '@/core/api/apiFetch'
import { blankCustomSection, blankCustomSitting, normaliseCustomExam, validateCustomExam } from './customExam'
import { removeMyExam, saveMyExam } from './data/examApi'
import { useMyExams, useMyExamsMutation } from './data/examQueries'
import { type CustomExam, type CustomExamSection, toMyExamList } from './data/examRecords'
import { readMyExamsCache, writeMyExamsCache } from './data/myExamsCache'
import { useSaveCustomExam } from './data/useSaveCustomExam'
import { parseExamDraft } from './draft/examDraft'
import { changedExam } from './editor/examChanges'
import { hashedSubjectColor } from './examSubjectColor'
import { countDownExams, examAddRoom, examPaceDelta, nearestExam, nextExamSitting } from './followedExams'
import { testExam } from './testExams'

// Vitest moves this call above the imports, so the modules under test get the mock as well.
vi.mock('@/core/api/apiFetch', () => ({ apiFetch: vi.fn() }))

beforeEach(() => localStorage.clear())

/**
 * The sittings cover a past day, one with the defaults of `testExam`, and today with 40 percent.
 * Later tests rely on the third being the next one.
 */
const exam = testExam('a', [{ days_left: -3 }, {}, { days_left: 0, percent: 40 }])

test('the exam whose next sitting comes first is the nearest, and the first in the list', () => {
  const unannounced = testExam('b', [{ days_left: null }])
  const [far, near] = [testExam('c', [{ days_left: 30 }]), testExam('d', [{ days_left: -2 }, { days_left: 5 }])]
  // The past sitting of `d` must not count: its next one is in 5 days, before the 30 of `c`. An
  // exam without a date comes last, and is the nearest only if there is no other.
  expect(nearestExam([unannounced, far, near])).toBe(near)
  expect(countDownExams(listOf(unannounced, far, near), today).exams).toEqual([near, far, unannounced])
  expect([nearestExam([unannounced]), nearestExam([])]).toEqual([unannounced, undefined])
})

/**
 * This has to stand above the `test.each` tables, which are built while the module loads. The test
 * before it may use it, since its body runs later.
 */
const listOf = (...exams: (typeof exam)[]) => ({ exams, max: 3, maxCustom: 0 })

test.each([
  [
    { exams: [], max_exams: 2 },
    { ...listOf(), max: 2 },
  ],
  [{ exam, max_custom: 'many' }, listOf(exam)],
  [{ exam: null }, listOf()],
])('both forms of the answer become a list (%#)', (answer, list) => {
  // The limits fall back to 3 and 0 if they are missing or, like 'many', not a number. A single
  // exam becomes a list of one, and null an empty list.
  expect(toMyExamList(answer)).toEqual(list)
})

test.each([
  [{ v1: exam }, listOf(exam)],
  [{ v1: exam, v2: { exams: [], max: 3 } }, listOf()],
  [{ v2: {} }, undefined],
  [{ v2: { exams: [{ program: null }] } }, undefined],
])('the device’s copy is checked before a screen gets it (%#)', (stored, list) => {
  // `v1` held a single exam and `v2` holds a list. If both are there the list wins, even when it
  // is empty; a list that can't be read gives undefined.
  for (const [key, value] of Object.entries(stored))
    localStorage.setItem(`velmor.exams.mine.${key}`, JSON.stringify(value))
  expect(readMyExamsCache()).toEqual(list)
})

/**
 * A new client for each call keeps one render's answers out of the next. Without retries a failed
 * fetch shows as an error at once.
 */
function renderWithCache<Result>(useResult: () => Result) {
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  return renderHook(useResult, { wrapper }).result
}

test('the device’s copy shows at once, but not while the feature is off', () => {
  writeMyExamsCache(listOf(exam))
  // This promise never settles, so whatever the hook returns must come from the device's copy.
  vi.mocked(apiFetch).mockReturnValue(new Promise(() => {}))
  expect(renderWithCache(() => useMyExams()).current.data).toEqual(listOf(exam))
  expect(renderWithCache(() => useMyExams(false)).current.data).toBeUndefined()
})

test('a new device whose first call fails does not take the student for one without exams', async () => {
  localStorage.clear()
  vi.mocked(apiFetch).mockRejectedValue(new Error('503'))
  const hook = renderWithCache(() => useMyExams())
  await waitFor(() => expect(hook.current.isMissing).toBe(true))
  // Undefined means that nothing is known yet. An empty list would say that the student has no
  // exams.
  expect(hook.current.data).toBeUndefined()
})

test('a slow fetch does not take away an exam that was added meanwhile', async () => {
  let answerFetch: (answer: unknown) => void = () => {}
  // The PUT is answered at once, while the GET stays open until the test calls `answerFetch`. That
  // puts the older request's answer after the newer one's.
  vi.mocked(apiFetch).mockImplementation(async (_path, options) =>
    options?.method === 'PUT' ? { exams: [exam] } : new Promise(resolve => (answerFetch = resolve)),
  )
  // Both hooks share one client, so the mutation writes to the list that the query reads.
  const hooks = renderWithCache(() => ({ mine: useMyExams(), save: useMyExamsMutation(saveMyExam) }))
  await act(() => hooks.current.save.mutateAsync({ program_id: 'a' }))
  await act(async () => answerFetch({ exams: [] }))
  await waitFor(() => expect(hooks.current.mine.data).toEqual(listOf(exam)))
  expect(readMyExamsCache()).toEqual(listOf(exam))
})

test('an old answer that comes late does not bring back an exam that was removed meanwhile', async () => {
  let answerSave: (answer: unknown) => void = () => {}
  // Only the PUT is held back; the removal and the fetch get an empty list straight away.
  vi.mocked(apiFetch).mockImplementation(async (_path, { method = 'GET' } = {}) =>
    method === 'PUT' ? new Promise(resolve => (answerSave = resolve)) : { exams: [] },
  )
  const hooks = renderWithCache(() => ({
    mine: useMyExams(),
    save: useMyExamsMutation(saveMyExam),
    remove: useMyExamsMutation(removeMyExam),
  }))
  await act(async () => {
    // Neither call is awaited here, so the removal is requested while the save is still open. The
    // timer looks up `answerSave` when it fires, by which time the PUT has replaced the empty
    // function.
    const changes = [hooks.current.save.mutateAsync({ program_id: 'a' }), hooks.current.remove.mutateAsync('a')]
    setTimeout(() => answerSave({ exams: [exam] }), 20)
    await Promise.all(changes)
  })
  await waitFor(() => expect(hooks.current.mine.data).toEqual(listOf()))
  expect(readMyExamsCache()).toEqual(listOf())
})

test('a new exam whose answer was lost is changed by the next try, not made twice', async () => {
  const [sitting] = exam.sittings
  // The older exam has the same title and day as the one being saved, so neither can tell the two
  // apart.
  const older = {
    ...exam,
    program: { ...exam.program, title: 'ترم', custom: true },
    sittings: [{ ...sitting!, day: today }],
  }
  const made = { ...older, program: { ...older.program, id: 'made' } }
  const exams = [older]
  const calls: string[] = []
  vi.mocked(apiFetch).mockImplementation(async (path, { method = 'GET' } = {}) => {
    if (method !== 'GET') calls.push(`${method} ${path}`)
    // The exam is stored before the error is thrown, as when a connection breaks after the server
    // has done its work.
    if (method === 'POST') {
      exams.push(made)
      throw new Error('lost')
    }
    // A copy is returned, so that a later `push` doesn't change a list that the client already
    // holds.
    return { exams: [...exams] }
  })
  const hook = renderWithCache(() => ({ mine: useMyExams(), saving: useSaveCustomExam() }))
  // The older exam has to be in the loaded list before the first save, so that `made` is the only
  // new one after it.
  await waitFor(() => expect(hook.current.mine.data?.exams).toHaveLength(1))
  // `catch(String)` turns a refusal into a value, so a failed save and a returned id can be
  // compared in the same way.
  const save = () => act(() => hook.current.saving.save(normaliseCustomExam(ownExam([]))).catch(String))
  expect(await save()).toBe('Error: lost')
  expect(await save()).toBe('made')
  // The second try must be a PUT to the exam that the first one made. Another POST would leave the
  // student with two.
  expect(calls).toEqual(['POST /api/v1/exams/custom', 'PUT /api/v1/exams/custom/made'])
})

test('an exam that another device has removed counts as removed, and is made anew by a change', async () => {
  const made = { ...exam, program: { ...exam.program, id: 'made', custom: true } }
  // A 404 answers any change to an exam that is gone, while a POST still works.
  vi.mocked(apiFetch).mockImplementation(async (_path, { method = 'GET' } = {}) => {
    if (method === 'DELETE' || method === 'PUT') throw new ApiError(404, null, '')
    return { exams: method === 'POST' ? [exam, made] : [exam] }
  })
  // The 404 is no failure here, since the exam is gone as wished. The list comes from a GET
  // instead.
  expect(await removeMyExam('gone')).toEqual(listOf(exam))
  writeMyExamsCache(listOf(exam))
  const hook = renderWithCache(() => useSaveCustomExam())
  // The PUT for `gone` is refused, so the exam is created and the save returns the new id.
  await act(async () => expect(await hook.current.save({ ...ownExam([]), id: 'gone' })).toBe('made'))
})

test('saving a form keeps what another device has changed meanwhile, also when the first answer is lost', async () => {
  const section = (id: string, subject: string) => ({ ...blankCustomSection(), id, subject })
  const sittings = [{ ...blankCustomSitting(today), id: 'day', sections: [section('a', 'شیمی'), section('b', 'زیست')] }]
  const opened: CustomExam = { id: 'own', title: 'ترم', kind: 'school', target_percent: null, sittings }
  const [day] = opened.sittings
  // The other device has set a target, moved the day and added a subject.
  const others = { ...day!, day: '2027-01-12', sections: [...day!.sections, section('c', 'ادبیات')] }
  let stored: CustomExam = { ...opened, target_percent: 70, sittings: [others] }
  let isLost = true
  vi.mocked(apiFetch).mockImplementation(async (path, { method = 'GET', body } = {}) => {
    if (path.endsWith('/custom/own') && method === 'GET') return stored
    if (method !== 'PUT') return { exams: [] }
    // The row is spread after the new id, so a row that already has an id keeps it.
    const withIds = (rows: object[]) => rows.map((row, index) => ({ id: `new ${index}`, ...row }))
    const sent = body as CustomExam
    // The exam is stored before the lost answer is thrown, so the second save merges into the
    // result of the first.
    stored = {
      ...sent,
      id: 'own',
      sittings: sent.sittings.map(one => ({ ...one, sections: withIds(one.sections) })),
    } as CustomExam
    if (isLost) throw new Error('lost')
    return { exams: [] }
  })
  const hook = renderWithCache(() =>
    useSaveCustomExam(null, (now, left, sent) => changedExam(now, { opened, sent, left })),
  )
  // The first subject is corrected, the second untouched, and the third is new and has no id.
  const left = {
    ...day!,
    sections: [section('a', 'شیمی آلی'), day!.sections[1]!, { ...blankCustomSection(), subject: 'انشا' }],
  }
  const save = () => act(() => hook.current.save({ ...opened, title: 'ترم اول', sittings: [left] }).catch(String))
  expect(await save()).toBe('Error: lost')
  isLost = false
  await save()
  expect(stored).toMatchObject({ title: 'ترم اول', target_percent: 70, sittings: [{ day: '2027-01-12' }] })
  const subjects = stored.sittings[0]!.sections.map(({ subject }) => subject)
  // «انشا» counts once although it was sent twice: after the first save the stored row has an id
  // and the form's doesn't, so they are matched by content. Both lists are sorted because the
  // order is not what is tested.
  expect(subjects.sort()).toEqual(['شیمی آلی', 'زیست', 'انشا', 'ادبیات'].sort())
})

test('the next sitting, the pace and the room for more exams', () => {
  const next = nextExamSitting({ ...exam, next_id: 'gone' })!
  expect(next.id).toBe('a-3')
  // 40 less 52.5 is −12.5, and the half goes up to −12, as with `Math.round`.
  expect(examPaceDelta({ ...exam, expected_percent: 52.5 }, next)).toBe(-12)
  const own = { ...exam, program: { ...exam.program, custom: true } }
  // Two of 3 programme exams leave room for one more, while the single own exam fills its limit of
  // 1. The two kinds are counted apart.
  expect(examAddRoom([exam, exam, own], 3, 1)).toEqual({ programme: true, own: false })
})

/**
 * A fixed day keeps the results the same whenever the tests run.
 */
const today = '2027-01-10'
const ownExam = (sections: Partial<CustomExamSection>[], day = today): CustomExam => ({
  ...{ title: ' ترم ', kind: 'school', target_percent: null },
  sittings: [
    { ...blankCustomSitting(day), sections: sections.map(fields => ({ ...blankCustomSection(), ...fields })) },
  ],
})

// A null stands for an exam that may be saved. The wrong range 30–10 passes because its section
// names no subject or book, and 0–0 counts as left blank. 0–12 is half filled, so it is refused.
test.each([
  [ownExam([{ ranges: [{ from: 30, to: 10 }] }, { subject: 'شیمی', ranges: [{ from: 0, to: 0 }] }]), null],
  [ownExam([{ subject: 'شیمی', ranges: [{ from: 0, to: 12 }] }]), 'صفحه‌ها رو درست بنویس (از کوچیک به بزرگ)'],
  [ownExam([], '2027-01-09'), 'روزِ گذشته نمی‌شه؛ تاریخ رو درست کن'],
])('an own exam is checked before it is saved (%#)', (own, refusal) => {
  expect(validateCustomExam(own, today)).toBe(refusal)
})

test('an exam of several days can be changed after its first day', () => {
  const [yesterday, dayBefore] = ['2027-01-09', '2027-01-08']
  const finals = { ...ownExam([]), sittings: [yesterday, today].map(blankCustomSitting) }
  // The third argument lists the days that the exam already had. Yesterday is among them and may
  // stay; in the next line it is not, so it counts as newly chosen and is refused.
  expect(validateCustomExam(finals, today, [yesterday, today])).toBeNull()
  expect(validateCustomExam(finals, today, [dayBefore, today])).toBe('روزِ گذشته نمی‌شه؛ تاریخ رو درست کن')
})

test('an own exam is sent without what was left blank', () => {
  const pages = [
    { from: 0, to: 0 },
    { from: 3, to: 12 },
  ]
  const sent = normaliseCustomExam(
    ownExam([
      {},
      { subject: ' شیمی ', book_name: 'شیمی ۲', ranges: pages },
      { book_id: 4, whole_book: true, ranges: pages },
    ]),
  )
  // The empty section is gone, the subject is trimmed and loses its book's name, and the 0–0 range
  // is dropped. With the whole book chosen, no ranges are left at all.
  const kept = ownExam([
    { subject: 'شیمی', ranges: pages.slice(1) },
    { book_id: 4, whole_book: true },
  ])
  // `toStrictEqual` also fails on a key that is there with the value undefined, which `toEqual`
  // would let pass.
  expect(sent).toStrictEqual({ ...kept, title: 'ترم' })
})

test('a proposal of the tutor that does not fit is ignored', () => {
  const proposal = { title: 'ترم', sittings: [{ day: today }] }
  // The missing `op` and `kind` are filled in, and the text 'true' does not count as saved.
  expect(parseExamDraft({ ...proposal, saved: 'true' })).toMatchObject({ op: 'create', kind: 'school', saved: false })
  // Each of these replaces one field: no sittings, a sitting without a day, and an unknown kind.
  // One wrong field is enough to drop the whole proposal.
  for (const wrong of [{ sittings: [] }, { sittings: [{}] }, { kind: 'quiz' }]) {
    expect(parseExamDraft({ ...proposal, ...wrong })).toBeNull()
  }
})

test('all books of a subject have one colour', () => {
  // «ریاضی (۲)» loses its space, brackets and digit, and so hashes like «ریاضی». For 'abc' the
  // hash is 96354, which leaves 6 when divided by the 7 colours, hence the last one. An empty
  // subject stays at 0 and gets the first.
  const colors = ['ریاضی', 'ریاضی (۲)', 'abc', ''].map(hashedSubjectColor)
  expect(colors).toEqual(['#ff8a3d', '#ff8a3d', '#2ec4b6', '#7cc63a'])
})
