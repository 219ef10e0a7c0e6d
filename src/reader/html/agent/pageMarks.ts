/*
 * Wraps text of the page in coloured mark elements, either for the current selection or for
 * anchors that the host sends, and posts the outcome. Both ways turn a place into offsets in the
 * indexed text, which then decide what gets wrapped.
 */
import { frameLimits } from '../frame/frameLimits'
import type { AgentConfig, FrameMark, MarkLook } from '../frame/frameProtocol'
import { indexText, offsetOf, wrapSpan } from './documentText'
import type { Post } from './postToHost'
import { buildTextAnchor, findTextAnchor } from './textAnchor'

export const markSelector = 'mark[data-velmor-mark]'

/** A mark has one element for each text node that it covers. */
export const elementsOfMark = (id: string) =>
  [...document.querySelectorAll<HTMLElement>(markSelector)].filter(element => element.dataset.velmorMark === id)

export function selectedRange() {
  const selection = document.getSelection()
  return selection?.rangeCount && !selection.isCollapsed ? selection.getRangeAt(0) : null
}

export const clearSelection = () => document.getSelection()?.removeAllRanges()

export function createMarker(colors: AgentConfig['colors'], post: Post) {
  function createElement({ id, color, style }: MarkLook & { id: string }) {
    const { fill, line } = colors[color] ?? colors.amber
    const element = document.createElement('mark')
    element.dataset.velmorMark = id
    element.dataset.style = style
    element.style.setProperty('--velmor-fill', fill)
    element.style.setProperty('--velmor-line', line)
    return element
  }

  function markSelection(mark: MarkLook & { id: string }) {
    const range = selectedRange()
    if (!range) return
    const index = indexText()
    const start = offsetOf(index, range.startContainer, range.startOffset)
    const end = offsetOf(index, range.endContainer, range.endOffset)
    if (end <= start) return
    // The host would not store it, so it must not look as if it had been made.
    if (end - start > frameLimits.quote) return post({ type: 'mark-too-long' })
    wrapSpan(index, { start, end }, () => createElement(mark))
    clearSelection()
    // The anchor is cut from the text that the offsets were measured in, not from a fresh index.
    post({ type: 'marked', id: mark.id, anchor: buildTextAnchor(index.text, start, end) })
    post({ type: 'selection', text: '', rect: null })
  }

  function applyMarks(marks: FrameMark[]) {
    const missing: string[] = []
    for (const mark of marks) {
      // A mark that already has elements is skipped, so sending the same list twice doesn't wrap
      // its text twice.
      if (elementsOfMark(mark.id).length) continue
      // Wrapping an earlier mark has changed the text nodes, so this one needs a new index.
      const index = indexText()
      const span = findTextAnchor(index.text, mark.anchor)
      if (span) wrapSpan(index, span, () => createElement(mark))
      else missing.push(mark.id)
    }
    // The host's schema refuses the whole message if it lists more than 2000 ids, so the rest is
    // cut off.
    post({ type: 'applied', missing: missing.slice(0, frameLimits.missingIds) })
  }

  return { markSelection, applyMarks }
}
