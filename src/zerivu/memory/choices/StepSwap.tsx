import { useIsPresent } from 'motion/react'
import type { Key, ReactNode } from 'react'
import { useStrayTap } from '@/ui/activity/strayTaps'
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
      <Step key={step} direction={direction}>
        {children}
      </Step>
    </AnimatePresence>
  )
}

/** Takes no hasty tap, and none while it leaves, because the tutor would remember it as the student's answer. */
function Step({ direction, children }: { direction: number; children: ReactNode }) {
  const isPresent = useIsPresent()
  const isStrayTap = useStrayTap()
  return (
    <m.div
      data-final
      custom={direction}
      variants={slideByDirection}
      initial="enter"
      animate="center"
      exit="exit"
      onClickCapture={event => (!isPresent || isStrayTap(event)) && event.stopPropagation()}
    >
      {children}
    </m.div>
  )
}
