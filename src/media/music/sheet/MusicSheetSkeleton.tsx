/*
 * Draws grey shapes in the layout of the music lists: a rail, a card, a row of chips and six track
 * rows. Only the sort tabs among them are real, and they work through the props passed in.
 */
import { Skeleton } from '@/ui/indicators/Skeleton'
import { SortTabs, type SortTabsProps } from './list/SortTabs'

/**
 * Gives the indexes to map over: 4 becomes [0, 1, 2, 3]. They can serve as keys because the
 * placeholders never change order.
 */
const times = (count: number) => Array.from({ length: count }, (_, index) => index)

/** Stands in for the lists while they load. The order can be chosen already. */
export const MusicSheetSkeleton = (props: SortTabsProps) => (
  <div role="status" aria-busy aria-label="در حال آوردن آهنگ‌ها" className="flex flex-col gap-5">
    <div className="flex flex-col gap-2.5">
      <Skeleton rounded="sm" className="h-5 w-20" />
      <div className="-me-4.5 flex gap-3 overflow-hidden">
        {times(4).map(index => (
          <Skeleton key={index} rounded="none" className="size-[104px] shrink-0 rounded-[30px]" />
        ))}
      </div>
    </div>
    <Skeleton rounded="lg" className="h-[68px]" />
    <SortTabs {...props} />
    <div className="-me-4.5 flex gap-2 overflow-hidden">
      {times(5).map(index => (
        <Skeleton key={index} rounded="full" className="h-9 w-20 shrink-0" />
      ))}
    </div>
    {times(6).map(index => (
      <Skeleton key={index} rounded="md" className="h-11" />
    ))}
  </div>
)
