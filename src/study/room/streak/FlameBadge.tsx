/*
 * Draws the round flame mark for a streak's state: a skeleton while pending, a burning flame when
 * lit, an ice flame when frozen, and a cold flame in a dashed circle for what is left. Each takes
 * its width and height from the same flameSizes entry, so a change of state keeps the badge's
 * size.
 */
import { Skeleton } from '@/ui/indicators/Skeleton'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import { IceFlameIcon } from '@/ui/marks/IceFlameIcon'
import { flameSizes } from './streakDays'
import type { FlameView } from './streakFlame'

/**
 * A size added to flameSizes widens this type, and then `looks` in StreakFlameRow needs an entry
 * for it too.
 */
export type FlameSize = keyof typeof flameSizes

const center = 'grid shrink-0 place-items-center rounded-full'

export function FlameBadge({ state, size }: { state: FlameView['state']; size: FlameSize }) {
  const { box, flame, ring } = flameSizes[size]
  const square = { width: box, height: box }
  if (state === 'pending') {
    return (
      <span style={square} className="shrink-0">
        <Skeleton rounded="full" className="size-full" />
      </span>
    )
  }
  if (state === 'lit') {
    // Ring and glow are shadows, so they spill past the box without taking room in the layout.
    const glow = `0 0 0 ${ring}px rgb(255 138 61 / 14%), 0 8px 18px -8px rgb(255 138 61 / 70%)`
    return (
      <span
        className={`${center} bg-grad-ember`}
        style={{ ...square, boxShadow: `${glow}, inset 0 1px 0 rgb(255 255 255 / 35%)` }}
      >
        <EmberFlame size={flame} tone="on-ember" />
      </span>
    )
  }
  if (state === 'frozen') {
    return (
      <span
        className={`${center} bg-info-quiet`}
        style={{ ...square, boxShadow: `0 0 0 ${ring}px rgb(79 184 240 / 10%)` }}
      >
        <IceFlameIcon size={flame} />
      </span>
    )
  }
  return (
    <span className={`${center} border-2 border-line-strong border-dashed text-faint`} style={square}>
      <EmberFlame size={flame - 2} tone="cold" />
    </span>
  )
}
