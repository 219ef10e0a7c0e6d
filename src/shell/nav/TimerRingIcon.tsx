import { useEffect, useState } from 'react'
import { shownTimer, useStudyStore } from '@/study/data/store/studyStore'
import { useFocusLockStore } from '@/study/data/timer/focusLock'
import { SecondsHand } from '@/study/timer/SecondsHand'
import { useSlowTimerClock } from '@/study/timer/useTimerClock'

const jumpMs = 1100

/** The icon of the study tab. It shows the timer's progress, so that it can be seen from the other tabs too. */
export function TimerRingIcon({ active, strokeWidth }: { active: boolean; strokeWidth: number }) {
  const timer = useStudyStore(shownTimer)
  const { ringLeft, ringTotal, ringEndsAt } = useSlowTimerClock(timer)
  const isLocked = useFocusLockStore(lock => lock.wanted && lock.pin !== 'none')
  const isEngaged = timer.status !== 'idle'
  const isRunning = timer.status === 'running'
  const share = isEngaged && ringTotal > 0 ? ringLeft / ringTotal : 0
  const offset = 100 - 100 * share
  const isJumping = useJump(offset)

  const phaseColor = timer.phase === 'focus' ? 'var(--vm-brand-mark)' : 'var(--vm-info)'
  const color = active || !isRunning ? 'currentColor' : phaseColor
  const icon = (
    <svg
      width="20"
      height="20"
      viewBox="0 0 24 24"
      fill="none"
      stroke="currentColor"
      strokeWidth={strokeWidth}
      strokeLinecap="round"
      strokeLinejoin="round"
      role={isLocked ? 'img' : undefined}
      aria-label={isLocked ? 'قفله' : undefined}
      aria-hidden={!isLocked}
    >
      <circle cx="12" cy="13.5" r="7" style={{ opacity: isEngaged ? 0.28 : 1, transition: 'opacity 0.4s' }} />
      <path d="M10 3h4M12 3v3.5M17.6 7.9 19 6.5" />
      {!isEngaged && <path d="M12 13.5v-4" />}
      <circle
        cx="12"
        cy="13.5"
        r="7"
        pathLength="100"
        strokeDasharray="100 100"
        transform="rotate(-90 12 13.5)"
        className={isEngaged && !isRunning ? 'vm-blink' : undefined}
        style={{
          stroke: color,
          strokeDashoffset: offset,
          visibility: isEngaged ? 'visible' : 'hidden',
          transition: isJumping ? 'stroke-dashoffset 1s linear' : undefined,
        }}
      />
      {isLocked && (
        <g stroke={color} strokeWidth="1.7">
          <rect x="9.4" y="13.1" width="5.2" height="3.9" rx="1" fill={color} />
          <path d="M10.6 13.1v-1.2a1.4 1.4 0 0 1 2.8 0v1.2" />
        </g>
      )}
    </svg>
  )
  return (
    <span className="relative block">
      {icon}
      {isEngaged && !isLocked && <Hand leftSeconds={ringLeft} endsAt={ringEndsAt} width={strokeWidth} />}
    </span>
  )
}

/** The hand is kept outside the SVG, because rotating it inside would make the browser repaint the page. */
function Hand({ leftSeconds, endsAt, width }: { leftSeconds: number; endsAt: number | null; width: number }) {
  const px = (units: number) => (units * 20) / 24
  return (
    <SecondsHand
      leftSeconds={leftSeconds}
      endsAt={endsAt}
      className="absolute rounded-full bg-current"
      style={{
        width: px(width),
        height: px(4 + width),
        left: px(12 - width / 2),
        top: px(9.5 - width / 2),
        transformOrigin: `50% ${px(4 + width / 2)}px`,
      }}
    />
  )
}

/**
 * Returns true for a moment after the ring has moved by more than a normal tick, as when the timer starts, a phase ends
 * or the length is changed. Only such jumps are animated.
 */
function useJump(offset: number) {
  const [last, setLast] = useState({ offset, jumps: 0 })
  const [rested, setRested] = useState(0)
  if (last.offset !== offset) {
    setLast({ offset, jumps: last.jumps + (Math.abs(last.offset - offset) > 2 ? 1 : 0) })
  }
  const { jumps } = last
  useEffect(() => {
    if (!jumps) return
    const timer = setTimeout(() => setRested(jumps), jumpMs)
    return () => clearTimeout(timer)
  }, [jumps])
  return jumps !== rested
}
