import { animateValue } from 'motion/react'
import { useLayoutEffect, useRef } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { useReducedMotion } from '../env/signals'

const defaultEase = [0.22, 0.8, 0.3, 1] as const

interface CountUpProps {
  value: number
  /** In seconds. */
  duration?: number
  ease?: readonly [number, number, number, number]
  prefix?: string
  format?: (value: number) => string
  className?: string
}

/** A number that counts to its new value. It writes its own text, so that nothing around it is redrawn. */
export function CountUp({
  value,
  duration = 0.6,
  ease = defaultEase,
  prefix = '',
  format = toPersianDigits,
  className,
}: CountUpProps) {
  const still = useReducedMotion()
  const span = useRef<HTMLSpanElement>(null)
  const shown = useRef(value)

  useLayoutEffect(() => {
    const target = span.current!
    const write = (number: number) => {
      shown.current = number
      const text = prefix + format(Math.round(number))
      if (target.textContent !== text) target.textContent = text
    }
    if (still || Math.round(shown.current) === Math.round(value) || !isDrawn(target)) return write(value)

    write(shown.current)
    const counting = animateValue({
      keyframes: [shown.current, value],
      duration: duration * 1000,
      ease: [...ease],
      onUpdate: write,
    })
    return () => counting.stop()
  }, [value, duration, ease, prefix, format, still])

  // Its own direction keeps a sign before its number.
  return <span ref={span} dir="auto" className={className} />
}

const isDrawn = (element: Element) =>
  element.checkVisibility?.({ visibilityProperty: true, checkVisibilityCSS: true }) ?? true
