// The address of a new note asks for one, and a reload asks again. So the tab remembers which note is open at such an
// address, and goes on with it.

const key = 'study.reader.note-left-open'

/** Is called when a note opens. Returns its cleanup, which a page that is reloaded never runs. */
export function rememberOpenNote(id: string) {
  // At any other address a reload opens no note, and the next new one must be a new one.
  if (!location.hash.endsWith('/mine/note')) return
  try {
    sessionStorage.setItem(key, id)
  } catch {}
  return () => {
    try {
      sessionStorage.removeItem(key)
    } catch {}
  }
}

/** Returns the id of the note that was open when the page went away. */
export function readNoteLeftOpen() {
  try {
    return sessionStorage.getItem(key)
  } catch {
    return null
  }
}
