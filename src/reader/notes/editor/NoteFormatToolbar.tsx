import { type Editor, useEditorState } from '@tiptap/react'
import { LineIcon } from '../LineIcon'
import { noteFormatRows } from './noteFormatRows'

export function NoteFormatToolbar({ editor }: { editor: Editor | null }) {
  return (
    <div
      role="toolbar"
      aria-label="قالب‌بندی متن"
      className="no-scrollbar flex h-12 shrink-0 items-center overflow-x-auto border-line border-t ps-1.5 pe-14 mask-l-from-[calc(100%-4.5rem)] @medium/app:mask-none @medium/app:pe-0"
    >
      {editor && <FormatButtons editor={editor} />}
    </div>
  )
}

function FormatButtons({ editor }: { editor: Editor }) {
  const states = useEditorState({
    editor,
    selector: ({ editor }) =>
      editor.isDestroyed
        ? []
        : noteFormatRows.map(group =>
            group.map(row => ({ pressed: row.isPressed?.(editor), disabled: row.isEnabled?.(editor) === false })),
          ),
  })
  return noteFormatRows.map((group, groupIndex) => (
    <div key={groupIndex} className="flex border-line px-1 not-first:border-s">
      {group.map(({ key, label, outline, run }, index) => (
        <button
          key={key}
          type="button"
          aria-label={label}
          title={label}
          aria-pressed={states[groupIndex]?.[index]?.pressed}
          disabled={states[groupIndex]?.[index]?.disabled}
          // The text keeps the focus, or the keyboard would close and open again.
          onMouseDown={event => event.preventDefault()}
          onClick={() => run(editor.chain().focus()).run()}
          className="grid h-9 w-9 place-items-center rounded-vm-sm text-mut enabled:hover:text-ink disabled:opacity-35 aria-pressed:bg-brand-quiet aria-pressed:text-brand-text! @medium/app:w-8.25"
        >
          <LineIcon outline={outline} size={19} />
        </button>
      ))}
    </div>
  ))
}
