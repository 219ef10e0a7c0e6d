import type { Key, ReactNode } from 'react'
import { useLowEffects, useReducedMotion } from '@/ui/env/signals'
import { AnimatePresence, m } from '@/ui/motion/m'
import { slideByDirection } from '@/ui/motion/presets'

/** Replaces its content when the step changes: the old one leaves before the new one enters. */
export function StepSwap({ step, children }: { step: Key; children: ReactNode }) {
  const reduced = useReducedMotion()
  const isCalm = useLowEffects() || reduced
  const direction = isCalm ? 0 : 1
  return (
    <AnimatePresence mode="wait" initial={false} custom={direction}>
      <m.div key={step} custom={direction} variants={slideByDirection} initial="enter" animate="center" exit="exit">
        {children}
      </m.div>
    </AnimatePresence>
  )
}
