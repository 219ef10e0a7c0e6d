/*
 * Holds the place of the shelf rail with four grey tiles under the same heading, using the rail's
 * own stylesheet and tile width so that little moves when the books arrive. The heading's action
 * is optional here.
 */
import { Skeleton } from '@/ui/indicators/Skeleton'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import css from './shelfRail.module.css'

export function ShelfRailSkeleton({ onGoLibrary }: { onGoLibrary?: () => void }) {
  return (
    <section aria-busy aria-label="قفسهٔ من">
      <SectionHeading action="همه" onAction={onGoLibrary}>
        قفسهٔ من
      </SectionHeading>
      <div className={css.rail}>
        {Array.from({ length: 4 }, (_, tile) => (
          <span key={tile} className="w-26 shrink-0">
            <Skeleton className="h-36" />
            <Skeleton rounded="full" className="mt-3 h-3 w-16" />
            <Skeleton rounded="full" className="mt-2 h-2.5 w-12" />
          </span>
        ))}
      </div>
    </section>
  )
}
