import { useEffect, useRef, useState } from 'react'
import { sparkFlameVideo } from '@/ui/brand/brandVideo'
import { SparkFlame } from '@/ui/brand/SparkFlame'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { useReducedMotion } from '@/ui/env/signals'
import { createSparkFlight } from './sparkFlight'
import css from './sparkFlight.module.css'

interface SparkFlightProps {
  /** An answer is awaited or being written. */
  busy: boolean
  open: boolean
}

/** The spark that leaves the header while the tutor works. It must be a child of the tutor's sheet. */
export function SparkFlight({ busy, open }: SparkFlightProps) {
  const root = useRef<HTMLSpanElement>(null)
  const flight = useRef<ReturnType<typeof createSparkFlight>>(undefined)
  const isStill = useReducedMotion()
  // Nothing is watched before the first question, and nothing is drawn for the flame.
  const [isNeeded, setNeeded] = useState(false)
  if (busy && !isNeeded) setNeeded(true)
  const isActive = isNeeded && open && !isStill

  useEffect(() => {
    const sheet = root.current?.parentElement
    if (!isActive || !root.current || !sheet) return
    const started = createSparkFlight(root.current, sheet)
    flight.current = started
    return () => {
      started.end()
      flight.current = undefined
    }
  }, [isActive])
  useEffect(() => {
    if (isActive) flight.current?.setBusy(busy)
  }, [isActive, busy])

  return (
    <span ref={root} aria-hidden className={css.flight} data-form="spark" data-away="false" data-hidden="false">
      {isActive && (
        <>
          <span className={css.spark}>
            <SparkIcon size={24} />
          </span>
          <span className={css.flame}>
            <SparkFlame height={26} video={sparkFlameVideo} />
          </span>
        </>
      )}
    </span>
  )
}
