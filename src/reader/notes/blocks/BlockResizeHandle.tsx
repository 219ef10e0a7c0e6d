import type { KeyboardEvent, PointerEvent } from 'react'
import { clamp } from '@/core/clamp'
import { preventFlings } from '../preventFlings'
import { type NoteBlockKind, noteKindLabels } from '../store/studyNote'
import css from './blocks.module.css'

/** The width and the height are both measured in widths of the text column. */
export interface BlockResize {
  axis: 'width' | 'height'
  value: number
  min: number
  max: number
  onChange: (value: number) => void
}

const keyDirections: Partial<Record<string, number>> = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 }

const toPercent = (value: number) => Math.round(value * 100)

function measureAround(handle: HTMLElement) {
  const block = handle.parentElement!
  return { block: block.getBoundingClientRect(), column: block.parentElement!.getBoundingClientRect() }
}

export function BlockResizeHandle({ kind, axis, value, min, max, onChange }: BlockResize & { kind: NoteBlockKind }) {
  const report = (next: number) => onChange(clamp(next, min, max))

  function press(event: PointerEvent<HTMLElement>) {
    // Otherwise the editor would take the focus and open the keyboard.
    event.preventDefault()
    event.currentTarget.setPointerCapture(event.pointerId)
  }

  function drag({ currentTarget, pointerId, clientX, clientY }: PointerEvent<HTMLElement>) {
    if (!currentTarget.hasPointerCapture(pointerId)) return
    const { block, column } = measureAround(currentTarget)
    // Notes run from right to left, so a block's width is counted from the column's right edge.
    report((axis === 'width' ? column.right - clientX : clientY - block.top) / column.width)
  }

  function step(event: KeyboardEvent<HTMLElement>) {
    const direction = keyDirections[event.key]
    if (!direction) return
    event.preventDefault()
    // A picture at its natural size has no stored width to start from.
    const { block, column } = measureAround(event.currentTarget)
    const from = axis === 'width' ? Math.min(1, block.width / column.width) : value
    report(from + direction * (event.shiftKey ? 0.1 : 0.04))
  }

  return (
    <div
      ref={preventFlings}
      role="slider"
      tabIndex={0}
      aria-label={`اندازهٔ ${noteKindLabels[kind]}`}
      aria-valuemin={toPercent(min)}
      aria-valuemax={toPercent(max)}
      aria-valuenow={toPercent(value)}
      data-axis={axis}
      className={css.resize}
      onPointerDown={press}
      onPointerMove={drag}
      onKeyDown={step}
    />
  )
}
