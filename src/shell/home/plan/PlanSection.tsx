/*
 * Lays out the plan section of home: the counsellor's card, if its flag is on, above the plan
 * card. Both cards are loaded separately, with a skeleton in their place until they arrive. While
 * the account's flags are unknown, room is kept for what they may still bring, so the content
 * below doesn't jump.
 */
import { useAccountFlagsKnown, useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { lateComponent } from '@/core/launch/lateComponent'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import { SteadyParts } from '@/ui/surfaces/SteadyParts'

const CardSkeleton = () => <Skeleton rounded="lg" className="h-40" />

const CounselHomeCard = lateComponent(() => import('./CounselHomeCard').then(file => file.CounselHomeCard), {
  when: 'start',
  StandIn: CardSkeleton,
})
const HomePlanCard = lateComponent(() => import('./HomePlanCard').then(file => file.HomePlanCard), {
  when: 'start',
  StandIn: ({ examOn }) => (examOn ? <CardSkeleton /> : <Skeleton rounded="lg" className="h-20" />),
})

interface PlanSectionProps {
  onOpenPlanner: () => void
  onOpenExam: (programId: string) => void
  onOpenCounsel: (request: string) => void
}

const title = 'برنامه و مشاور'

export function PlanSection({ onOpenPlanner, onOpenExam, onOpenCounsel }: PlanSectionProps) {
  const examOn = useFeatureFlag('exam_prep')
  const hasModes = useFeatureFlag('zerivu_modes')
  // After a sign-in on a new device, home is there before the account's flags. The cards then keep their full place.
  const isKnown = useAccountFlagsKnown()
  // If hasModes is true, the counsellor's card shows even before the flags are known. Otherwise a
  // skeleton holds its place until isKnown, and then the place goes away. The plan card's wrapper
  // keeps its minimum height for just as long, so an exam part that comes with the flags finds its
  // room ready.
  return (
    <section aria-label={title} className="flex flex-col gap-3">
      <SectionHeading action="همهٔ برنامه" onAction={onOpenPlanner}>
        {title}
      </SectionHeading>
      <SteadyParts place="home_card">
        {hasModes ? <CounselHomeCard examOn={examOn} onOpen={onOpenCounsel} /> : !isKnown && <CardSkeleton />}
        <div className={isKnown ? undefined : 'min-h-40'}>
          <HomePlanCard examOn={examOn} onOpenPlanner={onOpenPlanner} onOpenExam={onOpenExam} />
        </div>
      </SteadyParts>
    </section>
  )
}
