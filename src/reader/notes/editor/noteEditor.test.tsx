import { Editor, generateHTML, generateJSON } from '@tiptap/core'
import { expect, test } from 'vitest'
import type { NoteNode } from '../store/studyNote'
import { editorHandle } from './editorHandle'
import { isEditableDoc, noteExtensions } from './noteExtensions'

const doc = (...content: NoteNode[]): NoteNode => ({ type: 'doc', content })
const line = (text: string): NoteNode => ({ type: 'paragraph', content: [{ type: 'text', text }] })

test('blocks come back unchanged from the clipboard', () => {
  const copied = doc(
    {
      type: 'studySketch',
      attrs: { strokes: [{ color: '#1F2937', size: 0.012, points: [[0.1, 0.2, 0.5]] }], ratio: 1 },
    },
    {
      type: 'studyAudio',
      attrs: { assetId: '001234567890', caption: '12', durationMs: 900, peaks: [0.2, 1], scale: 0.5 },
    },
  )
  expect(generateJSON(generateHTML(copied, noteExtensions), noteExtensions)).toEqual(copied)
})

test('a pasted block with broken attributes is left out', () => {
  const pasted = generateJSON(`<p>a</p><div data-study-sketch='{"strokes":"x"}'></div>`, noteExtensions)
  expect(JSON.stringify(pasted)).not.toContain('studySketch')
})

test.each([
  [null, true],
  [doc(), true],
  [doc({ type: 'studyImage' }), true],
  [doc(line('a'), { type: 'studyTable' }), false],
])('only a document that the editor can hold whole is editable: %j', (content, isEditable) => {
  expect(isEditableDoc(content)).toBe(isEditable)
})

test.each([
  ['in the middle of a line', doc(line('ab')), 2, ['a', 'studySketch', 'xb']],
  ['at the end of a line', doc(line('ab')), 3, ['ab', 'studySketch', 'x']],
  [
    'after a selected block',
    doc({ type: 'studyImage' }, { type: 'studyFile' }, line('a')),
    0,
    ['studyImage', 'studySketch', 'x', 'studyFile', 'a'],
  ],
])('a block inserted %s replaces nothing, and typing goes on after it', (_, content, position, expected) => {
  const editor = new Editor({ extensions: noteExtensions, content })
  if (position === 0) editor.commands.setNodeSelection(0)
  else editor.commands.setTextSelection(position)
  const { release, insert } = editorHandle(editor)
  release()
  insert({ type: 'studySketch' })
  editor.view.dispatch(editor.state.tr.insertText('x'))
  expect(editor.state.doc.children.map(node => node.textContent || node.type.name)).toEqual(expected)
  editor.destroy()
})
