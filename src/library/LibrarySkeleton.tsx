/*
 * Draws the library's frame, tabs and placeholders without reading any books. The tab is kept in
 * the same store that LibraryScreen uses, so a tab chosen here is still chosen there.
 */
import { useElementWidth } from '@/ui/activity/useElementWidth'
import { UnderlineTabs } from '@/ui/controls/UnderlineTabs'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { LibraryPage } from './LibraryPage'
import { ExploreSkeleton, ShelfSkeleton } from './LibraryPlaceholders'
import { useLibraryViewStore } from './libraryTab'
import { libraryGridMetrics } from './tiles/gridMetrics'

/**
 * There are no counts here, because the shelf is not read.
 */
const tabs = [
  { value: 'mine', label: 'قفسهٔ من' },
  { value: 'explore', label: 'کاوش' },
] as const

export function LibrarySkeleton() {
  const { tab, setTab } = useLibraryViewStore()
  const [column, width] = useElementWidth()
  const metrics = libraryGridMetrics(width)
  return (
    <LibraryPage ref={column} aria-busy subtitle={<Skeleton className="my-1 h-3 w-40" />}>
      <UnderlineTabs tabs={tabs} value={tab} onChange={setTab} />
      {tab === 'mine' ? <ShelfSkeleton {...metrics} /> : <ExploreSkeleton coverW={metrics.coverW} />}
    </LibraryPage>
  )
}
