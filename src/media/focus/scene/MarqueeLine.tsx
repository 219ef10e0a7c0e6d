import { useEffect, useEffectEvent, useRef } from 'react'
import { useReducedMotion } from '@/ui/env/signals'
import { mergeClassNames } from '@/ui/mergeClassNames'

const pxPerSecond = 28
const restBeforeMs = 1400
const restAfterMs = 1600

interface MarqueeLineProps {
  text: string
  /** Called with the time that a line needs which is longer than its window. */
  onLong: (ms: number) => void
}

/** A line that slides to its end once if it is too long for its window. */
export function MarqueeLine({ text, onLong }: MarqueeLineProps) {
  const still = useReducedMotion()
  const line = useRef<HTMLSpanElement>(null)
  const reportLong = useEffectEvent(onLong)

  useEffect(() => {
    const element = line.current!
    const overflow = element.offsetWidth - element.parentElement!.clientWidth
    // The text is a dependency because another text has another width.
    if (still || !text || overflow <= 1) return
    const duration = Math.round((1000 * overflow) / pxPerSecond)
    reportLong(restBeforeMs + duration + restAfterMs)
    const way = getComputedStyle(element).direction === 'rtl' ? overflow : -overflow
    const slide = element.animate([{ transform: 'none' }, { transform: `translateX(${way}px)` }], {
      delay: restBeforeMs,
      duration,
      easing: 'ease-in-out',
      fill: 'forwards',
    })
    return () => slide.cancel()
  }, [text, still])

  return (
    <div
      dir="auto"
      className={mergeClassNames('whitespace-nowrap font-extrabold text-[13px] leading-5', still && 'truncate')}
    >
      <span ref={line} className={still ? undefined : 'inline-block'}>
        {text}
      </span>
    </div>
  )
}
