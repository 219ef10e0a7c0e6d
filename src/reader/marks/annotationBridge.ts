import { registerWipeHook } from '@/core/owner/wipe'
import { createSerialQueue } from '@/core/serialQueue'
import { trackEvent } from '@/core/telemetry/telemetry'
import { deleteMark, keepSpareMark, loadBookMarks, saveMark, subscribeMarks } from '@/study/marks/marksStore'
import { syncBookMarks } from '@/study/marks/marksSync'
import type { PageMark } from '@/study/marks/pageMark'
import { spareMarks } from '@/study/marks/spareMarks'
import { createSaveTimers } from '../notes/store/saveTimers'
import { type Annotation, type MarkPlace, type Size, toAnnotation, toPageMark } from './annotationRecord'

export interface AnnotationEdit {
  /** `stroke` is a pen stroke that was added to the handwriting before it. */
  type: 'create' | 'stroke' | 'update' | 'delete'
  /** The whole record as it is after the edit. */
  annotation: Annotation
}

/** The annotations of an open document. */
export interface AnnotationSurface {
  pageSize: (pageIndex: number) => Size | undefined
  /** Reports what the student does, undo and redo included. Returns its cleanup. */
  onEdit: (listener: (edit: AnnotationEdit) => void) => () => void
  /** These two are not reported as edits and can't be undone. */
  show: (annotations: Annotation[]) => void
  hide: (id: string) => void
}

const syncDelayMs = 600

const looksAlike = (one: PageMark, other: PageMark) =>
  one.page === other.page && JSON.stringify(one.geometry.object) === JSON.stringify(other.geometry.object)

/**
 * Keeps the marks on an open document and those in the marks store in step. Returns its cleanup, which stores what is
 * still waiting. `onWriteFailed` is called when the device refuses a change; the change then stays on the page, and is
 * tried again with the next one and on closing.
 */
export function startAnnotationBridge(surface: AnnotationSurface, place: MarkPlace, onWriteFailed: () => void) {
  /** The marks that the store is known to hold. */
  const stored = new Map<string, PageMark>()
  /** The last edit of each mark, until the store has it. A load leaves these marks alone. */
  const unsaved = new Map<string, AnnotationEdit>()
  const failed = new Set<string>()
  const timers = createSaveTimers(save)
  // Loads and writes take turns, so that a load never returns a list that is older than a finished write.
  const inTurn = createSerialQueue()
  let isWriting = false
  let isClosed = false
  let syncTimer: ReturnType<typeof setTimeout> | undefined

  async function load() {
    const all = await loadBookMarks(place.bookId).catch(() => null)
    if (!all || isClosed) return
    const marks = all.filter(mark => mark.kind !== 'bookmark' && mark.resourceId === place.resourceId)
    const ids = new Set(marks.map(mark => mark.id))
    for (const id of stored.keys()) {
      if (ids.has(id) || unsaved.has(id)) continue
      stored.delete(id)
      surface.hide(id)
    }
    // Later marks are drawn over earlier ones, and listed before them.
    const changed = marks.filter(isNewer).sort((one, other) => one.createdAt - other.createdAt)
    for (const mark of changed) {
      if (stored.has(mark.id)) surface.hide(mark.id)
      stored.set(mark.id, mark)
    }
    surface.show(changed.flatMap(mark => toAnnotation(mark, surface.pageSize(mark.page - 1)) ?? []))
  }

  function isNewer(mark: PageMark) {
    const known = stored.get(mark.id)
    return !unsaved.has(mark.id) && (!known || (known.updatedAt < mark.updatedAt && !looksAlike(known, mark)))
  }

  function noteEdit(edit: AnnotationEdit) {
    const { id } = edit.annotation
    if (edit.type === 'create') trackEvent('reader_highlight')
    unsaved.set(id, edit)
    // Somebody who types a long text would otherwise send it once a second. Each write starts the wait again.
    clearTimeout(syncTimer)
    // A phone may end the app at any moment, so only the changes of a stored mark can afford to wait.
    if (edit.type === 'update') timers.restart(id)
    else save(id)
  }

  function save(id: string) {
    const ids = new Set([id, ...failed])
    failed.clear()
    for (const id of ids) {
      timers.stop(id)
      void inTurn(() => write(id))
    }
  }

  async function write(id: string) {
    const edit = unsaved.get(id)
    if (!edit) return
    isWriting = true
    const isDone = await (edit.type === 'delete' ? erase(id) : store(edit.annotation))
    isWriting = false
    if (!isDone) {
      failed.add(id)
      onWriteFailed()
      return
    }
    if (unsaved.get(id) === edit) {
      unsaved.delete(id)
      spareMarks.drop(id)
    }
    clearTimeout(syncTimer)
    syncTimer = setTimeout(syncBookMarks, syncDelayMs, place.bookId)
  }

  /** Returns null if there is nothing to store. */
  function changedMark(annotation: Annotation): PageMark | null {
    const known = stored.get(annotation.id)
    // The later version wins, also if the clock of the device that made the known one is ahead.
    const now = Math.max(Date.now(), (known?.updatedAt ?? 0) + 1)
    const made = toPageMark(annotation, place, surface.pageSize(annotation.pageIndex), now)
    if (!made || (known && looksAlike(known, made))) return null
    return { ...made, createdAt: known?.createdAt ?? made.createdAt }
  }

  async function store(annotation: Annotation) {
    const mark = changedMark(annotation)
    if (!mark) return true
    const isSaved = await saveMark(mark)
    if (isSaved) stored.set(mark.id, mark)
    return isSaved
  }

  async function erase(id: string) {
    const known = stored.get(id)
    const isDeleted = !known || (await deleteMark(known))
    if (isDeleted) stored.delete(id)
    return isDeleted
  }

  function saveBeforeLeaving() {
    for (const { type, annotation } of unsaved.values()) {
      const mark = type === 'delete' ? null : changedMark(annotation)
      if (mark) keepSpareMark(mark)
    }
    for (const id of unsaved.keys()) save(id)
  }

  const listening = new AbortController()
  window.addEventListener('pagehide', saveBeforeLeaving, listening)
  document.addEventListener('visibilitychange', saveBeforeLeaving, listening)
  // The reload after a sign-out hides the page, which would write these marks into the next student's database.
  const stopWipes = registerWipeHook(scopes => scopes.has('reader') && unsaved.clear())
  const stopEdits = surface.onEdit(noteEdit)
  const stopChanges = subscribeMarks((bookId, writtenKind) => {
    // Reading a year of marks again after each of our own strokes would make the pen stutter.
    const isOwnWrite = writtenKind === 'bookmark' || (writtenKind !== undefined && isWriting)
    if (bookId === place.bookId && !isOwnWrite) void inTurn(load)
  })
  void inTurn(load).then(() => syncBookMarks(place.bookId))

  return () => {
    isClosed = true
    listening.abort()
    stopWipes()
    stopEdits()
    stopChanges()
    saveBeforeLeaving()
  }
}
