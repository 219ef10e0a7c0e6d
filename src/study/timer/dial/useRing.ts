import { type RefObject, useLayoutEffect, useRef } from 'react'
import { clamp } from '@/core/clamp'
import { useLowEffects } from '@/ui/env/signals'
import { dial, dialGeometry, headFades } from '../../shared/timerDialGeometry'
import { moveWithClock } from '../clockMotion'
import { onEachSecond } from '../secondTicks'

export interface RingAim {
  /** From 0 to 1. */
  target: number
  /** The instant at which the ring is empty, or null while the timer is not running. */
  endsAt: number | null
  totalSeconds: number
  /** The ring is off screen, so it doesn't move. */
  isHidden: boolean
  isStill: boolean
}

type Draw = (left: number) => void

/** Writes the ring's fraction as it moves, without a render: by the clock while the timer runs, else with a spring. */
export function useRing(
  draw: Draw,
  head: RefObject<Element | null>,
  { target, endsAt, totalSeconds, isHidden, isStill }: RingAim,
) {
  const value = useRef<number | null>(null)
  const isWeak = useLowEffects()
  const isFollowing = endsAt !== null && !isStill && !isHidden && totalSeconds > 0
  const aim = isFollowing ? null : target

  useLayoutEffect(() => {
    const frames = createFrames()
    const set = (next: number) => {
      value.current = next
      draw(next)
    }
    if (aim !== null) {
      // It slides into view before it counts as seen, and has to be right by then.
      if (isHidden || isStill || value.current === null) set(aim)
      else glide(value.current, aim, set, frames)
      // The position is forgotten, so that the ring jumps into place when it is shown again.
      if (isHidden) value.current = null
      return frames.stop
    }

    // The arc has to be drawn, so it goes in steps; the head that hides its end is turned without drawing.
    const round = { endsAt: endsAt!, totalSeconds }
    const stops: (() => void)[] = []
    catchUp(value.current, round, set, frames, () => {
      stops.push(drawInSteps(round, draw))
      const keyframes = isWeak ? headSteps : headWay
      stops.push(moveWithClock(head.current!, { keyframes, seconds: totalSeconds }, round.endsAt))
    })
    return () => {
      frames.stop()
      if (!stops.length) return
      for (const stop of stops) stop()
      // The clock moved the ring without updating `value`, and the next animation starts from it.
      value.current = fractionLeft(round)
      if (head.current) draw(value.current)
    }
  }, [draw, head, aim, endsAt, totalSeconds, isHidden, isStill, isWeak])
}

function createFrames() {
  let frame = 0
  return {
    next(step: (now: number) => void) {
      frame = requestAnimationFrame(step)
    },
    stop: () => cancelAnimationFrame(frame),
  }
}

type Frames = ReturnType<typeof createFrames>

interface Round {
  endsAt: number
  totalSeconds: number
}

const fractionLeft = ({ endsAt, totalSeconds }: Round) => clamp((endsAt - Date.now()) / 1000 / totalSeconds)

/** Glides to where the clock is. It makes up for the gap, and goes with the clock besides: a short ring runs fast. */
function catchUp(from: number | null, round: Round, set: Draw, frames: Frames, onThere: () => void) {
  let gap = from === null ? 0 : from - fractionLeft(round)
  const close = () => {
    gap = Math.abs(gap) * dial.circumference > 1.5 ? 0.88 * gap : 0
    set(clamp(fractionLeft(round) + gap))
    if (gap) frames.next(close)
    else onThere()
  }
  close()
}

/** The head hides so much of the arc's end that a step of this share of the ring is not seen. */
const arcSteps = 120

function headPose(left: number) {
  const { headTurn, headOpacity } = dialGeometry(left)
  return { transform: `rotate(${headTurn}deg)`, opacity: headOpacity }
}

const headWay = [1, ...headFades.toReversed(), 0].map(left => ({ ...headPose(left), offset: 1 - left }))

/** Keeps the head on the end of the arc, where the phone is too weak to let it flow. */
const headSteps = Array.from({ length: arcSteps + 1 }, (_, step) => ({
  ...headPose(clamp(1 - (step + 1) / arcSteps)),
  easing: 'step-end',
}))

/** Draws the ring where the clock will be at its next step. */
function drawInSteps({ endsAt, totalSeconds }: Round, draw: Draw) {
  const stepMs = (1000 * totalSeconds) / arcSteps
  const stepsLeft = () => Math.ceil((endsAt - Date.now()) / stepMs)
  let drawn: number
  let timer: ReturnType<typeof setTimeout> | undefined
  const step = () => {
    clearTimeout(timer)
    drawn = stepsLeft()
    if (drawn <= 0) return draw(0)
    // On its last step it is a dot.
    draw(clamp((drawn - 1) / arcSteps, 0.001, 1))
    timer = setTimeout(step, endsAt - (drawn - 1) * stepMs - Date.now() + 4)
  }
  step()
  // The timeout stands still while the device sleeps.
  const leave = onEachSecond(endsAt, false, () => {
    if (drawn !== stepsLeft()) step()
  })
  return () => {
    leave()
    clearTimeout(timer)
  }
}

const spring = { stiffness: 70, damping: 17 }

function glide(from: number, to: number, set: Draw, frames: Frames) {
  let position = from
  let speed = 0
  let last = performance.now()
  const move = (now: number) => {
    // A frame that comes late must not throw the ring about.
    const seconds = Math.min(0.032, Math.max(0, now - last) / 1000)
    last = now
    speed += (spring.stiffness * (to - position) - spring.damping * speed) * seconds
    position += speed * seconds
    const isThere = Math.abs(to - position) < 0.0004 && Math.abs(speed) < 0.002
    set(isThere ? to : clamp(position))
    if (!isThere) frames.next(move)
  }
  frames.next(move)
}
