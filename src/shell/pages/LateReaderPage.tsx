import { lateComponent } from '@/core/launch/lateComponent'
import { LatePageSkeleton } from './LatePageSkeleton'
import { PageFailure } from './PageFailure'

/** It has a file of its own, because the book page fetches it ahead of time. */
export const LateReaderPage = lateComponent(() => import('./pageFiles').then(file => file.pageFiles.reader()), {
  when: 'use',
  StandIn: LatePageSkeleton,
  Failure: PageFailure,
})
