/*
 * Puts notes into the stores, edits them through the reader's hook or the store functions, and
 * reads them back to see what has survived. IndexedDB itself does the storing; where a full device
 * is needed, only its put is replaced. A typical test seeds the database, mounts the hook with
 * openList, changes a note and compares storedTitles. The lists, both database stores and
 * localStorage are emptied before each test, but the modules live on: an asset id that has once
 * gone through saveNoteAsset counts as in use for all later tests, so those tests need ids of
 * their own.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { saveCollections } from '@/books/store/collections'
import type { BookRecord } from '@/core/nav/bookRecord'
import { showToast } from '@/ui/toast/toast'
import { addPickedFile } from '../sheet/noteAdditions'
import type { StoredNote } from './legacyNote'
import { refreshNoteList, useNoteLists } from './noteLists'
import { flushNoteSaves } from './noteSaves'
import { notesDatabase } from './notesDatabase'
import { countNotes, deleteNote, keepSpareNote, loadBookNotes, saveNote, saveNoteAsset } from './notesStore'
import { spareNotes } from './spareNotes'
import { analyzeNote, assetIdsOf, type NoteNode, noteSummary, type StudyNote } from './studyNote'
import { useBookNotes } from './useBookNotes'
import { dropEmptyNote, noteNumber, type OpenVolume, useReaderNotes } from './useReaderNotes'

/**
 * Direct access for seeding and checking: it announces nothing, and marks no file as in use. It
 * can be reassigned because one test closes the connection behind it.
 */
let database = await notesDatabase.open()

/**
 * The low updatedAt makes any edit through the lists newer, since those take at least the current
 * time. A null page makes it a note on the whole book.
 */
const note = (id: string, more: Partial<StudyNote> = {}): StudyNote => ({
  id,
  bookId: 'bio',
  page: 1,
  x: 0,
  y: 0,
  color: 'amber',
  title: '',
  doc: null,
  createdAt: 1,
  updatedAt: 1,
  ...more,
})
const doc = (...content: NoteNode[]): NoteNode => ({ type: 'doc', content })
const line = (text: string): NoteNode => ({ type: 'paragraph', content: [{ type: 'text', text }] })
const picture = (assetId: string, caption = ''): NoteNode => ({ type: 'studyImage', attrs: { assetId, caption } })
const asset = (id: string) => ({ id, blob: new Blob([id]), mime: 'image/png', name: id })
const ids = (notes: StudyNote[]) => notes.map(({ id }) => id)
/**
 * Spare copies count here too, because loadBookNotes merges them in. A test that must know what
 * the database alone holds asks the database itself.
 */
const storedTitles = async () => (await loadBookNotes('bio')).map(({ title }) => title)

/**
 * The first read is asynchronous, and an edit made before it ends would find no note. The wait
 * works only while the list is missing; a second call in one test passes it at once.
 */
async function openList(scope?: OpenVolume) {
  const list = renderHook(() => useReaderNotes('bio', scope))
  await waitFor(() => expect(useNoteLists.getState().bio).toBeDefined())
  return list
}

/**
 * Reads still work and localStorage still takes spare copies; only IndexedDB writes fail. The
 * returned free lets them succeed again but leaves the toast stubbed.
 */
function fillStorage() {
  const toasts = vi.spyOn(showToast, 'error').mockReturnValue('')
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  return { toasts, free: () => put.mockRestore() }
}

beforeEach(async () => {
  await Promise.all([database.clear('notes'), database.clear('assets')])
  // Without the second argument the empty object would be merged, and the lists of the last test
  // would stay.
  useNoteLists.setState({}, true)
  localStorage.clear()
})
// Restoring the mocks also frees the storage for tests that end while it is still full.
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

