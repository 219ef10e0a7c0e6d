import { EditorContent, useEditor } from '@tiptap/react'
import { type ReactNode, useEffect } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import type { NoteNode } from '../store/studyNote'
import { editorHandle } from './editorHandle'
import { NoteFormatToolbar } from './NoteFormatToolbar'
import { noteExtensions, toEditorContent } from './noteExtensions'
import css from './noteText.module.css'
import { registerNoteEditor } from './openEditors'

interface NoteTextEditorProps {
  noteId: string
  doc: NoteNode | null
  /** It stands above the text and scrolls with it. */
  heading: ReactNode
  onChange: (doc: NoteNode) => void
}

const editorProps = {
  attributes: {
    class: css.text!,
    dir: 'rtl',
    spellcheck: 'false',
    role: 'textbox',
    'aria-multiline': 'true',
    'aria-label': 'متن یادداشت',
    'data-clarity-mask': 'true',
  },
  scrollThreshold: 24,
  scrollMargin: 24,
}

/** Each note needs an editor of its own. In a shared one, undo would bring the former note's text into the next. */
export function NoteTextEditor({ noteId, doc, heading, onChange }: NoteTextEditorProps) {
  const report = useLatestCallback(onChange)
  const editor = useEditor({
    extensions: noteExtensions,
    // The editor is destroyed while its page is covered, and is built again from this option.
    content: toEditorContent(doc),
    editorProps,
    immediatelyRender: false,
    onUpdate: ({ editor }) => report(editor.getJSON()),
  })

  useEffect(() => {
    if (!editor || editor.isDestroyed) return
    // What is added to a note before the student has tapped its text belongs at the end.
    editor.commands.setTextSelection(editor.state.doc.content.size)
    return registerNoteEditor(noteId, editorHandle(editor))
  }, [editor, noteId])

  return (
    <>
      <div className="flex min-h-0 flex-1 flex-col overflow-y-auto overflow-x-hidden">
        {heading}
        <EditorContent
          editor={editor}
          className="flex shrink-0 grow flex-col"
          // A drag in here draws, resizes, selects or scrolls, and must not pull the sheet down.
          data-base-ui-swipe-ignore
          // The sheet would take over a tap to focus the field itself, and the caret would not go where the finger was.
          onTouchEnd={event => event.stopPropagation()}
        />
      </div>
      <NoteFormatToolbar editor={editor} />
    </>
  )
}
