import { registerWipeHook } from '@/core/owner/wipe'
import { showToast } from '@/ui/toast/toast'
import { keepSpareNote, saveNote, writeNote } from './notesStore'
import { createSaveTimers } from './saveTimers'
import type { StudyNote } from './studyNote'

/** The latest version of each note until the database has it. One whose write failed stays here for the next flush. */
const unsaved = new Map<string, StudyNote>()
// The writes in between are not announced. The lists of notes would read the whole book again, and typing would stutter.
const timers = createSaveTimers(
  id => void saveNoteNow(unsaved.get(id)!),
  id => void writeNote(unsaved.get(id)!),
)

export const isNoteUnsaved = (id: string) => unsaved.has(id)

/** Repeated failures share one toast. */
export function reportNotSaved(message: string) {
  showToast.error(message, { id: 'note-not-saved', description: 'شاید حافظهٔ گوشی پر شده باشه.' })
}

export function cancelNoteSave(id: string) {
  timers.stop(id)
  unsaved.delete(id)
}

export async function saveNoteNow(note: StudyNote) {
  cancelNoteSave(note.id)
  unsaved.set(note.id, note)
  const saved = await saveNote(note)
  if (unsaved.get(note.id) !== note) return
  if (saved) return void unsaved.delete(note.id)
  keepSpareNote(note)
  reportNotSaved('یادداشت ذخیره نشد.')
}

/** Quick changes are written together. */
export function saveNoteSoon(note: StudyNote) {
  // A hidden page may be ended at any time, and its timers are slowed down.
  if (document.hidden) return void saveNoteNow(note)
  unsaved.set(note.id, note)
  timers.restart(note.id)
}

export function flushNoteSaves() {
  for (const note of [...unsaved.values()]) void saveNoteNow(note)
}

function saveBeforeLeaving() {
  for (const note of unsaved.values()) keepSpareNote(note)
  flushNoteSaves()
}

window.addEventListener('pagehide', saveBeforeLeaving)
document.addEventListener('visibilitychange', () => document.hidden && saveBeforeLeaving())
// The student may be going on with the same note in a window next to this one.
window.addEventListener('blur', flushNoteSaves)

// The reload that follows a wipe hides the page, which would write these notes back into the emptied database.
registerWipeHook(scopes => {
  if (scopes.has('reader')) for (const id of [...unsaved.keys()]) cancelNoteSave(id)
})
