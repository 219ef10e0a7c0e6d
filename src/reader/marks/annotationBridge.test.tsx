/*
 * Runs the real annotation bridge between a pretend page and a pretend device, both plain maps,
 * under a fake clock. `openPage` starts the bridge, and its `edit` plays the student.
 * `storeElsewhere` with `reload` plays another device, whose change reaches the page through the
 * store's announcement. Each step settles before the next, so that queued loads and writes have
 * had their turn when a test looks at the two maps.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createEmitter } from '@/core/emitter'
import { wipeLocalData } from '@/core/owner/wipe'
import { announceMarksChange, deleteMark, loadBookMarks, saveMark } from '@/study/marks/marksStore'
import type { PageMark } from '@/study/marks/pageMark'
import { spareMarks } from '@/study/marks/spareMarks'
import { type AnnotationEdit, startAnnotationBridge } from './annotationBridge'
import { type Annotation, toPageMark } from './annotationRecord'

vi.mock('@/study/marks/marksSync')
// Announcing, subscribing and keeping spare copies stay real, since the tests reach the bridge
// through them.
vi.mock('@/study/marks/marksStore', async original => ({
  ...(await original<object>()),
  loadBookMarks: vi.fn(),
  saveMark: vi.fn(),
  deleteMark: vi.fn(),
}))

const place = { bookId: 'bio', resourceId: 'v1' }
const size = { width: 600, height: 800 }
const device = new Map<string, PageMark>()
let close = () => {}

beforeEach(() => {
  vi.useFakeTimers()
  device.clear()
  // The reset also drops earlier calls and unused one-time answers, so that counts such as
  // `not.toHaveBeenCalled` start afresh in each test.
  vi.mocked(loadBookMarks)
    .mockReset()
    .mockImplementation(async () => [...device.values()])
  vi.mocked(saveMark)
    .mockReset()
    .mockImplementation(async mark => Boolean(device.set(mark.id, mark)))
  vi.mocked(deleteMark).mockImplementation(async mark => device.delete(mark.id))
})
afterEach(() => {
  close()
  vi.useRealTimers()
})

/**
 * The stroke width tells the versions of a mark apart.
 */
const box = (id: string, strokeWidth = 2) =>
  ({ id, pageIndex: 0, type: 5, strokeWidth, rect: { origin: { x: 0, y: 0 }, size } }) as Annotation
/**
 * Goes round `saveMark`, so the bridge learns nothing until a reload and the call counts stay
 * those of its own writes.
 */
const storeElsewhere = (annotation: Annotation, more: Partial<PageMark> = {}) =>
  device.set(annotation.id, { ...toPageMark(annotation, place, size, Date.now())!, ...more })
const storedWidth = (id: string) => (device.get(id)?.geometry.object as Annotation | undefined)?.strokeWidth
const settle = () => vi.advanceTimersByTimeAsync(1)

async function reload() {
  announceMarksChange(place.bookId)
  await settle()
}

async function openPage() {
  const shown = new Map<string, Annotation>()
  const edits = createEmitter<AnnotationEdit>()
  const onFailed = vi.fn()
  const surface = {
    pageSize: () => size,
    onEdit: edits.subscribe,
    show(annotations: Annotation[]) {
      for (const annotation of annotations) shown.set(annotation.id, annotation)
    },
    hide: (id: string) => void shown.delete(id),
  }
  close = startAnnotationBridge(surface, place, onFailed)
  await settle()
  async function edit(type: AnnotationEdit['type'], annotation: Annotation) {
    // The page changes before the bridge hears of it, because the bridge stores edits but doesn't
    // draw them.
    if (type === 'delete') shown.delete(annotation.id)
    else shown.set(annotation.id, annotation)
    edits.emit({ type, annotation })
    await settle()
  }
  return { edit, onFailed, widths: () => Object.fromEntries([...shown].map(([id, mark]) => [id, mark.strokeWidth])) }
}

