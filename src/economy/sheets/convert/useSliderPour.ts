import { useEffect, useRef, useState } from 'react'
import type { VesselPour } from '../../widgets/vesselPour'

const pourGapMs = 200

/** Follows a slider with the flask's level in steps, since a pour for every move would keep restarting its animation. */
export function useSliderPour(start: number) {
  const [vessel, setVessel] = useState<{ level: number; pour: VesselPour }>({
    level: start,
    pour: { kind: 'add', id: 0, amount: start },
  })
  const steps = useRef({ level: start, target: start, id: 0 })
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])

  function step() {
    const { level, target, id } = steps.current
    timer.current = undefined
    if (target === level) return
    steps.current = { level: target, target, id: id + 1 }
    const kind = target > level ? 'add' : 'drain'
    setVessel({ level: target, pour: { kind, id: id + 1, amount: Math.abs(target - level) } })
    timer.current = setTimeout(step, pourGapMs)
  }

  function pourTo(target: number) {
    steps.current.target = target
    if (timer.current === undefined) step()
  }
  return { ...vessel, pourTo }
}
