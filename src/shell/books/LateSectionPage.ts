import { lateComponent } from '@/core/launch/lateComponent'
import { LatePageSkeleton } from '../pages/LatePageSkeleton'
import { PageFailure } from '../pages/PageFailure'

// This has a file of its own because the book page fetches it ahead of time, and can't import mounts.tsx.
export const LateSectionPage = lateComponent(
  () => import('../pages/pageFiles').then(file => file.pageFiles.bookSection()),
  {
    when: 'use',
    StandIn: LatePageSkeleton,
    Failure: PageFailure,
  },
)
