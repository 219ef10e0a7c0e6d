import type { TextSpan } from './textAnchor'

const withoutText = /^(script|style|noscript|template|textarea)$/

/** The text of the document's body, with the node that each part of it comes from. */
interface TextIndex {
  text: string
  nodes: { node: Text; start: number }[]
}

export function indexText(): TextIndex {
  const index: TextIndex = { text: '', nodes: [] }
  if (!document.body) return index
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT, node => {
    if (!(node instanceof Element)) return NodeFilter.FILTER_ACCEPT
    return withoutText.test(node.localName) ? NodeFilter.FILTER_REJECT : NodeFilter.FILTER_SKIP
  })
  while (walker.nextNode()) {
    const node = walker.currentNode as Text
    index.nodes.push({ node, start: index.text.length })
    index.text += node.data
  }
  return index
}

/** Returns where an end of a range lies in the document's text. */
export function offsetOf({ text, nodes }: TextIndex, container: Node, offset: number) {
  const own = nodes.find(({ node }) => node === container)
  if (own) return own.start + offset
  const point = document.createRange()
  point.setStart(container, offset)
  return nodes.find(({ node }) => point.comparePoint(node, 0) >= 0)?.start ?? text.length
}

/** Puts each node's share of the span into a new element. Afterwards the index only holds for the text before the span. */
export function wrapSpan({ nodes }: TextIndex, span: TextSpan, createWrapper: () => Element) {
  for (const { node, start } of nodes) {
    if (start >= span.end) break
    const from = Math.max(0, span.start - start)
    const to = Math.min(node.length, span.end - start)
    if (from >= to || !canWrap(node)) continue
    if (to < node.length) node.splitText(to)
    const piece = from > 0 ? node.splitText(from) : node
    const wrapper = createWrapper()
    piece.replaceWith(wrapper)
    wrapper.append(piece)
  }
}

/**
 * Inside an HTML element, the text of a drawing or a formula is no longer drawn. The white space between the cells of a
 * table or the items of a grid would become a cell of its own, and push the others aside.
 */
function canWrap({ parentElement, data }: Text) {
  if (!(parentElement instanceof HTMLElement)) return false
  return data.trim() !== '' || !/flex|grid|table(?!-cell|-caption)/.test(getComputedStyle(parentElement).display)
}

export function unwrap(wrappers: Iterable<Element>) {
  for (const wrapper of wrappers) {
    const parent = wrapper.parentNode
    wrapper.replaceWith(...wrapper.childNodes)
    parent?.normalize()
  }
}
