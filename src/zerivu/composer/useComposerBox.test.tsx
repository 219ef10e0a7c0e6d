/*
 * Runs the composer's state hook without a composer and checks what the box holds after edits by
 * the student and new inputs from the host. The tests render it through `openBox`, act on the box
 * and often render again, since the hook finds a new draft, page or picture by comparing it with
 * what it saw before. The order of the steps is therefore part of what is tested.
 */
import { act, renderHook } from '@testing-library/react'
import { createRef } from 'react'
import { expect, test, vi } from 'vitest'
import type { ChatFilePart } from '../chat/messages'
import { useComposerBox } from './useComposerBox'

type Inputs = Parameters<typeof useComposerBox>[0]

const capture: ChatFilePart = { type: 'file', mediaType: 'image/png', filename: 'b-page-3.png', url: 'data:,AAAA' }

function openBox(inputs: Partial<Inputs> = {}) {
  const initialProps: Inputs = { field: createRef(), bookId: 1, ...inputs }
  const { result, rerender } = renderHook(useComposerBox, { initialProps })
  // `box` is a function because a render brings a new object, and a stored one would keep the old
  // values. `change` builds on the first inputs, not on the previous change, so a `bookId` given
  // once must be given again.
  return { box: () => result.current, change: (more: Partial<Inputs>) => rerender({ ...initialProps, ...more }) }
}

test('a prepared text joins what the student has written, and gives way to the next one', () => {
  const { box, change } = openBox()
  act(() => box().setText('نوشتهٔ خودم'))
  change({ draft: 'پادکست بساز' })
  expect(box().text).toBe('نوشتهٔ خودم\nپادکست بساز')
  // The draft left `own` at the first line, so the next prepared text replaces only the second
  // line.
  act(() => box().prepare('برنامه بچین'))
  expect(box().text).toBe('نوشتهٔ خودم\nبرنامه بچین')
  // An edit clears `own`. The whole text now counts as hers, and the third prepared text goes
  // below it.
  act(() => box().setText('نوشتهٔ خودم\nبرنامه بچین برای فردا'))
  act(() => box().prepare('خلاصه کن'))
  expect(box().text).toBe('نوشتهٔ خودم\nبرنامه بچین برای فردا\nخلاصه کن')
})

test.each([
  ['a computer keeps the focus in the field', false],
  ['a touch device takes it away, so that its keyboard closes', true],
])('after a question %s', (_, isTouch) => {
  vi.stubGlobal('matchMedia', (query: string) => ({ matches: isTouch && query.includes('coarse') }))
  const field = document.body.appendChild(document.createElement('textarea'))
  const { box } = openBox({ field: { current: field } })
  field.focus()
  act(() => box().clear())
  expect(document.activeElement === field).toBe(!isTouch)
  field.remove()
  vi.unstubAllGlobals()
})

test('a draft of another screen can be given again after an edit', () => {
  const onDraftChange = vi.fn()
  const { box, change } = openBox({ onDraftChange, draft: 'پادکست بساز' })
  act(() => box().setText(''))
  expect(onDraftChange).toHaveBeenLastCalledWith('')
  // The host answers the callback with an empty draft. Without this step the next draft would
  // equal the one already seen and be passed over.
  change({ draft: '' })
  change({ draft: 'پادکست بساز' })
  expect(box().text).toBe('پادکست بساز')
  change({ draft: '' })
  expect(box().text).toBe('پادکست بساز')
})

test('the reader’s page applies each time it is given, and chapters go with their book', () => {
  const chapter = { id: 'c', label: 'فصل' }
  const { box, change } = openBox({ initialPage: 3 })
  act(() => box().setScope({ chapter }))
  // The null leaves the scope alone but is remembered, which makes the following 3 a change again.
  change({ initialPage: null })
  change({ initialPage: 3 })
  expect(box().scope).toMatchObject({ chapter, page: 3 })
  change({ initialPage: 3, bookId: 2 })
  expect(box().scope).toEqual({ page: 3, resourceId: null })
  // Each volume has a page 3.
  change({ initialPage: 3, initialVolume: 'v2', bookId: 2 })
  expect(box().scope).toEqual({ page: 3, resourceId: 'v2' })
})