test("the page follows what other devices do to this volume's marks, but not a failed read", async () => {
  storeElsewhere(box('kept'))
  storeElsewhere(box('gone'))
  storeElsewhere(box('other volume'), { resourceId: 'v2' })
  const page = await openPage()
  // A failed read must not pass for an empty list, which would hide both marks.
  vi.mocked(loadBookMarks).mockRejectedValueOnce(new Error('unreadable'))
  await reload()
  expect(page.widths()).toEqual({ kept: 2, gone: 2 })

  device.delete('gone')
  storeElsewhere(box('kept', 6))
  await reload()
  expect(page.widths()).toEqual({ kept: 6 })
  expect(saveMark).not.toHaveBeenCalled()
})

test('a new mark is stored at once, its quick changes together, and the last one on closing', async () => {
  const page = await openPage()
  await page.edit('create', box('a'))
  expect(storedWidth('a')).toBe(2)
  await page.edit('update', box('a', 4))
  await page.edit('update', box('a', 6))
  await vi.advanceTimersByTimeAsync(600)
  // Two calls: one for the new mark, and one for the widths 4 and 6 together.
  expect([storedWidth('a'), vi.mocked(saveMark).mock.calls.length]).toEqual([6, 2])

  await page.edit('update', box('a', 10))
  close()
  await settle()
  expect(storedWidth('a')).toBe(10)
})

test('a mark that could not be stored stays on the page, is reported, and is stored with the next one', async () => {
  const page = await openPage()
  vi.mocked(saveMark).mockResolvedValueOnce(false)
  await page.edit('create', box('first'))
  await reload()
  expect([page.widths(), page.onFailed.mock.calls.length, device.size]).toEqual([{ first: 2 }, 1, 0])
  // Saving `second` also queues the failed `first` behind it, hence the sorting below.
  await page.edit('create', box('second'))
  expect([...device.keys()].sort()).toEqual(['first', 'second'])
})

test('text that is typed without a pause is stored meanwhile, and its end survives a page that is closed', async () => {
  const page = await openPage()
  await page.edit('create', box('a'))
  for (let width = 1; width <= 50; width++) {
    await page.edit('update', box('a', width))
    await vi.advanceTimersByTimeAsync(100)
  }
  // The 50 changes come 101 ms apart. A width above 40 means that the store is fewer than ten
  // changes behind, though the typing never paused.
  expect(storedWidth('a')).toBeGreaterThan(40)

  const spareWidths = () => spareMarks.readAll().map(mark => (mark.geometry.object as Annotation).strokeWidth)
  let finish = (_isSaved: boolean) => {}
  vi.mocked(saveMark).mockReturnValueOnce(new Promise(resolve => (finish = resolve)))
  await page.edit('update', box('a', 60))
  window.dispatchEvent(new Event('pagehide'))
  // Checked without awaiting anything: the spare copy has to exist before the event handler
  // returns, as the page may not live to see the slower save end.
  expect(spareWidths()).toEqual([60])
  finish(true)
  await settle()
  expect(spareWidths()).toEqual([])
})

test('a change that is still waiting at a sign-out is not written into the emptied database', async () => {
  storeElsewhere(box('a'))
  const page = await openPage()
  await page.edit('update', box('a', 4))
  await Promise.all([wipeLocalData(['reader']), vi.advanceTimersByTimeAsync(100)])
  // Leaving the page and the save timer are the two ways a waiting edit gets written. Both must
  // find nothing after the wipe.
  window.dispatchEvent(new Event('pagehide'))
  await vi.advanceTimersByTimeAsync(600)
  expect(saveMark).not.toHaveBeenCalled()
})

test('a slow read neither removes a mark drawn meanwhile nor brings back one that was erased', async () => {
  storeElsewhere(box('erased'))
  const page = await openPage()
  // The later time and the other page make the old copy of `erased` look like a real change. What
  // keeps it off the page is that its deletion is still unsaved, waiting in the queue behind this
  // read.
  const stale = [...device.values()].map(mark => ({ ...mark, updatedAt: mark.updatedAt + 1, page: 2 }))
  vi.mocked(loadBookMarks).mockReturnValueOnce(new Promise(resolve => setTimeout(resolve, 100, stale)))
  await reload()
  await page.edit('create', box('drawn'))
  await page.edit('delete', box('erased'))
  await vi.advanceTimersByTimeAsync(200)
  expect([page.widths(), [...device.keys()]]).toEqual([{ drawn: 2 }, ['drawn']])
})
