import { useState } from 'react'
import type { NoteAttachment } from '@/core/nav/navEntry'
import { Icon } from '@/ui/icons/Icon'
import { AttachmentOpener } from '../blocks/AttachmentOpener'
import { NoteTextEditor } from '../editor/NoteTextEditor'
import { isEditableDoc } from '../editor/noteExtensions'
import { findNote, holdNoteDuring } from '../store/noteLists'
import { dropSlices } from '../store/recordingSlices'
import { type NoteChanges, type NoteNode, noteSummary, type StudyNote } from '../store/studyNote'
import { VoiceRecorder } from '../voice/VoiceRecorder'
import { NoteAddBar } from './NoteAddBar'
import { addRecording } from './noteAdditions'

interface NoteBodyProps {
  note: StudyNote
  isOpen: boolean
  onChange: (changes: NoteChanges) => void
  onOpenAttachment?: (attachment: NoteAttachment) => void
}

/** The documents that have come out of an editor of this window. */
const typedDocs = new WeakSet<NoteNode>()

const startFrom = (doc: NoteNode | null, turn: number) => ({ doc, turn, isEditable: isEditableDoc(doc) })

/** All that is below the note sheet's header. It must be mounted anew for each note. */
export function NoteBody({ note, isOpen, onChange, onOpenAttachment }: NoteBodyProps) {
  // A document that was written in another window needs a new editor. The old one would save its own over it.
  const [start, setStart] = useState(() => startFrom(note.doc, 0))
  if (note.doc && note.doc !== start.doc && !typedDocs.has(note.doc)) setStart(startFrom(note.doc, start.turn + 1))
  const [isRecording, setIsRecording] = useState(false)
  if (isRecording && !isOpen) setIsRecording(false)

  function changeDoc(doc: NoteNode) {
    typedDocs.add(doc)
    onChange({ doc })
  }

  const titleField = (
    <input
      dir="rtl"
      value={note.title}
      placeholder="عنوان یادداشت"
      aria-label="عنوان یادداشت"
      data-clarity-mask="true"
      onChange={event => onChange({ title: event.target.value })}
      className="mx-4.5 h-11 shrink-0 border-line border-b font-extrabold text-[17px] text-ink outline-none placeholder:text-faint focus:border-brand-mark"
    />
  )
  if (!start.isEditable) {
    return (
      <div className="flex flex-col overflow-y-auto">
        {titleField}
        <UnreadableNote note={note} />
      </div>
    )
  }
  return (
    <AttachmentOpener onOpenInReader={onOpenAttachment}>
      <NoteTextEditor key={start.turn} noteId={note.id} doc={note.doc} heading={titleField} onChange={changeDoc} />
      {isRecording && (
        <VoiceRecorder
          noteId={note.id}
          onStarted={ended => holdNoteDuring(note.id, ended)}
          onCancel={() => setIsRecording(false)}
          onDone={recording => {
            setIsRecording(false)
            // Deleting the note closes the recorder too.
            void (findNote(note.id) ? addRecording(recording) : dropSlices(recording))
          }}
        />
      )}
      <NoteAddBar noteId={note.id} disabled={isRecording} onRecord={() => setIsRecording(true)} />
    </AttachmentOpener>
  )
}

/** The editor would show such a document as empty, and the first keystroke would save that over it. */
function UnreadableNote({ note }: { note: StudyNote }) {
  return (
    <div className="px-4.5 py-4">
      <p role="alert" className="flex gap-2 rounded-vm-md bg-gold-quiet p-3 text-[13px] text-gold-text">
        <Icon name="warn" size={18} className="shrink-0" />
        این یادداشت در این نسخهٔ برنامه ویرایش نمی‌شه؛ چیزی ازش پاک نشده.
      </p>
      <p data-clarity-mask="true" className="mt-4 text-[15px] leading-7">
        {noteSummary(note)}
      </p>
    </div>
  )
}
