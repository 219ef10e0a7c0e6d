import { type UIEvent, useState } from 'react'

const step = 40

/**
 * Renders a list of thousands of rows a part at a time: it grows as the student scrolls towards its end. Give
 * `onScroll` to the element that scrolls it.
 */
export function useGrowingList<Row>(rows: readonly Row[], neededIndex = 0) {
  const [length, setLength] = useState(step)
  const shown = rows.slice(0, Math.max(length, neededIndex + step))
  function onScroll({ target }: UIEvent) {
    const { scrollTop, scrollHeight, clientHeight } = target as Element
    if (shown.length < rows.length && scrollHeight - scrollTop < 3 * clientHeight) setLength(shown.length + step)
  }
  return { shown, onScroll }
}
