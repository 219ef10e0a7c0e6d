import type { BlockViewProps } from './blockAttributes'

/** Moves a block into that gap between the note's paragraphs and blocks which is nearest to a height on the screen. */
export function moveBlock({ editor, node, getPos }: BlockViewProps, clientY: number) {
  const from = getPos()
  if (from === undefined) return
  const { view, state } = editor
  const end = from + node.nodeSize
  let gap = 0
  state.doc.forEach((child, position) => {
    const { top, height } = (view.nodeDOM(position) as HTMLElement).getBoundingClientRect()
    if (clientY > top + height / 2) gap = position + child.nodeSize
  })
  if (gap === from || gap === end) return
  const change = state.tr.delete(from, end)
  view.dispatch(change.insert(change.mapping.map(gap), node))
}
