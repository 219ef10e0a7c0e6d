import { type KeyboardEvent, type PointerEvent, useRef } from 'react'
import { clamp } from '@/core/clamp'
import { mergeClassNames } from '../mergeClassNames'

const tones = {
  brand: { fill: 'bg-brand-mark', thumb: 'ring-brand focus-visible:outline-brand-quiet' },
  gold: { fill: 'bg-gold', thumb: 'ring-gold focus-visible:outline-gold-quiet' },
}

interface SliderProps {
  min: number
  max: number
  value: number
  onChange: (value: number) => void
  label: string
  /** The value as it is spoken. */
  valueText?: string
  tone?: keyof typeof tones
  /** Where the values begin: at the right ("rtl") or at the left. */
  dir?: 'rtl' | 'ltr'
}

export function Slider({ min, max, value, onChange, label, valueText, tone = 'brand', dir = 'rtl' }: SliderProps) {
  const bar = useRef<HTMLDivElement>(null)
  const thumb = useRef<HTMLDivElement>(null)

  const span = Math.max(1, max - min)
  const percent = `${((clamp(value, min, max) - min) / span) * 100}%`
  const start = dir === 'rtl' ? 'right' : 'left'

  const change = (candidate: number) => {
    const next = clamp(candidate, min, max)
    if (next !== value) onChange(next)
  }

  const follow = (event: PointerEvent) => {
    const { left, right, width } = bar.current!.getBoundingClientRect()
    const way = dir === 'rtl' ? right - event.clientX : event.clientX - left
    change(Math.round(min + clamp(way / width) * span))
  }

  const press = (event: PointerEvent) => {
    if (event.button !== 0) return
    event.currentTarget.setPointerCapture(event.pointerId)
    follow(event)
  }

  const pressKey = (event: KeyboardEvent) => {
    const left = dir === 'rtl' ? 1 : -1
    const next = {
      ArrowUp: value + 1,
      ArrowDown: value - 1,
      ArrowLeft: value + left,
      ArrowRight: value - left,
      Home: min,
      End: max,
    }[event.key]
    if (next === undefined) return
    event.preventDefault()
    change(next)
  }

  return (
    <div
      data-base-ui-swipe-ignore
      className="relative h-10 cursor-pointer touch-none select-none"
      onPointerDown={press}
      onPointerMove={event => event.currentTarget.hasPointerCapture(event.pointerId) && follow(event)}
      onPointerUp={() => thumb.current?.focus({ preventScroll: true })}
    >
      <div ref={bar} className="absolute inset-x-[13px] top-4 h-2 rounded-full bg-line-strong">
        <div
          className={mergeClassNames('absolute inset-y-0 rounded-full', tones[tone].fill)}
          style={{ [start]: 0, width: percent }}
        />
        <div
          ref={thumb}
          role="slider"
          tabIndex={0}
          aria-label={label}
          aria-valuemin={min}
          aria-valuemax={max}
          aria-valuenow={value}
          aria-valuetext={valueText}
          onKeyDown={pressKey}
          className={mergeClassNames(
            'absolute -top-[9px] -mx-[13px] size-[26px] rounded-full bg-ink shadow-md outline-offset-4 ring-4 focus-visible:outline-3',
            tones[tone].thumb,
          )}
          style={{ [start]: percent }}
        />
      </div>
    </div>
  )
}
