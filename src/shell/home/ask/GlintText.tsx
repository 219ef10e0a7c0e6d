import { useEffect, useRef, useState } from 'react'
import { useInView } from '@/ui/activity/visibility'
import { useLowEffects } from '@/ui/env/signals'
import css from './askZerivu.module.css'

const replayMs = 9000

/** A light passes over the text whenever it comes into view, and from time to time while it stays there. */
export function GlintText({ children }: { children: string }) {
  const root = useRef<HTMLSpanElement>(null)
  const { inView, visits } = useInView(root)
  const hasLowEffects = useLowEffects()
  const [replays, setReplays] = useState(0)
  useEffect(() => {
    if (!inView || hasLowEffects) return
    const timer = setInterval(() => setReplays(count => count + 1), replayMs)
    return () => clearInterval(timer)
  }, [inView, hasLowEffects])
  return (
    <span ref={root}>
      <span key={`${visits} ${replays}`} className={css.glint}>
        {children}
      </span>
    </span>
  )
}
