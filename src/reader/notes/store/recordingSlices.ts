import { lockForPage } from '@/core/lock/pageLock'
import { registerWipeHook } from '@/core/owner/wipe'
import { createSerialQueue } from '@/core/serialQueue'
import { fromStoredNote } from './legacyNote'
import { notesDatabase } from './notesDatabase'
import { assetIdsOf } from './studyNote'

// A recording becomes a file of its note when it has ended. Until the note has it, the device keeps it in slices, and a
// page that is killed loses only the last one. The slices lie among the files of the notes. A store of their own would
// need a new version of the database, and an update that is taken back leaves an app that could no longer open it.

export interface RecordingKey {
  noteId: string
  /** It becomes the id of the note's file, which shows whether the note already has the recording. */
  id: string
}

export interface VoiceRecording extends RecordingKey {
  sound: Blob
  elapsedMs: number
}

const { attempt } = notesDatabase
const prefix = 'recording.'
const startingWith = (start: string) => IDBKeyRange.bound(start, `${start}\uffff`)
const keyStart = ({ noteId, id }: RecordingKey) => `${prefix}${noteId}.${id}.`
const slicesOf = (recording: RecordingKey) => startingWith(keyStart(recording))

/** Returns the id of the note that a slice was recorded for, or null if the stored file is no slice. */
export const noteOfSlice = (assetId: string) => (assetId.startsWith(prefix) ? assetId.split('.')[1]! : null)

const claimed = new Set<string>()

/** Returns false if the recording belongs to a page that is still there. Otherwise it belongs to this one from now on. */
export async function claimRecording({ id }: RecordingKey) {
  if (claimed.has(id)) return false
  claimed.add(id)
  const isFree = await lockForPage(`velmor.recording.${id}`)
  if (!isFree) claimed.delete(id)
  return isFree
}

// A page that records goes on until it reloads after the wipe, and would put slices back into the emptied database.
let isWiped = false
registerWipeHook(scopes => {
  isWiped ||= scopes.has('reader')
})

// A slice that is still waiting to be written must not arrive after its recording was dropped.
const inTurn = createSerialQueue()

/** Returns a function that takes all slices so far, and stores those that the device doesn't have yet. */
export function createSliceKeeper(recording: RecordingKey) {
  let kept = 0
  return (slices: Blob[], elapsedMs: number) =>
    inTurn(async () => {
      const end = slices.length
      if (kept === end || isWiped) return
      // What a failed write has left out goes with the next one, because a recording with a gap can't be played.
      const blob = new Blob(slices.slice(kept), { type: slices[0]!.type })
      const id = keyStart(recording) + String(kept).padStart(6, '0')
      const slice = { id, blob, mime: blob.type, name: 'voice', elapsedMs }
      if (await attempt(database => database.put('assets', slice))) kept = end
    })
}

export const dropSlices = (recording: RecordingKey) =>
  inTurn(() => attempt(database => database.delete('assets', slicesOf(recording))))

/** Drops the slices if the stored note has the recording. */
export const dropAddedSlices = (recording: RecordingKey) =>
  inTurn(() =>
    attempt(async database => {
      const transaction = database.transaction(['notes', 'assets'], 'readwrite')
      const note = await transaction.objectStore('notes').get(recording.noteId)
      if (note && assetIdsOf(fromStoredNote(note).doc).includes(recording.id))
        await transaction.objectStore('assets').delete(slicesOf(recording))
      await transaction.done
    }),
  )

/** Returns the recordings that have slices on the device, also those that are still running. */
export async function findRecordings(noteId = ''): Promise<RecordingKey[]> {
  const keys = await inTurn(() => attempt(database => database.getAllKeys('assets', startingWith(prefix + noteId))))
  const recordings = (keys ?? []).map(key => key.split('.')).map(([, noteId, id]) => ({ noteId: noteId!, id: id! }))
  return [...new Map(recordings.map(recording => [recording.id, recording])).values()]
}

/** Returns what was recorded up to the last slice, or null if there is none. */
export async function joinSlices(recording: RecordingKey): Promise<VoiceRecording | null> {
  const slices = (await attempt(database => database.getAll('assets', slicesOf(recording)))) ?? []
  const last = slices.at(-1)
  if (!last) return null
  const blobs = slices.map(({ blob }) => blob)
  return { ...recording, sound: new Blob(blobs, { type: last.mime }), elapsedMs: last.elapsedMs ?? 0 }
}
