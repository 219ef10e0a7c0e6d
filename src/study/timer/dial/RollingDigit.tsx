import { useLayoutEffect, useRef, useState } from 'react'
import { toPersianDigits } from '@/ui/format/persian'
import css from './TimerDial.module.css'

const rest = { transform: 'none', opacity: 1 }
// Most of the digit's height, which is 1.52em. In percent, the browser would move it without the help of the graphics chip.
const away = (direction: number) => ({ transform: `translateY(${1.186 * direction}em) scale(0.92)`, opacity: 0 })

/** A digit that slides out while the next one slides in; +1 from above, -1 from below. */
export function RollingDigit({ digit, direction, isLive }: { digit: string; direction: 1 | -1; isLive: boolean }) {
  const box = useRef<HTMLSpanElement>(null)
  const front = useRef(0)
  const rolling = useRef<Animation[]>([])
  const [first] = useState(digit)
  const text = toPersianDigits(digit)

  useLayoutEffect(() => {
    const slots = [...box.current!.children] as HTMLElement[]
    const old = slots[front.current]!
    if (old.textContent === text) return
    for (const animation of rolling.current) animation.cancel()
    if (!isLive || !old.animate) return write(old, text)

    front.current = 1 - front.current
    const next = slots[front.current]!
    write(next, text)
    next.style.opacity = '1'
    old.style.opacity = '0'
    rolling.current = [
      next.animate([away(-direction), rest], { duration: 550, easing: 'cubic-bezier(0.22, 1, 0.36, 1)' }),
      old.animate([rest, away(direction)], { duration: 450, easing: 'cubic-bezier(0.45, 0, 0.55, 1)' }),
    ]
  })

  return (
    <span ref={box} className={css.digit}>
      <span>{toPersianDigits(first)}</span>
      <span style={{ opacity: 0 }}>{toPersianDigits(first)}</span>
    </span>
  )
}

/** Into the text that is there: a new one would have the styles around it looked at again. */
function write(slot: HTMLElement, text: string) {
  slot.firstChild!.nodeValue = text
}
