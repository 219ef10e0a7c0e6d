import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { apiFetch } from '@/core/api/apiFetch'
import { takeOpenHash } from '@/core/links/openHash'
import type { EntryOf } from '@/core/nav/navEntry'
import { useNavStack } from '@/core/nav/navStack'
import { toBookRecord } from '@/library/data/bookRecords'
import { makeBook, makeFile } from '@/library/data/testBooks'
import { useReaderPage } from '@/reader/useReaderPage'
import { plannerNavStore } from '@/study/shared/studyPageState'
import type { CaptureRegion } from '@/zerivu/chat/messages'
import { askAboutExamSection, askCounsel, useTutorDesk } from '@/zerivu/entry/tutorDesk'
import { openTutorPlace } from './openTutorPlace'
import { tutorBookEntryOf } from './tutorBooks'
import { useTutorBooks } from './useTutorBooks'

vi.mock('@/core/api/apiFetch', () => ({ apiFetch: vi.fn() }))

const second = makeFile('v2', { printed_page_start: 3, volume_label: 'جلد دوم' })
const member = makeBook({ id: 1, slug: 'member', resources: [second] })
const collection = makeBook({
  id: 2,
  slug: 'all',
  resources: [makeFile('v1'), second, makeFile('mine', { role: 'supplement', own: true })],
  topics: [
    { id: 'c1', label: 'یاخته', page_start: 1, page_end: 9, resource_id: 'v1' },
    { id: 'c2', label: 'گوارش', page_start: 3, page_end: 14, resource_id: 'v2' },
  ],
})
const books = [member, collection]

const nav = useNavStack.getState
const top = () => nav().stack.at(-1)
let context: { book_id: number | null }
let isRefusing: boolean

beforeEach(() => {
  context = { book_id: null }
  isRefusing = false
  useNavStack.setState(useNavStack.getInitialState())
  useTutorDesk.setState(useTutorDesk.getInitialState())
  vi.stubGlobal('fetch', async () => new Response('file'))
  vi.mocked(apiFetch).mockImplementation(async (path, { body } = {}) => {
    if (!path.endsWith('study-context')) return books.find(book => path.endsWith(`/${book.slug}`)) ?? { books }
    if (body && isRefusing) throw new Error('refused')
    return { ...Object.assign(context, body) }
  })
})

function show<Result>(useIt: () => Result) {
  const client = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  return renderHook(useIt, { wrapper }).result
}

const supplement = (id: string, more = {}) => makeFile(id, { role: 'supplement', ...more })

test.each([
  [{ grades: [10], chapter_count: 6, resources: [makeFile('a'), supplement('b', { own: true })] }, 'پایهٔ دهم، ۶ فصل'],
  [
    { grades: [10], chapter_count: 6, resources: [makeFile('a'), supplement('b'), supplement('c')] },
    'پایهٔ دهم، ۶ فصل — منابع: کتاب، ۲ جزوه',
  ],
  [{ grades: [12, 10, 11] }, 'پایهٔ دهم تا دوازدهم'],
  [{ resources: [makeFile('a'), makeFile('b', { role: 'other', kind: 'video' })] }, 'منابع: کتاب، ۱ ویدیو'],
])('a book is described to the tutor’s picker: %#', (book, meta) => {
  expect(tutorBookEntryOf(makeBook({ id: 1, ...book })).meta).toBe(meta)
})

test('opened from a book, the tutor takes it, and leads to its printed pages and its citations', async () => {
  const tutor = show(() => useTutorBooks(books))
  act(() => nav().openAi('all'))
  await waitFor(() => expect(tutor.current.topics).toHaveLength(2))
  expect(context.book_id).toBe(2)
  expect(tutor.current.topics[1]).toMatchObject({ number: 2, pageStart: 1, pageEnd: 12, volume: 'جلد دوم' })

  // The member comes first in the catalogue, but the student is in the collection.
  act(() => tutor.current.openCitation({ resourceId: 'v2', filePage: 7 }))
  expect(top()).toMatchObject({ kind: 'reader', book: { id: 'all' }, resourceId: 'v2', page: 7 })
  act(() => tutor.current.openPrintedPage(12))
  expect(top()).toMatchObject({ resourceId: 'v2', page: 14 })
  expect(tutor.current.canOpenCitation({ resourceId: 'v2', filePage: null })).toBe(false)
})

