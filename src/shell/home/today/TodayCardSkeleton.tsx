/*
 * Draws grey placeholders for the today card and for the tile inside it. The card's placeholder
 * contains the tile's, and `TodayTile` uses the latter by itself when the flame or the challenge
 * is still loading.
 */
import { StreakFlameRowSkeleton } from '@/study/room/streak/StreakFlameRow'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './todayTile.module.css'

/**
 * The box has the same spacing, radius and shadow as the real card but no backdrop, since that
 * depends on the flame's state.
 */
export function TodayCardSkeleton() {
  return (
    <div aria-busy className="flex flex-col gap-2.5 rounded-vm-xl bg-surf p-3 shadow-vm-card">
      <StreakFlameRowSkeleton className="mx-1.5 mt-1" />
      <div className="grid grid-cols-7">
        {Array.from({ length: 7 }, (_, day) => (
          <span key={day} className="flex h-13.5 flex-col items-center justify-center gap-2">
            <Skeleton rounded="full" className="size-4.5" />
            <Skeleton rounded="full" className="h-2 w-5" />
          </span>
        ))}
      </div>
      <TodayTileSkeleton />
    </div>
  )
}

/**
 * It borrows the classes of a result tile, so the box matches the one a finished challenge gets.
 */
export function TodayTileSkeleton() {
  return (
    <div className={mergeClassNames(css.tile, css.result)}>
      <Skeleton rounded="full" className="size-10 shrink-0 bg-hover" />
      <span className="flex flex-1 flex-col gap-2">
        <Skeleton rounded="full" className="h-3.5 w-2/5 bg-hover" />
        <Skeleton rounded="full" className="h-3 w-3/5 bg-hover" />
      </span>
    </div>
  )
}
