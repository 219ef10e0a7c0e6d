import { type RefObject, useLayoutEffect, useRef } from 'react'
import { clamp } from '@/core/clamp'
import { dial } from '@/study/shared/timerDialGeometry'

interface RingAim {
  /** From 0 to 1. */
  target: number
  /** When a ring of so many seconds is empty; null for one that stands. */
  endsAt: number | null
  totalSeconds: number
  /** Nobody sees it. */
  isHidden: boolean
  isStill: boolean
  /** Somebody is likely to look. */
  isLive: boolean
}

/** How long the arc takes for a step, which nobody sees: finer while somebody looks. In ms. */
const restBetweenSteps = (totalSeconds: number, isLive: boolean) =>
  Math.min(1000, Math.max(16, ((isLive ? 200 : 900) * totalSeconds) / dial.circumference))

/** Writes the ring's fraction as it moves, without a render: by the clock while the timer runs, else with a spring. */
export function useRing(
  draw: (value: number) => void,
  { target, endsAt, totalSeconds, isHidden, isStill, isLive }: RingAim,
) {
  const value = useRef<number | null>(null)
  const isFollowing = endsAt !== null && !isStill && totalSeconds > 0
  const aim = isFollowing ? null : target

  useLayoutEffect(() => {
    if (isHidden) {
      // It is somewhere else when it is next seen.
      value.current = null
      return
    }
    const stepper = createStepper()
    const set = (next: number) => {
      value.current = next
      draw(next)
    }
    if (aim === null) follow(value, set, stepper, endsAt!, totalSeconds, restBetweenSteps(totalSeconds, isLive))
    else if (isStill || value.current === null) set(aim)
    else glide(value.current, aim, set, stepper)
    return stepper.stop
  }, [draw, aim, endsAt, totalSeconds, isHidden, isStill, isLive])
}

function createStepper() {
  let frame = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  return {
    nextFrame(step: (now: number) => void) {
      frame = requestAnimationFrame(step)
    },
    after(ms: number, step: () => void) {
      timer = setTimeout(step, ms)
    },
    stop() {
      cancelAnimationFrame(frame)
      clearTimeout(timer)
    },
  }
}

type Stepper = ReturnType<typeof createStepper>

function follow(
  value: RefObject<number | null>,
  set: (value: number) => void,
  stepper: Stepper,
  endsAt: number,
  totalSeconds: number,
  rest: number,
) {
  const step = () => {
    const left = endsAt - Date.now()
    const truth = clamp(left / 1000 / totalSeconds)
    const before = value.current ?? truth
    if (Math.abs(truth - before) * dial.circumference > 1.5) {
      set(before + 0.12 * (truth - before))
      stepper.nextFrame(step)
    } else {
      set(truth)
      // Together with the digits, so that both are drawn at once.
      if (left > 0) stepper.after((left % rest || rest) + 4, step)
    }
  }
  step()
}

const spring = { stiffness: 70, damping: 17 }

function glide(from: number, to: number, set: (value: number) => void, stepper: Stepper) {
  let position = from
  let speed = 0
  let last = performance.now()
  const step = (now: number) => {
    // A frame that comes late must not throw the ring about.
    const seconds = Math.min(0.032, Math.max(0, now - last) / 1000)
    last = now
    speed += (spring.stiffness * (to - position) - spring.damping * speed) * seconds
    position += speed * seconds
    const isThere = Math.abs(to - position) < 0.0004 && Math.abs(speed) < 0.002
    set(isThere ? to : clamp(position))
    if (!isThere) stepper.nextFrame(step)
  }
  stepper.nextFrame(step)
}
