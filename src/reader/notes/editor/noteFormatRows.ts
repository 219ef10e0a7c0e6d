/*
 * Describes the formatting buttons as plain data, in groups that keep their order. Each entry
 * pairs a label and an outline with functions over the editor: one adds a command to a chain, the
 * others read whether the button is pressed or enabled. Nothing here holds state or changes a note
 * by itself, since a chain takes effect only when whoever started it runs it.
 */
import type { ChainedCommands, Editor } from '@tiptap/core'
import { iconArt } from '@/ui/icons/iconArt'
import { box } from '@/ui/icons/outlines'

interface NoteFormatRow {
  key: string
  label: string
  /** Path data on a grid of 24. */
  outline: string
  /**
   * Adds its command to the given chain and returns it without running it, so the caller can put
   * other steps, such as focusing, into the same transaction.
   */
  run: (chain: ChainedCommands) => ChainedCommands
  /**
   * Left out for undo and redo, which have no lasting on state.
   */
  isPressed?: (editor: Editor) => boolean
  isEnabled?: (editor: Editor) => boolean
}

/**
 * The type is the name the editor knows the mark or node by, and it can differ from the key: the
 * row 'bullet' asks for 'bulletList'.
 */
const toggle = (
  key: string,
  label: string,
  type: string,
  run: NoteFormatRow['run'],
  outline: string,
): NoteFormatRow => ({
  key,
  label,
  outline,
  run,
  isPressed: editor => editor.isActive(type),
})

/**
 * The key is also the alignment value that is set and looked up, so it must be one that the text
 * align extension accepts.
 */
const align = (key: string, label: string, outline: string): NoteFormatRow => ({
  key,
  label,
  outline,
  run: chain => chain.setTextAlign(key),
  // Asking by attribute alone, without a node name, covers headings and paragraphs alike.
  isPressed: editor => editor.isActive({ textAlign: key }),
})

/** The buttons of the format toolbar, in their groups. */
export const noteFormatRows: NoteFormatRow[][] = [
  [
    toggle(
      'bold',
      'درشت',
      'bold',
      chain => chain.toggleBold(),
      'M7 12h6.5a3.8 3.8 0 0 1 0 7.5H7v-15h5.5a3.8 3.8 0 0 1 0 7.5',
    ),
    toggle('italic', 'کج', 'italic', chain => chain.toggleItalic(), 'M10.5 4.5h8M5.5 19.5h8M14.5 4.5l-5 15'),
    toggle('underline', 'زیرخط', 'underline', chain => chain.toggleUnderline(), 'M7 4v7a5 5 0 0 0 10 0V4M5 20.5h14'),
    toggle(
      'strike',
      'خط‌خورده',
      'strike',
      chain => chain.toggleStrike(),
      'M4 12h16M16.5 6.5C15 3.5 7.5 3.5 7.5 8M7.5 17.5c1.5 3 9 3 9-1.5',
    ),
    toggle('highlight', 'هایلایت', 'highlight', chain => chain.toggleHighlight(), iconArt.hl),
  ],
  [
    toggle(
      'heading',
      'تیتر',
      'heading',
      chain => chain.toggleHeading({ level: 2 }),
      'M6.5 4.5v15M17.5 4.5v15M6.5 12h11',
    ),
    toggle('bullet', 'فهرست نقطه‌ای', 'bulletList', chain => chain.toggleBulletList(), iconArt.list),
    toggle(
      'ordered',
      'فهرست شماره‌دار',
      'orderedList',
      chain => chain.toggleOrderedList(),
      'M4 7h9M4 17h9M18.5 4c.6 2 .8 3.5.8 6M18 20c0-2.5-.2-4-.8-6 1 2.7 3.8 2.5 3.8 0',
    ),
    toggle(
      'task',
      'چک‌لیست',
      'taskList',
      chain => chain.toggleTaskList(),
      `M3.5 7h7.5M3.5 17h7.5M15 7l2 2 4-4.5${box(15, 14, 6, 6, 1.5)}`,
    ),
    toggle(
      'quote',
      'نقل‌قول',
      'blockquote',
      chain => chain.toggleBlockquote(),
      'M10 12H4.5V6.5H10v7c0 2.5-1.3 4-4 4.5M19.5 12H14V6.5h5.5v7c0 2.5-1.3 4-4 4.5',
    ),
  ],
  [
    {
      key: 'undo',
      label: 'واگرد',
      outline: iconArt.undo,
      run: chain => chain.undo(),
      // A dry run: can() tests the command against the current state and changes nothing.
      isEnabled: editor => editor.can().undo(),
    },
    {
      key: 'redo',
      label: 'ازنو',
      outline: iconArt.redo,
      run: chain => chain.redo(),
      isEnabled: editor => editor.can().redo(),
    },
  ],
  [
    align('right', 'راست‌چین', 'M4 6h16M11 12h9M7 18h13'),
    align('center', 'وسط‌چین', 'M4 6h16M8 12h8M6 18h12'),
    align('left', 'چپ‌چین', 'M4 6h16M4 12h9M4 18h13'),
  ],
]
