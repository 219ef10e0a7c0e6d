import { startTransition, useEffect, useRef, useState } from 'react'

const firstCount = 18
/** More items are added as soon as one of this many last ones comes into view. */
const lookAhead = 12

interface Growth {
  /** How many items are added at a time. The default suits book tiles, which are slow to draw. */
  step?: number
  /** An item that must be rendered wherever the student has scrolled to. */
  neededIndex?: number
}

/**
 * Returns the first items of a long list, and more of them as the student scrolls, so that hundreds of them never have
 * to be rendered at once. The ref goes on the element whose children are the items.
 */
export function useGrowingList<Item, List extends Element = HTMLDivElement>(
  items: readonly Item[],
  { step = 3, neededIndex = 0 }: Growth = {},
) {
  const list = useRef<List>(null)
  const [grownTo, setGrownTo] = useState(firstCount)
  const count = Math.max(grownTo, neededIndex + step)
  useEffect(() => {
    if (!list.current || count >= items.length) return
    const observer = new IntersectionObserver(entries => {
      if (entries.some(entry => entry.isIntersecting)) startTransition(() => setGrownTo(count + step))
    })
    for (const child of [...list.current.children].slice(-lookAhead)) observer.observe(child)
    return () => observer.disconnect()
  }, [count, step, items])
  return [items.slice(0, count), list] as const
}
