import { Skeleton } from '@/ui/indicators/Skeleton'
import { PageBody } from '@/ui/surfaces/PageBody'
import css from './TimerView.module.css'

/** Stands where the study page will. */
export function StudyPageSkeleton() {
  return (
    <PageBody className={css.page}>
      <div aria-busy className="contents">
        <div className="flex min-h-10 items-center gap-2">
          <h1 className="flex-1 font-black text-[22px] text-ink">مطالعه</h1>
          <Skeleton className="size-10" />
          <Skeleton className="size-10" />
        </div>
        <div className={css.columns}>
          <div className={css.timer}>
            <div className={css.today}>
              <Skeleton rounded="lg" className="h-29" />
            </div>
            <Skeleton rounded="none" className="h-12 rounded-vm-lg" />
            <div className="flex justify-center gap-2">
              {[84, 96, 112].map(width => (
                <span key={width} style={{ width }}>
                  <Skeleton rounded="full" className="h-9" />
                </span>
              ))}
            </div>
            <div className={css.dial}>
              <Skeleton rounded="full" className="size-(--dial-size)" />
            </div>
            <Skeleton rounded="lg" className="h-16" />
            <div className="flex items-start justify-center gap-11 pt-1">
              <Skeleton rounded="full" className="mt-3 size-12" />
              <Skeleton rounded="full" className="size-[72px]" />
              <Skeleton rounded="full" className="mt-3 size-12" />
            </div>
          </div>
        </div>
      </div>
    </PageBody>
  )
}
