import { useEffect, useRef } from 'react'
import { pad2Persian } from '@/core/format/persian'
import { splitSeconds } from '@/core/time/durations'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { onEachSecond } from '../../timer/secondTicks'

interface CountdownClockProps {
  /** An instant as ISO text. */
  endsAt: string
  /** Called once, when the time is up. */
  onEnd: () => void
  className?: string
}

/** The hours, minutes and seconds left. It writes its own text, so that no screen is drawn again each second. */
export function CountdownClock({ endsAt, onEnd, className }: CountdownClockProps) {
  const text = useRef<HTMLElement>(null)
  const end = useLatestCallback(onEnd)

  useEffect(() => {
    const endMs = Date.parse(endsAt)
    if (Number.isNaN(endMs)) return
    let hasEnded = false
    function show() {
      const { hours, minutes, seconds } = splitSeconds((endMs - Date.now()) / 1000)
      if (text.current) text.current.textContent = [hours, minutes, seconds].map(pad2Persian).join(':')
      if (hasEnded || Date.now() < endMs) return
      hasEnded = true
      end()
    }
    show()
    if (!hasEnded) return onEachSecond(endMs, false, show)
  }, [endsAt, end])

  return <bdi ref={text} dir="ltr" className={mergeClassNames('inline-block min-w-[4.4em] tabular-nums', className)} />
}
