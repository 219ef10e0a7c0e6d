import { latePart } from '@/core/launch/latePart'
import { findNote, refreshNoteList } from '../store/noteLists'
import { claimRecording, dropAddedSlices, findRecordings, joinSlices } from '../store/recordingSlices'
import { assetIdsOf } from '../store/studyNote'

const noteAdditions = latePart(() => import('../sheet/noteAdditions'), 'use')

/** Adds to the book's notes what was being recorded for them when its page was killed or reloaded. */
export async function restoreRecordings(bookId: string) {
  const recordings = await findRecordings()
  if (!recordings.length) return
  const [additions] = await Promise.all([noteAdditions.load(), refreshNoteList(bookId)])
  if (!additions) return
  for (const recording of recordings) {
    const note = findNote(recording.noteId)
    if (!note || !(await claimRecording(recording))) continue
    // The page may have ended when the note already had the recording.
    if (assetIdsOf(note.doc).includes(recording.id)) {
      await dropAddedSlices(recording)
      continue
    }
    const cut = await joinSlices(recording)
    if (cut) await additions.addRecording(cut)
  }
}