// Each row gives a name, the document, its kinds, whether it is empty, and its summary. Kinds come
// in a fixed order and once each: a picture before text still gives text first, and two pictures
// give one entry. An unknown block adds no kind, yet the note is not empty, so it isn't dropped as
// such.
test.each([
  ['nothing', doc({ type: 'paragraph' }), [], true, ''],
  ['a picture with a blank caption', doc(picture('a', '  ')), ['image'], false, 'تصویر'],
  [
    'two kinds of block',
    doc({ type: 'studySketch' }, picture('a'), picture('b')),
    ['sketch', 'image'],
    false,
    'دست‌نویس · تصویر',
  ],
  ['text after a block', doc(picture('a', 'cell'), line(' wall  ')), ['text', 'image'], false, 'cell wall'],
  ['a block of a newer app version', doc({ type: 'studyTable' }), [], false, ''],
])('a note that holds %s', (_, content, kinds, empty, summary) => {
  // A blank title makes the summary fall back on the content.
  const held = note('n', { doc: content, title: ' ' })
  expect({ ...analyzeNote(held), text: noteSummary(held) }).toEqual({ kinds, empty, text: summary })
})

test('notes on the whole book come first and newest first, then page notes by page and age', async () => {
  // Each pair is page and creation time. Creation time counts downwards among the whole-book notes
  // (2, 1) but upwards within page 2 (2, 3).
  const places = { p5: [5, 1], p2late: [2, 3], old: [null, 1], p2: [2, 2], new: [null, 2] } as const
  for (const [id, [page, createdAt]] of Object.entries(places)) await saveNote(note(id, { page, createdAt }))
  expect(ids(await loadBookNotes('bio'))).toEqual(['new', 'old', 'p2', 'p2late', 'p5'])
})

test('notes are read and written after the browser has dropped the connection without a word', async () => {
  const shared = await notesDatabase.open()
  // A close from script fires no close event, so the store can find out only when it next uses the
  // connection.
  shared.close()
  expect(await saveNote(note('kept'))).toBe(true)
  expect(ids(await loadBookNotes('bio'))).toEqual(['kept'])
  // The old handle is closed for good, and the clearing before the next test would throw on it.
  database = await notesDatabase.open()
})

test('a note of the older block format loads as a document', async () => {
  // In the first block the tags become spaces, then the entities are decoded, and the non-breaking
  // space ends up as a plain one: "a <b> & c". The sketch gets the default strokes and ratio. The
  // last block has no text once its tags are gone, so it yields no paragraph.
  const blocks = [
    { kind: 'text', html: '<p>a&nbsp;&lt;b&gt; &amp; c</p>' },
    { kind: 'sketch' },
    { kind: 'text', html: '<p><br></p>' },
  ]
  await database.put('notes', { ...note('old'), doc: undefined, blocks })
  expect(await loadBookNotes('bio')).toEqual([
    note('old', { doc: doc(line('a <b> & c'), { type: 'studySketch', attrs: { strokes: [], ratio: 0.62 } }) }),
  ])
})

test('page notes of a collection belong to the member book, and the collection still shows them', async () => {
  // Saved before the collection is known, so it is stored under "set". Reading "set" later moves
  // it to "member".
  await saveNote(note('early', { bookId: 'set', resourceId: 'v2' }))
  await saveNote(note('own', { bookId: 'member', page: 2 }))
  act(() => saveCollections([{ id: 'set', volumes: [{ resourceId: 'v2', memberBookId: 'member' }] } as BookRecord]))
  const { result } = renderHook(() => useBookNotes('set'))
  await waitFor(() => expect(result.current.ready).toBe(true))

  // By now the owner is known, so the write itself stores the note under "member" and announces it
  // to "set" as well, which refreshes the mounted list. The note "own" has no volume and is given
  // v2 only for display in the collection.
  await saveNote(note('late', { bookId: 'set', resourceId: 'v2', page: 3 }))
  await waitFor(() => expect(result.current.notes.map(({ resourceId }) => resourceId)).toEqual(['v2', 'v2', 'v2']))
  expect(ids(await loadBookNotes('member'))).toEqual(['early', 'own', 'late'])
})

