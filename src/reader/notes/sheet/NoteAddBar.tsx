/*
 * Shows one button for each kind of block and sends the press where that kind is made. Text only
 * focuses the open editor, a sketch is added at once, and audio is left to the parent through its
 * callback. Image, video and file share one hidden input, so their block is added later, from its
 * change event.
 */
import { type ChangeEvent, useRef } from 'react'
import { noteEditorOf } from '../editor/openEditors'
import { NoteKindIcon } from '../NoteKindIcon'
import { type NoteKind, noteKindLabels } from '../store/studyNote'
import { addPickedFile, addSketch, type PickedKind } from './noteAdditions'

const noteAddKinds: NoteKind[] = ['text', 'sketch', 'image', 'audio', 'video', 'file']
const acceptedTypes: Record<PickedKind, string> = { image: 'image/*', video: 'video/*', file: '' }

interface NoteAddBarProps {
  noteId: string
  disabled: boolean
  onRecord: () => void
}

export function NoteAddBar({ noteId, disabled, onRecord }: NoteAddBarProps) {
  const picker = useRef<HTMLInputElement>(null)
  // Remembers the kind between the press and the change event. Nothing rendered depends on it, so
  // a ref is enough.
  const pickedKind = useRef<PickedKind>('file')

  function add(kind: NoteKind) {
    if (kind === 'text') return noteEditorOf(noteId)?.focus()
    // Text has returned by now and keeps its selection.
    noteEditorOf(noteId)?.release()
    if (kind === 'sketch') return addSketch(noteId)
    if (kind === 'audio') return onRecord()
    pickedKind.current = kind
    // Must be set before the click, because the input still has the filter of the last kind
    // picked.
    picker.current!.accept = acceptedTypes[kind]
    picker.current!.click()
  }

  function takeFile({ target }: ChangeEvent<HTMLInputElement>) {
    const file = target.files?.[0]
    // Not awaited: storing goes on after this handler has returned.
    if (file) void addPickedFile(noteId, pickedKind.current, file)
    // Otherwise the browser would report no change when the same file is picked again.
    target.value = ''
  }

  return (
    <div role="group" aria-label="افزودن به یادداشت" className="flex shrink-0 gap-1 border-line border-t px-3 py-1.5">
      {noteAddKinds.map(kind => (
        <button
          key={kind}
          type="button"
          disabled={disabled}
          onClick={() => add(kind)}
          className="press-96 flex h-13 flex-auto flex-col items-center justify-center gap-1 whitespace-nowrap rounded-vm-md font-bold text-[11px] text-mut enabled:hover:bg-hover enabled:hover:text-ink disabled:opacity-40"
        >
          <NoteKindIcon kind={kind} />
          {noteKindLabels[kind]}
        </button>
      ))}
      <input ref={picker} type="file" hidden onChange={takeFile} />
    </div>
  )
}
