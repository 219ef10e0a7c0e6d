import { useEffect, useState } from 'react'
import { useScreenSeen } from '@/ui/env/screenActive'
import { useReducedMotion } from '@/ui/env/signals'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { AnimatePresence, m } from '@/ui/motion/m'
import { breakTips, focusLines } from './focusLines'
import { MarqueeLine } from './MarqueeLine'

const lineMs = 6000

const transitions = {
  leave: { duration: 0.3, ease: [0.4, 0, 1, 1] },
  enter: { duration: 0.55, ease: [0.16, 1, 0.3, 1] },
} as const

interface FocusLineTickerProps {
  /** What the round is for. It is the first line. */
  label: string
  resting: boolean
  className?: string
}

/** One line at a time: the label, then words of encouragement or tips for the break. */
export function FocusLineTicker({ label, resting, className }: FocusLineTickerProps) {
  const isSeen = useScreenSeen()
  const rise = useReducedMotion() ? 0 : 8
  const [{ index, wasResting, longMs }, setState] = useState({ index: 0, wasResting: resting, longMs: 0 })
  if (wasResting !== resting) setState({ index: 0, wasResting: resting, longMs: 0 })

  useEffect(() => {
    if (!isSeen) return
    const goOn = () => setState({ index: index + 1, wasResting: resting, longMs: 0 })
    const timer = setTimeout(goOn, Math.max(lineMs, longMs))
    return () => clearTimeout(timer)
  }, [isSeen, index, resting, longMs])

  const lines = [label, ...(resting ? breakTips : focusLines)]
  return (
    <div
      className={mergeClassNames(
        'flex h-10 w-[min(64vw,240px)] min-w-0 items-center gap-2.5 rounded-full ps-3.5 pe-4',
        className,
      )}
    >
      <span className={mergeClassNames('size-1.5 shrink-0 rounded-full', resting ? 'bg-[#6bb6ff]' : 'bg-[#b8f03c]')} />
      <div
        aria-live="polite"
        className="h-5 min-w-0 flex-1 overflow-hidden mask-[linear-gradient(transparent,#000_25%,#000_75%,transparent)]"
      >
        <AnimatePresence mode="wait" initial={false}>
          <m.div
            key={`${resting} ${index}`}
            initial={{ opacity: 0, y: rise }}
            animate={{ opacity: 1, y: 0, transition: transitions.enter }}
            exit={{ opacity: 0, y: -rise, transition: transitions.leave }}
          >
            <MarqueeLine
              text={lines[index % lines.length]!}
              onLong={ms => setState(state => ({ ...state, longMs: ms }))}
            />
          </m.div>
        </AnimatePresence>
      </div>
    </div>
  )
}
