import { lateComponent } from '@/core/launch/lateComponent'
import { Skeleton } from '@/ui/indicators/Skeleton'

export const ExamScreen = lateComponent(() => import('./ExamScreen').then(file => file.ExamScreen), {
  when: 'use',
  StandIn: () => (
    <div aria-busy className="flex flex-col gap-3">
      <Skeleton className="h-10" />
      <Skeleton rounded="lg" className="h-28" />
      <Skeleton rounded="lg" className="h-64" />
    </div>
  ),
})
