/*
 * Keeps the shape of `AskZerivuCard` while it loads; the two `h-35` blocks must stay as tall as
 * the tiles in `MakeTile`.
 */
import { Skeleton } from '@/ui/indicators/Skeleton'

export function AskCardSkeleton() {
  return (
    <div aria-busy className="flex flex-col gap-3">
      <Skeleton rounded="full" className="my-1.5 h-4 w-44" />
      <Skeleton rounded="lg" className="h-39.25" />
      <div className="grid grid-cols-2 gap-3">
        <Skeleton rounded="lg" className="h-35" />
        <Skeleton rounded="lg" className="h-35" />
      </div>
    </div>
  )
}
