/*
 * Runs slice keepers against the notes database and checks what its stores hold afterwards. The
 * first test makes writes fail in the middle of a recording and then joins the slices. The second
 * follows two recordings of one note, where one is added to the note and the other cancelled. Both
 * tests use the same database, so its stores are emptied after each one.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { notesDatabase } from './notesDatabase'
import { createSliceKeeper, dropAddedSlices, dropSlices, findRecordings, joinSlices } from './recordingSlices'
import type { StudyNote } from './studyNote'

const recording = { noteId: 'note', id: 'voice' }
const words = ['one ', 'two ', 'three ', 'four'].map(word => new Blob([word], { type: 'audio/webm' }))

afterEach(async () => {
  vi.restoreAllMocks()
  await notesDatabase.attempt(database => Promise.all([database.clear('notes'), database.clear('assets')]))
})

test('a recording on a full device goes on, and what could not be stored follows when there is room', async () => {
  const keep = createSliceKeeper(recording)
  await keep(words.slice(0, 1), 1000)
  // Only the first slice is stored by now. The two failing calls leave the keeper's count at one,
  // so the last call writes "two three four" as one blob under the number 000001.
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  await keep(words.slice(0, 2), 2000)
  await keep(words.slice(0, 3), 3000)
  put.mockRestore()
  await keep(words, 4000)

  const cut = await joinSlices(recording)
  expect([await cut!.sound.text(), cut!.sound.type, cut!.elapsedMs]).toEqual(['one two three four', 'audio/webm', 4000])
})

test('the slices stay until the stored note has the recording, and a cancelled one leaves none', async () => {
  const database = await notesDatabase.open()
  const note = { id: 'note', bookId: 'bio', doc: null } as StudyNote
  await createSliceKeeper(recording)(words, 4000)
  await createSliceKeeper({ noteId: 'note', id: 'other' })(words, 4000)
  await database.put('notes', note)
  // The stored note has no document yet, so nothing in it names the recording, and both recordings
  // keep their slices.
  await dropAddedSlices(recording)
  expect(await findRecordings('note')).toHaveLength(2)

  await database.put('notes', { ...note, doc: { content: [{ type: 'studyAudio', attrs: { assetId: 'voice' } }] } })
  await dropAddedSlices(recording)
  expect(await findRecordings('note')).toEqual([{ noteId: 'note', id: 'other' }])

  // The last slice is still waiting to be written when the student cancels.
  void createSliceKeeper({ noteId: 'note', id: 'other' })(words, 5000)
  await dropSlices({ noteId: 'note', id: 'other' })
  // The count covers the whole store, so it also shows that no slice of `voice` is left.
  expect(await database.count('assets')).toBe(0)
})
