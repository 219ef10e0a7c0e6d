import { getSchema } from '@tiptap/core'
import Highlight from '@tiptap/extension-highlight'
import { TaskItem, TaskList } from '@tiptap/extension-list'
import TextAlign from '@tiptap/extension-text-align'
import { Placeholder } from '@tiptap/extensions'
import StarterKit from '@tiptap/starter-kit'
import type { NoteNode } from '../store/studyNote'
import { noteBlockNodes } from './noteBlockNodes'

export const noteExtensions = [
  StarterKit.configure({
    codeBlock: false,
    horizontalRule: false,
    link: false,
    heading: { levels: [2] },
    dropcursor: { color: 'var(--vm-brand-mark)', width: 2 },
  }),
  Highlight,
  TextAlign.configure({ types: ['heading', 'paragraph'] }),
  TaskList,
  TaskItem.configure({ nested: true, a11y: { checkboxLabel: item => item.textContent || 'چک‌لیست' } }),
  Placeholder.configure({ placeholder: 'بنویس، بکش، عکس یا صدا اضافه کن…' }),
  ...noteBlockNodes,
]

/**
 * The editor would add the closing paragraph by itself, but as a change, so that merely opening a note would save it.
 */
export function toEditorContent(doc: NoteNode | null): NoteNode {
  const content = doc?.content ?? []
  return { type: 'doc', content: content.at(-1)?.type === 'paragraph' ? content : [...content, { type: 'paragraph' }] }
}

/**
 * Returns false for a document with a node or mark that the editor doesn't know, or in a place where it allows none.
 */
export function isEditableDoc(doc: NoteNode | null) {
  try {
    getSchema(noteExtensions).nodeFromJSON(toEditorContent(doc)).check()
    return true
  } catch {
    return false
  }
}