test('photos of the reader are named after its page, and are kept when the host hands them back', () => {
  const onFilesChange = vi.fn()
  const onFileError = vi.fn()
  const { box, change } = openBox({ initialFiles: [capture], initialPage: 7, onFilesChange, onFileError })
  expect(box().files).toEqual([{ part: capture, bytes: 3, label: 'برش صفحهٔ ۷' }])
  const own = { part: { ...capture, filename: 'own.png' }, bytes: 3, label: 'عکس سؤال' }
  act(() => box().setFiles([...box().files, own]))
  // This is the list that the hook itself reported, so nothing in it is new. If it were read
  // again, the first label would get page 8.
  change({ initialFiles: onFilesChange.mock.lastCall![0], initialPage: 8 })
  expect(box().files.map(({ label }) => label)).toEqual(['برش صفحهٔ ۷', 'عکس سؤال'])
  // The next capture comes alone. It joins what was picked, as long as there is room.
  const cuts = ['2', '3'].map(name => ({ ...capture, filename: `b-page-${name}.png` }))
  change({ initialFiles: [cuts[0]!], initialPage: 8 })
  expect(box().files.map(({ label }) => label)).toEqual(['برش صفحهٔ ۷', 'عکس سؤال', 'برش صفحهٔ ۸'])
  expect(onFilesChange).toHaveBeenLastCalledWith([capture, own.part, cuts[0]])
  change({ initialFiles: [cuts[1]!], initialPage: 8 })
  expect([box().files.length, onFileError.mock.calls.length]).toEqual([3, 1])
})

test('what an earlier page held comes back beside what is new', () => {
  const chapter = { id: 'c', label: 'فصل' }
  const kept = { text: 'نیمه', quote: { text: 'قدیمی', page: 1 }, scope: { chapter }, scopeBook: 1, files: [] }
  // While the app starts, the book isn't known yet.
  const { box, change } = openBox({ bookId: null })
  act(() => box().restore(kept))
  // `restore` has noted book 1 as the scope's book, so learning of book 1 is no change and the
  // chapter stays. Book 2 is a change, and the scope has no page that could remain.
  change({ bookId: 1 })
  expect(box()).toMatchObject({ text: 'نیمه', quote: kept.quote, scope: { chapter } })
  change({ bookId: 2 })
  expect(box().scope).toEqual({})

  const photo = { part: { ...capture, filename: 'own.png' }, bytes: 3, label: 'عکس سؤال' }
  const other = openBox({ draft: 'تازه', initialPage: 3, initialFiles: [capture] })
  // This box holds only a prepared text, so its `own` is empty and the restored words go before it
  // as hers. Its scope already has a page, so the kept scope isn't taken over.
  act(() => other.box().restore({ ...kept, files: [photo] }))
  expect(other.box()).toMatchObject({ text: 'نیمه\nتازه', own: 'نیمه', quote: kept.quote, scope: { page: 3 } })
  expect(other.box().files.map(({ label }) => label)).toEqual(['عکس سؤال', 'برش صفحهٔ ۳'])
})

test('a sent question leaves nothing behind, neither here nor with the host', () => {
  const host = { onDraftChange: vi.fn(), onQuoteChange: vi.fn(), onFilesChange: vi.fn(), onPageSpent: vi.fn() }
  const quote = { text: 'متن', page: 2 }
  const { box } = openBox({ ...host, draft: 'سلام', quote, initialFiles: [capture], initialPage: 2 })
  act(() => box().clear())
  // The quote isn't compared here, because the host holds it and hasn't rendered without it yet.
  expect(box()).toMatchObject({ text: '', files: [], scope: {} })
  expect(host.onDraftChange).toHaveBeenCalledWith('')
  expect(host.onQuoteChange).toHaveBeenCalledWith(null)
  expect(host.onFilesChange).toHaveBeenCalledWith([])
  expect(host.onPageSpent).toHaveBeenCalled()
})