test('a book that the server refused is taken back, and tried again at the next opening', async () => {
  context.book_id = 2
  isRefusing = true
  const tutor = show(() => useTutorBooks(books))
  await waitFor(() => expect(tutor.current.topics).toHaveLength(2))
  act(() => nav().openAi('member'))
  await waitFor(() =>
    expect(apiFetch).toHaveBeenCalledWith(
      expect.anything(),
      expect.objectContaining({ method: 'PATCH', body: { book_id: 1 } }),
    ),
  )
  await waitFor(() => expect(tutor.current.topics).toHaveLength(2))

  isRefusing = false
  act(() => nav().closeAi())
  act(() => nav().openAi('member'))
  await waitFor(() => expect(context.book_id).toBe(1))
})

async function openReader(resourceId: string) {
  const entry: EntryOf<'reader'> = { kind: 'reader', book: toBookRecord(collection), page: 14, resourceId }
  const reader = show(() => useReaderPage(entry, []))
  await waitFor(() => expect(reader.current.resourceId).toBe(resourceId))
  return reader
}

test.each([
  [
    'a volume',
    'v2',
    12,
    'all-page-12.png',
    { velmor: { crop: { filePage: 14, box: [1, 2, 3, 4], resourceId: 'v2' } } },
  ],
  ['an own upload', 'mine', null, 'all-page-14.png', undefined],
])('a part cut from %s goes to the tutor', async (_, resourceId, page, filename, providerMetadata) => {
  const reader = await openReader(resourceId)
  const blob = new Blob(['picture'], { type: 'image/png' })
  const region: CaptureRegion = { filePage: 14, box: [1, 2, 3, 4] }
  reader.current.onAskAI!({ blob, mediaType: blob.type, extension: 'png', region }, 14)
  await waitFor(() => expect(top()).toEqual({ kind: 'ai', bookId: 'all' }))
  const url = `data:image/png;base64,${btoa('picture')}`
  expect(useTutorDesk.getState()).toMatchObject({ page, newChatKey: 0, lessonKey: 1 })
  expect(useTutorDesk.getState().files).toEqual([
    { type: 'file', mediaType: blob.type, filename, url, providerMetadata },
  ])
  expect('onPageStudied' in reader.current).toBe(page !== null)
})

test('the tutor hears of the printed page, and forgets it for the next question from elsewhere', async () => {
  const reader = await openReader('v2')
  reader.current.onOpenAI!(12)
  expect(useTutorDesk.getState()).toMatchObject({ page: 12, newChatKey: 1, lessonKey: 1 })
  askCounsel('برنامه', false)
  expect(useTutorDesk.getState().lessonKey).toBe(1)
  const ranges = [
    { from: 10, to: 20 },
    { from: 30, to: 45 },
  ]
  askAboutExamSection(
    { id: 's1', subject: 'زیست', book_ref: 'all', whole_book: false, ranges },
    { day: '2027-02-05', title: 'مرحلهٔ ۹' },
  )
  expect(useTutorDesk.getState()).toMatchObject({
    page: null,
    ask: { mode: 'lesson', draft: true, exam: { id: 's1', label: 'آزمون ۱۶ بهمن • زیست • ص ۱۰–۴۵' } },
  })
})

test('an answer sends the student to a place, and a docked tutor makes room', () => {
  nav().setZerivuDocked(true)
  nav().openAi(null)
  openTutorPlace({ target: 'memory' })
  expect([nav().dock.open, takeOpenHash()]).toEqual([false, '#/memory'])
  openTutorPlace({ target: 'exam', examId: 'p1' })
  expect([top(), plannerNavStore.getState().exam]).toEqual([{ kind: 'tab', tab: 'study' }, 'p1'])
  for (const [day, opened] of [
    ['2026-12-31', '2026-12-31'],
    ['2026-99-99', null],
  ] as const) {
    openTutorPlace({ target: 'planner', day })
    expect(plannerNavStore.getState().day).toBe(opened)
  }
})
