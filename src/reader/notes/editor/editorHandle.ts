import type { Editor } from '@tiptap/core'
import { Selection, TextSelection, type Transaction } from '@tiptap/pm/state'
import type { NoteNode } from '../store/studyNote'
import type { NoteEditorHandle } from './openEditors'

export const editorHandle = (editor: Editor): NoteEditorHandle => ({
  insert: block =>
    editor
      .chain()
      .command(({ tr }) => insertBlock(tr, block))
      .focus(null, { scrollIntoView: false })
      .scrollIntoView()
      .run(),
  focus: () =>
    editor
      .chain()
      .command(({ tr }) => release(tr))
      .focus()
      .run(),
  release: () => editor.commands.command(({ tr }) => release(tr)),
})

function release(tr: Transaction) {
  const { $to } = tr.selection
  // After a selected block there may be no text to stand in. The block then stays selected, and the next goes after it.
  if ($to.parent.isTextblock || $to.nodeAfter?.isTextblock) tr.setSelection(Selection.near($to))
  return true
}

function insertBlock(tr: Transaction, json: NoteNode) {
  const { schema } = tr.doc.type
  const block = schema.nodeFromJSON(json)
  const { to } = tr.selection
  tr.replaceRangeWith(to, to, block)

  // Where the block has landed depends on whether it split a paragraph, replaced an empty one, or left a list.
  let end = to
  tr.doc.descendants((node, position) => {
    if (node === block) end = position + node.nodeSize
  })
  // Without a line after it the block would be selected, and the next letter typed would replace it.
  if (!tr.doc.resolve(end).nodeAfter?.isTextblock) tr.insert(end, schema.node('paragraph'))
  tr.setSelection(TextSelection.create(tr.doc, end + 1))
  return true
}