test('deleting a note removes its files and leftovers, but no file that can still be needed', async () => {
  const slices = ['recording.a.voice.0', 'recording.b.voice.0']
  // These are put in directly, since saveNoteAsset would protect them as files in use. "justAdded"
  // goes that way on purpose, and therefore survives although no note refers to it.
  for (const id of ['own', 'shared', 'legacy', 'leftover', ...slices]) await database.put('assets', asset(id))
  await saveNoteAsset(asset('justAdded'))
  const doomed = note('a', { doc: doc(picture('own'), picture('shared')) })
  const legacy: StoredNote = { ...note('c'), blocks: [{ kind: 'image', assetId: 'legacy' }] }
  for (const stored of [doomed, note('b', { bookId: 'chem', doc: doc(picture('shared')) }), legacy])
    await database.put('notes', stored)

  expect(await deleteNote(doomed)).toBe(true)
  // "own" and the slice of note a go with their note, and "leftover" goes because nothing needs
  // it. "shared" is held by a note of another book, "legacy" by a block in the old format, and the
  // other slice by the existence of note b.
  expect(await database.getAllKeys('assets')).toEqual(['justAdded', 'legacy', 'recording.b.voice.0', 'shared'])
  expect(await database.getAllKeys('notes')).toEqual(['b', 'c'])
})

test('no file is a leftover while the browser refuses localStorage, which may hold the only copy of its note', async () => {
  await database.put('assets', asset('needed'))
  vi.stubGlobal('localStorage', null)
  await deleteNote(note('a'))
  // Restoring mocks does not undo a stubbed global, and the next test begins by clearing
  // localStorage.
  vi.unstubAllGlobals()
  expect(await database.getAllKeys('assets')).toEqual(['needed'])
})

test('a reader shows and numbers the notes of its own volume', async () => {
  const stored = [
    note('first'),
    note('a', { resourceId: 'v2' }),
    note('b', { resourceId: 'v2', createdAt: 2 }),
    note('book', { page: null }),
  ]
  for (const one of stored) await saveNote(one)
  // "first" names no volume, so it counts as part of v1 and is left out here, while the whole-book
  // note is shown in v2 too.
  const { result } = await openList({ resourceId: 'v2', firstVolumeId: 'v1' })
  expect(ids(result.current.notes)).toEqual(['book', 'a', 'b'])

  const whole = (await openList()).result.current
  // Numbering starts again in each volume: "first" is 1 in v1, "a" and "b" are 1 and 2 in v2. A
  // whole-book note has no number.
  expect(stored.map(one => noteNumber(whole, one, 'v1'))).toEqual([1, 1, 2, undefined])
})

/**
 * Date stays real, so updatedAt goes on rising. Call this after openList, whose waiting polls with
 * these very timers.
 */
function fakeTimers() {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
}

test('quick changes are written once, after the last of them', async () => {
  await saveNote(note('n'))
  const { result } = await openList()
  const put = vi.spyOn(IDBObjectStore.prototype, 'put')
  fakeTimers()
  for (const title of ['a', 'ab', 'abc']) {
    await vi.advanceTimersByTimeAsync(150)
    act(() => result.current.update('n', { title }))
  }
  // The last change came at 450 ms, and each one restarts the wait of 600 ms. Nothing may be
  // written at 599, and the one write falls on the next millisecond.
  await vi.advanceTimersByTimeAsync(599)
  expect(put).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(await storedTitles()).toEqual(['abc'])
  await vi.advanceTimersByTimeAsync(5000)
  expect(put).toHaveBeenCalledOnce()
})

test('an app that is killed while the student types without a pause has lost no more than the last second', async () => {
  await saveNote(note('n'))
  const { result } = await openList()
  fakeTimers()
  for (let length = 1; length <= 50; length++) {
    act(() => result.current.update('n', { title: 'a'.repeat(length) }))
    await vi.advanceTimersByTimeAsync(100)
  }
  // Changes 100 ms apart never leave the pause that the usual save waits for, so only the writes
  // in between can have stored this. Of 50 characters at least 41 must be there: one second is
  // worth ten.
  expect((await storedTitles())[0]!.length).toBeGreaterThan(40)
})

