import { Skeleton } from '@/ui/indicators/Skeleton'
import { PageBody } from '@/ui/surfaces/PageBody'

/** As high as the tab's own cards. */
export function ProfileSkeleton() {
  return (
    <PageBody className="mx-auto max-w-150 px-4.5">
      <div aria-busy className="h-72 overflow-hidden rounded-vm-xl bg-surf shadow-vm-card">
        <Skeleton className="h-38 w-full rounded-none" />
        <div className="flex items-start justify-between px-4">
          <Skeleton className="-mt-11 size-20.5 rounded-[26px] ring-4 ring-surf" />
          <Skeleton className="mt-2.5 h-9 w-30 rounded-full" />
        </div>
        <div className="mt-4 flex flex-col gap-3 px-4">
          <Skeleton className="h-5 w-36" />
          <Skeleton className="h-7 w-44 rounded-full" />
        </div>
      </div>
    </PageBody>
  )
}
