import { Skeleton } from '@/ui/indicators/Skeleton'
import { Card } from '@/ui/surfaces/Card'
import { PageBody } from '@/ui/surfaces/PageBody'
import { ProfileSectionTitle } from './ProfileSection'

/** As high as the tab's own cards are on a phone, so that nothing jumps. */
export function ProfileSkeleton() {
  // The sizes are copied by hand from the real cards, so a change there has to be repeated here.
  // In the header, for example, the name's row is h-8 to match the heading's leading-8, the chip
  // is h-7 like the real one, and size-9 is the 36px of the edit button. The seven days can use
  // their index as key, since that list never changes.
  return (
    <PageBody className="mx-auto flex max-w-150 flex-col gap-6 px-4.5">
      <div aria-busy className="flex flex-col gap-6">
        <Card pad="none" className="overflow-hidden">
          <Skeleton className="aspect-9/4 w-full rounded-none" />
          <div className="px-4 pb-4">
            <div className="flex h-11.5 items-start justify-between">
              <Skeleton className="-mt-11 size-20.5 rounded-[26px] ring-4 ring-surf" />
              <div className="mt-2.5 flex gap-2">
                <Skeleton className="h-9 w-29.5 rounded-full" />
                <Skeleton className="size-9 rounded-full" />
              </div>
            </div>
            <div className="mt-3 flex h-8 items-center">
              <Skeleton className="h-5 w-36" />
            </div>
            <div className="mt-2 flex items-center gap-2">
              <Skeleton className="h-7 w-44 rounded-full" />
              <Skeleton className="h-3 w-14" />
            </div>
          </div>
        </Card>
        <div className="flex flex-col gap-2.5">
          <ProfileSectionTitle title="این هفته" />
          <Card className="flex flex-col gap-3.5">
            <div className="grid grid-cols-2 gap-2.5">
              <Skeleton className="h-22.5 rounded-vm-lg" />
              <Skeleton className="h-22.5 rounded-vm-lg" />
            </div>
            <div className="grid h-15 grid-cols-7 justify-items-center">
              {Array.from({ length: 7 }, (_, day) => (
                <span key={day} className="flex flex-col items-center justify-between py-0.5">
                  <Skeleton rounded="full" className="size-9" />
                  <Skeleton className="h-2 w-5" />
                </span>
              ))}
            </div>
            <Skeleton className="h-22.5 rounded-vm-lg" />
            <Skeleton className="h-19 rounded-vm-lg" />
          </Card>
        </div>
        <div className="flex flex-col gap-2.5">
          <ProfileSectionTitle title="کد دوئل" aside="با دوستت دوئل کن" />
          <Card className="flex h-38.5 flex-col items-center gap-4">
            <Skeleton className="h-10 w-full rounded-vm-lg" />
            <Skeleton className="h-3 w-48 max-w-full" />
          </Card>
        </div>
      </div>
    </PageBody>
  )
}
