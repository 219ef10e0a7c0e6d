/*
 * Holds the page's shape while the memory is read, with grey bars in the same cards that the real
 * rows use. A labelled status role tells screen readers about the wait.
 */
import { Skeleton } from '@/ui/indicators/Skeleton'
import { MemoryCard } from './MemorySection'

/**
 * Each number is the count of rows in one card, so this gives three cards with eight rows in all.
 * The list is fixed, which is why indexes can serve as keys.
 */
const rowsOfGroups = [3, 2, 3]

export const MemoryPlaceholder = () => (
  <div role="status" aria-busy aria-label="در حال خواندن حافظه" className="flex flex-col gap-5">
    <Skeleton rounded="lg" className="h-16" />
    {rowsOfGroups.map((rows, group) => (
      <div key={group} className="flex flex-col gap-2">
        <Skeleton rounded="sm" className="h-3.5 w-24" />
        <MemoryCard>
          {Array.from({ length: rows }, (_, row) => (
            <div key={row} className="flex h-14 items-center justify-between">
              <Skeleton rounded="sm" className="h-3.5 w-28" />
              <Skeleton rounded="sm" className="h-3.5 w-16" />
            </div>
          ))}
        </MemoryCard>
      </div>
    ))}
  </div>
)
