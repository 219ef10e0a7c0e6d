import { startTransition, useEffect, useRef, useState } from 'react'

const firstCount = 18
const step = 6
/** More items are added as soon as one of this many last ones comes into view. */
const lookAhead = 12

/**
 * Returns the first items of a long list, and more of them as the student scrolls, so that a catalogue of hundreds of
 * books never has to be rendered at once. The ref goes on the element whose children are the items.
 */
export function useGrowingList<Item>(items: readonly Item[]) {
  const list = useRef<HTMLDivElement>(null)
  const [count, setCount] = useState(firstCount)
  useEffect(() => {
    if (!list.current || count >= items.length) return
    const observer = new IntersectionObserver(entries => {
      if (entries.some(entry => entry.isIntersecting)) startTransition(() => setCount(count + step))
    })
    for (const child of [...list.current.children].slice(-lookAhead)) observer.observe(child)
    return () => observer.disconnect()
  }, [count, items])
  return [items.slice(0, count), list] as const
}
