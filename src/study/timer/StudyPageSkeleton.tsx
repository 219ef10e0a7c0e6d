import { Skeleton } from '@/ui/indicators/Skeleton'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { PageBody } from '@/ui/surfaces/PageBody'
import { useStudyView } from '../shared/studyPageState'
import css from './TimerView.module.css'

/** Stands where the study page will. */
export function StudyPageSkeleton() {
  const view = useStudyView()
  return (
    <PageBody className={css.page}>
      <div aria-busy className="contents">
        <div className="flex min-h-10 items-center gap-2">
          <h1 className="flex-1 font-black text-[22px] text-ink">مطالعه</h1>
          <Skeleton rounded={view === 'plan' ? 'full' : 'md'} className="h-10 w-24" />
        </div>
        <div className="flex h-11.25 items-center justify-around">
          <Skeleton rounded="full" className="h-4 w-20" />
          <Skeleton rounded="full" className="h-4 w-20" />
        </div>
        {view === 'plan' ? <PlannerSkeleton /> : <TimerSkeleton />}
      </div>
    </PageBody>
  )
}

/** The week, the day, and two tasks. */
export function PlannerSkeleton() {
  return (
    <div aria-busy className="mx-auto flex w-full max-w-180 flex-col gap-3">
      <div className="grid grid-cols-7 gap-1 rounded-vm-xl bg-surf p-2 pt-12">
        {Array.from({ length: 7 }, (_, day) => (
          <Skeleton key={day} className="h-14.5" />
        ))}
      </div>
      <Skeleton rounded="lg" className="h-24" />
      <Skeleton rounded="lg" className="h-17" />
      <Skeleton rounded="lg" className="h-17" />
    </div>
  )
}

function TimerSkeleton() {
  return (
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
        <div className={css.controls}>
          <Skeleton rounded="lg" className="h-16" />
          <div className={mergeClassNames('flex items-start justify-center gap-11', css.buttons)}>
            <Skeleton rounded="full" className="mt-3 size-12" />
            <Skeleton rounded="full" className="size-[72px]" />
            <Skeleton rounded="full" className="mt-3 size-12" />
          </div>
        </div>
      </div>
    </div>
  )
}
