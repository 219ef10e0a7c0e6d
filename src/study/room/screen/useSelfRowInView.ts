import { type RefObject, useEffect, useState } from 'react'

const findSelf = (list: Element | null) => list?.querySelector('[data-self]') ?? null

/**
 * Tells whether the student's own desk can be seen and, if not, on which side of the screen it is. The desk may be
 * another element when `renewal` changes.
 */
export function useSelfRowInView(list: RefObject<Element | null>, renewal: unknown) {
  const [place, setPlace] = useState<{ inView: boolean; toward: 'up' | 'down' }>({ inView: true, toward: 'down' })

  useEffect(() => {
    const self = findSelf(list.current)
    if (!self || typeof IntersectionObserver === 'undefined') return
    const observer = new IntersectionObserver(entries => {
      const { isIntersecting, boundingClientRect } = entries.at(-1)!
      setPlace({ inView: isIntersecting, toward: boundingClientRect.top < 0 ? 'up' : 'down' })
    })
    observer.observe(self)
    return () => observer.disconnect()
  }, [list, renewal])

  const jump = () => findSelf(list.current)?.scrollIntoView({ behavior: 'smooth', block: 'center' })
  return { ...place, jump }
}
