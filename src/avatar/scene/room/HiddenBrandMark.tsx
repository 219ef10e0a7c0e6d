import { Logo } from '@/ui/brand/Logo'
import type { Bounds } from '../ScenePart'
import { hiddenMark, type MarkFraming } from './hiddenMark'

type HiddenBrandMarkProps = {
  framing: MarkFraming
  wall: readonly [string, string]
  alive: boolean
  /** The part of the scene that is shown: a mark cut by its edge would look like a flaw. */
  shown: Bounds
}

/** The brand mark as a pattern on the wall, at another place each day. */
export function HiddenBrandMark({ framing, wall, alive, shown }: HiddenBrandMarkProps) {
  const { x, y, index, color } = hiddenMark(framing, wall, new Date())
  const [left, top, width, height] = shown
  const isWhole = x - 6 >= left && x + 6 <= left + width && y - 6 >= top && y + 6 <= top + height
  return (
    isWhole && (
      <g className="scene_hiddenLogo" transform={`translate(${x - 7.5} ${y - 7.5})`}>
        <Logo size={15} mono={color} alive={alive} timing={{ start: index, first: 6000 + 900 * index, rest: 11_000 }} />
      </g>
    )
  )
}