test.each(['the reader closes', 'the page is hidden'])('a pending change is written at once when %s', async end => {
  await saveNote(note('n'))
  const { result, unmount } = await openList()
  act(() => result.current.update('n', { title: 'kept' }))
  if (end === 'the reader closes') unmount()
  else window.dispatchEvent(new Event('pagehide'))
  expect(await storedTitles()).toEqual(['kept'])
})

test('reading the list again undoes no edit, creation or removal, and drops what another window deleted', async () => {
  for (const id of ['edited', 'elsewhere', 'removed']) await saveNote(note(id))
  const { result } = await openList()
  // Deleted without an announcement, so only the next read can reveal it.
  await database.delete('notes', 'elsewhere')
  await act(async () => {
    result.current.update('edited', { title: 'typed' })
    result.current.update('removed', { title: 'gone' })
    // Not awaited yet: the removal and the creation below must happen before the result of this
    // read replaces the list.
    const reading = refreshNoteList('bio')
    result.current.remove('removed')
    result.current.update(result.current.create(2, 0, 0, 'sky'), { title: 'new' })
    await reading
  })
  expect(result.current.notes.map(({ title }) => title)).toEqual(['typed', 'new'])
  flushNoteSaves()
  expect(await storedTitles()).toEqual(['typed', 'new'])
})

test('a failed write is reported, and is repeated when the reader closes', async () => {
  await saveNote(note('n'))
  const { result, unmount } = await openList()
  const { toasts, free } = fillStorage()
  act(() => result.current.update('n', { title: 'kept' }))
  flushNoteSaves()
  await waitFor(() => expect(toasts).toHaveBeenCalledOnce())
  // Must come before the unmount, which is what repeats the write.
  free()
  unmount()
  expect(await storedTitles()).toEqual(['kept'])
})

test('a note whose write never arrived is read from its spare copy, unless it has been changed or deleted since', async () => {
  const { free } = fillStorage()
  for (const id of ['cut', 'deleted', 'older']) keepSpareNote(note(id, { title: id, updatedAt: 2 }))
  // With put failing, the spares can't be moved into the database, so all three titles come from
  // the copies alone.
  expect(await storedTitles()).toHaveLength(3)
  expect(await database.count('notes')).toBe(0)
  expect(await countNotes(), 'what a sign-out would delete').toBe(3)
  free()
  // This one has updatedAt 1 and loses to its spare with 2, while "older" has 3 and beats its
  // spare.
  await database.put('notes', note('cut', { title: 'stale' }))
  await database.put('notes', note('older', { title: 'newer', page: 2, updatedAt: 3 }))
  await deleteNote(note('deleted'))

  expect(await storedTitles()).toEqual(['cut', 'newer'])
  // Reading starts the restoring of spares but doesn't wait for it. Once they are gone, the same
  // titles must come from the database.
  await waitFor(() => expect(spareNotes.readAll()).toEqual([]))
  expect(await storedTitles()).toEqual(['cut', 'newer'])
})

test('a file that is stored after the reader has closed still lands in its note, while an untouched note is dropped', async () => {
  for (const id of ['picked', 'untouched']) await saveNote(note(id))
  const { result, unmount } = await openList()
  // Left running on purpose, so that the note is still without a block when dropEmptyNote looks at
  // it. The addition under way is what keeps it.
  const adding = addPickedFile('picked', 'file', new File(['x'], 'plan.txt'))
  await act(() => Promise.all(['picked', 'untouched'].map(id => dropEmptyNote(result.current, id))))
  unmount()
  await adding
  const stored = await loadBookNotes('bio')
  expect(stored.map(noteSummary)).toEqual(['plan.txt'])
  // The block refers to the stored file, and no other file has been left behind.
  expect(assetIdsOf(stored[0]!.doc)).toEqual(await database.getAllKeys('assets'))
})

test('a file that could not be stored gets no block, and the student is told', async () => {
  await saveNote(note('n'))
  const { result } = await openList()
  const { toasts } = fillStorage()
  await addPickedFile('n', 'video', new File(['x'], 'clip.mp4'))
  expect(result.current.get('n')!.doc).toBeNull()
  expect(toasts).toHaveBeenCalledWith('ویدیو ذخیره نشد.', expect.anything())
})
