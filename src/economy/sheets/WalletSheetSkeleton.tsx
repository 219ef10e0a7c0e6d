import { Skeleton } from '@/ui/indicators/Skeleton'

export function WalletSheetSkeleton() {
  return (
    <div aria-busy className="flex flex-col gap-3 px-4.5 pt-1 pb-5">
      <Skeleton rounded="lg" className="h-30" />
      <Skeleton rounded="lg" className="h-14" />
      <Skeleton rounded="lg" className="h-14" />
    </div>
  )
}
