import type { NoteNode } from '../store/studyNote'

export interface NoteEditorHandle {
  /** Inserts a block after the selection and puts the caret after it. */
  insert: (block: NoteNode) => void
  focus: () => void
  /** Collapses the selection to its end. */
  release: () => void
}

// Editors are found by their note and not through a ref. A large file takes seconds to store, and by then its note may
// be open in another editor, whose next change would overwrite a block that was added behind its back.
const editors = new Map<string, NoteEditorHandle>()

export const noteEditorOf = (noteId: string) => editors.get(noteId)

/** Returns its cleanup. */
export function registerNoteEditor(noteId: string, editor: NoteEditorHandle) {
  editors.set(noteId, editor)
  return () => {
    if (editors.get(noteId) === editor) editors.delete(noteId)
  }
}
