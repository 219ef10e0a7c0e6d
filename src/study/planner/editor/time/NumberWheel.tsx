import { type KeyboardEvent, useEffect, useLayoutEffect, useRef } from 'react'
import { pad2Persian, twoDigits } from '@/core/format/persian'
import { useReducedMotion } from '@/ui/env/signals'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { restMs } from '../../pager/slides'

const rowHeight = 48
/** The numbers are repeated to fill this many rows, which is more than one fling travels. */
const rowCount = 120
const keySteps: Partial<Record<string, number>> = { ArrowUp: 1, ArrowDown: -1, PageUp: 3, PageDown: -3 }

interface NumberWheelProps {
  label: string
  /** The wheel has `count` numbers, from 0 in steps of `step`. */
  count: number
  step: number
  value: number
  onChange: (value: number) => void
}

const rowOf = (wheel: HTMLElement) => Math.round(wheel.scrollTop / rowHeight)

/** An endless wheel of numbers. Whenever it rests it jumps to the same number in the middle of its rows. */
export function NumberWheel({ label, count, step, value, onChange }: NumberWheelProps) {
  const wheel = useRef<HTMLDivElement>(null)
  const resting = useRef<ReturnType<typeof setTimeout>>(undefined)
  const isMotionReduced = useReducedMotion()
  const index = value / step
  const middleRow = count * Math.floor(rowCount / count / 2)

  useLayoutEffect(() => {
    const isElsewhere = wheel.current!.scrollTop === 0 || rowOf(wheel.current!) % count !== index
    if (isElsewhere) wheel.current!.scrollTop = (middleRow + index) * rowHeight
  }, [index, count, middleRow])
  useEffect(() => () => clearTimeout(resting.current), [])

  function onScroll() {
    const element = wheel.current!
    const row = rowOf(element)
    if (row % count !== index) onChange((row % count) * step)
    clearTimeout(resting.current)
    resting.current = setTimeout(() => {
      const rowsOff = row - (middleRow + (row % count))
      if (rowsOff !== 0) element.scrollTop -= rowsOff * rowHeight
    }, restMs)
  }

  function onKeyDown(event: KeyboardEvent) {
    const next = { Home: 0, End: count - 1 }[event.key] ?? index + (keySteps[event.key] ?? Number.NaN)
    if (Number.isNaN(next)) return
    event.preventDefault()
    onChange(((next + count) % count) * step)
  }

  function glideTo(row: number) {
    // The jump to the middle rows would end a glide that has just begun. The scroll events of the glide plan it anew.
    clearTimeout(resting.current)
    wheel.current!.scrollTo({ top: row * rowHeight, behavior: isMotionReduced ? 'instant' : 'smooth' })
  }

  return (
    <div
      ref={wheel}
      role="spinbutton"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={(count - 1) * step}
      aria-valuenow={value}
      aria-valuetext={twoDigits(value)}
      data-base-ui-swipe-ignore
      onScroll={onScroll}
      onKeyDown={onKeyDown}
      onClick={({ target }) => {
        const { row } = (target as HTMLElement).dataset
        if (row) glideTo(Number(row))
      }}
      className="no-scrollbar relative h-60 flex-1 cursor-pointer select-none snap-y snap-mandatory overflow-y-scroll overscroll-contain rounded-vm-lg py-24 -outline-offset-2 [mask:linear-gradient(transparent,#000_35%,#000_65%,transparent)]"
    >
      {Array.from({ length: rowCount }, (_, row) => (
        <div
          key={row}
          aria-hidden
          data-row={row}
          className={mergeClassNames(
            'grid h-12 snap-center place-items-center',
            row % count === index ? 'font-black text-[26px] text-ink' : 'font-bold text-[19px] text-faint',
          )}
        >
          {pad2Persian((row % count) * step)}
        </div>
      ))}
    </div>
  )
}
