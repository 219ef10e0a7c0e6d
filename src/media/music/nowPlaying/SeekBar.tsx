/*
 * A slider for the place in the track, worked by pointer or arrow keys. Pressing and moving only
 * change `dragged`, which overrides the playback position in the fill, the times and the slider's
 * value. Release sends one seek to the store, and a cancelled pointer drops the drag without
 * seeking. Arrow keys seek at once.
 */
import { type KeyboardEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import { clamp } from '@/core/clamp'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { livePositionMs, playedFraction, usePlaybackPosition } from '../store/livePosition'
import { seekMusic } from '../store/musicStore'
import { PlaybackTimes } from './PlaybackTimes'

const keyStepMs = 10_000
/**
 * Left goes back even on a right-to-left page, like the bar itself. Other keys give undefined and
 * are left to the browser.
 */
const keySteps: Partial<Record<string, number>> = { ArrowLeft: -keyStepMs, ArrowRight: keyStepMs }

/**
 * The fill has full width and is pushed out to the left, where its parent clips it: a share of
 * 0.25 gives -75%, 1 gives 0%.
 */
const shifted = (share: number) => `translateX(${(share - 1) * 100}%)`

/** The place in the track. It runs from left to right, as on every player, whatever the page's direction. */
export function SeekBar({ enabled }: { enabled: boolean }) {
  const position = usePlaybackPosition()
  const { moves, durationMs } = position
  const isActive = enabled && durationMs > 0
  const bar = useRef<HTMLDivElement>(null)
  const fill = useRef<HTMLSpanElement>(null)
  /** The share of the track to which the student drags, while that lasts. */
  const [dragged, setDragged] = useState<number | null>(null)

  // Places the fill, then lets one animation carry it to the end, so no render is needed per
  // frame. At 0.25 of 200,000 ms it runs for 150,000 ms.
  useEffect(() => {
    const played = dragged ?? playedFraction(position)
    fill.current!.style.transform = shifted(played)
    if (dragged !== null || !moves || !durationMs || played >= 1) return
    const growth = fill.current!.animate?.(
      { transform: [shifted(played), shifted(1)] },
      { duration: (1 - played) * durationMs, fill: 'forwards' },
    )
    // Each new position or drag must end the old animation, which would otherwise override the
    // inline transform.
    return () => growth?.cancel()
  }, [position, moves, durationMs, dragged])

  const drag = (event: PointerEvent) => {
    const { left, width } = bar.current!.getBoundingClientRect()
    // A bar without width would mean dividing by zero. With left 20 and width 300, a pointer at 95
    // gives 0.25.
    setDragged(width ? clamp((event.clientX - left) / width) : 0)
  }
  const press = (event: PointerEvent) => {
    if (!isActive || event.button !== 0) return
    // Capture keeps the move and release events coming when the finger leaves the thin bar.
    event.currentTarget.setPointerCapture(event.pointerId)
    drag(event)
  }
  // Also called for pointers that never started a drag, which must not seek.
  const release = () => {
    if (dragged === null) return
    seekMusic(Math.round(dragged * durationMs))
    setDragged(null)
  }
  const pressKey = (event: KeyboardEvent) => {
    const step = keySteps[event.key]
    if (!isActive || !step) return
    event.preventDefault()
    // At 4 s, the left key gives -6000 ms, which is clamped to 0.
    seekMusic(clamp(livePositionMs(position) + step, 0, durationMs))
  }

  const draggedMs = dragged === null ? null : dragged * durationMs
  return (
    <div>
      <div
        ref={bar}
        dir="ltr"
        data-base-ui-swipe-ignore
        role="slider"
        tabIndex={isActive ? 0 : -1}
        aria-label="جای پخش"
        aria-disabled={!isActive}
        aria-valuemin={0}
        aria-valuemax={Math.round(durationMs / 1000)}
        aria-valuenow={Math.round((draggedMs ?? position.positionMs) / 1000)}
        onPointerDown={press}
        onPointerMove={event => dragged !== null && drag(event)}
        onPointerUp={release}
        onPointerCancel={() => setDragged(null)}
        onKeyDown={pressKey}
        className={mergeClassNames(
          'relative flex h-8 touch-none select-none items-center rounded-vm-xs',
          isActive && 'cursor-pointer',
        )}
      >
        <span
          className={mergeClassNames(
            'block w-full overflow-hidden rounded-full bg-ink/12 transition-[height] duration-150',
            dragged === null ? 'h-1' : 'h-[7px]',
          )}
        >
          <span ref={fill} className="block size-full rounded-full bg-brand-mark" />
        </span>
        {dragged !== null && (
          <span
            className="absolute size-4 -translate-x-1/2 rounded-full bg-ink ring-3 ring-brand-mark"
            style={{ left: `${dragged * 100}%` }}
          />
        )}
      </div>
      <PlaybackTimes heldMs={draggedMs} />
    </div>
  )
}
