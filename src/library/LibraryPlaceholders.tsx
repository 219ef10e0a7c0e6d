/*
 * Draws placeholders for the shelf and for the explore tab. Both get their sizes from the same
 * grid metrics as the real tiles, and the cover's height comes from its width through coverSizeOf.
 */
import { Skeleton } from '@/ui/indicators/Skeleton'
import { coverSizeOf, type GridMetrics, smallCoverWidth } from './tiles/gridMetrics'
import { TileGrid } from './tiles/TileGrid'

export function CoverPlaceholder({ w }: { w: number }) {
  return (
    <div className="shrink-0" style={{ width: w, height: coverSizeOf(w).h }}>
      <Skeleton rounded="sm" className="size-full" />
    </div>
  )
}

const TilePlaceholder = ({ w }: { w: number }) => (
  <div>
    <CoverPlaceholder w={w} />
    <Skeleton className="mt-3 h-3 w-4/5" />
  </div>
)

/**
 * The keys of Array(count) include its empty slots, so a count of 4 gives places 0 to 3.
 */
const tiles = (count: number, w: number) => [...Array(count).keys()].map(place => <TilePlaceholder key={place} w={w} />)

/**
 * Fills two whole rows whatever the width: 3 columns give 6 tiles.
 */
export function ShelfSkeleton({ coverW, cols }: GridMetrics) {
  return (
    <div aria-busy className="flex flex-col gap-4">
      <div className="flex h-8 items-center justify-between">
        <Skeleton className="h-4 w-24" />
        <Skeleton className="h-4 w-20" />
      </div>
      <TileGrid cols={cols}>{tiles(2 * cols, coverW)}</TileGrid>
    </div>
  )
}

export function ExploreSkeleton({ coverW }: { coverW: number }) {
  return (
    <div aria-busy className="flex flex-col gap-6">
      <Skeleton className="h-5 w-32" />
      <div className="flex gap-3">{tiles(4, coverW)}</div>
      <div className="flex gap-2.5">{tiles(4, smallCoverWidth(coverW))}</div>
    </div>
  )
}
