/*
 * Adds sketches, picked files and recordings to a note. A sketch becomes a block at once. The
 * others are first prepared into an asset and block attributes, then the asset is stored, and only
 * then does a block that points to it enter the note, through the open editor or the store.
 */
import { normalizeImage } from '../../capture/normalizeImage'
import { noteEditorOf } from '../editor/openEditors'
import { appendNoteBlock, holdNoteDuring } from '../store/noteLists'
import { flushNoteSaves, reportNotSaved } from '../store/noteSaves'
import { saveNoteAsset } from '../store/notesStore'
import { dropAddedSlices, type VoiceRecording } from '../store/recordingSlices'
import {
  defaultSketchRatio,
  type NoteAsset,
  type NoteBlockKind,
  type NoteNode,
  newAssetId,
  noteKindLabels,
  noteNodeTypes,
} from '../store/studyNote'
import { readDurationMs, readPeaks } from '../voice/recordingMeasures'

export type PickedKind = 'image' | 'video' | 'file'

/**
 * The id is missing because addStoredBlock gives the same one to the asset and to the block's
 * assetId.
 */
interface Prepared {
  asset: Omit<NoteAsset, 'id'>
  attrs: NoteNode['attrs']
}

/** The student may have left the note while its file was being stored. The block then goes to the end of it. */
function addBlock(noteId: string, kind: NoteBlockKind, attrs: NoteNode['attrs']) {
  const block = { type: noteNodeTypes[kind], attrs }
  const editor = noteEditorOf(noteId)
  if (editor) editor.insert(block)
  else appendNoteBlock(noteId, block)
}

function addStoredBlock(noteId: string, kind: NoteBlockKind, preparing: Promise<Prepared>, assetId = newAssetId()) {
  const work = preparing.then(async ({ asset, attrs }) => {
    // A failed save is reported and ends the work here, so no block is left pointing to an asset
    // that isn't stored.
    if (!(await saveNoteAsset({ ...asset, id: assetId }))) return reportNotSaved(`${noteKindLabels[kind]} ذخیره نشد.`)
    addBlock(noteId, kind, { ...attrs, assetId, caption: '' })
    // Until the note is written, nothing in the database leads to the file.
    flushNoteSaves()
  })
  // Holds the note for as long as the work runs, since the block arrives only at its end.
  holdNoteDuring(noteId, work)
  return work
}

/**
 * The browser may give an empty type. The asset then gets a fallback, but a file block's
 * attributes keep the type as it came.
 */
async function prepareFile(kind: PickedKind, file: File): Promise<Prepared> {
  const { name, size, type } = file
  if (kind === 'file') {
    return { asset: { blob: file, mime: type || 'application/octet-stream', name }, attrs: { name, size, mime: type } }
  }
  if (kind === 'video') return { asset: { blob: file, mime: type || 'video/mp4', name }, attrs: {} }
  // The type and measures come from the normalized image and not from the picked file; only the
  // name is kept.
  const { blob, mime, width, height } = await normalizeImage(file)
  return { asset: { blob, mime, name }, attrs: { width, height } }
}

/**
 * A measured duration of 0 gives way to the time that the recorder counted.
 */
async function prepareRecording(blob: Blob, elapsedMs: number): Promise<Prepared> {
  const [durationMs, peaks] = await Promise.all([readDurationMs(blob), readPeaks(blob)])
  return { asset: { blob, mime: blob.type, name: 'voice' }, attrs: { durationMs: durationMs || elapsedMs, peaks } }
}

export const addSketch = (noteId: string) => addBlock(noteId, 'sketch', { strokes: [], ratio: defaultSketchRatio })

export const addPickedFile = (noteId: string, kind: PickedKind, file: File) =>
  addStoredBlock(noteId, kind, prepareFile(kind, file))

/**
 * The recording's id becomes the asset's id. The slices are dropped last, so if preparing or
 * storing throws, they are still there.
 */
export async function addRecording({ noteId, id, sound, elapsedMs }: VoiceRecording) {
  await addStoredBlock(noteId, 'audio', prepareRecording(sound, elapsedMs), id)
  await dropAddedSlices({ noteId, id })
}
