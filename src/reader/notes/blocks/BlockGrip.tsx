import { type PointerEvent, useRef } from 'react'
import { dot } from '@/ui/icons/outlines'
import { LineIcon } from '../LineIcon'
import { preventFlings } from '../preventFlings'
import css from './blocks.module.css'

const outline = [6, 12, 18].map(y => dot(9, y) + dot(15, y)).join('')

/** A shorter move is a tap that slipped. */
const shortestDrag = 12

const blockOf = (event: PointerEvent) => event.currentTarget.closest<HTMLElement>('[data-note-block]')!

/**
 * A mouse drags the block through the editor's own drag and drop. A finger starts no such drag in many browsers, so
 * here the block follows it, and `onDrop` gets the height at which it was lifted. Without `onDrop` the grip only shows.
 */
export function BlockGrip({ onDrop }: { onDrop?: (clientY: number) => void }) {
  const pressY = useRef<number>(null)
  const icon = <LineIcon outline={outline} size={18} />
  if (!onDrop) return <span className={css.grip}>{icon}</span>

  function press(event: PointerEvent) {
    if (event.pointerType !== 'mouse') pressY.current = event.clientY
  }

  function move(event: PointerEvent) {
    if (pressY.current === null) return
    blockOf(event).toggleAttribute('data-carried', true)
    blockOf(event).style.translate = `0 ${event.clientY - pressY.current}px`
  }

  function release(event: PointerEvent) {
    if (pressY.current === null) return
    const hasMoved = Math.abs(event.clientY - pressY.current) >= shortestDrag
    pressY.current = null
    blockOf(event).removeAttribute('data-carried')
    blockOf(event).style.translate = ''
    if (hasMoved && event.type === 'pointerup') onDrop?.(event.clientY)
  }

  return (
    <span
      ref={preventFlings}
      data-drag-handle
      draggable
      className={css.grip}
      onPointerDown={press}
      onPointerMove={move}
      onPointerUp={release}
      onPointerCancel={release}
    >
      {icon}
    </span>
  )
}
