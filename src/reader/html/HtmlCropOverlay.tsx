import { type PointerEvent, useState } from 'react'
import { clamp } from '@/core/clamp'
import { Icon } from '@/ui/icons/Icon'
import type { FrameRect } from './frame/frameProtocol'

const smallestSide = 16

interface Point {
  x: number
  y: number
}

function pointOf({ currentTarget, clientX, clientY }: PointerEvent): Point {
  const { left, top, width, height } = currentTarget.getBoundingClientRect()
  return { x: clamp(clientX - left, 0, width), y: clamp(clientY - top, 0, height) }
}

const between = (from: Point, to: Point): FrameRect => ({
  x: Math.min(from.x, to.x),
  y: Math.min(from.y, to.y),
  w: Math.abs(to.x - from.x),
  h: Math.abs(to.y - from.y),
})

export function HtmlCropOverlay({ busy, onCrop }: { busy: boolean; onCrop: (rect: FrameRect) => void }) {
  const [drag, setDrag] = useState<{ pointerId: number; from: Point } | null>(null)
  const [rect, setRect] = useState<FrameRect | null>(null)
  const shown = drag || busy ? rect : null

  function begin(event: PointerEvent) {
    if (busy || drag) return
    event.currentTarget.setPointerCapture(event.pointerId)
    const from = pointOf(event)
    setDrag({ pointerId: event.pointerId, from })
    setRect(between(from, from))
  }

  function move(event: PointerEvent) {
    if (event.pointerId === drag?.pointerId) setRect(between(drag.from, pointOf(event)))
  }

  function end(event: PointerEvent) {
    if (event.pointerId !== drag?.pointerId) return
    const dragged = between(drag.from, pointOf(event))
    setDrag(null)
    if (dragged.w > smallestSide && dragged.h > smallestSide) onCrop(dragged)
  }

  return (
    <div
      onPointerDown={begin}
      onPointerMove={move}
      onPointerUp={end}
      onPointerCancel={() => setDrag(null)}
      className={`absolute inset-0 cursor-crosshair touch-none select-none ${shown ? '' : 'bg-black/12'}`}
    >
      {shown ? (
        <div
          {...(busy && { role: 'status', 'aria-label': 'در حال بریدن' })}
          className={`absolute rounded-[3px] border-2 border-brand-mark shadow-[0_0_0_100vmax_rgb(0_0_0/40%)] ${busy ? 'animate-[pulse_1.2s_ease-in-out_infinite]' : ''}`}
          style={{ left: shown.x, top: shown.y, width: shown.w, height: shown.h }}
        />
      ) : (
        <p className="mx-auto mt-3 flex w-fit items-center gap-2 rounded-full bg-black/85 px-4 py-2 font-bold text-[12.5px] text-white">
          <Icon name="crop" size={16} />
          روی بخشی از صفحه بکش تا بریده شود.
        </p>
      )}
    </div>
  )
}
