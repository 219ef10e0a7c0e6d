/*
 * Mirrors the layout of `HomeScreen` with placeholders, using the same style modules for the page
 * and the greeting. It needs no student data, so it can't know the stage and shows the ask card
 * and the shelf rail to everyone.
 */
import { isFeatureEnabled } from '@/core/flags/featureFlags'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { PageBody } from '@/ui/surfaces/PageBody'
import { AskCardSkeleton } from './ask/AskCardSkeleton'
import greeting from './greeting/homeGreeting.module.css'
import css from './home.module.css'
import { ContinueCardSkeleton } from './reading/ContinueCardSkeleton'
import { ShelfRailSkeleton } from './shelf/ShelfRailSkeleton'
import { TodayCardSkeleton } from './today/TodayCardSkeleton'

/** The placeholder that is shown while the home screen loads. */
export function HomeSkeleton() {
  // The sizes follow the real header: `size-11.5` is 46 pixels like the portrait and `size-11` is
  // 44 like the logo. The today placeholder depends on the same flag as the real card, so no place
  // is kept for a card that won't come.
  return (
    <PageBody className={css.home}>
      <div aria-busy className={greeting.header}>
        <Skeleton rounded="full" className="size-11.5" />
        <div className={greeting.texts}>
          <Skeleton rounded="full" className="h-4 w-28" />
          <Skeleton rounded="full" className="mt-2 h-3 w-44" />
        </div>
        <div className={greeting.balances}>
          <div className="flex h-16 items-center justify-between">
            <Skeleton rounded="full" className="h-11 w-27" />
            <Skeleton rounded="full" className="h-11 w-27" />
          </div>
        </div>
        <Skeleton rounded="full" className="size-11" />
      </div>
      <div className={css.flow}>
        <div className={css.column}>
          <AskCardSkeleton />
          {isFeatureEnabled('daily_loop') && <TodayCardSkeleton />}
        </div>
        <div className={css.column}>
          <ContinueCardSkeleton />
          <ShelfRailSkeleton />
        </div>
      </div>
    </PageBody>
  )
}
