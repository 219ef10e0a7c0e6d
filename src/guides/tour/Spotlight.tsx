import { useEffectEvent, useLayoutEffect, useRef } from 'react'
import type { Hole, View } from './coachPlace'
import css from './spotlight.module.css'

interface SpotlightProps {
  /** With null the hole shrinks to nothing and the whole screen is dimmed. */
  hole: Hole | null
  /** True when the step is about to be skipped. The spotlight then stays where it is. */
  isHeld: boolean
  stepKey: string
  view: View
  canSlide: boolean
  /** True when the student has to do something inside the spotlight. */
  isDo: boolean
}

const slideMs = 420

/** Darkens the screen around the target, and glides from one target to the next. */
export function Spotlight({ hole, isHeld, stepKey, view, canSlide, isDo }: SpotlightProps) {
  const root = useRef<HTMLDivElement>(null)
  const last = useRef<{ hole: Hole | null; stepKey: string; slidesUntil: number }>({
    hole: null,
    stepKey,
    slidesUntil: 0,
  })

  const draw = useEffectEvent(() => {
    const before = last.current
    drawLight(root.current!, hole ?? middleOf(before.hole ?? view), view)
    if (hole) before.hole = hole
  })
  useLayoutEffect(() => {
    const light = root.current!
    const before = last.current
    if (isHeld) return
    const now = performance.now()
    if (before.stepKey !== stepKey) {
      before.stepKey = stepKey
      before.slidesUntil = canSlide && before.hole ? now + slideMs : 0
    }
    const isSliding = now < before.slidesUntil
    light.toggleAttribute('data-sliding', isSliding)
    draw()
    if (!isSliding) return
    const timer = setTimeout(() => light.removeAttribute('data-sliding'), before.slidesUntil - now)
    return () => clearTimeout(timer)
  }, [hole?.x, hole?.y, hole?.width, hole?.height, hole?.radius, isHeld, stepKey, view, canSlide])

  return (
    <div ref={root} className={css.light}>
      <i className={css.above} />
      <i className={css.below} />
      <i className={css.left} />
      <i className={css.right} />
      <i className={css.topLeft} />
      <i className={css.topRight} />
      <i className={css.bottomLeft} />
      <i className={css.bottomRight} />
      <i className={css.ring} data-do={isDo || undefined} />
    </div>
  )
}

const middleOf = ({ x = 0, y = 0, width, height }: Partial<Hole> & Pick<Hole, 'width' | 'height'>): Hole => ({
  x: x + width / 2,
  y: y + height / 2,
  width: 0,
  height: 0,
  radius: 0,
})

/**
 * Sets the CSS variables that position the dark pieces around the hole. The edges are rounded to device pixels, so that
 * no seam shows between the pieces.
 */
function drawLight({ style }: HTMLElement, hole: Hole, view: View) {
  const whole = (value: number) => Math.round(value * devicePixelRatio) / devicePixelRatio
  const x = whole(hole.x)
  const y = whole(hole.y)
  const width = whole(hole.x + hole.width) - x
  const height = whole(hole.y + hole.height) - y
  const numbers = { x, y, width, height, radius: Math.min(hole.radius, width / 2, height / 2), view: view.height }
  for (const [name, value] of Object.entries(numbers)) style.setProperty(`--${name}`, `${value}`)
  style.setProperty('--ring', width < 1 || height < 1 ? 'hidden' : 'visible')
}
