import { findScrollFrame } from './findScrollFrame'

/**
 * Scrolls a row to the middle of its list. `scrollIntoView` would also scroll the frames around a sheet that is
 * still sliding in.
 */
export function centreInFrame(row: Element | null) {
  const frame = findScrollFrame(row)
  if (!row || !frame) return
  const { top, height } = row.getBoundingClientRect()
  frame.scrollTop += top - frame.getBoundingClientRect().top - (frame.clientHeight - height) / 2
}
