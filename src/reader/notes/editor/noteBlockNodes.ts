import { Node } from '@tiptap/core'
import { type ReactNodeViewProps, ReactNodeViewRenderer } from '@tiptap/react'
import type { ComponentType } from 'react'
import { blockSchemas } from '../blocks/blockAttributes'
import { FileBlock } from '../blocks/FileBlock'
import { ImageBlock, VideoBlock } from '../blocks/MediaBlocks'
import { SketchBlock } from '../sketch/SketchBlock'
import { type NoteBlockKind, noteNodeTypes } from '../store/studyNote'
import { AudioBlock } from '../voice/AudioBlock'

function blockNode(kind: NoteBlockKind, View: ComponentType<ReactNodeViewProps>) {
  const marker = `data-study-${kind}`
  const schema = blockSchemas[kind]
  const defaults = Object.entries(schema.parse({}))

  function readPasted(element: HTMLElement) {
    try {
      return schema.parse(JSON.parse(element.getAttribute(marker) || '{}'))
    } catch {
      return false
    }
  }

  return Node.create({
    name: noteNodeTypes[kind],
    group: 'block',
    atom: true,
    selectable: true,
    // Dragging across a sketch draws on it.
    draggable: kind !== 'sketch',
    addAttributes: () =>
      Object.fromEntries(
        defaults.map(([name, value]) => [name, { default: value, rendered: false, parseHTML: () => null }]),
      ),
    // Copy and paste goes through HTML. As separate HTML attributes, a list of strokes would come back as a string, and
    // a caption or an id made of digits as a number. So they all travel together as JSON.
    renderHTML: ({ node }) => ['div', { [marker]: JSON.stringify(node.attrs) }],
    parseHTML: () => [{ tag: `div[${marker}]`, getAttrs: readPasted }],
    addNodeView: () => ReactNodeViewRenderer(View),
  })
}

export const noteBlockNodes = [
  blockNode('sketch', SketchBlock),
  blockNode('image', ImageBlock),
  blockNode('video', VideoBlock),
  blockNode('audio', AudioBlock),
  blockNode('file', FileBlock),
]
